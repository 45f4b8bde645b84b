#pragma once

#include <cstdint>
#include <vector>

class Drawable;

// All drawables from back to front. Sorted only when an order has changed.
class DrawOrder {
public:
    // Two numbers that compare by panel order, panel depth, own order and age.
    struct SortKey {
        uint64_t i_panel = 0, i_own = 0;
        static SortKey Of(const Drawable& drawable);
        static SortKey Last() { return {~0ull, ~0ull}; }
        auto operator<=>(const SortKey&) const = default;
    };

    // Notifies drawables before a picture, so that they can still change.
    static void Prepare();
    // Sorts the list. Returns true if the order has changed.
    static bool Sort();
    // While a picture is drawn, positions are fixed: removed entries are only cleared.
    static void Hold(bool isDrawn);
    template <class Take>
    static void ForEach(Take take) {
        for (const Entry& entry : Get().l_entries) {
            if (entry.m_drawable) take(*entry.m_drawable);
        }
    }
    static void ReleaseUnused();

private:
    friend class Drawable;
    friend class PanelState;
    static void Add(Drawable& drawable);
    static void Remove(Drawable& drawable);
    static void MarkUnsorted() { Get().b_isUnsorted = true; }

    struct Entry {
        SortKey m_key;
        Drawable* m_drawable = nullptr;  // null: removed
    };
    static DrawOrder& Get();
    void TakeOutHoles();

    std::vector<Entry> l_entries;
    bool b_isUnsorted = false, b_hasHoles = false, b_isDrawn = false;
};
