// Quiller, the hedgehog who turns signposts round; as a signalman he stops trains.

#include "tools/art/characters/Figure.h"
#include "tools/art/kit/Outlines.h"

namespace {

constexpr Paint fur{0xF2CFA0}, quill{0x6B4A3C}, tip{0xE9D3B0}, silk{0x4A2A5C}, navy{0x24466E}, tailcoat{0x7A3E8C};
// The foot of the pole. The raised hand is 0.34 from this line, less than its radius of 0.51, so
// it encloses the pole.
constexpr Vec3 neck{0, -0.1f, 4.0f}, post{-2.7f, -1.55f, 0};

// Evenly distributed over an egg, where `isThere` accepts the direction.
void Quills(Body& m, const Skull& egg, int count, float length, const std::function<bool(Vec3)>& isThere) {
    for (int i = 0; i < count; i++) {
        // Equal steps in z cover equal areas of a sphere, and turning by the golden angle avoids
        // visible rows. The half step keeps z off the poles: with 190 quills it runs from 0.995 to
        // -0.995.
        const float z = 1 - 2 * (i + 0.5f) / count, turn = i * 2.39996f, s = std::sqrt(1 - z * z);
        const Vec3 direction{s * std::cos(turn), s * std::sin(turn), z};
        // `count` is for the whole egg, so fewer quills are built; changing the region does not
        // change their density.
        if (!isThere(direction)) continue;
        // The added vector sweeps the quills backwards and slightly up instead of straight out.
        const Vec3 foot = egg.middle + direction * egg.halfSize, out = Unit(direction + Vec3{0, 0.25f, 0.12f});
        // The quill starts 0.2 inside the egg, so no gap shows at its root. It ends at 72% of the
        // length, while the tip starts at 70% and is slightly thicker there, which hides the
        // joint.
        m.Beam(foot - out * 0.2f, foot + out * (length * 0.72f), 0.34f, quill, 10, 0.13f);
        m.Beam(foot + out * (length * 0.7f), foot + out * length, 0.135f, tip, 10, 0.02f);
    }
}

void Tailcoat(Body& m, const SdfShape& torso) {
    torso.AddTo(m, {0xFFF6E6});
    // The back is kept whole. In front the opening is 0.25 to each side up to a height of 2.2,
    // then widens into lapels: at 3.2 it is 0.25 + 0.32 = 0.57.
    torso.Thicker(0.14f)
        .Intersect([](Vec3 p) { return p.y > 0 ? -9.0f : 0.25f + 0.32f * std::max(0.0f, p.z - 2.2f) - std::fabs(p.x); })
        .AddTo(m, tailcoat);
    for (const float z : {2.0f, 2.7f}) m.Ball({0, -1.6f, z}, 0.13f, tailcoat);
    // A bow tie: each half widens outwards from 0.13 to 0.34, and the knot covers the narrow ends.
    for (const float side : sides)
        SdfShape(0.1f, 0.07f)
            .Capsule({side * 0.15f, -1.5f, 3.75f}, {side * 0.65f, -1.55f, 3.78f}, 0.13f, 0.34f)
            .AddTo(m, red);
    m.Ball({0, -1.58f, 3.75f}, 0.2f, {0xB52E28});
}

void Uniform(Body& m, const SdfShape& torso) {
    torso.AddTo(m, navy);
    torso.Thicker(0.1f).KeepBetween(1.13f, 1.47f).AddTo(m, {0x8A4B2C});
    // The torso curves away above and below its middle, so the buttons follow: y is -1.59 at a
    // height of 2.6 but -1.49 at 3.3.
    for (const float side : sides)
        for (const float z : {1.9f, 2.6f, 3.3f})
            m.Ball({side * 0.55f, -1.62f + 0.14f * std::fabs(z - 2.4f), z}, 0.15f, gold);
}

void Signpost(Body& m) {
    m.Beam(post, post + Vec3{0, 0, 7.9f}, 0.17f, {0xD9A05B}, 12);
    m.Ball(post + Vec3{0, 0, 8.0f}, 0.26f, gold);
    // Points along positive x; the frames below decide where it points in the picture.
    const Model::Outline arrow{{-0.9f, -0.42f}, {0.75f, -0.42f}, {1.3f, 0.02f}, {0.75f, 0.46f}, {-0.9f, 0.46f}};
    const Frame toTheRight = Turned(12, {}).Within({post + Vec3{0, 0, 7.2f}});
    // Only x is reversed. This mirrors the arrow instead of turning it round, so its front still
    // faces the viewer.
    const Frame toTheLeft{post + Vec3{0, 0, 6.1f}, {-1, 0, 0}};
    m.Within(toTheRight, [&] { Shape(m, arrow, {0x35B0A0}, 0.12f, 0.26f); });
    m.Within(toTheLeft, [&] { Shape(m, arrow, {0xF5822A}, 0.12f, 0.26f); });
}

void StopDisc(Body& m) {
    // Held in the hand rather than standing on the ground. The pole ends at 5.6, behind the disc,
    // whose lower edge is at 5.25.
    m.Beam(post + Vec3{0, 0, 2.4f}, post + Vec3{0, 0, 5.6f}, 0.16f, {0xE8ECEF}, 12);
    m.Within({post + Vec3{0, 0, 6.5f}}, [&] {
        // Each layer is smaller and further forward than the last, so a white rim of 0.25 remains
        // around the red.
        Shape(m, Circle(1.25f, 40), white, 0, 0.24f);
        Shape(m, Circle(1.0f, 40), red, 0.2f, 0.14f);
        Shape(m, RoundedRectangle(1.3f, 0.36f, 0.1f), white, 0.3f, 0.12f);
    });
}

void TopHat(Body& m) {
    // This lean adds to the head's own 5 degrees, so the hat sits at 13.
    m.Within(Tilted({0.2f, -0.1f, 3.25f}, 0, 8), [&] {
        m.Lathe({0, 0, 0}, {{1.95f, 0}, {2.0f, 0.1f}, {1.95f, 0.2f}, {1.25f, 0.22f}}, silk, {.sides = 48});
        m.Lathe({0, 0, 0.15f}, {{1.2f, 0}, {1.14f, 0.9f}, {1.32f, 2.0f}, {1.25f, 2.1f}}, silk, {.sides = 48});
        // The ribbon's radius stays about 0.04 to 0.05 outside the crown's, enough to remain
        // visible all round.
        m.Lathe({0, 0, 0.2f}, {{1.25f, 0}, {1.2f, 0.5f}}, yellow, {.sides = 48});
    });
}

void PeakedCap(Body& m) {
    SdfShape(0.1f).Ellipsoid({0, 0.1f, 3.75f}, {2.0f, 1.85f, 0.85f}).KeepAbove(3.2f).AddTo(m, navy);
    // The band covers the edge where the crown is cut at 3.2; there the crown is only about 1.53
    // wide to each side, the band about 1.85.
    SdfShape(0.1f, 0.08f).Ellipsoid({0, 0.05f, 3.3f}, {1.85f, 1.75f, 1.2f}).KeepBetween(3.08f, 3.62f).AddTo(m, red);
    SdfShape(0.1f, 0.08f).Ellipsoid({0, -1.35f, 3.1f}, {1.35f, 1.05f, 0.14f}, 0, 10).AddTo(m, {0x1C2436});
    m.Ball({0, -1.85f, 3.85f}, 0.26f, gold);
}

void Face(Body& m) {
    const Skull skull{{0, 0, 1.9f}, {2.3f, 1.95f, 1.85f}};
    SdfShape(0.6f)
        .Ellipsoid(skull.middle, skull.halfSize)
        .Capsule({0, -1.2f, 1.45f}, {0, -2.55f, 1.55f}, 0.85f, 0.3f)
        .AddTo(m, fur);
    // The egg is smaller than the skull, so the roots lie under the skin.
    Quills(m, {skull.middle, {2.15f, 1.85f, 1.75f}}, 190, 1.3f, [](Vec3 d) {
        // The hairline is furthest forward in the middle, at y = -0.28, and recedes to 0.07 at the
        // sides. Above z = 0.62 it jumps forward by 0.5, which puts a fringe under the hat.
        const float hairline = -0.28f + 0.35f * std::fabs(d.x) - (d.z > 0.62f ? 0.5f : 0.0f);
        return d.y > hairline && d.z > -0.75f && d.z < 0.66f;  // the hat is above
    });
    for (const float side : sides) {
        SdfShape(0.1f, 0.08f).Ellipsoid({side * 1.75f, -0.75f, 3.05f}, {0.55f, 0.3f, 0.55f}).AddTo(m, {0xC98F62});
        SdfShape(0.1f, 0.07f).Ellipsoid({side * 1.75f, -0.95f, 3.02f}, {0.33f, 0.2f, 0.33f}).AddTo(m, {0xF5B9A0});
    }
    // Sits on the end of the snout, which reaches y = -2.55 - 0.3 = -2.85.
    SdfShape(0, 0.06f).Ellipsoid({0, -2.86f, 1.68f}, {0.36f, 0.3f, 0.32f}).AddTo(m, {0x33262B});
    Smile(m, {0, -2.3f, 1.12f}, 0.5f);
    Eyes(m, skull, {.apart = 27, .up = 9});
    Cheeks(m, skull, {0xF0957A}, 45, -14);
}

void Quiller(Body& m, int clothes) {
    const bool isSignalman = clothes == 2;
    const Proportions proportions{.torso = {1.8f, 1.55f, 1.8f}, .torsoHeight = 2.45f};
    Legs(m, proportions, isSignalman ? navy : Paint{0x3C3550}, {0x2E2A3A});
    (isSignalman ? Uniform : Tailcoat)(m, Torso(proportions));
    // Quills for the back only, on an egg set 0.5 behind the torso's centre. The limits keep them
    // off the chest and away from the legs.
    Quills(m, {{0, 0.5f, 2.7f}, {1.6f, 1.4f, 1.8f}}, 90, 1.15f, [](Vec3 d) { return d.y > 0.12f && d.z > -0.6f; });
    const Sleeve sleeve{isSignalman ? navy : tailcoat, isSignalman ? white : fur};
    Arm(m, {-1.35f, -0.1f, 3.5f}, {-2.2f, -0.7f, 3.0f}, {-2.4f, -1.4f, 3.6f}, sleeve);
    Arm(m, {1.35f, -0.1f, 3.5f}, {2.15f, -0.3f, 2.9f}, {1.6f, -1.1f, 2.3f}, sleeve);
    (isSignalman ? StopDisc : Signpost)(m);
    // The lean of 5 degrees is towards positive x, away from the pole.
    Head(m, neck, 14, 5, [&] {
        Face(m);
        (isSignalman ? PeakedCap : TopHat)(m);
    });
}

}  // namespace

const Figure figure{Quiller, neck, {8.4f, 6.7f, 0xE6D3F2}};
