/*
 * Describes one landscape: DescribePlace returns a Place that holds the functions which build the
 * models, colour the river and paint the mist. The model functions add their parts to the Model
 * they are given, and both rows of rocks go through Peak and Pinnacle. Random numbers come from
 * fixed seeds and are drawn in sequence, so an extra draw or a changed order alters what comes
 * after it.
 */
#include <array>

#include "tools/art/picture/Shapes.h"
#include "tools/art/places/Land.h"
#include "tools/art/places/Place.h"

// A jade-green river between steep, jagged rocks overgrown with bushes.

namespace {

struct Stone {
    Paint rock, moss;
};
constexpr Stone farStone{{0x9FBDB8}, {0x83B29C}}, nearStone{{0xD3CBB4}, {0x9DB98A}};

// A pinnacle of rock with ledges, vertical cracks and an angular top.
void Pinnacle(Model& m, Vec3 foot, float width, float height, float lean, const Stone& stone, uint32_t seed) {
    constexpr int corners = 26, layers = 16;
    // Moves each seed to another part of the noise, so that pinnacles of equal size differ.
    const float shift = seed * 7.3f;
    // The radius at height t, from 1.06 times the width at the foot to 0.06 at the top, which
    // stays a small face instead of a point.
    const auto spread = [&](float t) { return std::pow(1 - std::pow(t, 2.1f), 0.7f) * (1 - 0.15f * t) + 0.06f; };
    const auto point = [&](int corner, float t) {
        const float angle = corner * tau / corners;
        // Changes quickly from corner to corner but slowly with height, which makes the cracks
        // vertical. The ledge below does the opposite and forms level steps.
        const float crack = 0.74f + 0.34f * Noise(shift + corner * 0.47f, 2.2f * t + shift);
        const float ledge = 0.92f + 0.16f * Noise(shift + 3, t * 7 + corner * 0.06f);
        const float radius = width * spread(t) * crack * ledge;
        // The lean grows with the square of t, so the foot stays in place and half way up only a
        // quarter of it shows. The - 1 sinks the base below the foot.
        return foot + Vec3{lean * t * t + radius * std::cos(angle), 0.8f * radius * std::sin(angle), height * t - 1};
    };
    const auto ring = [&](float t) {
        std::vector<Vec3> points;
        for (int corner = 0; corner < corners; corner++) points.push_back(point(corner, t));
        return points;
    };
    for (int i = 0; i < layers; i++) {
        const float t = i / float(layers), next = (i + 1) / float(layers);
        const float green = 0.5f * Noise(shift + i * 0.8f, 5) + 0.3f * t * t;
        // The upper ring of one layer is computed exactly like the lower ring of the next, so the
        // walls join without gaps.
        m.Loft(ring(t), ring(next), Lerp(stone.rock, stone.moss, green), false, i + 1 == layers);
    }
    Random chance(seed * 31 + 7);
    const Paint leaves[] = {{0x559A62}, {0x6FB26A}, {0x478A5C}, {0x7DBB72}};
    // Grows with the size of the wall: width 5 and height 17.5 give 78 bushes.
    const int bushes = int(width * height * 0.9f);
    for (int i = 0; i < bushes; i++) {
        // Bushes grow where the wall faces the viewer, mostly near the top.
        const float t = std::pow(chance.Next(), 0.65f);
        // Corners from 13 of 26 onwards have a negative sine, which is the side towards the
        // viewer. The exponent below 1 pushes t upwards: 0.5 becomes about 0.64.
        const Vec3 at = point(corners / 2 + int(chance.Next() * corners / 2), t);
        m.Ball(at + Vec3{0, 0.15f, 0}, chance.Between(0.25f, 0.62f) * (0.6f + 0.6f * t), leaves[i % 4], 0.65);
    }
}

void Peak(Model& m, Vec3 foot, float width, float height, const Stone& stone, uint32_t seed) {
    Random chance(seed * 977 + 5);
    // Odd seeds put the smaller pinnacle on the right, even ones on the left. At 0.85 of the width
    // it overlaps the main one, so both read as one rock.
    const float side = seed % 2 ? 1.0f : -1.0f;
    Pinnacle(m, foot, width, height, chance.Between(-1.4f, 1.4f), stone, seed);
    Pinnacle(m, foot + Vec3{side * 0.85f * width, -1, 0}, 0.62f * width, height * chance.Between(0.42f, 0.66f),
             side * 0.5f, stone, seed + 50);
}

void FarRow(Model& m) {
    const float places[][3] = {{-31, 5, 25},      {-20, 3.8f, 17}, {-10, 4.4f, 21}, {3, 4, 18},      {14, 4.6f, 22},
                               {24.5f, 3.9f, 18}, {34, 4.8f, 24},  {-42, 4, 18},    {-53, 4.8f, 22}, {-64, 4.2f, 18},
                               {45, 4, 17},       {55, 4.8f, 22},  {66, 4.4f, 19}};
    // The seed follows the order of the list and sets the depth as well as the shape: 1, 2 and 3
    // stand at 42, 44 and 40. A new entry in the middle would change the peaks after it.
    uint32_t seed = 1;
    for (const auto& [x, width, height] : places)
        Peak(m, {x, 40.0f + seed % 3 * 2, 0}, width, height, farStone, seed), seed++;
}

void NearRow(Model& m) {
    const Country cn = DescribeCountry();
    const float peaks[][3] = {{-32.5f, 5, 17.5f}, {-22.5f, 3.2f, 10}, {33, 5, 16}, {22, 3.7f, 12.5f},
                              {-52, 5, 16},       {-63, 4, 11},       {50, 4, 12}, {61, 5, 17}};
    uint32_t seed = 11;
    for (const auto& [x, width, height] : peaks) Peak(m, {x, 11, 0}, width, height, nearStone, seed++);

    // Levels count from 1, the list of buildings from 0.
    const auto stand = [&](int level, Vec3 foot, float size) { AddBuilding(m, cn.buildings[level - 1], foot, size); };
    // Stands on the peak at x = 22, whose top is at 12.5 - 1 = 11.5, so the two heights must
    // change together. The other buildings stand just below height 0.
    stand(11, {22, 9.5, 10.9}, 0.5);
    stand(10, {-17, 4, -0.1}, 0.56);
    stand(7, {17, 3, -0.1}, 0.48);
    stand(2, {-27, 2, -0.1}, 0.42);
    stand(2, {27.5, 2, -0.1}, 0.42);
    stand(9, {-37, 3, -0.1}, 0.46);
    stand(7, {40, 3, -0.1}, 0.48);
    stand(10, {-45, 4, -0.1}, 0.5);
    stand(2, {55, 2, -0.1}, 0.42);
    // Banks on both sides of the river.
    const auto bank = [](float x, float y) {
        // The shoreline wavers with x. The ground is at -0.45 in the middle of the river and rises
        // to 0.45 well beyond the shore, but sinks again towards the front.
        const float shore = 10 + 2.5f * Noise(x * 0.2f, 3);
        return 0.9f * Smoothstep(shore - 1, shore + 5, std::fabs(x)) * Smoothstep(-1.5f, 1, y) - 0.45f;
    };
    m.Terrain({-72, -1.5, 144, 14}, 0.5, bank,
              [](Vec3 p) { return Lerp(Paint{0x8FBE80}, Paint{0xA9CF8C}, Noise(p.x * 0.4f, p.y * 0.5f)); });
    Random chance(8);
    for (int i = 0; i < 90; i++) {
        const Vec3 at{chance.EitherSide(12.5f, 71), chance.Between(-0.6f, 3), 0.4};
        // Every fifth bush is pink; the others take one of two greens.
        m.Ball(at, chance.Between(0.35f, 0.8f), {i % 5 == 0 ? 0xF3A9BEU : i % 2 ? 0x72AE7EU : 0x5F9F6EU}, 0.8);
    }
    for (int i = 0; i < 70; i++) {  // bamboo
        const Vec3 foot{chance.EitherSide(13, 71), chance.Between(1, 6), 0};
        const float height = chance.Between(1.6f, 3), lean = chance.Between(-0.6f, 0.6f);
        m.Beam(foot, foot + Vec3{lean, 0, height}, 0.07, {0x9CB95C}, 5);
        // Has to end where the beam ends, so both use the same lean and height.
        m.Ball(foot + Vec3{lean, 0, height}, 0.42, {0x8DC06A}, 1.3);
    }
}

Pixel River(float x, float below) {
    const auto [u, away] = ToGround(x, below);
    const Pixel deep = Lerp(0xA2D4C2, 0x58A898, Smoothstep(0, 560, below));
    // The noise changes 14 times faster with `away` than with `u`, so the streaks become wide and
    // thin. The reversed limits fade them out as `below` grows: the factor is 0.5 at 400 and 0
    // from 800.
    const float streak = Noise(u, away * 14) * Smoothstep(800, 0, below);
    // Noise up to 0.6 leaves the water as it is; stronger values mix in at most 28% of the light
    // colour.
    const Pixel colour = Lerp(deep, Colour(0xD2F0E2), 0.28f * Smoothstep(0.6f, 0.78f, streak));
    return Lerp(colour, Colour(0x4D9E92), 0.3f * Smoothstep(0.45f, 0.7f, FractalNoise(u * 0.4f, away)));
}

void Lotus(Model& m, Vec3 foot, float size) {
    // A wide, low ring of eight petals around a steeper one of six. The counts are floats only to
    // share an array with the measures, and `count > 7` below picks the outer ring's colour.
    for (const auto& [count, radius, height] : {std::array{8.0f, 0.62f, 0.55f}, std::array{6.0f, 0.34f, 0.8f}}) {
        for (int i = 0; i < int(count); i++) {
            const float angle = (i + 0.5f) * tau / count;
            const Vec3 out{std::cos(angle), std::sin(angle), 0};
            m.Beam(foot + out * (0.1f * size), foot + (out * radius + Vec3{0, 0, height}) * size, 0.22f * size,
                   {count > 7 ? 0xF7B2C6U : 0xFBD3DEU}, 7, 0.05f * size);
        }
    }
    m.Ball(foot + Vec3{0, 0, 0.45f * size}, 0.18f * size, {0xFFD978});
}

void LotusPond(Model& m, uint32_t seed, float from, float to, float front) {
    Random chance(seed);
    for (int i = 0; i < 12; i++) {
        // Each leaf lies 0.02 higher than the one before, so overlapping leaves don't share a
        // plane.
        const Vec3 at{chance.Between(from, to), chance.Between(front, 3.4f), 0.02f * i};
        const float size = chance.Between(0.8f, 1.5f);
        // A leaf is a disc with a notch.
        Model::Outline leaf{{at.x, at.y}};
        // The outline begins at the centre and follows 0.9 of a turn, or 324 degrees, which leaves
        // a notch of 36. Adding `i` radians turns each leaf differently.
        for (int corner = 0; corner <= 20; corner++) {
            const float angle = (0.05f + 0.9f * corner / 20) * tau + i;
            leaf.push_back({at.x + size * std::cos(angle), at.y + size * std::sin(angle)});
        }
        m.Prism(leaf, at.z, 0.1, {i % 3 ? 0x5FAE74U : 0x7CC286U});
        // Leaves 0, 4 and 8 carry a flower. Its size is one more draw, which shifts the numbers
        // for the leaves that follow.
        if (i % 4 == 0) Lotus(m, at + Vec3{0, 0, 0.1}, chance.Between(0.9f, 1.3f));
    }
}

void LeftGroup(Model& m) { LotusPond(m, 6, -5, 6, -3); }
void RightGroup(Model& m) { LotusPond(m, 16, -6, 5, -0.6f); }

void Raft(Model& m) {
    const Paint bamboo{0xD9B566}, dark{0x8A5A3A};
    // Poles 0.5 apart. The middle ones reach further, to 3.725 against 3.425 at the sides, so the
    // front end is rounded.
    for (int i = 0; i < 6; i++)
        m.Beam({-4, -1.2f + 0.5f * i, 0.2}, {3.8f - 0.15f * std::fabs(i - 2.5f), -1.2f + 0.5f * i, 0.25}, 0.27, bamboo,
               10);
    for (const float x : {-2.8f, 2.6f}) m.Box({x, -1.5, 0.42, 0.25, 3, 0.1}, dark, 0.02);
    // The fisherman with his hat and pole.
    m.Beam({0.4, 0, 0.4}, {0.5, 0, 2.2}, 0.46, {0x3F6C84}, 12, 0.34);
    m.Beam({0.5, -0.3, 2}, {1.4, -0.5, 1.9}, 0.14, {0x3F6C84}, 8);
    m.Ball({0.5, 0, 2.55}, 0.36, {0xF0C8A0});
    m.Cone({0.5, 0, 2.7}, 1, 0.62, {0xE2B85C}, {.sides = 20});
    // Passes the end of the arm: at height 1.9 it is near x = 1.59, and the hand is at 1.4. Moving
    // one needs the other to follow.
    m.Beam({2.2, -0.6, -0.2}, {0.7, -0.5, 5}, 0.08, {0xB08A4A});
    m.Beam({-3.2, 0, 0.4}, {-3.2, 0, 2.6}, 0.08, dark);
    m.Beam({-3.2, 0, 2.6}, {-3.9, 0, 2.6}, 0.06, dark);
    // Hangs from the end of the arm above, so it must keep the same x.
    m.Ball({-3.9, 0, 2.1}, 0.42, Lamp(0xFF8A4A), 1.15);
}

void Crane(Model& m) {
    const Paint white{0xFFFFFF}, black{0x3F4452};
    // The wings rise to the joint and drop towards the tips. The whole bird lies in the plane y =
    // 0, with its neck to the right and its legs trailing to the left.
    for (const float side : {-1.0f, 1.0f}) {
        m.Beam({0, 0, 0}, {side * 1.5f, 0, 0.7}, 0.24, white, 6, 0.2);
        m.Beam({side * 1.5f, 0, 0.7}, {side * 2.6f, 0, 0.3}, 0.2, black, 6, 0.05);
    }
    m.Beam({-0.2, 0, 0}, {0.5, 0, -0.1}, 0.26, white, 8);
    m.Beam({0.5, 0, -0.1}, {1.7, 0, 0.1}, 0.11, white, 6);
    m.Ball({1.8, 0, 0.12}, 0.17, {0xD9412F});
    m.Beam({-0.2, 0, 0}, {-1.7, 0, -0.25}, 0.06, black, 4);
}

void SkyLantern(Model& m) {
    m.Lathe({0, 0, 0}, {{0.7, 0}, {1, 0.9}, {1.05, 1.7}, {0.7, 2.4}, {0.05, 2.6}}, Lamp(0xFFA04E), {.sides = 16});
    // Its radius of 0.7 matches the lowest point of the profile above, and the two overlap
    // slightly so that no gap shows.
    m.Cylinder({0, 0, -0.12}, 0.7, 0.16, Lamp(0xFFE7A0), {.sides = 16});
}

// White, to be tinted with the haze colour of the time of day.
Picture BandOfMist() {
    constexpr int width = 560, height = 80;
    return DrawGlow(width, height, [](float x, float y) {
        // `across` is the distance from a wavering middle line in units of the local thickness, so
        // the alpha is 1 on the line and about 0.37 one thickness away.
        const float thick = 12 + 20 * FractalNoise(x * 0.011f, 3), across = (y - 44 + 8 * Noise(x * 0.012f, 8)) / thick;
        // Both ends fade over 190 pixels, so that the band has no hard edge at the left or right.
        return std::exp(-across * across) * Smoothstep(0, 190, x) * Smoothstep(width, width - 190, x);
    });
}

}  // namespace

Place DescribePlace() {
    // Designated initializers have to follow the order in which the fields are declared. Each
    // object's foot is at half its width (65 of 130, 17 of 34, 12 of 24), so a new width needs a
    // new foot.
    return {.far = {FarRow, 5},
            .near = {NearRow, 7},
            .ground = River,
            .mirror = 0.6f,
            .left = LeftGroup,
            .right = RightGroup,
            .objects =
                {{.name = "raft", .width = 130, .height = 90, .foot = {65, 78}, .build = Raft, .tilt = 22, .scale = 14},
                 {.name = "crane", .width = 34, .height = 18, .foot = {17, 10}, .build = Crane, .scale = 6},
                 {.name = "lantern", .width = 24, .height = 26, .foot = {12, 21}, .build = SkyLantern, .scale = 7}},
            .paintings = {{"fog", BandOfMist}}};
}
