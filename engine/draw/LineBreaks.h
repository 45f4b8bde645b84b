#pragma once

#include <pango/pango.h>

#include <string>
#include <vector>

// Where the lines of a text may end and where they had better, in languages with and without blanks.
namespace LineBreaks {

struct Part {  // bytes that stay on one line
    size_t i_from = 0, i_to = 0;
};

// Korean and Japanese may break between any two letters by the general rule, but are read in words.
std::vector<Part> Words(const std::string& text);

// As many lines as the layout has, about equally long, that end rather after a clause than within it. None where
// that can't be: the layout breaks as it did.
std::vector<Part> EvenLines(PangoLayout* layout);

}  // namespace LineBreaks
