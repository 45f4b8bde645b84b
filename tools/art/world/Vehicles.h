#pragma once

#include "tools/art/picture/Atlas.h"

// Ships and planes as the globe's camera sees them: from above.
void AddVehicles(Atlas& atlas);
