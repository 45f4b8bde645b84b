#pragma once

#include "tools/art/picture/Picture.h"
#include "tools/art/world/Sphere.h"

// The projection of the game's camera above a point of the planet, north up. Points are in screen units from the centre
// of the picture, y up.
class GlobeView {
public:
    GlobeView(Place over, float size);

    // Projects a place to the picture. Places behind the horizon are moved to it.
    Vec2 Project(Vec3 place) const;
    // Returns the place at a point of the picture; beyond the horizon, the nearest visible one.
    Vec3 PlaceAt(Vec2 point) const { return Follow(point).place; }
    bool IsHidden(Vec3 place) const { return Dot(place, m_ahead) * -distance < 1; }
    // Applies daylight and haze like the game's shader (assets/shaders/planet.glsl). Transparent beyond the horizon.
    Pixel Shade(Pixel ground, Vec2 point) const;
    // Screen units per degree of the ground, at the centre.
    float UnitsPerDegree() const { return m_scale / (distance - 1) * degrees; }

private:
    static constexpr float distance = 4.4f;  // from the centre of the planet, whose radius is 1

    struct Ray {
        Vec3 direction, place;
        float beside;  // distance between the ray and the planet's centre
    };
    Ray Follow(Vec2 point) const;

    Vec3 m_eye, m_right, m_up, m_ahead, m_sun;
    float m_scale;  // screen units for a tangent of 1
};
