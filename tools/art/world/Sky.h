#pragma once

#include "tools/art/picture/Picture.h"
#include "tools/art/world/Coast.h"

// What moves over the ground or shines from it, one kind a channel: the height of clouds (red), lights of
// cities (green), little waves (blue).
Picture DrawSky(const Coast& coast, int width, int height);
