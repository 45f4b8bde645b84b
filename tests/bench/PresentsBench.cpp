#include "game/model/ads/AdMediationController.h"
#include "tests/bench/TitleScreen.h"

#include <benchmark/benchmark.h>

namespace {

constexpr const char* PRESENT_NAMES[] = {"calendar", "box at noon", "double gems", "building"};

void Open(int64_t which) {
    UIController& screens = *UIController::Instance;
    switch (which) {
        case 0: return screens.AddViewOnTop(UIView::DailySignIn);
        case 1: return screens.NewDailyRewardPopup(1000);
        case 2: return screens.Game_Headstart_DC();
        default: return screens.Game_Headstart_Upgrade();
    }
}

// The slowest frame while each present opens, without rendering. Target: below 16 ms.
void SlowestFrameOfOpening(benchmark::State& state) {
    const TitleScreen title;
    AdMediationController::Instance->b_hasVideo = true;
    Frame::GetSteps().m_draw = nullptr;
    for (auto _ : state) state.SetIterationTime(TitleScreen::SlowestFrame([&state] { Open(state.range(0)); }));
    state.SetLabel(PRESENT_NAMES[state.range(0)]);
}
BENCHMARK(SlowestFrameOfOpening)
    ->Name("Presents: slowest frame while opening")
    ->DenseRange(0, 3)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

void IdleFrame(benchmark::State& state) {
    const TitleScreen title;
    Frame::GetSteps().m_draw = nullptr;
    TitleScreen::Open(UIView::DailySignIn);
    for (auto _ : state) Frame::Run();
}
BENCHMARK(IdleFrame)->Name("Presents: idle frame with the calendar")->Unit(benchmark::kMicrosecond);

}  // namespace
