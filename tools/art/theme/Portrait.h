#pragma once

#include "tools/art/caster/Caster.h"
#include "tools/art/theme/Country.h"

// The picture of a building, with a glow around its lights.
RenderResult RenderBuilding(const Country& country, int level);

// Three cells of a board with the finest buildings: the highest level at the back, two in front. Larger than on a
// board, because the country selection fills the window with them.
Picture DrawFinestBuildings(const Country& country);

// The building's shape in white, half as large, without the trees and benches that stand apart from it.
Picture DrawSilhouette(const Picture& mask);

// A round badge: a building in front of its country's sky.
Picture DrawBadge(const Country& country, const Picture& building, int size);
