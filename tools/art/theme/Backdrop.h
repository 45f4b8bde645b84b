#pragma once

#include "tools/art/picture/Picture.h"

// White, to be tinted by the time of day. A soft picture needs only few pixels.

Picture DrawBoardShadow();
