#pragma once

#include "game/ui/Animator.h"

// A toy chest beside the medals: when tapped, a figure looks out for three seconds.
class AchiBoxAnimator : public Component {
public:
    void Play();

    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    Ref<Animator> m_animator;
    bool ticking = false;
    float timer = 0;
};
