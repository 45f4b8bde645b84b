#pragma once

#include <array>
#include <string>

#include "tools/art/kit/Model.h"

// What a country brings along: sixteen buildings, from the smallest to the grandest, and the
// colours of its ground. Each file in countries/ holds one and becomes the atlas theme_CODE.

struct Building {
    const char* name;
    void (*build)(Model&);
    unsigned floodlight = 0xFFE3B0;  // what it is lit with at night, from level 5 on
};

struct Ground {
    unsigned top, side;
};

struct Sky {
    unsigned top, bottom;
};

struct Country {
    std::string code;
    // Ground of levels 1-4, 5-8, 9-12 and 13-16.
    Ground garden, street, paving, gilded;
    unsigned empty;
    Sky sky;
    std::array<Building, 16> buildings;
};

Country DescribeCountry();  // one for each program, from its file in countries/
