/*
 * Compares the items reported for this picture with those of the last one and marks the cells
 * where they differ. Begin(), then BeginCamera(), AddItem() and EndCamera() for each camera, fill
 * m_itemList; FindChanges() compares it with m_lastItemList, merges the changed cells into
 * l_parts, may decide on a background, and swaps the lists. Items must be reported from back to
 * front, because Compare() relies on sorted lists. m_staleCells collects, across pictures, what is
 * outdated in the background, until those cells are needed.
 */
#include "engine/draw/ChangedParts.h"

#include "engine/base/Clock.h"
#include "engine/draw/Drawable.h"
#include "engine/scene/SceneObject.h"

#include <limits>

namespace {

// An item that changes in every frame counts as restless after five frames, and as calm after half a second without
// changes. Items that change about five times per second stay calm.
constexpr int CHANGE_SCORE = 4, MIN_CHANGING_SCORE = 18, MAX_CHANGE_SCORE = 48;
constexpr int CALM_FRAMES = 180;  // until the background is rebuilt to include more items

}  // namespace

void ChangedParts::Begin(Vec2 picture) {
    m_itemList.l_items.clear();
    m_itemList.l_quads.clear();
    l_occluders.clear();
    // Adds up until FindChanges() resets it: a frame of 50 ms counts as 3. Very short frames count
    // as 1, so that change scores still fall.
    i_elapsedFrames += std::max(Maths::RoundToInt(double(Clock::UnscaledFrameTime()) * 60), 1);
    m_viewFingerprint = m_passesFingerprint = {};
    m_viewFingerprint.Add(picture);
    i_currentCamera = -1;
    i_maxBackgroundCamera = std::numeric_limits<int>::max();
    b_needsFullRepaint = false;
    if (v2_pictureSize == picture) return;
    v2_pictureSize = picture;
    // Drops the cached picture, which has the old size. DecideBackground() creates a new one when
    // it is worthwhile.
    m_background = {};
    for (CellSet* cells : {&m_changedCells, &m_staleCells, &m_neededCells}) cells->Resize(picture);
}

void ChangedParts::BeginCamera(const Camera& camera, const Fingerprint& view) {
    ++i_currentCamera;
    m_pixelView = PixelView::Of(camera);
    m_viewFingerprint.Add(view);
    m_glow = {};
    for (const Camera::Pass& pass : camera.Passes()) {
        // Camera indices only grow, so the minimum keeps the first camera that has a pass.
        i_maxBackgroundCamera = std::min(i_maxBackgroundCamera, i_currentCamera);
        // Without a glow description it is unknown how far the pass spreads a change, so
        // everything is painted again.
        if (!pass.m_glow) {
            b_needsFullRepaint = true;
            continue;
        }
        const Camera::Pass::Glow glow = pass.m_glow();
        m_glow.i_layerMask |= glow.i_layerMask;
        m_glow.f_reachPixels = std::max(m_glow.f_reachPixels, glow.f_reachPixels);
    }
}

void ChangedParts::EndCamera(const Fingerprint& passes) { m_passesFingerprint.Add(passes); }

void ChangedParts::AddItem(const Drawable& drawable, const Fingerprint& look, const Rect& pixels, const Rect& hidden) {
    Item& item = m_itemList.l_items.emplace_back();
    item.i_camera = i_currentCamera;
    item.m_key = DrawOrder::SortKey::Of(drawable);
    item.m_look = look;
    item.m_pixels = pixels;
    item.m_hidden = hidden;
    // Stores an index instead of a pointer, because adding further items may move the list in
    // memory.
    if (hidden.Area() > 0) l_occluders.push_back(m_itemList.l_items.size() - 1);
    item.b_glows = m_glow.i_layerMask >> drawable.Object().Layer() & 1;
    // A change also alters the glow around the item, so its area grows by the reach on each side.
    if (item.b_glows) {
        const float reach = m_glow.f_reachPixels;
        item.m_pixels = {pixels.x - reach, pixels.y - reach, pixels.width + 2 * reach, pixels.height + 2 * reach};
    }
    constexpr float MIN_SPREAD_AREA = 200 * 200;
    constexpr int MAX_QUADS = 200;
    const int quads = drawable.GetGeometry().QuadCount();
    // An empty range stands for the whole area. AddQuads() moves the end if the quads are tracked
    // singly.
    item.i_quadsBegin = item.i_quadsEnd = m_itemList.l_quads.size();
    if (m_pixelView && pixels.Area() > MIN_SPREAD_AREA && quads > 1 && quads <= MAX_QUADS) AddQuads(drawable, item);
}

