// Hathren, the beaver who sweeps the streets; in winter he shovels snow.

#include "tools/art/characters/Figure.h"
#include "tools/art/kit/Outlines.h"

namespace {

constexpr Paint fur{0x9C5F35}, pale{0xE3B07A}, tailFur{0x5D3A2A}, wood{0xD9A05B};
constexpr Paint denim{0x3E6FA8}, vest{0xF5822A}, coat{0xC8453A}, wool{0xFBF4EA};
constexpr Vec3 neck{0, -0.1f, 4.25f}, stickFoot{-2.75f, -1.5f, 0.3f}, stickTop{-2.5f, -1.25f, 7.6f};

// A flat paddle that is visible beside his body.
void Tail(Body& m) {
    // Turned by 20 degrees, so the paddle recedes as it reaches out to the side. It lies behind y
    // = 0.45, where Rig counts triangles as the back.
    m.Within({{1.2f, 1.3f, 0.9f}, {0.94f, 0.34f, 0}, {-0.34f, 0.94f, 0}, {0, 0, 1}}, [&] {
        SdfShape().Ellipsoid({1.7f, 0, 0.75f}, {2.0f, 0.42f, 1.15f}, -28).AddTo(m, tailFur);
        for (int i = -2; i <= 2; i++) {
            const float x = 1.7f + 0.6f * i;
            // The stripes run at y = -0.43, just in front of the paddle's half thickness of 0.42.
            m.Beam({x - 0.55f, -0.43f, 0.35f + 0.32f * i}, {x + 0.4f, -0.43f, 1.35f + 0.25f * i}, 0.045f, {0x7A5240},
                   6);
        }
    });
}

void WorkClothes(Body& m, const SdfShape& torso) {
    // Intersect keeps negative values: the whole back, and in front whatever is more than 0.42
    // from the middle. The gap shows the fur.
    const auto isOpenInFront = [](Vec3 p) { return p.y > 0 ? -9.0f : 0.42f - std::fabs(p.x); };
    torso.AddTo(m, fur);
    // Each layer is thicker than the one below, so it hides it: 0.1, 0.17, 0.2. Trousers and vest
    // overlap between 1.9 and 2.3, which leaves no bare seam.
    torso.Thicker(0.1f).KeepBelow(2.3f).AddTo(m, denim);
    torso.Thicker(0.17f).KeepAbove(1.9f).Intersect(isOpenInFront).AddTo(m, vest);
    torso.Thicker(0.2f).KeepBetween(2.58f, 2.92f).Intersect(isOpenInFront).AddTo(m, {0xFFF2A8});
}

void WinterClothes(Body& m, const SdfShape& torso) {
    // No torso is added below the coat. The legs fill its opening: their tops reach 1.3 + 0.68 =
    // 1.98, above the hem.
    torso.Thicker(0.14f).KeepAbove(1.6f).AddTo(m, coat);
    // The wool straddles the coat's cut edge at 1.6 and covers it.
    torso.Thicker(0.2f).KeepBetween(1.55f, 1.95f).AddTo(m, wool);
    for (const float z : {2.5f, 3.3f}) m.Ball({0, -1.72f, z}, 0.17f, yellow);
    SdfShape(0.2f).Ellipsoid({0, -0.1f, 4.35f}, {1.75f, 1.6f, 0.5f}).AddTo(m, yellow);
    SdfShape(0.1f)
        .Curve({{{0.8f, -1.5f, 4.3f}, 0.35f}, {{1.1f, -1.95f, 3.5f}, 0.36f}, {{1.2f, -1.95f, 2.7f}, 0.4f}})
        .AddTo(m, yellow);
}

void Stick(Body& m) {
    // Starts a tenth of the way up, at a height of about 1.03, so that the lower end is hidden in
    // the tool.
    m.Beam(stickFoot + (stickTop - stickFoot) * 0.1f, stickTop, 0.17f, wood, 12);
    m.Ball(stickTop, 0.2f, wood);
}

void Broom(Body& m) {
    m.Within({stickFoot}, [&] {
        m.Lathe({0, 0, 0.9f}, {{0.5f, 0}, {0.42f, 0.4f}, {0.2f, 0.6f}}, coat, {.sides = 24});
        constexpr int TWIGS = 15;
        for (int i = 0; i < TWIGS; i++) {
            // Spreads the twigs from -1 to 1: twig 0 gives -1, twig 7 gives 0 and twig 14 gives 1.
            // `row` cycles through three depths, so the bundle has volume.
            const float side = (i / (TWIGS - 1.0f) - 0.5f) * 2;
            const float row = float(i % 3 - 1);
            m.Beam({side * 0.38f, 0.1f * row, 1.0f}, {side * 1.1f, 0.28f * row, -0.25f}, 0.13f,
                   i % 2 ? Paint{0xE9C260} : Paint{0xD6A845}, 8, 0.15f);
        }
    });
}

void SnowShovel(Body& m) {
    const Paint blade{0x3F9CE8}, rim{0x2F7FC0};
    m.Within({stickFoot}, [&] {
        // The blade leans back by about 37 degrees, so its face points forwards and up. The snow
        // is added outside this frame and stays upright.
        m.Within({{0.1f, -0.25f, 0.75f}, {1, 0, 0}, {0, 0.8f, -0.6f}, {0, 0.6f, 0.8f}}, [&] {
            Shape(m, RoundedRectangle(2.3f, 1.9f, 0.35f), blade);
            m.Box({-1.1f, -0.35f, 0.75f, 2.2f, 0.4f, 0.2f}, rim, 0.05f);
        });
        SdfShape()
            .Ellipsoid({-0.2f, -0.55f, 0.75f}, {0.78f, 0.55f, 0.55f})
            .Ellipsoid({0.45f, -0.6f, 0.65f}, {0.55f, 0.5f, 0.45f})
            .Ellipsoid({0, -0.45f, 1.15f}, {0.45f, 0.4f, 0.4f})
            .AddTo(m, white);
    });
}

void HardHat(Body& m) {
    const Paint shell{0xFFB91F};
    m.Within(Moved({0, 0.2f, 0.22f}), [&] {
        SdfShape(0.1f).Ellipsoid({0, 0.15f, 2.85f}, {2.35f, 2.1f, 1.75f}).KeepAbove(3.0f).AddTo(m, shell);
        // The flat brim lies over the cut edge of the dome and projects 0.45 beyond it at the
        // sides.
        SdfShape(0.1f, 0.06f).Ellipsoid({0, -0.1f, 3.02f}, {2.8f, 2.75f, 0.22f}).AddTo(m, shell);
        // A narrow ridge whose top is at 4.82, above the dome's 4.6.
        SdfShape(0.1f).Ellipsoid({0, 0.15f, 2.9f}, {0.36f, 2.2f, 1.92f}).KeepAbove(3.05f).AddTo(m, {0xFFDD6B});
    });
}

void BobbleHat(Body& m) {
    SdfShape(0.2f).Ellipsoid({0, 0.1f, 2.55f}, {2.5f, 2.15f, 2.1f}).KeepAbove(2.9f).AddTo(m, {0x2F6F9F});
    // The band is wider than the hat and begins below its cut at 2.9, so the edge stays covered.
    SdfShape(0.1f, 0.07f).Ellipsoid({0, 0.1f, 2.7f}, {2.68f, 2.32f, 2.0f}).KeepBetween(2.71f, 3.39f).AddTo(m, wool);
    for (int i = 0; i < 14; i++) {
        // 2.4 radians is close to the golden angle, so successive balls do not line up and the
        // bobble looks evenly fluffy as it rises.
        const float turn = i * 2.4f;
        m.Ball({0.1f + std::cos(turn) * 0.42f, 0.1f + std::sin(turn) * 0.42f, 4.775f + i * 0.05f}, 0.42f, wool);
    }
}

void Face(Body& m) {
    // Relative to the neck, as Head builds everything in its tilted frame. Eyes and cheeks are
    // placed on this egg, so it has to match the head's main ellipsoid.
    const Skull skull{{0, 0, 2.0f}, {2.45f, 2.05f, 1.95f}};
    SdfShape(0.5f)
        .Ellipsoid(skull.middle, skull.halfSize)
        .Ellipsoid({-1.1f, -0.55f, 1.35f}, {1.2f, 1.2f, 1.05f})
        .Ellipsoid({1.1f, -0.55f, 1.35f}, {1.2f, 1.2f, 1.05f})
        .AddTo(m, fur);
    for (const float side : sides) {
        SdfShape(0.1f, 0.08f).Ellipsoid({side * 2.15f, 0.2f, 3.1f}, {0.62f, 0.4f, 0.62f}).AddTo(m, fur);
        SdfShape(0.1f, 0.07f).Ellipsoid({side * 2.15f, -0.08f, 3.1f}, {0.36f, 0.25f, 0.36f}).AddTo(m, pale);
    }
    SdfShape(0.35f, 0.08f)
        .Ellipsoid({-0.5f, -1.95f, 1.2f}, {0.72f, 0.55f, 0.6f})
        .Ellipsoid({0.5f, -1.95f, 1.2f}, {0.72f, 0.55f, 0.6f})
        .AddTo(m, pale);
    SdfShape(0, 0.06f).Ellipsoid({0, -2.42f, 1.68f}, {0.46f, 0.3f, 0.3f}).AddTo(m, {0x33262B});
    // Each tooth spans 0.02 to 0.46 from the middle, leaving a gap of 0.04. The tops, at 0.87,
    // disappear in the muzzle.
    Teeth(m, {0, -2.36f, 0.25f}, {0.44f, 0.24f, 0.62f}, 0.24f);
    Eyes(m, skull, {.apart = 25, .up = 8, .size = 0.42f});
    // The jowls bulge beyond the skull, so the cheeks are placed on a wider egg; otherwise they
    // would sink into the fur.
    Cheeks(m, skull.Wider({0.12f, 0.2f, 0}), {0xE88B6A}, 48, -14);
}

void Hathren(Body& m, int clothes) {
    const bool isWinter = clothes == 2;
    const Proportions proportions{.torso = {1.95f, 1.6f, 1.95f}, .torsoHeight = 2.6f};
    Tail(m);
    Legs(m, proportions, isWinter ? Paint{0x3D5A80} : denim, isWinter ? coat : Paint{0x4B3A34});
    (isWinter ? WinterClothes : WorkClothes)(m, Torso(proportions));
    const Sleeve sleeve{isWinter ? coat : fur, isWinter ? yellow : fur};
    // This is the hand on the stick. It also lies at the side where Rig looks for the hand's
    // weight, x below -1.7.
    Arm(m, {-1.5f, -0.1f, 3.75f}, {-2.4f, -0.6f, 3.0f}, {-2.55f, -1.3f, 3.5f}, sleeve);
    Arm(m, {1.5f, -0.1f, 3.75f}, {2.25f, -0.4f, 2.9f}, {1.75f, -1.2f, 2.35f}, sleeve);
    Stick(m);
    (isWinter ? SnowShovel : Broom)(m);
    Head(m, neck, 14, -4, [&] {
        Face(m);
        (isWinter ? BobbleHat : HardHat)(m);
    });
}

}  // namespace

// The same `neck` serves as Head's origin and as the pivot for the sway, so the two cannot drift
// apart.
const Figure figure{Hathren, neck, {7.4f, 6.6f, 0xFFE2A0}};
