#include "game/model/player/RemoteServiceController.h"

#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/data/Json.h"
#include "engine/net/Http.h"
#include "engine/scene/SceneObject.h"
#include "game/model/player/DraveloData.h"
#include "game/model/shell/DebugLog.h"
#include "game/rules/RulesSession.h"

// Created after PraseCloudConfig, which fills the store, and before all readers of typed values.
REGISTER_COMPONENT_ORDERED(RemoteServiceController, -200);

namespace {

void LogForDevelopers(const char* text) {
    if (DebugSwitch::B_DEBUG) Log::Info("{}", text);
}

// Accepts a name or a number.
ADType ReadAdType() {
    const std::string text = DraveloData::getConfig("autoAdType");
    constexpr auto NAMES = NamesOf(ADType{});
    const auto named = std::ranges::find(NAMES, text);
    const int index = named != NAMES.end() ? static_cast<int>(named - NAMES.begin()) : Parse::Int(text).value_or(-1);
    const bool isKnown = index >= 0 && index < static_cast<int>(NAMES.size());
    return Ensure(isKnown, "can not get autoAdType") ? static_cast<ADType>(index) : ADType::IncentivizedAd;
}

// Returns nothing, after an error, if the text is missing or unreadable; the packaged record is used then.
template <class T>
std::optional<T> ReadRecord(const char* key) {
    const std::string text = DraveloData::getConfig(key);
    if (!Ensure(!text.empty(), "can not get {}", key)) return std::nullopt;
    T record;
    return Json::Read(text, record) ? std::optional(std::move(record)) : std::nullopt;
}

// Keeps the old levels if the configuration has none.
void UpdateCloudLevelData() {
    const std::string text = DraveloData::getConfig("levelcontent");
    CloudLevelsConfig levels;
    if (text.empty() || !Json::Read(text, levels)) return;
    levels.DebugPrint();
    RulesSession::cloudLevelsConfig = std::move(levels);
}

}  // namespace

void RemoteServiceController::OnCreate() {
    if (Instance) {
        Log::Warning("More than 1 RemoteServiceController. Delete. Return.");
        return Object().Destroy();
    }
    Instance = this;
    onAppConfigFetched(true);
}

void RemoteServiceController::OnEnable() {
    Listen(DraveloData::OnFetchFinish, &RemoteServiceController::onRemoteConfigFetched);
}
void RemoteServiceController::onAppConfigFetched(bool /*succeed*/) {
    LogForDevelopers("- RSC - App Config Instance Got");
    const ADType adType = ReadAdType();
    auto mediation = ReadRecord<AdMediationProfile>("adMediationProfile");
    auto custom = ReadRecord<AppCustomData>("customData");
    auto promotion = ReadRecord<CPData>("cpData");
    AppConfigController::GetInstance()->updateAppConfig(adType, std::move(mediation), std::move(promotion),
                                                        std::move(custom), GetWheelConfigFromRemote());
    UpdateCloudLevelData();
}

WheelConfig RemoteServiceController::GetWheelConfigFromRemote() {
    return {.ufo_Settings = DraveloData::getConfig("ufo_Settings"),
            .wheel_diamonds = DraveloData::getConfig("wheel_diamonds"),
            .wheel_chances = DraveloData::getConfig("wheel_chances"),
            .wheel_specific_chances = DraveloData::getConfig("wheel_specific_chances"),
            .wheel_diamondtime_config = DraveloData::getConfig("wheel_diamondtime_config")};
}

void RemoteServiceController::GetRemoteAppConfig() {
    LogForDevelopers("- RSC - get remote app config");
    if (Http::GetReachability() == Reachability::None) {
        Log::Warning("! RSC ! no internet connectivity, use local default config");
    }
}

void RemoteServiceController::ForceGetRemoteAppConfigFailed() {
    LogForDevelopers("- RSC - ForceGetRemoteAppConfigFailed");
}
