#pragma once

#include "engine/base/Maths.h"

#include <initializer_list>

// How things move in films: each turns a way from 0 to 1 into another one, or into a place.
namespace Motion {

// Slow at both ends, at the end, at the beginning.
inline float Soft(float way) { return way * way * (3 - 2 * way); }
inline float Out(float way) { return 1 - (1 - way) * (1 - way) * (1 - way); }
inline float In(float way) { return way * way * way; }
// Beyond its end and back: things that pop up.
inline float Pop(float way, float beyond = 1.7f) {
    const float left = way - 1;
    return 1 + (beyond + 1) * left * left * left + beyond * left * left;
}
// Falls, and bounces three times.
float Bounce(float way);
// 0, up to 1 in the middle, 0.
inline float Arc(float way) { return 4 * way * (1 - way); }
// In, there, out: each end takes this share of the way.
inline float Visit(float way, float share = 0.2f) { return Soft(Maths::Clamp01(std::min(way, 1 - way) / share)); }
// How far one has come at a second, with speeds that change evenly from one {second, speed} to the next.
float Travelled(std::initializer_list<Vec2> speeds, double second);
// The same number between 0 and 1 each time.
float Chance(int number);

}  // namespace Motion
