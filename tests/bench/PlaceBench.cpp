#include "engine/base/Clock.h"
#include "engine/draw/Renderer.h"
#include "engine/platform/Driver.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "game/model/player/GameSettings.h"
#include "game/model/themes/ThemeController.h"
#include "game/themes/UIGradientAnimation.h"
#include "tests/bench/BenchWindow.h"

#include <benchmark/benchmark.h>

#include <epoxy/gl.h>

namespace {

void OpenPlace(const std::string& theme) {
    Clock::Reset();
    Clock::UseManual(1'700'000'000);
    const auto draw = std::exchange(Frame::GetSteps().m_draw, nullptr);
    Scenes::Load("first");
    for (int i = 0; i < 200; ++i) Frame::Run();
    ThemeController::ConfirmSwitchMap(theme, false);
    for (int i = 0; i < 300; ++i) Frame::Run();
    Frame::GetSteps().m_draw = draw;
    for (const char* other : {"Interface", "Globe", "SP/ThemeScreens", "SP/World/Root/Table"})
        Driver::Execute(std::string("set ") + other + ".active false");
    Driver::Execute("call SP/World/Root/Sky.UIGradientAnimation.SetIndex 4");  // night, with lit windows
    Driver::Execute("set SP/World/Camera.Bloom.enabled false");  // belongs to the board, not to the landscape
    Frame::Run();
}

// Rendering of the sky and landscape around the board. Target: no longer than LargeSprites.
void WholeBackdrop(benchmark::State& state) {
    const BenchWindow window;
    if (!window.b_isOpen) return state.SkipWithError("can't open a window");
    const std::string theme = GameSettings::themes[size_t(state.range(0))];
    OpenPlace(theme);
    if (!Scenes::IsLoaded("game_" + theme)) state.SkipWithError("the scene isn't loaded");
    state.SetLabel(theme);
    for (auto _ : state) {
        Renderer::Invalidate();
        Renderer::DrawFrame();
        glFinish();
    }
}
BENCHMARK(WholeBackdrop)
    ->DenseRange(0, 5)
    ->ArgName("theme")
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

// Only China's sky during a transition between two times of day: two images and the edge between them.
void PaintedSky(benchmark::State& state) {
    const BenchWindow window;
    if (!window.b_isOpen) return state.SkipWithError("can't open a window");
    OpenPlace("CN");
    Driver::Execute("set SP/World/Root/Fit.active false");
    auto* sky = Scenes::FindFirst<UIGradientAnimation>();
    if (!sky || !sky->tex_sky) return state.SkipWithError("the scene isn't loaded");
    float way = 0;
    for (auto _ : state) {
        way = std::fmod(way + 0.01f, 1.0f);
        sky->SetIndex(2 + way);
        Renderer::DrawFrame();
        glFinish();
    }
}
BENCHMARK(PaintedSky)
    ->Name("Painted sky: frame of a transition")
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
