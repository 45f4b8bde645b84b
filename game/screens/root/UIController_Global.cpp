#include "game/screens/root/UIController_Global.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Texts.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Text.h"
#include "engine/input/Input.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scenes.h"
#include "game/match/rooms/ConnectionTester.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/shell/DebugLog.h"
#include "game/model/shell/PlatformSettings.h"
#include "game/model/shell/SceneLoader.h"
#include "game/model/sound/AudioController.h"
#include "game/model/sound/AudioSet.h"
#include "game/model/stages/AchievementController.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/TopComponent.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"

#include <utility>

REGISTER_COMPONENT(UIController_Global);

constexpr double MAX_START_SECONDS = 10;

void UIController_Global::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(cam);
    FIELD(bannerAnchors);
    FIELD(viewController);
    FIELD(go_startBG);
    FIELD(OpenSurivalMode);
}

void UIController_Global::OnCreate() {
    Instance = this;
    if (cam) cam->SetEnabled(false);
    Scenes::OnLoaded.Add(this, &UIController_Global::_OnSceneLoaded);
    b_pendingStart = true;
    if (go_startBG) go_startBG->SetActive(true);
    Platform::SuspendFrameLimit(MAX_START_SECONDS);
}

void UIController_Global::OnFirstFrame() {
    ThemeController::OnFinishChangingTheme.Add(this, &UIController_Global::_OnThemeChange);
    AchievementController::OnCompletedAchievement.Add(this, &UIController_Global::_OnCompletedAchievement);
    Listen(UIViews::OnBeginShowView, &UIController_Global::_OnBeginShow);
    Listen(UIViews::OnFinishedShowView, &UIController_Global::_OnFinishShow);
    Listen(UIViews::OnFinishedTweening, &UIController_Global::_OnFinishedTweening);
    Listen(UIViews::OnUpdatedView, &UIController_Global::_OnUpdatedView);
    Listen(ThemeController::OnMatchSceneLoaded, &UIController_Global::_OnMatchSceneLoaded);
}

void UIController_Global::WatchEscape() {
    constexpr double BURST_SECONDS = 0.7;
    if (!Input::WentDown(Key::Escape)) return;
    const double now = Clock::UnscaledGameTime();
    b_isEscapeRepeated = now - std::exchange(d_lastEscape, now) <= BURST_SECONDS;
}

// --- the game starts when the first theme is loaded

void UIController_Global::OnFrame() {
    WatchEscape();
    if (!b_pendingStart || ThemeController::IsPending()) return;
    b_pendingStart = false;
    StartRoutine(Game_Start(), "Game_Start");
}

Routine UIController_Global::Game_Start() {
    for (int i = 0; i < 3; ++i) co_await NextFrame{};
    OnFirstTheme();
    co_await NextFrame{};
    if (GameController::Instance) GameController::Instance->Begin();
    co_await NextFrame{};
    AudioSet::playBGM("theme", false);
    if (DebugSwitch::B_DEBUG) Log::Info("start: the game stands after {:.2f} s", Clock::RealTime());
}

void UIController_Global::_OnSceneLoaded(std::string name, LoadMode /*mode*/) {
    if (cam) cam->SetEnabled(name == SceneLoader::loading);
}

// --- commands that must survive a scene change

void UIController_Global::RunNextFrame(std::function<void()> command) {
    const auto wait = [](std::function<void()> run) -> Routine {
        co_await NextFrame{};
        if (UIController::Instance) run();
    };
    StartRoutine(wait(std::move(command)), "Command");
}

void UIController_Global::Title_Start() {
    LeaveMatches();
    RunNextFrame([] { UIController::Instance->Title_Start(); });
}

void UIController_Global::Tutorial_Start() {
    a_afterLesson = nullptr;
    RunNextFrame([] { UIController::Instance->Title_Tutorial(); });
}

bool UIController_Global::StartTutorialIfNeeded(std::function<void()> next) {
    if (PlayerData::Instance().b_showedTutorial) return false;
    if (ThemeController::b_mp) {
        UIController::Instance->RemoveAllViews();  // the scene of single games doesn't have them
        LeaveMatches();
    }
    Tutorial_Start();
    a_afterLesson = std::move(next);
    return true;
}

void UIController_Global::EndTutorial() {
    if (!a_afterLesson) return UIController::Instance->Game_ReturnAfterTutorial();
    RunNextFrame(std::exchange(a_afterLesson, nullptr));
}

// --- matches

void UIController_Global::Title_StartMP() {
    VantorController::ReportBeginGame("2", "3");
    VantorController::SetCurtGameScene("2");
    FlurryController::LogTimedEvent("game", "game mode", "multiplayer");
    if (!std::exchange(PlayerData::Instance().b_first_multi, true))
        FlurryController::LogTimedEvent("game", "first time select mode", "multiplayer");

    WithConnection([this] { OpenMatches(); });
}

