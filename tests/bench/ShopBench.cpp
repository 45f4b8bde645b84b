#include "engine/draw/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/ScrollView.h"
#include "tests/bench/TitleScreen.h"

#include <benchmark/benchmark.h>

#include <epoxy/gl.h>

namespace {

// The slowest frame while the shop opens, without rendering: shelves, cards, texts.
void SlowestFrameOfOpening(benchmark::State& state) {
    const TitleScreen title;
    Frame::GetSteps().m_draw = nullptr;
    for (auto _ : state) {
        state.SetIterationTime(TitleScreen::SlowestFrame([] { UIController::Instance->AddViewOnTop(UIView::IAP); }));
    }
}
BENCHMARK(SlowestFrameOfOpening)
    ->Name("Shop: slowest frame while opening")
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

void IdleFrame(benchmark::State& state) {
    const TitleScreen title;
    TitleScreen::Open(UIView::IAP);
    Frame::GetSteps().m_draw = nullptr;
    for (auto _ : state) Frame::Run();
}
BENCHMARK(IdleFrame)->Name("Shop: idle frame")->Unit(benchmark::kMicrosecond);

// Scrolls back and forth, including rendering. 60 frames a second need less than 16.7 ms each.
void DraggedFrame(benchmark::State& state) {
    const TitleScreen title;
    if (!title.b_isOpen) return state.SkipWithError("can't open a window");
    TitleScreen::Open(UIView::IAP);
    auto* list = Scenes::FindObject("Interface/Screens/IAP/Root/Sheet/List")->Get<ScrollView>();
    int frame = 0;
    for (auto _ : state) {
        list->MoveRelative({0, ++frame / 60 % 2 ? -18.0f : 18.0f, 0});
        Frame::Run();
        glFinish();
    }
    state.counters["drawables"] = Renderer::LastStats().i_drawables;
    state.counters["batches"] = Renderer::LastStats().i_batches;
    state.counters["quads"] = Renderer::LastStats().i_quads;
}
BENCHMARK(DraggedFrame)
    ->Name("Shop: frame while scrolling")
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
