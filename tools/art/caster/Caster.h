#pragma once

#include "tools/art/kit/Model.h"
#include "tools/art/picture/Picture.h"

// Takes the picture of a model with the one light that all pictures share: a sun from the upper
// left, a soft sky, and the dark of corners. Parallel rays, camera 30 degrees above the ground.

// What shines when it is dark, besides lamps.
struct Night {
    float panes = 0.55f;         // so many of the windows
    unsigned warmth = 0xFFD98A;  // their colour
    unsigned floodlight = 0xFFE3B0;
    float flood = 0;  // 1: walls and roofs as bright as by day
};

struct View {
    int width = 336, height = 480;
    Vec2 middle{168, 384};  // where the middle of the cell (5, 5, 0) lies, from the top left
    float scale = 16;       // pixels to the right for each unit of x - y
    int samples = 4;        // in a row and in a column of each pixel
    bool hasGround = true;  // casts a shadow on the ground around the model
    float groundReach = 5;  // from the middle of the cell to the ground's edges
    Night night = {};
};

struct Shot {
    Picture day;
    Picture lights;  // only what shines at night
    Picture mask;    // white where the model is, without its shadow
};

Shot TakePicture(const Model& model, const View& view = {});

// The frame of things that are shown to the camera instead of standing on a cell: x to the right,
// y away from the camera, z up, around the middle of the cell. Angles in degrees.
Frame FacingCamera(float turn = 0, float tilt = 0);
