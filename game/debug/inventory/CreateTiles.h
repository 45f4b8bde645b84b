#pragma once

#include "engine/widgets/Pictures.h"
#include "game/board/TileView.h"

#include <string>
#include <vector>

// Lays out the sixteen levels of a country: cell, building and light of each, from the numbers at the end of the
// sprites' names.
class CreateTiles : public Component {
public:
    std::vector<std::string> l_spr_tiles, l_spr_buildings, l_spr_lights;  // see SpritePages
    Ref<TileView> prefab;
    std::vector<Ref<Sprite2DWidget>> l_spr_tile, l_spr_building;  // a layout made by hand, by level

    void DO();       // sixteen more copies of the template below this object
    void d_debug();  // fills the layout

    void Bind(Binder& binder) override;
};
