/*
 * Opens and closes the gallery's sheets together with the drawer, and fills the detail sheet with
 * a copy of the board's building template. The group, the preview and the detail each keep their
 * own open flag. Closing the preview also closes the group, while closing the detail leaves it
 * open.
 */
#include "game/debug/overlay/GalleryPageGroup.h"

#include "engine/data/Binder.h"
#include "game/debug/overlay/Drawer.h"
#include "game/debug/overlay/Sheet.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/ads/promotion/CrossPromotionViewController.h"

namespace {

void SetSprites(TileView& tile, int level) {
    constexpr int FRONT_DEPTH = 20;
    tile.Init();
    tile.SetNight(false);
    const ResourceController* pictures = ResourceController::Instance;
    // Without the pictures or either sprite, the tile keeps the look of its template.
    if (!pictures || !tile.spr_tile || !tile.spr_building) return;
    tile.spr_tile->SetSprite(pictures->GetTileSprite(ThemeController::s_theme, level));
    tile.spr_building->SetSprite(pictures->GetBuildingSprite(ThemeController::s_theme, level));
    tile.UpdateLogicalDepth(FRONT_DEPTH);
}

}  // namespace

void GalleryPageGroup::Open() {
    Drawer::Move(CrossPromotionViewState::HideToShowCP);
    Sheet::Open(go_parent, b_open);
}

void GalleryPageGroup::Close() {
    Drawer::Move(CrossPromotionViewState::HideCP);
    Sheet::Close(go_parent, b_open);
}

void GalleryPageGroup::Preview::Close() {
    Sheet::Close(go_parent, b_open);
    // The preview can be closed without a group, as UI may be null.
    if (UI) UI->Close();
}

void GalleryPageGroup::Detail::Open(GalleryPageGroup* group, int level) {
    Sheet::Open(go_parent, b_open);
    UI = group;
    if (table) {
        // The old tiles must be gone before Reposition, so that it arranges only the new one.
        for (SceneObject* child : table->Object().Children()) child->DestroyNow();
        // Without a view or a template the table stays empty, but the texts and the close button
        // are still set.
        if (TileView* pattern = view ? view->pool_buildings.m_template.Get() : nullptr) {
            SceneObject& tile = pattern->Object().Copy(&table->Object(), false, true);
            tile.SetLayer(table->Object().Layer(), true);  // draw with the screens, not with the board
            if (auto* shown = tile.Get<TileView>()) SetSprites(*shown, level);
        }
        table->Reposition();
    }
    if (lbl_desc) lbl_desc->SetText("Desc " + std::to_string(level));
    if (lbl_name) lbl_name->SetText("Name " + std::to_string(level));
    // The handler keeps a pointer to this Detail, which must therefore stay in place for as long
    // as the button can be pressed.
    Sheet::Wire(btn_close, [this] { Close(); });
}

void GalleryPageGroup::Detail::Close() { Sheet::Close(go_parent, b_open); }

void GalleryPageGroup::Preview::Bind(Binder& binder) {
    FIELD(go_parent);
    FIELD(l_btns);
    FIELD(l_tiles);
    FIELD(btn_close);
}

void GalleryPageGroup::Detail::Bind(Binder& binder) {
    FIELD(go_parent);
    FIELD(view);
    FIELD(table);
    FIELD(lbl_name);
    FIELD(lbl_desc);
    FIELD(btn_close);
}

void GalleryPageGroup::Bind(Binder& binder) {
    FIELD(go_parent);
    FIELD(col_locked);
    FIELD(preview);
    FIELD(detail);
}
