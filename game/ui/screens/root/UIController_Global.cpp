/*
 * Starts the game once the first theme is in, and carries commands across changes of scene.
 * OnCreate raises b_pendingStart, OnFrame waits until no theme is pending, and Game_Start then
 * begins the session over several frames. The start background stays up until progress is loaded
 * or the theme or start view has been shown. The stage methods move between map and level through
 * GameController, KeshStageGameComponent and the views of UIController, which must exist by then.
 */
#include "game/ui/screens/root/UIController_Global.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Preferences.h"
#include "engine/draw/Camera.h"
#include "engine/motion/Timeline.h"
#include "engine/scene/Scenes.h"
#include "game/board/TileViewController.h"
#include "game/core/GameController.h"
#include "game/services/VantorController.h"
#include "game/shell/DebugLog.h"
#include "game/shell/SceneLoader.h"
#include "game/sound/AudioSet.h"
#include "game/stage/KeshStageGameComponent.h"
#include "game/stage/map/KeshStageMapComponent.h"
#include "game/stage/model/AchievementController.h"
#include "game/themes/model/ThemeController.h"
#include "game/ui/screens/root/UIController.h"
#include "game/ui/screens/themes/ThemeComponent2.h"
#include "game/world/model/CountryBuildDataBuilder.h"

REGISTER_COMPONENT(UIController_Global);

void UIController_Global::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(cam);
    FIELD(bannerAnchors);
    FIELD(viewController);
    FIELD(go_startBG);
    FIELD(comp_theme);
    FIELD(OpenSurivalMode);
}

void UIController_Global::OnCreate() {
    Instance = this;
    if (cam) cam->SetEnabled(false);
    Scenes::OnLoaded.Add(this, &UIController_Global::_OnSceneLoaded);
    // Raised before any frame runs; until OnFrame lowers it, _OnThemeChange plays no music.
    b_pendingStart = true;
    if (go_startBG) go_startBG->SetActive(true);
}

void UIController_Global::OnFirstFrame() {
    ThemeController::OnFinishChangingTheme.Add(this, &UIController_Global::_OnThemeChange);
    AchievementController::OnCompletedAchievement.Add(this, &UIController_Global::_OnCompletedAchievement);
    Listen(GameController::OnGameStart_LoadFromProgress, &UIController_Global::_OnInitFromProgress);
    Listen(UIViews::OnFinishedShowView, &UIController_Global::_OnFinishShow);
}

// --- once the first theme is in, the game

void UIController_Global::OnFrame() {
    if (!b_pendingStart || ThemeController::IsPending()) return;
    // Lowered before the routine starts, so the following frames don't start it again.
    b_pendingStart = false;
    StartRoutine(Game_Start(), "Game_Start");
}

Routine UIController_Global::Game_Start() {
    // The steps are spread over frames: three pass before OnFirstTheme, one more before Begin, and
    // another before the music.
    for (int i = 0; i < 3; ++i) co_await NextFrame{};
    OnFirstTheme();
    co_await NextFrame{};
    if (GameController::Instance) GameController::Instance->Begin();
    co_await NextFrame{};
    AudioSet::playBGM("theme", false);
    if (DebugSwitch::B_DEBUG) Log::Info("start: the game stands after {:.2f} s", Clock::RealTime());
}

void UIController_Global::_OnSceneLoaded(std::string name, LoadMode /*mode*/) {
    // On when the loading scene comes in, and off again with the next scene of another name.
    if (cam) cam->SetEnabled(name == SceneLoader::loading);
}

// --- commands that outlive a change of scenes

void UIController_Global::RunNextFrame(void (*command)()) {
    // The command is a parameter and not a capture: parameters are copied into the coroutine's own
    // frame, while captures would die with this lambda when RunNextFrame returns.
    const auto wait = [](void (*run)()) -> Routine {
        co_await NextFrame{};
        // Asked after the wait, because the controller may have gone with its scene in that frame.
        if (UIController::Instance) run();
    };
    StartRoutine(wait(command), "Command");
}

