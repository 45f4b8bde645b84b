/*
 * Builds the models and the ground picture for one place, from mountains and buildings down to a
 * train and an eagle. DescribePlace only passes the functions on; the caller runs them, and apart
 * from Plain, which returns one pixel's colour, they add shapes to a given Model. Helpers such as
 * TableMountain, Cactus and StonesAndGrass are called several times with other sizes and seeds, so
 * a change to one shows in several spots. UK.cpp defines a DescribePlace() of the same signature,
 * so a program can link only one of the two.
 */
#include "tools/art/places/Land.h"
#include "tools/art/places/Place.h"

// A red plain before table mountains: a town of towers on one side, a farm on the other.

namespace {

constexpr Paint bone{0xF6EFE2}, rust{0x8A5A3A}, cactusGreen{0x5B9A5E};

// Steep walls in five bands of red, with buttresses, on a skirt of fallen stone.
void TableMountain(Model& m, Vec3 foot, float width, float height, uint32_t seed) {
    constexpr int corners = 40;
    Random chance(seed);
    const float shift = chance.Between(0, 90);
    // Each ring uses the same shift and the same 40 angles, so the buttresses run straight up the
    // mountain and corner i of one ring lies below corner i of the next. The outline is wider than
    // deep: before the buttress factor, width 6 reaches 7.5 to each side but 4.8 to the back.
    const auto ring = [&](float size, float z) {
        std::vector<Vec3> points;
        for (int i = 0; i < corners; i++) {
            const float angle = i * tau / corners;
            const float buttress = 0.8f + 0.16f * Noise(shift + i * 0.23f, 3) + 0.1f * Noise(shift + i * 0.9f, 9);
            const float radius = width * size * buttress;
            points.push_back(foot + Vec3{1.25f * radius * std::cos(angle), 0.8f * radius * std::sin(angle), z});
        }
        return points;
    };
    const float wall = 0.36f * height;  // where the steep part begins
    // Starts one unit below the foot, so no gap shows at the ground. The next loft begins with the
    // ring where this one ends.
    m.Loft(ring(2.1f, -1), ring(1.5f, 0.14f * height), {0xD98F60}, false, false);
    m.Loft(ring(1.5f, 0.14f * height), ring(1.04f, wall), {0xCF7C50}, false, false);
    const unsigned bands[] = {0xC05F3D, 0xDD8655, 0xB95638, 0xD6774C, 0xC4633F};
    float size = 1, z = wall;
    for (const unsigned band : bands) {
        // Five shares of 15 to 25 percent add up to 75 to 125 percent, so height is a guide and no
        // exact limit. With height 17 the wall starts at 6.12 and the bands end between 14.28 and
        // 19.72.
        const float thickness = (height - wall) * chance.Between(0.15f, 0.25f);
        // A band narrows to 0.985 of its size, while the next one starts at 0.98 or less, so there
        // is a ledge between any two bands.
        m.Loft(ring(size, z), ring(size * 0.985f, z + thickness), {band}, false, true);
        z += thickness;
        size *= chance.Between(0.94f, 0.98f);
    }
    m.Loft(ring(size * 1.02f, z), ring(size, z + 0.03f * height), {0xE8A674});
}

void FarRow(Model& m) {
    TableMountain(m, {-29, 22, 0}, 6, 17, 5);
    TableMountain(m, {-13, 34, 0}, 3.6, 11.5, 9);
    TableMountain(m, {-19.5, 40, 0}, 2.2, 13, 12);
    TableMountain(m, {30, 26, 0}, 7.2, 13.5, 3);
    TableMountain(m, {18, 36, 0}, 3, 9.5, 33);
    TableMountain(m, {3, 40, 0}, 9, 6.5, 21);
    TableMountain(m, {-52, 34, 0}, 7.5, 11, 41);
    TableMountain(m, {-68, 24, 0}, 6, 15, 43);
    TableMountain(m, {52, 36, 0}, 5, 10, 45);
    TableMountain(m, {66, 26, 0}, 6.5, 14, 47);
}

void WindPumpTower(Model& m, Vec3 foot) {
    const Vec3 top = foot + Vec3{0, 0, 6};
    for (const float side : {-0.9f, 0.9f}) m.Beam(foot + Vec3{side, 0, 0}, top, 0.1, rust);
    for (const float height : {1.6f, 3.2f}) {
        // The legs close in evenly up to height 6, so this is their distance from the middle: 0.66
        // at 1.6 and 0.42 at 3.2. The struts thus end on the legs.
        const float half = 0.9f * (1 - height / 6);
        m.Beam(foot + Vec3{-half, 0, height}, foot + Vec3{half, 0, height}, 0.07, rust);
    }
    // The tank's height is counted from z = 0 and not from foot.z, so the tower has to stand on
    // level ground.
    m.Box({foot.x + 1.4f, foot.y - 0.6f, 0, 2, 1.4, 1}, {0x8FA6B4}, 0.1);
}

void NearRow(Model& m) {
    const Country us = DescribeCountry();
    // Buildings stand at z = 0, which fits the terrain below: it is flat up to y = 6, and no
    // building here is farther back than 7.
    const auto stand = [&](int level, float x, float y, float size, float degrees = 45) {
        AddBuilding(m, us.buildings[level - 1], {x, y, 0}, size, degrees);
    };
    // Low ground swells before the mountains.
    m.Terrain(
        {-72, -4, 144, 24}, 0.8, [](float x, float y) { return std::max(0.0f, y - 6) * 0.12f * Noise(x * 0.11f, 2); },
        [](Vec3 p) { return Lerp(Paint{0xE3A366}, Paint{0xD08A52}, Noise(p.x * 0.2f, p.y * 0.6f)); });

    stand(15, 24.5, 5, 0.66);
    stand(14, 19, 7, 0.6);
    stand(13, 30.5, 4, 0.58);
    stand(12, 14.5, 6, 0.5);
    stand(9, 35, 2.5, 0.5);
    stand(11, 9, 7, 0.5);
    stand(15, 40, 7, 0.5);
    stand(7, 44.5, 4, 0.46);
    stand(10, 50, 4, 0.5);

    stand(3, -31, 2, 0.66);
    stand(4, -36.5, 4, 0.48);
    stand(10, -17, 6, 0.44);
    WindPumpTower(m, {-24.5, 1.5, 0});
    stand(3, -58, 3, 0.5);
    // Each rail runs 2.4 units, the distance to the next post. The last post is at about -11.
    for (float x = -71; x < -10; x += 2.4f) {
        m.Beam({x, 0.4, 0}, {x, 0.4, 1}, 0.09, rust);
        m.Beam({x, 0.4, 0.75}, {x + 2.4f, 0.4, 0.75}, 0.05, rust);
    }
    Random chance(4);
    for (int i = 0; i < 46; i++) {
        const Paint leaves{i % 3 ? 0x8BA552U : 0x6F9A4CU};
        // Drawn in its own statement because the order in which function arguments are evaluated
        // is not fixed; two draws in separate arguments could change places between compilers.
        const float size = chance.Between(0.45f, 0.95f);
        m.Tree({chance.Between(-71, 71), chance.Between(0.6f, 4), 0}, size, leaves);
    }
}

Pixel Plain(float x, float below) {
    const auto [u, away] = ToGround(x, below);
    const float near = Smoothstep(0, 620, below);
    // Wide sand dunes, lit from the left.
    const float swell = FractalNoise(u * 0.5f + 3, away * 2.2f);
    Pixel colour =
        Lerp(Lerp(0xEFB270, 0xF6C97F, near), Lerp(0xDD9257, 0xE8A65F, near), Smoothstep(0.36f, 0.66f, swell));
    // A pale road from the town to the left edge.
    const float t = below / 500, middle = 190 * std::cos(2.6f * t + 0.2f) - 60 * t;
    const float fromMiddle = std::fabs(x - middle) / (4 + 62 * t);
    colour = Lerp(colour, Colour(0xFBE3B4), 0.75f * (1 - Smoothstep(0.86f, 1.04f, fromMiddle)));
    return colour;
}

void Cactus(Model& m, Vec3 foot, float size) {
    const auto limb = [&](Vec3 from, Vec3 to, float radius) {
        m.Beam(foot + from * size, foot + to * size, radius * size, cactusGreen, 16);
        // The ball rounds the tip of a limb and also fills the elbow where an arm turns upward,
        // since the next limb starts at this point.
        m.Ball(foot + to * size, radius * size, cactusGreen);
    };
    limb({0, 0, 0}, {0, 0, 5}, 0.62);
    limb({0, 0, 2.2}, {-1.7, 0, 2.2}, 0.42);
    limb({-1.7, 0, 2.2}, {-1.7, 0, 3.9}, 0.42);
    limb({0, 0, 1.6}, {1.6, 0, 1.6}, 0.4);
    limb({1.6, 0, 1.6}, {1.6, 0, 3.1}, 0.4);
    // The trunk ends at 5 with a ball of radius 0.62, so 5.6 puts the flower on its top.
    m.Ball(foot + Vec3{0, -0.1f, 5.6f} * size, 0.24f * size, {0xF27BA0});
}

void StonesAndGrass(Model& m, uint32_t seed, float from, float to) {
    Random chance(seed);
    for (int i = 0; i < 5; i++) {
        const float size = chance.Between(0.5f, 1.1f);
        m.Ball({chance.Between(from, to), chance.Between(-3, 3), 0.2}, size, {i % 3 ? 0xC97B4FU : 0xB5653FU}, 0.65);
    }
    for (int i = 0; i < 16; i++) {
        const Vec3 foot{chance.Between(from, to), chance.Between(-4, 4), 0};
        for (int blade = 0; blade < 6; blade++) {
            const Vec3 tip{chance.Between(-0.6f, 0.6f), 0, chance.Between(0.7f, 1.5f)};
            m.Beam(foot, foot + tip, 0.09, {blade % 2 ? 0xE6B84EU : 0xD19E40U}, 4, 0.02);
        }
    }
}

void LeftGroup(Model& m) {
    Cactus(m, {-1.6, -0.5, 0}, 1.35);
    Cactus(m, {3.2, 2, 0}, 0.75);
    StonesAndGrass(m, 8, -6, 6);
}

void RightGroup(Model& m) {
    Cactus(m, {2.4, 2, 0}, 1);
    StonesAndGrass(m, 18, -4, 6);
}

void PumpWheel(Model& m) {
    for (int i = 0; i < 12; i++) {
        const float angle = i * tau / 12;
        const Vec3 out{std::cos(angle), 0, std::sin(angle)};
        m.Beam(out * 0.3f, out * 1.6f, 0.1, bone, 4, 0.26);
    }
    m.Ball({0, -0.2, 0}, 0.3, {0xD2513F});
}

// Engine and seven wagons, along the horizon.
void Train(Model& m) {
    const auto wheels = [&](float x, float length) {
        // A wagon of length 4.4 gets four wheels, at 0.5, 1.6, 2.7 and 3.8 from its end.
        for (float at = x + 0.5f; at < x + length; at += 1.1f) m.Cylinder({at, -0.9, 0}, 0.32, 0.5, {0x4B4550});
    };
    const auto wagon = [&](float x, Paint paint, bool isLit) {
        m.Box({x, -0.8, 0.5, 4.4, 1.6, 1.7}, paint, 0.12);
        // The bar sticks out 0.4 at both ends. Wagons follow at 5.2, exactly its length, so the
        // bars meet and couple the wagons; change both numbers together.
        m.Box({x - 0.4f, -0.2, 0.5, 5.2, 0.4, 0.25}, {0x4B4550}, 0.02);
        if (isLit)
            m.Windows(
                Wall{{x + 0.3f, -0.82f, 0.9}, {x + 4.1f, -0.82f, 0.9}, 1},
                {.columns = 4, .width = 0.5, .height = 0.6, .glass = Lamp(0xFFD98A), .sill = false, .border = 0.05});
        wheels(x, 4.4);
    };
    m.Box({10, -0.8, 0.5, 4.2, 1.6, 1.3}, {0x2F7D87}, 0.15);
    m.Box({8.2, -0.9, 0.5, 2.2, 1.8, 2.5}, {0xD2513F}, 0.15);
    m.Cylinder({13, 0, 1.7}, 0.3, 0.9, {0x4B4550});
    m.Ball({14.3, -0.3, 1.4}, 0.28, Lamp(0xFFF0B8));
    wheels(8.2, 6);
    const Paint paints[] = {{0xE0A24A}, {0x7C9BB5}, {0xC96F47}, {0x8FA863}};
    // Wagons 0 and 4 are lit, and both take paints[0], so the lit ones share a colour.
    for (int i = 0; i < 7; i++) wagon(3 - 5.2f * i, paints[i % 4], i % 4 == 0);
}

void Eagle(Model& m) {
    for (const float side : {-1.0f, 1.0f}) {
        const auto ring = [&](float x, float z, float width) {
            return std::vector<Vec3>{{side * x, -width, z},
                                     {side * x, width, z},
                                     {side * x, width, z + 0.12f},
                                     {side * x, -width, z + 0.12f}};
        };
        m.Loft(ring(0, 0, 0.45f), ring(1.4f, 0.55f, 0.5f), {0x6B4A35});
        // Starts from the ring where the inner part ends, so the wing bends without a gap: up to
        // 0.55, then down to 0.35 at the tip.
        m.Loft(ring(1.4f, 0.55f, 0.5f), ring(3, 0.35f, 0.12f), {0x4E3729});
    }
    m.Ball({0, -0.1, 0.05}, 0.42, {0x6B4A35}, 0.8);
    m.Ball({0, -0.6, 0.1}, 0.26, bone);
}

}  // namespace

Place DescribePlace() {
    return {.far = {FarRow, 6},
            .near = {NearRow, 8},
            .ground = Plain,
            .left = LeftGroup,
            .right = RightGroup,
            .objects = {{.name = "wheel", .width = 40, .height = 40, .foot = {20, 20}, .build = PumpWheel},
                        {.name = "train", .width = 460, .height = 50, .foot = {300, 44}, .build = Train, .tilt = 5},
                        {.name = "eagle", .width = 70, .height = 30, .foot = {35, 18}, .build = Eagle, .tilt = -25}}};
}
