#pragma once

#include "engine/widgets/Pictures.h"
#include "game/board/TileView.h"

#include <string>
#include <vector>

// Shows the sixteen levels of a country with ground, building and lights, based on the numbers at the end of the
// sprites' names.
class CreateTiles : public Component {
public:
    std::vector<std::string> l_spr_tiles, l_spr_buildings, l_spr_lights;  // names of sprites: see SpritePages
    Ref<TileView> prefab;
    std::vector<Ref<Sprite2DWidget>> l_spr_tile, l_spr_building;  // widgets placed by hand, by level

    void DO();       // adds sixteen copies of the prefab
    void d_debug();  // assigns the sprites to the widgets placed by hand

    void Bind(Binder& binder) override;
};
