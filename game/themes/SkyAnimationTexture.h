#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

// Base class of the ways to draw a sky. UIGradientAnimation sets the time in every frame.
class SkyAnimationTexture : public Component {
public:
    float current = 0;  // last applied time, 0 to 1 of a day
    virtual void Apply(float /*current*/, Vec2 /*center*/) {}
};
