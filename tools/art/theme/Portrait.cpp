/*
 * Turns the models of a country's buildings into finished pictures. RenderBuilding supplies the
 * day, mask and lights of one level; the silhouette works on such a mask and the badge on a
 * picture of a building. The group of the finest buildings is rendered afresh, since it needs a
 * larger scale and the slabs beneath.
 */
#include "tools/art/theme/Portrait.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "tools/art/picture/Shapes.h"
#include "tools/art/theme/Cells.h"

namespace {

// Higher levels are lit more at night; the highest one is as bright as by day. Neighbouring levels have windows of
// different colours.
Night NightOf(const Building& building, int level) {
    // Four levels share a rank, while the colour of the panes changes with each level. Level 7 has
    // rank 1, with panes at 0.6 and floodlight at 0.34, and colour 7 % 4 = 3.
    constexpr struct {
        float panes, flood;
    } ranks[] = {{0.5f, 0.18f}, {0.6f, 0.34f}, {0.68f, 0.5f}, {0.5f, 0.62f}};
    constexpr unsigned warmth[] = {0xFFC873, 0xFFE39A, 0xFFB45E, 0xFFF0C4};
    const auto& rank = ranks[(level - 1) / 4];
    if (level == 16) return {0.72f, 0xFFDF8C, building.floodlight, 0.96f};
    return {rank.panes, warmth[level % 4], building.floodlight, rank.flood};
}

// The pixels that are connected with the given one, which are removed from `isFilled`.
std::vector<int> TakeConnected(std::vector<bool>& isFilled, int width, int first) {
    // The list is also the queue: pixels appended in the loop are visited later by the same loop.
    // It runs by index because appending may move the elements.
    std::vector<int> found{first};
    isFilled[size_t(first)] = false;
    for (size_t i = 0; i < found.size(); i++) {
        const int at = found[i], x = at % width;
        // Left and right need a check of the column, as the pixels are numbered row by row. In a
        // picture 10 wide, pixel 20 follows pixel 19 but starts the next row.
        for (const auto& [next, isInRow] :
             {std::pair{at - 1, x > 0}, {at + 1, x + 1 < width}, {at - width, true}, {at + width, true}}) {
            if (!isInRow || next < 0 || next >= int(isFilled.size()) || !isFilled[size_t(next)]) continue;
            // Cleared when found, not when visited; otherwise several neighbours could add the
            // same pixel.
            isFilled[size_t(next)] = false;
            found.push_back(next);
        }
    }
    return found;
}

}  // namespace

RenderResult RenderBuilding(const Country& country, int level) {
    // Levels count from 1. A level outside 1 to 16 makes at() throw.
    const Building& building = country.buildings.at(size_t(level - 1));
    Model model;
    building.build(model);
    RenderResult result = Render(model, {.night = NightOf(building, level)});
    // The blurred copy goes below the sharp lights as a faint glow. The mask is left alone, so the
    // glow doesn't widen the outline that is checked.
    Picture glowing(result.lights.Width(), result.lights.Height());
    glowing.Draw(result.lights.Blurred(10), 0, 0, 0.55f);
    glowing.Draw(result.lights, 0, 0);
    result.lights = glowing;
    return result;
}

Picture DrawFinestBuildings(const Country& country) {
    constexpr float ENLARGEMENT = 1.5f;
    constexpr int GROUND_LOWER = 16;  // the slab's picture begins higher than the building's
    constexpr Vec2 SIZE{700, 640}, FRONT{350, 500};
    struct Place {
        int level;
        Vec2 centre;
    };
    const View view = View{}.Enlarged(ENLARGEMENT);
    Picture group(int(SIZE.x * ENLARGEMENT), int(SIZE.y * ENLARGEMENT));
    // Drawn from back to front: the highest building stands 96 pixels further up, and the two
    // others may cover its lower parts.
    for (const auto& [level, centre] : {Place{16, {0, -96}}, {12, {-176, 0}}, {7, {176, 0}}}) {
        Model model;
        country.buildings.at(size_t(level - 1)).build(model);
        // Positions are given before enlargement. Subtracting the view's middle turns the place of
        // the cell's centre into the upper left corner of the picture.
        const int x = int((FRONT.x + centre.x) * ENLARGEMENT - view.middle.x);
        const int y = int((FRONT.y + centre.y) * ENLARGEMENT - view.middle.y);
        // The slab goes first, so that the building stands on it. Its picture starts 16 * 1.5 = 24
        // pixels higher, which brings both centres together.
        group.Draw(DrawCell(country, CellStyleOf(level), ENLARGEMENT), x, y - int(GROUND_LOWER * ENLARGEMENT));
        group.Draw(Render(model, view).day, x, y);
    }
    return group;
}

