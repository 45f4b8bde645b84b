// Renders the sea of clouds between two countries: `art_journey FOLDER BADGES` writes the atlas journey.
//   near, middle, far  rows of clouds that repeat sideways; below them the picture continues in one colour
//   wisp       a thin cloud that flies past
//   plane      flies to the right, with its trail
//   badge_US etc.  copies of the badges: the large atlas icons would have to be uploaded in full size
//   glow       the light above the horizon: white, denser downwards

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <filesystem>
#include <vector>

#include "tools/art/caster/Caster.h"
#include "tools/art/picture/Atlas.h"
#include "tools/art/picture/Shapes.h"
#include "tools/art/places/Land.h"
#include "tools/art/world/Vehicles.h"

namespace {

constexpr int WIDTH = 1024;  // pixels; the left edge continues the right one

struct Lump {
    float x, y, z, radius;  // z points to the viewer
};

// Noise that repeats sideways after `cells` cells.
float RepeatingNoise(float x, float y, int cells) {
    const auto dot = [cells](int column, int row) {
        const auto wrapped = uint32_t((column % cells + cells) % cells);
        uint32_t mixed = wrapped * 374761393U + uint32_t(row + 1000) * 668265263U;
        mixed = (mixed ^ (mixed >> 13)) * 1274126177U;
        return float((mixed ^ (mixed >> 16)) & 0xFFFF) / 65535.0f;
    };
    const float across = std::floor(x), down = std::floor(y);
    const float u = Smoothstep(0, 1, x - across), v = Smoothstep(0, 1, y - down);
    const int column = int(across), row = int(down);
    const float above = dot(column, row) * (1 - u) + dot(column + 1, row) * u;
    const float below = dot(column, row + 1) * (1 - u) + dot(column + 1, row + 1) * u;
    return above * (1 - v) + below * v - 0.5f;
}

// Smaller lumps grow on the upper and front side of each lump.
void Grow(std::vector<Lump>& lumps, const Lump& lump, Random& chance, float smallest) {
    lumps.push_back(lump);
    if (lump.radius < smallest) return;
    constexpr int BUDS = 9;
    for (int i = 0; i < BUDS; ++i) {
        const float turn = -0.6f + 4.34f * (float(i) + chance.Next()) / BUDS, tilt = chance.Between(0.05f, 1.1f);
        const float out = lump.radius * chance.Between(0.72f, 0.9f);
        Grow(lumps,
             {lump.x - std::cos(turn) * std::cos(tilt) * out * 1.12f, lump.y - std::sin(turn) * std::cos(tilt) * out,
              lump.z + std::sin(tilt) * out, lump.radius * chance.Between(0.34f, 0.5f)},
             chance, smallest);
    }
}

struct Row {
    int height;
    uint32_t seed;
    int heaps;                   // clouds side by side
    float minRadius, maxRadius;  // radius of their largest lumps
    float foot;                  // of the clouds, from the top
    float smallest;              // lumps above this radius grow others
};

// The surface that the viewer sees, and its direction.
struct Surface {
    float cover = 0, height = 0, right = 0, down = 0, front = 1;
};

Surface SurfaceAt(const std::vector<Lump>& lumps, float x, float y) {
    constexpr float BLEND_DISTANCE = 5;  // pixels over which neighbouring lumps merge
    Surface seen;
    float highest = -1000, sum = 0;
    for (int pass = 0; pass < 2; ++pass) {
        for (const Lump& lump : lumps) {
            float right = x - lump.x;
            right -= WIDTH * std::round(right / WIDTH);
            const float down = y - lump.y, away = right * right + down * down, edge = lump.radius + 1;
            if (away > edge * edge) continue;
            const float front = std::sqrt(std::max(lump.radius * lump.radius - away, 0.0f));
            const float height = lump.z + front;
            if (pass == 0) {
                highest = std::max(highest, height);
                seen.cover = std::max(seen.cover, std::clamp((edge - std::sqrt(away)) / 1.6f, 0.0f, 1.0f));
                continue;
            }
            const float weight = std::exp((height - highest) / BLEND_DISTANCE);
            sum += weight;
            seen.right += weight * right / lump.radius;
            seen.down += weight * down / lump.radius;
            seen.front += weight * front / lump.radius;
        }
    }
    if (sum > 0) {
        const float length = std::hypot(seen.right, seen.down, seen.front) + 0.001f;
        seen = {seen.cover, highest, seen.right / length, seen.down / length, seen.front / length};
    }
    return seen;
}

// Sunlight from the upper left; the folds are blue, and the foot dissolves into haze.
Picture DrawRow(const Row& row) {
    Random chance(row.seed);
    std::vector<Lump> lumps;
    for (int i = 0; i < row.heaps; ++i) {
        const float radius = chance.Between(row.minRadius, row.maxRadius);
        const float x = (float(i) + chance.Between(0.2f, 0.8f)) * WIDTH / float(row.heaps);
        Grow(lumps, {x, row.foot - radius * chance.Between(0.1f, 0.4f), chance.Between(0, 40), radius}, chance,
             row.smallest);
    }
    constexpr int SAMPLES = 4;  // per pixel, because the clouds are shown enlarged: their edges must be smooth
    std::vector<Surface> surfaces(size_t(WIDTH) * row.height * SAMPLES);
    Picture heights(WIDTH, row.height);
    for (int y = 0; y < row.height; ++y) {
        for (int x = 0; x < WIDTH; ++x) {
            float height = 0;
            for (int i = 0; i < SAMPLES; ++i) {
                const float u = float(x) + 0.25f + 0.5f * float(i % 2), v = float(y) + 0.25f + 0.5f * float(i / 2);
                const auto shift = [&](float from) {
                    return 12 * RepeatingNoise(u / 32, v / 32 + from, WIDTH / 32) +
                           4 * RepeatingNoise(u / 8, v / 8 + from, WIDTH / 8);
                };
                Surface& surface = surfaces[(size_t(y) * WIDTH + x) * SAMPLES + i];
                surface = SurfaceAt(lumps, u + shift(0), v + shift(300));
                if (surface.cover > 0) height += surface.height / 256 / SAMPLES;
            }
            heights.At(x, y) = {height, height, height, 1};
        }
    }
    const Picture around = heights.Blurred(14);
    const Pixel fold = Colour(0x6F9FDA), shade = Colour(0xA9C8EE), light = Colour(0xF3F8FF), sun = Colour(0xFFFBF0),
                haze = Colour(0xC6DBF4);
    Picture picture(WIDTH, row.height);
    for (int y = 0; y < row.height; ++y) {
        const float below = Smoothstep(row.foot - row.maxRadius * 0.9f, row.foot + row.maxRadius * 0.35f, float(y));
        const float minCover = Smoothstep(row.foot - 20, row.foot + 10, float(y));
        for (int x = 0; x < WIDTH; ++x) {
            const float deep = std::clamp((around.At(x, y).r - heights.At(x, y).r) * 7, 0.0f, 1.0f);
            for (int i = 0; i < SAMPLES; ++i) {
                const Surface& surface = surfaces[(size_t(y) * WIDTH + x) * SAMPLES + i];
                const float facing = -0.48f * surface.right - 0.74f * surface.down + 0.42f * surface.front;
                Pixel pixel = Lerp(fold, shade, Smoothstep(-0.7f, 0.1f, facing));
                pixel = Lerp(pixel, light, Smoothstep(-0.05f, 0.62f, facing));
                pixel = Lerp(pixel, sun, Smoothstep(0.6f, 0.95f, facing));
                pixel = Lerp(pixel, fold, 0.7f * deep);
                pixel = Lerp(pixel, haze, below);
                picture.At(x, y) = picture.At(x, y) + pixel * (std::max(surface.cover, minCover) / SAMPLES);
            }
        }
    }
    return picture;
}

Picture DrawWisp() {
    constexpr float WISP_WIDTH = 384, HIGH = 96;
    return DrawGlow(int(WISP_WIDTH), int(HIGH), [](float x, float y) {
        const float across = 2 * x / WISP_WIDTH - 1, up = 2 * y / HIGH - 1;
        const float edge = Smoothstep(1, 0, std::hypot(across, up));
        return edge * Smoothstep(0.2f, 1, FractalNoise(x * 0.012f + 3, y * 0.04f + x * 0.004f) + 0.3f * edge);
    });
}

Picture DrawPlane() {
    constexpr int PLANE_WIDTH = 200, HIGH = 150, TRAIL_LENGTH = 260;
    constexpr float TURN_RADIANS = -0.6f;  // radians; to the right, and slightly away from the viewer
    const Vec3 nose{std::cos(TURN_RADIANS), std::sin(TURN_RADIANS), 0}, wing{nose.y, -nose.x, 0};
    Model model;
    model.Within({{5, 5, 0}, wing, {0, 0, -1}, nose}, [&] { Plane(model, {0xF0523F}); });
    const Picture plane = Render(model, {.width = PLANE_WIDTH,
                                         .height = HIGH,
                                         .middle = {PLANE_WIDTH / 2, HIGH / 2},
                                         .scale = 13,
                                         .samples = 6,
                                         .hasGround = false})
                              .day;
    // Behind both engines; it widens and dissolves.
    Picture picture = DrawGlow(TRAIL_LENGTH + PLANE_WIDTH, HIGH, [](float x, float y) {
        const float behind = TRAIL_LENGTH + PLANE_WIDTH * 0.45f - x, wide = 1.5f + behind * 0.02f;
        if (behind < 0) return 0.0f;
        const auto line = [&](float from) { return std::exp(-std::pow((y - from - behind * 0.1f) / wide, 2.0f)); };
        return (line(HIGH * 0.42f) + line(HIGH * 0.62f)) * 0.8f *
               Smoothstep(TRAIL_LENGTH + PLANE_WIDTH * 0.45f, 40, behind);
    });
    picture.Draw(plane, TRAIL_LENGTH, 0);
    return picture;
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 2) {
        fmt::print(stderr, "usage: {} FOLDER BADGES...\n", arguments[0]);
        return 2;
    }
    Atlas atlas(100);
    atlas.Add(
        "near",
        DrawRow(
            {.height = 400, .seed = 5, .heaps = 7, .minRadius = 70, .maxRadius = 120, .foot = 300, .smallest = 26}));
    atlas.Add(
        "middle",
        DrawRow(
            {.height = 250, .seed = 31, .heaps = 10, .minRadius = 38, .maxRadius = 74, .foot = 186, .smallest = 18}));
    atlas.Add(
        "far",
        DrawRow(
            {.height = 180, .seed = 12, .heaps = 15, .minRadius = 22, .maxRadius = 46, .foot = 130, .smallest = 12}));
    atlas.Add("wisp", DrawWisp());
    atlas.Add("plane", DrawPlane());
    atlas.Add("glow", DrawGlow(16, 256, [](float /*x*/, float y) { return std::pow(y / 256, 1.6f); }));
    for (int i = 2; i < count; ++i)
        atlas.Add("badge_" + std::filesystem::path(arguments[i]).stem().string().substr(0, 2),
                  Picture::Read(arguments[i]));
    atlas.Write(arguments[1], "journey");
}
