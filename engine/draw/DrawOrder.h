#pragma once

#include <cstdint>
#include <vector>

class Drawable;

// List of all drawables from back to front. Sorted only when an order has changed.
class DrawOrder {
public:
    // Sort key: panel order, panel depth, own order, age.
    struct SortKey {
        uint64_t i_panelOrder = 0, i_ownOrder = 0;
        static SortKey Of(const Drawable& drawable);
        static SortKey Last() { return {~0ull, ~0ull}; }
        auto operator<=>(const SortKey&) const = default;
    };

    // Called before each picture: the last opportunity to change something in it.
    static void Prepare();
    // Returns whether sorting was necessary.
    static bool Sort();
    // While a picture is being drawn, the list isn't reordered: removed drawables leave a hole.
    static void SetLocked(bool isDrawn);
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
    void CloseGaps();

    std::vector<Entry> l_entries;
    bool b_isUnsorted = false, b_hasHoles = false, b_isLocked = false;
};
