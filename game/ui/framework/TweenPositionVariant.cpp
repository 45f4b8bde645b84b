/*
 * Moves an object from one point to another with a random offset added to the straight line. While
 * mStarted is false an update first draws the path: the offsets, one sign and, if asked for, a new
 * end. OnUpdate then places the object on the line and adds the offset, scaled by Weight, which
 * decides whether the path bows and returns or drifts away from the line.
 */
#include "game/ui/framework/TweenPositionVariant.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(TweenPositionVariant);

namespace {

// The sign of the value that comes in is dropped first, so -3 and 3 both end as either -3 or 3.
float WithEitherSign(float value) { return Random::Effects().Int(0, 2) == 1 ? -std::abs(value) : std::abs(value); }

}  // namespace

void TweenPositionVariant::DrawPath() {
    Random& random = Random::Effects();
    // Ranges whose switch is off are drawn as well; OnUpdate decides which of them count.
    for (Range_Float* range : {&var_x, &var_y, &var_z, &var_right, &var_right_abs}) range->Randomize(random);
    // Drawn once for the path and not in OnUpdate, so the object stays on one side of the line
    // instead of jumping across it.
    b_var_abs_plus = random.Int(0, 2) == 1;
    DrawEnd();
}

void TweenPositionVariant::DrawEnd() {
    Random& random = Random::Effects();
    // The box goes before the circle if both are switched on; with neither, to stays as it was
    // set.
    if (b_randomize_to) {
        to = {var_to_x.Randomize(random), var_to_y.Randomize(random), var_to_z.Randomize(random)};
        if (b_abs_x) to.x = WithEitherSign(to.x);
        if (b_abs_y) to.y = WithEitherSign(to.y);
        if (b_abs_z) to.z = WithEitherSign(to.z);
    } else if (b_randomizebyCircle) {
        float radius = var_circle_radius.Randomize(random);
        const float angle = var_circle_angle.Randomize(random) * Maths::DEGREES;
        if (b_abs_radius) radius = WithEitherSign(radius);
        // The circle lies around the origin of the space, not around from: radius 100 at 90
        // degrees gives about (0, 100), and radius -100 gives the point opposite. The depth still
        // comes from var_to_z.
        to = {radius * std::cos(angle), radius * std::sin(angle), var_to_z.Randomize(random)};
    }
}

float TweenPositionVariant::Weight(float factor) const {
    // The sine is 0 at factor 0, 1 at 0.5 and 0 again at 1, so the path bows out and still ends at
    // to.
    if (b_variantFactorByPiCurve) return std::sin(Maths::PI * factor);
    // The curve is read at tweenFactor(), not at the factor passed in. Without a curve the weight
    // reaches 1 at the end, so the object stops at to plus the whole offset.
    return b_variantFactorByCurve ? curve_variant.At(tweenFactor()) : factor;
}

void TweenPositionVariant::OnUpdate(float factor, bool /*isFinished*/) {
    if (!mStarted) DrawPath();
    if (!trans) trans = &Object();

    const Vec3 base = Maths::Lerp(from, to, factor);
    if (worldSpace) {
        trans->SetPosition(base);
    } else {
        trans->SetLocalPosition(base);
    }
    Vec3 offset{var_x.current, var_y.current, var_z.current};
    // At right angles to the path within the screen's plane: a path along +x gives (0, -1, 0).
    const Vec3 right = Maths::Cross(to - from, {0, 0, 1}).Normalised();
    if (use_right) offset += right * var_right.current;
    if (use_right_abs) offset += right * (b_var_abs_plus ? 1.0f : -1.0f) * std::abs(var_right_abs.current);
    // Added in the parent's space even if the base was set in the world's. The base must be
    // written first in each update, or the offsets of successive frames would pile up.
    trans->SetLocalPosition(trans->LocalPosition() + offset * Weight(factor));
}

void TweenPositionVariant::Bind(Binder& binder) {
    TweenPosition::Bind(binder);
    binder.Field("var_x", var_x);
    binder.Field("var_y", var_y);
    binder.Field("var_z", var_z);
    binder.Field("b_variantFactorByPiCurve", b_variantFactorByPiCurve);
    binder.Field("b_variantFactorByCurve", b_variantFactorByCurve);
    binder.Field("curve_variant", curve_variant);
    binder.Field("use_right", use_right);
    binder.Field("var_right", var_right);
    binder.Field("use_right_abs", use_right_abs);
    binder.Field("var_right_abs", var_right_abs);
    binder.Field("b_randomize_to", b_randomize_to);
    binder.Field("var_to_x", var_to_x);
    binder.Field("var_to_y", var_to_y);
    binder.Field("var_to_z", var_to_z);
    binder.Field("b_abs_x", b_abs_x);
    binder.Field("b_abs_y", b_abs_y);
    binder.Field("b_abs_z", b_abs_z);
    binder.Field("b_randomizebyCircle", b_randomizebyCircle);
    binder.Field("var_circle_radius", var_circle_radius);
    binder.Field("var_circle_angle", var_circle_angle);
    binder.Field("b_abs_radius", b_abs_radius);
    binder.Field("trans", trans);
}
