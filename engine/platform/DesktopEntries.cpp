#include "engine/platform/DesktopEntries.h"

#include <gio/gdesktopappinfo.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <memory>
#include <sstream>
#include <vector>

namespace {

struct Unref {
    void operator()(GDesktopAppInfo* entry) const { g_object_unref(entry); }
};
using Entry = std::unique_ptr<GDesktopAppInfo, Unref>;

std::string EnvironmentVariable(const char* name, const char* otherwise) {
    const char* value = std::getenv(name);
    return value && *value ? value : otherwise;
}

// The user's own folder comes first, because its entries override those of the system.
std::vector<std::filesystem::path> DataFolders() {
    std::vector<std::filesystem::path> folders{
        EnvironmentVariable("XDG_DATA_HOME", (EnvironmentVariable("HOME", "") + "/.local/share").c_str())};
    std::istringstream system(EnvironmentVariable("XDG_DATA_DIRS", "/usr/local/share:/usr/share"));
    for (std::string folder; std::getline(system, folder, ':');) folders.emplace_back(folder);
    std::erase_if(folders, [](const auto& folder) { return folder.is_relative(); });
    return folders;
}

bool IsId(const std::string& id) {
    const auto isFine = [](unsigned char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '.' || c == '-' ||
               c == '_';
    };
    return !id.empty() && std::ranges::all_of(id, isFine);
}

bool IsGame(GDesktopAppInfo* entry) {
    const char* categories = g_desktop_app_info_get_categories(entry);
    std::istringstream list(categories ? categories : "");
    for (std::string category; std::getline(list, category, ';');) {
        if (category == "Game") return true;
    }
    return false;
}

Entry FindGame(const std::string& id) {
    if (!IsId(id)) return {};
    for (const std::filesystem::path& folder : DataFolders()) {
        const std::filesystem::path file = folder / "applications" / (id + ".desktop");
        std::error_code error;
        if (!std::filesystem::is_regular_file(file, error)) continue;
        Entry entry(g_desktop_app_info_new_from_filename(file.c_str()));  // null if hidden or its program is missing
        return entry && IsGame(entry.get()) ? std::move(entry) : Entry{};
    }
    return {};
}

}  // namespace

namespace DesktopEntries {

bool HasGame(const std::string& id) { return FindGame(id) != nullptr; }

bool StartGame(const std::string& id) {
    const Entry entry = FindGame(id);
    return entry && g_app_info_launch(G_APP_INFO(entry.get()), nullptr, nullptr, nullptr);
}

}  // namespace DesktopEntries
