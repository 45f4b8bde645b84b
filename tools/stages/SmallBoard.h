#pragma once

#include "game/rules/LevelConfigData.h"
#include "game/rules/SessionTypes.h"

// The board of a stage as sixteen bare numbers, for programs that play it a million times. It slides and merges
// as the game's own board does: a test holds the one against the other.
struct SmallBoard {
    static constexpr int SIDE = LevelConfigData::SIDE, CELLS = SIDE * SIDE;

    struct Merge {
        int i_level = 0;  // what came of it
        bool b_intoIce = false;
    };
    // At most two merges a line.
    struct Merges {
        std::array<Merge, 2 * SIDE> l_merges;
        int i_count = 0;
    };

    // Of cell x, y at 4x + y.
    std::array<uint8_t, CELLS> l_levels{};  // 0: nothing stands there
    std::array<uint8_t, CELLS> l_ice{};     // layers
    uint16_t i_fixed = 0;                   // a bit for each hole and each road block

    SmallBoard() = default;
    explicit SmallBoard(const LevelConfigData& stage);

    bool Slide(MoveDirection direction, Merges& merges);  // false: nothing moved
    bool IsStuck() const;
    void Add(int freeCell, int level);  // onto so-and-so many'th free cell

    bool IsFixed(int cell) const { return (i_fixed >> cell & 1) != 0; }
    bool IsFree(int cell) const { return l_levels[size_t(cell)] == 0 && !IsFixed(cell); }
    int CountFree() const;
    int CountFrozen() const;
};
