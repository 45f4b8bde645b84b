/*
 * Builds the solid objects that stand along the road, as geometry added to the Model each function
 * is given. A constant table joins a country's code to three of these functions, and RoadsideOf
 * hands out a pointer to its row, so a caller looks up the country first and then runs the
 * builders it wants. The ground is at height 0 and the cell is centred on (5, 5), with the camera
 * on the side of smaller x and y. Scattered details come from generators with fixed seeds, so
 * their layout depends on the order in which values are drawn.
 */
#include "tools/art/road/Roadside.h"

#include "tools/art/caster/Caster.h"
#include "tools/art/kit/Outlines.h"
#include "tools/art/places/Land.h"

namespace {

constexpr Vec3 middle{5, 5, 0};
constexpr Paint wood{0xA8703F}, white{0xFBF7EF}, water{0x4FB9D8}, foam{0xDDF4F8};

// --- United States

void Oak(Model& m) { m.Tree(middle, 2.3f, {0x8DB04E}); }

// The ball rounds off the tip and, where another limb starts at the same point, fills the elbow
// between the two beams.
void Limb(Model& m, Vec3 from, Vec3 to, float radius) {
    constexpr Paint green{0x5FA860};
    m.Beam(from, to, radius, green, 16);
    m.Ball(to, radius, green);
}
void Cactus(Model& m) {
    m.Within(Turned(-45), [&] {
        Limb(m, {5, 5, 0}, {5, 5, 5.6f}, 0.85f);
        Limb(m, {5, 5, 2.4f}, {2.9f, 5, 2.4f}, 0.55f);
        Limb(m, {2.9f, 5, 2.4f}, {2.9f, 5, 4.4f}, 0.55f);
        Limb(m, {5, 5, 1.7f}, {7.0f, 5, 1.7f}, 0.52f);
        Limb(m, {7.0f, 5, 1.7f}, {7.0f, 5, 3.4f}, 0.52f);
        m.Ball({5, 4.9f, 6.5f}, 0.36f, {0xF27BA0});
    });
}
void Mesa(Model& m) {
    // Each pair is a radius and a height. Going from 2.3 to 2.1 over a height of 1.25 makes a
    // cliff, from 2.6 to 2.3 over 0.05 a ledge.
    m.Lathe(middle, {{3.1f, 0}, {2.6f, 1.1f}, {2.3f, 1.15f}, {2.1f, 2.4f}, {1.8f, 2.45f}, {1.7f, 3.3f}}, {0xD98A55},
            {.sides = 9, .faceted = true});
    m.Lathe({2.6f, 3.6f, 0}, {{1.2f, 0}, {0.9f, 0.9f}}, {0xC97B4F}, {.sides = 7, .faceted = true});
}

// --- Russia

void SnowyFir(Model& m, Vec3 foot, float size) {
    m.Fir(foot, size, {0x3E7A68});
    // The snow has to follow the tree beneath it, so offsets, radii and heights all scale with
    // size: at 2.5 the upper cap starts 5.125 above the foot.
    m.Cone(foot + Vec3{0, -0.05f, 2.05f} * size, 0.34f * size, 0.62f * size, white, {.sides = 12});
    m.Cone(foot + Vec3{0, -0.1f, 1.42f} * size, 0.5f * size, 0.5f * size, {0xDCE8F4}, {.sides = 12});
}
void Fir(Model& m) { SnowyFir(m, middle, 2.5f); }
void Firs(Model& m) {
    // A larger x + y is farther from the camera. The tallest tree has 12.8 and the smaller ones
    // 9.0 and 9.4, so they stand in front of it without being hidden.
    SnowyFir(m, {6.4f, 6.4f, 0}, 2.1f);
    SnowyFir(m, {3.4f, 5.6f, 0}, 1.6f);
    SnowyFir(m, {6.2f, 3.2f, 0}, 1.3f);
}
void Snowman(Model& m) {
    const Vec3 near = Unit({-1, -1, 0});
    // The balls overlap so that no gap shows: the lowest reaches up to 2.7 while the next begins
    // at 2.1. Only the first entry names its type; the others take theirs from it.
    for (const auto& [z, radius] : {std::pair{1.2f, 1.5f}, {3.2f, 1.1f}, {4.8f, 0.8f}})
        m.Ball(middle + Vec3{0, 0, z}, radius, white);
    m.Beam(middle + Vec3{0, 0, 4.7f}, middle + near * 1.9f + Vec3{0, 0, 4.5f}, 0.2f, {0xF08A3C}, 8, 0.03f);
    for (const float side : {-0.3f, 0.3f}) m.Ball(middle + near * 0.72f + Vec3{side, -side, 5.15f}, 0.13f, {0x3F4452});
    // Covers the joint between body and head, which overlap from 4.0 to 4.3.
    m.Cylinder(middle + Vec3{0, 0, 3.95f}, 0.95f, 0.3f, {0xE0503C});
    m.Cylinder(middle + Vec3{0, 0, 5.35f}, 0.7f, 0.9f, {0x3E6FA8});
}

// --- United Kingdom

void Apple(Model& m) {
    m.Tree(middle, 2.3f, {0x5FA050});
    Random chance(4);
    for (int i = 0; i < 9; i++) {
        // From 162 to 288 degrees, an arc around 225, the direction of the camera, so that no
        // apple ends up behind the crown.
        const float angle = chance.Between(0.45f, 0.8f) * tau;
        m.Ball(middle + Vec3{1.9f * std::cos(angle), 1.9f * std::sin(angle), chance.Between(3.2f, 5.2f)}, 0.24f,
               {0xE0503C});
    }
}
void Sheep(Model& m) {
    constexpr Paint wool{0xFBF6EA}, face{0x4A4550};
    const auto one = [&](Vec3 at, float degrees) {
        // The turn pivots on the animal's own place. Points inside are still given relative to
        // `at`, so another pivot would swing the sheep away from its spot.
        m.Within(Turned(degrees, at), [&] {
            // Created anew for each sheep, so both get the same fleece.
            Random chance(6);
            for (int i = 0; i < 14; i++)
                m.Ball(
                    at + Vec3{chance.Between(-1.1f, 1.1f), chance.Between(-0.45f, 0.45f), chance.Between(1.2f, 1.9f)},
                    0.75f, wool);
            for (const float x : {-0.8f, 0.8f}) {
                for (const float y : {-0.4f, 0.4f}) m.Beam(at + Vec3{x, y, 0}, at + Vec3{x, y, 1}, 0.17f, face);
            }
            m.Ball(at + Vec3{-1.9f, 0, 1.9f}, 0.55f, face);
            m.Ball(at + Vec3{-1.65f, 0, 2.4f}, 0.42f, wool);
        });
    };
    one({3.4f, 6.9f, 0}, -20);
    one({6.9f, 3.5f, 0}, -70);
}
void Roses(Model& m) {
    m.Hedge({3.2f, 3.6f, 0, 3.8f, 1.6f, 1.7f}, {0x5E9C48});
    Random chance(8);
    // Odd roses sit just in front of the hedge's face at y = 3.6, even ones on its top at 1.7.
    // Every third one, starting with the first, is white.
    for (int i = 0; i < 16; i++)
        m.Ball({chance.Between(3.3f, 6.9f), i % 2 ? 3.55f : chance.Between(3.7f, 5),
                i % 2 ? chance.Between(0.4f, 1.5f) : 1.75f},
               0.3f, {i % 3 ? 0xF2798FU : 0xFFFFFFU});
}

// --- Hong Kong

void Palm(Model& m) {
    m.Beam(middle, {5.6f, 4.6f, 5}, 0.38f, {0xB98A57}, 10, 0.24f);
    for (int i = 0; i < 8; i++) {
        // The 0.04 turns the fronds by 14.4 degrees; without it, the sixth would point straight at
        // the camera and be foreshortened.
        const float angle = tau * (static_cast<float>(i) / 8 + 0.04f), c = std::cos(angle), s = std::sin(angle);
        const Vec3 top{5.6f, 4.6f, 5}, bend = top + Vec3{1.5f * c, 1.5f * s, 0.7f};
        m.Beam(top, bend, 0.3f, {0x4FA66B}, 6, 0.34f);
        m.Beam(bend, top + Vec3{2.7f * c, 2.7f * s, -0.7f}, 0.34f, {0x5DB879}, 6, 0.05f);
    }
}
// The water ends 0.03 above the foam and is 0.3 narrower, which leaves a pale rim visible around
// it.
void Pool(Model& m, float radius) {
    m.Cylinder({5, 5, -0.02f}, radius, 0.06f, foam, {.sides = 40});
    m.Cylinder({5, 5, 0}, radius - 0.3f, 0.07f, water, {.sides = 40});
}
void Junk(Model& m) {
    constexpr Paint hull{0x8A4F2E}, deck{0xC58A50}, sail{0xE0503C};
    Pool(m, 4.3f);
    m.Within(Turned(-45), [&] {
        // A horizontal outline of the ship at height z, narrowing to 35 percent at the `to` end.
        // The corners always come in the same order, so that two such rings can be joined corner
        // to corner.
        const auto ring = [](float z, float from, float to, float half) {
            return std::vector<Vec3>{{5 + from, 5 - half, z},
                                     {5 + to, 5 - 0.35f * half, z},
                                     {5 + to, 5 + 0.35f * half, z},
                                     {5 + from, 5 + half, z}};
        };
        m.Loft(ring(0.05f, -2.2f, 2.0f, 0.8f), ring(1.0f, -2.9f, 3.0f, 1.15f), hull);
        // Starts from the very ring on which the hull ends; change both together or a gap opens
        // between them.
        m.Loft(ring(1.0f, -2.9f, 3.0f, 1.15f), ring(1.25f, -3, 3.1f, 1.2f), deck);
        m.Box({2.1f, 4, 1.2f, 1.4f, 2, 0.8f}, {0x2F9C7A}, 0.1f);
        for (const auto& [x, high, half] : {std::tuple{4.9f, 6.2f, 1.3f}, {7.0f, 4.9f, 0.8f}}) {
            m.Beam({x, 5, 1}, {x, 5, high + 0.3f}, 0.1f, deck);
            m.Profile({{x - half, 1.7f}, {x + half, 1.9f}, {x + 0.7f * half, high}, {x - 0.6f * half, high - 0.6f}},
                      4.8f, 0.14f, sail);
            for (int i = 1; i < 4; i++) {
                // Spreads three battens over the sail: for a height of 6.2 they start at 2.8, 3.8
                // and 4.8.
                const float z = 1.8f + static_cast<float>(i) * (high - 2.2f) / 4;
                m.Beam({x - half, 4.72f, z}, {x + half, 4.72f, z + 0.15f}, 0.06f, {0xF0B24A}, 5);
            }
        }
    });
}
void Lilies(Model& m) {
    Pool(m, 3.1f);
    for (const Vec3 leaf : {Vec3{4.1f, 5.6f, 0.07f}, {6.0f, 5.2f, 0.07f}, {4.9f, 3.7f, 0.07f}}) {
        m.Cylinder(leaf, 0.8f, 0.08f, {0x5DB86B}, {.sides = 18});
        m.Ball(leaf + Vec3{0, 0, 0.35f}, 0.36f, {0xFF9FC0}, 0.9f);
    }
}

// --- France

void Cypress(Model& m) {
    m.Cylinder(middle, 0.3f, 0.9f, wood);
    // Begins 0.2 below the top of the trunk, so that the two stay joined.
    m.Lathe({5, 5, 0.7f}, {{0.6f, 0}, {1.15f, 1.2f}, {1.05f, 3}, {0.55f, 5.2f}, {0.02f, 6.4f}}, {0x5C8A55},
            {.sides = 20});
}
void Lavender(Model& m) {
    static const Paint blossoms[] = {{0x8E6FD0}, {0xA684E0}, {0x7A5CC0}};
    Random chance(3);
    for (int row = 0; row < 3; row++) {
        for (int i = 0; i < 34; i++) {
            const Vec3 foot{2.4f + static_cast<float>(row) * 2.4f + chance.Between(-0.5f, 0.5f), chance.Between(2, 8),
                            0};
            const Vec3 tip =
                foot + Vec3{chance.Between(-0.5f, 0.5f), chance.Between(-0.5f, 0.5f), chance.Between(1.3f, 2.1f)};
            // Halfway up, the thin green stem gives way to the thick, tapering blossom.
            const Vec3 neck = foot + (tip - foot) * 0.5f;
            m.Beam(foot, neck, 0.08f, {0x7FA36A}, 4);
            m.Beam(neck, tip, 0.3f, blossoms[i % 3], 7, 0.1f);
        }
    }
}
void Sunflowers(Model& m) {
    Random chance(7);
    for (const Vec3 foot : {Vec3{6.4f, 6.2f, 0}, {3.6f, 5.4f, 0}, {5.6f, 3.4f, 0}}) {
        const Vec3 head = foot + Vec3{-0.2f, -0.2f, chance.Between(3.4f, 4.8f)};
        m.Beam(foot, head, 0.17f, {0x5E9448}, 8);
        m.Ball(foot + Vec3{0.4f, -0.4f, 1.4f}, 0.6f, {0x6FA650}, 0.4f);
        // Local x runs across the picture, z upwards and y away from the camera. The petals form a
        // ring in x and z, and the negative y of the centre brings it in front of them.
        m.Within({head, Unit({1, -1, 0}), Unit({1, 1, 0.5f}), {0, 0, 1}}, [&] {
            for (int i = 0; i < 14; i++) {
                const float angle = static_cast<float>(i) * tau / 14, c = std::cos(angle), s = std::sin(angle);
                m.Beam({0.5f * c, 0, 0.5f * s}, {1.35f * c, 0, 1.35f * s}, 0.26f, {i % 2 ? 0xFFC93CU : 0xF9B52EU}, 5,
                       0.06f);
            }
            m.Ball({0, -0.15f, 0}, 0.66f, {0x7A4A2C});
        });
    }
}

// --- China

void Blossom(Model& m) { m.Tree(middle, 2.3f, {0xF7A8C0}); }
void Bamboo(Model& m) {
    Random chance(2);
    for (int i = 0; i < 9; i++) {
        const Vec3 foot{chance.Between(3.4f, 6.6f), chance.Between(3.4f, 6.6f), 0};
        const float height = chance.Between(4.2f, 6.4f);
        for (int joint = 0; joint < 5; joint++) {
            const float z = height * static_cast<float>(joint) / 5;
            // Each segment is 0.06 shorter than its share of the height, and the gap reads as a
            // joint.
            m.Cylinder(foot + Vec3{0, 0, z}, 0.2f, height / 5 - 0.06f, {joint % 2 ? 0x8FBF52U : 0x7FB046U},
                       {.sides = 10});
        }
        for (int leaf = 0; leaf < 7; leaf++) {
            const float angle = chance.Between(0, tau);
            const Vec3 from = foot + Vec3{0, 0, height * chance.Between(0.55f, 1)};
            m.Beam(from, from + Vec3{1.1f * std::cos(angle), 1.1f * std::sin(angle), -0.35f}, 0.22f, {0x6FA644}, 5,
                   0.03f);
        }
    }
}
void Lanterns(Model& m) {
    constexpr Paint red{0xD9412F}, gold{0xF2B632};
    m.Within(Turned(-45), [&] {
        for (const float x : {2.6f, 7.4f}) m.Cylinder({x, 5, 0}, 0.22f, 4.4f, red, {.sides = 12});
        m.Box({1.9f, 4.8f, 4.3f, 6.2f, 0.4f, 0.4f}, gold, 0.1f);
        for (const float x : {3.7f, 6.3f}) {
            m.Beam({x, 5, 4.3f}, {x, 5, 3.7f}, 0.06f, gold);
            m.Ball({x, 5, 2.9f}, 0.85f, red, 0.9f);
            m.Cylinder({x, 5, 3.55f}, 0.4f, 0.18f, gold, {.sides = 14});
            m.Cylinder({x, 5, 2.0f}, 0.35f, 0.2f, gold, {.sides = 14});
        }
    });
}

// The order within a row matters: the renderer stores the second function as own_1 and the third
// as own_2. It also stops with an error at a country that has no row here.
constexpr Roadside sides[] = {
    {"US", Oak, Cactus, Mesa},
    {"RU", Fir, Firs, Snowman},
    {"UK", Apple, Sheep, Roses},
    {"HK", Palm, Junk, Lilies},
    {"FR", Cypress, Lavender, Sunflowers},
    {"CN", Blossom, Bamboo, Lanterns},
};

}  // namespace

