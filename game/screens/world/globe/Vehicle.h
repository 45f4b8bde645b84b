#pragma once

#include "engine/draw/Drawable.h"

#include <vector>

class PortPoint;

// A ship or plane on its one trip from port to port, along a great circle of the turning globe: it appears,
// travels, fades and is gone. y is up, z ahead.
class Vehicle : public Component {
public:
    Ref<PortPoint> startPoint, endPoint;
    Ref<SceneObject> body;    // what of a plane climbs and descends
    Ref<SceneObject> shadow;  // on the ground, away from the light
    Ref<SceneObject> refPos;  // where it was in the frame before, on the globe: gives the heading
    std::vector<Ref<Drawable>> renders;

    bool airType = false;
    float bodyOffsetY = -0.13f;               // of the body when it touches the ground
    float lift_min = -0.1f, lift_max = 0.2f;  // heights of a plane's way
    float speed_min = 5, speed_max = 10;      // degrees a second

    Vehicle();
    void setCourse(PortPoint& start, PortPoint& end);
    void depart();

    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    void fade(bool fadeIn);
    void lift(bool reversed, double delay);
    void arrive();
    void remove();
    void MoveTo(float part);  // of its way
    void CastShadow();

    MaterialPtr m_opaque;       // none: a sprite's own look, which costs least
    MaterialPtr m_transparent;  // while it fades, by "_Color"

    float _speed = 0;
};
