// Lunard, the bat who lets two towns change places; on holiday he goes out by daylight.

#include <algorithm>

#include "tools/art/characters/Figure.h"
#include "tools/art/kit/Outlines.h"

namespace {

constexpr Paint fur{0x4C52A0}, pale{0xD5CBF2}, skin{0x8E4B86}, bone{0x3A3D73}, night{0x2B2D55};
constexpr Paint shirt{0xFFC83D}, shorts{0x2FA79B}, straw{0xF2D08A}, pink{0xF0506E};
constexpr Vec3 neck{0, -0.1f, 3.85f};

void Wing(Body& m, float side) {
    Model::Outline sail{{1.0f, 2.0f}, {1.9f, 2.35f}, {2.6f, 1.55f}, {3.4f, 2.6f}, {4.4f, 2.1f}, {4.9f, 3.5f},
                        {6.1f, 3.5f}, {5.5f, 5.0f},  {4.9f, 6.6f},  {3.2f, 5.2f}, {1.2f, 4.2f}};
    for (Vec2& corner : sail) corner.x *= side;
    // Negating x turns the counter-clockwise outline clockwise, so the left wing reverses its
    // corners to keep the same winding as the right one.
    if (side < 0) std::reverse(sail.begin(), sail.end());
    m.Profile(sail, 0.75f, 0.16f, skin);
    // The wrist is the highest corner of the sail, (4.9, 6.6), and the three finger bones below
    // end on other corners of it, so a change to the outline has to be repeated in both places.
    const Vec3 wrist{side * 4.9f, 0.7f, 6.6f};
    SdfShape(0.1f, 0.09f)
        .Curve({{{side * 1.1f, 0.5f, 3.9f}, 0.36f}, {{side * 3.1f, 0.65f, 5.1f}, 0.28f}, {wrist, 0.24f}})
        .AddTo(m, bone);
    for (const Vec2 end : {Vec2{6.1f, 3.5f}, Vec2{4.4f, 2.1f}, Vec2{2.6f, 1.55f}})
        m.Beam(wrist, {side * end.x, 0.68f, end.y}, 0.15f, bone, 10, 0.07f);
    m.Beam(wrist, wrist + Vec3{side * 0.1f, -0.1f, 0.7f}, 0.17f, {0xE9E4EE}, 8, 0.03f);
}

// The pale patch is the torso grown by 0.05 and cut to an oval, so it follows the curve of the
// belly and lies just outside the fur.
void BareBelly(Body& m, const SdfShape& torso) {
    torso.AddTo(m, fur);
    torso.Thicker(0.05f).Intersect(FrontOval({0, 2.3f}, {1.05f, 1.3f})).AddTo(m, pale);
}

// The clothes are thicker copies of the torso. The shorts grow by 0.14 and the shirt by 0.08, so
// the shorts cover the shirt below a height of 1.65.
void HolidayShirt(Body& m, const SdfShape& torso) {
    torso.Thicker(0.08f).AddTo(m, shirt);
    torso.Thicker(0.14f).KeepBelow(1.65f).AddTo(m, shorts);
    for (const Vec2 at : {Vec2{-0.85f, 2.35f}, Vec2{0.75f, 2.75f}, Vec2{-0.45f, 3.35f}, Vec2{0.3f, 1.95f}}) {
        // Solves an ellipsoid for its front, which is at negative y. For the flower at (-0.85,
        // 2.35), up is -0.1 and round is about 0.75, which gives y = -1.33. The max keeps the
        // square root valid for a spot outside the ellipsoid.
        const float up = at.y - 2.45f, round = 1 - at.x * at.x / 2.9f - up * up / 4.6f;
        Flower(m, {at.x, -1.47f * std::sqrt(std::max(0.0f, round)) - 0.06f, at.y}, 0.17f, pink);
    }
}

void IceCream(Model& m) {
    // Has to match the end of the arm on the negative side in Lunard.
    const Vec3 hand{-2.45f, -1.7f, 3.1f};
    m.Cone(hand + Vec3{0, 0, 1.75f}, 0.62f, -1.9f, {0xE0A45C}, {.sides = 28});
    SdfShape(0.15f, 0.08f)
        .Ball(hand + Vec3{-0.3f, 0, 2.15f}, 0.62f)
        .Ball(hand + Vec3{0.35f, 0, 2.2f}, 0.6f)
        .AddTo(m, {0xFFF3E0});
    SdfShape(0, 0.08f).Ball(hand + Vec3{0.05f, 0, 3.0f}, 0.62f).AddTo(m, pink);
    m.Ball(hand + Vec3{0.1f, -0.1f, 3.65f}, 0.2f, red);
}

// A floating miniature town.
void Town(Body& m, Vec3 at, Paint land, Paint wall, Paint roof) {
    m.Within(Turned(45, {}).Within({at}), [&] {
        m.Box({-0.95f, -0.95f, 0, 1.9f, 1.9f, 0.3f}, land, 0.08f);
        m.Box({-0.9f, -0.9f, -0.28f, 1.8f, 1.8f, 0.3f}, {0x9A6A43}, 0.08f);
        m.GableRoof(m.Box({-0.55f, -0.45f, 0.3f, 1.1f, 0.95f, 0.75f}, wall), 0.62f, roof, wall, Axis::X, 0.16f);
    });
}

void StrawHatAndSunglasses(Body& m) {
    for (const float side : sides) {
        // Turns the lens by about 21 degrees around the vertical, so that its outer edge lies
        // further back and follows the head.
        const Frame lens{{side * 0.92f, -2.02f, 2.12f}, {0.93f, side * 0.36f, 0}, {side * -0.36f, 0.93f, 0}};
        m.Within(lens, [&] {
            Shape(m, Circle(0.82f, 36), pink);
            Shape(m, Circle(0.64f, 36), {0x232743}, 0.12f, 0.14f);
            m.Beam({-0.4f, -0.29f, 0.1f}, {-0.05f, -0.29f, 0.42f}, 0.07f, Lamp(0xC9D4EA), 8);
        });
    }
    m.Beam({-0.3f, -2.25f, 2.2f}, {0.3f, -2.25f, 2.2f}, 0.09f, pink, 8);
    // The cut at 3.35 is hidden inside the brim, which is drawn next around a height of 3.45.
    SdfShape(0.1f).Ellipsoid({0, 0.1f, 3.6f}, {1.6f, 1.45f, 1.1f}).KeepAbove(3.35f).AddTo(m, straw);
    SdfShape(0.1f, 0.055f).Ellipsoid({0, 0.0f, 3.45f}, {3.2f, 2.7f, 0.2f}).AddTo(m, straw);
    m.Lathe({0, 0.1f, 3.45f}, {{1.66f, 0}, {1.6f, 0.42f}}, pink, {.sides = 40});
}

void Crescent(Body& m) {
    constexpr int STEPS = 20;
    Model::Outline moon;
    const auto add = [&](float middle, float radius, float turn) {
        moon.push_back({middle + std::cos(turn * tau) * radius, std::sin(turn * tau) * radius});
    };
    for (int i = 0; i <= STEPS; i++) add(0, 0.72f, 0.14f + i * 0.036f);
    // The inner arc runs backwards to close the outline. It leaves out its ends, i = 0 and i =
    // STEPS, because they nearly coincide with the tips of the outer arc: (0.463, 0.540) against
    // (0.459, 0.555).
    for (int i = STEPS - 1; i > 0; i--) add(0.36f, 0.55f, 0.22f + i * 0.028f);
    const Frame brow{{0.05f, -1.5f, 3.45f}, {0.96f, 0, 0.28f}, {0, 0.8f, -0.6f}, {-0.2f, 0.58f, 0.78f}};
    m.Within(brow, [&] { Shape(m, moon, {0xFFD24A}, 0, 0.24f); });
}

void Face(Body& m, bool hasSunglasses) {
    const Skull skull{{0, 0, 1.9f}, {2.25f, 1.9f, 1.8f}};
    SdfShape(0.5f)
        .Ellipsoid(skull.middle, skull.halfSize)
        .Ellipsoid({-1.0f, -0.6f, 1.3f}, {1.1f, 1.0f, 0.85f})
        .Ellipsoid({1.0f, -0.6f, 1.3f}, {1.1f, 1.0f, 0.85f})
        .AddTo(m, fur);
    SdfShape(0.4f, 0.08f)
        .Ellipsoid({-0.75f, -1.2f, 1.7f}, {0.95f, 0.78f, 1.05f})
        .Ellipsoid({0.75f, -1.2f, 1.7f}, {0.95f, 0.78f, 1.05f})
        .Ellipsoid({0, -1.3f, 1.1f}, {1.0f, 0.75f, 0.6f})
        .AddTo(m, pale);
    for (const float side : sides) {
        SdfShape(0.2f, 0.09f).Ellipsoid({side * 1.95f, 0.1f, 4.2f}, {1.05f, 0.4f, 1.75f}, side * 24).AddTo(m, fur);
        // The front of the inner ear is at y = -0.47 and that of the fur at -0.3, so the skin
        // shows from the front only. Both need the same tilt.
        SdfShape(0.2f, 0.08f).Ellipsoid({side * 1.93f, -0.22f, 4.1f}, {0.68f, 0.25f, 1.3f}, side * 24).AddTo(m, skin);
        m.Cone({side * 0.42f, -2.06f, 0.98f}, 0.1f, -0.32f, white, {.sides = 12});
    }
    SdfShape(0, 0.05f).Ellipsoid({0, -2.1f, 1.55f}, {0.32f, 0.2f, 0.22f}).AddTo(m, night);
    Smile(m, {0, -2.12f, 1.15f}, 0.5f, night);
    // The lenses take the place of the eyes and cheeks. Whatever is added after this return
    // appears only on the face without sunglasses.
    if (hasSunglasses) return;
    Eyes(m, skull.Wider({0, 0.12f, 0}), {.apart = 25, .up = 5, .size = 0.46f});
    Cheeks(m, skull.Wider({0.1f, 0.2f, 0}), {0xC77BB5}, 50, -15);
}

void Lunard(Body& m, int clothes) {
    const bool isHoliday = clothes == 2;
    const Proportions proportions{.torso = {1.6f, 1.4f, 1.75f},
                                  .torsoHeight = 2.45f,
                                  .legs = 0.5f,
                                  .foot = {0.62f, 0.85f, 0.38f},
                                  .apart = 0.75f};
    const float spread = isHoliday ? 0.66f : 1;  // wings are partly folded on holiday
    // Only the x axis is shortened, so a wing tip moves from 6.1 to about 4.0 while heights and
    // depths stay as they are.
    m.Within({{}, {spread, 0, 0}}, [&] {
        for (const float side : sides) Wing(m, side);
    });
    Legs(m, proportions, isHoliday ? shorts : fur, isHoliday ? Paint{0xE8C27A} : night);
    (isHoliday ? HolidayShirt : BareBelly)(m, Torso(proportions));
    const Sleeve sleeve{isHoliday ? shirt : fur, fur, 0.36f};
    for (const float side : sides)
        Arm(m, {side * 1.15f, -0.3f, 3.3f}, {side * 1.9f, -1.0f, 2.8f}, {side * 2.45f, -1.7f, 3.1f}, sleeve);
    if (isHoliday)
        IceCream(m);
    else
        Town(m, {-2.75f, -1.9f, 3.95f}, {0x7CC24F}, {0xFFF6E6}, red);
    // This town is there in both outfits; on holiday the ice cream replaces the other one.
    Town(m, {2.75f, -1.9f, 3.95f}, {0xF4F7FA}, {0xC98A4B}, {0x2F8F6B});
    // The face, the hat and the crescent use coordinates that start at the neck, not at the feet.
    Head(m, neck, 14, 0, [&] {
        Face(m, isHoliday);
        (isHoliday ? StrawHatAndSunglasses : Crescent)(m);
    });
}

}  // namespace

const Figure figure{Lunard, neck, {9.6f, 6.8f, 0xFFD9B0}, -6};
