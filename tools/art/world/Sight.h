#pragma once

#include "tools/art/picture/Picture.h"
#include "tools/art/world/Sphere.h"

// What the game's camera sees when it stands over a place, north up. Points are units of the screen from the
// picture's middle, y upwards.
class Sight {
public:
    Sight(Place over, float size);

    // Where a place is seen; one behind the horizon lies on it.
    Vec2 Find(Vec3 place) const;
    // What is seen there. Beyond the horizon: the nearest place of it.
    Vec3 PlaceAt(Vec2 point) const { return Follow(point).place; }
    bool IsHidden(Vec3 place) const { return Dot(place, m_ahead) * -distance < 1; }
    // Daylight and haze, as the game's shader of the planet has them (assets/shaders/planet.glsl). Clear beyond
    // the horizon.
    Pixel Lit(Pixel ground, Vec2 point) const;
    // How many units a degree of the ground takes in the middle.
    float UnitsPerDegree() const { return m_scale / (distance - 1) * degrees; }

private:
    static constexpr float distance = 4.4f;  // from the middle of the planet

    struct Ray {
        Vec3 direction, place;
        float beside;  // how far from the planet's middle it passes
    };
    Ray Follow(Vec2 point) const;

    Vec3 m_eye, m_right, m_up, m_ahead, m_sun;
    float m_scale;  // units a tangent of 1 takes
};
