#pragma once

#include "tools/art/kit/Geometry.h"
#include "tools/art/picture/Picture.h"

// A mountain or a tree as on an old map, upright and lit from the left.
struct Glyph {
    static constexpr float reach = 1.3f;  // extent including the shadow, relative to its size

    enum Kind { Mountain, Snowy, Hill, Tree, Fir } kind;
    float size;  // width
    float lean;  // random, -1 to 1

    // Draws it over the ground at a point relative to its base, y up. Anti-aliased for the given pixel width.
    void Draw(Pixel& ground, Vec2 at, float pixel) const;

private:
    void DrawMountain(Pixel& ground, Vec2 at, float pixel) const;
    void DrawTree(Pixel& ground, Vec2 at, float pixel) const;
};
