#pragma once

#include "engine/draw/Camera.h"

// How the globe's camera sees what stands and sails on it.
namespace GlobeSight {

const Camera* Eye();  // none while nothing of the globe is drawn

// What becomes of a white thing at that place of the ground: darker in the dusk, clear towards the horizon
// and near a country.
Colour Seen(Vec3 place);

}  // namespace GlobeSight
