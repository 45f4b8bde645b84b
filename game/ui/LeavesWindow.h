#pragma once

#include "engine/scene/SceneObject.h"
#include "game/ui/TweenPosition.h"

#include <vector>

// For paths whose ends are outside the window on a phone: they must be outside every other window, too.

// Returns the size of everything that the object shows, as a radius around its position in its own units.
float VisibleRadius(const SceneObject& object);
// Returns how far the object has to move on from this local position until nothing of it is visible. Both vectors are
// in units of its parent; the length of the direction doesn't matter.
Vec3 WayOutOfWindow(const SceneObject& object, float radius, Vec3 place, Vec3 direction);

// Added to an object that flies through the window: lengthens the path of its TweenPosition until both ends are outside
// the window. The speed stays the same. The object's other tweeners that last as long as the flight still do.
class LeavesWindow : public Component {
public:
    bool b_start = true, b_end = true;  // the ends that are lengthened

    void OnCreate() override;
    void OnEnable() override { Begin(); }
    void OnFrame() override { Fit(); }  // the window or the scale may change during the flight
    void Bind(Binder& binder) override;

private:
    void Begin();
    void Fit();

    Ref<TweenPosition> m_flight;
    std::vector<Ref<UITweener>> l_tweeners;  // those with the duration of the flight
    Vec3 v3_from, v3_to;                     // on a phone
    float f_duration = 0, f_radius = 0;
};
