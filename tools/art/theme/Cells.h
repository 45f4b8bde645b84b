#pragma once

#include "tools/art/picture/Picture.h"
#include "tools/art/theme/Country.h"

// The slabs that buildings stand on, in the same frame as the buildings.
enum class Rank { Garden, Street, Paving, Gilded };

Picture DrawCell(const Country& country, Rank rank);
Picture DrawEmptyCell(const Country& country);
// The small star that counts levels beyond the highest.
Picture DrawBonusStar();

inline Rank RankOf(int level) { return Rank((level - 1) / 4); }
