#pragma once

#include "engine/base/Maths.h"

#include <string>
#include <string_view>
#include <vector>

// Removes colour markup from a text: "[RRGGBB]" or "[RRGGBBAA]" starts a colour, "[-]" returns to the previous one.
// Other brackets are normal text.
struct MarkedText {
    struct Run {
        size_t i_from = 0, i_to = 0;
        Colour m_colour;
    };  // in bytes
    std::string s_text;
    std::vector<Run> l_runs;  // in order; text between them has the label's colour

    static MarkedText Read(std::string_view text);
    const Run* RunAt(size_t byte) const;  // null for text without a colour of its own
};
