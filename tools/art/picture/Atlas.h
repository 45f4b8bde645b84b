#pragma once

#include <array>
#include <string>
#include <vector>

#include "tools/art/picture/Picture.h"

// Packs pictures into one PNG and writes the table of its sprites beside it:
//
//   {"pixelsPerUnit":100,
//   "sprites":{"NAME":{"x":4,"y":4,"w":96,"h":64,"pad":[0,0,0,0],"border":[..]}}}
//
// x and y are measured from the top left. `pad` and `border` contain left, bottom, right and top. `pad` is the width of
// the transparent margin that was cut off; negative if a shadow extends beyond the sprite's area. `border` belongs to
// plates that stretch. The edge pixels of each sprite are repeated 4 pixels outwards. Identical pictures are stored
// once.
class Atlas {
public:
    using Border = std::array<int, 4>;  // left, bottom, right, top

    explicit Atlas(int pixelsPerUnit) : m_pixelsPerUnit(pixelsPerUnit) {}

    // Cuts off the transparent margin, unless the picture stretches.
    void Add(const std::string& name, const Picture& picture, const Border& border = {});
    // A picture with a shadow outside of its area on the screen. With corners (measured from the area's edges), the
    // part between them stretches.
    void AddShaded(const std::string& name, const Picture& picture, const Region& area, const Border& corners = {});
    // Adds another name for an existing picture.
    void AddAlias(const std::string& name, const std::string& existing);

    // Writes FOLDER/NAME.png and FOLDER/NAME.json.
    void Write(const std::string& folder, const std::string& name) const;

private:
    struct Sprite {
        std::string name;
        int picture;
        Border pad, border;
    };

    void Store(const std::string& name, const Picture& trimmed, const Border& pad, const Border& border);
    std::vector<Region> Pack(int width, int height) const;  // returns an empty list if there isn't enough space

    int m_pixelsPerUnit;
    std::vector<Picture> m_pictures;
    std::vector<Sprite> m_sprites;
};
