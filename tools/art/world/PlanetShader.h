#pragma once

#include <functional>

#include "tools/art/picture/Picture.h"
#include "tools/art/world/Sphere.h"

// The game's own shader of the planet, run here: what is drawn with it fits the live picture.
struct PlanetView {
    Vec3 eye, right, up, ahead;

    // Stands over a place as the game's camera does: north up, 4.4 away.
    explicit PlanetView(Place over);
};

// Sees along right * x + up * y + ahead. The colours of the ground come from `ground`; no clouds, no lights.
Pixel SeePlanet(const PlanetView& view, float x, float y, const std::function<Pixel(Vec3 place)>& ground);
