#pragma once

#include "tools/art/kit/Geometry.h"
#include "tools/art/picture/Picture.h"

// A mountain or a tree as on an old map, upright and lit from the left.
struct Glyph {
    static constexpr float reach = 1.3f;  // of it and its shadow, in parts of its size

    enum Kind { Mountain, Snowy, Hill, Tree, Fir } kind;
    float size;  // across
    float lean;  // chance, -1 to 1

    // Lays it over the ground at a point seen from its foot, y upwards. Edges are as soft as a pixel is wide.
    void Draw(Pixel& ground, Vec2 at, float pixel) const;

private:
    void DrawMountain(Pixel& ground, Vec2 at, float pixel) const;
    void DrawTree(Pixel& ground, Vec2 at, float pixel) const;
};
