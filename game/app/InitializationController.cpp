/*
 * Starts the game's services in a fixed order and then loads the first playable scene. OnCreate
 * subscribes to the events, OnFirstFrame starts _Init, and _Init works through the rows of STEPS,
 * one row per frame. Each call goes through Run, which logs a failure and lets the following calls
 * go on. What has to wait for the first theme is left to Init2ndStage, which an event triggers.
 */
#include "game/app/InitializationController.h"

#include "engine/base/Build.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Settings.h"
#include "engine/draw/Atlas.h"
#include "engine/motion/Timeline.h"
#include "engine/net/Http.h"
#include "engine/platform/Device.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scenes.h"
#include "game/match/rooms/NetConnection.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/economy/PriceController.h"
#include "game/model/player/GameSettingsController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/player/RemoteServiceController.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/services/NotificationLogic.h"
#include "game/model/services/SocialController.h"
#include "game/model/shell/DeviceServices.h"
#include "game/model/shell/LocalizationController.h"
#include "game/model/shell/PlatformSettings.h"
#include "game/model/shell/TimeController.h"
#include "game/model/stages/AchievementController.h"
#include "game/model/world/KeshShopBuildingController.h"
#include "game/records/Countries.h"
#include "game/screens/ads/promotion/CrossPromotionViewController.h"
#include "game/screens/root/UIController_Global.h"
#include "game/session/milestones/KeshGameAchievementController.h"

#include <array>
#include <stdexcept>

REGISTER_COMPONENT(InitializationController);

namespace {

// Returns the controller or throws. The caller logs the error with the name of the call.
template <class T>
T& Require(T* controller) {
    // Within STEPS, Run catches this, so a missing controller costs only its own call.
    if (!controller) throw std::runtime_error("missing in the first scene");
    return *controller;
}
template <class T>
void Init() {
    Require(T::Instance.Get()).Init();
}

// Declared ahead, because STEPS takes the addresses of these functions before their bodies appear.
void InitDebugSwitch();
void InitCrashReporter() {}  // not connected
void initLogging();
void InitTimelines() { Timelines::Reserve(2000, 2000); }
void ReadTitleAhead();
void reportInstallation();
void startGame(bool failedRemoteConfig);

// A plain function pointer is enough, since the lambdas in the table capture nothing. One that
// captured something would not convert.
struct Call {
    const char* s_name;
    void (*m_run)();
};
using Step = std::vector<Call>;

// Each row runs in its own frame. The order matters: the language must be selected before the player's record is
// loaded, and the record compares its version with that of the platform.
const Step STEPS[] = {
    {{"InitDebugSwitch", InitDebugSwitch},
     {"RemoteServiceController", [] { Require(RemoteServiceController::GetInstance()).SetDefault(); }}},

    {{"RemoteServiceController", [] { Require(RemoteServiceController::GetInstance()).GetRemoteAppConfig(); }}},

    {{"InitCrashReporter", InitCrashReporter}},

    {{"initLogging", initLogging},
     {"SetTargetFrameRate", [] { Clock::SetTargetFrameRate(60); }},
     {"LocalizationController", Init<LocalizationController>},
     {"InitTimelines", InitTimelines},
     {"NetConnection", [] { NetConnection::f_backgroundTimeout = 3; }}},

    {{"PlatformSettings", [] { Require(PlatformSettings::GetInstance()).init(); }},
     {"GameSettingsController", Init<GameSettingsController>},
     {"SocialController", Init<SocialController>},
     {"PlayerDataController", Init<PlayerDataController>},
     {"ReadTitleAhead", ReadTitleAhead}},

    {{"ClientServerController", Init<ClientServerController>},
     {"AchievementController", Init<AchievementController>},
     {"KeshGameAchievementController", Init<KeshGameAchievementController>},
     {"CrossPromotionViewController", [] { Require(CrossPromotionViewController::GetInstance()).Init(); }},
     {"KeshShopBuildingController", Init<KeshShopBuildingController>},
     {"PriceController", Init<PriceController>}},

    {{"reportInstallation", reportInstallation},
     {"NotificationLogic", Init<NotificationLogic>},
     {"startGame", [] { startGame(false); }},
     {"AdMediationController", [] { Require(AdMediationController::GetInstance()).initMediation(); }}},
};

void Run(const Call& call) {
    try {
        call.m_run();
    } catch (const std::exception& error) {
        // The name comes from the table, because the exception's text alone doesn't tell which
        // controller was missing.
        Log::Error("start-up: {}: {}", call.s_name, error.what());
    } catch (...) {
        Log::Error("start-up: {} failed", call.s_name);
    }
}

// Both conditions must hold, so a stored debugLog setting has no effect outside development
// builds.
void InitDebugSwitch() { InitializationController::B_DEBUG = Build::IsDevelopment() && Settings::Flag("debugLog"); }

void initLogging() {
    // The log is switched before the line below, which reports the resulting state.
    Log::SetEnabled(Build::IsDevelopment());
    if (InitializationController::B_DEBUG) Log::Info("Debug Log: {}", Log::IsEnabled() ? "True" : "False");
}

// Reads the title's pictures in the background while its scenes are created.
void ReadTitleAhead() {
    // Stands after PlayerDataController in its row because it needs the player's theme. If no
    // country matches s_theme, the first entry of COUNTRIES supplies the code, so a town is always
    // named.
    const Country* country = Country::Find(PlayerData::Instance().s_theme);
    const std::string town = fmt::format("theme_{}", country ? country->code : COUNTRIES[0].code);
    for (const std::string& name : {std::string("interface"), std::string("effects"), town}) {
        // A name without an atlas is passed over; reading ahead only saves time later.
        if (const Atlas* atlas = Atlas::Find(name)) atlas->GetTexture()->ReadAhead();
    }
    for (const char* name : {"icons", "world"}) {  // drawn much smaller than elsewhere
        if (const Atlas* atlas = Atlas::Find(name)) atlas->GetTexture()->ReadAhead(PictureSize::Half);
    }
}

void reportInstallation() {
    // The answer arrives in a callback. An identifier goes to the server only if isTracked is set;
    // otherwise only the log line is written.
    DeviceServices::RequestAdvertisingIdentifier([](const std::string& id, bool isTracked, const std::string& error) {
        // Don't log the identifier itself: only the server may receive it.
        Log::Info("advertisingId {} {} {}", id.empty() ? "none" : "known", isTracked ? "True" : "False", error);
        if (isTracked) Require(ClientServerController::Instance.Get()).reportInstallation(id, {}, {});
    });
}

void startGame(bool failedRemoteConfig) {
    // Being offline is only recorded as an event; the start scene is loaded all the same.
    if (Http::GetReachability() == Reachability::None) AnalyticsController::LogEvent("offline_launch");
    if (InitializationController::B_DEBUG) {
        Log::Info("Device Model: {}", Device::Model());
        Log::Info("Displayed, Load start: {}, {}", Clock::RealTime(), failedRemoteConfig ? "True" : "False");
    }
    Scenes::Load("start");
    InitializationController::OnFinishedLoading();
}

}  // namespace

