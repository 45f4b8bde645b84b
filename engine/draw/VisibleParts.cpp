/*
 * Collects large opaque rectangles while the items of all cameras are reported, then derives which
 * parts of the picture remain visible behind them. Begin must come first, because it sets the
 * picture size that the other steps use. Items are counted per camera, and EndCamera restarts that
 * count, so the caller must report them in drawing order for the numbers in FindRanges to match.
 */
#include "engine/draw/VisibleParts.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Drawable.h"

namespace {

// Returns the pixels that are entirely inside the area, without those at its edge, which the texture filter may blend.
Rect InnerPixels(const Camera& camera, const Rect& world) {
    const Vec2 low = camera.WorldToScreen({world.x, world.y, 0});
    const Vec2 high = camera.WorldToScreen({world.Right(), world.Top(), 0});
    const Vec2 size = camera.TargetSize();
    constexpr float ROUNDING_TOLERANCE = 0.01f;  // tolerance for areas that end at the window's edge
    // In a picture 200 pixels wide, an area from 10.2 to 100.7 shrinks to 12 and 99. Edges on or
    // beyond the border of the picture are set to the border, without a margin.
    const auto first = [](float edge) { return edge <= ROUNDING_TOLERANCE ? 0 : std::ceil(edge) + 1; };
    const auto last = [](float edge, float end) {
        return edge >= end - ROUNDING_TOLERANCE ? end : std::floor(edge) - 1;
    };
    const float left = first(low.x), right = last(high.x, size.x);
    const float bottom = first(low.y), top = last(high.y, size.y);
    return {left, bottom, std::max(right - left, 0.0f), std::max(top - bottom, 0.0f)};
}

// The strips above and below take the full width, those at the sides only the hidden height, so
// they don't overlap. Empty strips are left out; if everything is hidden, no part remains.
void AddAround(const Rect& hidden, Vec2 picture, VisibleParts::ItemRange& range) {
    const Rect around[] = {{0, hidden.Top(), picture.x, picture.y - hidden.Top()},
                           {0, 0, picture.x, hidden.y},
                           {0, hidden.y, hidden.x, hidden.height},
                           {hidden.Right(), hidden.y, picture.x - hidden.Right(), hidden.height}};
    for (const Rect& part : around) {
        if (part.Area() > 0) range.l_parts[range.i_parts++] = part;
    }
}

}  // namespace

void VisibleParts::Begin(Vec2 picture, bool seesAll) {
    v2_pictureSize = picture;
    b_seesAll = seesAll;
    i_currentCamera = i_currentItem = 0;
    l_occluders.clear();
    l_ranges.clear();
}

void VisibleParts::ItemRange::FindVisible(const std::vector<Rect>& parts, std::vector<Rect>& seen) const {
    seen.clear();
    for (const Rect& part : parts) {
        for (size_t i = 0; i < i_parts; ++i) {
            const Rect common = part.Intersection(l_parts[i]);
            if (!common.IsEmpty()) seen.push_back(common);
        }
    }
}

Rect VisibleParts::AddItem(const Camera& camera, const Drawable& drawable, const Batcher::Item& item) {
    constexpr float MIN_OCCLUDER_SHARE = 0.1f;  // of the picture's area
    // Counted before any return, so that ignored items keep their place in the numbering.
    const int number = i_currentItem++;
    const float minArea = MIN_OCCLUDER_SHARE * v2_pictureSize.x * v2_pictureSize.y;
    if (b_seesAll || item.m_clip || camera.b_isPerspective || item.m_pixels.Area() < minArea) return {};
    const Rect opaque = drawable.OpaquePart();
    if (opaque.Area() <= 0) return {};
    const Rect hidden = InnerPixels(camera, opaque);
    // Checked again, since the opaque part can be much smaller than the item.
    if (hidden.Area() < minArea) return {};
    l_occluders.push_back({i_currentCamera, number, hidden});
    return hidden;
}

void VisibleParts::EndCamera() {
    ++i_currentCamera;
    i_currentItem = 0;
}

// Of all opaque areas in front of an item, only the largest is used.
void VisibleParts::FindRanges(int camera, int item) {
    l_ranges.clear();
    const Occluder* largest = nullptr;
    // Goes from front to back and keeps an occluder only if it is larger than those in front of
    // it. With areas of 500, 300 and 400 at items 2, 5 and 9, it keeps 400, then 500: items before
    // 2 get the parts around the 500, items 2 to 8 those around the 400.
    for (size_t i = l_occluders.size(); i-- > 0;) {
        const Occluder& occluder = l_occluders[i];
        if (std::pair(occluder.i_camera, occluder.i_item) >= std::pair(camera, item)) continue;
        if (largest && occluder.m_hidden.Area() <= largest->m_hidden.Area()) continue;
        largest = &occluder;
        l_ranges.push_back({occluder.i_camera, occluder.i_item, {}, 0});
        AddAround(occluder.m_hidden, v2_pictureSize, l_ranges.back());
    }
    std::reverse(l_ranges.begin(), l_ranges.end());
}
