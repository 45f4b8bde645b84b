#include "tests/tour/Scenarios.h"

#include "game/model/player/PlayerData.h"
#include "game/screens/GameComponent.h"
#include "game/screens/economy/UfoController.h"
#include "game/screens/root/UIController.h"
#include "game/screens/stages/KeshStageGameComponent.h"
#include "game/screens/stages/StageDirector.h"
#include "game/screens/stages/StageInfoDesc.h"
#include "game/session/GameController.h"
#include "game/session/KeshLevelAimsController.h"
#include "tests/support/Pace.h"

// Scenarios that play a stage, from its card to its end.

namespace {

KeshStageGameComponent& Stage() { return *KeshStageGameComponent::Instance; }

void WaitForView(UIView view) {
    constexpr int MAX_FRAMES = 300;
    // Stages of another country load its scene first.
    const auto isOpen = [view] { return UIController::Instance && UIController::Instance->currentViewEnum() == view; };
    for (int i = 0; i < MAX_FRAMES && !isOpen(); ++i) Pace::Frames(1);
}

// A stage needs a heart.
void OpenMap() {
    int& hearts = PlayerData::Instance().i_heartCount;
    hearts = std::max(hearts, 1);
    StageDirector::Instance->Title_Stage();
}
void OpenCard(int stage) {
    GameController::Instance->debug_unlock1tox(stage);
    StageDirector::Instance->NextStage(stage, stage);
}
void PlayStage() {
    constexpr int BUILT = 180;                                   // frames
    GameController::Instance->CurLevelConfigData->mapid = "US";  // the next scenarios begin there
    Stage().StartStage();
    WaitForView(UIView::Game);
    Pace::Frames(BUILT);
}

void Win() {
    KeshLevelAimsController::OnSucceed();
    WaitForView(UIView::Kesh_Stage);
}

void OpenAimDescription() {
    StageInfoDescController::Instance->clicked(*Stage().Object().GetInChildren<StageInfoDescBtn>());
}

}  // namespace

const std::vector<Scenario>& StageScenarios() {
    static const auto playing = [](std::string view, std::string name, std::vector<std::function<void()>> steps) {
        steps.insert(steps.begin(), {OpenMap, [] { OpenCard(1); }, PlayStage});
        return Scenario{std::move(view), std::move(name), std::move(steps)};
    };
    static const std::vector<Scenario> scenarios = {
        playing("Game", "stage", {}),
        playing("Kesh_Describe", "aim of a stage", {OpenAimDescription}),
        playing("Achievement", "medals above a stage", {[] { UIController::Instance->Achievement(); }}),
        playing("Kesh_Stage", "won stage", {Win}),
        playing("Kesh_Game_Over", "lost stage of a player", {[] { KeshLevelAimsController::Instance->Fail(); }}),
        playing("Popup", "stage without a move", {[] { UIController::Instance->ShowUseItem(); }}),
        playing("Kesh_Game_Over", "way out of a stage", {[] { UIController::Instance->Game_Home(); }}),
    };
    return scenarios;
}

// The stage with the most aims, won ones with different aims, and the last one, which ends with a finale.
const std::vector<Scenario>& VictoryScenarios() {
    static const auto winning = [](std::string name, int stage) {
        return Scenario{"Kesh_Stage", std::move(name), {OpenMap, [stage] { OpenCard(stage); }, PlayStage, Win}};
    };
    constexpr int MANY_AIMS = 145, LARGE_AIMS = 10, TALL_AIMS = 85;
    static const std::vector<Scenario> scenarios = {
        {"Game", "stage with many aims", {OpenMap, [] { OpenCard(MANY_AIMS); }, PlayStage}},
        {"Game", "stage with large aims", {OpenMap, [] { OpenCard(LARGE_AIMS); }, PlayStage}},
        {"Game",
         "tool in a stage",
         {OpenMap, [] { OpenCard(LARGE_AIMS); }, PlayStage, [] { GameComponent::Instance->Remove(true, true); }}},
        {"Game",
         "saucer above a stage",
         {OpenMap, [] { OpenCard(TALL_AIMS); }, PlayStage, [] { UfoController::Instance->ShowUFO(); }}},
        winning("won by points", 12),
        winning("won against the clock", 25),
        winning("all stages won", 210)};
    return scenarios;
}
