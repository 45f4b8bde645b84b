#pragma once

#include "engine/base/Curve.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

// The disc of a prize wheel. It accelerates, turns freely for a while and stops exactly at the predetermined angle,
// whatever the frame rate. Angles are in degrees, counter-clockwise; speeds are negative.
class WheelBoardController : public Component {
public:
    float f_goalAngle = 0;  // 0 to 360
    Ref<SceneObject> trans_parent;

    Curve curve_gainVelocity;  // fraction of the final speed over fraction of the time
    float f_gainVelocityInterval = 0, f_gainFinalVelocity = 0;
    bool b_gainVelocity = false;

    bool b_loseVelocity_flat = false;
    float f_loseVelocity_flat = 0;       // deceleration in degrees per second squared
    float f_loseFinalVelocity_flat = 0;  // minimum speed before the landing

    float f_minTangentNormalized_loseVelocity_curve = -3.45f;  // a steeper landing curve would overshoot the goal
    Curve curve_loseVelocity_curve;
    int f_loseVelocityInterval_curve = 0;  // landing time in whole seconds, for a whole number of turns
    float f_loseVelocityStartAngle_curve = 0;
    bool b_loseVelocity_curve = false;

    float f_angle = 0, f_velocity = 0;
    bool b_finished = false;

    void _Start(float goalAngle, const Curve& gainVelocity, float gainTime, float gainFinalVelocity,
                float loseVelocityFlat, float loseFinalVelocityFlat, int loseTime);
    void _Update(float frameTime);
    void Reset();  // as before the first turn
    float AccelerationProgress() const { return f_gainVelocityTimer / f_gainVelocityInterval; }

    void Bind(Binder& binder) override;

private:
    void Accelerate(float frameTime);
    void Turn(float frameTime);
    void Land(float frameTime);
    void Show() const;

    float f_gainVelocityTimer = 0, f_loseVelocityTimer_curve = 0;
};
