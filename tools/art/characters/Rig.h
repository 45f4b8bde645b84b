#pragma once

#include <string>
#include <vector>

#include "tools/art/caster/Caster.h"
#include "tools/art/characters/Figure.h"

// Animation weights for a still picture of a character. For each vertex of a grid over the picture, they define how
// much it moves with the head, with the hand and what it holds, and with the back (tail, wings, rocket). The game moves
// the vertices and draws the picture as a mesh, so there are no seams.
struct Rig {
    static constexpr int WIDTH = 560, HEIGHT = 600, FOOT_X = 280, FOOT_Y = 60;  // of the picture, in units
    static constexpr int COLUMNS = 12, ROWS = 16;                               // cells of the grid

    // In units from the lower left corner of the picture.
    struct Place {
        float x = 0, y = 0, width = 0, height = 0;
    };

    // `standing`: position and rotation of the figure in its picture. `view`: how the figure is rendered for sampling
    // its parts.
    Rig(const Body& body, const Frame& standing, Vec3 neck, const View& view);
    void Write(const std::string& path) const;

    std::vector<float> head, hand, back;  // row by row from the top, 0..1
    Vec2 neckAt, handAt, backAt;          // pivots of these parts
    Place shadow, eyes, glow;
};
