// Mirelle, the squirrel who hoards stones as others do nuts; as a captain she found gold.

#include "tools/art/characters/Figure.h"

namespace {

constexpr Paint fur{0xD9622B}, pale{0xFFE6C4}, dress{0x2FA79B}, felt{0x33303F}, leather{0x3A2A2E}, bone{0xFFF6E6};
constexpr Vec3 neck{0, -0.1f, 3.85f};

// The tail rises behind her and curls outwards; its inner side is lighter.
void Tail(Body& m) {
    const std::vector<SdfShape::Knot> tail{{{0.5f, 1.3f, 0.9f}, 0.5f},  {{2.0f, 1.9f, 1.1f}, 0.9f},
                                           {{3.3f, 2.0f, 2.5f}, 1.2f},  {{3.3f, 2.0f, 4.8f}, 1.4f},
                                           {{2.9f, 2.0f, 7.0f}, 1.45f}, {{3.5f, 1.9f, 8.9f}, 1.2f},
                                           {{4.9f, 1.8f, 9.2f}, 0.85f}, {{5.5f, 1.8f, 8.2f}, 0.3f}};
    constexpr size_t CURL_START = 6;
    std::vector<SdfShape::Knot> inside;
    for (size_t i = 2; i < tail.size(); i++) {
        const Vec3 aside = i < CURL_START ? Vec3{0.42f, -0.35f, 0} : Vec3{0.1f, -0.35f, 0.2f};
        inside.push_back({tail[i].at + aside, tail[i].radius * (i == 2 ? 0.59f : 0.82f)});
    }
    SdfShape(0.2f, 0.1f).Curve(tail, 24).AddTo(m, fur);
    SdfShape(0.2f, 0.1f).Curve(inside, 24).AddTo(m, {0xF5A868});
}

void Dress(Body& m, const SdfShape& torso) {
    torso.AddTo(m, fur);
    torso.Thicker(0.1f).KeepAbove(1.5f).KeepBelow(3.7f).AddTo(m, dress);
    m.Lathe({0, 0, 0.85f}, {{2.15f, 0}, {2.12f, 0.14f}, {1.72f, 1.15f}, {1.5f, 1.6f}}, dress, {.sides = 40});
    m.Lathe({0, 0, 0.8f}, {{2.2f, 0}, {2.17f, 0.28f}}, white, {.sides = 40});
}

void SailorsShirt(Body& m, const SdfShape& torso) {
    torso.AddTo(m, white);
    for (const float z : {2.1f, 2.8f, 3.5f})
        torso.Thicker(0.05f).KeepBetween(z - 0.17f, z + 0.17f).AddTo(m, {0xD43D3D});
    torso.Thicker(0.1f).KeepBelow(1.7f).AddTo(m, {0x2C4A73});
    torso.Thicker(0.17f).KeepBetween(1.45f, 1.85f).AddTo(m, leather);
    m.Box({-0.32f, -1.68f, 1.4f, 0.64f, 0.2f, 0.5f}, gold, 0.08f);
}

// As it falls on boards, or made of gold.
void Stone(Body& m, Paint paint) {
    m.Within(Resized(1.05f, {}).Within(Moved({0, -2.3f, 2.95f})), [&] {
        m.Lathe({0, 0, 0}, {{0.55f, -0.75f}, {0.95f, -0.3f}, {1.0f, 0.2f}, {0.7f, 0.65f}, {0.25f, 0.82f}}, paint,
                {.sides = 7, .faceted = true});
    });
}

void FlowerBehindHerEar(Body& m) {
    Flower(m, {-1.75f, -1.17f, 3.35f}, 0.36f, white);
    m.Ball({-1.75f, -1.28f, 3.35f}, 0.21f, yellow);
}

void ThreeCorneredHat(Body& m) {
    SdfShape(0.15f).Ellipsoid({0, 0.1f, 3.2f}, {1.95f, 1.7f, 1.5f}).KeepAbove(3.1f).AddTo(m, felt);
    for (const float turn : {0.0f, 120.0f, 240.0f}) {
        m.Within(Turned(turn, {0, 0.1f, 0}), [&] {
            SdfShape(0.1f, 0.09f)
                .Ellipsoid({0, -1.72f, 3.75f}, {2.1f, 0.2f, 0.85f}, 0, 14)
                .KeepAbove(3.0f)
                .AddTo(m, felt);
            SdfShape(0.1f, 0.08f)
                .Curve({{{-2.0f, -1.65f, 3.85f}, 0.1f},
                        {{-1.2f, -1.9f, 4.4f}, 0.11f},
                        {{0, -2.0f, 4.66f}, 0.11f},
                        {{1.2f, -1.9f, 4.4f}, 0.11f},
                        {{2.0f, -1.65f, 3.85f}, 0.1f}})
                .AddTo(m, yellow);
        });
    }
    // Her emblem: a nut.
    SdfShape(0.05f, 0.06f).Ellipsoid({0, -2.0f, 3.75f}, {0.34f, 0.16f, 0.42f}).AddTo(m, bone);
    SdfShape(0.05f, 0.06f).Ellipsoid({0, -2.05f, 4.02f}, {0.42f, 0.18f, 0.2f}).AddTo(m, bone);
}

void Face(Body& m) {
    const Skull skull{{0, 0, 2.0f}, {2.25f, 1.95f, 1.85f}};
    SdfShape(0.5f)
        .Ellipsoid(skull.middle, skull.halfSize)
        .Ellipsoid({-1.25f, -0.6f, 1.35f}, {1.1f, 1.1f, 0.95f})
        .Ellipsoid({1.25f, -0.6f, 1.35f}, {1.1f, 1.1f, 0.95f})
        .AddTo(m, fur);
    SdfShape(0.4f, 0.08f)
        .Ellipsoid({-0.75f, -1.35f, 1.15f}, {1.0f, 0.75f, 0.72f})
        .Ellipsoid({0.75f, -1.35f, 1.15f}, {1.0f, 0.75f, 0.72f})
        .AddTo(m, pale);
    for (const float side : sides) {
        SdfShape(0.2f, 0.08f)
            .Capsule({side * 1.45f, 0, 3.3f}, {side * 1.85f, 0.05f, 4.5f}, 0.62f, 0.2f)
            .Capsule({side * 1.82f, 0.05f, 4.4f}, {side * 2.1f, 0.1f, 5.25f}, 0.24f, 0.04f)
            .AddTo(m, fur);
        SdfShape(0.2f, 0.07f)
            .Capsule({side * 1.43f, -0.42f, 3.35f}, {side * 1.75f, -0.25f, 4.2f}, 0.33f, 0.12f)
            .AddTo(m, pale);
    }
    SdfShape(0, 0.05f).Ellipsoid({0, -2.12f, 1.62f}, {0.29f, 0.2f, 0.21f}).AddTo(m, {0x5A2A22});
    Smile(m, {0, -2.08f, 1.25f}, 0.42f);
    Teeth(m, {0, -2.14f, 0.78f}, {0.22f, 0.16f, 0.36f}, 0.12f);
    Eyes(m, skull, {.apart = 26, .up = 6, .size = 0.45f, .hasLashes = true});
    Cheeks(m, skull.Wider({0.15f, 0.25f, 0}), {0xF58A6B}, 50, -13);
}

void Mirelle(Body& m, int clothes) {
    const bool isCaptain = clothes == 2;
    const Proportions proportions{.torso = {1.6f, 1.4f, 1.8f}, .torsoHeight = 2.45f, .legs = 0.55f, .apart = 0.8f};
    Tail(m);
    Legs(m, proportions, fur, isCaptain ? leather : fur);
    (isCaptain ? SailorsShirt : Dress)(m, Torso(proportions));
    const Sleeve sleeve{isCaptain ? white : fur, fur, 0.42f};
    for (const float side : sides)
        Arm(m, {side * 1.2f, -0.2f, 3.4f}, {side * 1.95f, -1.0f, 2.6f}, {side * 1.05f, -2.2f, 2.65f}, sleeve);
    Stone(m, isCaptain ? Metal(0xFFC933) : Paint{0x97A3B4});
    Head(m, neck, 14, -5, [&] {
        Face(m);
        (isCaptain ? ThreeCorneredHat : FlowerBehindHerEar)(m);
    });
}

}  // namespace

const Figure figure{Mirelle, neck, {9.2f, 6.9f, 0xBFEAE0}};
