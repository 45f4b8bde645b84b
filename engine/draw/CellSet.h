#pragma once

#include "engine/base/Maths.h"

#include <cstdint>
#include <vector>

// A set of square cells of a picture, starting at the bottom left.
class CellSet {
public:
    static constexpr int CELL_PIXELS = 32;

    void Resize(Vec2 picture);  // clears the set if the size changes
    void Clear();
    void AddAll();
    void Add(const Rect& pixels);
    // The other set must have the same size.
    void Add(const CellSet& other);
    void Remove(const CellSet& other);
    void KeepOnly(const CellSet& other);  // intersection
    bool IsEmpty() const;

    // Returns the cells as non-overlapping rectangles in whole pixels. Merges many small ones into fewer larger ones,
    // which adds the cells in between to the set.
    const std::vector<Rect>& MergeRects();

private:
    bool Has(int x, int y) const { return l_cells[static_cast<size_t>(y * i_columns + x)] != 0; }
    void Set(int fromX, int fromY, int toX, int toY, uint8_t value);
    void FindRects();
    void FillBlocks(int side);  // each block of side x side cells that contains one

    Vec2 v2_pictureSize;
    int i_columns = 0, i_rows = 0;
    std::vector<uint8_t> l_cells, l_remaining;
    std::vector<Rect> l_rects;
};
