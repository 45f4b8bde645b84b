#pragma once

#include "engine/scene/Component.h"

// Turns its object towards the camera, for sprites and particles in a 3D scene.
class Billboard : public Component {
public:
    void OnLateFrame() override;
};
