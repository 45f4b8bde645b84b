/*
 * Builds the models and pictures for one place: a far and a near row of scenery, a ground painted
 * pixel by pixel, two groups for the sides and some separate objects. DescribePlace hands the
 * functions over without calling them, and most of them add shapes to the Model they are given.
 * HillAt shapes the near terrain and also sets the height of what stands on it; FieldAt gives both
 * the field colours and the lines where trees grow. Seeds are fixed, so an extra random draw
 * changes those after it.
 */
#include "tools/art/places/Land.h"
#include "tools/art/places/Place.h"

// Round green hills, parted by hedges; behind them, pale, the city of the clock tower.

namespace {

constexpr Paint wool{0xFBF7EC}, face{0x3F3B40}, hedge{0x55904A};

// The factor in y keeps the ground at zero up to y = 24 and reaches full height at 44, so FarRow's
// buildings, at y = 17, stand before the slope.
float FarHillAt(float x, float y) {
    return (1.5f + 11 * Noise(x * 0.075f + 3.3f, 2) * Noise(x * 0.03f, 8)) * Smoothstep(24, 44, y);
}

void FarRow(Model& m) {
    const Country uk = DescribeCountry();
    m.Terrain({-72, 22, 144, 26}, 1.2, FarHillAt,
              [](Vec3 p) { return Lerp(Paint{0x8FB59A}, Paint{0xA5C79A}, Noise(p.x * 0.15f, p.y * 0.25f)); });
    const auto stand = [&](int level, float x, float size) {
        AddBuilding(m, uk.buildings[level - 1], {x, 17, 0}, size);
    };
    stand(16, 20, 0.9);
    stand(11, 27.5, 0.7);
    stand(15, 34, 0.75);
    stand(12, 14, 0.6);
    stand(14, -20, 0.66);
    stand(13, -28, 0.66);
    stand(15, -12, 0.7);
    stand(12, -36, 0.55);
    stand(14, 42, 0.55);
}

// Hills beside the town, lower in the middle, so that the roofs on the board are in front of the sky.
float HillAt(float x, float y) {
    const float side = Smoothstep(8, 30, std::fabs(x));
    const float crown = (0.6f + 5.6f * side) * (0.55f + 0.75f * Noise(x * 0.06f + 7, 3));
    return crown * Smoothstep(0, 13, y) * (0.92f + 0.16f * Noise(x * 0.1f, y * 0.2f + 8));
}

// A grid of fields in different greens, distorted by noise for irregular borders.
struct Field {
    int column, row;
    bool isEdge;
};
Field FieldAt(float x, float y) {
    const float u = x / 7 + 0.35f * Noise(x * 0.1f, y * 0.2f) + 0.12f * y, v = y / 3.4f + 0.5f * Noise(x * 0.08f, 9);
    const float toColumn = u - std::floor(u), toRow = v - std::floor(v);
    // Only the low side of a cell is marked, so two neighbours share one hedge. The limits differ
    // because the cells do: 0.035 * 7 and 0.08 * 3.4 are both about a quarter of a unit.
    return {int(std::floor(u)), int(std::floor(v)), toColumn < 0.035f || toRow < 0.08f};
}

void NearRow(Model& m) {
    const Country uk = DescribeCountry();
    m.Terrain({-72, -4, 144, 20}, 0.16, HillAt, [](Vec3 p) {
        static const Paint greens[] = {{0x86BF62}, {0x79B45C}, {0x9CCB6E}, {0x6FAA55},
                                       {0xB7CF73}, {0x94C768}, {0xD3CB78}};
        const auto [column, row, isEdge] = FieldAt(p.x, p.y);
        // Steps of 5 per column and 3 per row are no multiples of 7, so adjoining fields differ in
        // colour. Unsigned sums keep the index valid for negative rows: column 0, row -1 wraps to
        // 200 - 3 = 197 and picks greens[1].
        return isEdge ? hedge : greens[(unsigned(column + 40) * 5 + unsigned(row) * 3) % 7];
    });
    const auto stand = [&](int level, float x, float y, float size) {
        // Uses the same HillAt as the terrain, then sinks the base by 0.15 so that it does not
        // hang free on a slope.
        AddBuilding(m, uk.buildings[level - 1], {x, y, HillAt(x, y) - 0.15f}, size);
    };
    stand(9, -28, 9, 0.72);
    stand(7, 29.5, 8, 0.6);
    stand(2, 34, 5, 0.36);
    stand(2, 24.5, 4, 0.34);
    stand(4, 20.5, 6, 0.4);
    stand(8, -20, 5, 0.42);
    stand(2, -34, 4, 0.36);
    stand(2, -50, 6, 0.38);
    stand(7, -58, 9, 0.55);
    stand(8, 48, 7, 0.45);
    stand(2, 55, 5, 0.36);
    stand(9, 64, 10, 0.6);
    // Trees stand along the hedges, and a few alone.
    Random chance(5);
    for (int i = 0; i < 900; i++) {
        const float x = chance.Between(-71, 71), y = chance.Between(0.5f, 14);
        // Next is drawn only for points off the hedges, so a change to FieldAt also moves the
        // trees that follow.
        if (!FieldAt(x, y).isEdge && chance.Next() > 0.04f) continue;
        m.Tree({x, y, HillAt(x, y) - 0.15f}, chance.Between(0.35f, 0.75f), {i % 3 ? 0x4F8E4AU : 0x67A553U});
    }
}

Pixel Meadow(float x, float below) {
    const auto [u, away] = ToGround(x, below);
    // Mown stripes, wide and soft.
    const float stripe = std::sin(u * 3.6f + away * 0.5f), edge = 0.06f + 0.1f * Smoothstep(300, 0, below);
    Pixel colour = Lerp(0x8CC663, 0x7EBA59, Smoothstep(-edge, edge, stripe));
    colour = Lerp(colour, Colour(0xA8D67C), 0.35f * Smoothstep(0.48f, 0.64f, FractalNoise(u * 0.8f, away * 2)));
    const float t = below / 500;
    // The river's middle and half width: about -19 and 7 at below = 0, about 149 and 63 at below =
    // 500.
    const float middle = 70 - 260 * std::sin(3.1f * t + 0.35f), width = 7 + 56 * t;
    const float fromMiddle = std::fabs(x - middle) / width;
    // The dark bank reaches out to 1.2 half widths and must be painted before the water, which
    // covers its inner part.
    colour = Lerp(colour, Colour(0x5E9A48), 0.7f * (1 - Smoothstep(1.04f, 1.2f, fromMiddle)));
    const Pixel water = Lerp(0x8FC3D2, 0xB4DBE0, Smoothstep(0.45f, 0.65f, FractalNoise(u * 0.8f, away * 4)));
    colour = Lerp(colour, water, 1 - Smoothstep(0.94f, 1.0f, fromMiddle));
    return colour;
}

void StoneWall(Model& m, Vec3 from, Vec3 to) {
    // LeftGroup's wall is about 12.6 long and gets int(15.1) = 15 stones per row, one every 0.84
    // units; being 0.92 wide, they overlap. A wall shorter than about 0.83 gets none.
    const int stones = int(Length(to - from) * 1.2f);
    const unsigned greys[] = {0xB9B3A4, 0xA7A294, 0xC9C3B2, 0xB0A998};
    for (int row = 0; row < 3; row++) {
        for (int i = 0; i < stones; i++) {
            const Vec3 at = from + (to - from) * ((i + 0.5f * (row % 2)) / stones);
            m.Box({at.x - 0.45f, at.y - 0.4f, 0.55f * row, 0.92, 0.8, 0.58}, {greys[(i * 7 + row * 3) % 4]}, 0.14);
        }
    }
}

// The head is a separate picture, because it moves down to the grass.
void SheepBody(Model& m) {
    Random chance(6);
    for (int i = 0; i < 12; i++)
        m.Ball({chance.Between(-0.85f, 0.85f), chance.Between(-0.3f, 0.3f), chance.Between(0.85f, 1.4f)}, 0.55, wool);
    for (const float x : {-0.6f, -0.3f, 0.35f, 0.65f}) m.Beam({x, -0.25, 0}, {x, -0.25, 0.8}, 0.12, face);
}
void SheepHead(Model& m) {
    m.Ball({0.25, -0.3, -0.05}, 0.36, face, 0.85);
    m.Ball({0.05, -0.3, 0.22}, 0.26, wool);
    m.Beam({0.1, -0.5, 0.1}, {-0.25, -0.55, 0}, 0.1, face);
}

void Poppies(Model& m, uint32_t seed) {
    Random chance(seed);
    const unsigned colours[] = {0xF2665E, 0xF2665E, 0xFFF4D0, 0xF7C94B};
    for (int i = 0; i < 44; i++) {
        // Braces evaluate from left to right, so x is drawn before y with every compiler. The
        // range in y ends at -0.6, where the front of LeftGroup's wall begins.
        const Vec3 foot{chance.Between(-7.5f, 6), chance.Between(-3.4f, -0.6f), 0};
        const float height = chance.Between(0.4f, 0.9f);
        m.Beam(foot, foot + Vec3{0, 0, height}, 0.05, hedge, 4);
        m.Ball(foot + Vec3{0, 0, height}, 0.24, {colours[i % 4]}, 0.7);
    }
}

void LeftGroup(Model& m) {
    StoneWall(m, {-8, -0.2, 0}, {4.5, 1.4, 0});
    Poppies(m, 2);
}

void RightGroup(Model& m) {
    StoneWall(m, {-5, 2.2, 0}, {8, 0.6, 0});
    m.Tree({4, 3.4, 0}, 2.4, {0x5FA050});
}

void NarrowBoat(Model& m) {
    m.Loft({{-6, -0.8, 0}, {5.4, -0.8, 0}, {5.4, 0.8, 0}, {-6, 0.8, 0}},
           {{-6.3, -0.95, 0.9}, {6.6, -0.7, 1.1}, {6.6, 0.7, 1.1}, {-6.3, 0.95, 0.9}}, {0x2F4F63});
    const Block cabin = m.Box({-4.6, -0.75, 0.9, 8.2, 1.5, 1.3}, {0xB8403C}, 0.1);
    m.Box(cabin.Above(0.18f, 0.12f), {0xF0E4C8}, 0.05);
    m.Windows(cabin.Right(), {.columns = 5, .width = 0.7, .height = 0.6, .glass = Lamp(0xFFDF9A), .sill = false});
    m.Cylinder({2.6, 0, 2.3}, 0.16, 0.7, face);
    m.Ball({5.6, -0.2, 1.6}, 0.26, Lamp(0xFFE7A0));
    m.Beam({-5.4, 0, 1}, {-5.4, 0, 2.2}, 0.32, {0x3E6FA8}, 10, 0.26);
    m.Ball({-5.4, 0, 2.55}, 0.32, {0xF0C8A0});
}

Picture Rainbow() {
    constexpr int width = 620, height = 300;
    static const unsigned colours[] = {0x9B7BE0, 0x6F8FF0, 0x5FC8E8, 0x7ADB8A, 0xF7E26B, 0xF9A85B, 0xF2706B};
    Picture bow(width, height);
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            // The circle's centre is (310, 300), the middle of the lower border. The value runs
            // from 0 at radius 258 to 1 at 292, which leaves 8 pixels free above the bow.
            const float across = (std::hypot(x - width / 2.0f, y - 300.0f) - 258) / 34;
            if (across <= 0 || across >= 1) continue;
            // Seven colours have six gaps: across = 0.25 gives 1.5, halfway between colours 1 and
            // 2.
            const float stripe = across * 6;
            const int index = int(stripe);
            // The sine is zero at both rims of the bow, and the second factor fades its feet from
            // y = 180 down to 300.
            const float strength = 0.6f * std::sin(across * tau / 2) * Smoothstep(height, height - 120, y);
            bow.At(x, y) = Lerp(colours[index], colours[std::min(6, index + 1)], stripe - index) * strength;
        }
    }
    return bow;
}

}  // namespace

// The sheep's body and head share tilt and scale so that the two pictures fit together; change
// them in both.
Place DescribePlace() {
    return {
        .far = {FarRow, 7},
        .near = {NearRow, 9},
        .ground = Meadow,
        .left = LeftGroup,
        .right = RightGroup,
        .objects = {{.name = "sheep",
                     .width = 48,
                     .height = 40,
                     .foot = {24, 34},
                     .build = SheepBody,
                     .tilt = 22,
                     .scale = 15},
                    {.name = "sheep_head",
                     .width = 28,
                     .height = 24,
                     .foot = {12, 12},
                     .build = SheepHead,
                     .tilt = 22,
                     .scale = 15},
                    {.name = "boat", .width = 150, .height = 50, .foot = {75, 42}, .build = NarrowBoat, .tilt = 18}},
        .paintings = {{"rainbow", Rainbow}}};
}
