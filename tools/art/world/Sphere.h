#pragma once

#include <functional>
#include <vector>

#include "tools/art/kit/Geometry.h"

// Places on a globe of radius 1, with the same axes as in the game: y points north, longitude 0 is at -z, east of it is
// x. Angles are in degrees.

struct Place {
    float lon = 0, lat = 0;
};

constexpr float degrees = tau / 360;

Vec3 Direction(Place place);
Place PlaceOf(Vec3 direction);
float Angle(Vec3 a, Vec3 b);

// A local coordinate system: degrees to the east and north of a place.
struct TangentPlane {
    explicit TangentPlane(Vec3 middle);
    Vec2 ToLocal(Vec3 place) const { return {Dot(place, m_east) / degrees, Dot(place, m_north) / degrees}; }

    Vec3 m_middle, m_east, m_north;
};

// The toy planet is distorted to enlarge Europe. These convert between places on the real earth and on this planet.
Vec3 ToPlanet(Vec3 earth);
Vec3 ToEarth(Vec3 planet);

// Smooth noise, and a random value for whole numbers; both from 0 to 1.
float Noise(Vec3 place, int octaves);
float RandomAt(int x, int y, int z = 0);

// A grid of values over the whole globe, interpolated smoothly and without a seam.
class Field {
public:
    Field(int width, int height) : m_width(width), m_height(height), m_values(size_t(width) * height) {}

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    float& At(int x, int y) { return m_values[size_t(y) * m_width + x]; }
    Vec3 DirectionOf(int x, int y) const;
    float operator()(Vec3 direction) const;

private:
    int m_width, m_height;
    std::vector<float> m_values;
};

// Calls `work` for each row, distributed over all cores.
void ParallelForRows(int height, const std::function<void(int y)>& work);

inline float Clamp01(float v) { return v < 0 ? 0 : v > 1 ? 1 : v; }
// Smoothstep: 0 below `from`, 1 above `to`.
inline float Smoothstep(float from, float to, float v) {
    const float t = Clamp01((v - from) / (to - from));
    return t * t * (3 - 2 * t);
}
