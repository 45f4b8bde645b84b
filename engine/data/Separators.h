#pragma once

#include <string_view>

// How the player's language sets groups of digits and places apart, in all forms of Format::Number that have groups:
// "1,234.5" is "1.234,5" in German. What programs read has no groups.
namespace Format {
void UseSeparators(std::string_view group, std::string_view point);
}
