#pragma once

#include "tools/art/picture/Picture.h"

// White, to be tinted by the time of day, and drawn at one pixel a unit.

Picture DrawBoardShadow();
