#pragma once

#include "tools/art/world/Sphere.h"

// For each of the six countries: its position on the planet, its apparent size from nearby, and its map's size in units
// and resolution in pixels per unit. Positions and sizes must match the game's scene
// (assets/templates/world/Globe.json). A map that is enlarged in wide windows has a higher resolution.
//
// `width` fills a window of 16:9. Wider ones also show the land beside it: up to 32:9, or to the planet's edge.
struct Country {
    const char* code;
    Place place;
    float size;
    int width, beside;
    float sharpness;
};

constexpr Country countries[] = {
    {"US", {-97, 38.5f}, 7.3f, 1500, 40, 1.3f},    {"RU", {48.58f, 56.89f}, 3.3f, 1850, 900, 1.1f},
    {"UK", {-4.75f, 56.2f}, 1.75f, 2340, 1160, 1}, {"FR", {1.95f, 43.82f}, 2.75f, 2040, 1000, 1.1f},
    {"HK", {114.1f, 22.3f}, 1, 2300, 1120, 1},     {"CN", {103.3f, 35}, 6.5f, 1500, 160, 1.3f},
};
