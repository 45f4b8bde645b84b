/*
 * Paints the layers of a prize wheel, each as a sprite of its own, so that they can be stacked,
 * turned and tinted separately. Wood and Disc fill the inner circle, Shade darkens it, Rim is a
 * ring around it, and Hub covers the centre. All are drawn from circles, lines and PointOnCircle,
 * with sines instead of random numbers, so each run gives the same pictures. AddWheel adds them to
 * the atlas.
 */
#include <array>
#include <cmath>
#include <numbers>

#include "tools/art/older/Older.h"
#include "tools/art/picture/Shapes.h"

// A fairground wheel, 560 wide. Its sectors are tinted parts of the white disc; plain wood is visible between them.

using namespace table;

namespace {

// Radii of the whole wheel and of the area within the rim; the sheets are twice as wide.
constexpr double rim = 280, face = 232;
constexpr int pegs = 24;

// 0 degrees points to the right, and angles grow clockwise because y points down. `middle` must be
// half the size of the sheet: the default suits Rim, while Wood passes `face`.
std::pair<double, double> PointOnCircle(double radius, double degrees, double middle = rim) {
    const double angle = degrees * std::numbers::pi / 180;
    return {middle + radius * std::cos(angle), middle + radius * std::sin(angle)};
}

// Boards that meet in the middle, each with its grain.
Picture Wood() {
    constexpr std::array tones{0xC99257u, 0xBC8349u, 0xD09C63u, 0xC28A50u};
    Canvas sheet(2 * face, 2 * face);
    constexpr int boards = 12;
    for (int i = 0; i < boards; ++i) {
        const double from = i * 360.0 / boards, to = (i + 1) * 360.0 / boards;
        std::vector<std::pair<double, double>> wedge{{face, face}};
        // The arc is made of short lines. The extra 0.1 keeps a rounding error from dropping the
        // last point, which would leave a gap before the next board.
        for (double at = from; at <= to + 0.1; at += 1.5) wedge.push_back(PointOnCircle(face, at, face));
        // Twelve boards and four tones: the last board and the first also differ.
        sheet.Line(wedge, true).Fill(tones[size_t(i) % tones.size()]);
        for (int grain = 1; grain < 6; ++grain) {
            // Five lines per board, 5 degrees apart, each shifted by up to 0.9 degrees.
            const double at = from + (to - from) * grain / 6 + 0.9 * std::sin(i * 5.0 + grain * 2.3);
            // The grain starts 46 to 83 from the centre. The hub has a radius of 46 and covers the
            // part left free, where the lines would crowd together.
            const double start = 46 + 37 * std::fabs(std::sin(i * 1.7 + grain * 3.1));
            sheet.Line({PointOnCircle(start, at, face), PointOnCircle(face - 14 - 9 * (grain % 3), at + 0.7, face)})
                .Stroke(1.1, 0x7C4B22, 0.28);
        }
        sheet.Line({{face, face}, PointOnCircle(face, from, face)}).Stroke(2.4, 0x6F4320, 0.55);
    }
    return sheet.ToPicture();
}

Picture Disc() {
    Canvas sheet(2 * face, 2 * face);
    sheet.Circle(face, face, face - 0.5).Fill(0xFFFFFF);
    return sheet.ToPicture();
}

// Shades the sectors towards the rim and the hub. White, to be tinted dark.
Picture Shade() {
    constexpr auto size = static_cast<int>(4 * face);
    return DrawGlow(size, size, [](float x, float y) {
        constexpr auto middle = static_cast<float>(2 * face);
        const float out = std::hypot(x - middle, y - middle) / middle;
        if (out > 0.999f) return 0.0f;
        // Darkness at the rim starts at 0.8 of the radius and grows with the square: 0.085 at 0.9,
        // 0.34 at the edge. The one at the hub falls evenly from 0.22 to nothing at 0.34 of the
        // radius.
        const float edge = std::max(0.0f, (out - 0.8f) / 0.2f);
        const float hollow = std::max(0.0f, 1 - out / 0.34f);
        return 0.34f * edge * edge + 0.22f * hollow;
    });
}

Picture Rim() {
    Canvas sheet(2 * rim, 2 * rim);
    sheet.Circle(rim, rim, rim - 0.5).Fill({{0, 0x8A5632}, {0.5, 0x6D4025}, {1, 0x4E2B17}});
    sheet.Circle(rim, rim, rim - 5).Stroke(2.5, {{0, 0xC58C5B, 0.8}, {0.6, 0x8A5632, 0.1}});
    for (int i = 0; i < 8; ++i) {  // joints of its eight pieces
        // The joints lie at 22.5 degrees and each 45 further, halfway between two pegs, which are
        // 15 degrees apart.
        sheet.Line({PointOnCircle(face + 8, i * 45 + 22.5), PointOnCircle(rim - 4, i * 45 + 22.5)})
            .Stroke(1.6, 0x32190C, 0.6);
    }
    for (const double radius : {face + 9, rim - 12}) sheet.Circle(rim, rim, radius).Stroke(1.2, 0x3B2010, 0.5);
    sheet.Circle(rim, rim, face + 3).Stroke(7, {{0, darkBrass}, {0.5, brass}, {1, 0xFFE7A6}});
    for (int i = 0; i < pegs; ++i) {
        const auto [x, y] = PointOnCircle(rim - 9, i * 360.0 / pegs);
        // Each peg is painted from the bottom up: shadow, dark edge, brass head, highlight.
        sheet.Circle(x + 1, y + 3, 6.6).Fill(0x1A0C05, 0.45);
        sheet.Circle(x, y, 6.4).Fill(darkBrass);
        sheet.Circle(x, y - 0.6, 5.4).Fill({{0, 0xFFE9AE}, {0.55, brass}, {1, 0xC08A2C}});
        sheet.Circle(x - 1.6, y - 2.2, 1.5).Fill(0xFFFFFF, 0.9);
    }
    // Must come last, since the first circle filled the whole sheet. The hole is 1 smaller than
    // the disc in radius, so that the rim overlaps it and no gap shows.
    sheet.Circle(rim, rim, face - 1).Clear();
    return sheet.ToPicture();
}

Picture Hub() {
    Canvas sheet(120, 120);
    // The centre is at y 58, not 60, which leaves more room for the shadow below. Whoever places
    // the hub has to allow for this.
    sheet.Shadow(5, 7, 0x1A0C05, 0.5, [](Canvas& shadow) { shadow.Circle(60, 58, 45).Fill(0); });
    sheet.Circle(60, 58, 46).Fill({{0, 0xFFE7A6}, {0.5, brass}, {1, darkBrass}});
    sheet.Circle(60, 58, 39).Fill({{0, darkBrass}, {1, 0xF7D27A}});
    sheet.Circle(60, 58, 36).Fill({{0, 0xF5CC6A}, {1, 0xC08A2C}});
    std::vector<std::pair<double, double>> star;
    for (int i = 0; i < 16; ++i) {
        // Outer and inner points alternate, which gives a star of eight rays with the first one
        // upwards.
        const double angle = i * std::numbers::pi / 8, radius = i % 2 ? 12 : 29;
        star.emplace_back(60 + radius * std::sin(angle), 58 - radius * std::cos(angle));
    }
    sheet.Line(star, true).Fill({{0, 0x8A5632}, {1, walnut}});
    sheet.Circle(60, 58, 8).Fill({{0, 0xFFF2CE}, {1, brass}});
    return sheet.ToPicture();
}

// The pointer, of leather and brass. Its pivot is 18 below the upper edge; its tip is 84 below the pivot.
Picture Pointer() {
    Canvas sheet(72, 112);
    // Returns the shape made smaller by `in`. The tip moves up by 2.6 times as much as the sides
    // move in, because the sides meet there at a sharp angle: for 4 it goes from 102 to 91.6.
    const auto outline = [](double in) {
        std::vector<std::pair<double, double>> points;
        for (int i = 0; i <= 24; ++i) {  // the round head, from its left end over the top
            // Runs from 190.8 to -10.8 degrees, slightly more than half a circle, so that the head
            // curves in before the straight sides begin.
            const double angle = std::numbers::pi * (1.06 - 1.12 * i / 24);
            points.emplace_back(36 + (26 - in) * std::cos(angle), 26 - (24 - in) * std::sin(angle));
        }
        points.emplace_back(38.5 - in * 0.2, 102 - 2.6 * in);
        points.emplace_back(33.5 + in * 0.2, 102 - 2.6 * in);
        return points;
    };
    sheet.Shadow(5, 5, 0x0A0F20, 0.5, [&](Canvas& shadow) { shadow.Line(outline(0), true).Fill(0); });
    sheet.Line(outline(0), true).Fill({{0, 0xFFE7A6}, {0.5, brass}, {1, darkBrass}});
    sheet.Line(outline(4), true).Fill({{0, 0xE8624A}, {1, 0xA93020}});
    sheet.Circle(36, 26, 9).Fill({{0, 0xFFF2CE}, {0.6, brass}, {1, darkBrass}});
    sheet.Circle(33.5, 23, 2.4).Fill(0xFFFFFF, 0.9);
    return sheet.ToPicture();
}

// White glass in a brass socket, to be tinted.
Picture Bulb() {
    Canvas sheet(20, 20);
    sheet.Circle(10, 10, 9.4).Fill({{0, darkBrass}, {1, 0xF7D27A}});
    sheet.Circle(10, 10, 7).Fill({{0, 0xFFFFFF}, {1, 0xD8D0C0}});
    return sheet.ToPicture();
}

}  // namespace

void AddWheel(Atlas& atlas) {
    atlas.Add("wheel_wood", Wood());
    atlas.Add("wheel_disc", Disc());
    atlas.Add("wheel_shade", Shade());
    atlas.Add("wheel_rim", Rim());
    atlas.Add("wheel_hub", Hub());
    atlas.Add("wheel_pointer", Pointer());
    atlas.Add("wheel_bulb", Bulb());
}
