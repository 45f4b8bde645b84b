// Ysolde, the reindeer who plans larger towns; at midwinter she lights them.

#include "tools/art/characters/Figure.h"

namespace {

constexpr Paint fur{0xB98257}, pale{0xF3DCC0}, horn{0xE8C99A}, hoof{0x46342F}, blue{0x2F7FC0}, crimson{0xC93240};
constexpr Vec3 neck{0, -0.1f, 4.85f};

void Coat(Body& m, const SdfShape& torso, Paint cloth, Paint hem, Paint collar) {
    torso.AddTo(m, cloth);
    m.Lathe({0, 0, 1.2f}, {{2.0f, 0}, {1.95f, 0.15f}, {1.6f, 1.5f}, {1.45f, 2.0f}}, cloth, {.sides = 48});
    m.Lathe({0, 0, 1.12f}, {{2.06f, 0}, {2.02f, 0.38f}}, hem, {.sides = 48});
    for (const float z : {2.5f, 3.2f, 3.9f}) m.Ball({0, -1.58f + 0.1f * (z - 2.5f), z}, 0.15f, gold);
    SdfShape(0.2f).Ellipsoid({0, 0, 5.05f}, {1.25f, 1.2f, 0.55f}).AddTo(m, collar);
}

void Plans(Body& m) {
    m.Beam({-3.5f, -1.75f, 3.2f}, {-1.3f, -1.85f, 5.3f}, 0.42f, white, 24);
    m.Beam({-3.53f, -1.75f, 3.17f}, {-3.45f, -1.75f, 3.25f}, 0.28f, {0x9CC7E8}, 24);
    m.Beam({-2.6f, -1.79f, 4.05f}, {-2.3f, -1.81f, 4.35f}, 0.46f, red, 24);
}

void HandLantern(Body& m) {
    const Vec3 at{-2.45f, -1.7f, 1.7f};
    const LatheOptions six{.sides = 6, .faceted = true};
    m.Beam({-2.4f, -1.6f, 4.0f}, at + Vec3{0, 0, 1.9f}, 0.05f, hoof, 8);
    m.Lathe(at, {{0.75f, 0}, {0.7f, 0.2f}}, hoof, six);
    m.AddPart(GLOW, [&] { m.Lathe(at + Vec3{0, 0, 0.2f}, {{0.55f, 0}, {0.6f, 1.0f}}, Lamp(0xFFE08A), six); });
    m.Lathe(at + Vec3{0, 0, 1.2f}, {{0.8f, 0}, {0.2f, 0.55f}, {0.1f, 0.7f}}, hoof, six);
}

void Antler(Body& m, float side) {
    SdfShape(0.25f, 0.1f)
        .Curve({{{side * 0.85f, 0.2f, 3.5f}, 0.3f},
                {{side * 1.3f, 0.3f, 4.5f}, 0.3f},
                {{side * 2.5f, 0.35f, 5.4f}, 0.3f},
                {{side * 3.3f, 0.3f, 6.6f}, 0.27f},
                {{side * 3.2f, 0.3f, 8.0f}, 0.15f}})
        .Capsule({side * 1.35f, 0.3f, 4.6f}, {side * 1.15f, 0.1f, 6.2f}, 0.26f, 0.15f)
        .Capsule({side * 2.4f, 0.3f, 5.35f}, {side * 2.15f, 0.2f, 7.1f}, 0.26f, 0.15f)
        .Capsule({side * 3.05f, 0.3f, 6.1f}, {side * 4.3f, 0.2f, 6.9f}, 0.25f, 0.14f)
        .Capsule({side * 2.0f, 0.3f, 5.1f}, {side * 3.4f, 0.1f, 4.9f}, 0.24f, 0.13f)
        .AddTo(m, horn);
}

// One on each tip of an antler.
void Lights(Body& m, float side) {
    constexpr unsigned colours[] = {0xFFD84A, 0xFF5A4A, 0x5AC8FF, 0x7BE36A, 0xFF8AD0};
    const Vec3 tips[] = {
        {1.15f, 0.0f, 6.2f}, {2.15f, 0.1f, 7.1f}, {3.2f, 0.2f, 8.0f}, {4.3f, 0.1f, 6.9f}, {3.4f, 0.0f, 4.9f}};
    const int first = side > 0 ? 2 : 0;
    for (int i = 0; i < 5; i++) {
        const Vec3 at = tips[i] * Vec3{side, 1, 1};
        m.AddPart(GLOW, [&] { m.Ball(at + Vec3{0, -0.1f, -0.05f}, 0.33f, Lamp(colours[(i + first) % 5])); });
        Shine(m, at + Vec3{-0.1f, -0.38f, 0.08f}, 0.08f);
    }
}

void Holly(Body& m) {
    for (int i = -1; i <= 1; i++)
        SdfShape(0.1f, 0.07f)
            .Ellipsoid({i * 0.55f, -0.75f, i ? 3.75f : 3.9f}, {0.5f, 0.3f, 0.2f}, i * -35.0f)
            .AddTo(m, {0x2E8B57});
    for (int i = -1; i <= 1; i++) m.Ball({i * 0.3f, -1.05f, i ? 3.85f : 4.05f}, 0.19f, {0xE8372E});
}

void PencilBehindHerEar(Body& m) {
    const Vec3 point{1.95f, -0.9f, 2.4f}, end{1.35f, -1.1f, 4.1f};
    m.Beam(point, end, 0.13f, yellow, 6);
    m.Beam(point, {2.05f, -0.87f, 2.12f}, 0.13f, pale, 6, 0.02f);
    m.Beam(end, {1.28f, -1.12f, 4.3f}, 0.14f, {0xF28AA0}, 8);
}

void Face(Body& m, Paint nose) {
    const Skull skull{{0, 0, 1.95f}, {2.05f, 1.85f, 1.85f}};
    SdfShape(0.6f)
        .Ellipsoid(skull.middle, skull.halfSize)
        .Ellipsoid({0, -1.5f, 1.15f}, {1.1f, 1.1f, 0.85f})
        .AddTo(m, fur);
    SdfShape(0.3f, 0.08f).Ellipsoid({0, -2.05f, 1.0f}, {0.98f, 0.72f, 0.72f}).AddTo(m, pale);
    SdfShape(0, 0.06f).Ellipsoid({0, -2.62f, 1.42f}, {0.48f, 0.34f, 0.35f}).AddTo(m, nose);
    Shine(m, {-0.16f, -2.9f, 1.58f}, 0.1f);
    Smile(m, {0, -2.72f, 0.92f}, 0.4f);
    Eyes(m, skull, {.apart = 30, .up = 12, .size = 0.42f, .hasLashes = true});
    Cheeks(m, skull, {0xEE8F73}, 50, -10);
    for (const float side : sides) {
        SdfShape(0.2f, 0.08f)
            .Capsule({side * 1.7f, 0.1f, 2.9f}, {side * 3.0f, 0.0f, 3.0f}, 0.42f, 0.3f)
            .Capsule({side * 3.0f, 0, 3.0f}, {side * 3.4f, 0, 2.9f}, 0.28f, 0.08f)
            .AddTo(m, fur);
        SdfShape(0.2f, 0.07f)
            .Capsule({side * 1.9f, -0.3f, 2.88f}, {side * 2.95f, -0.25f, 2.95f}, 0.22f, 0.15f)
            .AddTo(m, pale);
        Antler(m, side);
    }
}

void Ysolde(Body& m, int clothes) {
    const bool isMidwinter = clothes == 2;
    const Proportions proportions{
        .torso = {1.6f, 1.4f, 2.1f}, .torsoHeight = 3.1f, .legs = 0.5f, .foot = {0.55f, 0.7f, 0.5f}, .apart = 0.75f};
    const Paint cloth = isMidwinter ? crimson : blue;
    Legs(m, proportions, fur, hoof);
    Coat(m, Torso(proportions), cloth, isMidwinter ? white : yellow, isMidwinter ? white : pale);
    const Sleeve sleeve{cloth, hoof, 0.42f};
    Arm(m, {-1.25f, -0.1f, 4.3f}, {-2.1f, -0.6f, 3.6f}, {-2.3f, -1.5f, 4.1f}, sleeve);
    Arm(m, {1.25f, -0.1f, 4.3f}, {2.0f, -0.4f, 3.3f}, {1.45f, -1.35f, 2.9f}, sleeve);
    (isMidwinter ? HandLantern : Plans)(m);
    Head(m, neck, 14, -4, [&] {
        Face(m, isMidwinter ? Paint{0xE8372E} : Paint{0x4A2F2C});
        if (isMidwinter)
            for (const float side : sides) Lights(m, side);
        (isMidwinter ? Holly : PencilBehindHerEar)(m);
    });
}

}  // namespace

const Figure figure{Ysolde, neck, {9.8f, 8.9f, 0xCBE4F8}};
