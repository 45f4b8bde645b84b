#pragma once

#include "engine/data/Field.h"
#include "engine/data/Resources.h"

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

// The texts inside: each bundle is a ZIP file whose "main.json" is one of these two.

std::string ReadMainText(const std::filesystem::path& assetBundle);  // empty when missing or longer than 1 MB

struct DLCEntry {
    int i_version = 0;
    std::string s_relativePath;  // of the bundle, below the base location; also its key
    int64_t u_crc = 0;           // checksum of the file, 32 bits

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
    std::vector<std::string> l_assets;  // paths inside

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(i_version);
        FIELD(s_relativePath);
        FIELD(l_assets);
    }
};

// A bundle that was opened: its assets, by name without folder and extension.
//
//   auto picture = DLCLoader::Instance->GetBundle("snow")->Load<Texture>("flake");
class DLCLoadedBundle {
public:
    std::string s_localPath;            // of one among the packaged assets
    std::vector<std::string> l_assets;  // names
    bool m_b_isLocal = false;

    // False when its main text is none or can't be read.
    bool InitFromAssetBundle(const std::filesystem::path& assetBundle);
    void InitFromLocalPath(const std::string& resourcesFolder, const std::string& fullPath);

    template <class T>
    std::shared_ptr<const T> Load(std::string_view name) const {
        const std::string path = PathOf(name);
        if (path.empty()) return nullptr;
        return m_b_isLocal ? Resources::Load<T>(path) : Resources::LoadFrom<T>(m_folder, path);
    }

private:
    std::string PathOf(std::string_view name) const;  // empty for what it doesn't hold

    std::filesystem::path m_folder;
    std::vector<std::string> l_paths;  // beside their names, without extension
};
