/*
 * Reduces a picture to a grid of fields that are either fully opaque or not, then answers which
 * rectangle within a part of it is surely opaque. The constructor fills the grid once. LargestIn
 * converts the part from pixels to fields, lets Find search the grid unless the answer is cached,
 * and converts the result back to pixels.
 */
#include "engine/draw/OpaqueAreas.h"

#include <algorithm>
#include <cstring>

namespace {

// Side of a field in pixels. Atlases repeat the edges of their sprites at least as far, so that a field never contains
// two sprites.
constexpr int FIELD_SIDE = 4;
constexpr float SOFT_EDGE_PIXELS = 8;  // pixels beside an edge that smaller mipmap levels mix with it

}  // namespace

OpaqueAreas::OpaqueAreas(const Image& image, float scale) {
    // A field covers 4 pixels of LargestIn at either scale: with scale 0.5 that is 2 pixels of the
    // image.
    const int side = static_cast<int>(FIELD_SIDE * scale);
    // Rounds up, so a partial field at the edge counts too: 10 pixels with side 4 give 3 columns,
    // the last one 2 pixels wide.
    i_columns = (image.Width() + side - 1) / side;
    i_rows = (image.Height() + side - 1) / side;
    l_opaque.resize(static_cast<size_t>(i_columns) * static_cast<size_t>(i_rows));
    // For each column of pixels: bitwise AND over the rows of the field
    std::vector<uint32_t> all(static_cast<size_t>(image.Width()));
    for (int row = 0; row < i_rows; ++row) {
        std::ranges::fill(all, ~0U);
        for (int y = row * side; y < std::min((row + 1) * side, image.Height()); ++y) {
            const uint8_t* line = image.At(0, y);
            for (size_t x = 0; x < all.size(); ++x) {
                uint32_t pixel;
                std::memcpy(&pixel, line + x * 4, 4);
                all[x] &= pixel;
            }
        }
        for (int column = 0; column < i_columns; ++column) {
            const auto first = all.begin() + static_cast<std::ptrdiff_t>(column) * side;
            const auto last = column + 1 < i_columns ? first + side : all.end();
            // The top byte is alpha, and ANDed alphas stay 255 only if each of them was 255. One
            // translucent pixel therefore clears the whole field.
            l_opaque[static_cast<size_t>(row * i_columns + column)] =
                std::all_of(first, last, [](uint32_t pixel) { return pixel >> 24 == 255; });
        }
    }
}

std::optional<Rect> OpaqueAreas::LargestIn(const Rect& part) {
    constexpr float ROUNDING_TOLERANCE = 0.01f;
    constexpr size_t MAX_CACHED_RESULTS = 32;
    const auto first = [](float at) { return static_cast<int>(std::floor(at / FIELD_SIDE + ROUNDING_TOLERANCE)); };
    const auto end = [](float at) { return static_cast<int>(std::ceil(at / FIELD_SIDE - ROUNDING_TOLERANCE)); };
    // Rounds outwards to whole fields and takes at least one, so that a part without width still
    // tests the field it lies in: x = 8 with width 0 gives columns 2 to 3.
    const Area asked{first(part.x), first(part.y), std::max(end(part.Right()), first(part.x) + 1),
                     std::max(end(part.Top()), first(part.y) + 1)};
    if (asked.i_left < 0 || asked.i_top < 0 || asked.i_right > i_columns || asked.i_bottom > i_rows)
        return std::nullopt;
    // The key is in fields, so parts that differ by less than a field can share an entry. Their
    // exact edges are applied below.
    auto known = std::ranges::find(l_cachedResults, asked, &std::pair<Area, Area>::first);
    if (known == l_cachedResults.end()) {
        if (l_cachedResults.size() == MAX_CACHED_RESULTS) l_cachedResults.clear();
        known = l_cachedResults.insert(l_cachedResults.end(), {asked, Find(asked)});
    }
    const Area& found = known->second;
    if (found.Size() == 0) return std::nullopt;
    // An edge that reaches the asked border keeps the part's own position. Others border on a
    // field that isn't opaque and move inwards: field 3 starts at 12, so the result starts at 20.
    const float left =
        found.i_left == asked.i_left ? part.x : static_cast<float>(found.i_left * FIELD_SIDE) + SOFT_EDGE_PIXELS;
    const float top =
        found.i_top == asked.i_top ? part.y : static_cast<float>(found.i_top * FIELD_SIDE) + SOFT_EDGE_PIXELS;
    const float right = found.i_right == asked.i_right
                            ? part.Right()
                            : static_cast<float>(found.i_right * FIELD_SIDE) - SOFT_EDGE_PIXELS;
    const float bottom = found.i_bottom == asked.i_bottom
                             ? part.Top()
                             : static_cast<float>(found.i_bottom * FIELD_SIDE) - SOFT_EDGE_PIXELS;
    // Small areas can vanish through this: fields 3 to 6 would give 20 to 16. Zero width passes.
    if (right < left || bottom < top) return std::nullopt;
    return Rect{left, top, right - left, bottom - top};
}

// Largest rectangle in a histogram, row by row: the heights count the opaque fields above each column.
OpaqueAreas::Area OpaqueAreas::Find(const Area& part) const {
    Area largest;
    const int columns = part.i_right - part.i_left;
    std::vector<int> heights(static_cast<size_t>(columns) + 1);  // the last entry stays 0
    std::vector<int> rising;
    for (int row = part.i_top; row < part.i_bottom; ++row) {
        rising.clear();
        for (int column = 0; column <= columns; ++column) {
            int& height = heights[static_cast<size_t>(column)];
            const auto field = static_cast<size_t>(row * i_columns + part.i_left + column);
            if (column < columns) height = l_opaque[field] ? height + 1 : 0;
            // The stack holds columns of increasing height. A lower or equal column ends the
            // taller ones: with heights 2, 3, 1, the third column closes areas of 3 and then 2 x 2
            // = 4. The extra column of height 0 closes the rest.
            while (!rising.empty() && heights[static_cast<size_t>(rising.back())] >= height) {
                const int high = heights[static_cast<size_t>(rising.back())];
                rising.pop_back();
                const int left = rising.empty() ? 0 : rising.back() + 1;
                const Area area{part.i_left + left, row + 1 - high, part.i_left + column, row + 1};
                if (area.Size() > largest.Size()) largest = area;
            }
            rising.push_back(column);
        }
    }
    return largest;
}
