#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

// Draws the sky of a place. UIGradientAnimation tells it the time in every frame; each kind of sky is a
// subclass.
class SkyAnimationTexture : public Component {
public:
    float current = 0;  // as last applied: 0 to 1 of a day
    virtual void Apply(float /*current*/, Vec2 /*center*/) {}
};
