#pragma once

#include <cstdint>

#include "tools/art/kit/Model.h"
#include "tools/art/picture/Picture.h"
#include "tools/art/theme/Country.h"

// Shared functions of the six places: random numbers, noise, and houses in the landscape.

// Random numbers that are the same in every build, unless one call has several of them as arguments: compilers evaluate
// these in different order. Only within braces, the order is fixed.
class Random {
public:
    explicit Random(uint32_t seed) : m_state(seed * 2654435761U + 1) {}
    float Next() {
        m_state = m_state * 1664525U + 1013904223U;
        return float(m_state >> 8) / 16777216.0f;
    }
    float Between(float from, float to) { return from + (to - from) * Next(); }
    // A random position left or right of the centre, with a distance between the two values.
    float EitherSide(float from, float to) { return (Next() < 0.5f ? -1.0f : 1.0f) * Between(from, to); }

private:
    uint32_t m_state;
};

// Smoothstep: rises from 0 to 1 while x goes from `from` to `to`.
float Smoothstep(float from, float to, float x);
Pixel Lerp(Pixel a, Pixel b, float share);
inline Pixel Lerp(unsigned a, unsigned b, float share) { return Lerp(Colour(a), Colour(b), share); }
Paint Lerp(Paint a, Paint b, float share);

// Noise from 0 to 1 with features of size one; FractalNoise adds finer detail.
float Noise(float x, float y);
float FractalNoise(float x, float y);

// Projects a point of the ground like the painted ground: distant objects are small and flat.
struct GroundPoint {
    float x, away;
};
GroundPoint ToGround(float x, float below);

// A building of a board, centred at `foot`. At 45 degrees its front corner faces the viewer.
void AddBuilding(Model& m, const Building& building, Vec3 foot, float size, float degrees = 45);
