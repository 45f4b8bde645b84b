/*
 * Blends an object's position, rotation and local scale between two other objects, or from its own
 * starting transform. Both ends are read again at each update, so the object follows targets that
 * move during the run. Begin stores the ends before it calls FinishIfInstant.
 */
#include "game/ui/TweenTransform.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(TweenTransform);

namespace {

// A screen that has just opened is laid out only at the end of the frame. Until then, its anchored objects are still
// where the template or an earlier window size placed them.
void ApplyAnchors(SceneObject* place) {
    // A null place and an object without a WidgetRect are both left alone.
    if (WidgetRect* rect = place ? place->Get<WidgetRect>() : nullptr) rect->UpdateAnchors();
}

}  // namespace

TweenTransform* TweenTransform::Begin(SceneObject& object, float duration, SceneObject* to) {
    return Begin(object, duration, nullptr, to);
}

TweenTransform* TweenTransform::Begin(SceneObject& object, float duration, SceneObject* from, SceneObject* to) {
    auto* tweener = UITweener::Begin<TweenTransform>(object, duration);
    if (!tweener) return nullptr;
    tweener->from = from;
    tweener->to = to;
    tweener->FinishIfInstant(duration);
    return tweener;
}

void TweenTransform::SetStartToCurrentValue() {
    b_hasStart = true;
    v3_startPosition = Object().Position();
    q_startRotation = Object().Rotation();
    v3_startScale = Object().LocalScale();
}

void TweenTransform::OnUpdate(float factor, bool isFinished) {
    OnUpdateActive_();
    if (!to) return;
    // Captured even when "from" is set, so that the run can go on from here if that object
    // disappears.
    if (!b_hasStart) SetStartToCurrentValue();
    ApplyAnchors(from.Get());
    ApplyAnchors(to.Get());

    const Vec3 position = from ? from->Position() : v3_startPosition;
    const Quat rotation = from ? from->Rotation() : q_startRotation;
    const Vec3 scale = from ? from->LocalScale() : v3_startScale;
    Object().SetPosition(Maths::LerpUnclamped(position, to->Position(), factor));
    Object().SetLocalScale(Maths::LerpUnclamped(scale, to->LocalScale(), factor));
    Object().SetRotation(Quat::Slerp(rotation, to->Rotation(), factor));
    // Comes after the final transform is set. "to" can't be missing here, because that case
    // returned above.
    if (isFinished && parentWhenFinished) Object().SetParent(to);
}

void TweenTransform::Bind(Binder& binder) {
    EndStateTweener::Bind(binder);
    FIELD(from);
    FIELD(to);
    FIELD(parentWhenFinished);
}
