#pragma once

#include <string>
#include <vector>

#include "tools/art/world/Glyph.h"
#include "tools/art/world/Sphere.h"

// What the map of a country shows besides its coast. Places are those on earth; widths and sizes are units of the
// screen.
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
    std::vector<unsigned> fields = {};  // colours
    Glyph::Kind tree = Glyph::Tree;
    unsigned neighbours = 0xDCE2CB;

    static const Countryside& Of(const std::string& country);
};
