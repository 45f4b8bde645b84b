/*
 * Turns an object to a stop at an angle set beforehand. _Start resets the state, then _Update
 * moves it once per frame: it follows the speed curve until IsCatchable allows Catch to replace
 * the motion by a deceleration curve that ends at the goal. Set f_goalAngle before the catch, and
 * use a negative speed, since the deceleration lets the angle fall towards the goal.
 */
#include "game/older/screens/RewardWheelArm.h"

#include "engine/scene/SceneObject.h"
#include "game/older/screens/ScenePart.h"

#include <cmath>

REGISTER_COMPONENT(RewardWheelArm);

void RewardWheelArm::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_armBase, PART);
    FIELD(f_goalAngle);
    FIELD(l_vfx_arm, PART);
    FIELD(trail_arm, PART);
    FIELD(b_useAsBoard);
    FIELD(m_wheelAngle, {.readOnly = true});
    FIELD(m_velocity, {.readOnly = true});
    FIELD(b_ended, {.readOnly = true});
}

void RewardWheelArm::_Start(const Curve& speedCurve, float speed, float gainTime, int decelTurns) {
    // Restores the original rates, so that a new spin doesn't use those of a slower one.
    if (m_l_orgArmVFXEmission.size() != l_vfx_arm.size()) {
        // Must happen before Emit(false) below, which overwrites the rates with 0.
        m_l_orgArmVFXEmission.clear();
        for (const auto& effect : l_vfx_arm) m_l_orgArmVFXEmission.push_back(effect->m_settings.f_rate);
    }
    Emit(false);
    for (const auto& effect : l_vfx_arm) effect->Play(false);
    b_ended = false;
    m_b_gainingVelocity = true;
    m_gainTimer = 0;
    m_b_dampingVelocity = false;
    m_wheelAngle = m_velocity = 0;
    curve_gainVelocity = speedCurve;
    f_startVelocity = speed;
    f_gainVelocityTime = gainTime;
    // Also the number of turns added in Catch. Four are enough for goals of up to 720: 4 * 360 -
    // 360 - 720 still leaves 360 degrees to go.
    f_decelTime = static_cast<float>(std::max(decelTurns, MIN_TURNS));
    Emit(true);
}

bool RewardWheelArm::_Update(float frameTime) {
    // Without elapsed time nothing moves, which also keeps the division by frameTime below valid.
    if (b_ended || frameTime <= 0) return b_ended;
    if (m_b_gainingVelocity) {
        const bool wasFree = m_gainTimer >= f_gainVelocityTime;
        m_gainTimer += frameTime;
        m_velocity = f_startVelocity * curve_gainVelocity.At(m_gainTimer / f_gainVelocityTime);
        m_wheelAngle += m_velocity * frameTime;
        if (m_gainTimer >= f_gainVelocityTime) {
            // Stored once, in the frame that completes the acceleration, and before IsCatchable
            // reads it.
            if (!wasFree) f_freeSince = m_wheelAngle;
            if (IsCatchable()) Catch();
        }
    } else if (m_b_dampingVelocity) {
        m_f_decelTimer += frameTime;
        const float before = m_wheelAngle;
        m_wheelAngle = f_goalAngle + curve_decel.At(m_f_decelTimer) * (m_f_decelCurveStart - f_goalAngle);
        m_velocity = (m_wheelAngle - before) / frameTime;
        if (m_f_decelTimer >= f_decelTime) {
            m_b_dampingVelocity = false;
            m_velocity = 0;
            b_ended = true;
            Emit(false);
        }
    }
    if (l_armBase) l_armBase->SetLocalEuler({0, 0, m_wheelAngle});
    for (size_t i = 0; i < l_vfx_arm.size() && !b_ended; ++i) {
        // At half the starting speed, half the original particles are emitted. Both speeds have
        // the same sign, so the rate stays positive.
        l_vfx_arm[i]->m_settings.f_rate = m_l_orgArmVFXEmission[i] * m_velocity / f_startVelocity;
    }
    return b_ended;
}

// Preferably when the goal is on the opposite side. If there is no such position, after a full turn.
bool RewardWheelArm::IsCatchable() const {
    // A goal of 100 is caught beyond 280. For 180 the difference can't exceed 180, so the full
    // turn decides.
    const float here = std::abs(std::fmod(m_wheelAngle, 360.0f)), goal = std::abs(std::fmod(f_goalAngle, 360.0f));
    return std::abs(here - goal) > 180 || std::abs(m_wheelAngle - f_freeSince) >= 360;
}

void RewardWheelArm::Catch() {
    m_f_decelCurveStart = f_decelTime * 360 + std::fmod(m_wheelAngle, 360.0f);
    // Differs from the old angle by whole turns only, so the picture doesn't jump.
    m_wheelAngle = m_f_decelCurveStart;
    m_f_decelTimer = 0;
    m_b_gainingVelocity = false;
    m_b_dampingVelocity = true;
    // Makes the curve begin at the current speed: at -500 with 2000 degrees left, the slope is
    // -0.25 per second, and -0.25 * 2000 is -500 again.
    const float slope = m_velocity / (m_f_decelCurveStart - f_goalAngle);
    curve_decel = Curve({{0, 1, 0, slope}, {f_decelTime, 0, 0, 0}});
}

void RewardWheelArm::Emit(bool on) {
    for (size_t i = 0; i < l_vfx_arm.size(); ++i) {
        l_vfx_arm[i]->m_settings.f_rate = on ? m_l_orgArmVFXEmission[i] : 0;
    }
    if (trail_arm) trail_arm->b_isEmitting = on;
}

void RewardWheelArm::ShowAngle(float angle) {
    m_wheelAngle = angle;
    if (l_armBase) l_armBase->SetLocalEuler({0, 0, angle});
}
