#pragma once

#include <vector>

// A draw that is decided in advance: the order in which the windows light up, and the prize.
struct PrizeDraw {
    std::vector<int> l_lights;  // each open window once before any repeats; never the same twice in a row
    float f_secondsPerLight = 0;
    int i_wonWindow = 0;

    // Plans a draw among the open windows, in ascending order. `last` is the position of the previous prize, which
    // can't win again.
    static PrizeDraw Make(const std::vector<int>& open, int& last);
};
