// Renders the prizes of a game: `art_milestones FOLDER` writes the atlas milestones. It contains lamps, the golden
// ticket, the house with eight windows, and the crane of the last chance.

#include <fmt/format.h>

#include "tools/art/milestones/Milestones.h"
#include "tools/art/picture/Atlas.h"
#include "tools/art/picture/Shapes.h"

namespace {

constexpr int pixelsPerUnit = 2;
constexpr float SQRT_2 = 1.41421356f;

// Renders a model in the centre of a picture. `unit` is the number of screen units per model unit.
Picture RenderPicture(void (*build)(Model&), float unit, int width, int height, int samples = 4, float down = 0) {
    // `build` is a plain function pointer, which is why the variants of a lamp below are template
    // parameters and not arguments.
    Model model;
    build(model);
    const int w = width * pixelsPerUnit, h = height * pixelsPerUnit;
    // The scale is smaller than the pixels per model unit by the root of two: a unit of 20 means
    // 40 pixels per model unit and a scale of 28.3. A positive `down` moves the model towards the
    // lower edge.
    const View view{.width = w,
                    .height = h,
                    .middle = {static_cast<float>(w) / 2, static_cast<float>(h) / 2 + down * pixelsPerUnit},
                    .scale = unit * pixelsPerUnit / SQRT_2,
                    .samples = samples,
                    .hasGround = false};
    return Render(model, view).day;
}

// --- lamps: 10 units high, hanging from their top

void Socket(Model& m) { m.Cylinder({0, 0, 2.9f}, 1.25f, 1.7f, {0x46536E}, {.sides = 24}); }

// Each pair of arguments gives a function of its own that fits the pointer RenderPicture expects.
template <unsigned GLASS, bool LIT>
void Bulb(Model& m) {
    m.Within(FacingCamera(0, 0), [&] {
        Socket(m);
        // Pairs of radius and height above -4.2. The last one ends at z 3.0, just inside the
        // socket, which starts at 2.9, so no gap shows between them.
        m.Lathe({0, 0, -4.2f},
                {{0.02f, 0}, {1.9f, 0.5f}, {3.0f, 1.7f}, {3.4f, 3.2f}, {3.0f, 4.8f}, {1.9f, 6.3f}, {1.35f, 7.2f}},
                LIT ? Lamp(GLASS) : Glass(GLASS), {.sides = 32});
        // The highlight; its small y brings it to the front of the glass.
        m.Ball({-1.3f, -2.5f, 0.6f}, 0.75f, LIT ? Lamp(0xFFFFFF) : Paint{0x9FB0CC});
    });
}

template <bool LIT>
void StarLamp(Model& m) {
    m.Within(FacingCamera(0, 0), [&] {
        m.Cylinder({0, 0, 3.9f}, 0.8f, 1.1f, {0x46536E}, {.sides = 24});
        const Paint face = LIT ? Lamp(0xFFD84A) : Glass(0x5A6C92);
        // The upper point of the star reaches z 4.5 and so overlaps the socket, which starts at
        // 3.9.
        m.Plate(front, StarShape(5, 4.9f, 2.6f, {0, -0.4f}), 1.8f, 0.7f, face, LIT ? Lamp(0xFFB52E) : Glass(0x4A5A7E));
    });
}

// A warm glow around lights.
Picture WithGlow(const Picture& lamp, float reach) {
    Picture halo = lamp.Blurred(reach);
    // Only the alpha of the blurred lamp is used. Colour times alpha gives a premultiplied pixel,
    // and the limit of 1 is needed because the factor 1.1 could lift alpha above it.
    for (int y = 0; y < halo.Height(); ++y)
        for (int x = 0; x < halo.Width(); ++x)
            halo.At(x, y) = Colour(0xFFC955) * std::min(1.0f, halo.At(x, y).a * 1.1f);
    // The sharp lamp goes on top, or the glow would veil it.
    halo.Draw(lamp, 0, 0);
    return halo;
}

void AddLamps(Atlas& atlas) {
    // Lit and unlit lamps share size and scale. Atlas trims them differently but records the
    // padding, so one can replace the other without a jump.
    constexpr int SIZE = 80;  // the lamp itself is 44 wide, the star 60
    constexpr float LAMP_SCALE = 5.0f, STAR_SCALE = 6.1f, GLOW_RADIUS = 14;
    atlas.Add("icon_ingameArcPross_on_color_1",
              WithGlow(RenderPicture(Bulb<0xFFC838, true>, LAMP_SCALE, SIZE, SIZE), GLOW_RADIUS));
    atlas.Add("icon_ingameArcPross_off_color_2", RenderPicture(Bulb<0x5A6C92, false>, LAMP_SCALE, SIZE, SIZE));
    atlas.Add("icon_ingameArcPross_finish_on",
              WithGlow(RenderPicture(StarLamp<true>, STAR_SCALE, SIZE, SIZE), GLOW_RADIUS));
    atlas.Add("icon_ingameArcPross_finish_off_color_2", RenderPicture(StarLamp<false>, STAR_SCALE, SIZE, SIZE));
}

// --- the golden ticket

void GoldenTicket(Model& m) {
    Model::Outline ticket;
    // Each pass adds one long edge and the notch at its end, and the second pass is the first one
    // turned by half a turn. The first goes along the lower edge to (6.1, -3.7), then round the
    // right notch from (6.1, -1) through (5.1, 0) to (6.1, 1).
    for (const float side : {-1.0f, 1.0f}) {
        ticket.push_back({side * 6.1f, side * 3.7f});
        ticket.push_back({-side * 6.1f, side * 3.7f});
        for (int i = 0; i <= 10; i++) {
            const float angle = (0.25f - static_cast<float>(i) / 20) * tau;
            ticket.push_back({-side * (6.1f - 1.0f * std::cos(angle)), side * 1.0f * std::sin(angle)});
        }
    }
    m.Within(FacingCamera(0, 0), [&] {
        Shape(m, ticket, Metal(0xFFCB3D), Metal(0xF0A020), 0.8f, 0.18f);
        // Ends at x 4.1 and so stays clear of the notches, whose deepest points are at 5.1.
        Shape(m, RoundedRectangle(8.2f, 5.4f, 0.6f), {0xFFE48A}, {0xF0A020}, 0.95f, 0.08f);
        Shape(m, StarShape(5, 2.2f, 1.1f, {0, -0.1f}), {0xF2663B}, {0xC94A22}, 1.4f, 0.2f);
    });
}

// --- light in a window: warm, with the shadow of its cross

Picture WindowLight() {
    constexpr int WIDTH = 116 * pixelsPerUnit, HEIGHT = 108 * pixelsPerUnit;
    Picture light(WIDTH, HEIGHT);
    for (int y = 0; y < HEIGHT; ++y) {
        for (int x = 0; x < WIDTH; ++x) {
            // Position as a fraction of the size, measured from the centre of the light, which is
            // a little above the middle. The arms of the cross meet at the same point.
            const float across = static_cast<float>(x) / WIDTH - 0.5f, down = static_cast<float>(y) / HEIGHT - 0.45f;
            const float far = std::min(1.0f, 1.5f * std::sqrt(across * across + down * down));
            // Distance in pixels to the nearer arm of the cross.
            const float bar = std::min(std::fabs(across) * WIDTH, std::fabs(down) * HEIGHT);
            // The shadow is full up to 3 pixels from the arm and fades to nothing at 8; at 5.5 it
            // has half its strength, 0.12.
            const float shade = 0.24f * std::clamp(1.6f - bar / 5, 0.0f, 1.0f);
            const Pixel warm = Colour(0xFFF3B8) * (1 - far) + Colour(0xFFB347) * far;
            light.At(x, y) = warm * (1 - shade) + Colour(0x9A5A20) * shade;
        }
    }
    return light;
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        fmt::print(stderr, "usage: {} FOLDER\n", arguments[0]);
        return 2;
    }
    Atlas atlas(100 * pixelsPerUnit);
    // The chimney rises to 22.45 units while the wall ends at -20, so the model is moved down by
    // 20 screen units to fit.
    atlas.Add("house", RenderPicture(House, 20, 720, 920, 3, 20));
    atlas.Add("crane", RenderPicture(Crane, 10, 200, 200));
    atlas.Add("shutters", RenderPicture(Shutters, 20, 140, 164));
    atlas.Add("window_light", WindowLight());
    atlas.Add("wire", RenderPicture(SmallWire, 10, 144, 24));
    atlas.Add("ticket_golden", RenderPicture(GoldenTicket, 10, 136, 88));
    AddLamps(atlas);
    // Packing happens here, so sprites must be added before.
    atlas.Write(arguments[1], "milestones");
}
