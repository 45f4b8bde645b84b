#include "game/model/themes/ThemeController.h"
#include "game/screens/matches/MPComponent_Result_Place.h"
#include "game/screens/matches/UIController_MP.h"
#include "game/screens/root/UIController_Global.h"
#include "tests/bench/LocalServer.h"
#include "tests/bench/TitleScreen.h"

#include <benchmark/benchmark.h>

// The screens from the title to a match and back.

namespace {

// In real time, because the transitions are animated.
bool OpenSquare() {
    constexpr int MAX_FRAMES = 600;
    constexpr auto FRAME_DURATION = std::chrono::microseconds(16667);
    UIController_Global::Instance->Title_StartMP();
    auto next = std::chrono::steady_clock::now();
    for (int i = 0; i < MAX_FRAMES; ++i) {
        Frame::Run();
        if (UIController::Instance->currentView() == "MP_Main") return true;
        std::this_thread::sleep_until(next += FRAME_DURATION);
    }
    return false;
}

// From the click until the square is shown. Target: below 1 s with a running server, 2 s without.
void FromTitleToSquare(benchmark::State& state, bool isServerRunning) {
    for (auto _ : state) {
        state.PauseTiming();
        const LocalServer server;
        const TitleScreen title;
        if (isServerRunning) LocalServer::Find();
        state.ResumeTiming();
        if (!OpenSquare()) state.SkipWithError("the multiplayer menu didn't open");
        state.PauseTiming();
        Scenes::Clear();
        state.ResumeTiming();
    }
}
BENCHMARK_CAPTURE(FromTitleToSquare, Running, true)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);
BENCHMARK_CAPTURE(FromTitleToSquare, Starting, false)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);

// Each frame of the victory screen, including rendering. Target: below 16 ms.
void Fireworks(benchmark::State& state) {
    const LocalServer server;
    const TitleScreen title;
    if (!OpenSquare()) return state.SkipWithError("the multiplayer menu didn't open");
    TitleScreen::RunFrames(60);
    UIController_MP::Instance->comp_result_place->Init(1, true);
    TitleScreen::Open(UIView::MP_Result_Place);
    for (auto _ : state) Frame::Run();
}
BENCHMARK(Fireworks)->Unit(benchmark::kMillisecond)->Iterations(300);

}  // namespace
