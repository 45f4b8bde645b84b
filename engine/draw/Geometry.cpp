/*
 * Appends quads, four vertices each, to l_vertices. AddSprite and AddTexture set the texture and
 * describe their source as a Picture; AddPicture flips it, finds the area inside its margin and
 * hands both to the method for the fill style. All vertices come from the two AddQuad overloads
 * below, which pack the colour and multiply in f_alpha at once, so a later change of either
 * doesn't reach quads already added. The quads share one texture, the last one set.
 */
#include "engine/draw/Geometry.h"

#include <numbers>

// Clamping keeps a channel from spilling into its neighbour's byte, and 0.5 rounds to nearest: an
// opaque colour with alpha 0.5 gives 127.5 + 0.5 = 128. The alphas are multiplied before clamping.
uint32_t PackColour(const Colour& colour, float alpha) {
    const auto channel = [](float value) { return static_cast<uint32_t>(Maths::Clamp01(value) * 255 + 0.5f); };
    return channel(colour.r) | channel(colour.g) << 8 | channel(colour.b) << 16 | channel(colour.a * alpha) << 24;
}

namespace {

// Returns the area of the sprite without its trimmed margin.
Rect InnerArea(const Rect& area, const Insets& pad, Vec2 pixels) {
    const Vec2 whole = pixels + pad.Sum();
    // Avoids a division by zero for a picture without size.
    if (whole.x <= 0 || whole.y <= 0) return area;
    // 80 pixels with margins of 10 on both sides, in an area 200 wide: the scale is 2, so the
    // picture starts 20 from the left and is 160 wide.
    const Vec2 scale{area.width / whole.x, area.height / whole.y};
    return {area.x + pad.f_left * scale.x, area.y + pad.f_bottom * scale.y, pixels.x * scale.x, pixels.y * scale.y};
}

// The same for sliced sprites, whose margin isn't stretched.
Rect InnerArea(const Rect& area, const Insets& pad, float pixelScale) {
    const Vec2 cut = pad.Sum() * pixelScale;
    // An area smaller than its margin gives size 0, not a negative one.
    return {area.x + pad.f_left * pixelScale, area.y + pad.f_bottom * pixelScale, std::max(area.width - cut.x, 0.0f),
            std::max(area.height - cut.y, 0.0f)};
}

}  // namespace

void Geometry::AddQuad(const Rect& area, const UvRect& uv, Colour colour) {
    const uint32_t packed = PackColour(colour, f_alpha);
    l_vertices.push_back({{area.x, area.y}, {uv.f_left, uv.f_bottom}, packed});
    l_vertices.push_back({{area.Right(), area.y}, {uv.f_right, uv.f_bottom}, packed});
    l_vertices.push_back({{area.Right(), area.Top()}, {uv.f_right, uv.f_top}, packed});
    l_vertices.push_back({{area.x, area.Top()}, {uv.f_left, uv.f_top}, packed});
}

void Geometry::AddQuad(const Corners& corners, const Uvs& uvs, const std::array<Colour, 4>& colours) {
    for (size_t i = 0; i < 4; ++i) l_vertices.push_back({corners[i], uvs[i], PackColour(colours[i], f_alpha)});
}

void Geometry::AddSprite(const Sprite& sprite, const Rect& area, const SpriteFill& fill) {
    SetTexture(sprite.m_atlas->GetTexture());
    AddPicture({sprite.Uv(), {sprite.w, sprite.h}, sprite.m_pad, sprite.m_border}, area, fill);
}

// The texture must not be null, even with a part. Without a border, Sliced draws one plain quad.
void Geometry::AddTexture(const TexturePtr& texture, const Rect& area, const SpriteFill& fill, const UvRect* part) {
    SetTexture(texture);
    AddPicture({part ? *part : texture->FullUv(), texture->Size(), {}, {}}, area, fill);
}

