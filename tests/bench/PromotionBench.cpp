#include "engine/scene/Template.h"
#include "game/model/player/PlayerData.h"
#include "game/screens/ads/promotion/CrossPromotionViewController.h"
#include "tests/bench/TitleScreen.h"

#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

namespace {

using Drawer = CrossPromotionViewController;

void SetDrawerState(Drawer::State state) {
    Drawer::GetInstance()->StartRoutine(Drawer::GetInstance()->setCPState(state));
}

// The slowest frame from the start of the drawer's slide until its images are loaded. 60 frames a second allow 16 ms.
// "work" excludes rendering. Each frame waits for its own rendering; otherwise frames queue up and one of them pays for
// several.
void SlowestDrawerFrame(benchmark::State& state, bool isUp, bool isDrawn) {
    const TitleScreen title;
    PlayerData::Instance().i_completedGames = 9;
    if (!isDrawn) Frame::GetSteps().m_draw = nullptr;
    for (auto _ : state) {
        SetDrawerState(Drawer::State::HideToShowCP);
        if (isUp) {
            TitleScreen::RunFrames(120);
            SetDrawerState(Drawer::State::FullScreenCP);
        }
        glFinish();
        double longest = 0;
        for (int i = 0; i < 90; ++i) {
            const auto begin = std::chrono::steady_clock::now();
            Frame::Run();
            glFinish();
            longest =
                std::max(longest, std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count());
        }
        state.SetIterationTime(longest);
        SetDrawerState(Drawer::State::HideCP);
        TitleScreen::RunFrames(60);
    }
}
BENCHMARK_CAPTURE(SlowestDrawerFrame, coming, false, true)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(SlowestDrawerFrame, pulled up, true, true)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(SlowestDrawerFrame, work, true, false)->UseManualTime()->Unit(benchmark::kMillisecond);

void IdleFrameWithDrawer(benchmark::State& state) {
    const TitleScreen title;
    PlayerData::Instance().i_completedGames = 9;
    SetDrawerState(Drawer::State::HideToShowCP);
    TitleScreen::RunFrames(200);
    Frame::GetSteps().m_draw = nullptr;
    for (auto _ : state) Frame::Run();
}
BENCHMARK(IdleFrameWithDrawer)->Unit(benchmark::kMicrosecond);

// How much the drawer adds to the start of the program, where it is created inactive.
void DrawerAtTheStart(benchmark::State& state) {
    Clock::UseManual(1'700'000'000);
    for (auto _ : state) {
        Template::MakeFrom("templates/promotion/Drawer");
        Frame::Run();
        state.PauseTiming();
        Scenes::Clear();
        state.ResumeTiming();
    }
}
BENCHMARK(DrawerAtTheStart)->Unit(benchmark::kMicrosecond);

}  // namespace
