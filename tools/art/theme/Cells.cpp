/*
 * Models the ground of a cell as a stack of thin boxes in the colours of a country, and renders it
 * by day only. Filled and empty cells share one view and the same outer measures, so either can
 * take the other's place on the board. The star has a small view of its own.
 */
#include "tools/art/theme/Cells.h"

#include "tools/art/caster/Caster.h"
#include "tools/art/kit/Outlines.h"

namespace {

// 16 pixels more at the top and bottom than buildings: space for the slab, with the same centre.
constexpr View onBoard{.height = 512, .middle = {168, 400}, .samples = 5, .hasGround = false};

// Scales each channel separately and rounds down: 200 at 0.92 becomes 184. The factor must not
// exceed 1, or a bright channel would spill into the next.
unsigned Shaded(unsigned colour, float factor) {
    const auto channel = [&](int shift) { return unsigned((colour >> shift & 255) * factor) << shift; };
    return channel(16) | channel(8) | channel(0);
}

// Soil at the bottom, a kerb at the top: 9.6 wide and 1.4 thick, with its top at height 0.
void Slab(Model& m, Ground ground) {
    // The soil ends at -0.3 and the kerb begins at -0.45; the overlap hides the rounded edges
    // between them.
    m.Box({0.2, 0.2, -1.4, 9.6, 9.6, 1.1}, {ground.side}, 0.3);
    m.Box({0.2, 0.2, -0.45, 9.6, 9.6, 0.45}, {ground.top}, 0.22);
}

void Panel(Model& m, Block block, unsigned colour) { m.Box(block, {colour}, 0.05); }

}  // namespace

Picture DrawCell(const Country& country, CellStyle style, float enlargement) {
    // The order has to match that of CellStyle, whose value is the index.
    const Ground ground = std::array{country.garden, country.street, country.paving, country.gilded}[int(style)];
    const unsigned inner = Shaded(ground.top, 0.92f);
    Model m;
    Slab(m, ground);
    switch (style) {
        case CellStyle::Garden:
        case CellStyle::Street: Panel(m, {0.95, 0.95, -0.1, 8.1, 8.1, 0.13}, inner); break;
        case CellStyle::Paving:
            // A grid of three by three with joints of 0.1. Panel 5 is in column 2 and row 1, at
            // (6.5, 3.6).
            for (int i = 0; i < 9; i++)
                Panel(m, {0.7f + i % 3 * 2.9f, 0.7f + i / 3 * 2.9f, -0.1, 2.8, 2.8, 0.14}, inner);
            break;
        case CellStyle::Gilded:
            m.Box({0.6, 0.6, -0.1, 8.8, 8.8, 0.13}, Metal(0xF2B632), 0.04);
            // Higher than the metal and smaller by 0.35 on each side, so the metal remains as a
            // frame.
            Panel(m, {0.95, 0.95, -0.1, 8.1, 8.1, 0.17}, ground.top);
            break;
    }
    return Render(m, onBoard.Enlarged(enlargement)).day;
}

Picture DrawEmptyCell(const Country& country) {
    Model m;
    const Paint rim{country.empty}, floor{Shaded(country.empty, 0.95f)};
    m.Box({0.2, 0.2, -1.4, 9.6, 9.6, 1.1}, {Shaded(country.empty, 0.86f)}, 0.3);
    // A recessed floor between four low edges.
    m.Box({0.2, 0.2, -0.45, 9.6, 9.6, 0.2}, floor, 0.05);
    // The second edge ends at 8.9 + 0.9 = 9.8, flush with the slab. The floor lies 0.25 below the
    // rim.
    for (const float side : {0.2f, 8.9f}) {
        m.Box({side, 0.2, -0.45, 0.9, 9.6, 0.45}, rim, 0.15);
        m.Box({0.2, side, -0.45, 9.6, 0.9, 0.45}, rim, 0.15);
    }
    return Render(m, onBoard).day;
}

Picture DrawBonusStar() {
    Model m;
    m.Within(FacingCamera(12, 8),
             [&] { m.Plate({{-1, 0, 0}, {1, 0, 0}, 1}, StarShape(5, 1.25, 0.62), 0.5, 0.2, {0xFFCB3D}, {0xF4A51E}); });
    return Render(m, {.width = 64, .height = 64, .middle = {32, 33}, .samples = 6, .hasGround = false}).day;
}
