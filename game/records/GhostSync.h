#pragma once

#include "engine/data/Field.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// A snapshot of a board. Entry x * 6 + y is the cell (x, y). Created by TileMap::ToData, applied by TileMap::Sync.
struct GhostSync {
    static constexpr size_t CELLS = 36;
    static constexpr int NO_CELL = -128;  // level that marks cells outside the board
    std::vector<int> lvls = std::vector<int>(CELLS, NO_CELL);
    std::vector<std::string> ids = std::vector<std::string>(CELLS);  // empty: no tile
    std::vector<int> bids = std::vector<int>(CELLS);
    std::vector<int> belong = std::vector<int>(CELLS);  // -1: no owner
    int score = 0;                                      // not sent
    bool b_hasMap = false;

    // 150 bytes for the first 25 entries, then 24 for the cells (4,1) to (4,4) of a 5 × 5 board. On smaller boards the
    // first of those 24 bytes is 0.
    static constexpr size_t BYTES = 150, WIDE_BYTES = 24;
    void Serialize(std::string& bytes) const;  // appends
    bool Deserialize(std::string_view bytes);  // returns false and changes nothing if the data is too short

    std::string ToString() const;  // for logs, top row first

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

// A player's snapshot for sending as part of a JSON message.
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
    bool Deserialize(const GhostIDSync_Serialized& data);  // returns false if the data is too short
};
