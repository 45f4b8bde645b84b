#pragma once

#include "engine/base/Maths.h"

#include <initializer_list>

// Easing functions for films. Most map progress from 0 to 1 to eased progress.
namespace Motion {

// Smooth at the end, at the beginning. For both, see Maths::SmoothStep.
inline float EaseOut(float way) { return 1 - (1 - way) * (1 - way) * (1 - way); }
inline float EaseIn(float way) { return way * way * way; }
// Overshoots, then returns to 1.
inline float Pop(float way, float beyond = 1.7f) {
    const float left = way - 1;
    return 1 + (beyond + 1) * left * left * left + beyond * left * left;
}
// Falls, then bounces three times.
float Bounce(float way);
// Rises from 0 to 1 in the middle, then falls back to 0.
inline float Arc(float way) { return 4 * way * (1 - way); }
// Rises to 1, stays, and returns to 0. `share`: the fraction of the time for each end.
inline float Plateau(float way, float share = 0.2f) {
    return Maths::SmoothStep(Maths::Clamp01(std::min(way, 1 - way) / share));
}
// Distance covered at a given second. The speed changes linearly between the {second, speed} points.
float Travelled(std::initializer_list<Vec2> speeds, double second);
// Returns a pseudo-random value between 0 and 1 that is always the same for a number.
float RandomFor(int number);

}  // namespace Motion
