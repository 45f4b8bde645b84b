#pragma once

#include <vector>

// A draw, decided before anything moves: which windows light up one after the other, and which one is won.
struct DrawPlan {
    std::vector<int> l_lights;  // every open window once before any twice; never the same twice running
    float f_secondsEach = 0;
    int i_won = 0;

    // Of the windows that are open, ascending. `last` is where the lights stopped the time before: that place in
    // the list isn't won.
    static DrawPlan Make(const std::vector<int>& open, int& last);
};
