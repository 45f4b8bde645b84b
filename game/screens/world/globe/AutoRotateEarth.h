#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

// Rotates its object continuously about its own axes.
class AutoRotateEarth : public Component {
public:
    Vec3 velocity;  // degrees per second

    void OnFrame() override;
    void Bind(Binder& binder) override;
};
