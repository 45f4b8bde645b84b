/*
 * Moves an object with each axis following its own curve, so the path can bend. The eased factor
 * is ignored in favour of the raw progress: with x from 0 to 200 and curve_x at 0.25, x is 50.
 */
#include "game/ui/TweenPosition3.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(TweenPosition3);

void TweenPosition3::OnUpdate(float /*factor*/, bool /*isFinished*/) {
    OnUpdateActive_();
    const float t = tweenFactor();
    SetValue({Maths::LerpUnclamped(from.x, to.x, curve_x.At(t)), Maths::LerpUnclamped(from.y, to.y, curve_y.At(t)),
              Maths::LerpUnclamped(from.z, to.z, curve_z.At(t))});
}

void TweenPosition3::Bind(Binder& binder) {
    PlaceTweener::Bind(binder);
    FIELD(curve_x);
    FIELD(curve_y);
    FIELD(curve_z);
}
