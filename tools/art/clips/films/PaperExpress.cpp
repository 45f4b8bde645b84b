// A pop-up book and the train that runs through it, all cut from paper.

#include <algorithm>

#include "tools/art/clips/PaperTrain.h"
#include "tools/art/places/Land.h"

using namespace Paper;

namespace {

// From (left, 0) over the peaks to (right, 0).
Outline Ridge(float left, float right, std::vector<Vec2> peaks) {
    // Walks the foot from left to right and then the peaks from last to first, so the outline goes
    // round once. The peaks must be listed from left to right, or it crosses itself. The index is
    // signed because it has to reach -1 for the loop to end; with no peaks the loop does not run.
    Outline outline{{left, 0}, {right, 0}};
    for (int i = int(peaks.size()) - 1; i >= 0; i--) outline.push_back(peaks[size_t(i)]);
    return outline;
}

// Cuts a three-pointed silhouette around the foot and lays a sheet of snow on it. Points are
// fractions of half the width and of the height, so mountains of different sizes keep the same
// shape. The summit sits slightly left of the middle, at -0.05.
void Peak(Model& m, Vec2 foot, float width, float height, Paint paint, float layer) {
    const float half = width / 2;
    CutOut(m,
           Ridge(foot.x - half, foot.x + half,
                 {{foot.x - half * 0.45f, height * 0.52f},
                  {foot.x - half * 0.05f, height},
                  {foot.x + half * 0.5f, height * 0.48f}}),
           paint, layer);
    const auto at = [&](float x, float y) { return Vec2{foot.x + half * x, height * y}; };
    // Moves 0.55 towards the viewer per layer and 0.3 more, to bring the snow in front of the
    // mountain it belongs to. The tip of the snow stops at 0.965 of the height: 31.8 on a mountain
    // of 33.
    m.Within(Moved({0, -layer * 0.55f - 0.3f, 0}), [&] {  // its snow
        m.Plate(sheet,
                {at(-0.25f, 0.74f), at(-0.12f, 0.66f), at(-0.02f, 0.76f), at(0.1f, 0.64f), at(0.24f, 0.74f),
                 at(-0.05f, 0.965f)},
                0.1f, 0.02f, white, white);
    });
}

// The sky behind the mountains: paper arches, the largest with a scalloped edge.
void PaperSky(Model& m) {
    Outline outline{{-29, 0}, {29, 0}};
    constexpr int scallops = 11;
    for (int i = 0; i < scallops; i++) {
        for (int k = 0; k < 6; k++) {
            // The bulge is 0 at the start of a scallop and 1.5 halfway, so neighbours meet on the
            // plain arch. With k = 6 left out, the point where two meet is not added twice.
            // Scallop 5 of 0 to 10 peaks exactly at the top, at z = 12 + 31.5 = 43.5.
            const float angle = tau / 2 * (float(i) + k / 6.0f) / scallops, bulge = 1.5f * std::sin(tau / 2 * k / 6.0f);
            outline.push_back({(28 + bulge) * std::cos(angle), 12 + (30 + bulge) * std::sin(angle)});
        }
    }
    // The arc stops one step before its left end, and this point leads it down to the left foot.
    outline.push_back({-29, 12});
    CutOut(m, outline, {0xCDE6EC}, 0, 0.3f);
    for (int i = 0; i < 3; i++) {
        // Three arches, one in front of the other, with half widths of 24, 19.5 and 15 and tops at
        // 37, 32 and 27. As the nearer ones are smaller, a rim of the one behind stays in view.
        Outline ring{{-24 + 4.5f * i, 0}, {24 - 4.5f * i, 0}};
        for (int k = 0; k <= 24; k++) {
            const float angle = tau / 2 * k / 24.0f;
            ring.push_back({(24 - 4.5f * i) * std::cos(angle), 10 + (27 - 5.0f * i) * std::sin(angle)});
        }
        CutOut(m, ring, Lerp(Paint{0xBFE0EA}, Paint{0xFFF0D2}, i / 2.0f), i + 1, 0.15f);
    }
}

// A higher layer is nearer to the viewer. The tall pale peaks stand at the back and the low,
// strongly coloured ones at the front, where they hide the feet of the others.
void Mountains(Model& m) {
    Peak(m, {-13, 0}, 22, 23, sky, 0);
    Peak(m, {14, 0}, 24, 27, sky, 0);
    Peak(m, {1, 0}, 24, 33, blue, 1);
    Peak(m, {-20, 0}, 18, 17, teal, 2);
    Peak(m, {22, 0}, 16, 15, plum, 2);
}

void House(Model& m, float x, float width, float height, Paint wall, Paint roof, float layer) {
    const float half = width / 2;
    CutOut(m, {{x - half, 0}, {x + half, 0}, {x + half, height}, {x - half, height}}, wall, layer, 0.08f);
    // The roof is one layer nearer than the wall and 0.5 wider on both sides, so it covers the
    // wall's upper edge. For a width of 4 it is 3 high.
    CutOut(m, {{x - half - 0.5f, height}, {x + half + 0.5f, height}, {x, height + width * 0.75f}}, roof, layer + 1,
           0.1f);
    m.Within(Moved({0, -layer * 0.55f - 0.3f, 0}), [&] {
        // The windows are centred a quarter of the width left and right of the middle. They start
        // at 0.45 of the wall's height, 1.44 for a wall of 3.2, and are 1 high, so walls must not
        // get much lower.
        for (const float side : {-0.25f, 0.25f})
            m.Box({x + side * width - 0.4f, -0.15f, height * 0.45f, 0.8f, 0.2f, 1.0f}, Lamp(0xFFE2A0), 0.02f);
    });
}

void Village(Model& m) {
    House(m, -5.5f, 4, 3.2f, white, red, 0);
    House(m, 4.8f, 4.4f, 2.8f, {0xF6D9A8}, plum, 0);
    // One layer in front of its neighbours. Its roof lands on layer 2, so the trees get 3 and 4 to
    // stay in front of it.
    House(m, 0, 4, 4.6f, {0xF3C2B0}, blue, 1);
    Fir(m, -2.6f, 0.8f, pine, 4);
    Fir(m, 7.6f, 1.0f, teal, 3);
}

// A hill with a tunnel. This is the right one; the film mirrors it for the left.
void Tunnel(Model& m) {
    CutOut(m, Ridge(-9, 8, {{-8.4f, 4.5f}, {-5.5f, 8.6f}, {-2, 10.2f}, {2, 9.4f}, {5, 7.4f}, {7.3f, 5}}), pine, 0);
    CutOut(m, Ridge(-9, 3.6f, {{-8.8f, 2.6f}, {-6, 5.4f}, {-2.5f, 6}, {1.2f, 4}}), mint, 1);
    Fir(m, -6.2f, 1.2f, teal, 2);
    Fir(m, -3.6f, 0.9f, pine, 3);
    Fir(m, -0.8f, 1.1f, teal, 2);
    // The portal is in front of the track and frames it.
    Outline arch{{4.2f, 0}, {5.0f, 0}};
    // One outline makes the whole portal: up and over the inner arc from x = 5 to 8.8, then back
    // along the outer arc from 9.6 to 4.2. That leaves an opening with no need for a hole in the
    // sheet.
    for (int i = 0; i <= 12; i++) {
        const float angle = i * tau / 24;
        arch.push_back({6.9f - 1.9f * std::cos(angle), 3.2f + 1.9f * std::sin(angle)});
    }
    arch.insert(arch.end(), {{8.8f, 0}, {9.6f, 0}});
    // Runs backwards, from the right end of the arc to the left, so the outline does not cross the
    // opening.
    for (int i = 12; i >= 0; i--) {
        const float angle = i * tau / 24;
        arch.push_back({6.9f - 2.7f * std::cos(angle), 3.2f + 2.7f * std::sin(angle)});
    }
    CutOut(m, arch, coral, 3, 0.1f);
}

void Bridge(Model& m) {
    constexpr float width = 26, height = 6.4f;
    Outline outline{{-width / 2, 0}};
    constexpr int arches = 4;
    // The arches are notches in the lower edge, taken from left to right. With a width of 26 a
    // span is 6.5 and the radius 2.34, so the first notch reaches from -12.09 to -7.41 and the
    // pillars between arches are 1.82 thick. The crowns end at 4.94, which leaves solid paper up
    // to 6.4.
    for (int i = 0; i < arches; i++) {
        const float span = width / arches, middle = -width / 2 + span * (i + 0.5f), radius = span * 0.36f;
        outline.push_back({middle - radius, 0});
        for (int k = 0; k <= 12; k++) {
            // Falls from half a turn to 0, so the arc also runs from left to right and joins the
            // points at the foot on both sides.
            const float angle = tau / 2 * (1 - k / 12.0f);
            outline.push_back({middle + radius * std::cos(angle), 2.6f + radius * std::sin(angle)});
        }
        outline.push_back({middle + radius, 0});
    }
    outline.insert(outline.end(), {{width / 2, 0}, {width / 2, height}, {-width / 2, height}});
    CutOut(m, outline, coral, 0, 0.12f);
    m.Box({-width / 2 - 0.3f, -0.9f, height - 0.3f, width + 0.6f, 0.9f, 0.45f}, white, 0.08f);
}

void River(Model& m) {
    for (int i = 0; i < 3; i++) {
        Outline wave{{-12, 0}, {12, 0}};
        // Runs from right to left, since the foot was drawn from left to right. Nearer waves are
        // 0.6 lower, so a strip of the rear ones shows, and i * 2 shifts the crests against each
        // other. The lowest trough is near 0.4, so the edge stays above the foot.
        for (int k = 24; k >= 0; k--)
            wave.push_back({-12 + float(k), 1.9f - 0.6f * i + 0.3f * std::sin(k * 1.05f + i * 2)});
        CutOut(m, wave, i % 2 ? sky : blue, i, 0.08f);
    }
}

void Sun(Model& m) {
    CutOut(m, StarShape(14, 4.2f, 3.1f), gold, 0, 0.12f);
    // The disc is smaller than the inner radius of the star, so a gold edge remains around it. It
    // moves forward to lie on top.
    m.Within(Moved({0, -0.5f, 0}), [&] { m.Plate(sheet, Circle(2.3f, 36), 0.2f, 0.06f, coral, coral); });
}

void Cloud(Model& m) {
    CutOut(m,
           {{-4, 0},
            {4, 0},
            {4.6f, 0.9f},
            {3.8f, 1.8f},
            {2.4f, 1.9f},
            {1.6f, 3.1f},
            {-0.4f, 3.3f},
            {-1.4f, 2.2f},
            {-3.2f, 2.3f},
            {-4.5f, 1.2f}},
           white, 0, 0.1f);
}

// --- the book and the table

Picture Page(bool isRight) {
    Picture page(340, 300);
    for (int y = 0; y < page.Height(); y++) {
        for (int x = 0; x < page.Width(); x++) {
            // Mirrors the shading, so one formula serves both pages: the right page has its spine
            // at x = 0, the left one at its right edge.
            const float fold = isRight ? x / 340.0f : 1 - x / 340.0f;  // 0 at the spine
            // The first term is the shadow in the fold: the light is about 0.7 at the spine and
            // about 0.93 a tenth of the way out. The second darkens the outer edge by up to 0.05.
            const float light = 1 - 0.3f * std::exp(-fold * 14) - 0.05f * Smoothstep(0.8f, 1, fold);
            const Pixel paper = Lerp(0xF7EBD0, 0xEFDDB8, FractalNoise(x / 50.0f, y / 50.0f) * 0.7f);
            // True inside the printed field, not in the margin around it: the smallest of the four
            // distances is positive when the point is clear of every edge. The margins are 22 at
            // the spine, 16 at the outer edge and 14 above and below.
            const bool isBorder =
                std::min({fold * 340 - 22, (1 - fold) * 340 - 16, float(y) - 14, 300.0f - y - 14}) > 0;
            const Pixel printed = isBorder ? Lerp(paper, Colour(0xB4D6A2), 0.5f) : paper;
            // The light scales the colours and leaves the last value at 1, so the shadow does not
            // make the page transparent.
            page.At(x, y) = {printed.r * light, printed.g * light, printed.b * light, 1};
        }
    }
    return page;
}

void Cover(Model& m) {
    m.Box({-17, -0.4f, -26, 34, 0.8f, 52}, plum, 0.5f);
    m.Within(Moved({0, -0.4f, 0}), [&] {
        // The wall starts at the foot of the cover, z = -26, so shapes centred at 26 lie in the
        // middle of it.
        const Wall face{{-1, 0, -26}, {1, 0, -26}, 1};
        m.Plate(face, RoundedRectangle(29, 47, 2, {0, 26}), 0.12f, 0.04f, gold, gold);
        // One unit smaller both ways than the gold plate and slightly thicker, so half a unit of
        // gold stays visible as a line all round. The disc further down uses the same trick, for a
        // ring of 0.8.
        m.Plate(face, RoundedRectangle(28, 46, 1.6f, {0, 26}), 0.2f, 0.04f, plum, plum);
        for (const float z : {8.0f, 44.0f}) m.Plate(face, StarShape(8, 1.6f, 0.7f, {0, z}), 0.3f, 0.05f, gold, gold);
        m.Plate(face, Circle(9.4f, 48, {0, 26}), 0.3f, 0.06f, gold, gold);
        m.Plate(face, Circle(8.6f, 48, {0, 26}), 0.42f, 0.06f, teal, teal);
        // The resize is the outer frame here, so it also stretches the offset: the engine ends up
        // at -0.84, -1.96, -3.36.
        m.Within(Resized(1.4f, {}), [&] { m.Within(Moved({-0.6f, -1.4f, -2.4f}), [&] { Engine(m); }); });
    });
}

// A table in lamplight, as wide as the widest window. It is out of focus and changes little along its planks: stored at
// an eighth of its width and half its height.
Picture Table() {
    constexpr int width = 380, shrunk = 8;
    Picture table(width, 1280);
    for (int y = 0; y < 1280; y++) {
        for (int column = 0; column < width; column++) {
            // One column stands for eight units across. Column 190 falls on x = 360, the centre of
            // the lamplight, and a plank is 160 rows high.
            const int x = (column - width / 2) * shrunk + 360, plank = y / 160;
            // The noise changes slowly along x and fast along y, which draws it out into grain.
            // The shift by plank * 17 gives neighbouring planks different patterns.
            const float grain =
                FractalNoise(x / 90.0f + plank * 17, y / 5.0f) * 0.55f + Noise(x / 240.0f, y / 2.5f) * 0.25f;
            // Zero on the third row of a plank and 1 from three rows away, so a narrow dark seam
            // separates the planks. In the colour below it takes away up to 0.28.
            const float seam = Smoothstep(0, 3, std::fabs(float(y % 160) - 2));
            // Full light up to 120 from the centre, fading from 1.08 to 0.58 at 820. The factor on
            // y stretches the pool of light upwards and downwards.
            const float light =
                1.08f - 0.5f * Smoothstep(120, 820, std::hypot(float(x) - 360, (float(y) - 600) * 0.8f));
            const Pixel colour = Lerp(0x9C6A48, 0x7D5038, grain) * (light * (0.72f + 0.28f * seam));
            table.At(column, y) = {colour.r, colour.g, colour.b, 1};
        }
    }
    // The seams are just a few rows thick, so the table is painted at full height and halved
    // afterwards.
    return table.Resized(width, 640);
}

// Objects on the table, seen from above.
void Cup(Model& m) {
    m.Cylinder({0, 0, 0}, 7.6f, 0.5f, white, {.sides = 48});
    // The outline climbs the outside, crosses the lip and goes a little way down inside, to z =
    // 3.3. The drink ends at 3.2 and is slightly wider than that inner edge, so no gap shows from
    // above.
    m.Lathe({0, 0, 0.4f}, {{4.2f, 0}, {5.4f, 3.6f}, {4.9f, 3.6f}, {4.6f, 2.9f}}, sky, {.sides = 48, .open = true});
    m.Cylinder({0, 0, 0.5f}, 4.7f, 2.7f, {0x7A4A2E}, {.sides = 48});
    m.Beam({5.0f, 1.2f, 2.4f}, {7.4f, 1.0f, 2.4f}, 0.5f, sky, 12);
    m.Beam({7.4f, 1.0f, 2.4f}, {7.2f, -1.6f, 2.4f}, 0.5f, sky, 12);
    m.Beam({7.2f, -1.6f, 2.4f}, {4.8f, -1.6f, 2.4f}, 0.5f, sky, 12);
}

void Scissors(Model& m) {
    for (const float side : {-1.0f, 1.0f}) {
        // Both halves turn around the zero point, where the screw sits. The ring is on the
        // opposite side from the sign of its blade's turn, and has to move along if the pivot
        // does.
        m.Within(Turned(side * 13, {0, 0, 0}), [&] {
            m.Prism({{-0.75f, -1}, {0.75f, -1}, {0.35f, 9.5f}, {0, 10.5f}, {-0.35f, 9.5f}}, 0.2f, 0.35f, {0xD5DCE6});
            // The outline returns to its first point, so turning it gives a ring with a hole of
            // radius 1.5.
            m.Lathe({side * -1.3f, -5.5f, 0.1f}, {{1.5f, 0}, {2.5f, 0}, {2.5f, 0.9f}, {1.5f, 0.9f}, {1.5f, 0}}, coral,
                    {.sides = 32, .open = true});
            m.Beam({side * -0.4f, -3.4f, 0.5f}, {0, -0.6f, 0.5f}, 0.5f, coral, 10);
        });
    }
    m.Cylinder({0, 0, 0.4f}, 0.5f, 0.4f, gold);
}

void Pencil(Model& m) {
    m.Beam({-9, 0, 0.6f}, {7, 0, 0.6f}, 0.6f, gold, 6);
    m.Beam({7, 0, 0.6f}, {9, 0, 0.6f}, 0.6f, {0xF0D4A8}, 12, 0.12f);
    // The lead starts inside the wooden cone, 0.2 against about 0.24 there, and comes into view
    // past x = 9, where the wood ends.
    m.Beam({8.5f, 0, 0.6f}, {9.2f, 0, 0.6f}, 0.2f, dark, 8, 0.03f);
    m.Beam({-10, 0, 0.6f}, {-9, 0, 0.6f}, 0.62f, coral, 12);
}

}  // namespace

