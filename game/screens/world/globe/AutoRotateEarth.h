#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

// Turns its object about its own axes for ever.
class AutoRotateEarth : public Component {
public:
    Vec3 velocity;  // degrees a second

    void OnFrame() override;
    void Bind(Binder& binder) override;
};
