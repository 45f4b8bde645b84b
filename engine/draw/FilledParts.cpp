#include "engine/draw/FilledParts.h"

#include <algorithm>
#include <cmath>

namespace {

Rect Between(Vec2 low, Vec2 high) {
    return {low.x, low.y, std::max(high.x - low.x, 0.0f), std::max(high.y - low.y, 0.0f)};
}

Vec2 Min(Vec2 a, Vec2 b) { return {std::min(a.x, b.x), std::min(a.y, b.y)}; }
Vec2 Max(Vec2 a, Vec2 b) { return {std::max(a.x, b.x), std::max(a.y, b.y)}; }

}  // namespace

Rect FilledParts::PixelsOf(const Geometry& geometry, const Camera::Matrix& toClip, Vec2 picture) {
    constexpr float MIN_W = 0.001f;
    Vec2 low = picture, high;
    for (const Vertex& vertex : geometry.Vertices()) {
        const Vec3 place = vertex.v3_place;
        const auto row = [&](size_t i) {
            return toClip[i] * place.x + toClip[i + 4] * place.y + toClip[i + 8] * place.z + toClip[i + 12];
        };
        const float w = row(3);
        if (w < MIN_W) return {0, 0, picture.x, picture.y};  // beside or behind the camera: could be anywhere
        const Vec2 pixel = Vec2{row(0) / w + 1, row(1) / w + 1} / 2 * picture;
        low = Min(low, pixel);
        high = Max(high, pixel);
    }
    return Between(Max({std::floor(low.x) - 1, std::floor(low.y) - 1}, {}),
                   Min({std::ceil(high.x) + 1, std::ceil(high.y) + 1}, picture));
}

void FilledParts::Add(const Rect& pixels) { m_reported = m_reported.Union(pixels); }

Rect FilledParts::Changed(const RenderTexture& texture) const { return FilledOf(texture).Union(m_reported); }

void FilledParts::MarkPainted(const std::shared_ptr<RenderTexture>& texture) {
    std::erase_if(l_paintedTextures,
                  [&](const Entry& known) { return known.m_texture.expired() || known.m_texture.lock() == texture; });
    l_paintedTextures.push_back({texture, m_reported});
}

// The whole texture counts as filled if it is new or was changed by others.
Rect FilledParts::FilledOf(const RenderTexture& texture) const {
    const auto known = std::ranges::find_if(
        l_paintedTextures, [&](const Entry& other) { return other.m_texture.lock().get() == &texture; });
    if (known != l_paintedTextures.end() && texture.ContentFingerprint()) return known->m_filled;
    return {0, 0, texture.Size().x, texture.Size().y};
}

Rect FilledParts::VisiblePart(const Geometry& geometry, const Rect& bounds) const {
    const auto* texture = dynamic_cast<const RenderTexture*>(geometry.GetTexture().get());
    if (!texture || geometry.QuadCount() != 1) return bounds;
    const Vertex* quad = geometry.Vertices().data();
    const Vec2 low = quad[0].v3_place, size = Vec2(quad[2].v3_place) - low;
    const Vec2 first = quad[0].v2_uv * texture->Size(), texels = quad[2].v2_uv * texture->Size() - first;
    const bool isUpright = quad[1].v3_place.y == low.y && size.x > 0 && size.y > 0 && texels.x > 0 && texels.y > 0;
    if (!isUpright) return bounds;
    const auto placeOf = [&](Vec2 texel) { return low + (texel - first) * Vec2{size.x / texels.x, size.y / texels.y}; };
    const Rect filled = FilledOf(*texture);  // extended by a pixel, because of the texture filter
    return Between(Max(placeOf({filled.x - 1, filled.y - 1}), {bounds.x, bounds.y}),
                   Min(placeOf({filled.Right() + 1, filled.Top() + 1}), {bounds.Right(), bounds.Top()}));
}
