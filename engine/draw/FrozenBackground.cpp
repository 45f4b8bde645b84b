#include "engine/draw/FrozenBackground.h"

#include "engine/draw/PartsCopy.h"

#include <algorithm>

namespace {

// Items that must change above the veil: a single blinking star doesn't count.
constexpr int MIN_MOVED_ITEMS = 20;
constexpr int MAX_FRAMES_USED = 30;  // half a second

}  // namespace

void FrozenBackground::Begin() {
    i_items = i_veilIndex = 0;
    l_cameraEnds.clear();
    std::swap(l_itemsAbove, l_lastItemsAbove);
    l_itemsAbove.clear();
    std::swap(l_veils, l_lastVeils);
    l_veils.clear();
}

void FrozenBackground::AddItem(const Fingerprint& item, bool isVeil) {
    if (isVeil) {
        const size_t below = l_veils.size();
        const bool areBelowStill =
            below <= l_lastVeils.size() && std::equal(l_veils.begin(), l_veils.end(), l_lastVeils.begin());
        if (areBelowStill) {
            i_veilIndex = i_items;
            l_itemsAbove.clear();
        }
        l_veils.push_back(item);
    }
    if (i_veilIndex) l_itemsAbove.push_back(item);
    ++i_items;
}

bool FrozenBackground::MovesAbove() {
    int moved = std::abs(int(l_itemsAbove.size()) - int(l_lastItemsAbove.size()));
    for (size_t i = 0; i < std::min(l_itemsAbove.size(), l_lastItemsAbove.size()); ++i)
        moved += l_itemsAbove[i] != l_lastItemsAbove[i];
    return i_veilIndex && moved >= MIN_MOVED_ITEMS;
}

void FrozenBackground::MakePlan(Vec2 size) {
    i_frozenItems = i_itemsToCache = 0;
    const bool isUseful =
        i_cachedItems == i_veilIndex && i_framesUsed < MAX_FRAMES_USED && m_picture && m_picture->Size() == size;
    if (!MovesAbove()) {
        i_cachedItems = 0;
    } else if (isUseful) {
        i_frozenItems = i_cachedItems;
        ++i_framesUsed;
    } else {
        if (!m_picture || m_picture->Size() != size)
            m_picture =
                std::make_shared<RenderTexture>("frozen background", int(size.x), int(size.y), RenderTexture::Format{});
        i_itemsToCache = i_cachedItems = i_veilIndex;
        i_framesUsed = 0;
    }
}

FrozenBackground::Plan FrozenBackground::PlanFor(int camera) const {
    const int begin = camera ? l_cameraEnds[static_cast<size_t>(camera) - 1] : 0;
    const int end = l_cameraEnds[static_cast<size_t>(camera)];
    const auto within = [&](int items) { return begin < items && items <= end ? items - begin : 0; };
    return {end < i_frozenItems, within(i_frozenItems), within(i_itemsToCache)};
}

void FrozenBackground::Show() { PartsCopy::Draw(*m_picture, {{0, 0, m_picture->Size().x, m_picture->Size().y}}); }

void FrozenBackground::Invalidate() {
    m_picture.reset();
    i_cachedItems = 0;
}
