#pragma once

#include "engine/scene/Component.h"

#include <vector>

// Shows one board. Nothing is drawn yet.
class TileViewController : public Component {
public:
    std::vector<int> l_activeAnimations;   // one for each that still runs
};