// Takes a copy, because flipping changes it. Margins and borders are swapped along with the
// texture coordinates, so they stay at the same side of the picture's content.
void Geometry::AddPicture(Picture picture, const Rect& area, const SpriteFill& fill) {
    if (fill.b_flipX) {
        std::swap(picture.m_uv.f_left, picture.m_uv.f_right);
        std::swap(picture.m_pad.f_left, picture.m_pad.f_right);
        std::swap(picture.m_border.f_left, picture.m_border.f_right);
    }
    if (fill.b_flipY) {
        std::swap(picture.m_uv.f_bottom, picture.m_uv.f_top);
        std::swap(picture.m_pad.f_bottom, picture.m_pad.f_top);
        std::swap(picture.m_border.f_bottom, picture.m_border.f_top);
    }
    // Sliced needs its own inner area with an unstretched margin. Tiled and Mirrored get the full
    // area, since they apply the margin to every copy.
    const Rect inner = InnerArea(area, picture.m_pad, picture.v2_size);
    switch (fill.m_style) {
        case SpriteStyle::Simple: AddQuad(inner, picture.m_uv); break;
        case SpriteStyle::Sliced: AddSliced(picture, InnerArea(area, picture.m_pad, fill.f_pixelScale), fill); break;
        case SpriteStyle::Tiled: AddTiled(picture, area, fill); break;
        case SpriteStyle::Filled:
            if (fill.m_from == FillFrom::Ring)
                AddRing(picture, inner, fill.f_amount);
            else
                AddBar(picture, area, inner, fill);
            break;
        case SpriteStyle::Mirrored: AddMirrored(picture, area, fill); break;
    }
}

void Geometry::AddSliced(const Picture& picture, const Rect& inner, const SpriteFill& fill) {
    const Insets& border = picture.m_border;
    if (border == Insets{}) return AddQuad(inner, picture.m_uv);

    // If the borders don't fit, they are scaled down to the available size.
    const Vec2 wanted = border.Sum() * fill.f_pixelScale;
    // Borders of 20 and 30 in a width of 40: the scale becomes 0.8 and they take 16 and 24,
    // leaving no middle column. Dividing is possible because wanted.x is above 0 here.
    const float scaleX = wanted.x > inner.width ? fill.f_pixelScale * inner.width / wanted.x : fill.f_pixelScale;
    const float scaleY = wanted.y > inner.height ? fill.f_pixelScale * inner.height / wanted.y : fill.f_pixelScale;

    const UvRect& uv = picture.m_uv;
    // Negative if flipped, so that borders still lead inwards. Texture borders keep their full
    // size even if scaleX shrinks: the border is squeezed, not cropped.
    const float uPixel = (uv.f_right - uv.f_left) / picture.v2_size.x;
    const float vPixel = (uv.f_top - uv.f_bottom) / picture.v2_size.y;
    const float x[4] = {inner.x, inner.x + border.f_left * scaleX, inner.Right() - border.f_right * scaleX,
                        inner.Right()};
    const float y[4] = {inner.y, inner.y + border.f_bottom * scaleY, inner.Top() - border.f_top * scaleY, inner.Top()};
    const float u[4] = {uv.f_left, uv.f_left + border.f_left * uPixel, uv.f_right - border.f_right * uPixel,
                        uv.f_right};
    const float v[4] = {uv.f_bottom, uv.f_bottom + border.f_bottom * vPixel, uv.f_top - border.f_top * vPixel,
                        uv.f_top};
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            if (row == 1 && column == 1 && !fill.b_hasCentre) continue;
            // Skips cells without area, such as the middle column between squeezed borders.
            if (x[column + 1] <= x[column] || y[row + 1] <= y[row]) continue;
            AddQuad({x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]},
                    {u[column], v[row], u[column + 1], v[row + 1]});
        }
    }
}

void Geometry::AddTiled(const Picture& picture, const Rect& area, const SpriteFill& fill) {
    constexpr int MAX_TILES = 64;  // per side: limits the memory if the scale is wrong
    const Vec2 whole = picture.v2_size + picture.m_pad.Sum();
    Vec2 tile = whole * fill.f_pixelScale;
    // With an area 6400 wide, a tile of 10 is widened to 100. Tiles include the margin, which
    // leaves gaps between the pictures.
    tile.x = std::max({tile.x, area.width / MAX_TILES, 0.0001f});
    tile.y = std::max({tile.y, area.height / MAX_TILES, 0.0001f});
    for (float y = area.y; y < area.Top(); y += tile.y) {
        for (float x = area.x; x < area.Right(); x += tile.x) {
            const Rect inner = InnerArea({x, y, tile.x, tile.y}, picture.m_pad, picture.v2_size);
            AddPart(inner.Intersection(area), inner, picture.m_uv);
        }
    }
}

