#include "game/model/shell/DLCBundle.h"

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "game/model/shell/DebugLog.h"

std::string ReadMainText(const std::filesystem::path& assetBundle) {
    constexpr size_t MAX_BYTES = 1 << 20;
    const std::filesystem::path file = assetBundle / "main.json";
    std::error_code error;
    return std::filesystem::file_size(file, error) <= MAX_BYTES ? Files::Read(file).value_or("") : std::string();
}

bool DLCLoadedBundle::InitFromAssetBundle(const std::filesystem::path& assetBundle) {
    DLCBundle description;
    if (!Json::Read(ReadMainText(assetBundle), description)) return false;
    m_folder = assetBundle;
    m_b_isLocal = false;
    l_assets.clear();
    l_paths.clear();
    for (const std::string& asset : description.l_assets) {
        const std::filesystem::path path = asset;
        if (!Ensure(Files::IsSafeRelative(path), "bundles: ignored the invalid asset path '{}'", asset)) continue;
        l_assets.push_back(path.stem());
        l_paths.push_back(path.parent_path() / path.stem());
    }
    return true;
}

void DLCLoadedBundle::InitFromLocalPath(const std::string& resourcesFolder, const std::string& fullPath) {
    const std::string before = resourcesFolder + "/";
    s_localPath = fullPath.starts_with(before) ? fullPath.substr(before.size()) : fullPath;
    m_b_isLocal = true;
}

std::string DLCLoadedBundle::PathOf(std::string_view name) const {
    const auto found = std::ranges::find(l_assets, name);
    if (found != l_assets.end()) {
        return m_b_isLocal ? fmt::format("{}/{}", s_localPath, name)
                           : l_paths[static_cast<size_t>(found - l_assets.begin())];
    }
    DebugLog::Log("Bundle does not contain: {}", name);
    return {};
}
