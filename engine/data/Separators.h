#pragma once

#include <string_view>

// Decimal and group separators of the player's language, for all formats of Format::Number with digit groups: "1,234.5"
// is "1.234,5" in German. Formats without groups, which programs read, always use a point.
namespace Format {
void UseSeparators(std::string_view group, std::string_view point);
}
