#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/draw/Trail.h"

#include <vector>

// A part of the reward wheel that turns: an arm, or the board under its fixed pointer. It knows where it will
// stop before it starts: it swings up, runs freely, and is caught where the way left lets it slow down evenly.
//
//   arm._SetGoal(90);
//   arm._Start(curve, -500, 1, 6);
//   while (!arm._Update(frameTime)) ...
class RewardWheelArm : public Component {
public:
    static constexpr int LEAST_TURNS = 4;  // fewer may be less than the way to the goal

    Ref<SceneObject> l_armBase;  // what is turned
    float f_goalAngle = 0;       // degrees
    std::vector<Ref<ParticleSystem>> l_vfx_arm;
    Ref<Trail> trail_arm;
    bool b_useAsBoard = false;
    float m_wheelAngle = 0;
    float m_velocity = 0;  // degrees a second
    Curve curve_gainVelocity;
    float f_gainVelocityTime = 0;
    bool m_b_gainingVelocity = false;
    float m_gainTimer = 0;
    float f_startVelocity = 0;
    bool m_b_dampingVelocity = false;
    Curve curve_decel;  // what is left of the way, by seconds
    float m_f_decelCurveStart = 0;
    float m_f_decelTimer = 0;
    float f_decelTime = 0;  // seconds, and turns
    std::vector<float> m_l_orgArmVFXEmission;
    bool b_ended = true;

    void _SetGoal(float angle) { f_goalAngle = b_useAsBoard ? 360 - angle : angle; }
    void _Start(const Curve& speedCurve, float speed, float gainTime, int decelTurns);
    bool _Update(float frameTime);  // true: it stands
    void ShowAngle(float angle);

    void Bind(Binder& binder) override;

private:
    bool IsCatchable() const;
    void Catch();
    void Emit(bool on);

    float f_freeSince = 0;  // where it had its full speed
};
