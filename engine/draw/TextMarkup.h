#pragma once

#include "engine/base/Maths.h"

#include <string>
#include <string_view>
#include <vector>

// Takes colour markup out of a text: "[RRGGBB]" or "[RRGGBBAA]" begins a colour, "[-]" goes back to
// the one before. Brackets that hold no such number are text.
struct MarkedText {
    struct Run {
        size_t i_from = 0, i_to = 0;
        Colour m_colour;
    };  // bytes
    std::string s_text;
    std::vector<Run> l_runs;  // in order; what lies between has the label's colour

    static MarkedText Read(std::string_view text);
};
