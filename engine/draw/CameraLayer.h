#pragma once

#include "engine/scene/Component.h"

// Assigns a layer to its object and all descendants, so that a separate camera can draw them. A CameraLayer further
// down overrides it for its own descendants.
class CameraLayer : public Component {
public:
    int i_layer = 0;
    void OnCreate() override;
    void Bind(Binder& binder) override;
};
