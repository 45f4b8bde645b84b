#include "engine/data/Settings.h"
#include "game/model/ads/AdsController.h"
#include "game/screens/ads/clips/ClipOrders.h"
#include "tests/bench/Title.h"

#include <benchmark/benchmark.h>

namespace {

// The dearest frame of a second in which a film's pictures are read, without the picture: to stay below 16 ms.
void BusiestFrameWhileAFilmLoads(benchmark::State& state) {
    Settings::Set("advertising.rewarded", "clips");
    ClipOrders::m_nextLoad = ClipAnswer::Fails;  // the title's own
    const Title title;
    Frame::GetSteps().m_draw = nullptr;
    for (auto _ : state) {
        ClipOrders::f_loadSeconds = 1.5;  // the manual clock waits for what isn't read by then
        double longest = 0;
        AdsController::Instance->LoadIncentivized();
        for (int i = 0; i < 60; ++i) {
            const auto begin = std::chrono::steady_clock::now();
            Frame::Run();
            const std::chrono::duration<double> time = std::chrono::steady_clock::now() - begin;
            longest = std::max(longest, time.count());
        }
        state.SetIterationTime(longest);
        state.PauseTiming();
        ClipOrders::m_nextLoad = ClipAnswer::Fails;
        AdMediationController::Instance->IncentivizedAd().b_isBeingLoaded = false;
        AdsController::Instance->LoadIncentivized();  // lets go of the film
        Title::Run(300);
        state.ResumeTiming();
    }
    Settings::Load({});
}
BENCHMARK(BusiestFrameWhileAFilmLoads)
    ->Name("Advertising: busiest frame while a film loads")
    ->UseManualTime()
    ->Iterations(5)
    ->Unit(benchmark::kMillisecond);

}  // namespace
