#pragma once

#include "game/rules/TileInstances.h"
#include "game/rules/TileMap.h"

#include <string>

// Boards as people write them. Rows from the top, cells split by blanks:
//   .  empty       7   building       D  diamond
//   #  hole        s5  stone          B  bomb
// In front of any of these but the hole:  x  fixed cell   ~  one layer of ice   ~~  two
// Level codes do as well (0, -5, -98), and commas may part the cells.
namespace BoardText {

// Rows end with "/" or a line's end. A board must be square, of side 4, 5 or 6. Otherwise the board
// stays as it was, and `error` names the place.
bool Read(const std::string& text, TileMap& tileMap, TileInstances& tileInstances, std::string& error);

std::string Write(const TileMap& tileMap);

}  // namespace BoardText
