#pragma once

#include "engine/scene/Component.h"

// Puts its object and all below it on a layer, so that a camera of its own can see it. One further down
// holds for what is below that one.
class CameraLayer : public Component {
public:
    int i_layer = 0;
    void OnCreate() override;
    void Bind(Binder& binder) override;
};
