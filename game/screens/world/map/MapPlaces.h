#pragma once

#include "engine/scene/Component.h"

#include <utility>
#include <vector>

// The parent of all buildings of the world map. Its scene names their places in an upright window; where the map is
// shown larger, they stay on the same spot of the land and grow a little themselves.
class MapPlaces : public Component {
public:
    float f_size = 1;          // of the buildings in an upright window
    float f_ownGrowth = 0.5f;  // 0 to 1: they take part in the map's growth

    Vec3 PlaceOf(const SceneObject& building) const;  // in units of an upright window, from the map's middle

    void OnCreate() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    std::vector<std::pair<Ref<SceneObject>, Vec3>> l_places;
    float f_growth = 0;  // for which they were placed
};
