#include "game/screens/stages/achievements/AchiBoxAnimator.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"

REGISTER_COMPONENT(AchiBoxAnimator);

void AchiBoxAnimator::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(m_animator);
    binder.Method("Play", this, &AchiBoxAnimator::Play);
}

void AchiBoxAnimator::Play() {
    if (ticking || !m_animator) return;
    ticking = true;
    m_animator->SetEnabled(true);
    m_animator->Play("look");
}

void AchiBoxAnimator::OnFrame() {
    constexpr float SECONDS = 3.04f;
    if (!ticking) return;
    timer += Clock::FrameTime();
    if (timer < SECONDS) return;
    m_animator->SetEnabled(false);
    ticking = false;
    timer = 0;
}
