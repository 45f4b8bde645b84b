#pragma once

#include "tools/art/caster/Caster.h"
#include "tools/art/theme/Country.h"

// The picture of a building, with a glow around its lights.
Shot TakePortrait(const Country& country, int level);

// A round badge: a building in front of its country's sky.
Picture DrawBadge(const Country& country, const Picture& building);
