#include "game/screens/stages/KeshStageGameComponent.h"
#include "game/session/GameController.h"
#include "tests/bench/TitleScreen.h"

#include <benchmark/benchmark.h>

namespace {

// The slowest frame while a stage's card opens, without rendering. Target: below 50 ms.
void OpenCard(benchmark::State& state) {
    const TitleScreen title;
    Frame::GetSteps().m_draw = nullptr;
    for (auto _ : state) {
        state.SetIterationTime(TitleScreen::SlowestFrame([] {
            GameController::Instance->LoadLevelData(10);
            KeshStageGameComponent::Instance->EnterStage(10);
        }));
    }
}
BENCHMARK(OpenCard)->Name("Stages: slowest frame while opening a card")->UseManualTime()->Unit(benchmark::kMillisecond);

// The slowest frame from "Play" until the card's window fills the screen, including rendering.
void GrowIntoBoard(benchmark::State& state) {
    const TitleScreen title;
    if (!title.b_isOpen) return state.SkipWithError("can't open a window");
    for (auto _ : state) {
        GameController::Instance->SetGameMode(GameMode::Level);
        GameController::Instance->LoadLevelData(1);
        KeshStageGameComponent::Instance->EnterStage(1);
        TitleScreen::RunFrames(60);
        state.SetIterationTime(TitleScreen::SlowestFrame([] { KeshStageGameComponent::Instance->StartStage(); }));
        KeshStageGameComponent::Instance->CloseStage();
        TitleScreen::RunFrames(60);
    }
}
BENCHMARK(GrowIntoBoard)
    ->Name("Stages: slowest frame while the card becomes the board")
    ->Iterations(5)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
