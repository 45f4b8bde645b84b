#include "engine/platform/DebugGui.h"
#include "game/debug/labels/TestStatUI.h"
#include "game/debug/overlay/DebugTestUIController.h"
#include "game/debug/panels/DebugPages.h"
#include "tests/bench/TitleScreen.h"

#include <benchmark/benchmark.h>

// The cost of the developers' pages, closed and open.

namespace {

enum Pages { Never, Closed, Open };

// The title screen at rest.
void IdleFrame(benchmark::State& state) {
    const TitleScreen title;
    if (!title.b_isOpen) return state.SkipWithError("can't open a window");
    if (state.range(0) != Never) DebugGui::SetOpen(true);
    TitleScreen::RunFrames(10);
    if (state.range(0) == Closed) DebugGui::SetOpen(false);
    TitleScreen::RunFrames(10);
    for (auto _ : state) Frame::Run();
    DebugGui::SetOpen(false);
}
BENCHMARK(IdleFrame)->Arg(Never)->Arg(Closed)->Arg(Open)->Unit(benchmark::kMicrosecond)->Iterations(600);

// Only the step that updates the numbers; the rest of the frame varies for other reasons.
void Statistics(benchmark::State& state) {
    const TitleScreen title;
    if (!title.b_isOpen) return state.SkipWithError("can't open a window");
    DebugGui::SetOpen(true);
    TitleScreen::RunFrames(5);
    DebugTestUIController::Instance->p_settings.opts.go_stat->SetActive(true);
    TitleScreen::RunFrames(5);
    auto* numbers = Scenes::FindFirst<TestStatUI>();
    for (auto _ : state) numbers->OnFrame();
    DebugGui::SetOpen(false);
}
BENCHMARK(Statistics)->Unit(benchmark::kMicrosecond);

// The first frame with the object tree open.
void OpenInspector(benchmark::State& state) {
    const TitleScreen title;
    if (!title.b_isOpen) return state.SkipWithError("can't open a window");
    DebugGui::SetOpen(true);
    TitleScreen::RunFrames(10);
    const DebugPages::Entry* objects = DebugPages::Find("Objects");
    for (auto _ : state) {
        state.PauseTiming();
        objects->m_setOpen(false);
        TitleScreen::RunFrames(2);
        objects->m_setOpen(true);
        state.ResumeTiming();
        Frame::Run();
    }
    DebugGui::SetOpen(false);
}
BENCHMARK(OpenInspector)->Unit(benchmark::kMillisecond)->Iterations(60);

}  // namespace
