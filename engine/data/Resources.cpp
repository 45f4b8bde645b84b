#include "engine/data/Resources.h"

#include "engine/base/Build.h"
#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/OpenFiles.h"

#include <cstdlib>
#include <typeindex>

namespace fs = std::filesystem;

namespace {

struct Kind {
    Resources::Reader m_reader = nullptr;
    std::vector<std::string> l_extensions;
    Resources::Finder m_finder = nullptr;  // used instead of files
};

struct Loaded {
    std::map<std::type_index, Kind> d_kinds;
    std::map<std::pair<std::string, std::type_index>, std::shared_ptr<const void>> d_resources;
    std::vector<fs::path> l_roots;
    bool b_hasSearchedRoots = false;  // for the default folders
};
// Types are registered before main(), in any order.
Loaded& Get() {
    static auto* loaded = new Loaded;
    return *loaded;
}

std::shared_ptr<const std::string> ReadText(const fs::path& file) {
    std::optional<std::string> text = Files::Read(file);
    return text ? std::make_shared<const std::string>(std::move(*text)) : nullptr;
}
using Text = std::string;
REGISTER_RESOURCE(Text, &ReadText, ".txt", ".json", ".csv", ".xml")

bool IsSafeRelativePath(const fs::path& path) {
    return Ensure(Files::IsSafeRelative(path), "resources: '{}' refused: paths are below the assets", path.string());
}

bool AddFoldersOf(const fs::path& home) {
    std::error_code error;
    if (!fs::is_directory(home / "assets", error)) return false;
    Resources::AddRoot(home / "assets");
    for (const char* made : {"generated", "build/generated"}) {
        if (fs::is_directory(home / made, error)) Resources::AddRoot(home / made);
    }
    return true;
}

fs::path ProgramFolder() { return fs::path(Build::Program()).parent_path(); }

void FindRoots() {
    if (const char* folders = std::getenv("GAME_ASSETS")) {
        std::string_view rest = folders;
        while (!rest.empty()) {
            const size_t end = std::min(rest.find(':'), rest.size());
            if (end > 0) Resources::AddRoot(rest.substr(0, end));
            rest.remove_prefix(std::min(end + 1, rest.size()));
        }
        if (!Get().l_roots.empty()) return;
    }
    fs::path folder = ProgramFolder();
    while (!AddFoldersOf(folder) && folder != folder.parent_path()) folder = folder.parent_path();
}

std::optional<fs::path> FindFileOf(const Kind& kind, std::string_view path) {
    for (const std::string& extension : kind.l_extensions) {
        if (auto file = Resources::FindFile(std::string(path) + extension)) return file;
    }
    return std::nullopt;
}

}  // namespace

std::shared_ptr<const void> Resources::LoadKind(const std::type_info& type, std::string_view path) {
    const std::pair<std::string, std::type_index> name{path, type};
    if (auto found = Get().d_resources.find(name); found != Get().d_resources.end()) return found->second;
    if (!IsSafeRelativePath(path)) return nullptr;
    const auto kind = Get().d_kinds.find(type);
    if (kind != Get().d_kinds.end() && kind->second.m_finder) {
        std::shared_ptr<const void> found = kind->second.m_finder(path);
        Ensure(found, "resources: '{}' not found", path);
        return found;
    }
    const auto file = kind == Get().d_kinds.end() ? std::nullopt : FindFileOf(kind->second, path);
    if (!Ensure(file, "resources: '{}' not found", path)) return nullptr;
    std::shared_ptr<const void> read = kind->second.m_reader(*file);
    if (!Ensure(read, "resources: '{}' can't be read", path)) return nullptr;
    return Get().d_resources[name] = read;
}

bool Resources::HasKind(const std::type_info& type, std::string_view path) {
    const auto kind = Get().d_kinds.find(type);
    if (kind == Get().d_kinds.end()) return false;
    return kind->second.m_finder ? kind->second.m_finder(path) != nullptr : FindFileOf(kind->second, path).has_value();
}

std::shared_ptr<const void> Resources::LoadKindFrom(const std::type_info& type, const fs::path& folder,
                                                    std::string_view path) {
    const auto kind = Get().d_kinds.find(type);
    if (kind == Get().d_kinds.end() || !IsSafeRelativePath(path)) return nullptr;
    std::error_code error;
    for (const std::string& extension : kind->second.l_extensions) {
        const fs::path file = folder / (std::string(path) + extension);
        if (fs::is_regular_file(file, error)) return kind->second.m_reader(file);
    }
    return nullptr;
}

Resources::Freeing Resources::FreeUnused() {
    // Assets may reference others: repeat until nothing more is freed.
    while (std::erase_if(Get().d_resources, [](const auto& entry) { return entry.second.use_count() <= 1; })) {
    }
    OnFreeUnused();
    return {};
}

void Resources::Free(std::string_view path) {
    std::erase_if(Get().d_resources, [path](const auto& entry) { return entry.first.first == path; });
}

void Resources::AddRoot(fs::path folder) {
    Roots();  // the default folders stay, with lower priority
    std::vector<fs::path>& roots = Get().l_roots;
    std::erase(roots, folder);
    roots.insert(roots.begin(), std::move(folder));
}

const std::vector<fs::path>& Resources::Roots() {
    if (!std::exchange(Get().b_hasSearchedRoots, true)) FindRoots();
    return Get().l_roots;
}

std::optional<fs::path> Resources::FindFile(std::string_view path) {
    if (!IsSafeRelativePath(path)) return std::nullopt;
    for (const fs::path& root : Roots()) {
        fs::path file = root / path;
        if (OpenFiles::Exists(file)) return file;
    }
    return std::nullopt;
}

void Resources::KeepInstalled() {
    for (const fs::path& root : Roots()) {
        if (root.parent_path() == ProgramFolder()) OpenFiles::Keep(root);
    }
}

void Resources::Register(const std::type_info& type, Reader reader, std::initializer_list<const char*> extensions) {
    Get().d_kinds[type] = {reader, {extensions.begin(), extensions.end()}};
}

void Resources::RegisterFinder(const std::type_info& type, Finder finder) { Get().d_kinds[type].m_finder = finder; }
