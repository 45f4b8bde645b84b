/*
 * Splits a lap count into completed laps and a remainder, which fills the bar.
 */
#include "game/ui/TweenSlider.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(TweenSlider);

void TweenSlider::OnUpdate(float factor, bool /*isFinished*/) {
    const float laps = Maths::LerpUnclamped(from, to, factor);
    const int whole = Maths::ToInt(laps);
    // For example, 1.875 laps fill the bar to 0.875; a run that ends at 3 shows 1 unless
    // b_setZeroWhenFull is set.
    float part = laps - std::trunc(laps);
    if (part == 0 && factor == 1 && !b_setZeroWhenFull) part = 1;

    if (!m_bar) m_bar = Object().Get<ProgressBar>();
    if (m_bar) m_bar->SetValue(part);

    // Stored even when no callback runs, so an old lap isn't reported later.
    const bool isNew = whole != std::exchange(i_lastVal, whole);
    if (isNew && mStarted && OnRoundTrip) OnRoundTrip(whole);
}

void TweenSlider::Bind(Binder& binder) {
    UITweener::Bind(binder);
    FIELD(from);
    FIELD(to);
    FIELD(b_setZeroWhenFull);
}
