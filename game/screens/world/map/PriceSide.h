#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/Collider.h"

#include <vector>

// Places the paying buttons of a building's dialog on the right of their cards, or on the left if the building was
// tapped on the right, so that a second tap at the same position never pays.
class PriceSide : public Component {
public:
    std::vector<Ref<Collider>> l_prices;
    std::vector<Ref<SceneObject>> l_others;  // objects that make room for them
    Ref<SceneObject> plate, rest;            // the animated object, and its final position
    float f_shift = 0;                       // distance by which the others move to the right

    void Avoid(const std::vector<Rect>& touched);  // in world space
    bool Covers(const std::vector<Rect>& touched) const;

    void Bind(Binder& binder) override;

private:
    void Place(bool left);

    bool b_isOnLeft = false;
};
