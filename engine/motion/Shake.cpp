/*
 * Builds a tween that swings an object's local rotation around the one it had at the start. The
 * tween first calls the sampler with starts set, which records that rotation and draws a seed.
 * Each later call turns the factor into a position among the swings and blends the two turning
 * points around it.
 */
#include "engine/base/Random.h"
#include "engine/motion/Timeline.h"
#include "engine/scene/SceneObject.h"

namespace {

// Shakes from side to side. Each turning point depends only on the seed and its index, so a shake can play backwards
// and loop like any other tween.
struct Shake {
    Ref<SceneObject> m_object;
    Vec3 v3_strength;
    int i_swings = 2;
    float f_wildness = 0;  // 0: regular, 1: fully random
    bool b_fadesOut = true;
    int i_seed = 0;
    Quat q_start;

    Vec3 TurningPoint(int number) const {
        // The first and last points are zero, so the shake begins and ends at the start rotation.
        if (number <= 0 || number >= i_swings) return {};
        Random dice(i_seed + number * 7919);
        const auto amount = [&] { return dice.Float(1 - f_wildness, 1); };
        const Vec3 amounts{amount(), amount(), amount()};
        const float fade = b_fadesOut ? 1 - static_cast<float>(number) / static_cast<float>(i_swings) : 1;
        // Sides alternate: with 4 fading swings and no wildness, the points are 0.75, -0.5 and
        // 0.25 of the strength.
        return v3_strength * amounts * (number % 2 ? fade : -fade);
    }

    void operator()(float factor, bool starts) {
        if (!m_object) return;
        if (starts) {
            q_start = m_object->LocalRotation();
            i_seed = Random::Effects().Int(0, 1 << 20);
            return;
        }
        const float place = Maths::Clamp01(factor) * static_cast<float>(i_swings);
        const int number = static_cast<int>(place);
        const float part = place - static_cast<float>(number);
        const float eased = Maths::SmoothStep(part);  // slows down at the turning points
        const Vec3 swing = Maths::LerpUnclamped(TurningPoint(number), TurningPoint(number + 1), eased);
        m_object->SetLocalRotation(q_start * Quat::FromEuler(swing));
    }
};

}  // namespace

Tween Tween::ShakeRotation(SceneObject& object, double seconds, Vec3 strength, int vibrato, float randomness,
                           bool fadeOut) {
    Shake shake;
    shake.m_object = &object;
    shake.v3_strength = strength;
    // A single swing would lie between two zero points and not move at all, hence at least 2.
    shake.i_swings = std::clamp(Maths::RoundToInt(vibrato * seconds), 2, 1000);
    shake.f_wildness = Maths::Clamp01(randomness / 180);
    shake.b_fadesOut = fadeOut;
    Tween tween = Make(seconds, shake);
    // Linear, because each swing is already eased by itself.
    return tween.SetTarget(&object).SetEase(Ease::Linear);
}
