#include <benchmark/benchmark.h>

#include "game/board/InputController.h"
#include "game/board/TileViewController_Ghost.h"
#include "game/board/ViewController.h"
#include "game/debug/galleries/TableMatch.h"
#include "game/match/GC_Survival.h"
#include "game/model/themes/ThemeController.h"
#include "game/session/GameController.h"
#include "tests/bench/TitleScreen.h"

// Four boards on one screen.

namespace {

void GoToMatches() {
    ThemeController::Instance->AddMPScene(0);
    for (int i = 0; i < 200 && !ThemeController::b_mp; ++i) TitleScreen::RunFrames(1);
    TitleScreen::RunFrames(90);
}

// All four players swipe, and ten objects are flying.
void FourBoards(benchmark::State& state) {
    const TitleScreen title;
    if (!title.b_isOpen) return state.SkipWithError("can't open a window");
    GoToMatches();
    TableMatch::Begin({"c5", "c5", "c5", "c5"}, 1);
    TitleScreen::RunFrames(60 * 20);
    constexpr std::array<MoveDirection, 4> DIRECTIONS{MoveDirection::LEFT, MoveDirection::DOWN, MoveDirection::RIGHT,
                                                      MoveDirection::DOWN};
    int frame = 0;
    for (auto _ : state) {
        if (frame % 30 == 0) InputController::Instance->Swipe(DIRECTIONS[static_cast<size_t>(frame / 30 % 4)]);
        if (frame % 12 == 0) {
            GC::GC_Survival::OnReceivePass(PassState{
                .s_from = "p1", .s_to = frame % 24 == 0 ? "ai_1" : "ai_2", .x_to = 2, .y_to = 2, .belong = 1});
        }
        Frame::Run();
        ++frame;
    }
}
BENCHMARK(FourBoards)->Unit(benchmark::kMillisecond)->Iterations(1200);

// Processor time of this thread only, so that other load doesn't count.
double ThreadSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// The slowest frame while the lobby is open and the small boards get their tiles.
void FillSmallBoards(benchmark::State& state) {
    for (auto _ : state) {
        const TitleScreen title;
        if (!title.b_isOpen) return state.SkipWithError("can't open a window");
        GoToMatches();
        double longest = 0;
        const double first = ThreadSeconds();
        for (const auto& board : ViewController::Instance->l_tileView_ghost) board->PreparePools();
        longest = ThreadSeconds() - first;
        for (int i = 0; i < 60; ++i) {
            const double begin = ThreadSeconds();
            Frame::Run();
            longest = std::max(longest, ThreadSeconds() - begin);
        }
        state.SetIterationTime(longest);
    }
}
BENCHMARK(FillSmallBoards)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

}  // namespace
