#pragma once

#include "game/rules/Tile.h"

#include <string_view>
#include <vector>

// The id map of a board: finds the cell of a tile by id. Stores positions instead of pointers, so that a board can be
// copied together with its map. Doesn't allocate as long as it contains no more tiles than a board has cells.
class TileInstances {
public:
    TileInstances();

    const Cell* Find(std::string_view id) const;  // null if not found
    bool Contains(std::string_view id) const { return Find(id) != nullptr; }
    void Set(const std::string& id, Cell cell);
    void Remove(std::string_view id);
    void Clear();

    int Count() const { return i_count; }
    std::vector<std::string> IDs() const;  // unordered; safe to iterate while tiles are removed

private:
    struct Slot {
        std::string s_id;  // empty: free
        Cell m_cell;
    };
    size_t Home(std::string_view id) const;
    size_t Next(size_t slot) const { return (slot + 1) & (l_slots.size() - 1); }
    size_t SlotOf(std::string_view id) const;  // the slot of the id, or the free slot for it
    void Grow();

    std::vector<Slot> l_slots;  // the size is a power of two; at most three quarters are used
    int i_count = 0;
};
