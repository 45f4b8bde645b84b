/*
 * Finds numbered sprites by a common path and binds the fields of the table records. A SpriteList
 * holds only its path until Get() is called for the first time; from then on it keeps the sprites
 * it found, even after ReleasePictures().
 */
#include "game/model/shell/ResourceTables.h"

#include "engine/data/Binder.h"

const std::vector<const Sprite*>& SpriteList::Get() const {
    // A separate flag is used because the list may stay empty, and the search would otherwise be
    // repeated on each call.
    if (b_isLookedUp) return l_sprites;
    b_isLookedUp = true;
    if (s_path.empty()) return l_sprites;
    // With two sprites found, the next name ends in "03". The search stops at the first gap: if 04
    // is missing, 05 is never found.
    while (const Sprite* sprite = Atlas::FindSprite(fmt::format("{}{:02}", s_path, l_sprites.size() + 1))) {
        l_sprites.push_back(sprite);
    }
    return l_sprites;
}

// Must run before the first Get(), since a path bound later is no longer looked up.
void SpriteList::Bind(const char* name, Binder& binder) { binder.Field(name, s_path); }

void SpriteList::ReleasePictures() const {
    // Doesn't start a lookup, so an unused list loads nothing. The whole atlas is released,
    // including sprites that other lists take from it.
    if (!l_sprites.empty()) l_sprites.front()->m_atlas->Release();
}

void ThemeEntry::Bind(Binder& binder) {
    FIELD(s_ID);
    l_tile.Bind("l_tile", binder);
    l_building.Bind("l_building", binder);
    l_light.Bind("l_light", binder);
    l_silhouette.Bind("l_silhouette", binder);
    FIELD(tile_empty);
    FIELD(tile_empty2);
    FIELD(spr_star);
    FIELD(spr_shadow);
    l_spr_stone.Bind("l_spr_stone", binder);
    l_spr_bomb.Bind("l_spr_bomb", binder);
    l_spr_indicator_highlight.Bind("l_spr_indicator_highlight", binder);
    l_spr_indicator_tag.Bind("l_spr_indicator_tag", binder);
    FIELD(color_gem_trail);
}

void CharEntry::Bind(Binder& binder) {
    FIELD(i_ID);
    FIELD(l_basic);
    FIELD(l_full);
    FIELD(l_circle);
    FIELD(l_small);
}

void YTEntry::Bind(Binder& binder) {
    FIELD(s_cID);
    FIELD(i_index);
    FIELD(s_ytID);
}

void IAPBundleEntry::Bind(Binder& binder) {
    FIELD(ID);
    FIELD(s_tex_path);
    FIELD(s_sprName);
    FIELD(s_title);
    FIELD(s_desc);
    FIELD(s_bg_sprName);
    FIELD(s_tex_poster_path);
    FIELD(s_poster_title_path);
    FIELD(s_poster_desc);
}
