#pragma once

#include "tools/art/picture/Picture.h"
#include "tools/art/theme/Country.h"

// The slabs below the buildings, in the same coordinates as the buildings.
enum class CellStyle { Garden, Street, Paving, Gilded };

Picture DrawCell(const Country& country, CellStyle style, float enlargement = 1);
Picture DrawEmptyCell(const Country& country);
// The small star that marks levels beyond the highest building.
Picture DrawBonusStar();

inline CellStyle CellStyleOf(int level) { return CellStyle((level - 1) / 4); }
