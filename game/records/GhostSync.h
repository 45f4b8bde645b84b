#pragma once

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
        binder.Field("lvls", lvls);
        binder.Field("ids", ids);
        binder.Field("bids", bids);
        binder.Field("belong", belong);
        binder.Field("score", score);
        binder.Field("b_hasMap", b_hasMap);
    }
};

struct GhostIDSync {
    std::string ID;
    GhostSync sync;
};
