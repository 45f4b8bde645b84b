#pragma once

#include "engine/data/Field.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// A snapshot of a board; entry x * 6 + y is the cell (x, y). TileMap::ToData fills it, TileMap::Sync applies it.
struct GhostSync {
    static constexpr size_t CELLS = 36;
    static constexpr int NO_CELL = -128;  // as a level: the board ends before it
    std::vector<int> lvls = std::vector<int>(CELLS, NO_CELL);
    std::vector<std::string> ids = std::vector<std::string>(CELLS);  // empty: no tile
    std::vector<int> bids = std::vector<int>(CELLS);
    std::vector<int> belong = std::vector<int>(CELLS);  // -1: nobody's
    int score = 0;                                      // doesn't travel
    bool b_hasMap = false;

    // 150 bytes for the first 25 entries; then 24 for the cells (4,1) to (4,4) of a board of side 5, whose first
    // byte is 0 when there are none.
    static constexpr size_t BYTES = 150, WIDE_BYTES = 24;
    void Serialize(std::string& bytes) const;  // appends
    bool Deserialize(std::string_view bytes);  // false: too short; nothing changes then

    std::string ToString() const;  // for logs: the top row first

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(lvls);
        FIELD(ids);
        FIELD(bids);
        FIELD(belong);
        FIELD(score);
        FIELD(b_hasMap);
    }
};

// One participant's snapshot as it travels within JSON.
struct GhostIDSync_Serialized {
    static constexpr size_t BYTES = 1000;
    std::string ID;
    std::vector<uint8_t> sync;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(ID, {.key = "i"});
        FIELD(sync, {.key = "s"});
    }
};

struct GhostIDSync {
    std::string ID;
    GhostSync sync;

    GhostIDSync_Serialized Serialize() const;
    bool Deserialize(const GhostIDSync_Serialized& data);  // false: too short
};
