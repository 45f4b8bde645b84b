#pragma once

#include "tools/art/picture/Picture.h"
#include "tools/art/theme/Country.h"

// The slabs below the buildings, in the same coordinates as the buildings.
enum class Rank { Garden, Street, Paving, Gilded };

Picture DrawCell(const Country& country, Rank rank);
Picture DrawEmptyCell(const Country& country);
// The small star that marks levels beyond the highest building.
Picture DrawBonusStar();

inline Rank RankOf(int level) { return Rank((level - 1) / 4); }
