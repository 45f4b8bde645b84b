#pragma once

#include "tools/art/picture/Picture.h"
#include "tools/art/world/Coast.h"

// Clouds and their shadows on a transparent background.
Picture DrawClouds(int width, int height);

// Stores city lights and ripples in the alpha of the planet's picture, in the form that assets/shaders/planet.glsl
// reads.
void AddMarks(Picture& planet, const Coast& coast);
