#pragma once

#include <functional>
#include <string>
#include <vector>

#include "tools/art/kit/Model.h"
#include "tools/art/picture/Picture.h"
#include "tools/art/theme/Country.h"

// The landscape around a country's board. Each file in places/ defines one, which is rendered to the atlas place_CODE.
// The country's scene stacks its pictures as layers.
//
// All models face the viewer: x points right, y away from the viewer, z up, 10 units per cell.

// A strip of landscape along the horizon, 144 wide; a phone shows the central 72.
struct Row {
    std::function<void(Model&)> build;
    float tilt = 7;  // downward angle of the camera, in degrees
};

// A small group of objects in a lower corner of the screen: 20 wide, centred at (0, 0).
using Group = std::function<void(Model&)>;

// A moving object: a separate picture, moved and rotated by the scene.
struct MovingObject {
    std::string name;
    float width, height;  // of the picture, in screen units
    Vec2 foot;            // position of the model's origin, from the top left of the picture
    std::function<void(Model&)> build;
    float tilt = 7;
    float scale = 10;  // screen units per model unit
};

// Painted light and atmosphere, such as a rainbow or mist, at one pixel per unit.
struct Painting {
    std::string name;
    std::function<Picture()> paint;
};

struct Place {
    Row far, near;
    // The colour of the ground at `x` from the centre and `below` the horizon, in screen units.
    std::function<Pixel(float x, float below)> ground;
    int groundWidth = 1440;  // wider if its mirrored copies would be noticed in very wide windows
    float mirror = 0;        // strength of the near strip's reflection in the water below it
    Group left, right;
    std::vector<MovingObject> objects = {};
    std::vector<Painting> paintings = {};
};

Place DescribePlace();  // defined by the country's file in places/, which is compiled into its own program
