#pragma once

#include <functional>
#include <string>
#include <vector>

#include "tools/art/kit/Model.h"
#include "tools/art/picture/Picture.h"
#include "tools/art/theme/Country.h"

// The land that a country's board stands in. Each file in places/ describes one and becomes the atlas
// place_CODE; the scene of the country puts its pictures one behind the other.
//
// Everything is built in a frame of its own: x to the right, y away from the viewer, z up, 10 to a cell.

// A row of land along the horizon, 144 wide; a phone shows the 72 in the middle.
struct Row {
    std::function<void(Model&)> build;
    float tilt = 7;  // degrees that one looks down on it
};

// A small group in a lower corner of the screen: 20 wide, around (0, 0).
using Group = std::function<void(Model&)>;

// Something that moves through the land: a picture of its own, turned and moved by the scene.
struct Thing {
    std::string name;
    float width, height;  // of the picture, in units of the screen
    Vec2 foot;            // where (0, 0, 0) lies in it, from its top left
    std::function<void(Model&)> build;
    float tilt = 7;
    float scale = 10;  // units of the screen for one of the model
};

// Painted light and air: a rainbow, a band of mist. One pixel a unit.
struct Painting {
    std::string name;
    std::function<Picture()> paint;
};

struct Place {
    Row far, near;
    // The colour of the ground, `x` from the middle and `below` the horizon, in units of the screen.
    std::function<Pixel(float x, float below)> ground;
    float mirror = 0;  // how clearly the near row is seen in the water at its feet
    Group left, right;
    std::vector<Thing> things = {};
    std::vector<Painting> paintings = {};
};

Place DescribePlace();  // one for each program, from its file in places/
