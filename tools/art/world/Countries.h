#pragma once

#include "tools/art/world/Sphere.h"

// The six countries' places on the planet and how large each is seen from near. The game's scene has the
// same numbers.
struct Country {
    const char* code;
    Place place;
    float size;
};

constexpr Country countries[] = {
    {"US", {-97, 38.5f}, 6},     {"RU", {47.3f, 56.9f}, 6},     {"UK", {-6.1f, 57}, 5.4f},
    {"FR", {3.6f, 44.1f}, 5.4f}, {"HK", {114.1f, 22.3f}, 5.4f}, {"CN", {105, 35}, 5.6f},
};
