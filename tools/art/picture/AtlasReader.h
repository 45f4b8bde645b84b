#pragma once

#include <array>
#include <map>
#include <string>

#include "tools/art/picture/Picture.h"

// Takes single sprites out of finished atlases, with the see-through edge that was cut off.
// For sheets and for pictures that are put together from others.
class AtlasReader {
public:
    // Does nothing if there is no such atlas (yet).
    void Load(const std::string& folder, const std::string& name);

    bool Has(const std::string& sprite) const { return m_sprites.contains(sprite); }
    Picture Get(const std::string& sprite) const;  // empty if there is none
    // Lays a sprite over an area of a screen 720 wide, as the game does: a plate keeps its border,
    // a shadow falls beyond the area.
    void Place(Picture& screen, const std::string& sprite, const Region& area) const;

private:
    struct Sprite {
        Picture picture;
        std::array<int, 4> pad, border;  // left, bottom, right, top
        int pixelsPerUnit;
    };
    static Picture Stretched(const Sprite& sprite, int width, int height);

    std::map<std::string, Sprite> m_sprites;
};
