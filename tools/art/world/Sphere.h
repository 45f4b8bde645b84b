#pragma once

#include <functional>
#include <vector>

#include "tools/art/kit/Geometry.h"

// Places on a globe of radius 1, as the game has them: north is up (y), longitude 0 faces -z, east of it
// lies x. Angles are in degrees.

struct Place {
    float lon = 0, lat = 0;
};

constexpr float degrees = tau / 360;

Vec3 Direction(Place place);
Place PlaceOf(Vec3 direction);
float Angle(Vec3 a, Vec3 b);

// Degrees to the east and north of a place, for what is drawn around it.
struct Neighbourhood {
    explicit Neighbourhood(Vec3 middle);
    Vec2 Find(Vec3 place) const { return {Dot(place, m_east) / degrees, Dot(place, m_north) / degrees}; }

    Vec3 m_middle, m_east, m_north;
};

// A toy planet shows large what matters: Europe lies under a lens. Places on earth and on the planet.
Vec3 ToPlanet(Vec3 earth);
Vec3 ToEarth(Vec3 planet);

// Smooth chance: 0 to 1 over space, and for whole numbers.
float Noise(Vec3 place, int octaves);
float Chance(int x, int y, int z = 0);

// Numbers over the whole globe, smooth between the points of their grid and without a seam.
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

// Calls `work` for each row, on all cores.
void ForRows(int height, const std::function<void(int y)>& work);

inline float Clamped(float v) { return v < 0 ? 0 : v > 1 ? 1 : v; }
// 0 below `from`, 1 above `to`, soft between.
inline float Step(float from, float to, float v) {
    const float t = Clamped((v - from) / (to - from));
    return t * t * (3 - 2 * t);
}
