#pragma once

#include "engine/draw/Atlas.h"

#include <string>
#include <vector>

class Binder;

// Sprites with numbers, found when first asked for: "theme_US/tile_" means tile_01, tile_02 and so on.
class SpriteList {
public:
    const std::vector<const Sprite*>& Get() const;
    void Bind(const char* name, Binder& binder);
    void ReleasePictures() const;  // their atlas leaves the graphics memory

private:
    std::string s_path;
    mutable std::vector<const Sprite*> l_sprites;
    mutable bool b_isFound = false;
};

// One theme's pictures.
struct ThemeEntry {
    std::string s_ID;                        // "US"
    SpriteList l_tile, l_building, l_light;  // by level, from 1
    std::string tile_empty, tile_empty2;     // of an empty cell; the second one may be missing
    std::string spr_star, spr_shadow;        // the bonus star; what the board stands on
    SpriteList l_spr_stone;                  // owners 1 to 4, then nobody's
    SpriteList l_spr_bomb, l_spr_indicator_highlight, l_spr_indicator_tag;
    Colour color_gem_trail;

    void Bind(Binder& binder);
};

// One character's pictures, each list by skin.
struct CharEntry {
    int i_ID = 0;  // 1 is "c1"
    std::vector<std::string> l_basic, l_full, l_circle, l_small;

    void Bind(Binder& binder);
};

// A promotion video.
struct YTEntry {
    std::string s_cID;  // the character's
    int i_index = 0;
    std::string s_ytID;  // on the video service

    void Bind(Binder& binder);
};

// How a bundle of the shop is shown.
struct IAPBundleEntry {
    std::string ID;
    std::string s_tex_path, s_sprName;
    std::string s_title, s_desc;  // keys of texts
    std::string s_bg_sprName;
    std::string s_tex_poster_path, s_poster_title_path, s_poster_desc;

    void Bind(Binder& binder);
};
