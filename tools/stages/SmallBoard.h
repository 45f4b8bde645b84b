#pragma once

#include "game/rules/LevelConfigData.h"
#include "game/rules/SessionTypes.h"

// A stage's board reduced to sixteen numbers, for programs that simulate millions of games. It follows the same rules
// as the game's board; a test compares the two.
struct SmallBoard {
    static constexpr int SIDE = LevelConfigData::SIDE, CELLS = SIDE * SIDE;

    struct Merge {
        int i_level = 0;  // level after the merge
        bool b_intoIce = false;
    };
    // At most two merges per line.
    struct Merges {
        std::array<Merge, 2 * SIDE> l_merges;
        int i_count = 0;
    };

    // Cell (x, y) has index 4x + y.
    std::array<uint8_t, CELLS> l_levels{};  // 0: empty
    std::array<uint8_t, CELLS> l_ice{};     // layers of ice
    uint16_t i_fixedMask = 0;               // bit mask of ponds and building sites

    SmallBoard() = default;
    explicit SmallBoard(const LevelConfigData& stage);

    bool Slide(MoveDirection direction, Merges& merges);  // returns false if nothing moved
    bool IsStuck() const;
    void Add(int freeCell, int level);  // freeCell: index among the free cells

    bool IsFixed(int cell) const { return (i_fixedMask >> cell & 1) != 0; }
    bool IsFree(int cell) const { return l_levels[size_t(cell)] == 0 && !IsFixed(cell); }
    int CountFree() const;
    int CountFrozen() const;
};
