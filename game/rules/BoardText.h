#pragma once

#include "game/rules/TileInstances.h"
#include "game/rules/TileMap.h"

#include <string>

// Boards in readable form. Rows start at the top, cells are separated by spaces:
//   .  empty       7   building       D  diamond
//   #  pond        s5  stone          B  bomb
// Prefixes for any of these except a pond:  x  building site   ~  one layer of ice   ~~  two
// Level codes (0, -5, -98) and commas as separators also work.
namespace BoardText {

// Rows end with "/" or a line break. The board must be square with a side of 4, 5 or 6. Otherwise it isn't changed, and
// `error` describes the problem.
bool Read(const std::string& text, TileMap& tileMap, TileInstances& tileInstances, std::string& error);

std::string Write(const TileMap& tileMap);

}  // namespace BoardText
