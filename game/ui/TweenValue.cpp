/*
 * Animates a number held elsewhere: init stores the access functions, Begin starts a run, and each
 * update passes the new number on.
 */
#include "game/ui/TweenValue.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(TweenValue);

TweenValue& TweenValue::init(std::function<float()> getter, std::function<void(float)> setter,
                             std::function<void(float, bool)> updated) {
    ignoreTimeScale = false;
    get = std::move(getter);
    set = std::move(setter);
    update = std::move(updated);
    // Nothing should run before Begin has set the two ends.
    SetEnabled(false);
    if (get) f_value = get();
    return *this;
}

TweenValue& TweenValue::Begin(float wait, float seconds, float end, float start) {
    from = start;
    to = end;
    Restart(wait, seconds);
    return *this;
}

TweenValue& TweenValue::Begin(float wait, float seconds, float end) {
    // The start is read now, not after the wait; without a getter the last stored number serves.
    return Begin(wait, seconds, end, get ? get() : f_value);
}

void TweenValue::SetValue(float value) {
    // Stored first, so value() is already right when the setter runs.
    f_value = value;
    if (set) set(value);
}

void TweenValue::OnUpdate(float factor, bool isFinished) {
    SetValue(Maths::LerpUnclamped(from, to, factor));
    if (update) update(f_value, isFinished);
    onChange.Run();
}

void TweenValue::Bind(Binder& binder) {
    UITweener::Bind(binder);
    FIELD(from);
    FIELD(to);
    binder.Field("value", f_value, {.readOnly = true});
}
