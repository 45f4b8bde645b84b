// Renders the plinths of the characters: `art_plinths FOLDER` writes plinth_grass_1.png to plinth_snow_3.png, more
// elaborate with each level. Each is 360 x 240 screen units; the centre of its top is at (180, 122).

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>

#include "tools/art/caster/Caster.h"

namespace {

constexpr int SHARPNESS = 2, WIDTH = 360, HEIGHT = 240;
constexpr float SCALE = 42, FOOT_Y = 88;  // same scale as the figures; height of the plinth's base in the picture

struct Ground {
    const char* name;
    Paint land, leaves;
};
constexpr Ground grounds[] = {{"grass", {0x7CC24F}, {0x4F9A3C}}, {"snow", {0xF1F5FA}, {0x3E8E6A}}};

Vec3 OnRing(int i, int count, float radius, float height) {
    const float turn = (i + 0.5f) / count * tau;
    return {std::cos(turn) * radius, std::sin(turn) * radius, height};
}

void Flowers(Model& m, Paint leaves) {
    constexpr Paint petals[] = {{0xF0506E}, {0xFFFFFF}, {0xF6C945}};
    constexpr int COUNT = 26;
    for (int i = 0; i < COUNT; i++) {
        m.Ball(OnRing(i, COUNT, 3.05f, 1.02f), 0.21f, leaves);
        m.Ball(OnRing(i, COUNT, 3.05f, 1.22f), 0.125f, petals[i % 3]);
    }
}

void Lanterns(Model& m) {
    constexpr int COUNT = 8;
    for (int i = 0; i < COUNT; i++) m.Lantern(OnRing(i, COUNT, 3.62f, 0.4f), 1.45f);
}

void Plinth(Model& m, int level, const Ground& ground) {
    const Paint foot = level == 3 ? Metal(0xF2BE3A) : Paint{0xE6D8BE};
    const Paint step = level == 1 ? Paint{0xB98A5E} : Paint{0xF6EFE2};
    // Without caps, which would be hidden and only cost time.
    const LatheOptions ring{.sides = 72, .open = true};
    m.Lathe({0, 0, 0}, {{3.8f, 0}, {3.8f, 0.35f}, {3.7f, 0.45f}, {3.4f, 0.5f}}, foot, ring);
    m.Lathe({0, 0, 0.4f}, {{3.51f, 0}, {3.51f, 0.42f}, {3.42f, 0.5f}, {3.2f, 0.5f}}, step, ring);
    m.Lathe({0, 0, 0.8f}, {{3.32f, 0}, {3.28f, 0.12f}}, ground.land, ring);
    m.Lathe({0, 0, 0.92f}, {{3.28f, 0}, {0.01f, 0}}, ground.land, ring);
    if (level >= 2) Flowers(m, ground.leaves);
    if (level >= 3) Lanterns(m);
}

Picture Draw(int level, const Ground& ground) {
    Model model;
    model.Within(Moved({5, 5, 0}), [&] { Plinth(model, level, ground); });
    Picture picture = Render(model, {.width = WIDTH * SHARPNESS,
                                     .height = HEIGHT * SHARPNESS,
                                     .middle = {WIDTH * SHARPNESS / 2.0f, (HEIGHT - FOOT_Y) * SHARPNESS},
                                     .scale = SCALE * SHARPNESS / 1.4142136f,
                                     .samples = 3,
                                     .groundReach = 4.3f})
                          .day;
    // Shadows fade out at the edges of the picture.
    constexpr float FADE_WIDTH = 14 * SHARPNESS;
    for (int y = 0; y < picture.Height(); y++)
        for (int x = 0; x < picture.Width(); x++)
            picture.At(x, y) = picture.At(x, y) * std::min(1.0f, std::min(x, picture.Width() - 1 - x) / FADE_WIDTH);
    return picture;
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        fmt::print(stderr, "usage: {} FOLDER\n", arguments[0]);
        return 2;
    }
    const std::filesystem::path folder = arguments[1];
    for (const Ground& ground : grounds)
        for (int level = 1; level <= 3; level++)
            Draw(level, ground).Write(folder / fmt::format("plinth_{}_{}.png", ground.name, level));
}
