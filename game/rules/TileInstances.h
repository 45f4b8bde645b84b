#pragma once

#include "game/rules/Tile.h"

#include <string_view>
#include <vector>

// The id map beside each board: leads from a tile's id to the cell that holds it.
// Keeps places, not addresses, so a board and its map can be copied together. Allocates nothing while
// it holds no more tiles than a board has cells.
class TileInstances {
public:
    TileInstances();

    const Cell* Find(std::string_view id) const;  // none when no tile has that id
    bool Contains(std::string_view id) const { return Find(id) != nullptr; }
    void Set(const std::string& id, Cell cell);
    void Remove(std::string_view id);
    void Clear();

    int Count() const { return i_count; }
    std::vector<std::string> IDs() const;  // in no order; for walking while tiles disappear

private:
    struct Slot {
        std::string s_id;  // empty: free
        Cell m_cell;
    };
    size_t Home(std::string_view id) const;
    size_t Next(size_t slot) const { return (slot + 1) & (l_slots.size() - 1); }
    size_t SlotOf(std::string_view id) const;  // its slot, or the free one where it belongs
    void Grow();

    std::vector<Slot> l_slots;  // a power of two, never more than three quarters full
    int i_count = 0;
};
