#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

class Drawable;

// The area in which an object can be touched: a box in its own units. Objects without an enabled collider ignore
// touches. By default the box has the size of the object's widget or panel.
class Collider : public Component {
public:
    Vec2 v2_centre, v2_size;  // size zero: the size of the widget
    float f_margin = 0;       // added on each side, so that small buttons are easy to hit

    Rect Area() const;
    Rect WorldBounds() const;
    // Whether a point is inside the box and not clipped by a panel.
    bool IsHit(Vec3 worldPlace) const;
    // Whether the pictures of the object are still flying or fading in, while the collider waits at their final
    // position. Pictures that grow there count from the start. Always false without pictures.
    bool IsAppearing() const;
    // The drawing depth, see Drawable.
    bool IsInFrontOf(const Collider& other) const;

    bool IsPressable() const { return b_isPressable; }

    static const std::vector<Collider*>& All();  // the enabled ones

    void OnEnable() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    struct Front;
    Front FindFront() const;
    bool HasArrived(Drawable& picture) const;

    friend class TouchListener;  // shared by all listeners of the object
    bool b_isPressable = true;
};