void ChangedParts::AddQuads(const Drawable& drawable, Item& item) {
    const std::vector<Vertex>& vertices = drawable.GetGeometry().Vertices();
    const float reach = item.b_glows ? m_glow.f_reachPixels : 0;
    for (size_t i = 0; i < vertices.size(); i += 4) {
        // Takes the minimum and maximum of all four corners, so the box is also right for rotated
        // and mirrored quads.
        Vec2 low = vertices[i].v3_place, high = low;
        for (size_t corner = i + 1; corner < i + 4; ++corner) {
            const Vec2 place = vertices[corner].v3_place;
            low = {std::min(low.x, place.x), std::min(low.y, place.y)};
            high = {std::max(high.x, place.x), std::max(high.y, place.y)};
        }
        const Rect pixels = m_pixelView->PixelsOf({low.x, low.y, high.x - low.x, high.y - low.y});
        m_itemList.l_quads.push_back(
            {pixels.x - reach, pixels.y - reach, pixels.width + 2 * reach, pixels.height + 2 * reach});
    }
    item.i_quadsEnd = m_itemList.l_quads.size();
}

void ChangedParts::FindChanges(bool mayKeepBackground) {
    const bool isOther = !b_showsLastPicture || m_viewFingerprint != m_lastViewFingerprint;
    m_changedCells.Clear();
    // Needed even if everything is repainted afterwards, because it carries the change scores over
    // from the last list.
    Compare();
    if (isOther) m_staleCells.AddAll();
    if (isOther || b_needsFullRepaint || m_passesFingerprint != m_lastPassesFingerprint) m_changedCells.AddAll();
    // Must come before DecideBackground(): merging may add cells to m_changedCells, and the
    // background has to be up to date there as well.
    l_parts = m_changedCells.MergeRects();
    m_background.i_camera = -1;
    if (mayKeepBackground) DecideBackground();

    // Only after the comparison, since l_occluders holds indices into m_itemList. Swapping also
    // lets the next picture reuse the memory of the older list.
    std::swap(m_itemList, m_lastItemList);
    m_lastViewFingerprint = m_viewFingerprint;
    m_lastPassesFingerprint = m_passesFingerprint;
    b_showsLastPicture = true;
    i_elapsedFrames = 0;
}

void ChangedParts::MarkChanged(const ItemList& list, const Item& item) {
    const auto add = [&](const Rect& pixels) {
        AddVisible(item, pixels, false, m_changedCells);
        // An item below the end of the background is part of the cached picture too, which is
        // therefore outdated in this place.
        if (item < m_backgroundEnd) AddVisible(item, pixels, true, m_staleCells);
    };
    if (item.i_quadsBegin == item.i_quadsEnd) add(item.m_pixels);
    for (size_t i = item.i_quadsBegin; i < item.i_quadsEnd; ++i) add(list.l_quads[i]);
}

// Adds the visible part of `pixels`: leaves out the area hidden by the occluder (an item that hides others) that covers
// most of it. Glowing items count as visible even behind occluders.
void ChangedParts::AddVisible(const Item& item, const Rect& pixels, bool inBackground, CellSet& cells) const {
    const Rect seen = pixels.Intersection({0, 0, v2_pictureSize.x, v2_pictureSize.y});
    Rect hidden;
    for (const size_t index : l_occluders) {
        const Item& occluder = m_itemList.l_items[index];
        // Only an occluder in front of the item can hide it. For the background it must also be in
        // the background itself, as anything further in front isn't painted there.
        if (item.b_glows || !(item < occluder) || (inBackground && !(occluder < m_backgroundEnd))) continue;
        const Rect covered = seen.Intersection(occluder.m_hidden);
        if (covered.Area() > hidden.Area()) hidden = covered;
    }
    if (hidden.Area() <= 0) return cells.Add(seen);
    // Four strips surround the hidden area: below and above it in full width, left and right of it
    // in its height. With 100 x 100 seen and x 20 to 80, y 30 to 90 hidden, they measure 100 x 30,
    // 100 x 10, 20 x 60 and 20 x 60. CellSet::Add() ignores strips without width or height.
    cells.Add({seen.x, seen.y, seen.width, hidden.y - seen.y});
    cells.Add({seen.x, hidden.Top(), seen.width, seen.Top() - hidden.Top()});
    cells.Add({seen.x, hidden.y, hidden.x - seen.x, hidden.height});
    cells.Add({hidden.Right(), hidden.y, seen.Right() - hidden.Right(), hidden.height});
}

