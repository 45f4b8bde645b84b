#include "engine/scene/SceneObject.h"
#include "engine/widgets/ScrollView.h"
#include "game/screens/root/UIController.h"
#include "game/screens/stages/StageDirector.h"
#include "game/screens/stages/map/KeshStageMapComponent.h"
#include "game/session/GameController.h"
#include "tests/bench/TitleScreen.h"

#include <benchmark/benchmark.h>

#include <epoxy/gl.h>

namespace {

void OpenMap() { StageDirector::Instance->Title_Stage(); }

void UnlockUpTo(int stage) {
    GameController& session = *GameController::Instance;
    while (session.GetLastLevelId() < stage) session.UnlockLevel(session.GetLastLevelId() + 1);
}

// The slowest frame while the map opens, without rendering. The first time includes creating its objects.
void OpeningFrame(benchmark::State& state) {
    const TitleScreen title;
    Frame::GetSteps().m_draw = nullptr;
    UnlockUpTo(100);
    if (state.range(0) > 0) TitleScreen::SlowestFrame(OpenMap);
    for (auto _ : state) state.SetIterationTime(TitleScreen::SlowestFrame(OpenMap));
}
BENCHMARK(OpeningFrame)
    ->Name("Stage map: slowest frame while opening, the first time (0) and later (1)")
    ->Arg(0)
    ->Iterations(1)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK(OpeningFrame)
    ->Name("Stage map: slowest frame while opening, the first time (0) and later (1)")
    ->Arg(1)
    ->Iterations(8)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

void IdleFrame(benchmark::State& state) {
    const TitleScreen title;
    OpenMap();
    TitleScreen::RunFrames(200);
    Frame::GetSteps().m_draw = nullptr;
    for (auto _ : state) Frame::Run();
}
BENCHMARK(IdleFrame)->Name("Stage map: idle frame")->Unit(benchmark::kMicrosecond);

// Scrolls through all countries and back, including rendering. 60 frames a second need less than 16.7 ms each.
void DraggedFrame(benchmark::State& state) {
    const TitleScreen title;
    if (!title.b_isOpen) return state.SkipWithError("can't open a window");
    OpenMap();
    TitleScreen::RunFrames(200);
    auto* road = KeshStageMapComponent::Instance->Object().Find("Root/Road")->Get<ScrollView>();
    road->Press(true);
    int frame = 0;
    for (auto _ : state) {
        road->MoveRelative({0, ++frame / 300 % 2 ? 40.0f : -40.0f, 0});
        Frame::Run();
        glFinish();
    }
}
BENCHMARK(DraggedFrame)
    ->Name("Stage map: frame while scrolling")
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
