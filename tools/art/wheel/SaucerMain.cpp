// Renders the flying saucer that delivers presents, and its prize wheel: `art_saucer FOLDER` writes the atlas saucer.
// Saucer, present and glass dome have the same size, so that they can be stacked.

#include <fmt/format.h>

#include "tools/art/icons/IconKit.h"
#include "tools/art/interface/Canvas.h"
#include "tools/art/picture/Atlas.h"
#include "tools/art/picture/Shapes.h"

namespace {

constexpr unsigned cream = 0xFFF8EA, accent = 0xF4683B, dark = 0x2B3A5C;

// --- the saucer: x to the right, z up; its rim is 10 wide

constexpr float tilt = 13;  // seen slightly from above

// Each pair of a profile is a radius and a height above the given base. The foot ends at -1.8 and
// the hull starts at -1.9, so they overlap without a gap. The hull's upper edge, at -1.9 + 1.95 =
// 0.05, reaches just into the rim that Dish starts at 0.02.
void Hull(Model& m) {
    constexpr Paint white{cream};
    m.Lathe({0, 0, -2.2f}, {{1.5f, 0}, {1.6f, 0.4f}}, white, {.sides = 64});  // its foot
    m.Lathe({0, 0, -1.9f}, {{1.5f, 0}, {3.3f, 0.4f}, {4.4f, 1.05f}, {4.9f, 1.95f}}, white, {.sides = 64, .open = true});
}

void Dish(Model& m) {
    constexpr Paint white{cream}, rim{accent};
    m.Lathe({0, 0, 0.02f}, {{4.85f, 0}, {5.0f, 0.1f}, {5.0f, 0.22f}, {4.86f, 0.3f}, {4.4f, 0.24f}}, rim,
            {.sides = 64, .open = true});
    // Extends to radius 4.42, slightly under the rim's inner edge at 4.4, so that no slit opens
    // between the two colours.
    m.Lathe({0, 0, 0}, {{0.02f, 0.1f}, {2.6f, 0.1f}, {3.2f, 0.12f}, {4.42f, 0.25f}}, white,
            {.sides = 64, .open = true});
}

// The ribbons stand out 0.05 from the paper at the sides and on top, otherwise they would vanish
// in its surface. Only the box is turned by 40 degrees; the bow stays facing the front.
void Present(Model& m) {
    constexpr Paint paper{0xE5483A}, ribbon{0xFFD24A}, edge{0xF0A020};
    m.Within(Turned(40, {}), [&] {
        m.Box({-0.95f, -0.95f, 0.26f, 1.9f, 1.9f, 1.45f}, paper, 0.1f);
        m.Box({-0.26f, -1.0f, 0.26f, 0.52f, 2.0f, 1.5f}, ribbon, 0.06f);
        m.Box({-1.0f, -0.26f, 0.26f, 2.0f, 0.52f, 1.5f}, ribbon, 0.06f);
    });
    // The two loops mirror each other: side flips both the angle of 30 degrees and the offset of
    // 0.56. They meet near the middle, where the ball forms the knot.
    for (const float side : {-1.0f, 1.0f}) {
        const Model::Outline loop = Placed(RoundedRectangle(1.15f, 0.66f, 0.32f), side * 30, {side * 0.56f, 2.1f});
        m.Plate({{-1, 0.1f, 0}, {1, 0.1f, 0}, 1}, loop, 0.4f, 0.12f, ribbon, edge);
    }
    m.Ball({0, -0.15f, 1.85f}, 0.27f, ribbon);
}

void Cup(Model& m) {
    constexpr Paint glass{0xDDF4FF};
    m.Lathe({0, 0, 0.26f}, {{2.2f, 0}, {2.16f, 1.3f}, {1.95f, 2.2f}, {1.45f, 2.85f}, {0.7f, 3.15f}, {0.02f, 3.2f}},
            glass, {.sides = 64});
}
// Separate from Cup because GlassCup draws the dome faintly but these parts at full strength. The
// ball's lowest point, 3.66 - 0.34 = 3.32, lies below the dome's top at 3.46, so the knob doesn't
// float. The white ring surrounds the foot of the glass.
void CupKnob(Model& m) {
    m.Ball({0, 0, 3.66f}, 0.34f, {accent});
    m.Lathe({0, 0, 0.22f}, {{2.3f, 0}, {2.34f, 0.1f}, {2.2f, 0.2f}}, {0xFFFFFF}, {.sides = 64});
}

// One view and one tilt for every part of the saucer: this is what makes the pictures fit when
// stacked at the same position. Changing the view for a single part would shift it against the
// others.
Picture RenderPicture(void (*build)(Model&)) {
    Model model;
    model.Within(FacingCamera(0, tilt), [&] { build(model); });
    const View view{
        .width = 420, .height = 280, .middle = {210, 172}, .scale = 28.4f, .samples = 4, .hasGround = false};
    return Render(model, view).day;
}

// The underside is in the shade: brighten it, so that it looks like white porcelain.
Picture Saucer() {
    Picture saucer = RenderPicture(Hull);
    // Tinted before the dish is added, so that the rim and the upper side keep their own colours.
    saucer.Tint({1.3f, 1.27f, 1.2f, 1});
    saucer.Draw(RenderPicture(Dish), 0, 0);
    return saucer;
}

// Clear, with two bright edges and a glint.
Picture GlassCup() {
    Picture cup(420, 280);
    cup.Draw(RenderPicture(Cup), 0, 0, 0.3f);
    // Canvas coordinates are half the picture's pixels, 210 by 140 for 420 by 280. The glint lies
    // over the glass but under the knob.
    Canvas shine(210, 140);
    shine.Line({{77, 78}, {77, 54}}).Curve(78, 40, 86, 30, 96, 27).Stroke(3.2, 0xFFFFFF, 0.85);
    shine.Line({{133, 80}, {133, 56}}).Curve(132, 46, 128, 38, 122, 34).Stroke(1.8, 0xFFFFFF, 0.5);
    cup.Draw(shine.ToPicture(), 0, 0);
    cup.Draw(RenderPicture(CupKnob), 0, 0);
    return cup;
}

// --- the wheel, in its own units

constexpr double rim = 204, face = 184;

// Each disc covers the middle of the one before, which leaves a thin outline, a broad ring and an
// inner edge. The last disc is 2.5 larger than the face, so a narrow band of it remains visible
// around the sectors.
Picture Rim() {
    Canvas sheet(2 * rim, 2 * rim);
    sheet.Circle(rim, rim, rim).Fill({{0, 0xFFFDF6}, {1, 0xDDCFB4}});
    sheet.Circle(rim, rim, rim - 3).Fill({{0, 0xFFFBF0}, {1, 0xF3E8D2}});
    sheet.Circle(rim, rim, face + 2.5).Fill({{0, 0xC9B998}, {1, 0xFFFDF6}});
    return sheet.ToPicture();
}

Picture Face() {
    Canvas sheet(2 * face, 2 * face);
    sheet.Circle(face, face, face).Fill(0xFFFFFF);
    return sheet.ToPicture();
}

// Overlay for the sectors: darker towards the rim.
Picture Shade() {
    // The strength is 0 up to 86 percent of the radius and then grows with the square, with a
    // little extra in the upper half. At 93 percent, edge is 0.5: that gives 0.05 below and 0.05 +
    // 0.05 = 0.1 above. Beyond 0.998 it is 0, which keeps the corners of the square empty.
    return DrawGlow(static_cast<int>(4 * face), static_cast<int>(4 * face), [](float x, float y) {
        constexpr auto middle = static_cast<float>(2 * face);
        const float out = std::hypot(x - middle, y - middle) / middle;
        if (out > 0.998f) return 0.0f;
        const float edge = std::max(0.0f, (out - 0.86f) / 0.14f);
        return 0.2f * edge * edge + (y < middle ? 0.1f * edge : 0.0f);
    });
}

Picture Hub() {
    Canvas sheet(76, 76);
    // The shadow's disc is slightly smaller than the hub, and the sheet is larger than both, to
    // leave it room at the border.
    sheet.Shadow(3, 4, 0x2B1A10, 0.35, [](Canvas& shadow) { shadow.Circle(38, 36, 33).Fill(0); });
    sheet.Circle(38, 36, 34).Fill({{0, cream}, {1, 0xE7D9BE}});
    sheet.Circle(38, 36, 27).Fill({{0, 0xFF8A5C}, {1, 0xE9552A}});
    sheet.Arc(38, 36, 21, 200, 290).Stroke(4, 0xFFFFFF, 0.55);
    return sheet.ToPicture();
}

// As large as behind the prize.
Picture Slot() {
    Canvas sheet(200, 200);
    sheet.Shadow(4, 6, 0x1A2036, 0.3, [](Canvas& shadow) { shadow.Circle(100, 100, 90).Fill(0); });
    sheet.Circle(100, 100, 92).Fill({{0, 0xFFFFFF}, {1, 0xF1EEE6}});
    return sheet.ToPicture();
}

// As long as the face's radius, so it reaches from the centre of the wheel to the edge of the
// face.
Picture Divider() {
    Canvas sheet(5, face);
    sheet.Round({0, 0, 5, face}, 0).Fill(cream);
    return sheet.ToPicture();
}

// White, to be coloured.
Picture Bulb() {
    Canvas sheet(16, 16);
    sheet.Circle(8, 8, 7.5).Fill({{0, 0xFFFFFF}, {1, 0xC8C2B8}});
    sheet.Circle(6, 5.5, 2).Fill(0xFFFFFF);
    return sheet.ToPicture();
}

// The pointer. Its pivot is 14 below the upper edge; its tip is 68 below the pivot.
Picture Pointer() {
    Canvas sheet(44, 88);
    // Runs down the left side, around the tip, up the right side and back over the round top. It
    // is used twice, so that the shadow has the same outline. The curve at the tip gets three
    // quarters of the way from 78 to 83, to about 82, which is the pivot's 14 plus 68.
    const auto shape = [](Canvas& canvas) {
        canvas.Line({{9, 14}, {19, 78}}).Curve(20, 83, 24, 83, 25, 78).Curve(27, 66, 32, 36, 35, 14);
        canvas.Curve(35, -3, 9, -3, 9, 14);
    };
    sheet.Shadow(3, 3, 0x101626, 0.4, [&](Canvas& shadow) {
        shape(shadow);
        shadow.Fill(0);
    });
    shape(sheet);
    sheet.Fill({{0, 0x40527C}, {1, dark}});
    sheet.Circle(22, 14, 5.5).Fill({{0, 0xFFE08A}, {1, 0xE9A92C}});
    return sheet.ToPicture();
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        fmt::print(stderr, "usage: {} FOLDER\n", arguments[0]);
        return 2;
    }
    // Rendered models and canvas drawings share this atlas.
    Atlas atlas(100 * Canvas::pixelsPerUnit);
    atlas.Add("saucer", Saucer());
    atlas.Add("saucer_present", RenderPicture(Present));
    atlas.Add("saucer_cup", GlassCup());
    atlas.Add("wheel_rim", Rim());
    atlas.Add("wheel_face", Face());
    atlas.Add("wheel_depth", Shade());
    atlas.Add("wheel_hub", Hub());
    atlas.Add("wheel_slot", Slot());
    atlas.Add("wheel_divider", Divider());
    atlas.Add("wheel_bulb", Bulb());
    atlas.Add("wheel_pointer", Pointer());
    atlas.Write(arguments[1], "saucer");
}
