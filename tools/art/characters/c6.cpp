// Baszel the owl: with three flasks and a scholar's cap, or with a samovar and a fur hat.

#include "tools/art/characters/Figure.h"
#include "tools/art/kit/Outlines.h"

namespace {

constexpr Paint plume{0x4F8FA0}, wing{0x35687A}, pale{0xF7EAD2}, beak{0xF5A02A}, iron{0x3F2C24}, wool{0xEADBC6};
constexpr Vec3 neck{0, -0.05f, 3.85f};

void Feet(Body& m) {
    for (const float side : sides)
        for (int toe = -1; toe <= 1; toe++)
            SdfShape(0, 0.08f)
                .Capsule({side * 0.9f, -0.9f, 0.35f}, {side * 0.9f + toe * 0.42f, -1.8f, 0.22f}, 0.26f, 0.2f)
                .AddTo(m, beak);
}

void Feathers(Body& m, const SdfShape& body) {
    body.Thicker(0.06f).Intersect(FrontOval({0, 2.6f}, {1.7f, 2.1f})).AddTo(m, pale);
    for (int row = 0; row < 3; row++) {
        const int last = 2 - row % 2;
        for (int i = 0; i <= last; i++) {
            const float x = (i - last / 2.0f) * 0.85f, z = 3.6f - row * 0.75f;
            SdfShape(0, 0.05f)
                .Curve({{{x - 0.24f, -2.14f, z + 0.1f}, 0.06f},
                        {{x, -2.24f, z - 0.14f}, 0.08f},
                        {{x + 0.24f, -2.14f, z + 0.1f}, 0.06f}})
                .AddTo(m, {0xD9B98C});
        }
    }
}

void Apron(Body& m, const SdfShape& body) {
    const SdfShape::Field whole = FrontOval({0, 2.6f}, {1.7f, 2.1f}), inner = FrontOval({0, 2.6f}, {1.46f, 1.81f});
    body.Thicker(0.06f).Intersect(whole).AddTo(m, white);
    body.Thicker(0.11f).Intersect([=](Vec3 p) { return std::max(whole(p), -inner(p)); }).AddTo(m, red);
    Flower(m, {-0.72f, -2.02f, 2.35f}, 0.17f, red);
    Flower(m, {0, -2.14f, 2.8f}, 0.17f, red);
    Flower(m, {0.72f, -2.02f, 2.35f}, 0.17f, red);
}

void Flask(Body& m, Vec3 at, float size, Paint drink) {
    m.Within({at, {size, 0, 0}, {0, size, 0}, {0, 0, size}}, [&] {
        SdfShape(0.2f, 0.07f)
            .Ball({0, 0, 0.85f}, 1.0f)
            .Capsule({0, 0, 1.2f}, {0, 0, 1.6f}, 0.5f, 0.36f)
            .KeepAbove(0)
            .AddTo(m, drink);
        m.Lathe({0, 0, 1.5f}, {{0.42f, 0}, {0.34f, 0.25f}, {0.33f, 0.85f}, {0.5f, 0.95f}, {0.48f, 1.08f}}, {0xDFF1F5},
                {.sides = 32});
        m.Cylinder({0, 0, 2.5f}, 0.3f, 0.35f, {0xB97A45}, {.sides = 24});
        Shine(m, {-0.45f, -0.75f, 0.9f}, 0.16f);
    });
}

void ThreeFlasks(Body& m) {
    Flask(m, {-3.55f, -1.55f, 5.0f}, 0.95f, {0x3CCB6C});
    Flask(m, {2.1f, -1.55f, 0.0f}, 0.62f, {0xE84A5F});
    Flask(m, {3.35f, -1.1f, 0.0f}, 0.62f, {0x3F9CE8});
}

void Samovar(Body& m) {
    const Vec3 at{-3.6f, -1.6f, 4.9f};
    m.Lathe(at,
            {{0.75f, 0},
             {0.7f, 0.15f},
             {0.4f, 0.35f},
             {0.85f, 0.75f},
             {1.08f, 1.5f},
             {0.95f, 2.15f},
             {0.55f, 2.4f},
             {0.6f, 2.6f},
             {0.25f, 2.75f}},
            gold, {.sides = 48});
    m.Ball(at + Vec3{0, 0, 2.9f}, 0.2f, iron);
    for (const float side : sides)
        SdfShape(0, 0.06f)
            .Curve({{at + Vec3{side * 0.95f, 0, 1.9f}, 0.1f},
                    {at + Vec3{side * 1.4f, 0, 1.7f}, 0.1f},
                    {at + Vec3{side * 1.05f, 0, 1.15f}, 0.1f}})
            .AddTo(m, iron);
    m.Beam(at + Vec3{0, -1.0f, 1.0f}, at + Vec3{0, -1.55f, 0.95f}, 0.13f, gold, 12);
    m.Beam(at + Vec3{0, -1.5f, 1.2f}, at + Vec3{0, -1.5f, 0.65f}, 0.1f, gold, 12);
}

// One wing is raised, the other one hangs down.
void Wings(Body& m) {
    SdfShape()
        .Capsule({-2.1f, 0, 4.4f}, {-3.2f, -0.7f, 4.1f}, 0.75f, 0.62f)
        .Capsule({-3.2f, -0.7f, 4.1f}, {-3.5f, -1.2f, 4.8f}, 0.6f, 0.4f)
        .AddTo(m, wing);
    SdfShape().Ellipsoid({2.5f, 0, 3.2f}, {0.62f, 1.25f, 1.95f}, -14).AddTo(m, wing);
}

void ScholarsCap(Body& m) {
    for (const float side : sides)
        SdfShape(0.2f, 0.09f)
            .Curve({{{side * 1.1f, -0.9f, 3.4f}, 0.55f},
                    {{side * 1.9f, -0.7f, 4.2f}, 0.42f},
                    {{side * 2.55f, -0.5f, 5.1f}, 0.06f}})
            .AddTo(m, wing);
    m.Within(Tilted({0, 0.1f, 4.0f}, 0, -5), [&] {
        m.Lathe({0, 0, -0.25f}, {{1.35f, 0}, {1.3f, 0.8f}}, {0x6E2339}, {.sides = 40});
        m.Within(Turned(38, {}), [&] { m.Box({-1.75f, -1.75f, 0.5f, 3.5f, 3.5f, 0.22f}, {0x94324E}, 0.08f); });
        m.Ball({0, 0, 0.8f}, 0.18f, yellow);
        SdfShape(0, 0.07f)
            .Curve({{{0, 0, 0.78f}, 0.07f},
                    {{-1.5f, -0.9f, 0.78f}, 0.07f},
                    {{-2.0f, -1.3f, 0.3f}, 0.08f},
                    {{-2.0f, -1.3f, -0.4f}, 0.16f}})
            .AddTo(m, yellow);
    });
}

void FurHat(Body& m) {
    SdfShape(0.2f).Ellipsoid({0, 0.2f, 3.9f}, {2.35f, 2.0f, 1.55f}).KeepAbove(3.5f).AddTo(m, {0x8A5A3A});
    SdfShape brim(0.35f, 0.1f);
    for (int i = -4; i <= 4; i++) brim.Ball({i * 0.5f, -1.9f + 0.045f * i * i, 4.05f + (i % 2 ? 0.1f : 0)}, 0.62f);
    brim.AddTo(m, wool);
    for (const float side : sides) {
        SdfShape flap(0.35f, 0.1f);
        for (int i = 0; i < 5; i++) flap.Ball({side * (2.35f + (i % 2) * 0.1f), -0.5f, 3.6f - i * 0.5f}, 0.6f);
        flap.AddTo(m, wool);
    }
    m.Within(Moved({0, -2.52f, 4.15f}), [&] { Shape(m, StarShape(5, 0.42f, 0.2f), red, 0, 0.15f); });
}

void OwlsEye(Body& m, float side) {
    m.AddPart(CLOSED_EYES, [&] {
        SdfShape(0.05f, 0.05f)
            .Curve({{{-0.5f, -0.05f, 0.05f}, 0.08f}, {{0, -0.15f, -0.22f}, 0.1f}, {{0.5f, -0.05f, 0.05f}, 0.08f}})
            .AddTo(m, ink);
    });
    m.AddPart(OPEN_EYES, [&] {
        SdfShape(0, 0.06f).Ellipsoid({0, 0, 0}, {0.68f, 0.24f, 0.7f}).AddTo(m, {0xF9A825});
        SdfShape(0, 0.05f).Ellipsoid({side * -0.06f, -0.14f, 0}, {0.45f, 0.2f, 0.48f}).AddTo(m, ink);
        Shine(m, {-0.16f, -0.34f, 0.2f}, 0.14f);
    });
    constexpr int STEPS = 16;
    std::vector<SdfShape::Knot> ring;
    for (int i = 0; i <= STEPS; i++)
        ring.push_back({{std::cos(i * tau / STEPS) * 0.92f, -0.22f, std::sin(i * tau / STEPS) * 0.92f}, 0.085f});
    SdfShape(0, 0.05f).Curve(ring, 3).AddTo(m, gold);
}

void Face(Body& m) {
    for (const float side : sides) {
        SdfShape(0.2f, 0.08f).Ellipsoid({side * 0.98f, -1.72f, 2.2f}, {1.18f, 0.5f, 1.2f}).AddTo(m, pale);
        const Frame socket{{side * 1.0f, -2.16f, 2.25f}, {0.98f, side * 0.2f, 0}, {side * -0.2f, 0.98f, 0}};
        m.Within(socket, [&] { OwlsEye(m, side); });
    }
    SdfShape(0, 0.06f).Curve({{{-0.15f, -2.42f, 2.35f}, 0.08f}, {{0.15f, -2.42f, 2.35f}, 0.08f}}).AddTo(m, gold);
    SdfShape(0.1f, 0.06f).Capsule({0, -2.2f, 1.85f}, {0, -2.62f, 1.35f}, 0.36f, 0.1f).AddTo(m, beak);
}

void Baszel(Body& m, int clothes) {
    const bool isTeatime = clothes == 2;
    const SdfShape body =
        SdfShape(0.6f, 0.08f).Ellipsoid({0, 0, 3.3f}, {2.5f, 2.1f, 2.9f}).Ellipsoid({0, 0, 5.9f}, {2.55f, 2.1f, 2.15f});
    body.AddTo(m, plume);
    Feet(m);
    (isTeatime ? Apron : Feathers)(m, body);
    Wings(m);
    (isTeatime ? Samovar : ThreeFlasks)(m);
    Head(m, neck, 10, 4, [&] {
        Face(m);
        (isTeatime ? FurHat : ScholarsCap)(m);
    });
}

}  // namespace

const Figure figure{Baszel, neck, {8.6f, 6.3f, 0xF9E3B8}};
