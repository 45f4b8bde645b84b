#pragma once

#include "engine/base/Maths.h"

// Positions on the globe, which has radius 1. North is up; longitude 0 faces -z, where the camera starts, with east on
// its right.
namespace GlobeMaths {

constexpr int LAYER = 16;  // rendered only by the globe's camera

inline Vec3 Direction(float longitude, float latitude) {
    const float lon = longitude * Maths::RADIANS_PER_DEGREE, lat = latitude * Maths::RADIANS_PER_DEGREE;
    return {std::sin(lon) * std::cos(lat), std::sin(lat), -std::cos(lon) * std::cos(lat)};
}

// The direction of sunlight in all pictures of the game: from the upper left, slightly from the front. Right, up and
// forward as the camera sees them.
inline Vec3 SunDirection() { return Vec3{-0.55f, 0.6f, -0.58f}.Normalised(); }

// Objects on the ground fade out near the horizon. Both positions are relative to the globe's centre.
inline float Visibility(Vec3 place, Vec3 eye) { return Maths::Clamp01((Maths::Dot(place, eye) - 1.05f) / 0.2f); }

// Opacity of clouds, landmarks and other objects that are only shown on the whole globe, depending on the field of view
// in degrees.
inline float DistantViewOpacity(float fieldOfView) {
    return Maths::SmoothStep(Maths::Clamp01((fieldOfView - 20) / 12));
}

}  // namespace GlobeMaths
