// Manual test for developers: `call Services.DLCLoader.d_debug`. It needs bundles in the folder "DLC_output/osx" of the
// packaged resources.
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "game/model/shell/DLCLoader.h"
#include "game/model/shell/DebugLog.h"

namespace {

void Succeed() { Log::Info("SUCCESS"); }
void Fail(const HttpCall&) { Log::Info("FAIL"); }

template <class T>
std::vector<std::string> KeysOf(const Dictionary<std::string, T>& dictionary) {
    std::vector<std::string> keys;
    for (const auto& [key, value] : dictionary) keys.push_back(key);
    return keys;
}

}  // namespace

void DLCLoader::d_debug() {
    DebugLog::Log("file://{}", s_localPathForDLC);
    constexpr int VERSION = 0;
    constexpr uint32_t UNCHECKED_CRC = 0;
    constexpr bool IS_LOCAL = false;  // false even though it is: the table is read like one from a server
    SetBaseURLAndLoadTable(
        "file://" + s_localResourcesPathForDLC + "/DLC_output/osx", VERSION, Succeed,
        [](const HttpCall& request) { Log::Info("{}", request.Error().empty() ? "FAIL" : request.Error()); },
        UNCHECKED_CRC, IS_LOCAL);
}

void DLCLoader::d_debug_uncached() {
    DownloadUncachedBundles(
        Succeed, Fail, [](int count) { Log::Info("UPDATE: {}", count); },
        [](float progress) { Log::Info("PROGRESS: {}", progress); });
}

void DLCLoader::d_debug_cached() { LoadCachedBundles(Succeed, Fail); }

void DLCLoader::d_cache() { Cache().Clear(); }

void DLCLoader::d_watch() {
    m_d_uncachedBundles = KeysOf(m_uncachedBundles);
    m_d_cachedBundles = KeysOf(m_cachedBundles);
    m_d_bundles = KeysOf(m_bundles);
    m_d_URLVERS = KeysOf(m_loadedBundleURLVERs);
}

void DLCLoader::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(s_baseURL);
    FIELD(l_bundleKeys);
    FIELD(m_d_uncachedBundles);
    FIELD(m_d_cachedBundles);
    FIELD(m_d_bundles);
    FIELD(m_d_URLVERS);
    binder.Method("d_debug", this, &DLCLoader::d_debug);
    binder.Method("d_debug_uncached", this, &DLCLoader::d_debug_uncached);
    binder.Method("d_debug_cached", this, &DLCLoader::d_debug_cached);
    binder.Method("d_cache", this, &DLCLoader::d_cache);
    binder.Method("d_watch", this, &DLCLoader::d_watch);
}
