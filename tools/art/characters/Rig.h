#pragma once

#include <string>
#include <vector>

#include "tools/art/caster/Caster.h"
#include "tools/art/characters/Figure.h"

// How a still picture of a figure can be bent so that its parts sway: for the corners of a grid over the
// picture, how far each belongs to the head, to the hand with what it holds, and to the back (tail, wings,
// rocket). The game moves those corners and draws the picture between them, so there are no seams.
struct Rig {
    static constexpr int WIDTH = 560, HEIGHT = 600, FOOT_X = 280, FOOT_Y = 60;  // of the picture, in units
    static constexpr int COLUMNS = 12, ROWS = 16;                               // of fields

    // Units from the picture's lower left corner.
    struct Place {
        float x = 0, y = 0, width = 0, height = 0;
    };

    // `standing`: how the figure stands in its picture. The view decides how finely the picture is looked at.
    Rig(const Body& body, const Frame& standing, Vec3 neck, const View& view);
    void Write(const std::string& path) const;

    std::vector<float> head, hand, back;  // row by row from the top, 0..1
    Vec2 neckAt, handAt, backAt;          // what those parts sway around
    Place shadow, eyes, glow;
};
