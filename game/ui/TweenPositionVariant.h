#pragma once

#include "game/records/Range_Float.h"
#include "game/ui/TweenPosition.h"

// Moves from one point to another on a different path each time: every reset draws new random offsets from the straight
// line and, if set, a new end point.
class TweenPositionVariant : public TweenPosition {
public:
    // --- offset from the straight line
    Range_Float var_x, var_y, var_z;
    bool b_variantFactorByPiCurve = true;  // zero at both ends, largest in the middle
    bool b_variantFactorByCurve = false;   // otherwise by this curve, at the raw progress
    Curve curve_variant;
    bool use_right = false;  // perpendicular to the path
    Range_Float var_right;
    bool use_right_abs = false;  // the same, with a random sign
    Range_Float var_right_abs;

    // --- the end point
    bool b_randomize_to = false;
    Range_Float var_to_x, var_to_y, var_to_z;
    bool b_abs_x = false, b_abs_y = false, b_abs_z = false;  // random sign
    bool b_randomizebyCircle = false;
    Range_Float var_circle_radius, var_circle_angle;  // degrees
    bool b_abs_radius = false;

    Ref<SceneObject> trans;  // the moved object; default: this one

    void Bind(Binder& binder) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    void RandomizePath();
    void RandomizeEnd();
    float Weight(float factor) const;

    bool b_var_abs_plus = false;
};
