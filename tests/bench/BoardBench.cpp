#include "engine/base/Clock.h"
#include "engine/motion/Timeline.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "game/board/TileViewController.h"
#include "game/board/ViewController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/shell/ResourceController.h"
#include "game/rules/BoardText.h"
#include "game/session/GameController.h"
#include "tests/bench/BenchWindow.h"

#include <benchmark/benchmark.h>

// A full board of size 6. Input, rendering and sound aren't measured, except in BoardPicture.

namespace {

class Board {
public:
    Board() {
        Clock::UseManual(0);
        m_settings.ReadStoredValues();
        GameSettings::SetInstance(&m_settings);
        GC::GC_TileMap::b_checkIDMap = false;
        SceneObject::Make("Pictures").Add<ResourceController>();
        SceneObject::Make("Player").Add<PlayerDataController>().Init();
        Scenes::Load("game_US", LoadMode::Added);
        RunFrames(3);
        Game().Play(false);
        RunFrames(100);
    }
    ~Board() {
        Scenes::Clear();
        GC::GC_TileMap::b_checkIDMap = true;
        GameSettings::SetInstance(nullptr);
    }
    static GameController& Game() { return *GameController::Instance; }
    static void RunFrames(int frames) {
        for (int i = 0; i < frames; ++i) Frame::Run();
    }
    // Eighteen pairs that all merge when swiped to the right.
    static void Fill() {
        std::string error;
        GC::GC_TileMap& rules = Game().gc_tileMap;
        BoardText::Read("1 1 2 2 1 1/2 2 1 1 2 2/1 1 2 2 1 1/2 2 1 1 2 2/1 1 2 2 1 1/2 2 1 1 2 2", rules.self_tileMap,
                        rules.d_self_tileInstances, error);
        rules.f_timer = 0;
        ViewController::Instance->tileView_self->InitFromPlayer();
        ViewController::Instance->RestartView();
        RunFrames(2);
    }

private:
    GameSettings m_settings;
};

// The frame in which eighteen pairs merge.
void BoardMerges(benchmark::State& state) {
    const Board board;
    for (auto _ : state) {
        state.PauseTiming();
        Board::Fill();
        Board::Game().Move(MoveDirection::RIGHT);
        Board::RunFrames(8);
        state.ResumeTiming();
        Frame::Run();
    }
}
BENCHMARK(BoardMerges)->Unit(benchmark::kMicrosecond)->Iterations(300);

void BoardRests(benchmark::State& state) {
    const Board board;
    Board::Fill();
    Board::RunFrames(100);
    for (auto _ : state) Frame::Run();
}
BENCHMARK(BoardRests)->Unit(benchmark::kMicrosecond);

// Includes rendering at 720x1280 while all tiles slide.
void BoardPicture(benchmark::State& state) {
    const BenchWindow window;
    if (!window.b_isOpen) return state.SkipWithError("can't open a window");
    const Board board;
    for (auto _ : state) {
        if (board.Game().gc_tileMap.f_timer <= 0) {
            state.PauseTiming();
            Board::Fill();
            state.ResumeTiming();
            Board::Game().Move(MoveDirection::RIGHT);
        }
        Frame::Run();
    }
}
BENCHMARK(BoardPicture)->Unit(benchmark::kMicrosecond)->Iterations(300);

}  // namespace
