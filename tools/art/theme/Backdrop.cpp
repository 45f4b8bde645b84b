/*
 * Blurs a diamond of 640 by 320 pixels, drawn with a margin for the blur, and shrinks it in
 * proportion.
 */
#include "tools/art/theme/Backdrop.h"

#include <algorithm>
#include <cmath>

#include "tools/art/picture/Shapes.h"

Picture DrawBoardShadow() {
    constexpr int width = 720, height = 420;
    return DrawShape(
               width, height,
               [](float x, float y) { return std::fabs(x - width / 2) / 320 + std::fabs(y - height / 2) / 160 < 1; })
        .Blurred(28)
        .Resized(336, 196);
}
