/*
 * Supplies the models and ground colours from which one country's landscape is rendered, handed
 * over by DescribePlace as a table of functions. FarRow and NearRow each lay a terrain and then
 * set buildings from the country's own list on it. NearRow takes the height of whatever it places
 * from the same HillAt that shapes its terrain, so nothing floats when the hills change. Lavender
 * builds no model: it computes the colour of a single point of the ground. Plants are scattered by
 * generators with fixed seeds, so an added or removed draw shifts all the later ones.
 */
#include "tools/art/places/Land.h"
#include "tools/art/places/Place.h"

// Lavender up to the horizon, where villages lie between cypresses; far away the iron tower.

namespace {

constexpr Paint cypressGreen{0x4B7F58}, stalk{0x7FA25A};

// Both ridges have outlines that depend only on x, as the second noise coordinate is constant; y
// just fades them in. Taking the higher one instead of the sum keeps the front ridge, at most 4.5,
// from lifting the back one, at most 12. Up to y = 17 the height is 0, so FarRow can place its
// buildings at y = 16 without asking for it.
float FarHillAt(float x, float y) {
    const float back = (1 + 11 * Noise(x * 0.085f + 1.2f, 6)) * Smoothstep(32, 50, y);
    const float front = (1.5f + 3 * Noise(x * 0.07f + 8, 2)) * Smoothstep(17, 27, y);
    return std::max(back, front);
}

void FarRow(Model& m) {
    const Country fr = DescribeCountry();
    m.Terrain({-72, 16, 144, 38}, 0.9, FarHillAt, [](Vec3 p) {
        if (p.y > 31) return Lerp(Paint{0xA89CCC}, Paint{0xB9A9D4}, Noise(p.x * 0.1f, p.y * 0.2f));
        return Lerp(Paint{0xA9BC80}, Paint{0xC6C98F}, Smoothstep(0.35f, 0.65f, Noise(p.x * 0.25f, p.y * 0.3f)));
    });
    // Levels count from 1, the list from 0. Level 16 is used below, so the country needs at least
    // 16 buildings.
    const auto stand = [&](int level, float x, float size) {
        AddBuilding(m, fr.buildings[level - 1], {x, 16, 0.2}, size);
    };
    stand(16, 25, 1.05);
    stand(15, -25, 0.72);
    stand(12, 17.5, 0.5);
    stand(9, 32.5, 0.42);
    stand(11, -17, 0.5);
    stand(12, -52, 0.6);
    stand(15, 56, 0.6);
}

void Cypress(Model& m, Vec3 foot, float size) {
    std::vector<Model::Ring> rings;
    // Only the first ring names its type, because the loop deduces the type of the whole list from
    // it. Radius and height scale together: at size 1.15 the tip is at 3.9 * 1.15, about 4.5.
    for (const Model::Ring& r :
         {Model::Ring{0.25f, 0.1f}, {0.48f, 0.7f}, {0.5f, 1.4f}, {0.4f, 2.3f}, {0.2f, 3.2f}, {0.02f, 3.9f}})
        rings.push_back({r.radius * size, r.height * size});
    m.Lathe(foot, rings, cypressGreen, {.sides = 14});
}

// The factors multiply, so one that is 0 flattens the ground: it stays level for y up to 0 and
// within 6 of the centre. The full 3.4 is possible only from y = 9 and 20 to the side.
float HillAt(float x, float y) {
    return 3.4f * Smoothstep(0.3f, 0.9f, Noise(x * 0.075f + 3.4f, 4)) * Smoothstep(0, 9, y) *
           Smoothstep(6, 20, std::fabs(x));
}

void NearRow(Model& m) {
    const Country fr = DescribeCountry();
    m.Terrain({-72, -4, 144, 16}, 0.3, HillAt, [](Vec3 p) {
        // Fields are slanted strips 6 wide; going back by 5 shifts their borders sideways by one
        // whole field.
        const float field = std::floor(p.x / 6 + 0.2f * p.y);
        static const Paint fields[] = {{0xAFC46A}, {0xE2C873}, {0x94B55E}, {0xA68FD6}, {0xC2CC7A}};
        // The leftmost field is -13, so adding 40 keeps the number positive before it becomes
        // unsigned. Steps of 3 through five colours give 0, 3, 1, 4, 2, so neighbouring fields
        // differ.
        return fields[unsigned(int(field) + 40) * 3 % 5];
    });
    const auto stand = [&](int level, float x, float y, float size) {
        // Sunk by 0.1, so that no gap shows under a foot on sloping ground.
        AddBuilding(m, fr.buildings[level - 1], {x, y, HillAt(x, y) - 0.1f}, size);
    };
    stand(13, -29.5, 6, 0.68);
    stand(5, -22, 3, 0.4);
    stand(2, -18, 2, 0.36);
    stand(2, -35, 2.5, 0.38);
    stand(8, 31.5, 5, 0.5);
    stand(5, 21, 3, 0.38);
    stand(2, 25.5, 2.5, 0.36);
    stand(5, 36, 3, 0.38);
    stand(2, 15.5, 3, 0.34);
    stand(8, -46, 5, 0.5);
    stand(5, -53, 3, 0.4);
    stand(13, 50, 7, 0.6);
    stand(2, 58, 3, 0.38);
    Random chance(3);
    for (float x = -71; x < 71; x += chance.Between(1.1f, 3.6f)) {
        const float y = chance.Between(0.3f, 4);
        Cypress(m, {x, y, HillAt(x, y) - 0.1f}, chance.Between(0.55f, 1.15f));
    }
    for (int i = 0; i < 40; i++) {
        const float x = chance.Between(-71, 71), y = chance.Between(0.5f, 5);
        m.Tree({x, y, HillAt(x, y) - 0.1f}, chance.Between(0.35f, 0.6f), {0x8DA65A});
    }
}

// Rows that converge at the horizon. Distant rows are too thin to be distinguished and blend into one colour.
Pixel Lavender(float x, float below) {
    // The width of a row in screen units is 1 / perRow: about 6.5 at the horizon and 200 at 600
    // below it. Adding 0.5 puts the middle of a row, where `across` is 0.5, at x = 0.
    const float perRow = 3.1f / (below + 20), row = x * perRow + 0.5f, across = row - std::floor(row);
    // Rows consist of round bushes, so their width varies.
    const float away = ToGround(x, below).away, nearness = Smoothstep(60, 260, below);
    // The row's number shifts the phase, so that the bushes of neighbouring rows don't line up.
    // Closer than 60 to the horizon `nearness` is 0 and the rows are smooth.
    const float swelling = std::fabs(std::sin(13 * away + 2.3f * std::floor(row))) * nearness;
    // Measured in shares of a row, this stays between about 0.25 and 0.34. It must stay below 0.5,
    // or no soil would be left between the rows.
    const float half = 0.27f + 0.045f * swelling + 0.05f * (Noise(x * 0.05f, below * 0.05f) - 0.5f) * nearness;
    // `across` changes by perRow per screen unit, so this edge is two units wide at any distance
    // and the border stays equally soft.
    const float fromMiddle = std::fabs(across - 0.5f), edge = 2 * perRow;
    // The sun is on the left, so the left side of a bush is lighter.
    const float shade = Smoothstep(0.22f, 0.78f, across + 0.12f * (0.5f - swelling) * nearness);
    const Pixel blossom = Lerp(0xB297E6, 0x8468C2, shade);
    // The limits of the Smoothstep are swapped, so it falls: the soil is darkest beside the bushes
    // and light again 0.1 further out. The right side gets the full shadow and the left only 0.3
    // of it, to match the sun.
    const Pixel soil =
        Lerp(0xDDBB94, 0xC9A07F, Smoothstep(half + 0.1f, half, fromMiddle) * (across > 0.5f ? 1.0f : 0.3f));
    const Pixel rows = Lerp(blossom, soil, Smoothstep(half - edge, half + edge, fromMiddle));
    const Pixel colour = Lerp(Colour(0xB39AD0), rows, Smoothstep(6, 90, below));
    return Lerp(Colour(0xDDBE86), colour, Smoothstep(4, 26, below));
}

void LavenderBush(Model& m, Random& chance, Vec3 foot) {
    static const Paint blossoms[] = {{0x8E6FD0}, {0xA684E0}, {0x7A5CC0}};
    for (int i = 0; i < 9; i++) {
        // The braces fix the order of the three draws. The generator is passed by reference, so
        // each bush continues the sequence of the one before.
        const Vec3 tip =
            foot + Vec3{chance.Between(-1.1f, 1.1f), chance.Between(-0.3f, 0.3f), chance.Between(1.5f, 2.4f)};
        const Vec3 neck = foot + (tip - foot) * 0.6f;
        m.Beam(foot, neck, 0.06, stalk, 4);
        m.Beam(neck, tip, 0.21, blossoms[i % 3], 7, 0.08);
    }
}

void Sunflower(Model& m, Vec3 foot, float height) {
    const Vec3 head = foot + Vec3{0, -0.2f, height};
    m.Beam(foot, head, 0.15, {0x5E9448}, 8);
    for (const float side : {-1.0f, 1.0f})
        m.Beam(foot + Vec3{0, 0, 0.45f * height}, foot + Vec3{1.2f * side, -0.2f, 0.6f * height}, 0.34, {0x6FA650}, 6,
               0.05);
    // The flower faces the viewer and is tilted slightly upwards.
    m.Within({head, {1, 0, 0}, {0, 0.86f, -0.5f}, {0, 0.5f, 0.86f}}, [&] {
        // The petals lie in the x-z plane of the tilted frame. An even number lets the two colours
        // alternate all the way round, and the ball of radius 0.72 hides the inner ends at 0.5.
        for (int i = 0; i < 18; i++) {
            const float angle = i * tau / 18;
            m.Beam({0.5f * std::cos(angle), 0, 0.5f * std::sin(angle)},
                   {1.55f * std::cos(angle), 0.1f, 1.55f * std::sin(angle)}, 0.24, {i % 2 ? 0xFFC93CU : 0xF9B52EU}, 5,
                   0.06);
        }
        m.Ball({0, -0.15, 0}, 0.72, {0x7A4A2C});
    });
}

void LeftGroup(Model& m) {
    Random chance(6);
    for (int i = 0; i < 26; i++) LavenderBush(m, chance, {chance.Between(-6.4f, 5), chance.Between(-2.6f, 3.4f), 0});
    Sunflower(m, {-0.5, -1, 0}, 5.2);
}

void RightGroup(Model& m) {
    Random chance(16);
    for (int i = 0; i < 24; i++) LavenderBush(m, chance, {chance.Between(-5, 6.4f), chance.Between(-0.6f, 4), 0});
    Sunflower(m, {1.5, -0.2, 0}, 5.4);
}

// The sails of the mill, turned by the scene.
void MillSails(Model& m) {
    // The hub is at the origin, which `foot` puts in the middle of the 80 by 80 picture. An arm of
    // 3.4 units is 34 on the screen, so it stays within the 40 to the border at every angle.
    for (int i = 0; i < 4; i++) {
        const float angle = i * tau / 4;
        m.Within({{}, {std::cos(angle), 0, std::sin(angle)}, {0, 1, 0}, {-std::sin(angle), 0, std::cos(angle)}}, [&] {
            m.Beam({0, 0, 0}, {0, 0, 3.4}, 0.09, {0x7C5136});
            m.Box({0.05, -0.05, 0.8, 0.75, 0.08, 2.5}, {0xF6EFE2}, 0.02);
            for (float z = 1.1f; z < 3.2f; z += 0.5f) m.Beam({0, -0.12, z}, {0.8, -0.12, z}, 0.05, {0xB08A5E}, 4);
        });
    }
    m.Ball({0, -0.1, 0}, 0.24, {0xB8403C});
}

void MillTower(Model& m) {
    m.Lathe({0, 0, 0}, {{1.3, 0}, {0.95, 3.6}}, {0xF3E6CF}, {.sides = 20});
    m.Cone({0, 0, 3.6}, 1.15, 1.3, {0xC0573F}, {.sides = 20});
    m.Box({-0.3, -1.35, 0, 0.6, 0.3, 1}, {0x6F93B5}, 0.03);
    m.Box({-0.2, -1.2, 2, 0.4, 0.3, 0.5}, Lamp(0xFFDF9A), 0.03);
}

void Balloon(Model& m) {
    std::vector<Model::Ring> shape;
    for (const Model::Ring& r :
         {Model::Ring{0.5f, 0}, {1.2f, 0.9f}, {2.1f, 2.3f}, {2.5f, 3.7f}, {2.2f, 5}, {1.3f, 5.9f}, {0.05f, 6.25f}})
        shape.push_back(r);
    m.Lathe({0, 0, 1.8}, shape, {0xF6EFE2}, {.sides = 48, .stripe = Paint{0xE0574B}, .stripes = 12});
    // The band reaches from 5.2 to 5.55 and so covers the widest ring, at 1.8 + 3.7 = 5.5. Its
    // radius of 2.54 must stay above the 2.5 there, or the envelope would hide it.
    m.Lathe({0, 0, 5.2}, {{2.54, 0}, {2.54, 0.35}}, {0x3E6FA8}, {.sides = 48, .open = true});
    for (const float x : {-0.45f, 0.45f}) m.Beam({x, -0.3, 0.7}, {x, -0.3, 2}, 0.04, {0x7C5136});
    m.Box({-0.5, -0.5, 0, 1, 1, 0.8}, {0xB08A5E, Finish::Matte, 0.25}, 0.08);
    m.Ball({0, -0.5, 1.6}, 0.25, Lamp(0xFFC46E));
}

void Swallow(Model& m) {
    const Paint blue{0x3A4668};
    for (const float side : {-1.0f, 1.0f}) {
        m.Beam({0, 0, 0}, {side * 1.1f, 0, 0.5}, 0.2, blue, 6, 0.16);
        m.Beam({side * 1.1f, 0, 0.5}, {side * 2.4f, 0, -0.1}, 0.16, blue, 6, 0.02);
        m.Beam({0, 0, -0.2}, {side * 0.4f, 0, -1.4}, 0.12, blue, 6, 0.02);
    }
    m.Ball({0, -0.1, 0}, 0.32, {0xE9E3E0}, 1.4);
}

}  // namespace

Place DescribePlace() {
    return {.far = {FarRow, 7},
            .near = {NearRow, 8},
            .ground = Lavender,
            .groundWidth = 2160,
            .left = LeftGroup,
            .right = RightGroup,
            .objects = {{.name = "sails", .width = 80, .height = 80, .foot = {40, 40}, .build = MillSails},
                        {.name = "mill", .width = 40, .height = 60, .foot = {20, 54}, .build = MillTower},
                        {.name = "balloon", .width = 60, .height = 90, .foot = {30, 86}, .build = Balloon},
                        {.name = "swallow", .width = 30, .height = 20, .foot = {15, 9}, .build = Swallow, .scale = 5}}};
}
