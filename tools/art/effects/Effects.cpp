// Renders the white shapes used for particles; the game tints them.
// `art_effects FOLDER` writes the atlas effects.

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "tools/art/kit/Outlines.h"
#include "tools/art/picture/Atlas.h"
#include "tools/art/picture/Shapes.h"

namespace {

constexpr float size = 128, middle = size / 2;

// Distance from the centre: 1 at the edge of the picture.
float Distance(float x, float y) { return std::hypot(x - middle, y - middle) / middle; }

float Smoothstep(float from, float to, float value) {
    const float t = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
}

float Disc(float x, float y) {
    const float t = std::max(0.0f, 1 - Distance(x, y));
    return t * t * (3 - 2 * t);
}

// Light that falls from above and widens.
float Cone(float x, float y) {
    const float along = y / size, halfWidth = 0.2f + 0.28f * along;
    const float across = std::fabs(x / size - 0.5f) / halfWidth;
    return 0.85f * Smoothstep(1, 0.55f, across) * Smoothstep(0, 0.1f, along) * Smoothstep(1, 0.45f, along);
}

// Thick at the front, thin at the back, for sparks that fly upwards.
float Streak(float x, float y) {
    const float along = y / size, width = 0.12f + 0.88f * (1 - along);
    const float across = std::fabs(x - 16) / (15 * width);
    return Smoothstep(1, 0.1f, across) * Smoothstep(0, 0.12f, along) * Smoothstep(1, 0.25f, along);
}

// A sunburst behind an important object: broad rays of different lengths.
float Rays(float x, float y) {
    const float distance = std::hypot(x - size, y - size) / size, angle = std::atan2(y - size, x - size);
    const float ray = Smoothstep(0.1f, 0.5f, std::sin(11 * angle)), length = 0.86f + 0.12f * std::sin(3 * angle);
    return (0.25f + 0.75f * ray) * Smoothstep(length, 0.2f, distance);
}

// A ring on the ground: twice as wide as high.
float Ring(float x, float y) {
    const float distance = Distance(x, middle + (y - middle) * 2);
    return Smoothstep(0.62f, 0.84f, distance) * Smoothstep(0.99f, 0.88f, distance);
}

// A star with four points and a glowing centre.
float Sparkle(float x, float y) {
    const float u = std::fabs(x - middle) / middle, v = std::fabs(y - middle) / middle;
    const float edge = std::sqrt(u) + std::sqrt(v);
    return std::max(Smoothstep(1, 0.78f, edge), 0.5f * Smoothstep(0.45f, 0, Distance(x, y)));
}

// Five round lumps with soft edges.
float Puff(float x, float y) {
    float clear = 1;
    constexpr float lumps[][3] = {{64, 62, 42}, {38, 72, 30}, {90, 74, 31}, {48, 42, 29}, {82, 44, 27}};
    for (const auto& [u, v, radius] : lumps) clear *= 1 - Smoothstep(1, 0.3f, std::hypot(x - u, y - v) / radius);
    return 1 - clear;
}

float Drop(float x, float y) {
    // A drop: round at the bottom, pointed at the top.
    const float t = std::clamp((y - 6) / 74, 0.0f, 1.0f);
    const float radius =
        y < 80 ? 34 * std::pow(std::sin(t * tau / 4), 1.6f) : std::sqrt(std::max(0.0f, 34 * 34 - (y - 80) * (y - 80)));
    return Smoothstep(radius + 1, radius - 2, std::fabs(x - middle)) * (radius > 1);
}

struct Lump {
    float x, y, radius;
};

// A cloud made of lumps, with light from the upper left and blue shadows; the nearest lumps are drawn last.
Picture Cloud(int width, int height, const std::vector<Lump>& lumps) {
    const Pixel light{1, 1, 1, 1}, fold{0.66f, 0.79f, 0.93f, 1};
    Picture cloud(width, height);
    for (const auto& [u, v, radius] : lumps) {
        for (int y = 0; y < height; y++) {
            for (int x = 0; x < width; x++) {
                const float right = (float(x) - u) / radius, down = (float(y) - v) / radius;
                const float cover = Smoothstep(1, 0.93f, std::hypot(right, down));
                if (cover <= 0) continue;
                const float shade = Smoothstep(-0.35f, 1.2f, right * 0.4f + down * 0.9f);
                const Pixel lump = light * (1 - shade) + fold * shade;
                cloud.At(x, y) = cloud.At(x, y) * (1 - cover) + lump * cover;
            }
        }
    }
    return cloud;
}

// A thick cloud that covers the screen.
Picture ThickCloud() {
    return Cloud(440, 290,
                 {{150, 96, 80},
                  {262, 100, 92},
                  {86, 150, 72},
                  {350, 150, 76},
                  {196, 150, 96},
                  {130, 200, 76},
                  {300, 196, 82},
                  {214, 206, 74},
                  {62, 196, 50},
                  {384, 196, 48}});
}

// A distant cloud whose lower part fades into the haze.
Picture FarCloud(const std::vector<Lump>& lumps) {
    Picture cloud = Cloud(300, 150, lumps);
    for (int y = 0; y < cloud.Height(); y++)
        for (int x = 0; x < cloud.Width(); x++) cloud.At(x, y) = cloud.At(x, y) * Smoothstep(138, 84, float(y));
    return cloud;
}

// Corners from -1 to 1; one half is slightly darker, so that rotating pieces flicker.
Picture Shard(const std::vector<Vec2>& corners) {
    const auto triangles = Triangulate(corners);
    const auto contains = [&](float x, float y) {
        const Vec2 p{(x - 32) / 30, (32 - y) / 30};
        return std::any_of(triangles.begin(), triangles.end(), [&](const auto& triangle) {
            for (int i = 0; i < 3; i++) {
                const Vec2 a = corners[triangle[i]], b = corners[triangle[(i + 1) % 3]];
                if ((b.x - a.x) * (p.y - a.y) - (b.y - a.y) * (p.x - a.x) < 0) return false;
            }
            return true;
        });
    };
    Picture shard = DrawShape(64, 64, contains);
    for (int y = 0; y < 64; y++) {
        for (int x = 0; x < 64; x++) {
            const float shade = x + y / 2 > 48 ? 0.74f : 1.0f;
            Pixel& p = shard.At(x, y);
            p = {p.r * shade, p.g * shade, p.b * shade, p.a};
        }
    }
    return shard;
}

// Leaves and petals, with grey veins. 64 pixels; corners as above.
Picture Leaf(const std::vector<Vec2>& outline, const std::function<float(Vec2)>& vein) {
    Picture leaf = Shard(outline);
    for (int y = 0; y < 64; y++) {
        for (int x = 0; x < 64; x++) {
            const float shade = 1 - 0.3f * vein({(x - 32) / 30.0f, (32 - y) / 30.0f});
            Pixel& p = leaf.At(x, y);
            p = {p.r * shade, p.g * shade, p.b * shade, p.a};
        }
    }
    return leaf;
}

// Mirrors the right half of an outline, given from bottom to top.
std::vector<Vec2> BothSides(std::vector<Vec2> right) {
    for (int i = int(right.size()) - 1; i >= 0; i--)
        if (right[i].x > 0.01f) right.push_back({-right[i].x, right[i].y});
    return right;
}

float Flake(float x, float y) {
    const float u = (x - middle) / middle, v = (y - middle) / middle, distance = std::hypot(u, v);
    const float sixth = tau / 6, angle = std::remainder(std::atan2(v, u), sixth);
    const float along = distance * std::cos(angle), across = std::fabs(distance * std::sin(angle));
    // A snowflake: six arms with a pair of twigs each.
    float arm = Smoothstep(0.09f, 0.05f, across) * Smoothstep(0.96f, 0.9f, along);
    for (const float root : {0.42f, 0.66f}) {
        const float twig = std::fabs(across - (along - root));
        arm = std::max(arm, Smoothstep(0.08f, 0.045f, twig) * Smoothstep(0.26f, 0.22f, across));
    }
    return arm;
}

// A paper streamer; its back is darker.
Picture Streamer(float waves) {
    constexpr int width = 52, height = 160;
    Picture streamer(width, height);
    for (int y = 0; y < height; y++) {
        const float turn = float(y) / height * tau * waves, slope = 16 * std::cos(turn) * tau * waves / height;
        const float thickness = std::sqrt(1 + slope * slope), half = 6.5f, shade = slope > 0 ? 1.0f : 0.7f;
        for (int x = 0; x < width; x++) {
            const float across = std::fabs(float(x) + 0.5f - width / 2.0f - 16 * std::sin(turn)) / thickness;
            const float end = std::min(float(y), float(height - 1 - y)) / 2;
            const float seen = std::clamp(half - across, 0.0f, 1.0f) * std::clamp(end, 0.0f, 1.0f);
            streamer.At(x, y) = Pixel{shade, shade, shade, 1} * seen;
        }
    }
    return streamer;
}

// A paper lantern that a flame lifts into the night.
Picture Lantern() {
    constexpr int width = 112, height = 136;
    Picture lantern(width, height);
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            const float u = (float(x) + 0.5f - width / 2.0f) / 32, v = (float(y) - 28) / 80;  // v: 0 top, 1 bottom
            const float half =
                (1 - 0.28f * v) * std::sqrt(std::clamp(1 - std::pow(1 - std::min(v / 0.3f, 1.0f), 2.0f), 0.0f, 1.0f));
            const float body =
                std::clamp((half - std::fabs(u)) * 32, 0.0f, 1.0f) * std::clamp((1 - v) * 40, 0.0f, 1.0f);
            const float heat = std::clamp(1 - std::hypot(u * 0.9f, (v - 0.86f) * 1.25f), 0.0f, 1.0f);
            const float rib = 1 - 0.12f * Smoothstep(0.1f, 0.03f, std::fabs(std::fabs(u) - half * 0.45f));
            const float glow =
                0.34f * std::pow(std::clamp(1 - std::hypot(u / 1.7f, (v - 0.55f) / 0.85f), 0.0f, 1.0f), 1.5f);
            const Pixel paper = Pixel{rib, (0.5f + 0.48f * heat) * rib, (0.2f + 0.62f * heat * heat) * rib, 1} * body;
            lantern.At(x, y) = paper + Pixel{1, 0.62f, 0.26f, 1} * (glow * (1 - body));
        }
    }
    return lantern;
}