// Walks through both sorted lists in parallel. An item whose sort key has changed is treated as removed and added.
void ChangedParts::Compare() {
    auto last = m_lastItemList.l_items.begin();
    const auto end = m_lastItemList.l_items.end();
    for (Item& item : m_itemList.l_items) {
        for (; last != end && *last < item; ++last) MarkChanged(m_lastItemList, *last);
        if (last == end || item < *last) {
            MarkChanged(m_itemList, item);
            continue;
        }
        item.i_changeScore = std::max(last->i_changeScore - i_elapsedFrames, 0);
        if (last->m_look != item.m_look || last->m_pixels != item.m_pixels) {
            // Each change adds 5 and each elapsed frame takes 1. Changes in five successive frames
            // give 5, 9, 13, 17 and 21, which passes the limit of 18; from the maximum of 48, 31
            // quiet frames lead down to 17. An item without a partner in the last list starts at
            // 0.
            item.i_changeScore = std::min(item.i_changeScore + CHANGE_SCORE + 1, MAX_CHANGE_SCORE);
            MarkChanged(m_lastItemList, *last);
            MarkChanged(m_itemList, item);
        }
        ++last;
    }
    for (; last != end; ++last) MarkChanged(m_lastItemList, *last);
}

// Ignores small restless items, such as a spinning wheel in the distance: they may be part of the background.
const ChangedParts::Item* ChangedParts::FirstRestless() const {
    constexpr float MAX_RESTLESS_SHARE = 0.01f;  // of the picture's area
    float restless = 0;
    for (const Item& item : m_itemList.l_items) {
        if (item.i_changeScore < MIN_CHANGING_SCORE) continue;
        restless += item.m_pixels.Area();
        // The areas add up from back to front. A picture of 1920 x 1080 allows 20736 pixels, so
        // two restless items of 100 x 100 may stay in the background and a third one ends it.
        if (restless > MAX_RESTLESS_SHARE * v2_pictureSize.x * v2_pictureSize.y) return &item;
    }
    return nullptr;
}

void ChangedParts::DecideBackground() {
    const Item* restless = FirstRestless();
    const bool isLower = restless && *restless < m_backgroundEnd;
    // Starts again at 0 while the first restless item is at or below the end of the background;
    // otherwise the background could be extended, and the time until then is counted.
    i_quietFrames = restless && !(m_backgroundEnd < *restless) ? 0 : i_quietFrames + i_elapsedFrames;
    // The end is chosen anew if something restless is inside the background, if it could have been
    // larger for over 180 frames (3 seconds), or if there is no cached picture yet.
    if (isLower || i_quietFrames > CALM_FRAMES || !m_background.m_picture) {
        // Caching is only worthwhile if the items below cover at least the area of the screen; otherwise painting them
        // is as fast as copying the background.
        float below = 0;
        // With nothing restless the sum stays 0, which is less than the area of the picture, so
        // the background is dropped before restless is dereferenced.
        for (const Item& item : m_itemList.l_items) below += restless && item < *restless ? item.m_pixels.Area() : 0;
        i_quietFrames = 0;
        if (below < v2_pictureSize.x * v2_pictureSize.y) {
            m_backgroundEnd = {};
            m_background = {};
            return;
        }
        m_backgroundEnd = *restless;
        if (m_backgroundEnd.i_camera > i_maxBackgroundCamera) {
            m_backgroundEnd.i_camera = i_maxBackgroundCamera;
            // The highest possible key puts all items of that camera into the background.
            m_backgroundEnd.m_key = DrawOrder::SortKey::Last();
        }
        if (!m_background.m_picture)
            m_background.m_picture = std::make_shared<RenderTexture>("background", int(v2_pictureSize.x),
                                                                     int(v2_pictureSize.y), RenderTexture::Format{});
        // The background now consists of other items, so none of its old content can be kept.
        m_staleCells.AddAll();
    }
    m_background.i_camera = m_backgroundEnd.i_camera;
    m_background.i_itemsEnd = int(std::ranges::count_if(m_itemList.l_items, [this](const Item& item) {
        return item.i_camera == m_backgroundEnd.i_camera && item < m_backgroundEnd;
    }));
    // Only outdated cells that are also repainted on the screen are refreshed now; the others stay
    // stale until something changes in front of them. MergeRects() may add cells to m_neededCells,
    // which are then painted as well, so they are removed from the stale ones after merging.
    m_neededCells = m_staleCells;
    m_neededCells.KeepOnly(m_changedCells);
    l_backgroundParts = m_neededCells.MergeRects();
    m_staleCells.Remove(m_neededCells);
}
