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
    m_list.l_items.clear();
    m_list.l_quads.clear();
    l_occluders.clear();
    i_frames += std::max(Maths::RoundToInt(double(Clock::UnscaledFrameTime()) * 60), 1);
    m_view = m_passes = {};
    m_view.Add(picture);
    i_lastCamera = -1;
    i_backgroundCamera = std::numeric_limits<int>::max();
    b_needsWhole = false;
    if (v2_pictureSize == picture) return;
    v2_pictureSize = picture;
    m_background = {};
    for (CellSet* cells : {&m_changed, &m_stale, &m_needed}) cells->Resize(picture);
}

void ChangedParts::BeginCamera(const Camera& camera, const Fingerprint& view) {
    ++i_lastCamera;
    m_view2D = PixelView::Of(camera);
    m_view.Add(view);
    m_glow = {};
    for (const Camera::Pass& pass : camera.Passes()) {
        i_backgroundCamera = std::min(i_backgroundCamera, i_lastCamera);
        if (!pass.m_glow) {
            b_needsWhole = true;
            continue;
        }
        const Camera::Pass::Glow glow = pass.m_glow();
        m_glow.i_layers |= glow.i_layers;
        m_glow.f_reach = std::max(m_glow.f_reach, glow.f_reach);
    }
}

void ChangedParts::EndCamera(const Fingerprint& passes) { m_passes.Add(passes); }

void ChangedParts::AddItem(const Drawable& drawable, const Fingerprint& look, const Rect& pixels, const Rect& hidden) {
    Item& item = m_list.l_items.emplace_back();
    item.i_camera = i_lastCamera;
    item.m_key = DrawOrder::SortKey::Of(drawable);
    item.m_look = look;
    item.m_pixels = pixels;
    item.m_hidden = hidden;
    if (hidden.Area() > 0) l_occluders.push_back(m_list.l_items.size() - 1);
    item.b_glows = m_glow.i_layers >> drawable.Object().Layer() & 1;
    if (item.b_glows) {
        const float reach = m_glow.f_reach;
        item.m_pixels = {pixels.x - reach, pixels.y - reach, pixels.width + 2 * reach, pixels.height + 2 * reach};
    }
    constexpr float WIDE = 200 * 200;
    constexpr int MAX_QUADS = 200;
    const int quads = drawable.GetGeometry().QuadCount();
    item.i_quads = item.i_quadsEnd = m_list.l_quads.size();
    if (m_view2D && pixels.Area() > WIDE && quads > 1 && quads <= MAX_QUADS) AddQuads(drawable, item);
}

void ChangedParts::AddQuads(const Drawable& drawable, Item& item) {
    const std::vector<Vertex>& vertices = drawable.GetGeometry().Vertices();
    const float reach = item.b_glows ? m_glow.f_reach : 0;
    for (size_t i = 0; i < vertices.size(); i += 4) {
        Vec2 low = vertices[i].v3_place, high = low;
        for (size_t corner = i + 1; corner < i + 4; ++corner) {
            const Vec2 place = vertices[corner].v3_place;
            low = {std::min(low.x, place.x), std::min(low.y, place.y)};
            high = {std::max(high.x, place.x), std::max(high.y, place.y)};
        }
        const Rect pixels = m_view2D->PixelsOf({low.x, low.y, high.x - low.x, high.y - low.y});
        m_list.l_quads.push_back(
            {pixels.x - reach, pixels.y - reach, pixels.width + 2 * reach, pixels.height + 2 * reach});
    }
    item.i_quadsEnd = m_list.l_quads.size();
}

void ChangedParts::FindChanges(bool mayKeepBackground) {
    const bool isOther = !b_isKnown || m_view != m_lastView;
    m_changed.Clear();
    Compare();
    if (isOther) m_stale.AddAll();
    if (isOther || b_needsWhole || m_passes != m_lastPasses) m_changed.AddAll();
    l_parts = m_changed.MergeRects();
    m_background.i_camera = -1;
    if (mayKeepBackground) DecideBackground();

    std::swap(m_list, m_lastList);
    m_lastView = m_view;
    m_lastPasses = m_passes;
    b_isKnown = true;
    i_frames = 0;
}

void ChangedParts::MarkChanged(const ItemList& list, const Item& item) {
    const auto add = [&](const Rect& pixels) {
        AddVisible(item, pixels, false, m_changed);
        if (item < m_border) AddVisible(item, pixels, true, m_stale);
    };
    if (item.i_quads == item.i_quadsEnd) add(item.m_pixels);
    for (size_t i = item.i_quads; i < item.i_quadsEnd; ++i) add(list.l_quads[i]);
}

