#pragma once

#include "engine/data/Field.h"
#include "engine/data/Resources.h"

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

// Each bundle is a ZIP file with one of these two structures in its "main.json".

std::string ReadMainText(const std::filesystem::path& assetBundle);  // empty if missing or longer than 1 MB

struct DLCEntry {
    int i_version = 0;
    std::string s_relativePath;  // path of the bundle below the base URL; also its key
    int64_t u_crc = 0;           // 32-bit checksum of the file

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(i_version);
        FIELD(s_relativePath);
        FIELD(u_crc);
    }
};

struct DLCTable {
    int i_version = 0;
    std::vector<DLCEntry> l_entries;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(i_version);
        FIELD(l_entries);
    }
};

struct DLCBundle {
    int i_version = 0;
    std::string s_relativePath;
    std::vector<std::string> l_assets;  // paths in the bundle

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(i_version);
        FIELD(s_relativePath);
        FIELD(l_assets);
    }
};

// An opened bundle. Assets are found by name, without folder and extension.
//
//   auto picture = DLCLoader::Instance->GetBundle("snow")->Load<Texture>("flake");
class DLCLoadedBundle {
public:
    std::string s_localPath;            // only for bundles among the packaged assets
    std::vector<std::string> l_assets;  // names
    bool m_b_isLocal = false;

    // Returns false if "main.json" is missing or unreadable.
    bool InitFromAssetBundle(const std::filesystem::path& assetBundle);
    void InitFromLocalPath(const std::string& resourcesFolder, const std::string& fullPath);

    template <class T>
    std::shared_ptr<const T> Load(std::string_view name) const {
        const std::string path = PathOf(name);
        if (path.empty()) return nullptr;
        return m_b_isLocal ? Resources::Load<T>(path) : Resources::LoadFrom<T>(m_folder, path);
    }

private:
    std::string PathOf(std::string_view name) const;  // empty if there is no such asset

    std::filesystem::path m_folder;
    std::vector<std::string> l_paths;  // same order as l_assets, without extension
};
