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

// Assets by path without extension: texts, templates and other types that higher layers register.
//
//   auto level = Resources::Load<std::string>("LevelMode/level7");   // null and an error in the log if missing
//   REGISTER_RESOURCE(Template, &Template::Read, ".json");            // beside the class
//
// An asset stays in memory while it is referenced, and afterwards until FreeUnused or Free.
class Resources {
public:
    template <class T>
    static std::shared_ptr<const T> Load(std::string_view path) {
        return std::static_pointer_cast<const T>(LoadKind(typeid(T), path));
    }
    // The same without logging an error.
    template <class T>
    static bool Has(std::string_view path) {
        return HasKind(typeid(T), path);
    }

    // Loads a file from outside the asset folders. Returns null without logging an error. The result isn't cached.
    template <class T>
    static std::shared_ptr<const T> LoadFrom(const std::filesystem::path& folder, std::string_view path) {
        return std::static_pointer_cast<const T>(LoadKindFrom(typeid(T), folder, path));
    }

    // Frees unused assets. Finished when it returns, but routines may wait for it. Pictures and sounds are freed by
    // listeners of the event.
    struct Freeing {
        bool IsDone() const { return true; }
    };
    static inline Event<> OnFreeUnused{"Resources.OnFreeUnused"};
    static Freeing FreeUnused();
    // The next load reads the file again. The memory is freed with the last reference.
    static void Free(std::string_view path);

    // --- asset folders
    // Folders added later are searched first. The default folders come last: those in the environment variable
    // GAME_ASSETS (separated by ":"), otherwise "assets" and "generated" or "build/generated" next to or above the
    // program. Empty if there are none.
    static void AddRoot(std::filesystem::path folder);
    static const std::vector<std::filesystem::path>& Roots();
    // Finds a file by relative path with extension. Rejects ".." and absolute paths.
    static std::optional<std::filesystem::path> FindFile(std::string_view path);
    // An update replaces the assets of an installed game. From now on, this program still loads its own versions.
    // Assets of a build folder can be edited while the game runs.
    static void KeepInstalled();

    // --- types of assets
    using Reader = std::shared_ptr<const void> (*)(const std::filesystem::path& file);
    static void Register(const std::type_info& type, Reader reader, std::initializer_list<const char*> extensions);
    // For assets without a file of their own, such as parts of a larger one. Returns null if unknown.
    using Finder = std::shared_ptr<const void> (*)(std::string_view path);
    static void RegisterFinder(const std::type_info& type, Finder finder);

private:
    static std::shared_ptr<const void> LoadKind(const std::type_info& type, std::string_view path);
    static std::shared_ptr<const void> LoadKindFrom(const std::type_info& type, const std::filesystem::path& folder,
                                                    std::string_view path);
    static bool HasKind(const std::type_info& type, std::string_view path);
};

// reader: std::shared_ptr<const Class> (*)(const std::filesystem::path&); returns null if the file is invalid.
#define REGISTER_RESOURCE(Class, reader, ...)                                                                 \
    namespace {                                                                                               \
    [[maybe_unused]] const bool b_isResource_##Class =                                                        \
        (Resources::Register(                                                                                 \
             typeid(Class),                                                                                   \
             [](const std::filesystem::path& file) -> std::shared_ptr<const void> { return (reader)(file); }, \
             {__VA_ARGS__}),                                                                                  \
         true);                                                                                               \
    }