void UIController_Global::Title_Start() {
    // The theme is switched first; the command then reaches whichever UIController stands a frame
    // later.
    ThemeController::SwitchThemeByMode(false);
    RunNextFrame([] { UIController::Instance->Title_Start(); });
}

void UIController_Global::Tutorial_Start() {
    RunNextFrame([] { UIController::Instance->Title_Tutorial(); });
}

// --- stages

void UIController_Global::Title_Stage() {
    GameController& session = *GameController::Instance;
    // Having no saved stage is only logged; the map opens all the same.
    if (!session.gc_save.b_hasSaveLevelMode()) DebugLog::Log("stages: none was won yet");
    session.SetGameMode(GameMode::Level);
    UIController::Instance->AddViewOnTop(UIView::Kesh_StageMap, true, false);
    if (TileViewController* board = UIController::Instance->tileView) board->DeActive();
    KeshStageGameComponent::Instance->HideTargetUI();
}

void UIController_Global::NextStage(int myIndex, int curIndex) {
    constexpr const char* TOLD = "tipunlock";
    GameController& session = *GameController::Instance;
    // Stages up to the last level id may be entered: with 7 as the last, 7 passes and 8 is turned
    // away.
    if (myIndex > session.GetLastLevelId()) return;
    // Reported before loading, so a choice whose level data fails to load is counted too.
    VantorController::ReportStageSelect(myIndex, curIndex, KeshStageMapComponent::source);
    if (!session.LoadLevelData(myIndex)) return;
    KeshStageGameComponent::Instance->EnterStage(myIndex);
    // The tip is for stages with a world building and comes once per player; the preference is set
    // before it shows.
    if (!CountryBuildDataBuilder::HasWorldBuilding(myIndex) || Preferences::Int(TOLD, 0) == 1) return;
    Preferences::SetInt(TOLD, 1);
    // Half a second later the controller may be gone, so it is tested again.
    Sequence().SetTarget(this).AppendInterval(0.5).AppendCallback([] {
        if (UIController::Instance) UIController::Instance->AddViewOnTop(UIView::Kesh_UnlockTip, false, false);
    });
}

void UIController_Global::GoToNextStage() {
    KeshStageMapComponent::source = 2;
    LeaveStage();
    // Must follow LeaveStage, which sets this flag to false.
    KeshStageGameComponent::Instance->enterStageFromLastStage = true;
}

// What was being played is given up; the state then opens the map.
void UIController_Global::LeaveStage() {
    GameController& session = *GameController::Instance;
    KeshStageGameComponent::Instance->enterStageFromLastStage = false;
    // A running game is left to QuitStageMap; the clearing below is for a stage that is no longer
    // played.
    if (session.IsPlaying()) return session.QuitStageMap();
    session.ClearLevelData(false);
    // The gift and stage views go before Title_Stage puts the map on top.
    UIController::Instance->RemoveAllViews(UIView::Kesh_Gift);
    UIController::Instance->RemoveAllViews(UIView::Kesh_Stage);
    Title_Stage();
}

void UIController_Global::Title_StartMP() { UIController::Instance->OpenDoor(UIView::MP_Main); }

// --- what the root hears

// The first theme has its music when the game begins.
void UIController_Global::_OnThemeChange() {
    if (!b_pendingStart) AudioSet::playBGM("theme", false);
}

void UIController_Global::_OnCompletedAchievement(std::string /*id*/) { AudioSet::playSFX("achievement_done"); }

void UIController_Global::_OnInitFromProgress(const Progress& /*progress*/) { Uncover(); }

void UIController_Global::_OnFinishShow(UIView view) {
    // This and a load from progress both lead to Uncover; whichever comes second changes nothing.
    if (view == UIView::Theme || view == UIView::Start) Uncover();
}

void UIController_Global::Uncover() {
    if (go_startBG) go_startBG->SetActive(false);
}
