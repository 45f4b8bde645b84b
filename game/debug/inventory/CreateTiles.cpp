/*
 * Fills tiles with sprites picked by the level number at the end of their names. DO builds new
 * tiles by copying the prefab, while d_debug only gives sprites to widgets already in the scene
 * and reports them to SceneChanges. Both first turn the name lists into sprites with
 * SpritePages::Find, then pick one per level.
 */
#include "game/debug/inventory/CreateTiles.h"

#include "engine/data/Binder.h"
#include "engine/widgets/Grid.h"
#include "game/debug/inventory/SceneChanges.h"
#include "game/debug/inventory/SpritePages.h"

REGISTER_COMPONENT(CreateTiles);

namespace {

constexpr int LEVELS = 16;

// The first sprite whose name ends with that number, or null.
const Sprite* SpriteOfLevel(const std::vector<const Sprite*>& sprites, int level) {
    // Pads to two digits: level 1 looks for "01" and level 16 for "16". Without the zero, level 1
    // would also match a name that ends with "11".
    const std::string end = fmt::format("{:02}", level);
    const auto found =
        std::ranges::find_if(sprites, [&end](const Sprite* sprite) { return sprite && sprite->s_name.ends_with(end); });
    return found == sprites.end() ? nullptr : *found;
}

void Show(Sprite2DWidget& widget, const Sprite* sprite) {
    // Must be read before SetSprite, because the change list needs the old name.
    const std::string before = SpritePages::NameOf(widget.GetSprite());
    widget.SetSprite(sprite);
    widget.UseNaturalSize();
    SceneChanges::Add(widget.Object(), "Sprite2DWidget.sprite", before, SpritePages::NameOf(sprite));
}

}  // namespace

void CreateTiles::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_spr_tiles);
    FIELD(l_spr_buildings);
    FIELD(l_spr_lights);
    FIELD(prefab);
    FIELD(l_spr_tile);
    FIELD(l_spr_building);
    binder.Method("DO", this, &CreateTiles::DO);
    binder.Method("d_debug", this, &CreateTiles::d_debug);
}

void CreateTiles::DO() {
    if (!Ensure(prefab, "CreateTiles: there is no template")) return;
    // The order must match TileView::l_wids: index 0 is ground, 1 buildings, 2 lights.
    const std::array parts{SpritePages::Find(l_spr_tiles), SpritePages::Find(l_spr_buildings),
                           SpritePages::Find(l_spr_lights)};
    for (int level = 1; level <= LEVELS; ++level) {
        SceneObject& tile = prefab->Object().Copy(&Object(), false, true);
        const TileView& view = *tile.Get<TileView>();
        for (size_t part = 0; part < parts.size(); ++part) {
            auto* widget = part < view.l_wids.size() && view.l_wids[part]
                               ? view.l_wids[part]->Object().Get<Sprite2DWidget>()
                               : nullptr;
            // A missing picture skips only this part; the rest of the tile is still filled.
            if (!Ensure(widget, "CreateTiles: the template has no picture {}", part)) continue;
            widget->SetSprite(SpriteOfLevel(parts[part], level));
            widget->UseNaturalSize();
        }
        tile.SetName(std::to_string(level));
    }
    if (auto* grid = Object().Get<Grid>()) grid->MarkForReposition();
}

void CreateTiles::d_debug() {
    const std::vector<const Sprite*> tiles = SpritePages::Find(l_spr_tiles),
                                     buildings = SpritePages::Find(l_spr_buildings);
    for (size_t k = 0; k < l_spr_tile.size(); ++k) {
        // The lists count from 0 and levels from 1, so the widget at index 0 gets the sprite
        // ending with "01".
        const int level = static_cast<int>(k) + 1;
        if (l_spr_tile[k]) Show(*l_spr_tile[k], SpriteOfLevel(tiles, level));
        if (k < l_spr_building.size() && l_spr_building[k]) Show(*l_spr_building[k], SpriteOfLevel(buildings, level));
    }
}
