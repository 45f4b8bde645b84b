#pragma once

#include "engine/base/Enums.h"
#include "engine/base/Maths.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Texture.h"

#include <array>
#include <cstdint>
#include <vector>

// Eight bits per channel, red in the lowest byte.
uint32_t PackColour(const Colour& colour, float alpha = 1);

// A vertex in the format of the shader.
struct Vertex {
    Vec3 v3_place;
    Vec2 v2_uv;
    uint32_t i_colour = 0xFFFFFFFF;  // not premultiplied, red in the lowest byte
    uint32_t i_blend = 0;
    uint16_t i_gamma = GAMMA_ONE;  // GAMMA_ONE stands for 1
    uint16_t i_glow = 0;           // 65535: additive blending
    static constexpr uint16_t GAMMA_ONE = 8192;
};
static_assert(sizeof(Vertex) == 32, "without gaps: pictures are compared by it");

// Mirrored: repeated on both sides, each copy mirrored, so that the edges match.
enum class SpriteStyle { Simple, Sliced, Tiled, Filled, Mirrored };
constexpr EnumNames<SpriteStyle> NamesOf(SpriteStyle) { return {"simple", "sliced", "tiled", "filled", "mirrored"}; }
// Side from which a filled sprite grows. Ring: counter-clockwise from the top.
enum class FillFrom { Left, Right, Bottom, Top, Ring };
constexpr EnumNames<FillFrom> NamesOf(FillFrom) { return {"left", "right", "bottom", "top", "ring"}; }

struct SpriteFill {
    SpriteStyle m_style = SpriteStyle::Simple;
    FillFrom m_from = FillFrom::Left;
    float f_amount = 1;
    bool b_hasCentre = true;  // for sliced sprites
    float f_pixelScale = 1;   // units per pixel of borders and tiles
    bool b_flipX = false, b_flipY = false;
};

// The quads of a drawable, in local units. All use the same texture.
class Geometry {
public:
    void SetTexture(const TexturePtr& texture) {
        if (m_texture != texture) m_texture = texture;
    }
    const TexturePtr& GetTexture() const { return m_texture; }

    // Corners in the order bottom left, bottom right, top right, top left.
    using Corners = std::array<Vec3, 4>;
    using Uvs = std::array<Vec2, 4>;

    // Uses the drawable's colour or the given one, in both cases with the drawable's alpha.
    void AddQuad(const Rect& area, const UvRect& uv) { AddQuad(area, uv, m_colour); }
    void AddQuad(const Rect& area, const UvRect& uv, Colour colour);
    void AddQuad(const Corners& corners, const Uvs& uvs, const std::array<Colour, 4>& colours);

    // Adds a sprite that fills the area, including its trimmed margin. Sets the texture.
    void AddSprite(const Sprite& sprite, const Rect& area, const SpriteFill& fill = {});
    // Adds a whole texture, or a part of it.
    void AddTexture(const TexturePtr& texture, const Rect& area, const SpriteFill& fill = {},
                    const UvRect* part = nullptr);

    const Colour& TintColour() const { return m_colour; }
    bool IsEmpty() const { return l_vertices.empty(); }
    int QuadCount() const { return int(l_vertices.size() / 4); }
    const std::vector<Vertex>& Vertices() const { return l_vertices; }

private:
    friend class Drawable;
    friend class Renderer;

    // Part of a texture to be drawn.
    struct Picture {
        UvRect m_uv;
        Vec2 v2_size;  // in pixels, without m_pad
        Insets m_pad, m_border;
    };
    void AddPicture(Picture picture, const Rect& area, const SpriteFill& fill);
    void AddSliced(const Picture& picture, const Rect& inner, const SpriteFill& fill);
    void AddTiled(const Picture& picture, const Rect& area, const SpriteFill& fill);
    void AddMirrored(const Picture& picture, const Rect& area, const SpriteFill& fill);
    void AddBar(const Picture& picture, const Rect& area, const Rect& inner, const SpriteFill& fill);
    void AddRing(const Picture& picture, const Rect& inner, float amount);
    // Adds "part" of an area that would show the whole picture in "whole".
    void AddPart(const Rect& part, const Rect& whole, const UvRect& uv);

    // Clears the quads, but keeps the memory.
    void Begin(const Colour& colour, float alpha) {
        l_vertices.clear();
        m_colour = colour.WithAlpha(1);
        f_alpha = alpha;
    }

    std::vector<Vertex> l_vertices;
    TexturePtr m_texture;
    Colour m_colour;  // opaque, because f_alpha is separate
    float f_alpha = 1;
};
