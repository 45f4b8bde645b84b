#pragma once

#include <vector>

#include "tools/art/picture/Picture.h"

// What lies behind and below the board. All of it is white, to be tinted by the time of day, and
// drawn at one pixel a unit.

// Outlines of buildings side by side, dissolving downwards; left and right ends fit together.
// `masks` are in the frame of the buildings; `scale` is their size on the board's.
Picture DrawSkyline(const std::vector<Picture>& masks, float scale);

Picture DrawCloud(int kind);  // 0 to 2

Picture DrawBoardShadow();
