#include "game/model/ads/AdMediationController.h"
#include "tests/bench/Title.h"

#include <benchmark/benchmark.h>

namespace {

constexpr const char* NAMES[] = {"calendar", "box at noon", "double gems", "building"};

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
void BusiestFrameOfOpening(benchmark::State& state) {
    const Title title;
    AdMediationController::Instance->b_hasVideo = true;
    Frame::GetSteps().m_draw = nullptr;
    for (auto _ : state) state.SetIterationTime(Title::BusiestFrame([&state] { Open(state.range(0)); }));
    state.SetLabel(NAMES[state.range(0)]);
}
BENCHMARK(BusiestFrameOfOpening)
    ->Name("Presents: slowest frame while opening")
    ->DenseRange(0, 3)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

void QuietFrame(benchmark::State& state) {
    const Title title;
    Frame::GetSteps().m_draw = nullptr;
    Title::Open(UIView::DailySignIn);
    for (auto _ : state) Frame::Run();
}
BENCHMARK(QuietFrame)->Name("Presents: idle frame with the calendar")->Unit(benchmark::kMicrosecond);

}  // namespace
