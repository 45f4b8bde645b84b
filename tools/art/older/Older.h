#pragma once

#include "tools/art/interface/Interface.h"
#include "tools/art/picture/Atlas.h"

// Pictures of the previous match screens, which look like a board game on a green table. Only developers see them.
void AddWheel(Atlas& atlas);      // wood and brass: wheel_...
void AddPaper(Atlas& atlas);      // felt, cards, cardboard buttons, ruler and flags
void AddTreasures(Atlas& atlas);  // treasure_gold, _silver, _bronze, _stone, each also with _open
void AddChairs(Atlas& atlas);     // a round table, four chairs, four pawns

namespace table {
constexpr unsigned ink = 0x4A3325, paper = 0xFBF4E2, paperEdge = 0xE3D3B0, red = 0xD8513A, redLip = 0xA93623;
constexpr unsigned walnut = 0x6B3F24, oak = 0xC08A52, brass = 0xE9B949, darkBrass = 0xA8721F;
}  // namespace table
