#pragma once

#include "engine/base/Dictionary.h"
#include "engine/data/BundleCache.h"
#include "engine/net/Http.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "game/model/shell/DLCBundle.h"

#include <functional>
#include <optional>
#include <string>

// Downloads additional assets: first a table that lists bundles, then the bundles, each only once. The game doesn't use
// it yet; only developers call it.
//
//   loader.SetBaseURLAndLoadTable("https://HOST/more", 3, onTable, onFailure, checksum, false);
//   loader.DownloadUncachedBundles(onDone, onFailure, {}, {});   // those not in the cache
//   loader.LoadCachedBundles(onDone, onFailure);                 // those in the cache
//
// To create a bundle: `zip -r snow.assetbundle main.json flake.png`. Table and checksums are untrusted input: anything
// invalid is rejected. A checksum of 0 disables the check and is only allowed for local files.
class DLCLoader : public Component {
public:
    static inline Ref<DLCLoader> Instance;

    using Done = std::function<void()>;
    using Failed = std::function<void(const HttpCall& request)>;  // empty if the failure had no request
    using Remaining = std::function<void(int)>;
    using Progress = std::function<void(float)>;

    std::string s_baseURL;
    bool b_local = false;                   // bundles are local files, reopened each time
    std::vector<std::string> l_bundleKeys;  // opened bundles, in the order of opening

    void SetBaseURLAndLoadTable(const std::string& baseURL, int version, Done success, Failed failure, uint32_t crc,
                                bool local);
    void DownloadUncachedBundles(Done success, Failed failure, Remaining remaining, Progress progress);
    void LoadCachedBundles(Done finish, Failed failure);

    int GetCurrentUncachedBundlesCount() const { return static_cast<int>(m_uncachedBundles.size()); }
    bool IsTableCached(const std::string& baseURL, int version) const;
    const DLCLoadedBundle* GetBundle(std::string key) const;  // with or without ".assetbundle"; null if not opened
    static std::string GetTableURL(const std::string& baseURL) { return baseURL + "/table.assetbundle"; }
    static std::string GetBundleURL(const std::string& baseURL, const std::string& key) { return baseURL + "/" + key; }
    const Dictionary<std::string, DLCLoadedBundle>& d_bundles() const { return m_bundles; }

    // --- For developers (DLCLoaderDebug.cpp)
    void d_debug();
    void d_debug_uncached();
    void d_debug_cached();
    void d_cache();
    void d_watch();

    void OnCreate() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    struct Opening {
        std::string s_address;
        int i_version = 0;
        uint32_t u_crc = 0;
        size_t i_maxBytes = BundleCache::MAX_FILE_BYTES;
        Progress m_progress{};

        HttpCall m_call{};
        std::optional<std::filesystem::path> m_folder{};  // folder of the opened bundle
    };

    Routine _LoadAndReadTable(int version, Done success, Failed failure, uint32_t crc);
    Routine _DownloadUncachedBundles(Done success, Failed failure, Remaining remaining, Progress progress);
    Routine _LoadCachedBundles(Done finish, Failed failure);
    Routine Open(std::shared_ptr<Opening> opening);
    std::shared_ptr<Opening> MakeOpening(const std::string& key, int version, Progress progress) const;
    std::optional<std::filesystem::path> OpenedBefore(const std::string& keyWithVersion) const;
    bool ReadTable(const std::filesystem::path& folder);
    bool KeepBundle(const std::string& key, const std::filesystem::path& folder);
    BundleCache Cache() const;

    DLCTable m_table;
    Dictionary<std::string, uint32_t> m_bundleCRCs;
    Dictionary<std::string, int> m_uncachedBundles, m_cachedBundles;       // key to version
    Dictionary<std::string, DLCLoadedBundle> m_bundles;                    // opened
    Dictionary<std::string, std::filesystem::path> m_loadedBundleURLVERs;  // opened in this run, by key and version
    std::string s_localPathForDLC, s_localResourcesPathForDLC;
    bool m_b_loadingTable = false;
    Ref<Tracked> m_routine_uncachedBundle, m_routine_cachedBundle;

    std::vector<std::string> m_d_uncachedBundles, m_d_cachedBundles, m_d_bundles, m_d_URLVERS;  // for inspection
};
