#pragma once

#include "tools/art/picture/Picture.h"

// White, to be tinted by the time of day, at one pixel per unit.

Picture DrawBoardShadow();
