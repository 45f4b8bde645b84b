#include <benchmark/benchmark.h>

#include "game/model/themes/ThemeController.h"
#include "tests/bench/BenchSession.h"

// Compare with RulesSwipe, which plays the same moves without score, record and events.

namespace {

class Session : public BenchSession {
public:
    explicit Session(int side) {
        PlayerData& player = PlayerData::Instance();
        player.b_expand_use_6_6 = side == 6;
        player.b_expand_use_5_5 = side == 5;
        player.SetCurrentHighestLevel(30,
                                      ThemeController::s_theme);  // such a move saves the record
        Game().Play(false, nullptr);
    }

    void Move() {
        GameController& game = Game();
        game.gc_tileMap.f_timer = 0;
        game.Move(static_cast<MoveDirection>(Random::Shared().Int(0, 4)));
        if (game.m_state == GameState::AskForContinue) ClearColumn();
    }

private:
    // A stuck board loses a column, as in RulesSwipe.
    void ClearColumn() {
        GC::GC_TileMap& rules = Game().gc_tileMap;
        for (int y = 0; y < rules.self_tileMap.size_y; ++y) {
            const Tile& tile = rules.self_tileMap.GetTile(0, y);
            if (!tile.b_empty()) rules.RemoveTileInstance(rules.self_tileMap, rules.d_self_tileInstances, tile.ID);
        }
        Game().ChangeState(GameState::Playing);
    }
};

void SessionSwipe(benchmark::State& state) {
    Session session(static_cast<int>(state.range(0)));
    GC::GC_Save::d_disable = PlayerData::d_disableSave = true;  // stuck boards would be saved
    for (auto _ : state) session.Move();
    GC::GC_Save::d_disable = PlayerData::d_disableSave = false;
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(SessionSwipe)->DenseRange(4, 6);

// Saves a full board of size 6 with five undo steps: serialisation, encryption and preferences, without the disk.
void SessionSave(benchmark::State& state) {
    Session session(6);
    GameController& game = Session::Game();
    for (int i = 0; i < 200; ++i) session.Move();
    std::vector<CreateEventInfo> creates;
    while (game.gc_tileMap.AddRandomEmptyTile(1, creates)) {
    }
    for (auto _ : state) {
        game.gc_save.UpdateProgress();
        game.gc_save.Save(false);
    }
    state.counters["undos"] = static_cast<double>(game.gc_stack.l_stack.size());
}
BENCHMARK(SessionSave)->Unit(benchmark::kMicrosecond);

}  // namespace
