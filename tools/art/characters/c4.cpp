// Renkin, the rabbit who makes bombs; as a cook his puddings spark, too.

#include "tools/art/characters/Figure.h"
#include "tools/art/kit/Outlines.h"

namespace {

constexpr Paint fur{0xE9E4EE}, pink{0xF3A9B5}, leather{0x8A5A3A}, denim{0x5B6C8F};
constexpr Vec3 neck{0, -0.1f, 3.95f}, inHand{-2.75f, -1.5f, 5.5f};

void Apron(Body& m, const SdfShape& torso) {
    torso.AddTo(m, fur);
    torso.Thicker(0.07f).KeepBelow(2.0f).AddTo(m, denim);
    torso.Thicker(0.15f)
        .Intersect([](Vec3 p) {
            const float halfWidth = p.z > 2.6f ? 0.75f : 1.35f;
            return std::max({std::fabs(p.x) - halfWidth, p.y + 0.3f, 1.0f - p.z, p.z - 3.6f});
        })
        .AddTo(m, leather);
    for (const float side : sides)
        SdfShape(0, 0.07f)
            .Curve({{{side * 0.62f, -1.42f, 3.45f}, 0.12f},
                    {{side * 0.85f, -0.85f, 4.1f}, 0.12f},
                    {{side * 0.8f, 0.2f, 4.2f}, 0.12f}})
            .AddTo(m, leather);
    m.Box({-0.5f, -1.75f, 1.6f, 1.0f, 0.2f, 0.65f}, {0x6F452C}, 0.08f);
}

void CooksJacket(Body& m, const SdfShape& torso) {
    torso.AddTo(m, white);
    for (const float side : sides)
        for (const float z : {2.2f, 2.85f, 3.45f})
            m.Ball({side * 0.42f, -1.48f + 0.16f * std::max(0.0f, z - 2.6f), z}, 0.13f, {0x3F6FB5});
    SdfShape(0.2f).Ellipsoid({0, -0.1f, 4.0f}, {1.35f, 1.25f, 0.4f}).AddTo(m, red);
}

void Bomb(Body& m) {
    SdfShape(0, 0.08f).Ball(inHand, 1.15f).AddTo(m, {0x343848});
    m.Ball(inHand + Vec3{-0.48f, -0.72f, 0.62f}, 0.2f, {0x8C95AE});
    m.Cylinder(inHand + Vec3{0.1f, 0, 1.0f}, 0.34f, 0.35f, Metal(0xB98A45), {.sides = 20});
}

void Pudding(Body& m) {
    m.Lathe(inHand + Vec3{0, 0, -1.12f}, {{0.8f, 0}, {1.55f, 0.12f}, {1.6f, 0.22f}, {0.8f, 0.2f}}, white,
            {.sides = 40});
    SdfShape(0.1f, 0.09f).Ellipsoid(inHand, {1.1f, 1.1f, 0.98f}).AddTo(m, {0x6B3A26});
    SdfShape(0.25f, 0.08f)
        .Ellipsoid(inHand + Vec3{0, 0, 0.55f}, {0.98f, 0.98f, 0.52f})
        .Capsule(inHand + Vec3{-0.6f, -0.75f, 0.4f}, inHand + Vec3{-0.6f, -0.88f, -0.1f}, 0.2f, 0.17f)
        .Capsule(inHand + Vec3{0.25f, -0.95f, 0.35f}, inHand + Vec3{0.25f, -1.02f, -0.25f}, 0.2f, 0.17f)
        .AddTo(m, {0xFFF3E0});
    m.Ball(inHand + Vec3{0.0f, -0.25f, 1.15f}, 0.24f, red);
}

void Fuse(Body& m, Paint thread) {
    const Vec3 foot = inHand + Vec3{0.1f, 0, 1.3f};
    SdfShape(0, 0.06f)
        .Curve({{foot, 0.08f}, {foot + Vec3{0.05f, 0, 0.5f}, 0.08f}, {foot + Vec3{0.45f, 0, 0.75f}, 0.08f}})
        .AddTo(m, thread);
    m.AddPart(GLOW, [&] {
        m.Within({foot + Vec3{0.55f, -0.1f, 0.85f}}, [&] {
            Shape(m, StarShape(8, 0.72f, 0.3f), Lamp(0xFFB52E), -0.1f, 0.12f);
            Shape(m, StarShape(8, 0.42f, 0.2f), Lamp(0xFFF6C8), 0, 0.12f);
        });
    });
}

void PushedUpGoggles(Body& m) {
    SdfShape(0.1f, 0.08f).Ellipsoid({0, 0, 3.0f}, {2.06f, 1.85f, 1.0f}).KeepBetween(2.85f, 3.25f).AddTo(m, leather);
    Goggles(m, {0, -1.52f, 3.1f}, 0.68f, 0.66f, Metal(0xD9A441), {0x5CC4D9});
}

void ChefsHat(Body& m) {
    m.Within(Tilted({0, 0, 3.3f}, 0, -3), [&] {
        m.Lathe({0, -0.35f, 0}, {{1.15f, 0}, {1.2f, 1.0f}}, {0xF4F1EC}, {.sides = 40});
        SdfShape puff(0.35f);
        for (int i = 0; i < 6; i++)
            puff.Ball({std::cos(i * tau / 6) * 0.95f, -0.35f + std::sin(i * tau / 6) * 0.95f, 1.5f}, 0.75f);
        puff.Ball({0, -0.35f, 1.8f}, 0.95f).AddTo(m, white);
    });
}

// One ear is upright, the other one is bent.
void Ears(Body& m) {
    SdfShape(0.2f, 0.1f)
        .Curve({{{-0.85f, 0.3f, 3.3f}, 0.5f},
                {{-1.15f, 0.35f, 4.8f}, 0.66f},
                {{-1.3f, 0.4f, 6.2f}, 0.6f},
                {{-1.3f, 0.4f, 7.0f}, 0.3f}})
        .AddTo(m, fur);
    SdfShape(0.2f, 0.08f)
        .Curve({{{-0.92f, -0.15f, 3.7f}, 0.25f}, {{-1.16f, -0.18f, 4.9f}, 0.36f}, {{-1.29f, -0.1f, 6.2f}, 0.28f}})
        .AddTo(m, pink);
    SdfShape(0.2f, 0.1f)
        .Curve({{{0.85f, 0.3f, 3.3f}, 0.5f},
                {{1.25f, 0.35f, 4.6f}, 0.64f},
                {{1.85f, 0.3f, 5.7f}, 0.6f},
                {{2.9f, 0.0f, 5.7f}, 0.55f},
                {{3.5f, -0.2f, 5.1f}, 0.3f}})
        .AddTo(m, fur);
    SdfShape(0.2f, 0.08f)
        .Curve({{{0.95f, -0.15f, 3.7f}, 0.25f}, {{1.28f, -0.17f, 4.6f}, 0.34f}, {{1.75f, -0.15f, 5.4f}, 0.26f}})
        .AddTo(m, pink);
}

void Face(Body& m) {
    const Skull skull{{0, 0, 1.9f}, {2.2f, 1.9f, 1.8f}};
    SdfShape(0.5f)
        .Ellipsoid(skull.middle, skull.halfSize)
        .Ellipsoid({-1.0f, -0.6f, 1.2f}, {1.1f, 1.0f, 0.85f})
        .Ellipsoid({1.0f, -0.6f, 1.2f}, {1.1f, 1.0f, 0.85f})
        .AddTo(m, fur);
    Ears(m);
    SdfShape(0.3f, 0.07f)
        .Ellipsoid({-0.42f, -1.8f, 1.15f}, {0.58f, 0.4f, 0.46f})
        .Ellipsoid({0.42f, -1.8f, 1.15f}, {0.58f, 0.4f, 0.46f})
        .AddTo(m, white);
    SdfShape(0, 0.05f).Ellipsoid({0, -2.15f, 1.5f}, {0.28f, 0.2f, 0.2f}).AddTo(m, {0xE77B8C});
    Teeth(m, {0, -2.12f, 0.4f}, {0.29f, 0.2f, 0.42f}, 0.16f);
    Eyes(m, skull, {.apart = 27, .up = 5, .size = 0.43f});
    Cheeks(m, skull.Wider({0.1f, 0.2f, 0}), {0xF7A6B0}, 50, -16);
}

void Renkin(Body& m, int clothes) {
    const bool isCook = clothes == 2;
    const Proportions proportions{.torso = {1.6f, 1.4f, 1.85f}, .torsoHeight = 2.5f, .foot = {0.78f, 1.25f, 0.45f}};
    Legs(m, proportions, isCook ? Paint{0x4B5568} : denim, isCook ? Paint{0x2E3440} : fur);
    m.Ball({1.1f, 1.5f, 1.7f}, 0.7f, white);
    (isCook ? CooksJacket : Apron)(m, Torso(proportions));
    const Sleeve sleeve{isCook ? white : fur, isCook ? fur : leather, 0.43f};
    Arm(m, {-1.2f, -0.1f, 3.5f}, {-2.1f, -0.6f, 3.2f}, {-2.6f, -1.35f, 4.0f}, sleeve);
    Arm(m, {1.2f, -0.1f, 3.5f}, {2.0f, -0.3f, 2.7f}, {1.55f, -1.1f, 2.3f}, sleeve);
    (isCook ? Pudding : Bomb)(m);
    Fuse(m, isCook ? Paint{0xC9CED8} : Paint{0xE9D3B0});
    Head(m, neck, 14, 5, [&] {
        Face(m);
        (isCook ? ChefsHat : PushedUpGoggles)(m);
    });
}

}  // namespace

const Figure figure{Renkin, neck, {9.2f, 7.7f, 0xF8CFD2}};
