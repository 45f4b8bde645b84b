#pragma once

#include "engine/base/Maths.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Texture.h"

#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

// Eight bits a channel, red lowest.
uint32_t PackColour(const Colour& colour, float alpha = 1);

// One corner as the graphics card reads it.
struct Vertex {
    Vec3 v3_place;
    Vec2 v2_uv;
    uint32_t i_colour = 0xFFFFFFFF;  // straight, red lowest
    uint32_t i_blend = 0;
    uint16_t i_gamma = GAMMA_ONE;  // GAMMA_ONE = 1
    uint16_t i_glow = 0;           // 65535 adds light instead of covering
    static constexpr uint16_t GAMMA_ONE = 8192;
};
static_assert(sizeof(Vertex) == 32, "without gaps: pictures are compared by it");

// Mirrored: once in the middle, and to both sides again and again as in a mirror, so that edges fit.
enum class SpriteStyle { Simple, Sliced, Tiled, Filled, Mirrored };
constexpr std::array<std::string_view, 5> NamesOf(SpriteStyle) {
    return {"simple", "sliced", "tiled", "filled", "mirrored"};
}
// Where a filled sprite begins. A ring opens counter-clockwise from the top.
enum class FillFrom { Left, Right, Bottom, Top, Ring };
constexpr std::array<std::string_view, 5> NamesOf(FillFrom) { return {"left", "right", "bottom", "top", "ring"}; }

struct SpriteFill {
    SpriteStyle m_style = SpriteStyle::Simple;
    FillFrom m_from = FillFrom::Left;
    float f_amount = 1;
    bool b_hasCentre = true;  // of a sliced sprite
    float f_pixelScale = 1;   // units that a pixel of border or tile takes
    bool b_flipX = false, b_flipY = false;
};

// The quads of one drawable, in its own units. All share one texture.
class Geometry {
public:
    void SetTexture(const TexturePtr& texture) {
        if (m_texture != texture) m_texture = texture;
    }
    const TexturePtr& GetTexture() const { return m_texture; }

    // Corners: bottom left, bottom right, top right, top left.
    using Corners = std::array<Vec3, 4>;
    using Uvs = std::array<Vec2, 4>;

    // In the drawable's colour, or in one of its own (the drawable's alpha counts in both cases).
    void AddQuad(const Rect& area, const UvRect& uv) { AddQuad(area, uv, m_colour); }
    void AddQuad(const Rect& area, const UvRect& uv, Colour colour);
    void AddQuad(const Corners& corners, const Uvs& uvs, const std::array<Colour, 4>& colours);

    // The sprite over this area, which includes the sprite's cut-away edge. Sets the texture.
    void AddSprite(const Sprite& sprite, const Rect& area, const SpriteFill& fill = {});
    // The same for a whole texture.
    void AddTexture(const TexturePtr& texture, const Rect& area, const SpriteFill& fill = {},
                    const UvRect* part = nullptr);

    const Colour& TintColour() const { return m_colour; }
    bool IsEmpty() const { return l_vertices.empty(); }
    int QuadCount() const { return int(l_vertices.size() / 4); }
    const std::vector<Vertex>& Vertices() const { return l_vertices; }

private:
    friend class Drawable;
    friend class Renderer;

    // A part of a texture that is about to be spread over an area.
    struct Picture {
        UvRect m_uv;
        Vec2 v2_size;  // pixels, without the pad
        Sides m_pad, m_border;
    };
    void AddPicture(Picture picture, const Rect& area, const SpriteFill& fill);
    void AddSliced(const Picture& picture, const Rect& inner, const SpriteFill& fill);
    void AddTiled(const Picture& picture, const Rect& area, const SpriteFill& fill);
    void AddMirrored(const Picture& picture, const Rect& area, const SpriteFill& fill);
    void AddBar(const Picture& picture, const Rect& area, const Rect& inner, const SpriteFill& fill);
    void AddRing(const Picture& picture, const Rect& inner, float amount);
    // The part of a picture that lies over "part" when the whole lies over "whole".
    void AddPart(const Rect& part, const Rect& whole, const UvRect& uv);

    // Keeps the memory: refilling allocates nothing.
    void Begin(const Colour& colour, float alpha) {
        l_vertices.clear();
        m_colour = colour.WithAlpha(1);
        f_alpha = alpha;
    }

    std::vector<Vertex> l_vertices;
    TexturePtr m_texture;
    Colour m_colour;  // opaque: the alpha of everything stands apart
    float f_alpha = 1;
};
