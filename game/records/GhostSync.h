#pragma once

#include "engine/data/Field.h"

#include <string>
#include <vector>

// A snapshot of a board; entry x * 6 + y is the cell (x, y).
struct GhostSync {
    std::vector<int> lvls = std::vector<int>(25);
    std::vector<std::string> ids = std::vector<std::string>(25);
    std::vector<int> bids = std::vector<int>(25);
    std::vector<int> belong = std::vector<int>(25);
    int score = 0;
    bool b_hasMap = false;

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

struct GhostIDSync {
    std::string ID;
    GhostSync sync;
};
