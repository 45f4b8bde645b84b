#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

#include <utility>
#include <vector>

// The parent of all buildings on the world map. The scene file contains their positions for an upright window; where
// the map is enlarged, they keep their position on the land and are enlarged slightly.
class MapPlaces : public Component {
public:
    float f_size = 1;          // scale of the buildings in an upright window
    float f_ownGrowth = 0.5f;  // 0 to 1: how much they are enlarged with the map

    Vec3 PlaceOf(const SceneObject& building) const;  // in units of an upright window, relative to the map's centre

    void OnCreate() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    std::vector<std::pair<Ref<SceneObject>, Vec3>> l_places;
    float f_growth = 0;  // the enlargement at the last layout
};
