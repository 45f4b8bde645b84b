#pragma once

#include "tools/art/world/Sphere.h"

// What grows at a place of the planet, each from 0 to 1 and soft enough to be cut anywhere.
struct Climate {
    explicit Climate(Vec3 planet);

    float desert = 0;  // above 0.5: sand
    float cold = 0;    // above 0.5: tundra, above 0.7: snow
    float wood = 0;    // above 0.55: trees
    float meadow = 0;  // above 0.5: a lighter green
};
