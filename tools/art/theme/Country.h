#pragma once

#include <array>
#include <string>

#include "tools/art/kit/Model.h"

// The art of a country: sixteen buildings, from smallest to largest, and the colours of its ground. Each file in
// countries/ defines one, which is rendered to the atlas theme_CODE.

struct Building {
    const char* name;
    void (*build)(Model&);
    unsigned floodlight = 0xFFE3B0;  // colour of its floodlights at night, from level 5 on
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

Country DescribeCountry();  // defined by the country's file in countries/, which is compiled into its own program
