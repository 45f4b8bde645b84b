#pragma once

#include <functional>

#include "tools/art/picture/Picture.h"

// A white shape with smooth edges: `isInside` is asked for 16 points of each pixel.
Picture DrawShape(int width, int height, const std::function<bool(float x, float y)>& isInside);

// A white picture whose alpha is computed, for glows and streaks.
Picture DrawGlow(int width, int height, const std::function<float(float x, float y)>& alpha);
