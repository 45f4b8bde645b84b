#pragma once

#include "engine/draw/Atlas.h"

#include <string>
#include <vector>

class Binder;

// Numbered sprites, looked up on first use: "theme_US/tile_" stands for tile_01, tile_02 and so on.
class SpriteList {
public:
    const std::vector<const Sprite*>& Get() const;
    void Bind(const char* name, Binder& binder);
    void ReleasePictures() const;  // releases their atlas from graphics memory

private:
    std::string s_path;
    mutable std::vector<const Sprite*> l_sprites;
    mutable bool b_isLookedUp = false;
};

// Pictures of a theme.
struct ThemeEntry {
    std::string s_ID;                        // "US"
    SpriteList l_tile, l_building, l_light;  // by level, from 1
    SpriteList l_silhouette;                 // the buildings in white
    std::string tile_empty, tile_empty2;     // for empty cells; the second one is optional
    std::string spr_star, spr_shadow;        // bonus star; shadow below the board
    SpriteList l_spr_stone;                  // for owners 1 to 4, then without owner
    SpriteList l_spr_bomb, l_spr_indicator_highlight, l_spr_indicator_tag;
    Colour color_gem_trail;

    void Bind(Binder& binder);
};

// Pictures of a character, each list sorted by skin.
struct CharEntry {
    int i_ID = 0;  // 1 is "c1"
    std::vector<std::string> l_basic, l_full, l_circle, l_small;

    void Bind(Binder& binder);
};

// A promotion video.
struct YTEntry {
    std::string s_cID;  // id of the character
    int i_index = 0;
    std::string s_ytID;  // id on the video service

    void Bind(Binder& binder);
};

// Display of a bundle in the shop.
struct IAPBundleEntry {
    std::string ID;
    std::string s_tex_path, s_sprName;
    std::string s_title, s_desc;  // text keys
    std::string s_bg_sprName;
    std::string s_tex_poster_path, s_poster_title_path, s_poster_desc;

    void Bind(Binder& binder);
};
