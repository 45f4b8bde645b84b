#pragma once

#include "tools/art/picture/Atlas.h"

// Ships and planes, seen from above.
void AddVehicles(Atlas& atlas);
