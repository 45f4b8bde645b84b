// Renders the parts of a postcard: `art_postcard FOLDER` writes the atlas postcard. One pixel is one unit of the card,
// which is 1080 x 1350.
//   wood_1, wood_2                 planks of the table, as wide as the picture
//   paper, edge_across, edge_down, edge_corner    its paper, for mirrored tiling; the corner is the upper left one
//   stamp, postmark, ribbon        postmark and ribbon are white and grey, to be tinted
//   photo_corner, envelope         larger than their display size

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numbers>

#include "tools/art/interface/Canvas.h"
#include "tools/art/picture/Atlas.h"
#include "tools/art/picture/Shapes.h"

namespace {

constexpr double TWO_PI = 2 * std::numbers::pi;

// A hash without state: the same x and y give the same value, from 0 to 1 inclusive, on every run.
// Unsigned arithmetic lets the products wrap, and negative coordinates work too.
float RandomAt(int x, int y) {
    unsigned n = unsigned(x) * 374761393u + unsigned(y) * 668265263u;
    n = (n ^ n >> 13) * 1274126177u;
    return float((n ^ n >> 16) & 0xFFFF) / 65535;
}

// Smooth noise with one value per unit.
float Noise(float x, float y) {
    // floor rounds down for negative positions as well, so the shares stay between 0 and 1. The
    // result is a weighted mean of four corner values and stays in that range too, which the
    // limits further down depend on.
    const float fx = std::floor(x), fy = std::floor(y);
    const auto soft = [](float t) { return t * t * (3 - 2 * t); };
    const float u = soft(x - fx), v = soft(y - fy);
    const int i = int(fx), k = int(fy);
    const float low = std::lerp(RandomAt(i, k), RandomAt(i + 1, k), u);
    return std::lerp(low, std::lerp(RandomAt(i, k + 1), RandomAt(i + 1, k + 1), u), v);
}

Pixel Lerp(const Pixel& a, const Pixel& b, float share) { return a * (1 - share) + b * share; }

// --- the table

Picture DrawPlank(int number) {
    constexpr int wide = 1080, high = 150;
    const Pixel dark = Colour(0x3B2418), light = Colour(0x6E4629), seam = Colour(0x1E110B);
    // Moves each plank to its own stretch of noise. Bend and fibre span about 6.5 and 16.2 units
    // in x, less than the step of 40, so two planks do not repeat each other there.
    const float from = float(number) * 40;
    Picture plank(wide, high);
    for (int y = 0; y < high; y++)
        for (int x = 0; x < wide; x++) {
            const float bend = 9 * Noise(x * 0.006f + from, y * 0.02f);
            const float rings = 0.5f + 0.5f * std::sin((y + bend * 5) * 0.21f + from);
            // Slow in x and fast in y, so the noise is drawn out into long streaks along the
            // plank.
            const float fibre = Noise(x * 0.015f + from, y * 1.1f), fine = Noise(x * 0.06f, y * 2.3f + from);
            Pixel pixel =
                Lerp(dark, light, std::clamp(0.15f + 0.35f * rings + 0.35f * fibre + 0.2f * fine, 0.0f, 1.0f));
            // Zero in the first and last row, which become pure seam; from the third pixel inward
            // the wood shows fully.
            const float edge = float(std::min(y, high - 1 - y));
            plank.At(x, y) = Lerp(seam, pixel, std::clamp(edge / 3, 0.0f, 1.0f));
        }
    return plank;
}

// --- paper

constexpr int EDGE_WIDTH = 20;
const Pixel paper = Colour(0xFBF7EC), lip = Colour(0xE3D8C3);

Picture DrawPaper() {
    constexpr int side = 256;
    Picture picture(side, side);
    for (int y = 0; y < side; y++)
        for (int x = 0; x < side; x++) {
            // The noise does not repeat after 256 pixels, so plain tiling would show seams;
            // mirrored tiles meet in equal pixels. The shares add up to 1, so lip makes up 16
            // percent at most.
            const float grain = 0.6f * Noise(x * 0.5f, y * 0.5f) + 0.4f * Noise(x * 0.03f, y * 0.03f);
            picture.At(x, y) = Lerp(paper, lip, 0.16f * grain);
        }
    return picture;
}

// The distance of the torn edge from the outermost line, at a position along it.
float TornEdgeDepth(float along) {
    // The shares add up to between 0.08 and 0.95, so the tear lies 1.6 to 19 pixels in and never
    // leaves the strip.
    return EDGE_WIDTH *
           (0.08f + 0.5f * Noise(along * 0.045f, 3) + 0.25f * Noise(along * 0.16f, 9) + 0.12f * Noise(along * 0.7f, 5));
}

Pixel EdgeColour(float within) {  // pixels from the torn line
    // Outside the line the second factor is 0 and the pixel is empty; over the first pixel inside
    // it rises to 1, which smooths the border. The colour takes 7 pixels to turn from lip to
    // paper.
    return Lerp(lip, paper, std::clamp(within / 7, 0.0f, 1.0f)) * std::clamp(within, 0.0f, 1.0f);
}

Picture DrawEdge(int length, bool isAcross) {
    Picture edge(isAcross ? length : EDGE_WIDTH, isAcross ? EDGE_WIDTH : length);
    for (int i = 0; i < length; i++)
        for (int k = 0; k < EDGE_WIDTH; k++) {
            // k counts inward from the outer border in both directions. The offset 777 gives the
            // vertical edge a tear of its own; DrawCorner relies on the same number.
            edge.At(isAcross ? i : k, isAcross ? k : i) =
                EdgeColour(k + 0.5f - TornEdgeDepth(i + (isAcross ? 0.0f : 777.0f)));
        }
    return edge;
}

Picture DrawCorner() {
    Picture corner(EDGE_WIDTH, EDGE_WIDTH);
    const float across = TornEdgeDepth(0), down = TornEdgeDepth(777);  // offsets at which both torn edges begin
    for (int y = 0; y < EDGE_WIDTH; y++)
        for (int x = 0; x < EDGE_WIDTH; x++) {
            const float u = EDGE_WIDTH - x - 0.5f, v = EDGE_WIDTH - y - 0.5f;
            // A quarter ellipse around the lower right corner that links the two tears. Near the
            // right border u is almost 0, so the next line yields about y + 0.5 - across, the same
            // value DrawEdge uses in its first column, and the edge continues without a step.
            const float reach = std::hypot(u / (EDGE_WIDTH - down), v / (EDGE_WIDTH - across));
            corner.At(x, y) = EdgeColour((1 - reach) * (EDGE_WIDTH - across));
        }
    return corner;
}

// --- stamp, postmark and other objects on it

constexpr int STAMP_WIDE = 216, STAMP_HIGH = 264;

Picture DrawStamp() {
    constexpr float tooth = 7, gap = 24;
    const Picture shape = DrawShape(STAMP_WIDE, STAMP_HIGH, [](float x, float y) {
        // The signed distance to the nearest multiple of 24: 30 gives 6 and 47 gives -1. The stamp
        // measures 9 by 11 gaps, so a hole also falls on each corner; another size should stay a
        // multiple of the gap.
        const auto near = [](float along) { return along - gap * std::round(along / gap); };
        const float u = near(x), v = near(y);
        const auto hole = [](float a, float b) { return a * a + b * b < tooth * tooth; };
        return !hole(u, y) && !hole(u, y - STAMP_HIGH) && !hole(v, x) && !hole(v, x - STAMP_WIDE);
    });
    Picture stamp(STAMP_WIDE, STAMP_HIGH);
    for (int y = 0; y < STAMP_HIGH; y++)
        for (int x = 0; x < STAMP_WIDE; x++)
            stamp.At(x, y) = Lerp(Colour(0xFFFFFF), lip, 0.2f * Noise(x * 0.4f, y * 0.4f)) * shape.At(x, y).a;
    return stamp;
}

// Wavy lines to the right of two rings, with uneven ink.
Picture DrawPostmark() {
    constexpr int wide = 430, high = 190;
    constexpr float middle = 95;
    Picture mark = DrawShape(wide, high, [](float x, float y) {
        const float from = std::hypot(x - middle, y - middle);
        if (std::abs(from - 90) < 3.2f || std::abs(from - 70) < 1.8f) return true;
        // Must follow the ring test, because the rings themselves lie within 96. It keeps the
        // waves out of the rings and off the last pixels on the right.
        if (from < 96 || x > wide - 4) return false;
        for (int i = 0; i < 4; i++) {
            // The four lines lie 51 and 17 above and below the middle and swing by 9, so they stay
            // between 35 and 155.
            const float wave = middle + (i - 1.5f) * 34 + 9 * std::sin(x * float(TWO_PI) / 84);
            if (std::abs(y - wave) < 3.2f) return true;
        }
        return false;
    });
    for (int y = 0; y < high; y++)
        for (int x = 0; x < wide; x++) {
            // Noise above about 0.31 already gives full ink, so only some patches fade, and none
            // below 0.35 at this step.
            const float taken = std::clamp(3.2f * Noise(x * 0.09f, y * 0.09f + 70), 0.35f, 1.0f);
            mark.At(x, y) = mark.At(x, y) * (taken * (0.75f + 0.25f * Noise(x * 0.9f, y * 0.9f)));
        }
    return mark;
}

Picture DrawRibbon() {  // grey, so that its folds stay visible when tinted
    Canvas canvas(200, 44);
    const auto tail = [&](double x, double in, double out) {
        // The notch is computed from out toward x, so one formula serves both sides: 13.2 on the
        // left and 186.8 on the right.
        canvas.Line({{x, 12}, {out, 12}, {out - (out - x) * 0.35, 26}, {out, 40}, {x, 40}}, true).Fill(0xB9B9B9);
        canvas.Line({{x, 40}, {in, 40}, {in, 34}}, true).Fill(0x6E6E6E);
    };
    tail(34, 22, 2);
    tail(166, 178, 198);
    // Drawn last to cover the upper part of the tails; only the dark folds and the tails' lower
    // ends show beneath it.
    canvas.Round({22, 3, 156, 32}, 3).Fill({{0, 0xFFFFFF}, {1, 0xE4E4E4}});
    return canvas.ToPicture();
}

// A holder for one corner of a photograph, the lower left one.
Picture DrawPhotoCorner() {
    Canvas canvas(130, 130);
    canvas.Shadow(2, 5, 0x1B2338, 0.4, [](Canvas& c) { c.Line({{14, 14}, {14, 116}, {116, 116}}, true).Fill(0); });
    canvas.Line({{14, 14}, {14, 116}, {116, 116}}, true).Fill({{0, 0xFFFDF6}, {1, 0xEADFC9}});
    canvas.Line({{22, 34}, {22, 108}, {96, 108}}, true).Stroke(1.6, 0xC9B99A);
    return canvas.ToPicture();
}

Picture DrawEnvelope() {
    Canvas canvas(320, 230);
    const Canvas::Box body{20, 14, 280, 190};
    canvas.Shadow(6, 10, 0x1B2338, 0.3, [&](Canvas& c) { c.Round(body, 12).Fill(0); });
    canvas.Round(body, 12).Fill({{0, 0xFFFDF6}, {1, 0xF1E8D6}});
    for (const double side : {0.0, 1.0}) {
        const double x = 24 + side * 272;
        // Both lines end at y = 110, above the flap's tip at 132, so the flap drawn next hides
        // where they meet.
        canvas.Line({{x, 198}, {160, 110}}).Stroke(2.4, 0xDCCDB1);
    }
    canvas.Line({{24, 18}, {160, 132}, {296, 18}}, true).Fill({{0, 0xFFFFFF}, {1, 0xF4ECDC}});
    // The same points as the fill, but left open, so no crease is drawn along the top edge.
    canvas.Line({{24, 18}, {160, 132}, {296, 18}}).Stroke(2.4, 0xD3C2A2);
    canvas.Circle(160, 122, 27).Fill({{0, 0xFF7E52}, {1, 0xD94B22}});
    canvas.Circle(160, 122, 20).Stroke(2.4, 0xFFB497);
    canvas.Line({{150, 131}, {150, 118}, {160, 109}, {170, 118}, {170, 131}}, true).Fill(0xFFF4EC);
    return canvas.ToPicture();
}

}  // namespace

// Any other number of arguments ends with status 2 before a picture is drawn.
int main(int count, char** arguments) {
    if (count != 2) {
        fmt::print(stderr, "usage: {} FOLDER\n", arguments[0]);
        return 2;
    }
    Atlas atlas(100);
    atlas.Add("wood_1", DrawPlank(1));
    atlas.Add("wood_2", DrawPlank(2));
    atlas.Add("paper", DrawPaper());
    atlas.Add("edge_across", DrawEdge(330, true));
    atlas.Add("edge_down", DrawEdge(313, false));
    atlas.Add("edge_corner", DrawCorner());
    atlas.Add("stamp", DrawStamp());
    atlas.Add("postmark", DrawPostmark());
    atlas.Add("ribbon", DrawRibbon());
    atlas.Add("photo_corner", DrawPhotoCorner());
    atlas.Add("envelope", DrawEnvelope());
    atlas.Write(arguments[1], "postcard");
    return 0;
}
