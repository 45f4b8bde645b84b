#pragma once

#include "tools/art/picture/Picture.h"
#include "tools/art/world/Coast.h"

// Clouds, in the form that assets/shaders/planet.glsl reads: the distance from their edge (red; 1 per degree, 0.5 at
// the edge), their brightness (green) and their shadows (blue). The shader keeps the edge sharp at any size.
Picture DrawClouds(int width, int height);

// Stores city lights and ripples in the alpha of the planet's picture, in the form that assets/shaders/planet.glsl
// reads.
void AddLightsAndRipples(Picture& planet, const Coast& coast);
