#pragma once

#include "engine/scene/Component.h"

// Turns its object flat towards the camera that sees it: sprites and particles in a world of three
// dimensions.
class Billboard : public Component {
public:
    void OnLateFrame() override;
};
