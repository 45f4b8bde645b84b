#pragma once

#include "tools/art/picture/Picture.h"
#include "tools/art/world/Coast.h"

// Clouds, lights and waves, one per channel: height of clouds (red), city lights (green), small waves (blue).
Picture DrawSky(const Coast& coast, int width, int height);