Picture DrawSilhouette(const Picture& mask) {
    const int width = mask.Width(), height = mask.Height();
    std::vector<bool> isFilled(size_t(width) * height);
    for (int i = 0; i < width * height; i++) isFilled[size_t(i)] = mask.At(i % width, i / width).a > 0.5f;
    std::vector<int> largest;
    // Finds the largest connected part and drops the rest, such as loose specks. Each part is
    // removed from isFilled as it is taken, so no pixel is searched twice. Of equal parts the
    // first remains, and an empty mask leaves the list empty.
    for (int i = 0; i < width * height; i++) {
        if (!isFilled[size_t(i)]) continue;
        std::vector<int> part = TakeConnected(isFilled, width, i);
        if (part.size() > largest.size()) largest = std::move(part);
    }
    // With the half-transparent pixels of its edge.
    Picture silhouette(width, height);
    // Parts were separated at half opacity, which cuts off the soft edge. Copying the mask within
    // one pixel of the part brings it back; the limits keep this inside the picture.
    for (const int at : largest) {
        for (int y = std::max(at / width - 1, 0); y <= std::min(at / width + 1, height - 1); y++) {
            for (int x = std::max(at % width - 1, 0); x <= std::min(at % width + 1, width - 1); x++)
                silhouette.At(x, y) = mask.At(x, y);
        }
    }
    return silhouette.Resized(width / 2, height / 2);
}

Picture DrawBadge(const Country& country, const Picture& building, int size) {
    // Measures are for a badge of 160 pixels: at a size of 320 a unit is 2 and the ring 18 pixels
    // wide.
    const float unit = size / 160.0f, middle = size / 2.0f, ring = 9 * unit;
    const auto disc = [&](float radius) {
        return DrawShape(size, size, [=](float x, float y) { return std::hypot(x - middle, y - middle) < radius; });
    };
    Picture scene(size, size);
    for (int y = 0; y < size; y++) {
        const float share = float(y) / size;
        for (int x = 0; x < size; x++)
            scene.At(x, y) = Colour(country.sky.top) * (1 - share) + Colour(country.sky.bottom) * share;
    }
    // The whole building, slightly above the lower edge of the ring.
    const Region visible = building.VisibleRegion();
    const Picture cut = building.Crop(visible);
    // The tighter limit decides, so the building keeps its proportions. At size 160, one of 200 by
    // 244 pixels gets 122 / 244 = 0.5. The visible region must not be empty, as its sides are
    // divisors.
    const float scale = std::min(122 * unit / visible.height, 116 * unit / visible.width);
    const Picture small = cut.Resized(int(visible.width * scale), int(visible.height * scale));
    scene.Draw(small, (size - small.Width()) / 2, size - int(18 * unit) - small.Height());

    // The radii are 71 and 79 at size 160; what the larger disc has beyond the smaller is the
    // ring.
    const Picture inside = disc(middle - ring), whole = disc(middle - 1);
    Picture badge = whole;
    for (int y = 0; y < size; y++) {
        // The opacity of the inner disc is the weight of the scene. At 1 only the scene shows and
        // at 0 the outer disc stays as it is; the values between make the inner edge of the ring
        // smooth.
        for (int x = 0; x < size; x++)
            badge.At(x, y) = scene.At(x, y) * inside.At(x, y).a + badge.At(x, y) * (1 - inside.At(x, y).a);
    }
    return badge;
}
