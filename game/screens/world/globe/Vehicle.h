#pragma once

#include "engine/draw/Drawable.h"

#include <vector>

class PortPoint;

// A ship or plane on a single trip between two ports, along a great circle of the rotating globe: it appears, travels,
// fades out and is destroyed. y is up, z is forward.
class Vehicle : public Component {
public:
    Ref<PortPoint> startPoint, endPoint;
    Ref<SceneObject> body;    // the part of a plane that climbs and descends
    Ref<SceneObject> shadow;  // on the ground, away from the light
    Ref<SceneObject> refPos;  // position on the globe in the previous frame; gives the direction
    std::vector<Ref<Drawable>> renders;

    bool airType = false;
    float bodyOffsetY = -0.13f;               // height of the body on the ground
    float lift_min = -0.1f, lift_max = 0.2f;  // heights during the flight
    float speed_min = 5, speed_max = 10;      // degrees per second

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
    void MoveTo(float part);  // part: 0 to 1
    void CastShadow();

    MaterialPtr m_opaque;       // none: the sprite's default material, which is the cheapest
    MaterialPtr m_transparent;  // used during fades, through "_Color"

    float _speed = 0;
};