// Repeats only sideways, from a copy in the middle of the area; each copy is stretched to the full
// height.
void Geometry::AddMirrored(const Picture& picture, const Rect& area, const SpriteFill& fill) {
    const float width = (picture.v2_size.x + picture.m_pad.Sum().x) * fill.f_pixelScale;
    if (width <= 0) return;
    const float middle = area.Centre().x - width / 2;
    Picture mirrored = picture;
    std::swap(mirrored.m_uv.f_left, mirrored.m_uv.f_right);
    std::swap(mirrored.m_pad.f_left, mirrored.m_pad.f_right);
    // Copies needed on each side of the middle one: for an area of 450 and a width of 100, (4.5 -
    // 1) / 2 = 1.75, rounded up to 2. The outer ones are cropped. A narrow area gives 0.
    const int each = static_cast<int>(std::ceil((area.width / width - 1) / 2));
    for (int i = -each; i <= each; ++i) {
        // Compares with 0 because -1 % 2 is -1 in C++.
        const Picture& shown = i % 2 == 0 ? picture : mirrored;
        const Rect whole{middle + static_cast<float>(i) * width, area.y, width, area.height};
        const Rect inner = InnerArea(whole, shown.m_pad, shown.v2_size);
        AddPart(inner.Intersection(area), inner, shown.m_uv);
    }
}

// Crops instead of squeezing: a part from 25 to 75 of a whole 100 wide gets the middle half of the
// texture coordinates. The part must lie within the whole, or it would show neighbouring pixels of
// the texture.
void Geometry::AddPart(const Rect& part, const Rect& whole, const UvRect& uv) {
    if (part.IsEmpty()) return;
    const auto u = [&](float x) { return uv.f_left + (uv.f_right - uv.f_left) * (x - whole.x) / whole.width; };
    const auto v = [&](float y) { return uv.f_bottom + (uv.f_top - uv.f_bottom) * (y - whole.y) / whole.height; };
    AddQuad(part, {u(part.x), v(part.y), u(part.Right()), v(part.Top())});
}

// The amount is measured on the area with its margin, then cut to the picture. With a left margin
// of 20 in a width of 100, half a bar shows the picture from 20 to 50, and an amount of 0.1 shows
// nothing.
void Geometry::AddBar(const Picture& picture, const Rect& area, const Rect& inner, const SpriteFill& fill) {
    const float amount = Maths::Clamp01(fill.f_amount);
    Rect shown = area;
    if (fill.m_from == FillFrom::Left || fill.m_from == FillFrom::Right)
        shown.width *= amount;
    else
        shown.height *= amount;
    if (fill.m_from == FillFrom::Right) shown.x = area.Right() - shown.width;
    if (fill.m_from == FillFrom::Top) shown.y = area.Top() - shown.height;
    AddPart(shown.Intersection(inner), inner, picture.m_uv);
}

// Builds a triangle fan around the centre, with a vertex at each corner.
void Geometry::AddRing(const Picture& picture, const Rect& inner, float amount) {
    amount = Maths::Clamp01(amount);
    if (amount <= 0) return;
    if (amount >= 1) return AddQuad(inner, picture.m_uv);

    constexpr float RADIANS_PER_TURN = 2 * std::numbers::pi_v<float>;
    // Returns a point on the edge, -1 to 1; angle 0 is the top, counter-clockwise.
    const auto edge = [](float turn) {
        // Dividing by the larger coordinate moves the point from the circle to the square: 1/8
        // turn gives (-0.71, 0.71), then (-1, 1), the top left corner. The divisor can't be 0, as
        // the ray has length 1.
        const Vec2 ray{-std::sin(turn * RADIANS_PER_TURN), std::cos(turn * RADIANS_PER_TURN)};
        return ray / std::max(std::abs(ray.x), std::abs(ray.y));
    };
    const auto place = [&](Vec2 p) -> Vec3 { return inner.Centre() + p * Vec2{inner.width / 2, inner.height / 2}; };
    const UvRect& uv = picture.m_uv;
    const auto texture = [&](Vec2 p) -> Vec2 {
        return {uv.f_left + (uv.f_right - uv.f_left) * (p.x + 1) / 2,
                uv.f_bottom + (uv.f_top - uv.f_bottom) * (p.y + 1) / 2};
    };
    const std::array<Colour, 4> colours{m_colour, m_colour, m_colour, m_colour};
    float from = 0;
    // Each step goes to the next corner or to the amount. For 0.5 the triangles end at 0.125,
    // 0.375 and 0.5. Starting exactly on a corner yields the following one, so the loop advances.
    while (from < amount) {
        // The corners are at 1/8, 3/8, 5/8 and 7/8 of a turn.
        const float corner = (std::floor(from * 4 + 0.5f) + 0.5f) / 4;
        const float to = std::min(corner, amount);
        const Vec2 a = edge(from), b = edge(to);
        // The last corner is doubled, which makes the quad a triangle.
        AddQuad(Corners{place({}), place(a), place(b), place(b)}, Uvs{texture({}), texture(a), texture(b), texture(b)},
                colours);
        from = to;
    }
}
