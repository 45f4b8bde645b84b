#pragma once

#include "engine/scene/Component.h"

// Moves its object and everything below it to a layer, to draw it with a separate camera. A CameraLayer further down
// overrides this one.
class CameraLayer : public Component {
public:
    int i_layer = 0;
    void OnCreate() override;
    void Bind(Binder& binder) override;
};
