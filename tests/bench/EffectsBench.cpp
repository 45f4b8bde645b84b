#include "engine/base/Clock.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "game/board/TileViewController.h"
#include "game/board/effects/EffectsController.h"
#include "game/debug/galleries/EffectsGallery.h"
#include "game/model/player/PlayerData.h"
#include "tests/bench/BenchWindow.h"

#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include <chrono>

// A full board of size 5 in the scene "effects", with and without the measured effect: the difference is its cost.

namespace {

enum Shown { Nothing, Merges, Glow, MergesAndGlow };

double SecondsOf(const auto& action) {
    const auto begin = std::chrono::steady_clock::now();
    action();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
}

// Eighteen merges every 0.6 seconds, so gems are flying all the time.
void Effects(benchmark::State& state, int shown) {
    const BenchWindow window;
    if (!window.b_isOpen) return state.SkipWithError("can't open a window");
    Clock::UseManual(1'700'000'000);
    Scenes::Clear();  // left by other benchmarks
    Scenes::Load("effects");
    for (int i = 0; i < 30; ++i) Frame::Run();
    auto* found = Scenes::FindFirst<EffectsGallery>(true);
    if (!found) return state.SkipWithError("the scene did not open");
    EffectsGallery& gallery = *found;
    gallery.SetSky(5);
    gallery.ToggleMany();
    PlayerData::Instance().SetQuality(shown & Glow);

    double code = 0, drawing = 0;
    auto& steps = Frame::GetSteps();
    const auto draw = steps.m_draw;
    steps.m_draw = nullptr;
    int frame = 0;
    for (auto _ : state) {
        if (shown & Merges && frame++ % 36 == 0) gallery.Play("coin");
        code += SecondsOf([] { Frame::Run(); });
        drawing += SecondsOf([&draw] {
            Renderer::Invalidate();
            draw();
            glFinish();
        });
    }
    const auto frames = static_cast<double>(state.iterations());
    state.counters["code_us"] = code / frames * 1e6;
    state.counters["drawing_us"] = drawing / frames * 1e6;
    steps.m_draw = draw;
    Scenes::Clear();
}
BENCHMARK_CAPTURE(Effects, None, Nothing)->Unit(benchmark::kMicrosecond)->MeasureProcessCPUTime()->Iterations(360);
BENCHMARK_CAPTURE(Effects, EighteenMerges, Merges)
    ->Unit(benchmark::kMicrosecond)
    ->MeasureProcessCPUTime()
    ->Iterations(360);
BENCHMARK_CAPTURE(Effects, Bloom, Glow)->Unit(benchmark::kMicrosecond)->MeasureProcessCPUTime()->Iterations(360);
BENCHMARK_CAPTURE(Effects, Both, MergesAndGlow)
    ->Unit(benchmark::kMicrosecond)
    ->MeasureProcessCPUTime()
    ->Iterations(360);

}  // namespace
