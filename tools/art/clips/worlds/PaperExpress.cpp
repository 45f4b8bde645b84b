// A book whose pages stand up, and the train that runs through it: all of it cut from paper.

#include <algorithm>

#include "tools/art/clips/Clip.h"
#include "tools/art/kit/Outlines.h"
#include "tools/art/places/Land.h"

namespace {

constexpr Paint white{0xFBF6EA}, cream{0xF0E3C6}, teal{0x4FA7A0}, pine{0x2F7F73}, mint{0x9AD0B0}, sky{0x8FC1DE};
constexpr Paint coral{0xF08A6C}, red{0xE0503F}, plum{0x8E5C86}, blue{0x4A78B4}, gold{0xF6C14B}, dark{0x3C4460},
    wood{0xB07A50};

using Outline = Model::Outline;
const Wall sheet{{-1, 0, 0}, {1, 0, 0}, 1};  // faces the viewer; shapes count from its foot's middle

// A shape of coloured paper on a slightly larger white one, so many layers before the ground.
void Cut(Model& m, const Outline& outline, Paint paint, float layer = 0, float edge = 0.16f) {
    // A step of 0.55 per layer leaves room for both sheets, which together reach 0.28 forward.
    // Layers therefore stay apart by about 0.27; a smaller step could push one sheet into the
    // next.
    m.Within(Moved({0, -layer * 0.55f, 0}), [&] {
        m.Plate(sheet, outline, 0.12f, 0.02f, white, white);
        // Shrinking the outline by the edge leaves the white border visible. The edge must be less
        // than half of the narrowest part, or the coloured sheet has no room there.
        m.Within(Moved({0, -0.14f, 0}), [&] { m.Plate(sheet, Inset(outline, edge), 0.14f, 0.03f, paint, paint); });
    });
}

// From (left, 0) over the peaks to (right, 0).
Outline Ridge(float left, float right, std::vector<Vec2> peaks) {
    // The peaks are expected from left to right. They are added in reverse, because the outline
    // has already reached the right foot and must go back to the left. With no peaks only the base
    // line remains.
    Outline outline{{left, 0}, {right, 0}};
    // The index is signed on purpose: an unsigned one would never fall below 0 and end the loop.
    for (int i = int(peaks.size()) - 1; i >= 0; i--) outline.push_back(peaks[size_t(i)]);
    return outline;
}

void Peak(Model& m, Vec2 foot, float width, float height, Paint paint, float layer) {
    const float half = width / 2;
    Cut(m,
        Ridge(foot.x - half, foot.x + half,
              {{foot.x - half * 0.45f, height * 0.52f},
               {foot.x - half * 0.05f, height},
               {foot.x + half * 0.5f, height * 0.48f}}),
        paint, layer);
    // Positions on the mountain as fractions: x in half widths from its middle, y in heights. The
    // snow thus scales with any peak.
    const auto at = [&](float x, float y) { return Vec2{foot.x + half * x, height * y}; };
    // The extra 0.3 clears the 0.28 that Cut builds up on this layer.
    m.Within(Moved({0, -layer * 0.55f - 0.3f, 0}), [&] {  // its snow
        m.Plate(sheet,
                {at(-0.25f, 0.74f), at(-0.12f, 0.66f), at(-0.02f, 0.76f), at(0.1f, 0.64f), at(0.24f, 0.74f),
                 at(-0.05f, 0.965f)},
                0.1f, 0.02f, white, white);
    });
}

// The narrow edge of 0.1 is for the trunk. At size 0.9 it is 0.36 wide and keeps 0.16 of colour,
// where the usual edge of 0.16 would leave just 0.04.
void Fir(Model& m, float x, float size, Paint paint, float layer) {
    Cut(m,
        {{x - 0.2f * size, 0},
         {x + 0.2f * size, 0},
         {x + 0.2f * size, 0.5f * size},
         {x + size, 0.5f * size},
         {x + 0.45f * size, 1.4f * size},
         {x + 0.8f * size, 1.4f * size},
         {x, 3.2f * size},
         {x - 0.8f * size, 1.4f * size},
         {x - 0.45f * size, 1.4f * size},
         {x - size, 0.5f * size},
         {x - 0.2f * size, 0.5f * size}},
        paint, layer, 0.1f);
}

// The layer decides what covers what, not the order of the calls. Peaks on one layer must not
// overlap, as they would share the same depth: the two at the back cover -24 to -2 and 2 to 26.
void Mountains(Model& m) {
    Peak(m, {-13, 0}, 22, 19, sky, 0);
    Peak(m, {14, 0}, 24, 22, sky, 0);
    Peak(m, {1, 0}, 24, 26, blue, 1);
    Peak(m, {-20, 0}, 18, 14, teal, 2);
    Peak(m, {22, 0}, 16, 13, plum, 2);
}

// A hill that the line runs into: its right side for the left one, mirrored by the film.
void Tunnel(Model& m) {
    Cut(m, Ridge(-9, 8, {{-8.4f, 4.5f}, {-5.5f, 8.6f}, {-2, 10.2f}, {2, 9.4f}, {5, 7.4f}, {7.3f, 5}}), pine, 0);
    Cut(m, Ridge(-9, 3.6f, {{-8.8f, 2.6f}, {-6, 5.4f}, {-2.5f, 6}, {1.2f, 4}}), mint, 1);
    Fir(m, -6.2f, 1.2f, teal, 2);
    Fir(m, -3.6f, 0.9f, pine, 3);
    Fir(m, -0.8f, 1.1f, teal, 2);
    // The portal stands before the line and frames it.
    Outline arch{{4.2f, 0}, {5.0f, 0}};
    // The inner curve, a half circle of radius 1.9 about (6.9, 3.2). It starts above the left leg
    // at x = 5.0, is highest at 5.1 and ends at 8.8.
    for (int i = 0; i <= 12; i++) {
        const float angle = i * tau / 24;
        arch.push_back({6.9f - 1.9f * std::cos(angle), 3.2f + 1.9f * std::sin(angle)});
    }
    arch.insert(arch.end(), {{8.8f, 0}, {9.6f, 0}});
    // The outer curve goes back from 9.6 to 4.2 with radius 2.7, which gives a band 0.8 wide.
    // Walked in this direction, the outline leaves the opening free instead of crossing it.
    for (int i = 12; i >= 0; i--) {
        const float angle = i * tau / 24;
        arch.push_back({6.9f - 2.7f * std::cos(angle), 3.2f + 2.7f * std::sin(angle)});
    }
    Cut(m, arch, coral, 3, 0.1f);
}

void Bridge(Model& m) {
    constexpr float width = 26, height = 6.4f;
    Outline outline{{-width / 2, 0}};
    constexpr int arches = 4;
    // The outline runs along the foot from left to right and climbs through each arch on the way.
    for (int i = 0; i < arches; i++) {
        // A span is 6.5 and the radius 2.34, so piers of 1.82 remain between the arches. The
        // arches peak at 4.94, which leaves 1.46 of wall under the top at 6.4.
        const float span = width / arches, middle = -width / 2 + span * (i + 0.5f), radius = span * 0.36f;
        outline.push_back({middle - radius, 0});
        for (int k = 0; k <= 12; k++) {
            // Falls from half a turn to 0, so each arch is drawn from left to right like the rest
            // of the foot.
            const float angle = tau / 2 * (1 - k / 12.0f);
            outline.push_back({middle + radius * std::cos(angle), 2.6f + radius * std::sin(angle)});
        }
        outline.push_back({middle + radius, 0});
    }
    outline.insert(outline.end(), {{width / 2, 0}, {width / 2, height}, {-width / 2, height}});
    Cut(m, outline, coral, 0, 0.12f);
    m.Box({-width / 2 - 0.3f, -0.9f, height - 0.3f, width + 0.6f, 0.9f, 0.45f}, white, 0.08f);
}

void River(Model& m) {
    // Each strip lies one layer nearer and 0.6 lower than the one before, so all three crests stay
    // visible. The shift of 2 in the sine keeps the waves from lining up.
    for (int i = 0; i < 3; i++) {
        Outline wave{{-12, 0}, {12, 0}};
        for (int k = 24; k >= 0; k--)
            wave.push_back({-12 + float(k), 1.9f - 0.6f * i + 0.3f * std::sin(k * 1.05f + i * 2)});
        Cut(m, wave, i % 2 ? sky : blue, i, 0.08f);
    }
}

// --- the train

void Wheel(Model& m, float x, float radius, float front) {
    // The centre is placed one radius above 0, so wheels of any size stand on the same rail. Local
    // z points towards the viewer, which puts the gold disc on the outside.
    m.Within({{x, front, radius}, {1, 0, 0}, {0, 0, 1}, {0, -1, 0}}, [&] {
        m.Cylinder({0, 0, 0}, radius, 0.3f, dark, {.sides = 24});
        m.Cylinder({0, 0, 0.3f}, radius * 0.55f, 0.1f, gold, {.sides = 20});
    });
}

// Faces right and stands on z = 0, like the coaches. Only the near wheels are built, since the
// body hides the other side.
void Engine(Model& m) {
    m.Box({-3.6f, -1.1f, 0.9f, 7.4f, 2.2f, 0.6f}, dark, 0.12f);
    m.Beam({-0.8f, 0, 2.5f}, {3.5f, 0, 2.5f}, 1.15f, red, 28);
    m.Beam({3.4f, 0, 2.5f}, {3.8f, 0, 2.5f}, 1.0f, dark, 28);
    // The bands are 0.05 wider than the boiler; with equal radii the two surfaces would coincide.
    for (const float x : {0.2f, 1.9f}) m.Beam({x, 0, 2.5f}, {x + 0.25f, 0, 2.5f}, 1.2f, gold, 28);
    const Block cab = m.Box({-3.5f, -1.3f, 1.4f, 2.8f, 2.6f, 3.0f}, red, 0.12f);
    m.Windows(cab.Right(), {.width = 1.3f, .height = 1.1f, .frame = white, .glass = Lamp(0xFFE2A0), .sill = false});
    m.Box({-3.9f, -1.6f, 4.4f, 3.6f, 3.2f, 0.4f}, white, 0.15f);
    // The chimney starts at 3.4 and the dome at 3.5, both inside the boiler, whose top is at 3.65.
    // So no gap shows on the round surface.
    m.Lathe({2.6f, 0, 3.4f}, {{0.42f, 0}, {0.42f, 1.1f}, {0.75f, 1.7f}, {0.75f, 1.9f}}, dark, {.sides = 20});
    m.Dome({0.9f, 0, 3.5f}, 0.55f, 0.6f, gold, {.sides = 20});
    m.Prism({{3.6f, -1.1f}, {5.0f, 0}, {3.6f, 1.1f}}, 0.2f, 1.1f, gold);
    for (const float x : {-2.4f, -0.4f}) Wheel(m, x, 1.05f, -1.2f);
    for (const float x : {1.5f, 3.0f}) Wheel(m, x, 0.7f, -1.2f);
}

void Coach(Model& m, Paint paint) {
    m.Box({-3.6f, -1.1f, 0.8f, 7.2f, 2.2f, 0.5f}, dark, 0.1f);
    const Block body = m.Box({-3.4f, -1.25f, 1.2f, 6.8f, 2.5f, 2.7f}, paint, 0.15f);
    m.Windows(body.Right().Rows(0.5f, 2.5f),
              {.columns = 3, .width = 1.25f, .height = 1.2f, .frame = white, .glass = Lamp(0xFFE2A0), .sill = false});
    m.Box({-3.7f, -1.5f, 3.9f, 7.4f, 3.0f, 0.35f}, white, 0.15f);
    for (const float x : {-2.3f, 2.3f}) Wheel(m, x, 0.75f, -1.2f);
}

void Puff(Model& m) {
    // The thickness depends on the radius, 0.31, 0.30 and 0.34, so the faces of overlapping discs
    // never lie in the same plane.
    for (const auto& [x, z, r] : {Vec3{-1.2f, -0.2f, 1.1f}, {1.1f, -0.3f, 1.0f}, {0, 0.5f, 1.4f}})
        m.Plate(sheet, Circle(r, 28, {x, z}), 0.2f + 0.1f * r, 0.06f, white, white);
}

void Sun(Model& m) {
    Cut(m, StarShape(14, 4.2f, 3.1f), gold, 0, 0.12f);
    m.Within(Moved({0, -0.5f, 0}), [&] { m.Plate(sheet, Circle(2.3f, 36), 0.2f, 0.06f, coral, coral); });
}

void Cloud(Model& m) {
    Cut(m,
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

// --- the book and where it lies

Picture Page(bool isRight) {
    Picture page(340, 300);
    for (int y = 0; y < page.Height(); y++) {
        for (int x = 0; x < page.Width(); x++) {
            // The spine is the left edge of the right page and the right edge of the left one. All
            // that follows uses this distance, which mirrors the shading and the margins.
            const float fold = isRight ? x / 340.0f : 1 - x / 340.0f;  // 0 at the spine
            // The light is 0.7 at the spine, back to about 0.93 at a tenth of the page, and falls
            // by up to 0.05 again at the outer edge.
            const float light = 1 - 0.3f * std::exp(-fold * 14) - 0.05f * Smooth(0.8f, 1, fold);
            const Pixel paper = Mixed(0xF7EBD0, 0xEFDDB8, Clouded(x / 50.0f, y / 50.0f) * 0.7f);
            // True inside the margins, not on them: the smallest distance to the four margin lines
            // must be positive. The green therefore fills the field, and plain paper remains 22
            // wide at the spine, 16 outside and 14 above and below.
            const bool isBorder =
                std::min({fold * 340 - 22, (1 - fold) * 340 - 16, float(y) - 14, 300.0f - y - 14}) > 0;
            const Pixel printed = isBorder ? Mixed(paper, Colour(0xA8D0A4), 0.55f) : paper;
            page.At(x, y) = {printed.r * light, printed.g * light, printed.b * light, 1};
        }
    }
    return page;
}

void Cover(Model& m) {
    m.Box({-17, -0.4f, -20, 34, 0.8f, 40}, plum, 0.5f);
    m.Within(Moved({0, -0.4f, 0}), [&] {
        // The foot of this wall is the cover's lower edge, so heights run from 0 to 40 and the
        // middle is at 20.
        const Wall face{{-1, 0, -20}, {1, 0, -20}, 1};
        m.Plate(face, RoundedRectangle(29, 35, 2, {0, 20}), 0.12f, 0.04f, gold, gold);
        // Smaller but thicker than the gold sheet below, so that a gold line of 0.5 remains around
        // it.
        m.Plate(face, RoundedRectangle(28, 34, 1.6f, {0, 20}), 0.2f, 0.04f, plum, plum);
        for (const float z : {6.0f, 34.0f}) m.Plate(face, StarShape(8, 1.6f, 0.7f, {0, z}), 0.3f, 0.05f, gold, gold);
        m.Plate(face, Circle(8.4f, 48, {0, 20}), 0.3f, 0.06f, gold, gold);
        m.Plate(face, Circle(7.7f, 48, {0, 20}), 0.42f, 0.06f, teal, teal);
        // The engine spans -3.9 to 5.0 in x and 0 to 5.3 in z. Moving it by -0.6 and -2.4 brings
        // its middle roughly to the origin, which is the centre of the disc, before it is
        // enlarged.
        m.Within(Resized(1.15f, {}), [&] { m.Within(Moved({-0.6f, -1.4f, -2.4f}), [&] { Engine(m); }); });
    });
}

// A table in lamplight.
Picture Table() {
    Picture table(720, 1280);
    for (int y = 0; y < 1280; y++) {
        for (int x = 0; x < 720; x++) {
            const int plank = y / 160;
            // The noise is stretched along x to give long streaks. The 17 per plank jumps to
            // another part of it, so the grain breaks off at each seam.
            const float grain = Clouded(x / 90.0f + plank * 17, y / 5.0f) * 0.55f + Noise(x / 240.0f, y / 2.5f) * 0.25f;
            // Darkest in row 2 of each plank and back to full brightness three rows away.
            const float seam = Smooth(0, 3, std::fabs(float(y % 160) - 2));
            // Full light reaches 120 pixels from (360, 600). The top left corner is 600 away, as
            // the height counts only 0.8, and gets about 0.70.
            const float light = 1.08f - 0.5f * Smooth(120, 820, std::hypot(float(x) - 360, (float(y) - 600) * 0.8f));
            const Pixel colour = Mixed(0x9C6A48, 0x7D5038, grain) * (light * (0.72f + 0.28f * seam));
            table.At(x, y) = {colour.r, colour.g, colour.b, 1};
        }
    }
    return table;
}

}  // namespace

void DrawWorld(ClipArt& art) {
    art.AddLand("table", Table());
    art.AddLand("page_left", Page(false));
    art.AddLand("page_right", Page(true));
    art.AddThing("cover", {.size = {350, 410}, .samples = 3}, Cover);

    // Everything that stands on the page shares this tilt; puff, sun and cloud are seen straight
    // on.
    constexpr float tilt = 12;
    art.AddThing("mountains", {.size = {600, 300}, .origin = {0, -135}, .tilt = tilt, .samples = 3}, Mountains);
    art.AddThing("tunnel", {.size = {200, 130}, .origin = {0, -55}, .tilt = tilt}, Tunnel);
    art.AddThing("bridge", {.size = {280, 90}, .origin = {0, -35}, .tilt = tilt}, Bridge);
    art.AddThing("river", {.size = {260, 40}, .origin = {0, -12}, .tilt = tilt}, River);
    art.AddThing("fir", {.size = {44, 60}, .origin = {0, -25}, .tilt = tilt},
                 [](Model& m) { Fir(m, 0, 1.5f, pine, 0); });
    // The only x offset in the list: the engine reaches further forward than back, so its middle
    // is not at 0.
    art.AddThing("engine", {.size = {104, 66}, .origin = {-4, -27}, .tilt = tilt}, Engine);
    art.AddThing("coach_blue", {.size = {84, 54}, .origin = {0, -22}, .tilt = tilt}, [](Model& m) { Coach(m, blue); });
    art.AddThing("coach_green", {.size = {84, 54}, .origin = {0, -22}, .tilt = tilt}, [](Model& m) { Coach(m, teal); });
    art.AddThing("puff", {.size = {60, 50}}, Puff);
    art.AddThing("sun", {.size = {92, 92}}, Sun);
    art.AddThing("cloud", {.size = {104, 48}, .origin = {0, -16}}, Cloud);
}