void UIController_Global::WithConnection(std::function<void()> next) {
    const ConnectionTester* connection = ConnectionTester::Instance;
    if (!connection || connection->b_hasConnection) return next();
    StopRoutine("Connect");
    StartRoutine(Connect(std::move(next)), "Connect");
}

Routine UIController_Global::Connect(std::function<void()> next) {
    ConnectionTester& connection = *ConnectionTester::Instance;
    if (!connection.b_testingConnection) connection.TestAgain();
    if (connection.b_testingConnection) UIController::Instance->AddViewOnTop(UIView::Logging_In, HIDE_PREVIOUS);
    while (connection.b_testingConnection) co_await NextFrame{};
    UIController& screens = *UIController::Instance;
    screens.RemoveAllViews(UIView::Logging_In);
    if (connection.b_hasConnection) {
        next();
        co_return;
    }
    AnalyticsController::LogEvent("game_mp_mode_no_internet");
    if (screens.currentView().empty()) screens.ViewToStart(false);  // after the lesson
    PopupManager::Instance->NewPopup(Texts::Get("no_internet"), TextAlign::Centre);
}

void UIController_Global::OpenMatches() {
    constexpr float MIN_DISPLAY_SECONDS = 0.5f;  // minimum display time in seconds when it is shown for the first time
    const GameSettings& settings = GameSettings::Instance();
    const std::string& version = PlatformSettings::GetCurrentPlatformInfo()->version;
    if (!GameUtils::CheckVersion(version, settings.s_mp_min_ver_Android, settings.s_mp_min_ver_iOS)) {
        AnalyticsController::LogEvent("game_mp_mode_ask_update");
        return PopupManager::Instance->NewRequireUpdatePopup();
    }
    OpenSurivalMode = true;
    if (ThemeController::b_hasMP) return SwitchMP();
    UIController::Instance->AddViewOnTop(UIView::Logging_In, HIDE_PREVIOUS);
    ThemeController::Instance->AddMPScene(MIN_DISPLAY_SECONDS);
    if (TopComponent::Instance) TopComponent::Instance->FitPositionOfRightTopUI();
}

void UIController_Global::_OnMatchSceneLoaded(bool isThere) {
    if (isThere) return SwitchMP();
    OpenSurivalMode = false;
    UIController::Instance->RemoveAllViews(UIView::Logging_In);
}

void UIController_Global::SwitchMP() {
    ThemeController::SwitchThemeByMode(true);
    if (TopComponent::Instance) TopComponent::Instance->FitPositionOfRightTopUI();
    RunNextFrame([] {
        if (GameComponent::Instance) GameComponent::Instance->InitForMatch();
        OnOpenMultiplayer();
    });
}

// The title belongs to the single-player game, which is kept in the background during matches.
void UIController_Global::_OnFinishedTweening() {
    if (UIController::Instance && UIController::Instance->currentView() == "Start") LeaveMatches();
}

void UIController_Global::LeaveMatches() {
    if (!ThemeController::SwitchThemeByMode(false)) return;
    OpenSurivalMode = false;
    if (TopComponent::Instance) TopComponent::Instance->FitPositionOfRightTopUI();
    StartRoutine(ChangeThemeBGM(), "ChangeThemeBGM");
}

Routine UIController_Global::ChangeThemeBGM() {
    for (int i = 0; i < 3; ++i) co_await NextFrame{};
    AudioController::FadeInMusic(AudioSet::getBGM("theme"));
}

void UIController_Global::_OnUpdatedView(UIView view) {
    const bool isMenu = view == UIView::MP_Main || view == UIView::MP_Char || view == UIView::MP_Skin;
    if (!isMenu && view != UIView::Game_mp) return;
    StopRoutine("ChangeThemeBGM");
    AudioController::FadeInMusic(AudioSet::getBGM(isMenu ? "menu" : "battle"));
}

// --- event handlers

// The first theme's music starts when the game begins.
void UIController_Global::_OnThemeChange() {
    if (!b_pendingStart) AudioSet::playBGM("theme", false);
}

void UIController_Global::_OnCompletedAchievement(std::string /*id*/) { AudioSet::playSFX("achievement_done"); }

// Behind the loading screen, screens open without their animation.
void UIController_Global::_OnBeginShow(UIView /*view*/) {
    if (!IsLoadingScreenShown()) return;
    RunNextFrame([] {
        const GenericMenuViewController& views = *UIController::Instance->viewController;
        for (const std::string& key : views.getExistingShowingComponents()) {
            GenericMenuViewComponent* screen = views.FindComponent(key);
            if (!screen || !screen->isShowing()) continue;
            screen->EnableView(true);
            screen->FinishTweens(true);
        }
        OnOpenedWhileCovered();
    });
}

void UIController_Global::_OnFinishShow(UIView /*view*/) { HideLoadingScreen(); }

// The new screen gets its layout first.
void UIController_Global::HideLoadingScreen() {
    if (!IsLoadingScreenShown()) return;
    RunNextFrame([this] {
        go_startBG->SetActive(false);
        Platform::SuspendFrameLimit(0);
    });
}