// Subscribes before the first row runs, so that neither the loading of the start scene nor the
// first theme is missed.
void InitializationController::OnCreate() {
    Instance = this;
    // The first row of STEPS sets the switch again. This earlier call makes B_DEBUG valid for
    // scenes reported before _Init begins.
    InitDebugSwitch();
    Scenes::OnLoaded.Add(this, &InitializationController::LogLoadedScene);
    UIController_Global::OnFirstTheme.Add(this, &InitializationController::Init2ndStage);
}

void InitializationController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(B_DEBUG);
}

void InitializationController::OnFirstFrame() { StartRoutine(_Init(), "_Init"); }

Routine InitializationController::_Init() {
    for (const Step& step : STEPS) {
        for (const Call& call : step) {
            Run(call);
            // Checked after each call and not just after each row, so that nothing more is started
            // once the platform is ending. The remaining rows are dropped too, and with them
            // startGame.
            if (Platform::IsEnding()) co_return;  // the settings are invalid in a release build
        }
        // Gives the engine a frame between rows, so start-up doesn't block it in one piece. With
        // seven rows, startGame runs six frames after the first row.
        co_await NextFrame{};
    }
}

// TimeController is absent from STEPS because it is set up only when OnFirstTheme fires.
void InitializationController::Init2ndStage() { Require(TimeController::Instance.Get()).Init(); }

void InitializationController::LogLoadedScene(std::string name, LoadMode mode) {
    if (!B_DEBUG) return;
    Log::Info("-->>OnSceneLoaded name:{},mode:{},Time:{}", name, mode == LoadMode::Single ? "Single" : "Additive",
              Clock::RealTime());
}
