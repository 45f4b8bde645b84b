#include "game/model/shell/DLCLoader.h"

#include "engine/base/Callbacks.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Store.h"
#include "engine/data/Zip.h"
#include "game/model/services/Purposes.h"
#include "game/model/shell/DebugLog.h"

#include <future>

REGISTER_COMPONENT(DLCLoader);

namespace {

constexpr std::string_view BUNDLE_EXTENSION = ".assetbundle", FILE_SCHEME = "file://";
constexpr size_t MAX_TABLE_BYTES = 1 << 20, MAX_ROWS = 1000;
constexpr double DOWNLOAD_TIMEOUT = 600;  // seconds

std::string KeyWithVersion(const std::string& key, int version) { return key + std::to_string(version); }

// The table may have been replaced while bundles were being opened.
bool IsListed(const Dictionary<std::string, int>& bundles, const std::string& key, int version) {
    const int* listed = bundles.Get(key);
    return listed && *listed == version;
}

// Runs on a worker thread: unpacks the download or, without one, the file at the address.
std::optional<std::filesystem::path> Unpack(BundleCache cache, std::string address, int version, uint32_t crc,
                                            size_t mostBytes, std::optional<std::string> downloaded) {
    std::string bytes = downloaded ? std::move(*downloaded) : std::string();
    if (!downloaded) {
        const std::filesystem::path file =
            address.starts_with(FILE_SCHEME) ? address.substr(FILE_SCHEME.size()) : address;
        std::error_code error;
        if (std::filesystem::file_size(file, error) <= mostBytes) bytes = Files::Read(file).value_or("");
    }
    const bool isRight = crc == 0 || Zip::Checksum(bytes) == crc;
    if (!Ensure(isRight, "bundles: '{}' has a wrong checksum", address)) return {};
    return cache.Store(address, version, bytes);
}

}  // namespace

// --- life cycle

void DLCLoader::OnCreate() {
    Instance = this;
    const std::string packaged = Resources::Roots().empty() ? "" : Resources::Roots().back().string();
    s_localPathForDLC = packaged + "/Resources/DLC";
    s_localResourcesPathForDLC = packaged + "/Resources";
}

void DLCLoader::OnDestroy() {
    if (Instance == this) Instance = nullptr;
}

BundleCache DLCLoader::Cache() const { return BundleCache(Store::Folder()); }

// --- opened bundles

bool DLCLoader::IsTableCached(const std::string& baseURL, int version) const {
    return Cache().Has(GetTableURL(baseURL), version);
}

const DLCLoadedBundle* DLCLoader::GetBundle(std::string key) const {
    if (!key.ends_with(BUNDLE_EXTENSION)) key += BUNDLE_EXTENSION;
    const DLCLoadedBundle* found = m_bundles.Get(key);
    if (!found) DebugLog::Log("bundle not found: {}", key);
    return found;
}

// --- opening a bundle: from the cache, a file or the network

Routine DLCLoader::Open(std::shared_ptr<Opening> opening) {
    const bool isFile = b_local || opening->s_address.starts_with(FILE_SCHEME);
    if (!b_local) opening->m_folder = Cache().Find(opening->s_address, opening->i_version);
    if (opening->m_folder) co_return;

    std::optional<std::string> downloaded;
    if (!isFile) {
        if (!Ensure(opening->u_crc != 0, "bundles: '{}' has no checksum in the table", opening->s_address)) co_return;
        opening->m_call = Http::Send(HttpRequest::Get(Purposes::CONFIGURATION, opening->s_address)
                                         .Timeout(DOWNLOAD_TIMEOUT)
                                         .MaxBytes(opening->i_maxBytes));
        while (!opening->m_call.IsDone()) {
            CallIfSet(opening->m_progress, opening->m_call.Progress());
            co_await NextFrame{};
        }
        if (opening->m_call.HasFailed()) co_return;
        downloaded = opening->m_call.Text();
    }
    std::future<std::optional<std::filesystem::path>> unpacking =
        std::async(std::launch::async, Unpack, Cache(), opening->s_address, opening->i_version, opening->u_crc,
                   opening->i_maxBytes, std::move(downloaded));
    while (unpacking.wait_for(std::chrono::seconds(0)) != std::future_status::ready) co_await NextFrame{};
    opening->m_folder = unpacking.get();
}

// --- table

void DLCLoader::SetBaseURLAndLoadTable(const std::string& baseURL, int version, Done success, Failed failure,
                                       uint32_t crc, bool local) {
    if (std::exchange(m_b_loadingTable, false)) DebugLog::Log("Already started load and read table routine");
    s_baseURL = baseURL;
    b_local = local;
    StartRoutine(_LoadAndReadTable(version, std::move(success), std::move(failure), crc), "_LoadAndReadTable");
}

Routine DLCLoader::_LoadAndReadTable(int version, Done success, Failed failure, uint32_t crc) {
    m_b_loadingTable = true;
    const std::string name = KeyWithVersion("table", version);
    const auto opening = std::make_shared<Opening>(Opening{GetTableURL(s_baseURL), version, crc, MAX_TABLE_BYTES});
    opening->m_folder = OpenedBefore(name);
    if (!opening->m_folder) co_await Open(opening);
    const bool isRead = opening->m_folder && ReadTable(*opening->m_folder);
    m_b_loadingTable = false;
    if (!isRead) {
        CallIfSet(failure, opening->m_call);
        co_return;
    }
    m_loadedBundleURLVERs[name] = *opening->m_folder;
    CallIfSet(success);
}

