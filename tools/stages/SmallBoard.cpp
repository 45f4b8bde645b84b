/*
 * Plays moves on a compact copy of a stage's board. The constructor copies levels, ice and fixed
 * cells out of the stage data; after that, Slide and Add change the arrays in place. Slide walks a
 * table of cell indices built at compile time, so one loop serves all four directions, and IsStuck
 * tries that loop on copies.
 */
#include "tools/stages/SmallBoard.h"

namespace {

using Line = std::array<uint8_t, SmallBoard::SIDE>;

// The cells of each row or column, starting at the edge that tiles move towards.
constexpr std::array<std::array<Line, SmallBoard::SIDE>, 4> MakeLines() {
    constexpr int SIDE = SmallBoard::SIDE;
    std::array<std::array<Line, SIDE>, 4> lines{};
    for (int direction = 0; direction < 4; ++direction) {
        const auto towards = static_cast<MoveDirection>(direction);
        const bool isColumn = towards == MoveDirection::UP || towards == MoveDirection::DOWN;
        const bool isFromEnd = towards == MoveDirection::UP || towards == MoveDirection::RIGHT;
        for (int number = 0; number < SIDE; ++number) {
            for (int i = 0; i < SIDE; ++i) {
                // Counting down puts the edge cell first. With number 1, UP gives cells 7, 6, 5, 4
                // and RIGHT gives 13, 9, 5, 1.
                const int at = isFromEnd ? SIDE - 1 - i : i;
                lines[size_t(direction)][size_t(number)][size_t(i)] =
                    static_cast<uint8_t>(isColumn ? SIDE * number + at : SIDE * at + number);
            }
        }
    }
    return lines;
}
constexpr auto LINES = MakeLines();

}  // namespace

SmallBoard::SmallBoard(const LevelConfigData& stage) {
    using Type = TileProperty::TILE_TYPE;
    for (size_t i = 0; i < stage.tileProperties.size(); ++i) {
        const TileProperty* cell = stage.tileProperties[i].get();
        if (!cell) continue;
        const bool isPond = cell->type == Type::UNFILLED;
        // A pond keeps level 0, so Slide never picks it up as a tile; only the mask tells it apart
        // from an empty cell.
        if (!isPond) l_levels[i] = static_cast<uint8_t>(cell->level);
        if (cell->type == Type::FREEZE) l_ice[i] = static_cast<uint8_t>(cell->count);
        if (isPond || cell->type == Type::UNMOVABLE) i_fixedMask = static_cast<uint16_t>(i_fixedMask | 1 << i);
    }
}

bool SmallBoard::Slide(MoveDirection direction, Merges& merges) {
    merges.i_count = 0;
    bool hasMoved = false;
    for (const Line& line : LINES[static_cast<size_t>(direction)]) {
        size_t target = 0;  // the cell nearest to the edge that the next tile can reach or merge into
        for (size_t i = 0; i < line.size(); ++i) {
            const uint8_t from = line[i];
            const uint8_t level = l_levels[from];
            if (level == 0) continue;
            // Neither kind moves or lets tiles past. As the new target, ice can still take a
            // merge, while a fixed tile is stepped past.
            if (IsFixed(from) || l_ice[from] > 0) {
                target = i;
                continue;
            }
            if (target == i) continue;

            uint8_t to = line[target];
            // The level here is above 0, so empty cells and ponds never match. A merge into ice
            // removes one layer and leaves the level unchanged.
            if (l_levels[to] == level && !IsFixed(to)) {
                const bool isFrozen = l_ice[to] > 0;
                if (isFrozen) {
                    --l_ice[to];
                } else {
                    ++l_levels[to];
                }
                l_levels[from] = 0;
                merges.l_merges[size_t(merges.i_count++)] = {l_levels[to], isFrozen};
                hasMoved = true;
                // Moving on keeps a merged tile from merging again in the same move: 1 1 2 becomes
                // 2 2, not 3.
                ++target;
                continue;
            }
            if (l_levels[to] != 0 || IsFixed(to)) {
                // Cells between the target and i are empty or ponds, so this finds the nearest
                // empty cell, jumping over ponds. If it reaches i, the tile stays and is the
                // target for the next one.
                do ++target;
                while (target < i && IsFixed(line[target]));
                if (target == i) continue;
                to = line[target];
            }
            l_levels[to] = level;
            l_levels[from] = 0;
            hasMoved = true;
        }
    }
    return hasMoved;
}

bool SmallBoard::IsStuck() const {
    for (int direction = 0; direction < 4; ++direction) {
        // Slide changes the board it runs on, so each direction starts from a fresh copy.
        SmallBoard trial = *this;
        Merges merges;
        if (trial.Slide(static_cast<MoveDirection>(direction), merges)) return false;
    }
    return true;
}

void SmallBoard::Add(int freeCell, int level) {
    for (int cell = 0; cell < CELLS; ++cell) {
        // The short circuit lets the index drop only at free cells. With cells 0 and 2 free,
        // freeCell 1 passes 0 and fills 2; an index beyond the free cells adds nothing.
        if (!IsFree(cell) || freeCell-- > 0) continue;
        l_levels[size_t(cell)] = static_cast<uint8_t>(level);
        return;
    }
}

int SmallBoard::CountFree() const {
    int free = 0;
    for (int cell = 0; cell < CELLS; ++cell) free += IsFree(cell);
    return free;
}

int SmallBoard::CountFrozen() const {
    return static_cast<int>(std::ranges::count_if(l_ice, [](uint8_t layers) { return layers > 0; }));
}
