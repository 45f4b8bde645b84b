/*
 * Keeps one shared list of drawables and sorts it only when something has marked it as unsorted.
 * Each listed drawable knows its own index, so removal just empties its entry; CloseGaps() later
 * erases such holes and renumbers the rest. Prepare() has to run before Sort(), because its
 * listeners and newly found panels may still change the order.
 */
#include "engine/draw/DrawOrder.h"

#include "engine/draw/Drawable.h"

#include <algorithm>

namespace {

// Flipping the top bit makes signed numbers sort correctly as unsigned ones: -1 becomes
// 0x7FFFFFFF, below 0 with 0x80000000.
uint64_t Join(int high, uint32_t low) { return uint64_t(static_cast<uint32_t>(high) ^ 0x80000000u) << 32 | low; }

}  // namespace

DrawOrder::SortKey DrawOrder::SortKey::Of(const Drawable& drawable) {
    const PanelState& panel = *drawable.m_panel;
    return {Join(panel.SortingOrder(), static_cast<uint32_t>(panel.Depth()) ^ 0x80000000u),
            Join(drawable.Order(), drawable.i_creationNumber)};
}

DrawOrder& DrawOrder::Get() {
    static auto* order = new DrawOrder();
    return *order;
}

void DrawOrder::Add(Drawable& drawable) {
    if (drawable.i_listIndex >= 0) return;
    DrawOrder& all = Get();
    // Removes holes here if nothing is being drawn, otherwise the list would grow forever.
    const bool isFull = all.l_entries.size() == all.l_entries.capacity();
    if (isFull && all.b_hasHoles && !all.b_isLocked) all.CloseGaps();
    drawable.i_listIndex = static_cast<int>(all.l_entries.size());
    all.l_entries.push_back({{}, &drawable});
    all.b_isUnsorted = true;
}

void DrawOrder::Remove(Drawable& drawable) {
    if (drawable.i_listIndex < 0) return;
    Get().l_entries[static_cast<size_t>(drawable.i_listIndex)].m_drawable = nullptr;
    drawable.i_listIndex = -1;
    Get().b_hasHoles = true;
}

void DrawOrder::CloseGaps() {
    std::erase_if(l_entries, [](const Entry& entry) { return !entry.m_drawable; });
    for (size_t i = 0; i < l_entries.size(); ++i) l_entries[i].m_drawable->i_listIndex = static_cast<int>(i);
    b_hasHoles = false;
}

void DrawOrder::SetLocked(bool isDrawn) { Get().b_isLocked = isDrawn; }

// Listeners may enable other drawables, which are appended to the list.
void DrawOrder::Prepare() {
    DrawOrder& all = Get();
    // Uses an index and reads the size each time, since appending may move the entries. Appended
    // drawables get their turn too.
    for (size_t i = 0; i < all.l_entries.size(); ++i) {
        Drawable* drawable = all.l_entries[i].m_drawable;
        if (drawable && !drawable->OnWillDraw.IsEmpty()) drawable->OnWillDraw();
    }
    ForEach([](Drawable& drawable) {
        drawable.Panel();  // a new parent may change the order
        ++drawable.i_restingFrames;
    });
}

bool DrawOrder::Sort() {
    DrawOrder& all = Get();
    // Must come first, because the loop below dereferences every entry.
    if (all.b_hasHoles) all.CloseGaps();
    if (!all.b_isUnsorted) return false;
    for (Entry& entry : all.l_entries) {
        entry.m_drawable->Panel();  // assigns a panel to new drawables
        entry.m_key = SortKey::Of(*entry.m_drawable);
    }
    std::ranges::sort(all.l_entries, {}, &Entry::m_key);
    all.CloseGaps();  // also updates the indices
    // Reset only now, because Panel() may itself mark the list as unsorted in the loop above.
    all.b_isUnsorted = false;
    return true;
}

void DrawOrder::ReleaseUnused() { Get().l_entries.shrink_to_fit(); }
