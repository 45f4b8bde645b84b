#pragma once

#include <array>
#include <map>
#include <string>

#include "tools/art/picture/Picture.h"

// Reads single sprites from finished atlases and restores their transparent margin. Used for preview sheets and
// composed pictures.
class AtlasReader {
public:
    // Does nothing if the atlas doesn't exist (yet).
    void Load(const std::string& folder, const std::string& name);

    bool Has(const std::string& sprite) const { return m_sprites.contains(sprite); }
    Picture Get(const std::string& sprite) const;  // empty if not found
    // Draws a sprite over an area of a screen 720 wide, as the game does: the border of a plate keeps its size, and a
    // shadow extends beyond the area.
    void DrawSprite(Picture& screen, const std::string& sprite, const Region& area) const;

private:
    struct Sprite {
        Picture picture;
        std::array<int, 4> pad, border;  // left, bottom, right, top
        int pixelsPerUnit;
    };
    static Picture Stretched(const Sprite& sprite, int width, int height);

    std::map<std::string, Sprite> m_sprites;
};
