#pragma once

#include "engine/scene/Component.h"

// Rocks on the spot.
class Yacht : public Component {
public:
    void OnFirstFrame() override;
};
