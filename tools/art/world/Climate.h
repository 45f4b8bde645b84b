#pragma once

#include "tools/art/world/Sphere.h"

// Vegetation and climate at a point of the planet. All values are between 0 and 1 and change smoothly, so that any
// threshold gives a clean border.
struct Climate {
    explicit Climate(Vec3 planet);

    float desert = 0;  // above 0.5: sand
    float cold = 0;    // above 0.5: tundra, above 0.7: snow
    float wood = 0;    // above 0.55: trees
    float meadow = 0;  // above 0.5: a lighter green
};
