#include "engine/data/Settings.h"
#include "game/model/ads/AdsController.h"
#include "game/screens/ads/clips/ClipTestSettings.h"
#include "tests/bench/TitleScreen.h"

#include <benchmark/benchmark.h>

namespace {

// The slowest frame of the second in which a video's images are loaded, without rendering. Target: below 16 ms.
void SlowestFrameLoadingFilm(benchmark::State& state) {
    Settings::Set("advertising.rewarded", "clips");
    ClipTestSettings::m_nextLoad = ClipAnswer::Fails;  // the title screen's own request gets no video
    const TitleScreen title;
    Frame::GetSteps().m_draw = nullptr;
    for (auto _ : state) {
        ClipTestSettings::f_loadSeconds = 1.5;  // after this time the manual clock blocks until loading has finished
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
        ClipTestSettings::m_nextLoad = ClipAnswer::Fails;
        AdMediationController::Instance->IncentivizedAd().b_isBeingLoaded = false;
        AdsController::Instance->LoadIncentivized();  // releases the video
        TitleScreen::RunFrames(300);
        state.ResumeTiming();
    }
    Settings::Load({});
}
BENCHMARK(SlowestFrameLoadingFilm)
    ->Name("Advertising: slowest frame while a video loads")
    ->UseManualTime()
    ->Iterations(5)
    ->Unit(benchmark::kMillisecond);

}  // namespace
