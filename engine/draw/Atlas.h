#pragma once

#include "engine/draw/Texture.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Atlas;

// Widths of the four sides, in the order of the files.
struct Insets {
    float f_left = 0, f_bottom = 0, f_right = 0, f_top = 0;
    bool operator==(const Insets&) const = default;
    Vec2 Sum() const { return {f_left + f_right, f_bottom + f_top}; }
};

// A named part of an atlas. Never deleted, so plain pointers to it stay valid.
struct Sprite {
    std::string s_name;
    Atlas* m_atlas = nullptr;
    float x = 0, y = 0, w = 0, h = 0;  // pixels in the atlas, from its top left
    Insets m_pad;                      // trimmed transparent margin; negative: a shadow beyond the sprite's area
    Insets m_border;                   // parts that slicing doesn't stretch

    Vec2 Size() const { return Vec2{w, h} + m_pad.Sum(); }  // in pixels, including the trimmed margin
    Vec2 WorldSize() const;                                 // uses the atlas's pixels per unit
    Rect VisiblePart() const;  // in screen units relative to the centre of Size(), without the trimmed margin
    UvRect Uv() const;
};

// An atlas, loaded from NAME.png and NAME.json or created from pixels at runtime.
class Atlas {
public:
    // Loads the atlas on first use. Returns null, after an error, if it is missing or unreadable.
    static Atlas* Find(std::string_view name);
    // Finds "ATLAS/SPRITE". Returns null, without an error, if missing: the caller reports it.
    static const Sprite* FindSprite(std::string_view path);

    // Creates an atlas from pixels, replacing one with the same name. Each sprite is a part of them.
    struct Part {
        std::string s_name;
        Rect m_pixels;
        Insets m_border;
    };  // y from the top
    static Atlas& Make(std::string name, Image image, const std::vector<Part>& parts, float pixelsPerUnit = 100);

    static std::vector<Atlas*> All();  // loaded ones, sorted by name

    const std::string& Name() const { return s_name; }
    float PixelsPerUnit() const { return f_pixelsPerUnit; }
    // Screen units (720 across) per pixel: 0.5 for atlases of double resolution.
    float WidgetScale() const { return 100 / f_pixelsPerUnit; }
    const Sprite* Get(std::string_view sprite) const;  // exact name; null if missing
    std::vector<const Sprite*> Sprites() const;        // sorted by name
    const TexturePtr& GetTexture() const { return m_texture; }
    // Releases only the graphics memory; the texture is uploaded again when drawn.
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
