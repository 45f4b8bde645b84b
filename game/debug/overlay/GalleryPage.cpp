/*
 * Derives the centred building from the scroll position on each Update and adjusts the description
 * and the arrow buttons to it. Closing also hides the drawer.
 */
#include "game/debug/overlay/GalleryPage.h"

#include "engine/data/Binder.h"
#include "game/debug/overlay/Drawer.h"
#include "game/debug/overlay/Sheet.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/themes/ThemeController.h"

void GalleryPage::Close() {
    Drawer::Move(CrossPromotionViewState::HideCP);
    Sheet::Close(go_parent, b_open);
}

void GalleryPage::Update() {
    if (!panel || !grid) return;
    const int last = GameSettings::Instance().i_levels - 1;
    // Rounds to the nearest cell: an offset of 310 with cells of 200 gives 2. The outer limit of 0
    // also applies when there are no levels.
    const int index = std::max(std::min(int(panel->ClipOffset().x / grid->f_cellWidth + 0.5f), last), 0);
    const int reached = PlayerData::Instance().GetCurrentHighestLevel(ThemeController::s_theme);
    // The index counts from 0 but is shown from 1. The level just reached isn't locked.
    if (lbl_desc) lbl_desc->SetText(reached < index ? "LOCKED CONTENT" : "Desc " + std::to_string(index + 1));
    if (btn_left) btn_left->Object().SetActive(index > 0);
    if (btn_right) btn_right->Object().SetActive(index < last);
}

void GalleryPage::Bind(Binder& binder) {
    FIELD(go_parent);
    FIELD(grid);
    FIELD(view);
    FIELD(panel);
    FIELD(dragger);
    FIELD(lbl_desc);
    FIELD(btn_left);
    FIELD(btn_right);
    FIELD(col_locked);
    FIELD(btn_close);
}