// A burning spark: a small white core in a narrow glow.
float Spark(float x, float y) {
    const float distance = Distance(x, y);
    return std::max(Smoothstep(0.5f, 0.36f, distance), 0.55f * Smoothstep(1, 0.2f, distance));
}

void AddFlyingThings(Atlas& atlas) {
    atlas.Add("fx_paper", Shard({{-0.5, -0.82}, {0.42, -0.9}, {0.5, 0.82}, {-0.42, 0.9}}));
    atlas.Add("fx_streamer_1", Streamer(1.75f));
    atlas.Add("fx_streamer_2", Streamer(2.5f));
    atlas.Add("fx_lantern", Lantern());
    atlas.Add("fx_spark", DrawGlow(size, size, Spark).Resized(64, 64));
    const auto middleVein = [](Vec2 p) { return Smoothstep(0.1f, 0.02f, std::fabs(p.x)); };
    atlas.Add("fx_petal", Leaf(BothSides({{0, -0.8}, {0.3, -0.5}, {0.55, 0}, {0.6, 0.45}, {0.4, 0.8}, {0.1, 0.7}}),
                               [](Vec2 p) { return Smoothstep(0.4f, -0.8f, p.y); }));
    atlas.Add("fx_leaf", Leaf(BothSides({{0, -0.95}, {0.04, -0.6}, {0.36, -0.3}, {0.46, 0.1}, {0.3, 0.55}, {0, 0.95}}),
                              middleVein));
    atlas.Add("fx_fan", Leaf(BothSides({{0, -0.95}, {0.06, -0.5}, {0.85, 0.2}, {0.6, 0.6}, {0.1, 0.72}, {0.03, 0.45}}),
                             [](Vec2 p) { return 0.5f + 0.5f * std::cos(14 * std::atan2(p.x, p.y + 0.9f)); }));
    atlas.Add("fx_butterfly", Leaf(BothSides({{0, -0.4},
                                              {0.3, -0.75},
                                              {0.62, -0.6},
                                              {0.5, -0.1},
                                              {0.9, 0.3},
                                              {0.85, 0.75},
                                              {0.5, 0.7},
                                              {0.04, 0.15},
                                              {0, 0.4}}),
                                   middleVein));
    atlas.Add("fx_dragonfly", Leaf(BothSides({{0, -0.95},
                                              {0.05, 0},
                                              {0.85, 0},
                                              {0.9, 0.16},
                                              {0.07, 0.26},
                                              {0.85, 0.42},
                                              {0.8, 0.58},
                                              {0.08, 0.46},
                                              {0.1, 0.7},
                                              {0, 0.8}}),
                                   middleVein));
    atlas.Add("fx_flake", DrawGlow(size, size, Flake).Resized(64, 64));
    atlas.Add(
        "cloud_1",
        FarCloud(
            {{122, 54, 46}, {186, 66, 42}, {66, 92, 38}, {234, 98, 36}, {140, 98, 46}, {34, 112, 26}, {268, 114, 24}}));
    atlas.Add("cloud_2",
              FarCloud({{168, 50, 44}, {112, 76, 42}, {220, 84, 40}, {64, 104, 34}, {164, 104, 44}, {254, 112, 28}}));
    atlas.Add("cloud_3",
              FarCloud({{134, 76, 34}, {176, 84, 32}, {96, 100, 30}, {214, 106, 26}, {146, 106, 34}, {66, 114, 20}}));
}

}  // namespace

