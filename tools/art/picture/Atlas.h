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
// x and y count from the top left. `pad` (the see-through edge that was cut off; negative where a
// shadow falls beyond the sprite's own area) and `border` (of plates that stretch) stand for left,
// bottom, right, top. Around each sprite its edge is
// repeated 4 pixels far. Equal pictures are stored once.
class Atlas {
public:
    using Border = std::array<int, 4>;  // left, bottom, right, top

    explicit Atlas(int pixelsPerUnit) : m_pixelsPerUnit(pixelsPerUnit) {}

    // Cuts the see-through edge off, unless the picture stretches.
    void Add(const std::string& name, const Picture& picture, const Border& border = {});
    // A picture whose shadow lies around the area that it fills on the screen. Corners (counted
    // from the area's edges) make it stretch between them.
    void AddShaded(const std::string& name, const Picture& picture, const Region& area, const Border& corners = {});
    // A second name for a picture that is in already.
    void AddName(const std::string& name, const std::string& existing);

    // Writes FOLDER/NAME.png and FOLDER/NAME.json.
    void Write(const std::string& folder, const std::string& name) const;

private:
    struct Sprite {
        std::string name;
        int picture;
        Border pad, border;
    };

    void Store(const std::string& name, const Picture& trimmed, const Border& pad, const Border& border);
    std::vector<Region> Pack(int width, int height) const;  // empty: no room

    int m_pixelsPerUnit;
    std::vector<Picture> m_pictures;
    std::vector<Sprite> m_sprites;
};
