#pragma once

#include "game/ui/UITweenerAnimation.h"

// Plays a named set again and again: twice for each two lengths of a tweener.
class TestTweener : public Component {
public:
    Ref<UITweenerAnimation> anim;  // "Debug"
    Ref<UITweener> twn;
    float f_lastDelta = -1;

    void OnFrame() override;
    void Bind(Binder& binder) override;
};