// If a key is listed twice, the last row counts. An unreadable table keeps the previous one.
bool DLCLoader::ReadTable(const std::filesystem::path& folder) {
    DLCTable table;
    if (!Json::Read(ReadMainText(folder), table)) return false;
    if (!Ensure(table.l_entries.size() <= MAX_ROWS, "bundles: the table is too long")) return false;
    m_table = std::move(table);
    m_uncachedBundles.clear();
    m_cachedBundles.clear();
    m_bundles.clear();
    l_bundleKeys.clear();
    for (const DLCEntry& entry : m_table.l_entries) {
        const std::string& key = entry.s_relativePath;
        if (!Ensure(Files::IsSafeRelative(key), "bundles: ignored the invalid key '{}'", key)) continue;
        m_bundleCRCs[key] = static_cast<uint32_t>(entry.u_crc);
        m_cachedBundles.erase(key);
        m_uncachedBundles.erase(key);
        const bool isCached = Cache().Has(GetBundleURL(s_baseURL, key), entry.i_version);
        (isCached ? m_cachedBundles : m_uncachedBundles)[key] = entry.i_version;
    }
    return true;
}

// --- bundles

// Returns nothing if the folder was removed from the cache since.
std::optional<std::filesystem::path> DLCLoader::OpenedBefore(const std::string& keyWithVersion) const {
    const std::filesystem::path* known = m_loadedBundleURLVERs.Get(keyWithVersion);
    return known && Files::Exists(*known) ? std::optional(*known) : std::nullopt;
}

std::shared_ptr<DLCLoader::Opening> DLCLoader::MakeOpening(const std::string& key, int version,
                                                           Progress progress) const {
    const uint32_t* crc = m_bundleCRCs.Get(key);
    auto opening = std::make_shared<Opening>(Opening{GetBundleURL(s_baseURL, key), version, crc ? *crc : 0});
    opening->m_progress = std::move(progress);
    opening->m_folder = OpenedBefore(KeyWithVersion(key, version));
    return opening;
}

bool DLCLoader::KeepBundle(const std::string& key, const std::filesystem::path& folder) {
    DLCLoadedBundle bundle;
    if (!Ensure(bundle.InitFromAssetBundle(folder), "bundles: '{}' has no valid main.json", key)) return false;
    if (m_bundles.contains(key))
        DebugLog::Log("DLC Loader already has bundle: {}", key);
    else
        l_bundleKeys.push_back(key);
    m_bundles[key] = std::move(bundle);
    return true;
}

void DLCLoader::DownloadUncachedBundles(Done success, Failed failure, Remaining remaining, Progress progress) {
    if (IsRunning(m_routine_uncachedBundle)) {
        DebugLog::Log("Already started load uncached routines");
        StopRoutine(m_routine_uncachedBundle);
    }
    m_routine_uncachedBundle = StartRoutine(
        _DownloadUncachedBundles(std::move(success), std::move(failure), std::move(remaining), std::move(progress)));
}

Routine DLCLoader::_DownloadUncachedBundles(Done success, Failed failure, Remaining remaining, Progress progress) {
    const Dictionary<std::string, int> walked = m_uncachedBundles;
    int left = static_cast<int>(walked.size());
    CallIfSet(remaining, left);
    for (const auto& [key, version] : walked) {
        if (!IsListed(m_uncachedBundles, key, version)) continue;
        const auto opening = MakeOpening(key, version, progress);
        if (!opening->m_folder) co_await Open(opening);
        if (!IsListed(m_uncachedBundles, key, version)) continue;
        if (!opening->m_folder || !KeepBundle(key, *opening->m_folder)) {
            CallIfSet(failure, opening->m_call);
            co_return;
        }
        if (!b_local) m_loadedBundleURLVERs[KeyWithVersion(key, version)] = *opening->m_folder;
        m_uncachedBundles.erase(key);
        CallIfSet(remaining, --left);
    }
    CallIfSet(success);
}

void DLCLoader::LoadCachedBundles(Done finish, Failed failure) {
    if (IsRunning(m_routine_cachedBundle)) {
        DebugLog::Log("Already started load cached routines");
        StopRoutine(m_routine_cachedBundle);
    }
    m_routine_cachedBundle = StartRoutine(_LoadCachedBundles(std::move(finish), std::move(failure)));
}

Routine DLCLoader::_LoadCachedBundles(Done finish, Failed failure) {
    const Dictionary<std::string, int> walked = m_cachedBundles;
    for (const auto& [key, version] : walked) {
        if (!IsListed(m_cachedBundles, key, version)) continue;
        const auto opening = MakeOpening(key, version, {});
        if (!opening->m_folder) co_await Open(opening);
        if (!IsListed(m_cachedBundles, key, version)) continue;
        if (!opening->m_folder || !KeepBundle(key, *opening->m_folder)) {
            DebugLog::Log("Error: {}, (Should not happen for cached bundles)", opening->m_call.Error());
            CallIfSet(failure, opening->m_call);
            co_return;
        }
        if (!b_local) m_loadedBundleURLVERs[KeyWithVersion(key, version)] = *opening->m_folder;
    }
    m_cachedBundles.clear();
    CallIfSet(finish);
}