// A bubble that is iridescent at its rim and almost transparent in the middle.
Picture SoapBubble(int side) {
    Picture bubble(side, side);
    const float half = static_cast<float>(side) / 2;
    for (int y = 0; y < side; y++) {
        for (int x = 0; x < side; x++) {
            const float dx = (static_cast<float>(x) + 0.5f) / half - 1, dy = (static_cast<float>(y) + 0.5f) / half - 1;
            const float way = std::hypot(dx, dy), turn = std::atan2(dy, dx);
            const float skin = 0.1f + 0.62f * std::pow(std::min(way, 1.0f), 5.0f);
            const float edge = std::clamp((0.985f - way) * half, 0.0f, 1.0f);
            const auto hue = [&](float shift) { return 0.8f + 0.2f * std::sin(turn * 2 + way * 5 + shift); };
            bubble.At(x, y) = Pixel{hue(0), hue(2.1f), hue(4.2f), 1} * (skin * edge);
        }
    }
    return bubble;
}

// The reflection of a window on the bubble.
float Gleam(float x, float y) {
    const float dx = x / 32 - 1, dy = y / 32 - 1, way = std::hypot(dx, dy), turn = std::atan2(dy, dx);
    const float across = 1 - std::fabs(way - 0.74f) / 0.14f,
                along = 1 - std::pow(std::fabs(turn + 2.35f) / 0.62f, 4.0f);
    return std::clamp(across * 2.5f, 0.0f, 1.0f) * std::clamp(along * 2, 0.0f, 1.0f) * 0.85f;
}

