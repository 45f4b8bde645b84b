/*
 * Translates between sprites and their names: Find turns names or patterns into sprites in the
 * order of the list, and NameOf gives a name in the form that Find reads.
 */
#pragma once

#include "engine/draw/Atlas.h"

#include <string>
#include <vector>

// Sprites chosen by developers by name: "ATLAS/SPRITE", or "ATLAS/tile_*" for all that start with "tile_".
namespace SpritePages {

inline std::vector<const Sprite*> Find(const std::vector<std::string>& names) {
    std::vector<const Sprite*> sprites;
    for (const std::string& name : names) {
        const size_t slash = name.find('/');
        const bool areSeveral = slash != std::string::npos && name.ends_with('*');
        const Atlas* atlas = areSeveral ? Atlas::Find(name.substr(0, slash)) : nullptr;
        if (!atlas) {
            sprites.push_back(Atlas::FindSprite(name));
            continue;
        }
        const std::string begin = name.substr(slash + 1, name.size() - slash - 2);
        for (const Sprite* sprite : atlas->Sprites()) {
            if (sprite->s_name.starts_with(begin)) sprites.push_back(sprite);
        }
    }
    return sprites;
}

inline std::string NameOf(const Sprite* sprite) { return sprite ? sprite->m_atlas->Name() + "/" + sprite->s_name : ""; }

}  // namespace SpritePages
