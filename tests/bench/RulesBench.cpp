#include "engine/base/Random.h"
#include "game/rules/GC_EventStack.h"
#include "game/rules/GC_TileMap.h"

#include <benchmark/benchmark.h>

// Random play: a swipe, the new tile and the undo entry. A stuck board loses a column. The baseline slides a grid of
// plain integers, without ids, records and history.

namespace {

MoveDirection RandomDirection() { return static_cast<MoveDirection>(Random::Shared().Int(0, 4)); }

void RulesSwipe(benchmark::State& state) {
    const int side = static_cast<int>(state.range(0));
    Random::Shared().Seed(1);
    GC::GC_TileMap::b_checkIDMap = false;
    auto rules = std::make_unique<GC::GC_TileMap>();
    auto history = std::make_unique<GC::GC_EventStack>(*rules);
    MoveArg arg;
    rules->SetSize(side, side);
    rules->AddRandomEmptyTile(1, arg.Init()._creates);
    int stuck = 0;
    for (auto _ : state) {
        arg.Init();
        const MoveDirection direction = RandomDirection();
        if (rules->MoveTiles(direction, arg._moves, arg._movedCol, arg._movedRow)) {
            rules->AddRandomEmptyTile(1, arg._creates);
            history->l_stack.Add().mov.Set().Init(direction, arg);
            stuck = 0;
        } else if (++stuck > 8) {
            TileMap& board = rules->self_tileMap;
            for (int y = 0; y < side; ++y) {
                Tile& tile = board.GetTile(0, y);
                if (tile.b_empty()) continue;
                GC::GC_TileMap::RemoveTileInstance(board, rules->d_self_tileInstances, tile.ID);
            }
        }
    }
    GC::GC_TileMap::b_checkIDMap = true;
    state.SetItemsProcessed(state.iterations());
}

using Grid = std::array<int, 36>;

bool SlidePlainly(Grid& grid, int side, MoveDirection direction) {
    const bool isColumn = direction == MoveDirection::UP || direction == MoveDirection::DOWN;
    const bool isFromEnd = direction == MoveDirection::UP || direction == MoveDirection::RIGHT;
    const int along = (isColumn ? 1 : 6) * (isFromEnd ? -1 : 1), across = isColumn ? 6 : 1;
    bool moved = false;
    for (int line = 0; line < side; ++line) {
        int* const edge = &grid[static_cast<size_t>(line * across)] + (isFromEnd ? -along * (side - 1) : 0);
        int target = 0;
        for (int i = 1; i < side; ++i) {
            int& from = edge[i * along];
            if (from == 0) continue;
            const int level = std::exchange(from, 0);
            if (edge[target * along] == level) {
                ++edge[target++ * along];
                moved = true;
                continue;
            }
            if (edge[target * along] != 0) ++target;
            edge[target * along] = level;
            moved |= target != i;
        }
    }
    return moved;
}

void PlainSwipe(benchmark::State& state) {
    const int side = static_cast<int>(state.range(0));
    Random::Shared().Seed(1);
    Grid grid{};
    grid[0] = 1;
    int stuck = 0;
    for (auto _ : state) {
        if (SlidePlainly(grid, side, RandomDirection())) {
            std::array<int*, 36> free;
            int count = 0;
            for (int x = 0; x < side; ++x) {
                for (int y = 0; y < side; ++y) {
                    int& cell = grid[static_cast<size_t>(x * 6 + y)];
                    if (cell == 0) free[static_cast<size_t>(count++)] = &cell;
                }
            }
            *free[static_cast<size_t>(Random::Shared().Int(0, count))] = 1;
            stuck = 0;
        } else if (++stuck > 8) {
            std::fill_n(grid.begin(), side, 0);
        }
        benchmark::DoNotOptimize(grid);
    }
    state.SetItemsProcessed(state.iterations());
}

}  // namespace

BENCHMARK(RulesSwipe)->DenseRange(4, 6);
BENCHMARK(PlainSwipe)->DenseRange(4, 6);
