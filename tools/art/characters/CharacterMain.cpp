// Renders one character. `character_cN FOLDER` writes these files for each of its outfits, at two pixels per screen
// unit:
//
//   cN_1.png           the figure, 560 x 600 units, without its shadow; its feet are at (280, 60)
//   cN_1_shadow.png    the shadow below it; _eyes.png (closed eyes) and _glow.png (lights) are drawn on top
//   cN_1_icon.png      head and shoulders in a card; _round.png in a ring
//   cN_1.json          positions of these pictures, and the animation weights (Rig.h)
//
// `character_cN --sheet FILE` renders both outfits, large.

#include <fmt/format.h>

#include <filesystem>

#include "tools/art/caster/Caster.h"
#include "tools/art/characters/Figure.h"
#include "tools/art/characters/Rig.h"
#include "tools/art/characters/Shadow.h"
#include "tools/art/picture/Shapes.h"

namespace {

constexpr int SHARPNESS = 2;          // pixels per screen unit
constexpr float SCALE = 42;           // screen units per model unit
constexpr float SQRT_2 = 1.4142136f;  // the scale of a view is measured along the edge of a cell
constexpr int ICON_SIZE = 124, ROUND_ICON_SIZE = 112, CORNER_RADIUS = 20;  // units

View ViewOf(float sharpness) {
    return {.width = int(Rig::WIDTH * sharpness),
            .height = int(Rig::HEIGHT * sharpness),
            .middle = {Rig::FOOT_X * sharpness, (Rig::HEIGHT - Rig::FOOT_Y) * sharpness},
            .scale = SCALE * sharpness / SQRT_2,
            .samples = 3,
            .hasGround = false};
}

Frame Standing() {
    constexpr float s = 0.70710678f;
    return Turned(figure.turn, {}).Within({{5, 5, 0}, {s, -s, 0}, {s, s, 0}, {0, 0, 1}});
}

Body BuildBody(int clothes) {
    Body body;
    body.Within(Standing(), [&] { figure.build(body, clothes); });
    return body;
}

// With open eyes, or with closed ones.
Model Without(const Body& body, Part part) {
    return body.Filtered([&](Triangle&, size_t number) { return !body.IsInPart(part, number); });
}

// A part of a picture and its position, in units from the lower left corner of the figure's picture.
struct Layer {
    Picture picture;
    Rig::Place place;
};

Layer Trimmed(const Picture& picture, const Region& part, float sharpness) {
    if (part.width == 0) return {};
    return {picture.Crop(part),
            {part.x / sharpness, Rig::HEIGHT - (part.y + part.height) / sharpness, part.width / sharpness,
             part.height / sharpness}};
}

// It may extend beyond the figure's picture.
Layer Shadow(const Model& model) {
    constexpr float COARSE = 0.5f;
    constexpr int MARGIN = 160;
    View view = ViewOf(COARSE);
    view.width += int(2 * MARGIN * COARSE);
    view.middle.x += MARGIN * COARSE;
    const Picture shadow = ShadowOf(model, view);
    Layer layer = Trimmed(shadow, shadow.VisibleRegion(), COARSE);
    layer.place.x -= MARGIN;
    return layer;
}

// Closed eyelids and the skin around them. Finds their area in small pictures, so that only this area is rendered at
// full resolution.
Layer ClosedEyes(const Body& body) {
    const Model awake = Without(body, CLOSED_EYES), asleep = Without(body, OPEN_EYES);
    constexpr float COARSE = 0.5f;
    const View coarse = ViewOf(COARSE);
    const Picture before = Render(awake, coarse).day, after = Render(asleep, coarse).day;
    Picture changed(coarse.width, coarse.height);
    for (int y = 0; y < coarse.height; y++)
        for (int x = 0; x < coarse.width; x++) {
            const Pixel &a = before.At(x, y), &b = after.At(x, y);
            const float difference = std::fabs(a.r - b.r) + std::fabs(a.g - b.g) + std::fabs(a.b - b.b);
            if (difference > 0.2f) changed.At(x, y) = {1, 1, 1, 1};
        }
    changed = changed.Blurred(2);
    const Region seen = changed.VisibleRegion();
    if (seen.width == 0) return {};

    constexpr int RESOLUTION_RATIO = int(SHARPNESS / COARSE);
    View view = ViewOf(SHARPNESS);
    view.width = seen.width * RESOLUTION_RATIO, view.height = seen.height * RESOLUTION_RATIO;
    view.middle.x -= float(seen.x * RESOLUTION_RATIO), view.middle.y -= float(seen.y * RESOLUTION_RATIO);
    Layer layer = Trimmed(changed, seen, COARSE);
    const Picture edge = layer.picture.Resized(view.width, view.height);
    layer.picture = Render(asleep, view).day;
    for (int y = 0; y < view.height; y++)
        for (int x = 0; x < view.width; x++)
            layer.picture.At(x, y) = layer.picture.At(x, y) * std::min(1.0f, edge.At(x, y).a * 3);
    return layer;
}

// Lamps with a glow; everything else only hides what is behind it.
Layer Glow(const Body& body) {
    const Model lamps = body.Filtered([&](Triangle& triangle, size_t number) {
        if (!body.IsInPart(GLOW, number)) triangle.paint = {};
        return !body.IsInPart(CLOSED_EYES, number);
    });
    const Picture lights = Render(lamps, ViewOf(1)).lights;
    Picture glow = lights.Blurred(9);
    glow.Draw(lights.Blurred(2), 0, 0, 0.6f);
    return Trimmed(glow, glow.VisibleRegion(), 1);
}

// Head and shoulders on a background that is lighter at the top.
Picture Icon(const Model& model, int units, float corner) {
    const int size = units * SHARPNESS;
    const float half = size * 0.5f, scale = size / figure.bust.width;
    constexpr float VERTICAL_SCALE = 0.8660254f;  // projected height of a vertical unit
    const View view{.width = size,
                    .height = size,
                    .middle = {half, half + figure.bust.middle * VERTICAL_SCALE * scale},
                    .scale = scale / SQRT_2,
                    .samples = 4,
                    .hasGround = false};
    Picture icon(size, size);
    for (int y = 0; y < size; y++)
        for (int x = 0; x < size; x++)
            icon.At(x, y) =
                Colour(0xFFFFFF) * (1 - float(y) / size) + Colour(figure.bust.background) * (float(y) / size);
    icon.Draw(Render(model, view).day, 0, 0);
    const float straight = half - corner * SHARPNESS;
    const Picture shape = DrawShape(size, size, [=](float x, float y) {
        const float right = std::max(std::fabs(x - half) - straight, 0.0f);
        const float up = std::max(std::fabs(y - half) - straight, 0.0f);
        return std::hypot(right, up) < half - straight - 0.5f;
    });
    for (int y = 0; y < size; y++)
        for (int x = 0; x < size; x++) icon.At(x, y) = icon.At(x, y) * shape.At(x, y).a;
    return icon;
}

void Draw(const std::filesystem::path& folder, const std::string& name, int clothes) {
    const Body body = BuildBody(clothes);
    const Model awake = Without(body, CLOSED_EYES);
    const auto write = [&](const Picture& picture, const char* end) {
        picture.Write(folder / fmt::format("{}_{}{}.png", name, clothes, end));
    };
    write(Render(awake, ViewOf(SHARPNESS)).day, "");
    write(Icon(awake, ICON_SIZE, CORNER_RADIUS), "_icon");
    write(Icon(awake, ROUND_ICON_SIZE, ROUND_ICON_SIZE / 2.0f), "_round");

    Rig rig(body, Standing(), figure.neck, ViewOf(0.25f));
    const auto add = [&](const Layer& layer, const char* end, Rig::Place& place) {
        // The build expects all files, so a missing part is written as a single transparent pixel.
        write(layer.picture.Width() ? layer.picture : Picture(1, 1), end);
        place = layer.place;
    };
    add(Shadow(awake), "_shadow", rig.shadow);
    add(ClosedEyes(body), "_eyes", rig.eyes);
    add(Glow(body), "_glow", rig.glow);
    rig.Write(folder / fmt::format("{}_{}.json", name, clothes));
}

void DrawSheet(const std::string& path) {
    Picture sheet(2 * Rig::WIDTH, Rig::HEIGHT, Colour(0xDCEBEF));
    for (int clothes = 1; clothes <= 2; clothes++)
        sheet.Draw(Render(Without(BuildBody(clothes), CLOSED_EYES), ViewOf(1)).day, (clothes - 1) * Rig::WIDTH, 0);
    sheet.Write(path);
}

}  // namespace

int main(int count, char** arguments) {
    if (count == 3) return DrawSheet(arguments[2]), 0;
    if (count != 2) {
        fmt::print(stderr, "usage: {} FOLDER | --sheet FILE\n", arguments[0]);
        return 2;
    }
    const std::string program = std::filesystem::path(arguments[0]).filename();
    const std::string name = program.substr(program.find_last_of('_') + 1);  // the program character_c1 renders c1
    for (int clothes = 1; clothes <= 2; clothes++) Draw(arguments[1], name, clothes);
}
