#pragma once

#include "engine/draw/Texture.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Atlas;

// Four widths, in the order that the files have.
struct Sides {
    float f_left = 0, f_bottom = 0, f_right = 0, f_top = 0;
    bool operator==(const Sides&) const = default;
    Vec2 Sum() const { return {f_left + f_right, f_bottom + f_top}; }
};

// A named part of an atlas. Lives as long as the program: plain pointers to it stay good.
struct Sprite {
    std::string s_name;
    Atlas* m_atlas = nullptr;
    float x = 0, y = 0, w = 0, h = 0;  // pixels in the atlas, from its top left
    Sides m_pad;                       // transparent edge that was cut away; negative: a shadow
                                       // that falls beyond the sprite's area
    Sides m_border;                    // what slicing keeps unstretched

    Vec2 Size() const { return Vec2{w, h} + m_pad.Sum(); }  // pixels, with what was cut away
    Vec2 WorldSize() const;                                 // by the atlas's pixels per unit
    Rect VisiblePart() const;  // units of the screens, seen from the middle of Size(): without that edge
    UvRect Uv() const;
};

// NAME.png and NAME.json, or made from pixels at run time.
class Atlas {
public:
    // Reads the file when first asked for. None, with one log line, when missing or broken.
    static Atlas* Find(std::string_view name);
    // "ATLAS/SPRITE". None is fine: whoever draws reports what it misses.
    static const Sprite* FindSprite(std::string_view path);

    // Pixels of which each sprite is a part; replaces one of the same name.
    struct Part {
        std::string s_name;
        Rect m_pixels;
        Sides m_border;
    };  // y from the top
    static Atlas& Make(std::string name, Image image, const std::vector<Part>& parts, float pixelsPerUnit = 100);

    static std::vector<Atlas*> All();  // in memory, by name

    const std::string& Name() const { return s_name; }
    float PixelsPerUnit() const { return f_pixelsPerUnit; }
    // Units that a pixel takes on the screens, which count 720 across: finer atlases have 0.5.
    float WidgetScale() const { return 100 / f_pixelsPerUnit; }
    const Sprite* Get(std::string_view sprite) const;  // exact name; none when missing
    std::vector<const Sprite*> Sprites() const;        // by name
    const TexturePtr& GetTexture() const { return m_texture; }
    // The graphics memory alone; it comes back when drawn.
    void Release() {
        if (m_texture) m_texture->Release();
    }

private:
    struct Reader;
    std::string s_name;
    float f_pixelsPerUnit = 100;
    TexturePtr m_texture;
    std::map<std::string, std::unique_ptr<Sprite>, std::less<>> d_sprites;
};
