#include "tools/art/promotion/Fields.h"

#include <algorithm>
#include <cmath>

#include "tools/art/picture/Shapes.h"
#include "tools/art/promotion/Things.h"

namespace {

constexpr int VIEW_WIDTH = 1312, VIEW_HEIGHT = 360;

Picture Gradient(int width, int height, unsigned top, unsigned bottom) {
    Picture picture(width, height);
    for (int y = 0; y < height; y++) {
        const float share = static_cast<float>(y) / static_cast<float>(height - 1);
        const Pixel colour = Colour(top) * (1 - share) + Colour(bottom) * share;
        for (int x = 0; x < width; x++) picture.At(x, y) = colour;
    }
    return picture;
}

void DrawTinted(Picture& picture, Picture white, unsigned colour, float alpha = 1) {
    white.Tint(Colour(colour));
    picture.Draw(white, 0, 0, alpha);
}

// A radial glow around a point.
void Glow(Picture& picture, Vec2 at, float radius, unsigned colour, float alpha) {
    DrawTinted(picture,
               DrawGlow(picture.Width(), picture.Height(),
                        [=](float x, float y) {
                            const float left = std::max(1 - std::hypot(x - at.x, y - at.y) / radius, 0.0f);
                            return left * left * alpha;
                        }),
               colour);
}

void Disc(Picture& picture, Vec2 at, float radius, unsigned colour, float alpha = 1) {
    DrawTinted(picture,
               DrawShape(picture.Width(), picture.Height(),
                         [=](float x, float y) { return std::hypot(x - at.x, y - at.y) < radius; }),
               colour, alpha);
}

// Everything below a line: hills, meadows, waves.
template <class Line>
void Ground(Picture& picture, unsigned colour, Line line, float alpha = 1) {
    DrawTinted(picture, DrawShape(picture.Width(), picture.Height(), [&](float x, float y) { return y > line(x); }),
               colour, alpha);
}

void Waves(Picture& picture, float from, std::initializer_list<unsigned> colours) {
    const float unit = static_cast<float>(picture.Height()) / 360;
    float top = from, shift = 0;
    for (const unsigned colour : colours) {
        Ground(picture, colour, [=](float x) { return top + 9 * unit * std::sin(x / (44 * unit) + shift); });
        top += 38 * unit;
        shift += 1.9f;
    }
}

void Stars(Picture& picture, int count, float lowest) {
    unsigned seed = 7;
    const auto next = [&seed](float most) {
        seed = seed * 1664525U + 1013904223U;
        return static_cast<float>(seed >> 8) / 16777216.0f * most;
    };
    for (int i = 0; i < count; i++) {
        const Vec2 at{next(static_cast<float>(picture.Width())), next(lowest)};
        const float radius = 1.2f + next(1.8f);
        const int reach = 8;
        Picture star = DrawGlow(2 * reach, 2 * reach,
                                [&](float x, float y) { return 1.3f - std::hypot(x - reach, y - reach) / radius; });
        picture.Draw(star, static_cast<int>(at.x) - reach, static_cast<int>(at.y) - reach, 0.8f);
    }
}

// Two beams of light from a lamp.
void Beam(Picture& picture, Vec2 lamp, float reach, float degrees, float width, float alpha) {
    const float angle = degrees / 360 * tau;
    DrawTinted(picture,
               DrawGlow(picture.Width(), picture.Height(),
                        [=](float x, float y) {
                            const float dx = x - lamp.x, dy = y - lamp.y, way = std::hypot(dx, dy);
                            float turn = std::remainder(std::atan2(dy, dx) - angle, tau);
                            const float edge = std::clamp((width - std::fabs(turn)) / (width * 0.25f), 0.0f, 1.0f);
                            return edge * alpha * std::max(1 - way / reach, 0.0f);
                        }),
               0xFFF0A8);
}

float Hill(float x, float middle, float width, float top, float foot) {
    const float t = (x - middle) / width;
    return foot - (foot - top) * std::exp(-t * t);
}

}  // namespace

