#pragma once

#include "tools/art/picture/Picture.h"
#include "tools/art/world/Coast.h"

// Clouds, in the form that assets/shaders/planet.glsl reads: the distance from their edge (red: 0.5 plus
// the degrees inside the edge, from 0 to 1), their brightness (green) and their shadows (blue). The shader keeps the
// edge sharp at any size.
Picture DrawClouds(int width, int height);

// Stores city lights and ripples of the sea in the alpha of the planet's picture, in the form that
// assets/shaders/planet.glsl reads: one value means neither, higher ones are lights, lower ones ripples.
void AddLightsAndRipples(Picture& planet, const Coast& coast);