int main(int count, char** arguments) {
    if (count != 2) {
        fmt::print(stderr, "usage: {} FOLDER\n", arguments[0]);
        return 2;
    }
    Atlas atlas(100);
    atlas.Add("fx_disc", DrawGlow(size, size, Disc));
    atlas.Add("fx_rays", DrawGlow(2 * size, 2 * size, Rays));
    atlas.Add("fx_cone", DrawGlow(size, size, Cone));
    atlas.Add("fx_streak", DrawGlow(32, size, Streak));
    atlas.Add("fx_ring", DrawGlow(size, size, Ring));
    atlas.Add("fx_star", DrawGlow(size, size, Sparkle));
    atlas.Add("fx_puff", DrawGlow(size, size, Puff));
    atlas.Add("fx_drop", DrawGlow(size, size, Drop));
    atlas.Add("soap_bubble", SoapBubble(224));
    atlas.Add("soap_gleam", DrawGlow(64, 64, Gleam));
    // Long and sharp, like broken glass.
    atlas.Add("fx_splinter_1", Shard({{-0.3, -0.9}, {0.35, -0.5}, {0.15, 0.95}}));
    atlas.Add("fx_splinter_2", Shard({{-0.45, -0.6}, {0.1, -0.95}, {0.5, 0.2}, {-0.05, 0.95}}));
    atlas.Add("fx_splinter_3", Shard({{-0.6, -0.5}, {0.65, -0.7}, {0, 0.85}}));
    // Broad and blunt, like stone.
    atlas.Add("fx_chip_1", Shard({{-0.8, -0.5}, {0.2, -0.85}, {0.85, -0.2}, {0.5, 0.7}, {-0.5, 0.75}}));
    atlas.Add("fx_chip_2", Shard({{-0.6, -0.8}, {0.7, -0.6}, {0.8, 0.4}, {-0.2, 0.85}, {-0.85, 0.1}}));
    atlas.Add("fx_chip_3", Shard({{-0.85, -0.3}, {0, -0.7}, {0.8, -0.45}, {0.45, 0.55}, {-0.4, 0.5}}));
    atlas.Add("fx_cloud", ThickCloud());
    AddFlyingThings(atlas);
    atlas.Write(arguments[1], "effects");
}
