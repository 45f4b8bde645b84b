#pragma once

#include "game/records/Range_Float.h"
#include "game/ui/TweenPosition.h"

// Flies from one point to another and takes a new way each time: whenever the run is reset, the
// offsets from the straight line, and if asked for the end point, are drawn anew.
class TweenPositionVariant : public TweenPosition {
public:
    // --- off the straight line
    Range_Float var_x, var_y, var_z;
    bool b_variantFactorByPiCurve = true;  // none at both ends, most half-way
    bool b_variantFactorByCurve = false;   // else as this curve says at the raw progress
    Curve curve_variant;
    bool use_right = false;  // across the path
    Range_Float var_right;
    bool use_right_abs = false;  // the same, to either side
    Range_Float var_right_abs;

    // --- the end point
    bool b_randomize_to = false;
    Range_Float var_to_x, var_to_y, var_to_z;
    bool b_abs_x = false, b_abs_y = false, b_abs_z = false;  // either sign
    bool b_randomizebyCircle = false;
    Range_Float var_circle_radius, var_circle_angle;  // degrees
    bool b_abs_radius = false;

    Ref<SceneObject> trans;  // what moves; none: the own object

    void Bind(Binder& binder) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    void DrawPath();
    void DrawEnd();
    float Weight(float factor) const;

    bool b_var_abs_plus = false;
};
