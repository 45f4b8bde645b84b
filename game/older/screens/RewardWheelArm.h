#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/draw/Trail.h"

#include <vector>

// A rotating part of the reward wheel: an arm, or the board below its fixed pointer. Its final angle is known in
// advance: it accelerates, rotates freely, and starts to decelerate where the remaining distance allows a smooth stop.
//
//   arm._SetGoal(90);
//   arm._Start(curve, -500, 1, 6);
//   while (!arm._Update(frameTime)) ...
class RewardWheelArm : public Component {
public:
    static constexpr int MIN_TURNS = 4;  // fewer might not be enough to reach the goal

    Ref<SceneObject> l_armBase;  // the rotating object
    float f_goalAngle = 0;       // in degrees
    std::vector<Ref<ParticleSystem>> l_vfx_arm;
    Ref<Trail> trail_arm;
    bool b_useAsBoard = false;
    float m_wheelAngle = 0;
    float m_velocity = 0;  // degrees per second
    Curve curve_gainVelocity;
    float f_gainVelocityTime = 0;
    bool m_b_gainingVelocity = false;
    float m_gainTimer = 0;
    float f_startVelocity = 0;
    bool m_b_dampingVelocity = false;
    Curve curve_decel;  // remaining distance over time
    float m_f_decelCurveStart = 0;
    float m_f_decelTimer = 0;
    float f_decelTime = 0;  // seconds; the next one in turns
    std::vector<float> m_l_orgArmVFXEmission;
    bool b_ended = true;

    void _SetGoal(float angle) { f_goalAngle = b_useAsBoard ? 360 - angle : angle; }
    void _Start(const Curve& speedCurve, float speed, float gainTime, int decelTurns);
    bool _Update(float frameTime);  // returns true when it has stopped
    void ShowAngle(float angle);

    void Bind(Binder& binder) override;

private:
    bool IsCatchable() const;
    void Catch();
    void Emit(bool on);

    float f_freeSince = 0;  // angle at which full speed was reached
};
