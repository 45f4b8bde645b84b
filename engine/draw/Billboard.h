#pragma once

#include "engine/scene/Component.h"

// Rotates its object to face the camera: for sprites and particles in a three-dimensional world.
class Billboard : public Component {
public:
    void OnLateFrame() override;
};
