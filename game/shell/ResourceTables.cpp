/*
 * Binds the rows of the resource tables to their field names and finds numbered sprites on demand.
 * A sprite list stores just a path; its pictures are looked up at the first Get and kept for later
 * calls.
 */
#include "game/shell/ResourceTables.h"

#include "engine/data/Binder.h"

const std::vector<const Sprite*>& SpriteList::Get() const {
    if (b_isFound) return l_sprites;
    // Set before the search, so a path without pictures isn't searched again either.
    b_isFound = true;
    if (s_path.empty()) return l_sprites;
    // Numbers start at 01 and have at least two digits: the path "tile_" tries "tile_01", then
    // "tile_02". The first gap ends the list, so without "tile_03" a "tile_04" is not reached.
    while (const Sprite* sprite = Atlas::FindSprite(fmt::format("{}{:02}", s_path, l_sprites.size() + 1))) {
        l_sprites.push_back(sprite);
    }
    return l_sprites;
}

void SpriteList::Bind(const char* name, Binder& binder) { binder.Field(name, s_path); }

void SpriteList::ReleasePictures() const {
    // Goes through the first sprite's atlas alone, so the sprites of one list are expected to
    // share it. A list that was never looked up releases nothing.
    if (!l_sprites.empty()) l_sprites.front()->m_atlas->Release();
}

void ThemeEntry::Bind(Binder& binder) {
    binder.Field("s_ID", s_ID);
    l_tile.Bind("l_tile", binder);
    l_building.Bind("l_building", binder);
    l_light.Bind("l_light", binder);
    binder.Field("tile_empty", tile_empty);
    binder.Field("tile_empty2", tile_empty2);
    binder.Field("spr_star", spr_star);
    binder.Field("spr_shadow", spr_shadow);
    l_spr_stone.Bind("l_spr_stone", binder);
    l_spr_bomb.Bind("l_spr_bomb", binder);
    l_spr_indicator_highlight.Bind("l_spr_indicator_highlight", binder);
    l_spr_indicator_tag.Bind("l_spr_indicator_tag", binder);
    binder.Field("color_gem_trail", color_gem_trail);
}

void CharEntry::Bind(Binder& binder) {
    binder.Field("i_ID", i_ID);
    binder.Field("l_basic", l_basic);
    binder.Field("l_full", l_full);
    binder.Field("l_circle", l_circle);
    binder.Field("l_small", l_small);
}

void YTEntry::Bind(Binder& binder) {
    binder.Field("s_cID", s_cID);
    binder.Field("i_index", i_index);
    binder.Field("s_ytID", s_ytID);
}

void IAPBundleEntry::Bind(Binder& binder) {
    binder.Field("ID", ID);
    binder.Field("s_tex_path", s_tex_path);
    binder.Field("s_sprName", s_sprName);
    binder.Field("s_title", s_title);
    binder.Field("s_desc", s_desc);
    binder.Field("s_bg_sprName", s_bg_sprName);
    binder.Field("s_tex_poster_path", s_tex_poster_path);
    binder.Field("s_poster_title_path", s_poster_title_path);
    binder.Field("s_poster_desc", s_poster_desc);
}
