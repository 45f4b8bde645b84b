#pragma once

#include "engine/draw/Camera.h"

// Camera-dependent appearance of the objects on the globe.
namespace GlobeSight {

const Camera* FindCamera();  // nullptr while the globe isn't rendered

// The colour of a white object at that position: darker on the night side, and transparent near the horizon and in the
// close view of a country.
Colour VisibleColour(Vec3 place);

}  // namespace GlobeSight
