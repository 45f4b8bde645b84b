#pragma once

#include <pango/pango.h>

#include <string>
#include <vector>

// Finds allowed and preferred line breaks, for languages with and without spaces.
namespace LineBreaks {

struct Part {  // bytes that stay on one line
    size_t i_from = 0, i_to = 0;
};

// Splits Korean and Japanese texts into phrases: the general rule allows breaks between any two characters, but readers
// expect whole words.
std::vector<Part> UnbreakableParts(const std::string& text);

// Distributes the text over the same number of lines as in the layout, with similar lengths and breaks preferably
// between sentences and clauses. Can add a line if a sentence would otherwise begin at the end of one. Returns an empty
// list if that isn't possible; the layout's own breaks are used then.
std::vector<Part> BalancedLines(PangoLayout* layout, bool mayAddLine);

}  // namespace LineBreaks
