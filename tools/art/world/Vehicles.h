#pragma once

#include "tools/art/kit/Model.h"
#include "tools/art/picture/Atlas.h"

// Ships and planes, seen from above.
void AddVehicles(Atlas& atlas);
// Lies in an upright plane: x points to its right wing, z to the nose, and -y upwards.
void Plane(Model& m, Paint accent);
