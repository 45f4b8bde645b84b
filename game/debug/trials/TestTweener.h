#pragma once

#include "game/ui/UITweenerAnimation.h"

// Repeats a named set of tweens.
class TestTweener : public Component {
public:
    Ref<UITweenerAnimation> anim;  // "Debug"
    Ref<UITweener> twn;
    float f_lastPhase = -1;

    void OnFrame() override;
    void Bind(Binder& binder) override;
};
