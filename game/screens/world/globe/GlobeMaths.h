#pragma once

#include "engine/base/Maths.h"

// Places on the globe, which has radius 1. North is up; longitude 0 faces -z, where the camera stands at
// first, and east lies to its right.
namespace GlobeMaths {

constexpr int LAYER = 16;  // only the globe's own camera sees it

inline Vec3 Direction(float longitude, float latitude) {
    const float lon = longitude * Maths::DEGREES, lat = latitude * Maths::DEGREES;
    return {std::sin(lon) * std::cos(lat), std::sin(lat), -std::cos(lon) * std::cos(lat)};
}

// One sunlight for all pictures of the game: from the upper left, a little before what it lights. Right, up
// and ahead as the camera sees them.
inline Vec3 Sun() { return Vec3{-0.55f, 0.6f, -0.58f}.Normalised(); }

// Things on the ground fade before the horizon hides them. Both places are seen from the globe's middle.
inline float Visibility(Vec3 place, Vec3 eye) { return Maths::Clamp01((Maths::Dot(place, eye) - 1.05f) / 0.2f); }

// Clouds, landmarks and whatever else belongs to the view from afar, by the degrees of the view: near a
// country there is none of it.
inline float Distance(float fieldOfView) {
    const float t = Maths::Clamp01((fieldOfView - 20) / 12);
    return t * t * (3 - 2 * t);
}

}  // namespace GlobeMaths
