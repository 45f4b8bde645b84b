/*
 * Moves and turns an object towards a target, bulging away from the straight line when "from" is
 * set. The first update captures the start and the random offset once, and Arc adds a distance
 * that depends on the factor. The scale stays untouched, unlike in the base class.
 */
#include "game/ui/TweenTransformVariant.h"

#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "game/ui/TrailRendererController.h"

REGISTER_COMPONENT(TweenTransformVariant);

void TweenTransformVariant::CaptureStart() {
    Random& random = Random::Effects();
    v3_random.x = random.Float(-randomOffet, randomOffet);
    v3_random.y = random.Float(-randomOffet, randomOffet);
    v3_random.z = random.Float(-randomOffet, randomOffet);
    trans = &Object();
    pos = trans->Position();
    rot = trans->Rotation();
}

// Needs both "from" and "to". The sine is 0 at factor 0 and about 0 at factor 1, so the ends stay
// in place. With variant_y 2 and no other offsets, the object is 2 above the line halfway and
// about 1.41 at a quarter.
Vec3 TweenTransformVariant::Arc(float factor) const {
    // For a path straight up, this points along +x.
    const Vec3 right = Maths::Cross(to->Position() - from->Position(), {0, 0, 1}).Normalised();
    const Vec3 top = Vec3{variant_x, variant_y, variant_z} + v3_random + right * variant_right;
    return top * std::sin(Maths::PI * factor);
}

void TweenTransformVariant::OnUpdate(float factor, bool isFinished) {
    if (!to) return;
    if (factor > 0) isPlaying = true;
    // trans doubles as the mark that the start has been captured.
    if (!trans) CaptureStart();

    const Vec3 start = from ? from->Position() : pos;
    const Vec3 arc = from ? Arc(factor) : Vec3{};
    trans->SetPosition(Maths::LerpUnclamped(start, to->Position(), factor) + arc);
    trans->SetRotation(Quat::Slerp(from ? from->Rotation() : rot, to->Rotation(), factor));
    if (factor == 1 && !delayFinish) isPlaying = false;
    if (isFinished && parentWhenFinished) trans->SetParent(to);
}

void TweenTransformVariant::SetTrails(bool on) {
    const auto* controller = Object().Get<TrailRendererController>();
    if (!controller) return;
    for (const Ref<Trail>& trail : controller->trail_forCopy) {
        if (trail) trail->SetEnabled(on);
    }
}

void TweenTransformVariant::Bind(Binder& binder) {
    TweenTransform::Bind(binder);
    FIELD(variant_x);
    FIELD(variant_y);
    FIELD(variant_z);
    FIELD(variant_right);
    FIELD(randomOffet);
    FIELD(delayFinish);
    FIELD(isPlaying);
}
