#include "game/screens/stages/KeshStageGameComponent.h"
#include "game/session/GameController.h"
#include "tests/bench/Title.h"

#include <benchmark/benchmark.h>

namespace {

// The slowest frame while a stage's card opens, without rendering. Target: below 50 ms.
void OpenCard(benchmark::State& state) {
    const Title title;
    Frame::GetSteps().m_draw = nullptr;
    for (auto _ : state) {
        state.SetIterationTime(Title::BusiestFrame([] {
            GameController::Instance->LoadLevelData(10);
            KeshStageGameComponent::Instance->EnterStage(10);
        }));
    }
}
BENCHMARK(OpenCard)->Name("Stages: slowest frame while opening a card")->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
