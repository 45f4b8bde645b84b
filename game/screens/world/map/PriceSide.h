#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/Collider.h"

#include <vector>

// The buttons of a building's dialog that pay stand at the right of their cards, or at the left where the building
// was touched at the right: a second tap at the same place never pays.
class PriceSide : public Component {
public:
    std::vector<Ref<Collider>> l_prices;
    std::vector<Ref<SceneObject>> l_others;  // make room for them
    Ref<SceneObject> plate, rest;            // what moves, and its place at last
    float f_way = 0;                         // of the others, to the right

    void KeepFrom(const std::vector<Rect>& touched);  // in the world
    bool Covers(const std::vector<Rect>& touched) const;

    void Bind(Binder& binder) override;

private:
    void Place(bool left);

    bool b_left = false;
};
