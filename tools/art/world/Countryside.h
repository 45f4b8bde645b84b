#pragma once

#include <string>
#include <vector>

#include "tools/art/world/Glyph.h"
#include "tools/art/world/Sphere.h"

// Map features of a country besides its coast. Positions are geographic coordinates; widths and sizes are screen units.
struct Countryside {
    struct Line {
        float width;
        std::vector<Place> places;
    };
    struct Range {
        Glyph::Kind kind;
        float size;  // of a mountain
        int count;
        std::vector<Place> line;
    };

    std::vector<Line> rivers = {}, lakes = {};
    std::vector<Range> ranges = {};
    std::vector<unsigned> fieldColours = {};  // colours
    Glyph::Kind tree = Glyph::Tree;
    unsigned neighbours = 0xDCE2CB;

    static const Countryside& Of(const char* country);
};