void DrawFilm(FilmArt& art) {
    art.AddBackground("table", Table());
    art.AddBackground("page_left", Page(false));
    art.AddBackground("page_right", Page(true));
    art.AddBackground("cover", art.RenderBackground({.size = {350, 530}}, Cover).day);

    // Shared by the pieces that stand up in the book, so they look as if seen from one height. The
    // things on the table use 84, almost straight down.
    constexpr float tilt = 12;
    art.AddBackground("mountains",
                      art.RenderBackground({.size = {600, 360}, .origin = {0, -165}, .tilt = tilt}, Mountains).day);
    art.AddBackground("sky",
                      art.RenderBackground({.size = {600, 460}, .origin = {0, -215}, .tilt = tilt}, PaperSky).day);
    art.AddObject("village", {.size = {190, 90}, .origin = {0, -38}, .tilt = tilt}, Village);
    art.AddObject("tunnel", {.size = {200, 130}, .origin = {0, -55}, .tilt = tilt}, Tunnel);
    art.AddObject("bridge", {.size = {280, 90}, .origin = {0, -35}, .tilt = tilt}, Bridge);
    art.AddObject("river", {.size = {260, 40}, .origin = {0, -12}, .tilt = tilt}, River);
    art.AddObject("fir", {.size = {44, 60}, .origin = {0, -25}, .tilt = tilt},
                  [](Model& m) { Fir(m, 0, 1.5f, pine, 0); });
    art.AddObject("engine", {.size = {104, 66}, .origin = {-4, -27}, .tilt = tilt}, Engine);
    // The coaches use the same view and differ in paint alone, so they are interchangeable in the
    // train.
    art.AddObject("coach_blue", {.size = {84, 54}, .origin = {0, -22}, .tilt = tilt}, [](Model& m) { Coach(m, blue); });
    art.AddObject("coach_green", {.size = {84, 54}, .origin = {0, -22}, .tilt = tilt},
                  [](Model& m) { Coach(m, teal); });
    art.AddObject("cup", {.size = {170, 170}, .tilt = 84}, Cup);
    art.AddObject("scissors", {.size = {130, 210}, .tilt = 84}, Scissors);
    art.AddObject("pencil", {.size = {210, 30}, .tilt = 84}, Pencil);
    art.AddObject("puff", {.size = {60, 50}}, Puff);
    art.AddObject("sun", {.size = {92, 92}}, Sun);
    art.AddObject("cloud", {.size = {104, 48}, .origin = {0, -16}}, Cloud);
}
