// Tolvaro, the bear with a rocket on his back; it has taken him to space.

#include "tools/art/characters/Figure.h"
#include "tools/art/kit/Outlines.h"

namespace {

constexpr Paint fur{0x744A33}, pale{0xD9A873}, leather{0xCF8A45}, jacket{0x3F8A6B}, denim{0x4E5B72};
constexpr Paint suit{0xF3F5F8}, orange{0xF5822A}, blue{0x3D7FC4}, steel{0xCBD3DE};
constexpr Vec3 neck{0, -0.1f, 4.55f};

// The rocket is visible above his shoulder.
void Rocket(Body& m, Paint hull) {
    m.Within(Tilted({1.9f, 2.3f, 2.2f}, 0, 16), [&] {
        m.Lathe({0, 0, 0}, {{0.75f, 0}, {1.15f, 0.7f}, {1.3f, 2.6f}, {1.25f, 4.6f}, {1.0f, 5.8f}}, hull, {.sides = 48});
        m.Lathe({0, 0, 5.75f},
                {{1.02f, 0}, {0.95f, 0.35f}, {0.82f, 0.75f}, {0.62f, 1.15f}, {0.38f, 1.55f}, {0.04f, 1.95f}}, red,
                {.sides = 48});
        m.Lathe({0, 0, 5.5f}, {{1.1f, 0}, {1.08f, 0.3f}}, yellow, {.sides = 48});
        m.Within(Moved({0, -1.2f, 4.3f}), [&] {
            Shape(m, Circle(0.55f, 32), Metal(0xE8ECEF));
            Shape(m, Circle(0.36f, 32), {0x58B9DC}, 0.1f, 0.16f);
        });
        for (const float turn : {45.0f, 135.0f, 225.0f, 315.0f})
            m.Within(Turned(turn, {}),
                     [&] { m.Profile({{0.9f, 0.2f}, {2.2f, -0.5f}, {2.1f, 0.9f}, {1.2f, 2.3f}}, -0.12f, 0.24f, red); });
    });
}

void FlyingJacket(Body& m, const SdfShape& torso) {
    const auto isInFront = [](Vec3 p) { return p.y > 0 ? 9.0f : std::fabs(p.x) - 0.34f; };
    const auto isOpenInFront = [](Vec3 p) { return p.y > 0 ? -9.0f : 0.3f - std::fabs(p.x); };
    torso.AddTo(m, jacket);
    torso.Thicker(0.1f).KeepBelow(1.6f).AddTo(m, denim);
    torso.Thicker(0.05f).Intersect(isInFront).AddTo(m, {0xF3DCC0});
    torso.Thicker(0.13f).KeepAbove(1.5f).Intersect(isOpenInFront).AddTo(m, jacket);
    for (const float side : sides) m.Box({side * 1.2f - 0.4f, -1.95f, 2.0f, 0.8f, 0.35f, 0.7f}, {0x327358}, 0.12f);
    // A scarf in the wind.
    SdfShape(0.2f).Ellipsoid({0, -0.1f, 4.7f}, {1.95f, 1.75f, 0.55f}).AddTo(m, red);
    SdfShape(0.1f).Curve({{{-1.2f, -1.2f, 4.6f}, 0.35f}, {{-2.0f, -1.0f, 4.2f}, 0.34f}}).AddTo(m, red);
}

void SpaceSuit(Body& m, const SdfShape& torso) {
    torso.AddTo(m, suit);
    torso.Thicker(0.1f).KeepBetween(1.58f, 1.92f).AddTo(m, orange);
    m.Box({-0.85f, -2.2f, 2.35f, 1.7f, 0.4f, 1.1f}, steel, 0.12f);
    m.Ball({-0.5f, -2.2f, 3.1f}, 0.16f, Lamp(0xFF5A4A));
    m.Ball({0.0f, -2.2f, 3.1f}, 0.16f, Lamp(0xFFD84A));
    m.Ball({0.5f, -2.2f, 3.1f}, 0.16f, Lamp(0x5ADB8A));
    m.Box({-0.55f, -2.26f, 2.55f, 1.1f, 0.2f, 0.26f}, blue, 0.05f);
}

void FlyingCap(Body& m) {
    SdfShape(0.1f)
        .Ellipsoid({0, 0.2f, 2.25f}, {2.6f, 2.2f, 2.05f})
        .Intersect([](Vec3 p) { return std::min(3.0f - p.z, 0.55f - p.y); })
        .AddTo(m, leather);
    for (const float side : sides) {
        SdfShape(0.1f, 0.08f).Ellipsoid({side * 2.0f, 0.1f, 3.7f}, {0.78f, 0.45f, 0.78f}).AddTo(m, fur);
        SdfShape(0.1f, 0.07f).Ellipsoid({side * 2.0f, -0.25f, 3.68f}, {0.46f, 0.25f, 0.46f}).AddTo(m, pale);
    }
    Goggles(m, {0, -1.72f, 3.4f}, 0.82f, 0.74f, {0x59616F}, {0xF2B23A});
}

void Helmet(Body& m) {
    const auto isAroundFace = [](Vec3 p) {
        return p.y > 0.2f ? -8.0f : 1 - std::hypot(p.x / 2.35f, (p.z - 1.95f) / 1.95f);
    };
    SdfShape(0.1f, 0.065f)
        .Ellipsoid({0, 0.2f, 2.15f}, {3.05f, 2.75f, 2.75f})
        .Intersect(isAroundFace)
        .Subtract(SdfShape(0).Ellipsoid({0, 0.1f, 2.15f}, {2.75f, 2.5f, 2.45f}))
        .AddTo(m, suit);
    m.Box({-0.4f, -1.9f, 4.35f, 0.8f, 0.5f, 0.4f}, red, 0.1f);
    for (const float side : sides)
        SdfShape(0, 0.08f).Ellipsoid({side * 3.0f, 0.1f, 2.0f}, {0.35f, 0.75f, 0.75f}).AddTo(m, orange);
    m.Beam({2.3f, 0.6f, 4.0f}, {2.7f, 0.7f, 5.7f}, 0.07f, steel, 8);
    m.Ball({2.7f, 0.7f, 5.75f}, 0.24f, red);
}

void Face(Body& m) {
    const Skull skull{{0, 0, 2.0f}, {2.45f, 2.1f, 1.95f}};
    SdfShape(0.5f)
        .Ellipsoid(skull.middle, skull.halfSize)
        .Ellipsoid({-1.1f, -0.5f, 1.3f}, {1.3f, 1.2f, 1.0f})
        .Ellipsoid({1.1f, -0.5f, 1.3f}, {1.3f, 1.2f, 1.0f})
        .AddTo(m, fur);
    SdfShape(0.2f, 0.08f).Ellipsoid({0, -1.75f, 1.25f}, {1.05f, 0.85f, 0.8f}).AddTo(m, pale);
    SdfShape(0, 0.06f).Ellipsoid({0, -2.5f, 1.65f}, {0.46f, 0.3f, 0.32f}).AddTo(m, {0x2B2026});
    Smile(m, {0, -2.56f, 1.15f}, 0.45f);
    Eyes(m, skull, {.apart = 25, .up = 8, .size = 0.38f});
    Cheeks(m, skull.Wider({0.15f, 0.25f, 0}), {0xC9694E}, 50, -13);
}

void Tolvaro(Body& m, int clothes) {
    const bool isCosmonaut = clothes == 2;
    const Proportions proportions{
        .torso = {2.35f, 1.9f, 2.2f}, .torsoHeight = 2.8f, .legs = 0.82f, .foot = {0.95f, 1.15f, 0.5f}, .apart = 1.2f};
    Rocket(m, isCosmonaut ? blue : suit);
    Legs(m, proportions, isCosmonaut ? suit : denim, isCosmonaut ? orange : Paint{0x3F2C24});
    (isCosmonaut ? SpaceSuit : FlyingJacket)(m, Torso(proportions));
    const Sleeve sleeve{isCosmonaut ? suit : jacket, isCosmonaut ? orange : fur, 0.62f};
    Arm(m, {-1.95f, -0.1f, 4.0f}, {-3.0f, -0.5f, 4.3f}, {-3.1f, -1.2f, 5.8f}, sleeve);  // he waves
    Arm(m, {1.95f, -0.1f, 4.0f}, {2.8f, -0.5f, 3.0f}, {2.1f, -1.6f, 2.5f}, sleeve);
    Head(m, neck, 13, -4, [&] {
        Face(m);
        (isCosmonaut ? Helmet : FlyingCap)(m);
    });
}

}  // namespace

const Figure figure{Tolvaro, neck, {9.0f, 7.0f, 0xD2EBC2}};
