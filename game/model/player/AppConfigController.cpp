/*
 * Holds the current configuration records and falls back to packaged ones on demand. An update
 * overwrites all of them and then raises the event; the getters go through GetOrLoad, which fills
 * an empty record at its first use. Text values take another path and come straight from
 * DraveloData.
 */
#include "game/model/player/AppConfigController.h"

#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "engine/data/Resources.h"
#include "game/model/player/DraveloData.h"
#include "game/model/shell/Callback.h"

namespace {

// Returns the current record, otherwise the packaged one, which it caches in the record.
template <class T>
T* GetOrLoad(std::optional<T>& record, const char* path) {
    // The pointer refers to the inside of the optional, so callers must not keep it across
    // updateAppConfig.
    if (record) return &*record;
    const auto text = Resources::Has<std::string>(path) ? Resources::Load<std::string>(path) : nullptr;
    if (!Ensure(text && !text->empty(), "can not find {}", path)) return nullptr;
    // Parsed into a local first, so a failed read leaves the record empty and the next call tries
    // again.
    T read;
    if (!Json::Read(*text, read)) return nullptr;
    return &record.emplace(std::move(read));
}

}  // namespace

AppConfigController* AppConfigController::GetInstance() {
    static AppConfigController instance;
    return &instance;
}

void AppConfigController::updateAppConfig(ADType adType, std::optional<AdMediationProfile> mediation,
                                          std::optional<CPData> promotion, std::optional<AppCustomData> custom,
                                          WheelConfig wheel) {
    autoAdType = adType;
    // An empty optional clears the record, which makes the next getter load the packaged one.
    adMediationProfile = std::move(mediation);
    cpData = std::move(promotion);
    customData = std::move(custom);
    wheelConfig = std::move(wheel);
    // Raised last, so listeners that call the getters see the complete new set.
    Tarvik::Utils::Callback(OnAppConfigUpdated);
}

const AdMediationProfile* AppConfigController::getAdMediationProfile() {
    return GetOrLoad(adMediationProfile, "appConfig/adMediationProfile");
}

const CPData* AppConfigController::getCPData() { return GetOrLoad(cpData, "appConfig/cpData"); }

std::optional<std::string> AppConfigController::getCustomData(std::string_view key) {
    const AppCustomData* custom = GetOrLoad(customData, "appConfig/customData");
    if (!custom) {
        Log::Warning("ACC -  Custom Data is null");
        return std::nullopt;
    }
    const auto unit = std::ranges::find(custom->data, key, &AppCustomDataUnit::key);
    return unit == custom->data.end() ? std::nullopt : std::optional(unit->value);
}

std::string AppConfigController::getDraveloData(std::string_view key) {
    // An empty key is answered here because DraveloData would report it as unknown.
    return key.empty() ? std::string() : DraveloData::getConfig(key);
}
