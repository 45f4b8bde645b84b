/*
 * Moves an object in a straight line between two points. Begin takes the current position as the
 * start, and each update places the object by the eased factor.
 */
#include "game/ui/TweenPosition.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(TweenPosition);

TweenPosition* TweenPosition::Begin(SceneObject& object, float duration, Vec3 pos) {
    auto* tweener = UITweener::Begin<TweenPosition>(object, duration);
    if (!tweener) return nullptr;
    tweener->from = tweener->value();
    tweener->to = pos;
    tweener->FinishIfInstant(duration);
    return tweener;
}

TweenPosition* TweenPosition::Begin(SceneObject& object, float duration, Vec3 pos, bool worldSpace) {
    auto* tweener = UITweener::Begin<TweenPosition>(object, duration);
    if (!tweener) return nullptr;
    // Must precede value(), which reads the position in the space chosen here.
    tweener->worldSpace = worldSpace;
    tweener->from = tweener->value();
    tweener->to = pos;
    tweener->FinishIfInstant(duration);
    return tweener;
}

void TweenPosition::OnUpdate(float factor, bool /*isFinished*/) {
    OnUpdateActive_();
    // Unclamped, so a curve can overshoot: from 0 to 100, factor 1.1 gives 110.
    SetValue(Maths::LerpUnclamped(from, to, factor));
}

void PlaceTweener::Bind(Binder& binder) {
    EndStateTweener::Bind(binder);
    FIELD(from);
    FIELD(to);
    FIELD(worldSpace);
}
