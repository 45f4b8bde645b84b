/*
 * Fills white pictures from a function of the position, with DrawShape passing its coverage to
 * DrawGlow as alpha.
 */
#include "tools/art/picture/Shapes.h"

#include <algorithm>

Picture DrawShape(int width, int height, const std::function<bool(float x, float y)>& isInside) {
    return DrawGlow(width, height, [&](float x, float y) {
        int inside = 0;
        // The points lie 0.125 and 0.375 either side of the pixel's centre; 8 hits give alpha 0.5.
        for (int i = 0; i < 16; i++) inside += isInside(x + (i % 4 - 1.5f) / 4, y + (i / 4 - 1.5f) / 4);
        return inside / 16.0f;
    });
}

Picture DrawGlow(int width, int height, const std::function<float(float x, float y)>& alpha) {
    Picture picture(width, height);
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++)
            picture.At(x, y) = Pixel{1, 1, 1, 1} * std::clamp(alpha(x + 0.5f, y + 0.5f), 0.0f, 1.0f);
    }
    return picture;
}