void DrawObject(Picture& picture, void (*build)(Model&), Vec2 middle, float size, float shadow) {
    Model model;
    build(model);
    const float scale = size / 512;
    const int side = static_cast<int>(640 * scale);
    const auto half = static_cast<float>(side) / 2;
    const Picture taken = Render(model, {.width = side,
                                         .height = side,
                                         .middle = {half, half},
                                         .scale = 34 * scale,
                                         .samples = 4,
                                         .hasGround = false})
                              .day;
    const Picture thing = ScaledToFit(taken, static_cast<int>(size), static_cast<int>(size));
    const int x = static_cast<int>(middle.x - size / 2), y = static_cast<int>(middle.y - size / 2);
    // A soft dark copy of its own shape, moved down slightly.
    const int room = static_cast<int>(size * 0.1f);
    Picture dark(thing.Width() + 2 * room, thing.Height() + 2 * room);
    dark.Draw(thing, room, room);
    dark.Tint({0.02f, 0.04f, 0.12f, 1});
    picture.Draw(dark.Blurred(size * 0.022f), x - room, y - room + static_cast<int>(size * 0.022f), shadow);
    picture.Draw(thing, x, y);
}

// --- fields of the icons

Picture LanternBackground(int size) {
    Picture field = Gradient(size, size, 0x2A3570, 0xF58A6A);
    const auto s = static_cast<float>(size);
    Glow(field, {s / 2, s * 0.52f}, s * 0.66f, 0xFFC46B, 1.1f);
    return field;
}

Picture TramBackground(int size) {
    Picture field = Gradient(size, size, 0x8FE3E0, 0x2FB5BF);
    const auto s = static_cast<float>(size);
    Waves(field, s * 0.74f, {0x1E98A8, 0x17859A});
    return field;
}

Picture GardenBackground(int size) {
    Picture field = Gradient(size, size, 0xD9F2A3, 0x8CCF5E);
    const auto s = static_cast<float>(size);
    Ground(field, 0x6DBA4B, [=](float x) { return s * 0.8f + s * 0.04f * std::cos(x / s * 5); });
    return field;
}

Picture CatsBackground(int size) {
    Picture field = Gradient(size, size, 0x1D2452, 0x4A4E96);
    const auto s = static_cast<float>(size);
    Stars(field, 26, s * 0.8f);
    Glow(field, {s * 0.5f, s * 0.42f}, s * 0.56f, 0xFFE9B0, 0.45f);
    Disc(field, {s * 0.5f, s * 0.42f}, s * 0.355f, 0xFFEDBE);
    return field;
}

Picture PaperBackground(int size) {
    Picture field = Gradient(size, size, 0xFFB8A6, 0xF4806E);
    const auto s = static_cast<float>(size);
    // Mountains of paper.
    const auto peaks = [&](float top, float width, float shift, unsigned colour) {
        Ground(field, colour,
               [=](float x) { return s * top + std::fabs(std::remainder(x / s - shift, width)) * s * 0.95f; });
    };
    peaks(0.42f, 0.52f, 0.2f, 0xFF9E8A);
    peaks(0.58f, 0.44f, 0.46f, 0xEC7363);
    return field;
}

Picture OrchardBackground(int size) {
    Picture field = Gradient(size, size, 0xFFE08A, 0xF9B93C);
    const auto s = static_cast<float>(size);
    Glow(field, {s * 0.5f, s * 0.36f}, s * 0.5f, 0xFFF6D0, 0.8f);
    return field;
}

Picture LighthouseBackground(int size) {
    Picture field = Gradient(size, size, 0x0F3B52, 0x1F7A85);
    const auto s = static_cast<float>(size);
    Stars(field, 18, s * 0.6f);
    const Vec2 lamp{s * 0.5f, s * 0.215f};
    Beam(field, lamp, s * 0.95f, 172, 0.2f, 0.8f);
    Beam(field, lamp, s * 0.95f, -8, 0.2f, 0.8f);
    Waves(field, s * 0.82f, {0x14606F, 0x0F4D5E});
    return field;
}

Picture InnBackground(int size) {
    Picture field = Gradient(size, size, 0x7FA9F0, 0xC9B6F2);
    const auto s = static_cast<float>(size);
    Glow(field, {s * 0.5f, s * 0.7f}, s * 0.5f, 0xFFE6C0, 0.6f);
    return field;
}

// --- views of the banners

