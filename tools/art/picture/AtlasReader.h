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
    // A plate stretched to a size: its border keeps its own.
    Picture Stretched(const std::string& sprite, int width, int height) const;

private:
    struct Sprite {
        Picture picture;
        std::array<int, 4> pad, border;  // left, bottom, right, top
    };
    std::map<std::string, Sprite> m_sprites;
};
