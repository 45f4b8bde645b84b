#include "game/screens/stages/StageDirector.h"

#include "engine/data/Preferences.h"
#include "engine/motion/Timeline.h"
#include "game/board/TileViewController.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/VantorController.h"
#include "game/model/shell/DebugLog.h"
#include "game/model/world/CountryBuildDataBuilder.h"
#include "game/screens/StartComponent.h"
#include "game/screens/TopComponent.h"
#include "game/screens/root/UIController.h"
#include "game/screens/stages/KeshStageGameComponent.h"
#include "game/screens/stages/map/KeshStageMapComponent.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(StageDirector);

void StageDirector::OnCreate() {
    Instance = this;
    Listen(StartComponent::OnPlayStages, &StageDirector::OpenMapFromTitle);
    Listen(GameController::OnStateChange, &StageDirector::ReopenMap);
    Listen(UIController::OnPlayStage, &StageDirector::PlayDirectly);
    Listen(UIController::OnLeaveStage, &StageDirector::AskToLeave);
    Listen(TopComponent::OnHeartsMissing, &StageDirector::ShowNotEnoughHearts);
}

// --- requests of other screens

void StageDirector::OpenMapFromTitle() { Title_Stage(); }

void StageDirector::ReopenMap(GameState /*from*/, GameState to) {
    if (to != GameState::Stage) return;
    UIController::Instance->RemoveAllViews();
    ReplaceStageByMap();
}

void StageDirector::PlayDirectly(int stage) { KeshStageGameComponent::Instance->EnterLevelModeDirectly(stage); }

void StageDirector::AskToLeave() {
    const auto leave = [] {
        VantorController::ReportStageInfo("2");
        PlayerDataController::Instance->ConsumeHeart(1, true);
        PlayerData::SaveAndWrite();
        KeshStageGameComponent::Instance->CloseStage();
    };
    Kesh_LevelModeExit(leave, {});
    GameUtils::SaveAndReportG();
}

// --- navigation

void StageDirector::Title_Stage(bool followsVictory) {
    GameController& session = *GameController::Instance;
    KeshStageMapComponent::Instance->b_followsVictory = followsVictory;
    if (!session.gc_save.b_hasSaveLevelMode()) DebugLog::Log("stages: none was won yet");
    session.SetGameMode(GameMode::Level);
    UIController::Instance->AddViewOnTop(UIView::Kesh_StageMap, HIDE_PREVIOUS);
    if (TileViewController* board = UIController::Instance->tileView) board->Leave();
    KeshStageGameComponent::Instance->HideTargetUI();
}

void StageDirector::NextStage(int myIndex, int curIndex) {
    constexpr const char* UNLOCK_TIP_KEY = "tipunlock";
    GameController& session = *GameController::Instance;
    if (myIndex > session.GetLastLevelId()) return;
    const bool followsVictory = KeshStageMapComponent::Instance->b_followsVictory;
    VantorController::ReportStageSelect(myIndex, curIndex, followsVictory ? 2 : 1);
    if (!session.LoadLevelData(myIndex)) return;
    KeshStageGameComponent::Instance->EnterStage(myIndex, followsVictory);
    if (!CountryBuildDataBuilder::HasWorldBuilding(myIndex) || Preferences::Int(UNLOCK_TIP_KEY, 0) == 1) return;
    Sequence().SetTarget(this).AppendInterval(0.5).AppendCallback([myIndex] {
        const KeshStageGameComponent& stage = *KeshStageGameComponent::Instance;
        const bool isCardUp = stage.ShowInfoPanel && stage.globalLevelId == myIndex && UIController::Instance &&
                              UIController::Instance->currentViewEnum() == UIView::Kesh_Stage;
        if (!isCardUp) return;  // shown at the next stage with a building instead
        Preferences::SetInt(UNLOCK_TIP_KEY, 1);
        UIController::Instance->AddViewOnTop(UIView::Kesh_UnlockTip);
    });
}

void StageDirector::PlayAfterTutorial(int stage) {
    GameController::Instance->QuitStageMap();  // the state opens the map
    if (GameController::Instance->LoadLevelData(stage)) PlayDirectly(stage);
}

void StageDirector::GoToNextStage() { ReturnToMap(/*followsVictory=*/true); }

void StageDirector::LeaveStage() {
    GameController& session = *GameController::Instance;
    if (session.IsPlaying()) return session.QuitStageMap();  // the new state opens the map
    ReturnToMap(/*followsVictory=*/false);
}

void StageDirector::ReturnToMap(bool followsVictory) {
    GameController::Instance->ClearLevelData(false);
    UIController::Instance->RemoveAllViews(UIView::Kesh_Gift);
    UIController::Instance->RemoveAllViews(UIView::Kesh_Stage);
    ReplaceStageByMap(followsVictory);
}

// The dialogs of a stage are in front of the map, so they must not wait until it covers them.
void StageDirector::ReplaceStageByMap(bool followsVictory) {
    UIController::Instance->viewController->SetSimultaneousTweeningForNextUpdate();
    Title_Stage(followsVictory);
}
