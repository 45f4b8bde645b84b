#pragma once

#include <functional>

#include "tools/art/picture/Picture.h"

// Draws an anti-aliased white shape: `isInside` is called for 16 points of each pixel.
Picture DrawShape(int width, int height, const std::function<bool(float x, float y)>& isInside);

// Draws a white picture with computed alpha, for glows and streaks.
Picture DrawGlow(int width, int height, const std::function<float(float x, float y)>& alpha);