// Adds the visible part of `pixels`: leaves out the area hidden by the occluder (an item that hides others) that covers
// most of it. Glowing items count as visible even behind occluders.
void ChangedParts::AddVisible(const Item& item, const Rect& pixels, bool inBackground, CellSet& cells) const {
    const Rect seen = pixels.Intersection({0, 0, v2_pictureSize.x, v2_pictureSize.y});
    Rect hidden;
    for (const size_t index : l_occluders) {
        const Item& occluder = m_list.l_items[index];
        if (item.b_glows || !(item < occluder) || (inBackground && !(occluder < m_border))) continue;
        const Rect covered = seen.Intersection(occluder.m_hidden);
        if (covered.Area() > hidden.Area()) hidden = covered;
    }
    if (hidden.Area() <= 0) return cells.Add(seen);
    cells.Add({seen.x, seen.y, seen.width, hidden.y - seen.y});
    cells.Add({seen.x, hidden.Top(), seen.width, seen.Top() - hidden.Top()});
    cells.Add({seen.x, hidden.y, hidden.x - seen.x, hidden.height});
    cells.Add({hidden.Right(), hidden.y, seen.Right() - hidden.Right(), hidden.height});
}

// Walks through both sorted lists in parallel. An item whose sort key has changed is treated as removed and added.
void ChangedParts::Compare() {
    auto last = m_lastList.l_items.begin();
    const auto end = m_lastList.l_items.end();
    for (Item& item : m_list.l_items) {
        for (; last != end && *last < item; ++last) MarkChanged(m_lastList, *last);
        if (last == end || item < *last) {
            MarkChanged(m_list, item);
            continue;
        }
        item.i_changeScore = std::max(last->i_changeScore - i_frames, 0);
        if (last->m_look != item.m_look || last->m_pixels != item.m_pixels) {
            item.i_changeScore = std::min(item.i_changeScore + CHANGE_SCORE + 1, MAX_CHANGE_SCORE);
            MarkChanged(m_lastList, *last);
            MarkChanged(m_list, item);
        }
        ++last;
    }
    for (; last != end; ++last) MarkChanged(m_lastList, *last);
}

// Ignores small restless items, such as a spinning wheel in the distance: they may be part of the background.
const ChangedParts::Item* ChangedParts::FirstRestless() const {
    constexpr float LITTLE = 0.01f;  // of the picture's area
    float restless = 0;
    for (const Item& item : m_list.l_items) {
        if (item.i_changeScore < MIN_CHANGING_SCORE) continue;
        restless += item.m_pixels.Area();
        if (restless > LITTLE * v2_pictureSize.x * v2_pictureSize.y) return &item;
    }
    return nullptr;
}

void ChangedParts::DecideBackground() {
    const Item* restless = FirstRestless();
    const bool isLower = restless && *restless < m_border;
    i_quietFrames = restless && !(m_border < *restless) ? 0 : i_quietFrames + i_frames;
    if (isLower || i_quietFrames > CALM_FRAMES || !m_background.m_picture) {
        // Caching is only worthwhile if the items below cover at least the area of the screen; otherwise painting them
        // is as fast as copying the background.
        float below = 0;
        for (const Item& item : m_list.l_items) below += restless && item < *restless ? item.m_pixels.Area() : 0;
        i_quietFrames = 0;
        if (below < v2_pictureSize.x * v2_pictureSize.y) {
            m_border = {};
            m_background = {};
            return;
        }
        m_border = *restless;
        if (m_border.i_camera > i_backgroundCamera) {
            m_border.i_camera = i_backgroundCamera;
            m_border.m_key = DrawOrder::SortKey::Last();
        }
        if (!m_background.m_picture)
            m_background.m_picture = std::make_shared<RenderTexture>("background", int(v2_pictureSize.x),
                                                                     int(v2_pictureSize.y), RenderTexture::Format{});
        m_stale.AddAll();
    }
    m_background.i_camera = m_border.i_camera;
    m_background.i_end = int(std::ranges::count_if(
        m_list.l_items, [this](const Item& item) { return item.i_camera == m_border.i_camera && item < m_border; }));
    m_needed = m_stale;
    m_needed.KeepOnly(m_changed);
    l_backgroundParts = m_needed.MergeRects();
    m_stale.Remove(m_needed);
}
