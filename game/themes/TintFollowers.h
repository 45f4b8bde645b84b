#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

#include <vector>

class Drawable;
class ParticleSystem;
class UIGradientAnimation;
class Widget;

// Parts of the land that take their colour from the sky.

// For clouds made of particles.
class CloudAnimation : public Component {
public:
    Ref<UIGradientAnimation> sky;
    Ref<ParticleSystem> ps_front;
    Colour currentTint_front;
    void OnFrame() override;
    void Bind(Binder& binder) override;
};

// For pictures of the land. Keeps their alpha.
class MiddleGroundView : public Component {
public:
    Ref<UIGradientAnimation> sky;
    Ref<Widget> uit_middleGround;
    void SetColor(Colour color);
    void OnFrame() override;
    void Bind(Binder& binder) override;
};

// For an arena: all pictures of an object and its children, in the light of the board. At night they are less dark.
class ArenaLight : public Component {
public:
    void OnEnable() override;
    void OnFrame() override;

private:
    std::vector<Ref<Drawable>> l_parts;
};
