#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

class ParticleSystem;
class UIGradientAnimation;
class Widget;

// Parts of a place that take their colour from its sky.

// Clouds, as particles.
class CloudAnimation : public Component {
public:
    Ref<UIGradientAnimation> sky;
    Ref<ParticleSystem> ps_front;
    Colour currentTint_front;
    void OnFrame() override;
    void Bind(Binder& binder) override;
};

// A picture of the land. It keeps its own alpha.
class MiddleGroundView : public Component {
public:
    Ref<UIGradientAnimation> sky;
    Ref<Widget> uit_middleGround;
    void SetColor(Colour color);
    void OnFrame() override;
    void Bind(Binder& binder) override;
};