Picture LanternBanner() {
    Picture view = Gradient(VIEW_WIDTH, VIEW_HEIGHT, 0x2A3570, 0xFF9A6E);
    Stars(view, 40, 150);
    Ground(view, 0x7A4A80, [](float x) { return Hill(x, 1000, 420, 190, 330); });
    Ground(view, 0x4E3A74, [](float x) { return Hill(x, 760, 300, 250, 345); });
    for (const Vec3& house : {Vec3{700, 262, 92}, Vec3{800, 246, 100}, Vec3{1226, 226, 110}, Vec3{905, 218, 92}})
        DrawObject(view, QuayHouse, {house.x, house.y}, house.z, 0.2f);
    Ground(view, 0x35306A, [](float x) { return 338 - 16 * std::sin(x / 260); });
    for (const Vec3& lantern : {Vec3{560, 130, 46}, Vec3{676, 76, 60}, Vec3{815, 112, 52}, Vec3{900, 48, 40},
                                Vec3{1238, 70, 56}, Vec3{470, 60, 30}}) {
        Glow(view, {lantern.x, lantern.y}, lantern.z * 1.5f, 0xFFC46B, 0.7f);
        DrawObject(view, SmallLantern, {lantern.x, lantern.y}, lantern.z, 0);
    }
    Glow(view, {1066, 176}, 260, 0xFFC46B, 0.8f);
    DrawObject(view, LanternPost, {1066, 180}, 300);
    return view;
}

Picture TramBanner() {
    Picture view = Gradient(VIEW_WIDTH, VIEW_HEIGHT, 0xBDF0E6, 0x5FCBD0);
    Disc(view, {1180, 84}, 44, 0xFFF3C4);
    Waves(view, 226, {0x3FB4C0});
    for (const Vec3& house : {Vec3{640, 196, 104}, Vec3{742, 214, 84}, Vec3{1224, 206, 112}})
        DrawObject(view, QuayHouse, {house.x, house.y}, house.z, 0.15f);
    Waves(view, 250, {0x2AA3B3});
    DrawObject(view, TidewaterTram, {960, 166}, 306);
    Waves(view, 296, {0x1E93A6, 0x178097});
    return view;
}

Picture GardenBanner() {
    Picture view = Gradient(VIEW_WIDTH, VIEW_HEIGHT, 0xCFF0F0, 0xE9F7B8);
    Ground(view, 0xA6D86E, [](float x) { return Hill(x, 1050, 420, 170, 280); });
    Ground(view, 0x86C957, [](float x) { return Hill(x, 620, 360, 236, 300); });
    for (const Vec3& flower : {Vec3{640, 216, 130}, Vec3{732, 236, 100}, Vec3{1166, 200, 150}, Vec3{1252, 230, 110},
                               Vec3{560, 262, 70}, Vec3{824, 232, 112}})
        DrawObject(view, Tulip, {flower.x, flower.y}, flower.z, 0.12f);
    DrawObject(view, ClockGarden, {990, 172}, 316);
    Ground(view, 0x67B548, [](float x) { return 318 + 8 * std::sin(x / 70) + 5 * std::sin(x / 23); });
    return view;
}

Picture CatsBanner() {
    Picture view = Gradient(VIEW_WIDTH, VIEW_HEIGHT, 0x1D2452, 0x5A5AA8);
    Stars(view, 60, 230);
    Glow(view, {960, 150}, 300, 0xFFE9B0, 0.45f);
    Disc(view, {960, 150}, 112, 0xFFEDBE);
    // Adjacent roofs.
    const auto roofs = [&](float top, float width, float shift, unsigned colour) {
        Ground(view, colour, [=](float x) { return top + std::fabs(std::remainder(x - shift, width)) * 0.55f; });
    };
    roofs(262, 190, 60, 0x3B3F7C);
    for (const Vec3& cat :
         {Vec3{560, 256, 116}, Vec3{676, 238, 140}, Vec3{796, 258, 116}, Vec3{1136, 240, 146}, Vec3{1240, 262, 112}})
        DrawObject(view, NineCats, {cat.x, cat.y}, cat.z, 0);
    DrawObject(view, NineCats, {960, 196}, 300, 0.2f);
    roofs(300, 236, 500, 0x2A2D60);
    return view;
}

Picture LighthouseBanner() {
    Picture view = Gradient(VIEW_WIDTH, VIEW_HEIGHT, 0x0C2F46, 0x1F7A85);
    Stars(view, 60, 220);
    Beam(view, {1040, 76}, 1000, 172, 0.16f, 0.75f);
    Beam(view, {1040, 76}, 700, -8, 0.16f, 0.75f);
    Waves(view, 262, {0x176A78});
    DrawObject(view, LighthouseLibrary, {1040, 176}, 320);
    DrawObject(view, OpenBook, {690, 262}, 130, 0.2f);
    Waves(view, 298, {0x125868, 0x0E4656});
    return view;
}
