/*
 * Stores the views in a fixed array for the largest board, so callers can ask for neighbours
 * beyond an edge without checking the range.
 */
#pragma once

#include "game/board/TileView.h"
#include "game/rules/TileMap.h"

#include <array>

// The views by cell. Cells outside the board are always empty.
class TileViewGrid {
public:
    TileView* Get(int x, int y) const { return Has(x, y) ? At(x, y).Get() : nullptr; }
    void Set(int x, int y, TileView* view) {
        if (Has(x, y)) At(x, y) = view;
    }
    void Clear() { l_views = {}; }

private:
    static constexpr int SIDE = TileMap::MAX_SIDE;
    static bool Has(int x, int y) { return x >= 0 && y >= 0 && x < SIDE && y < SIDE; }
    // Callers check Has first: if SIDE were 5, cell (0, 5) would give index 5, which belongs to
    // (1, 0).
    Ref<TileView>& At(int x, int y) { return l_views[static_cast<size_t>(x * SIDE + y)]; }
    const Ref<TileView>& At(int x, int y) const { return l_views[static_cast<size_t>(x * SIDE + y)]; }

    std::array<Ref<TileView>, SIDE * SIDE> l_views;
};
