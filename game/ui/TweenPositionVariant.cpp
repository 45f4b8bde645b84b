/*
 * Moves an object along a line that is bent by random offsets. While the run hasn't started, each
 * update draws new offsets and perhaps a new end point; once started, they stay fixed so that the
 * path is smooth. Each update sets the point on the line first and then adds the weighted offset.
 */
#include "game/ui/TweenPositionVariant.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(TweenPositionVariant);

namespace {

// Drops the sign of the drawn value first, so the range's own signs don't matter.
float WithEitherSign(float value) { return Random::Effects().Int(0, 2) == 1 ? -std::abs(value) : std::abs(value); }

}  // namespace

void TweenPositionVariant::RandomizePath() {
    Random& random = Random::Effects();
    for (Range_Float* range : {&var_x, &var_y, &var_z, &var_right, &var_right_abs}) range->Randomize(random);
    b_var_abs_plus = random.Int(0, 2) == 1;
    RandomizeEnd();
}

// Overwrites to, unless both modes are off; b_randomize_to wins over the circle. The circle lies
// around the origin, not around from: radius 100 at 90 degrees gives (0, 100).
void TweenPositionVariant::RandomizeEnd() {
    Random& random = Random::Effects();
    if (b_randomize_to) {
        to = {var_to_x.Randomize(random), var_to_y.Randomize(random), var_to_z.Randomize(random)};
        if (b_abs_x) to.x = WithEitherSign(to.x);
        if (b_abs_y) to.y = WithEitherSign(to.y);
        if (b_abs_z) to.z = WithEitherSign(to.z);
    } else if (b_randomizebyCircle) {
        float radius = var_circle_radius.Randomize(random);
        const float angle = var_circle_angle.Randomize(random) * Maths::RADIANS_PER_DEGREE;
        if (b_abs_radius) radius = WithEitherSign(radius);
        to = {radius * std::cos(angle), radius * std::sin(angle), var_to_z.Randomize(random)};
    }
}

// The sine is 0 at both ends and 1 at factor 0.5, so the path still meets its end points. The
// plain factor instead reaches the full offset at the end.
float TweenPositionVariant::Weight(float factor) const {
    if (b_variantFactorByPiCurve) return std::sin(Maths::PI * factor);
    return b_variantFactorByCurve ? curve_variant.At(tweenFactor()) : factor;
}

void TweenPositionVariant::OnUpdate(float factor, bool /*isFinished*/) {
    if (!mStarted) RandomizePath();
    if (!trans) trans = &Object();

    const Vec3 base = Maths::LerpUnclamped(from, to, factor);
    if (worldSpace) {
        trans->SetPosition(base);
    } else {
        trans->SetLocalPosition(base);
    }
    Vec3 offset{var_x.current, var_y.current, var_z.current};
    // Perpendicular to the path in the x-y plane: a path along +x gives (0, -1, 0).
    const Vec3 right = Maths::Cross(to - from, {0, 0, 1}).Normalised();
    if (use_right) offset += right * var_right.current;
    if (use_right_abs) offset += right * (b_var_abs_plus ? 1.0f : -1.0f) * std::abs(var_right_abs.current);
    // The offset is in local space even if the line is in world space. It doesn't add up over
    // updates, because the base position was set anew above.
    trans->SetLocalPosition(trans->LocalPosition() + offset * Weight(factor));
}

void TweenPositionVariant::Bind(Binder& binder) {
    TweenPosition::Bind(binder);
    FIELD(var_x);
    FIELD(var_y);
    FIELD(var_z);
    FIELD(b_variantFactorByPiCurve);
    FIELD(b_variantFactorByCurve);
    FIELD(curve_variant);
    FIELD(use_right);
    FIELD(var_right);
    FIELD(use_right_abs);
    FIELD(var_right_abs);
    FIELD(b_randomize_to);
    FIELD(var_to_x);
    FIELD(var_to_y);
    FIELD(var_to_z);
    FIELD(b_abs_x);
    FIELD(b_abs_y);
    FIELD(b_abs_z);
    FIELD(b_randomizebyCircle);
    FIELD(var_circle_radius);
    FIELD(var_circle_angle);
    FIELD(b_abs_radius);
    FIELD(trans);
}
