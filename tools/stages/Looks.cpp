#include "tools/stages/Looks.h"

#include "tools/stages/SmallBoard.h"

#include <set>

namespace {

constexpr int SIDE = LevelConfigData::SIDE, CELLS = SIDE * SIDE;
using Type = TileProperty::TILE_TYPE;

char ToSymbol(const TileProperty* cell) {
    if (!cell) return '.';
    switch (cell->type) {
        case Type::UNFILLED: return '#';
        case Type::UNMOVABLE: return 'x';
        case Type::FREEZE: return cell->count > 1 ? 'I' : 'i';
        default: return cell->level > 0 ? 'o' : '.';
    }
}

}  // namespace

std::string LayoutKey(const LevelConfigData& stage) {
    std::string board;
    for (const auto& cell : stage.tileProperties) board += ToSymbol(cell.get());

    std::string least = board;
    for (int turn = 0; turn < 8; ++turn) {
        std::string other(board.size(), ' ');
        for (int cell = 0; cell < CELLS; ++cell) {
            int x = cell / SIDE, y = cell % SIDE;
            if ((turn & 1) != 0) std::swap(x, y);
            if ((turn & 2) != 0) x = SIDE - 1 - x;
            if ((turn & 4) != 0) y = SIDE - 1 - y;
            other[size_t(SIDE * x + y)] = board[size_t(cell)];
        }
        least = std::min(least, other);
    }
    const LevelTarget& target = stage.target;
    return fmt::format("{} {}{}{}", least, target.score > 0 ? "s" : "", target.buildingTarget.empty() ? "" : "l",
                       target.clearFreezeCount ? "i" : "");
}

int CountAimIcons(const LevelConfigData& stage) {
    std::set<std::pair<int, int>> ice;  // level, layers
    for (const auto& cell : stage.tileProperties) {
        if (cell && cell->type == Type::FREEZE) ice.emplace(cell->level, cell->count);
    }
    const size_t frozen = stage.target.clearFreezeCount ? ice.size() : 0;
    return static_cast<int>(stage.target.buildingTarget.size() + frozen);
}

bool HasWalledCell(const LevelConfigData& stage) {
    const SmallBoard board(stage);
    for (int cell = 0; cell < CELLS; ++cell) {
        if (board.IsFixed(cell)) continue;
        const int x = cell / SIDE, y = cell % SIDE;
        const bool isOpen = (x > 0 && !board.IsFixed(cell - SIDE)) || (x < SIDE - 1 && !board.IsFixed(cell + SIDE)) ||
                            (y > 0 && !board.IsFixed(cell - 1)) || (y < SIDE - 1 && !board.IsFixed(cell + 1));
        if (!isOpen) return true;
    }
    return false;
}

int CountPossibleSwipes(const LevelConfigData& stage) {
    int swipes = 0;
    for (int direction = 0; direction < 4; ++direction) {
        SmallBoard board(stage);
        SmallBoard::Merges merges;
        swipes += board.Slide(static_cast<MoveDirection>(direction), merges);
    }
    return swipes;
}

bool IsWellFormed(const LevelConfigData& stage) {
    return CountAimIcons(stage) <= 4 && !HasWalledCell(stage) && CountPossibleSwipes(stage) >= 2;
}
