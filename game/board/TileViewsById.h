#pragma once

#include "game/board/TileView.h"

#include <algorithm>
#include <string>
#include <vector>

// The views of a board by tile id, in order of creation. A plain list is the fastest for so few tiles, and keeps its
// memory, so that a swipe doesn't allocate.
class TileViewsById {
public:
    struct Entry {
        std::string s_id;
        Ref<TileView> m_view;
    };

    TileViewsById() { l_entries.reserve(128); }

    TileView* Find(const std::string& id) const {
        const auto entry = std::ranges::find(l_entries, id, &Entry::s_id);
        return entry == l_entries.end() ? nullptr : entry->m_view.Get();
    }
    // Replaces an existing view with the same id.
    void Set(const std::string& id, TileView& view) {
        const auto entry = std::ranges::find(l_entries, id, &Entry::s_id);
        if (entry == l_entries.end())
            l_entries.push_back({id, &view});
        else
            entry->m_view = &view;
    }
    void Remove(const std::string& id) {
        const auto entry = std::ranges::find(l_entries, id, &Entry::s_id);
        if (entry != l_entries.end()) l_entries.erase(entry);
    }
    void Clear() { l_entries.clear(); }

    size_t Count() const { return l_entries.size(); }
    auto begin() const { return l_entries.begin(); }
    auto end() const { return l_entries.end(); }

private:
    std::vector<Entry> l_entries;
};
