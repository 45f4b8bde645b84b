/*
 * Measures the outlines of rendered buildings and words a message for each measure that is out of
 * bounds. A pixel belongs to an outline if it is more than half opaque, except for the bounds of
 * the visible region, which the picture itself determines. Results have to be in the order of the
 * country's buildings, since the position gives both the name and the level.
 */
#include "tools/art/theme/Check.h"

#include <fmt/format.h>

#include <algorithm>

namespace {

// The centre of the cell is at row 384, so half a cell above it is row 224.
constexpr int cellWidth = 320, middleRow = 384;

// Minimum and maximum height above the centre of the cell, in cell widths.
struct Range {
    float low, high;
};
// One entry for four levels each, so there can be at most 16 results.
constexpr Range heights[] = {{0.32f, 0.55f}, {0.40f, 0.65f}, {0.45f, 0.75f}, {0.60f, 0.95f}};

// The overlap of two outlines: 1 if they are identical.
float Similarity(const Picture& a, const Picture& b) {
    // Shared pixels divided by those in either outline: 900 of 1000 give 0.9. Two empty masks give
    // 0, not a division by zero. The second picture must be at least as large as the first.
    int both = 0, any = 0;
    for (int y = 0; y < a.Height(); y++) {
        for (int x = 0; x < a.Width(); x++) {
            const bool inA = a.At(x, y).a > 0.5f, inB = b.At(x, y).a > 0.5f;
            both += inA && inB;
            any += inA || inB;
        }
    }
    return float(both) / float(std::max(1, any));
}

// The widest row of the part that hides the cell behind.
int WidthAboveHalf(const Picture& mask) {
    int widest = 0;
    for (int y = 0; y < middleRow - cellWidth / 2; y++) {
        int width = 0;
        for (int x = 0; x < mask.Width(); x++) width += mask.At(x, y).a > 0.5f;
        widest = std::max(widest, width);
    }
    return widest;
}

}  // namespace

std::vector<std::string> FindFaults(const Country& country, const std::vector<RenderResult>& results) {
    std::vector<std::string> faults;
    const auto report = [&](size_t i, const std::string& fault) {
        faults.push_back(fmt::format("{} {} '{}' {}", country.code, i + 1, country.buildings[i].name, fault));
    };
    for (size_t i = 0; i < results.size(); i++) {
        const Region outline = results[i].mask.VisibleRegion();
        // Without an outline the other measures mean nothing, so they are skipped.
        if (outline.width == 0) {
            report(i, "is empty");
            continue;
        }
        // An outline that starts at row 224 is (384 - 224) / 320 = 0.5 cells high.
        const float height = float(middleRow - outline.y) / cellWidth;
        const Range range = heights[i / 4];
        if (height < range.low - 0.005f || height > range.high + 0.005f)
            report(i, fmt::format("is {:.2f} cells high: {:.2f} to {:.2f} is right for its level", height, range.low,
                                  range.high));
        // Touching the border counts as too wide, because anything beyond it would be cut off.
        if (outline.x == 0 || outline.x + outline.width == results[i].mask.Width()) report(i, "is wider than its cell");
        if (const int width = WidthAboveHalf(results[i].mask); width > cellWidth / 2)
            report(i,
                   fmt::format("hides the cell behind: {} of {} pixels wide above half a cell", width, cellWidth / 2));
        if (results[i].lights.VisibleRegion().width == 0) report(i, "has no light for the night");
        // Compares with earlier buildings only, so a pair is reported once, under the higher
        // level.
        for (size_t other = 0; other < i; other++) {
            if (const float likeness = Similarity(results[i].mask, results[other].mask); likeness > 0.88f)
                report(i, fmt::format("has the outline of '{}' ({:.2f})", country.buildings[other].name, likeness));
        }
    }
    return faults;
}
