#pragma once

#include "engine/base/Event.h"

#include <filesystem>
#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

// Packaged things, asked for by path without extension: texts, templates, and what the layers above
// register.
//
//   auto level = Resources::Load<std::string>("LevelMode/level7");   // none, one log line: missing
//   REGISTER_RESOURCE(Template, &Template::Read, ".json");            // beside the class
//
// A loaded thing stays in memory while somebody holds it, and on until FreeUnused or Free.
class Resources {
public:
    template <class T>
    static std::shared_ptr<const T> Load(std::string_view path) {
        return std::static_pointer_cast<const T>(LoadKind(typeid(T), path));
    }
    // The same without a log line.
    template <class T>
    static bool Has(std::string_view path) {
        return HasKind(typeid(T), path);
    }

    // From a folder that is no part of the assets, by the same readers. None without a log line; the caller
    // keeps what he loads.
    template <class T>
    static std::shared_ptr<const T> LoadFrom(const std::filesystem::path& folder, std::string_view path) {
        return std::static_pointer_cast<const T>(LoadKindFrom(typeid(T), folder, path));
    }

    // Done when it returns; routines can wait for it all the same. What is loaded elsewhere (pictures,
    // sounds) is given up by those who listen.
    struct Freeing {
        bool IsDone() const { return true; }
    };
    static inline Event<> OnFreeUnused{"Resources.OnFreeUnused"};
    static Freeing FreeUnused();
    // Forgotten now: the next load reads the file again. The memory goes with the last holder.
    static void Free(std::string_view path);

    // --- where files lie
    // Later roots are searched first, and last the usual ones: the folders of the variable GAME_ASSETS
    // (apart by ":"), or else those of an installed program ("../share/veldaria"), or else "assets" and
    // "build/generated" beside or above the program. None when nothing is there.
    static void AddRoot(std::filesystem::path folder);
    static const std::vector<std::filesystem::path>& Roots();
    // A file by its path below a root, with extension. Refuses ".." and absolute paths.
    static std::optional<std::filesystem::path> FindFile(std::string_view path);

    // --- kinds
    using Reader = std::shared_ptr<const void> (*)(const std::filesystem::path& file);
    static void Register(const std::type_info& type, Reader reader, std::initializer_list<const char*> extensions);
    // For things that have no file of their own, such as parts of a larger one. None when unknown.
    using Finder = std::shared_ptr<const void> (*)(std::string_view path);
    static void RegisterFinder(const std::type_info& type, Finder finder);

private:
    static std::shared_ptr<const void> LoadKind(const std::type_info& type, std::string_view path);
    static std::shared_ptr<const void> LoadKindFrom(const std::type_info& type, const std::filesystem::path& folder,
                                                    std::string_view path);
    static bool HasKind(const std::type_info& type, std::string_view path);
};

// reader: std::shared_ptr<const Class> (*)(const std::filesystem::path&); none when the file is broken.
#define REGISTER_RESOURCE(Class, reader, ...)                                                                 \
    namespace {                                                                                               \
    [[maybe_unused]] const bool b_isResource_##Class =                                                        \
        (Resources::Register(                                                                                 \
             typeid(Class),                                                                                   \
             [](const std::filesystem::path& file) -> std::shared_ptr<const void> { return (reader)(file); }, \
             {__VA_ARGS__}),                                                                                  \
         true);                                                                                               \
    }
