/*
 * Moves the disc of the wheel through three phases: speeding up, turning freely and landing on the
 * goal angle. _Start stores the parameters and enters the first phase; _Update then runs one phase
 * per frame and applies the angle to the scene object. Each phase clears its own flag and sets the
 * next one, and the last sets b_finished, so at most one phase flag is set at a time.
 */
#include "game/screens/economy/wheel/WheelBoardController.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(WheelBoardController);

void WheelBoardController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(trans_parent);
    FIELD(f_minTangentNormalized_loseVelocity_curve);
    FIELD(f_goalAngle, {.readOnly = true});
    FIELD(f_angle, {.readOnly = true});
    FIELD(f_velocity, {.readOnly = true});
    FIELD(b_finished, {.readOnly = true});
}

void WheelBoardController::_Start(float goalAngle, const Curve& gainVelocity, float gainTime, float gainFinalVelocity,
                                  float loseVelocityFlat, float loseFinalVelocityFlat, int loseTime) {
    f_goalAngle = goalAngle;
    curve_gainVelocity = gainVelocity;
    f_gainVelocityInterval = gainTime;
    f_gainFinalVelocity = gainFinalVelocity;
    f_loseVelocity_flat = loseVelocityFlat;
    f_loseFinalVelocity_flat = loseFinalVelocityFlat;
    f_loseVelocityInterval_curve = loseTime;
    curve_loseVelocity_curve.l_keys.resize(2);  // allocated now, to avoid allocations while the wheel turns
    b_gainVelocity = true;
    b_loseVelocity_flat = b_loseVelocity_curve = b_finished = false;
    f_gainVelocityTimer = f_loseVelocityTimer_curve = f_angle = f_velocity = 0;
}

void WheelBoardController::_Update(float frameTime) {
    // Land divides by the frame time, so a frame without duration must not get there.
    if (frameTime <= 0) return;
    if (b_gainVelocity)
        Accelerate(frameTime);
    else if (b_loseVelocity_flat)
        Turn(frameTime);
    else if (b_loseVelocity_curve)
        Land(frameTime);
    Show();
}

void WheelBoardController::Reset() {
    b_gainVelocity = b_loseVelocity_flat = b_loseVelocity_curve = b_finished = false;
    f_angle = f_velocity = 0;
    Show();
}

void WheelBoardController::Show() const {
    if (trans_parent) trans_parent->SetLocalEuler({0, 0, f_angle});
}

// --- phases

void WheelBoardController::Accelerate(float frameTime) {
    f_gainVelocityTimer += frameTime;
    // With an interval of 2 s, the curve is read at 0.25 after 0.5 s. If it gives 0.3 there and
    // the final velocity is -400, the disc turns at -120 degrees per second.
    f_velocity = curve_gainVelocity.At(AccelerationProgress()) * f_gainFinalVelocity;
    f_angle += f_velocity * frameTime;
    if (f_gainVelocityTimer < f_gainVelocityInterval) return;
    b_gainVelocity = false;
    b_loseVelocity_flat = true;
}

// Turns freely until the remaining distance allows a smooth landing.
void WheelBoardController::Turn(float frameTime) {
    if (std::abs(f_velocity) > std::abs(f_loseFinalVelocity_flat)) {
        // The deceleration has the same sign as the velocity: -400 with -50 over 0.1 s becomes
        // -395.
        f_velocity -= f_loseVelocity_flat * frameTime;
        // At -210 with a deceleration of -3000, a frame of 0.2 s gives +390. That is fast enough
        // for the second test, so only the sign reveals that the disc has been braked too far.
        const bool isSlow = f_velocity * f_loseFinalVelocity_flat <= 0 ||  // a long frame can brake past zero
                            std::abs(f_velocity) < std::abs(f_loseFinalVelocity_flat);
        if (isSlow) f_velocity = f_loseFinalVelocity_flat;
    }
    f_angle += f_velocity * frameTime;

    const auto seconds = static_cast<float>(f_loseVelocityInterval_curve);
    // Differs from the current angle by whole turns only, so the picture doesn't jump. For 5 s,
    // -800 becomes 1800 - 80 = 1720. From 2 s up, the result exceeds every goal between 0 and 360,
    // which leaves a way to travel in the negative direction.
    const float start = 360 * seconds + std::fmod(f_angle, 360.0f);
    const float slope = f_velocity / (start - f_goalAngle);
    // With 5 s the limit is -0.69. At -1150 degrees per second and a goal of 100, the start has to
    // be above about 1767, so the disc keeps turning until it is within 33 degrees after a full
    // turn.
    if (slope <= f_minTangentNormalized_loseVelocity_curve / seconds) return;
    b_loseVelocity_flat = false;
    b_loseVelocity_curve = true;
    f_loseVelocityStartAngle_curve = f_angle = start;
    // The curve falls from 1 to 0, the share of the way that is left. Its first slope is the
    // velocity divided by that way, so the landing begins at the speed of the free turn.
    curve_loseVelocity_curve.l_keys[0] = {0, 1, slope, slope};
    curve_loseVelocity_curve.l_keys[1] = {seconds, 0, 0, 0};
}

void WheelBoardController::Land(float frameTime) {
    f_loseVelocityTimer_curve += frameTime;
    const float part = curve_loseVelocity_curve.At(f_loseVelocityTimer_curve);
    const float angle = f_goalAngle + part * (f_loseVelocityStartAngle_curve - f_goalAngle);
    // Needs the angle of the previous frame, so it comes before the assignment. The pointer uses
    // this velocity to notice when the disc rolls back.
    f_velocity = (angle - f_angle) / frameTime;
    f_angle = angle;
    if (f_loseVelocityTimer_curve < static_cast<float>(f_loseVelocityInterval_curve)) return;
    b_loseVelocity_curve = false;
    b_finished = true;
}
