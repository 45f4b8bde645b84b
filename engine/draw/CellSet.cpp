/*
 * Keeps one byte per square cell of a picture and turns the marked cells into rectangles. Pixel
 * areas are rounded outwards to whole cells, so nothing inside the picture is missed. Resize() has
 * to come first, since the other methods rely on its column and row counts. MergeRects() covers
 * the cells with FindRects() and, while there are too many rectangles, coarsens the set with
 * FillBlocks() and searches again.
 */
#include "engine/draw/CellSet.h"

#include <algorithm>

namespace {

constexpr size_t MAX_RECTS = 80;  // each one costs a draw call per batch

}  // namespace

void CellSet::Resize(Vec2 picture) {
    if (v2_pictureSize == picture) return;
    v2_pictureSize = picture;
    // Rounds up, so that a partly covered cell at the edge counts: 100 pixels give (100 + 31) / 32
    // = 4 columns.
    i_columns = (int(picture.x) + CELL_PIXELS - 1) / CELL_PIXELS;
    i_rows = (int(picture.y) + CELL_PIXELS - 1) / CELL_PIXELS;
    l_cells.assign(static_cast<size_t>(i_columns * i_rows), 0);
}

void CellSet::Clear() { std::ranges::fill(l_cells, uint8_t{0}); }
void CellSet::AddAll() { std::ranges::fill(l_cells, uint8_t{1}); }

void CellSet::Set(int fromX, int fromY, int toX, int toY, uint8_t value) {
    for (int y = fromY; y < toY; ++y) {
        const auto row = l_cells.begin() + y * i_columns;
        std::fill(row + fromX, row + toX, value);
    }
}

void CellSet::Add(const Rect& pixels) {
    constexpr auto CELL_SIZE = float(CELL_PIXELS);
    // The start is rounded down and the end up: pixels 40 to 70 become cells 1 and 2, as the range
    // from 1 to 3 excludes its end. Clamping turns an area outside the picture into an empty
    // range.
    const auto cell = [](float place, int most) {
        return int(std::clamp(std::floor(place / CELL_SIZE), 0.0f, float(most)));
    };
    const auto after = [](float place, int most) {
        return int(std::clamp(std::ceil(place / CELL_SIZE), 0.0f, float(most)));
    };
    if (pixels.width <= 0 || pixels.height <= 0) return;
    Set(cell(pixels.x, i_columns), cell(pixels.y, i_rows), after(pixels.Right(), i_columns),
        after(pixels.Top(), i_rows), 1);
}

void CellSet::Add(const CellSet& other) {
    for (size_t i = 0; i < l_cells.size(); ++i) l_cells[i] |= other.l_cells[i];
}

void CellSet::Remove(const CellSet& other) {
    for (size_t i = 0; i < l_cells.size(); ++i) l_cells[i] = l_cells[i] && !other.l_cells[i];
}

void CellSet::KeepOnly(const CellSet& other) {
    for (size_t i = 0; i < l_cells.size(); ++i) l_cells[i] &= other.l_cells[i];
}

bool CellSet::IsEmpty() const {
    return std::ranges::none_of(l_cells, [](uint8_t cell) { return cell != 0; });
}

const std::vector<Rect>& CellSet::MergeRects() {
    FindRects();
    // Ends at the latest when one block spans the whole grid, which leaves a single rectangle.
    for (int side = 2; l_rects.size() > MAX_RECTS; side *= 2) {
        FillBlocks(side);
        FindRects();
    }
    return l_rects;
}

// Greedy search: extends each remaining cell to the right as far as possible, then upwards while full rows of that
// width follow.
void CellSet::FindRects() {
    l_rects.clear();
    // The search uses up a copy, so the set itself stays intact.
    l_remaining = l_cells;
    const auto isRemaining = [this](int x, int y) { return l_remaining[static_cast<size_t>(y * i_columns + x)] != 0; };
    for (int y = 0; y < i_rows; ++y) {
        for (int x = 0; x < i_columns; ++x) {
            if (!isRemaining(x, y)) continue;
            int right = x, top = y;
            while (right < i_columns && isRemaining(right, y)) ++right;
            const auto isWhole = [&](int row) {
                for (int i = x; i < right; ++i) {
                    if (!isRemaining(i, row)) return false;
                }
                return true;
            };
            // The first round always takes row y itself, so a rectangle is never empty. Clearing
            // its cells keeps later rectangles from overlapping it.
            while (top < i_rows && isWhole(top)) {
                const auto row = l_remaining.begin() + top++ * i_columns;
                std::fill(row + x, row + right, uint8_t{0});
            }
            const float fromX = float(x * CELL_PIXELS), fromY = float(y * CELL_PIXELS);
            // The last column and row may reach beyond the picture and are trimmed: 4 columns end
            // at 128, but a picture 100 wide ends at 100.
            l_rects.push_back({fromX, fromY, std::min(float(right * CELL_PIXELS), v2_pictureSize.x) - fromX,
                               std::min(float(top * CELL_PIXELS), v2_pictureSize.y) - fromY});
        }
    }
}

void CellSet::FillBlocks(int side) {
    for (int y = 0; y < i_rows; y += side) {
        for (int x = 0; x < i_columns; x += side) {
            const int right = std::min(x + side, i_columns), top = std::min(y + side, i_rows);
            bool isAny = false;
            for (int row = y; row < top; ++row) {
                for (int column = x; column < right; ++column) isAny |= Has(column, row);
            }
            if (isAny) Set(x, y, right, top, 1);
        }
    }
}
