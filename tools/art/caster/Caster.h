#pragma once

#include "tools/art/kit/Model.h"
#include "tools/art/picture/Picture.h"

// Renders a model with the lighting that all pictures share: sun from the upper left, soft sky light and ambient
// occlusion. Orthographic projection; the camera looks down at 30 degrees.

// What is lit at night, in addition to lamps.
struct Night {
    float panes = 0.55f;         // share of the windows that are lit
    unsigned warmth = 0xFFD98A;  // their colour
    unsigned floodlight = 0xFFE3B0;
    float flood = 0;  // floodlight on walls and roofs; 1: as bright as by day
};

struct View {
    int width = 336, height = 480;
    Vec2 middle{168, 384};  // position of the cell's centre (5, 5, 0), from the top left
    float scale = 16;       // horizontal pixels per unit of x - y
    int samples = 4;        // per row and column of each pixel
    bool hasGround = true;  // renders the shadow on the ground around the model
    float groundReach = 5;  // distance from the cell's centre to the edges of the ground
    Night night = {};

    constexpr View Enlarged(float by) const {
        View larger = *this;
        larger.width = int(float(width) * by), larger.height = int(float(height) * by);
        larger.middle = {middle.x * by, middle.y * by};
        larger.scale *= by;
        return larger;
    }
};

struct RenderResult {
    Picture day;
    Picture lights;  // only what is lit at night
    Picture mask;    // silhouette of the model, without its shadow
};

RenderResult Render(const Model& model, const View& view = {});

// Frame for objects that face the camera instead of standing on a cell: x points right, y away from the camera, z up;
// the origin is the cell's centre. Angles in degrees.
Frame FacingCamera(float turn = 0, float tilt = 0);