// Codes must match exactly, including case; an unknown one gives nullptr. The pointer refers to
// the constant table, so it stays valid and must not be deleted.
const Roadside* RoadsideOf(const std::string& code) {
    for (const Roadside& side : sides) {
        if (code == side.code) return &side;
    }
    return nullptr;
}

void Post(Model& m) {
    m.Cylinder(middle, 0.34f, 6, wood, {.sides = 14});
    m.Ball({4.6f, 4.4f, 0.1f}, 0.6f, {0xC4BDB0}, 0.6f);
    m.Ball({5.6f, 4.5f, 0.1f}, 0.45f, {0xAFA99D}, 0.6f);
}

void SteppingStone(Model& m) {
    m.Lathe({5, 5, 0}, {{1.55f, 0}, {1.6f, 0.25f}, {1.35f, 0.45f}}, {0xF7EFE0}, {.sides = 28});
}

void Globe(Model& m) {
    constexpr Paint sea{0x4FA9EC}, land{0x6CC25C};
    m.Within(FacingCamera(), [&] {
        m.Ball({0, 0, 0}, 4.6f, sea);
        const auto patch = [&](float x, float z, float radius) {
            // Depth of the sphere's front at this x and z: for -2.2 and 2.0 about -3.51. The max
            // keeps the root defined for points outside the outline.
            const float near = -std::sqrt(std::max(0.0f, 4.6f * 4.6f - x * x - z * z));
            // Sinks the ball until its outermost point lies 4.85 from the centre, 0.25 above the
            // sea, whatever its radius.
            m.Ball(Unit({x, near, z}) * (4.85f - radius), radius, land);
        };
        for (const auto& [x, z, radius] : {std::tuple{-2.2f, 2.0f, 1.7f},
                                           {-1.0f, 0.8f, 1.3f},
                                           {-1.3f, -2.0f, 1.4f},
                                           {2.4f, 1.6f, 1.6f},
                                           {2.9f, 0.1f, 1.3f},
                                           {2.0f, -2.6f, 1.2f}})
            patch(x, z, radius);
    });
}
