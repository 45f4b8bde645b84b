#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

// Where an object can be touched: a box in its own units. Without one, or with it switched off, a
// thing is deaf. The box is the widget's or panel's on the same object unless a size is given.
class Collider : public Component {
public:
    Vec2 v2_centre, v2_size;  // size zero: as large as the widget
    float f_margin = 0;       // more on each side: small things for large fingers

    Rect Area() const;
    Rect WorldBounds() const;
    // Inside the box and inside what its panels show.
    bool IsHit(Vec3 worldPlace) const;
    // How far in front it is drawn, see Drawable.
    bool IsInFrontOf(const Collider& other) const;

    bool IsPressable() const { return b_isPressable; }

    static const std::vector<Collider*>& All();  // those that are on

    void OnEnable() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    struct Front;
    Front FindFront() const;

    friend class TouchListener;  // all those of the object share this
    bool b_isPressable = true;
};
