/*
 * Supplies the models, water colours and painted lights from which a harbour landscape is
 * rendered, handed over by DescribePlace. Both rows are filled by Tower, which makes a simple
 * block from a TowerLook; NearRow also puts detailed buildings from the country's list in front.
 * Towers grow with their distance from the centre, which keeps the middle low. Harbour colours
 * only the water itself, and the renderer lays the reflection of the near row over it. The seeds
 * are fixed, so a change in the number or order of draws rearranges everything that follows in the
 * same row.
 */
#include <array>

#include "tools/art/picture/Shapes.h"
#include "tools/art/places/Land.h"
#include "tools/art/places/Place.h"

// A harbour: towers down to the water's edge, green peaks behind them.

namespace {

struct TowerLook {
    float width, height;
    Paint wall;
    Paint sign = {};  // a light strip that runs up the front, if the paint is a lamp
};

// Bands of glass instead of single windows, because the town has thousands.
void Tower(Model& m, Vec3 foot, float degrees, const TowerLook& look) {
    const float half = look.width / 2;
    // The frame is turned first and then moved, so the tower turns around its own foot.
    Frame frame = Turned(degrees, {});
    frame.origin = foot;
    m.Within(frame, [&] {
        // The block starts 1 below the foot and is 1 taller to make up for it, so its roof is
        // exactly at look.height.
        const Block body = m.Box({-half, -half, -1, look.width, look.width, look.height + 1}, look.wall, 0.06);
        m.Box({-half / 2, -half / 2, look.height, half, half, 0.7}, {0xB9BFCA}, 0.04);
        // At least two columns, however narrow the tower. A width of 2 gives two columns of 1.0
        // each; the glass takes the middle 0.6 and leaves 0.2 of wall on either side.
        const int columns = std::max(2, int(look.width / 0.75f)), rows = int(look.height / 0.85f);
        const float pane = look.width / columns;
        for (const Wall& wall : {body.Left(), body.Right()}) {
            m.OnWall(wall, [&] {
                for (int row = 0; row < rows; row++)
                    for (int column = 0; column < columns; column++) {
                        const float x = (column + 0.2f) * pane, z = 1.5f + 0.85f * row;
                        m.Loft({{x, -0.03f, z}, {x + 0.6f * pane, -0.03f, z}},
                               {{x, -0.03f, z + 0.5f}, {x + 0.6f * pane, -0.03f, z + 0.5f}}, Glass(0x54708F), false,
                               false);
                    }
            });
        }
        // The strip is 0.22 thick and starts 0.25 outside the wall, so 0.03 of air remains between
        // them. It runs from 30 to 80 percent of the height: from 3 to 8 on a tower of 10.
        if (look.sign.finish == Finish::Lamp)
            m.Box({-half - 0.25f, -half * 0.3f, look.height * 0.3f, 0.22, half * 0.7f, look.height * 0.5f}, look.sign,
                  0.02);
    });
}

float PeakAt(float x, float y) {
    // A tent that is 0 from `width` outwards, with sides curved by the cosine. The peak of 19 has
    // its full height in the middle, where the last factor is 1, but only about 8.3 halfway down.
    const auto peak = [&](float middle, float width, float height) {
        const float d = std::fabs(x - middle) / width;
        return height * std::max(0.0f, 1 - d) * (0.86f + 0.14f * std::cos(3 * d));
    };
    // The highest peak wins instead of the sum, so overlapping mountains keep their own outlines.
    // The 1 added below keeps some land between peaks where all of them are 0.
    const float ridge = std::max(
        {peak(-9, 24, 19), peak(17, 17, 13), peak(-34, 18, 10), peak(40, 20, 10), peak(-62, 22, 15), peak(68, 18, 13)});
    const float folds = 0.86f + 0.3f * Noise(x * 0.32f + 0.1f * y, y * 0.13f);
    return (1 + ridge) * Smoothstep(26, 46, y) * folds;
}

void FarRow(Model& m) {
    m.Terrain({-72, 25, 144, 24}, 0.7, PeakAt, [](Vec3 p) {
        return Lerp(Paint{0x3F9A68}, Paint{0x6FBF85}, Noise(p.x * 0.3f, p.y * 0.3f + p.z * 0.2f));
    });
    const std::array<Paint, 5> walls{{{0xE7D8E4}, {0xD8E4EA}, {0xF0D9CC}, {0xCFDDE0}, {0xE9E4D2}}};
    Random chance(4);
    // 60 steps of 2.4 cover the strip from -71 to 70.6, and the random shift hides the regular
    // spacing. `side` reaches 1 at 36 from the centre, the edge of what a phone shows.
    for (int i = 0; i < 60; i++) {
        const float x = -71 + i * 2.4f + chance.Between(-0.7f, 0.7f), side = std::min(1.0f, std::fabs(x) / 36);
        // `lowest` has its own variable because two draws within one sum could be evaluated in
        // either order, and the picture would then depend on the compiler.
        const float width = chance.Between(1.7f, 2.6f), lowest = chance.Between(5.5f, 10);
        const float height = lowest + 8 * side * chance.Between(0.3f, 1);
        const float degrees = 45 + chance.Between(-12, 12);
        Tower(m, {x, chance.Between(13, 22), 0}, degrees, {width, height, walls[i * 3 % 5]});
    }
}

void NearRow(Model& m) {
    const Country hk = DescribeCountry();
    const std::array<Paint, 6> walls{{{0xF2A0A8}, {0x8FD6BE}, {0xF6DC9A}, {0xEDE6DC}, {0xB9D3E8}, {0xE9C0D2}}};
    const std::array<Paint, 4> signs{{Lamp(0xFF6FA8), Lamp(0x5DF0E0), Lamp(0xFFD85A), {}}};
    Random chance(12);
    for (int i = 0; i < 46; i++) {
        const float x = -71 + i * 3.15f + chance.Between(-0.5f, 0.5f), side = std::min(1.0f, std::fabs(x) / 36);
        // Squaring `side` keeps the middle low for longer: at x = 18 it adds 3 instead of 6.
        // Heights are 2.5 to 7 in the centre and 14.5 to 19 from 36 outwards.
        const float height = 3 + 12 * side * side + chance.Between(-0.5f, 4);
        const float width = chance.Between(2, 2.9f), degrees = 45 + chance.Between(-10, 10);
        // Steps of 5 visit all six walls and all four signs. The two cycles differ in length, so a
        // pair of wall and sign returns only after 12 towers.
        Tower(m, {x, chance.Between(3.5f, 7), 0}, degrees, {width, height, walls[i * 5 % 6], signs[i * 5 % 4]});
    }
    const auto stand = [&](int level, float x, float y, float size) {
        AddBuilding(m, hk.buildings[level - 1], {x, y, 0}, size);
    };
    // These stand at y = 1.5 or less, in front of the towers, which begin at 3.5.
    stand(16, 25.5, 1.5, 1);
    stand(15, -26, 1.5, 1);
    stand(14, 18.5, 1, 0.62);
    stand(13, -18, 0.6, 0.56);
    stand(11, -33.5, 1, 0.66);
    stand(7, 32.5, 0.2, 0.5);
    stand(15, 48, 1.5, 0.95);
    stand(11, 56, 1, 0.66);
    stand(16, -50, 1.5, 0.95);
    stand(14, -60, 1, 0.66);
    // The quay, with its lamps.
    m.Box({-73, -1.6, -1, 146, 10, 1.25}, {0xC9CED6}, 0.05);
    for (float x = -71; x < 72; x += 3.1f) m.Lantern({x, -1.2, 0.2}, 1.3);
    for (int i = 0; i < 50; i++) {
        const float size = chance.Between(0.35f, 0.6f);
        m.Ball({chance.Between(-71, 71), -1, 0.5}, size, {i % 2 ? 0x6FB07AU : 0x58A06CU}, 0.8);
    }
}

Pixel Harbour(float x, float below) {
    const auto [u, away] = ToGround(x, below);
    const Pixel deep = Lerp(0x58BFC2, 0x2A8FA8, Smoothstep(0, 560, below));
    // Long reflections of light, fewer near the viewer.
    const float streak = Noise(u * 1.2f, away * 16) * Smoothstep(700, 0, below);
    const Pixel colour = Lerp(deep, Colour(0xA6E6E0), 0.3f * Smoothstep(0.6f, 0.78f, streak));
    return Lerp(colour, Colour(0x247F9B), 0.35f * Smoothstep(0.45f, 0.7f, FractalNoise(u * 0.4f, away)));
}

// The country's junk, without the water of its cell.
void Sail(Model& m, const std::vector<Vec3>& corners) {
    constexpr int battens = 5;
    // The corners must come in the order lower left, lower right, upper right, upper left. This
    // gives the left and right end of a line at share t of the height; another order would cross
    // the edges.
    const auto at = [&](float t) {
        return std::vector<Vec3>{corners[0] + (corners[3] - corners[0]) * t,
                                 corners[1] + (corners[2] - corners[1]) * t};
    };
    for (int i = 0; i < battens; i++) {
        // The division must be in float; with integers every share but the last would be 0.
        const auto low = at(i / float(battens)), high = at((i + 1) / float(battens));
        m.Loft({low[0], low[1], low[1] + Vec3{0, 0.1f, 0}, low[0] + Vec3{0, 0.1f, 0}},
               {high[0], high[1], high[1] + Vec3{0, 0.1f, 0}, high[0] + Vec3{0, 0.1f, 0}},
               {i % 2 ? 0xD9412FU : 0xC93527U});
        // The batten lies 0.08 in front of the cloth, towards the viewer, so that it shows.
        m.Beam(high[0] - Vec3{0, 0.08f, 0}, high[1] - Vec3{0, 0.08f, 0}, 0.07, {0xF0B24A}, 5);
    }
}

void Junk(Model& m) {
    const Paint hull{0x8A4F2E}, deck{0xC58A50};
    // An outline from the broad stern at `from` to the bow at `to`, which has only 0.35 of the
    // width.
    const auto ring = [](float z, float from, float to, float half) {
        return std::vector<Vec3>{{from, -half, z}, {to, -0.35f * half, z}, {to, 0.35f * half, z}, {from, half, z}};
    };
    m.Loft(ring(0, -3.2f, 3, 0.9f), ring(1.1, -4, 4.2f, 1.3f), hull);
    // The deck starts from the same ring at 1.1 where the hull ends; change both together, or a
    // step appears between them.
    m.Loft(ring(1.1, -4, 4.2f, 1.3f), ring(1.35, -4.1f, 4.4f, 1.4f), deck);
    m.Box({-4.1, -1.2, 1.3, 2, 2.4, 1}, {0x2F9C7A}, 0.1);
    m.Ball({-4, -1.4, 2.6}, 0.28, Lamp(0xFFB05A));
    for (const Vec3 mast : {Vec3{-0.4, 0, 8.4}, Vec3{2.6, 0, 6.6}}) m.Beam({mast.x, 0, 1}, mast, 0.1, deck);
    Sail(m, {{-2.4, -0.25, 1.9}, {1.2, -0.25, 2.2}, {0.3, -0.25, 8}, {-1.7, -0.25, 7.1}});
    Sail(m, {{1.7, -0.3, 1.8}, {4, -0.3, 2.2}, {3.4, -0.3, 6.2}, {2, -0.3, 5.7}});
}

void Ferry(Model& m) {
    const Paint green{0x2F8F6B}, cream{0xF6EFE2};
    m.Loft({{-6, -1, 0}, {6, -1, 0}, {6, 1, 0}, {-6, 1, 0}},
           {{-7, -1.3, 1.1}, {7, -1.3, 1.1}, {7, 1.3, 1.1}, {-7, 1.3, 1.1}}, green);
    // The parts are stacked by hand: this cabin ends at 1.1 + 1.3 = 2.4, where the upper one
    // begins. A new height here means moving everything above.
    const Block lower = m.Box({-5.8, -1.2, 1.1, 11.6, 2.4, 1.3}, cream, 0.1);
    const Block upper = m.Box({-4.8, -1.1, 2.4, 9.6, 2.2, 1.2}, cream, 0.1);
    m.Box(upper.Above(0.2f, 0.25f), green, 0.06);
    for (const Block& cabin : {lower, upper})
        m.Windows(
            cabin.Right(),
            {.columns = 8, .width = 0.75, .height = 0.65, .glass = Lamp(0xFFE0A0), .sill = false, .border = 0.06});
    m.Cylinder({0, 0, 3.8}, 0.45, 1.2, {0xD9412F});
    m.Cylinder({0, 0, 5}, 0.47, 0.3, {0x3F4657});
}

void Buoy(Model& m, Vec3 foot) {
    m.Lathe(foot, {{0.9, 0}, {1, 0.4}, {0.32, 1.8}, {0.28, 2.3}}, {0xE24B45}, {.sides = 16});
    // The band follows the slope of the body just outside it: at 0.9 the body has a radius of
    // 0.757 and the band 0.76. Any narrower and it would vanish inside.
    m.Lathe(foot + Vec3{0, 0, 0.9}, {{0.76, 0}, {0.55, 0.45}}, {0xF6EFE2}, {.sides = 16, .open = true});
    m.Ball(foot + Vec3{0, 0, 2.5}, 0.3, Lamp(0xFFE7A0));
}

void Rock(Model& m, uint32_t seed, Vec3 middle) {
    Random chance(seed);
    for (int i = 0; i < 6; i++) {
        // Both values are drawn in declaration order, and the offsets below within braces, so a
        // seed always gives the same rock.
        const float height = chance.Between(0.4f, 0.9f), radius = chance.Between(0.5f, 1.2f);
        m.Dome(middle + Vec3{chance.Between(-2, 2), chance.Between(-0.8f, 0.8f), 0}, radius, height,
               {i % 2 ? 0x8C9AA0U : 0xA3AFB2U}, {.sides = 9, .faceted = true});
    }
}

void LeftGroup(Model& m) {
    Buoy(m, {4.5, 1.4, 0});
    Rock(m, 3, {-3.6, -1, 0});
}

void RightGroup(Model& m) {
    Buoy(m, {-3.4, 1.4, 0});
    Rock(m, 5, {3.6, 1.6, 0});
}

void Gull(Model& m) {
    for (const float side : {-1.0f, 1.0f}) {
        m.Beam({0, 0, 0}, {side * 1.2f, 0, 0.6}, 0.18, {0xFFFFFF}, 6, 0.15);
        m.Beam({side * 1.2f, 0, 0.6}, {side * 2.5f, 0, 0.2}, 0.15, {0xDDE5EA}, 6, 0.03);
    }
    m.Ball({0, -0.1, -0.05}, 0.3, {0xFFFFFF});
}

// Narrow at the bottom.
Picture SearchBeam() {
    return DrawGlow(150, 420, [](float x, float y) {
        // `height` is 0 at the bottom and 1 at the top. The half width grows from 3 to 69 and
        // stays below the 75 to the border, so the sides aren't cut off.
        const float height = 1 - y / 420, half = 3 + 66 * height;
        // Full strength within 0.3 of the half width, nothing at its edge. The second factor fades
        // the beam out completely at the top.
        return 0.55f * Smoothstep(half, half * 0.3f, std::fabs(x - 75)) * Smoothstep(1, 0.1f, height);
    });
}

// White, to be tinted: the signs change their colours.
Picture NeonSign() {
    return DrawGlow(40, 110, [](float x, float y) {
        // The distance from a core 6 wide and 80 high; inside it both parts are 0.
        const float out = std::hypot(std::max(0.0f, std::fabs(x - 20) - 3), std::max(0.0f, std::fabs(y - 55) - 40));
        // The drop from 1 to 0.5 at 2.5 gives the tube a sharp edge. The halo ends at 16, just
        // before the sides, which are 17 from the core.
        return out < 2.5f ? 1.0f : 0.5f * Smoothstep(16, 2.5f, out);
    });
}

}  // namespace

// With `mirror` above 0, the renderer also writes a picture of the near row's lights in the water.
Place DescribePlace() {
    return {
        .far = {FarRow, 5},
        .near = {NearRow, 6},
        .ground = Harbour,
        .mirror = 0.62f,
        .left = LeftGroup,
        .right = RightGroup,
        .objects =
            {{.name = "junk", .width = 130, .height = 140, .foot = {62, 126}, .build = Junk, .tilt = 14, .scale = 13},
             {.name = "ferry", .width = 110, .height = 44, .foot = {55, 38}, .build = Ferry, .tilt = 12, .scale = 6},
             {.name = "gull", .width = 36, .height = 20, .foot = {18, 12}, .build = Gull, .scale = 6}},
        .paintings = {{"beam", SearchBeam}, {"neon", NeonSign}}};
}
