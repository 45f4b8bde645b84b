#include "engine/scene/SceneObject.h"
#include "engine/widgets/ScrollView.h"
#include "game/screens/root/UIController.h"
#include "tests/bench/TitleScreen.h"

#include <benchmark/benchmark.h>

#include <epoxy/gl.h>

namespace {

void OpenChooser() {
    UIController::Instance->Title_Theme("HK");
    TitleScreen::RunFrames(90);
}

void IdleFrame(benchmark::State& state) {
    const TitleScreen title;
    OpenChooser();
    Frame::GetSteps().m_draw = nullptr;
    for (auto _ : state) Frame::Run();
}
BENCHMARK(IdleFrame)->Name("Country selection: idle frame")->Unit(benchmark::kMicrosecond);

// Scrolls back and forth, including rendering. 60 frames a second need less than 16.7 ms each.
void DraggedFrame(benchmark::State& state) {
    const TitleScreen title;
    if (!title.b_isOpen) return state.SkipWithError("can't open a window");
    OpenChooser();
    auto* row = Scenes::FindObject("Interface/Screens/Theme/Root/Body/Row/Cards/List")->Get<ScrollView>();
    row->Press(true);
    int frame = 0;
    for (auto _ : state) {
        row->MoveRelative({++frame / 30 % 2 ? -18.0f : 18.0f, 0, 0});
        Frame::Run();
        glFinish();
    }
}
BENCHMARK(DraggedFrame)
    ->Name("Country selection: frame while scrolling")
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

// The whole flight to another country, including rendering: the average frame.
void FlightFrame(benchmark::State& state) {
    constexpr int OUTBOUND_FRAMES = 75, RETURN_FRAMES = 40;  // 60 frames are a second
    const TitleScreen title;
    if (!title.b_isOpen) return state.SkipWithError("can't open a window");
    for (auto _ : state) {
        const auto begin = std::chrono::steady_clock::now();
        UIController::Instance->AddViewOnTop(UIView::Theme_Loading_Game);
        for (int i = 0; i < OUTBOUND_FRAMES; ++i) Frame::Run(), glFinish();
        UIController::Instance->RemoveAllViews(UIView::Theme_Loading_Game);
        for (int i = 0; i < RETURN_FRAMES; ++i) Frame::Run(), glFinish();
        const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - begin;
        state.SetIterationTime(taken.count() / (OUTBOUND_FRAMES + RETURN_FRAMES));
    }
}
BENCHMARK(FlightFrame)->Name("Flight to another country: frame")->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
