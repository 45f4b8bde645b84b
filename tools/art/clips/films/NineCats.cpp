/*
 * Builds the pictures for a film about cats on the roofs of a harbour town. DrawFilm calls the
 * builders through views and stores the results under names; builders depend on each other only
 * where a part is reused, as with the ears and the side view of the head. An upright cat comes in
 * separate pieces, body, two heads and tail, while the leaping and the sleeping cat are whole. The
 * viewer looks from negative y and z is up. Roof models hang below z = 0, and the other scenery
 * has zero points of its own.
 */
#include <cmath>

#include "tools/art/clips/Clip.h"
#include "tools/art/kit/Outlines.h"
#include "tools/art/places/Land.h"

namespace {

constexpr Paint white{0xF6F1E8}, cream{0xEFE0C4}, rose{0xD99A90}, sage{0x9DB79B}, blue{0x86A3C4};
constexpr Paint slate{0x5C6A8C}, tile{0xB8604A}, moss{0x5F8078}, brick{0xA9573F}, stone{0xB3AAA6}, wood{0x8A5F42},
    iron{0x3A4058}, red{0xD2503C}, pink{0xE8A3A0};
constexpr Paint glass = Glass(0x40597C), lamp = Lamp(0xFFDD94), eye = Lamp(0xFFE36B);

// --- cats; white, so that the film can tint each one

void Ears(Model& m, Vec3 head, float apart) {
    // The pink inner ear is a smaller cone moved 0.28 towards the viewer, so it comes through the
    // front of the white one. The offsets are relative to the head's centre, which lets the
    // callers resize or turn the pair.
    for (const float side : {-1.0f, 1.0f}) {
        m.Cone(head + Vec3{side * apart, 0, 1.0f}, 0.62f, 1.35f, white, {.sides = 14});
        m.Cone(head + Vec3{side * apart, -0.28f, 1.05f}, 0.36f, 0.9f, pink, {.sides = 12});
    }
}

// Has neither head nor tail; those are pictures of their own at the same unit and tilt, so the
// pieces fit in scale. The legs taper from 0.5 to 0.44, and the paws sit further forward than the
// ends of the legs.
void Body(Model& m) {
    m.Lathe({0, 0.3f, 0}, {{1.6f, 0}, {2.15f, 0.7f}, {2.1f, 1.8f}, {1.6f, 3.3f}, {1.1f, 4.6f}, {0.7f, 5.4f}}, white,
            {.sides = 30});
    for (const float side : {-0.62f, 0.62f}) {
        m.Beam({side, -1.25f, 3.4f}, {side, -1.75f, 0.4f}, 0.5f, white, 14, 0.44f);
        m.Ball({side, -1.95f, 0.4f}, 0.56f, white, 0.75f);
    }
    for (const float side : {-1.6f, 1.6f}) m.Ball({side, -0.9f, 0.5f}, 0.75f, white, 0.7f);
}

// The face is built in layers towards the viewer: the head reaches y = -1.75, the eyes -1.8 and
// the pupils -1.91. Moving one layer back hides it inside the one before.
void HeadFront(Model& m) {
    m.Ball({0, 0, 0}, 1.75f, white, 0.88f);
    Ears(m, {0, 0, 0}, 0.98f);
    for (const float side : {-1.0f, 1.0f}) {
        m.Ball({side * 0.72f, -1.38f, 0.22f}, 0.42f, eye);
        m.Ball({side * 0.72f, -1.76f, 0.22f}, 0.15f, iron, 1.6f);
        m.Ball({side * 0.36f, -1.52f, -0.5f}, 0.42f, white, 0.8f);
    }
    m.Ball({0, -1.82f, -0.28f}, 0.2f, pink, 0.8f);
}

// Looks to the right.
void HeadSide(Model& m) {
    m.Ball({0, 0, 0}, 1.7f, white, 0.9f);
    // Turns the ears around the head's upright axis, so they follow the direction of the face.
    m.Within(Turned(62, {0, 0, 0}), [&] { Ears(m, {0, 0, 0}, 0.95f); });
    m.Ball({1.35f, -0.4f, -0.42f}, 0.62f, white, 0.8f);
    m.Ball({1.9f, -0.45f, -0.2f}, 0.2f, pink, 0.8f);
    // One eye is enough, as the far side is hidden. The pupil sits 0.15 further right than the
    // eye, which aims the gaze forward.
    m.Ball({0.95f, -1.28f, 0.25f}, 0.32f, eye, 1.1f);
    m.Ball({1.1f, -1.52f, 0.25f}, 0.12f, iron, 1.6f);
}

// A tail that points up and ends in a hook.
void Tail(Model& m) {
    // The hook comes from two effects near the tip. From t = 0.75 to 1 the tail rises only from
    // 5.4 to 6.1, while the sine swings x back from about 0.63 to -0.38.
    const auto at = [](float t) {
        return Vec3{1.5f * std::sin(t * 3.4f) * t, 0, 7.2f * t - 1.1f * Smoothstep(0.75f, 1, t)};
    };
    constexpr int steps = 16;
    for (int i = 0; i < steps; i++) {
        const float from = float(i) / steps, to = float(i + 1) / steps;
        // Thins from 0.52 to 0.42. The end radius of one piece is the start radius of the next,
        // and the ball at the joint has the same value, so no step shows.
        m.Beam(at(from), at(to), 0.52f - 0.1f * from, white, 12, 0.52f - 0.1f * to);
        m.Ball(at(to), 0.52f - 0.1f * to, white);
    }
}

// In the middle of a leap to the right.
void Leap(Model& m) {
    m.Beam({-2.6f, 0, 0}, {2.2f, 0, 0.7f}, 1.25f, white, 22, 1.05f);
    m.Ball({-2.6f, 0, 0}, 1.3f, white);
    m.Ball({2.2f, 0, 0.7f}, 1.1f, white);
    // The y offset also enters the height of the paws, which spreads each pair: the front paws end
    // at z = 0.6 and 0, the hind ones at -1.6 and -1. Otherwise the near legs would cover the far
    // ones.
    for (const float y : {-0.6f, 0.6f}) {
        m.Beam({2.2f, y, 0.2f}, {5.2f, y, 0.3f - 0.5f * y}, 0.46f, white, 12, 0.36f);
        m.Beam({-2.8f, y, -0.3f}, {-6.0f, y, -1.3f + 0.5f * y}, 0.6f, white, 12, 0.34f);
    }
    // The resize is the inner frame, so the head shrinks around its own centre and then moves. The
    // other way round the offset would shrink too, from x = 3.6 to about 3.17.
    m.Within(Moved({3.6f, -0.1f, 1.7f}), [&] { m.Within(Resized(0.88f, {0, 0, 0}), [&] { HeadSide(m); }); });
    // Equals the curve below at t = 0, so the tail starts without a jump. It climbs to about z = 3
    // and sinks to about 1.74 at its tip.
    Vec3 last{-3.4f, 0, 0.4f};
    for (int i = 1; i <= 10; i++) {
        const float t = float(i) / 10;
        const Vec3 next{-3.4f - 4.2f * t, 0, 0.4f + 2.6f * std::sin(t * 2.6f)};
        m.Beam(last, next, 0.42f, white, 10);
        last = next;
    }
    m.Ball(last, 0.42f, white);
}

// Curled up, the nose below the tail.
void Asleep(Model& m) {
    m.Ball({0, 0.4f, 1.35f}, 2.75f, white, 0.56f);
    m.Within(Moved({1.7f, -1.3f, 1.35f}), [&] {
        m.Ball({0, 0, 0}, 1.35f, white, 0.85f);
        m.Within(Resized(0.8f, {0, 0, 0}), [&] { Ears(m, {0, 0, -0.05f}, 0.95f); });
        // The closed eyes are short level strokes on the front of the head.
        for (const float side : {-0.5f, 0.5f}) m.Beam({side - 0.22f, -1.3f, 0}, {side + 0.22f, -1.3f, 0}, 0.09f, iron);
    });
    Vec3 last{-2.5f, -0.6f, 0.7f};
    for (int i = 1; i <= 12; i++) {
        // Angles from about 3.68 to 5.6 lie in the half of the circle with negative y, so the tail
        // wraps around the side that the viewer sees.
        const float angle = 3.5f + 2.1f * float(i) / 12;
        const Vec3 next{2.7f * std::cos(angle), 2.7f * std::sin(angle), 0.55f};
        m.Beam(last, next, 0.5f, white, 12);
        m.Ball(next, 0.5f, white);
        last = next;
    }
}

// --- roofs; (0, 0, 0) is on the ridge, the house below it

struct House {
    Paint wall, roof;
    // Runs along the ridge; the depth and the heights are the same for the whole row.
    float width;
    bool hasDormer;
};

void Build(Model& m, const House& house) {
    const float half = house.width / 2;
    constexpr float rise = 8, height = 24, depth = 12;
    // The foot is at -32 and the walls are 24 high, so they end at -8 and a roof with a rise of 8
    // brings the ridge to exactly 0. A change to one of these values has to keep that sum, since
    // the ridge is the model's zero point.
    const Block walls{-half, -depth / 2, -rise - height, house.width, depth, height};
    m.Box(walls, house.wall, 0.12f);
    m.GableRoof(walls, rise, InCourses(house.roof, 1.1f), house.wall, Axis::X, 0.8f);
    // Two bands of 6 for windows of 4, counted from the foot of the wall: 17 to 23 here and 9 to
    // 15 below.
    const Wall upper = walls.Right().Band(height - 7, height - 1);
    m.Windows(upper, {.columns = 3, .width = 2.7f, .height = 4.0f, .frame = white, .glass = glass, .border = 0.3f});
    m.Windows(walls.Right().Band(height - 15, height - 9),
              {.columns = 3, .width = 2.7f, .height = 4.0f, .frame = white, .glass = glass, .border = 0.3f});
    if (!house.hasDormer) return;
    // The position follows the width: for 24 it runs from x = -7.44 to -2.84. Its walls end at
    // -2.6 and its roof rises 2.2, so its ridge stays 0.4 below the main one. The ridge runs along
    // y, across the main roof.
    const Block dormer{-half * 0.62f, -5.6f, -6.4f, 4.6f, 4, 3.8f};
    m.Box(dormer, house.wall, 0.08f);
    m.GableRoof(dormer, 2.2f, house.roof, white, Axis::Y, 0.35f);
    m.Windows(dormer.Right(), {.width = 2.4f, .height = 2.5f, .frame = white, .glass = glass, .border = 0.25f});
}

// The order matters, because DrawFilm numbers the pictures by it: the cream house becomes house_0
// and the sage one house_3.
constexpr House houses[] = {
    {cream, tile, 24, true}, {blue, slate, 22, false}, {rose, moss, 23, true}, {sage, tile, 21, false}};

// The shaft ends at -0.8, inside the cap that reaches from -1 to 0, so the top of the chimney is
// the zero point.
void Chimney(Model& m) {
    m.Box({-2.6f, -1.8f, -11, 5.2f, 3.6f, 10.2f}, InCourses(brick, 0.8f), 0.1f);
    m.Box({-3.1f, -2.2f, -1, 6.2f, 4.4f, 1}, stone, 0.15f);
}

// --- harbour

void Quay(Model& m) {
    m.Box({-37, 0, -18, 74, 26, 18}, {0x8F8796}, 0.1f);
    Random chance(9);
    for (int row = 0; row < 6; row++) {
        // Even rows start at -40 and odd ones at -37, half a stone apart, so the joints do not
        // line up. Stones take a cell of 6 by 3 but are 0.16 smaller both ways; the dark block
        // behind shows through as joints.
        for (float x = -37 + (row % 2 ? 0 : -3.0f); x < 37; x += 6)
            m.Box({x + 0.08f, -0.35f, -3 * float(row + 1) + 0.08f, 5.84f, 0.6f, 2.84f},
                  Lerp(stone, Paint{0x857E90}, chance.Next()), 0.2f);
    }
    m.Box({-37, -0.9f, -0.3f, 74, 3.4f, 1}, {0xCDBFB0}, 0.18f);
}

void Water(Model& m) {
    const auto height = [](float x, float y) {
        const float warp = 5 * Noise(x / 12, y / 26) + Noise(x / 4, 2);
        // Waves run along y with a length of about 7, the noise in the phase bends them, and the
        // last factor varies their height from place to place.
        return 0.55f * std::sin(0.9f * y + warp) * (0.5f + 0.8f * Noise(x / 8 + 5, y / 7));
    };
    m.Terrain({-36.2f, 0, 72.4f, 26}, 0.35f, height, [](Vec3 p) {
        // Troughs are dark and crests light; a point at z = 0.075 gets the exact middle of the two
        // blues.
        const Paint water = Lerp(Paint{0x24386B}, Paint{0x4A6A9E}, Smoothstep(-0.45f, 0.6f, p.z));
        return Lerp(water, Paint{0xDCE6F4}, 0.7f * Smoothstep(0.58f, 0.8f, p.z));
    });
}

void Boat(Model& m) {
    // Returns nine points in a fixed order, whatever the size and height, so two rings can be
    // joined point to point. Towards the bow the rim climbs by 0.08 per unit of x, about 0.83 at
    // the tip.
    const auto rim = [](float size, float z) {
        std::vector<Vec3> ring;
        constexpr float outline[][2] = {{-9, -2.6f}, {-3, -3.4f}, {4, -3},    {8, -1.4f}, {10.4f, 0},
                                        {8, 1.4f},   {4, 3},      {-3, 3.4f}, {-9, 2.6f}};
        for (const auto& [x, y] : outline) ring.push_back({x * size, y * size, z + 0.08f * std::max(x, 0.0f)});
        return ring;
    };
    m.Loft(rim(0.78f, -2.4f), rim(1, 2), red);
    // Starts on the very ring where the red hull ends, so the two bodies meet without a gap.
    m.Loft(rim(1, 2), rim(1.03f, 2.7f), white);
    m.Box({-6.5f, -2, 2.4f, 6.4f, 4, 4.6f}, cream, 0.15f);
    m.Windows(Wall{{-6.5f, -2, 3.4f}, {-0.1f, -2, 3.4f}, 3.2f},
              {.columns = 2, .width = 1.9f, .height = 2.1f, .frame = wood, .glass = glass, .border = 0.25f});
    m.Box({-7, -2.5f, 7, 7.4f, 5, 0.7f}, moss, 0.2f);
    m.Cylinder({-5, 0, 7.4f}, 0.95f, 3.4f, red, {.sides = 22});
    // The band is 0.07 wider than the funnel and ends 0.1 above it, which covers the funnel's top
    // as well.
    m.Cylinder({-5, 0, 10}, 1.02f, 0.9f, iron, {.sides = 22});
    m.Beam({3.5f, 0, 2.4f}, {3.5f, 0, 14}, 0.28f, wood, 10, 0.2f);
    m.Ball({3.5f, -0.5f, 12.4f}, 0.85f, lamp);
    m.Beam({3.5f, 0, 13.4f}, {10.2f, 0, 3.4f}, 0.08f, iron);
    for (const float x : {2.4f, 4.4f, 6.2f}) m.Ball({x, -1.6f, 3.5f}, 1.0f, x > 4 ? blue : white, 0.7f);
}

// The fish hangs head down: the eye is at z = -1.6 and the tail fin grows upwards from 2.5. Hence
// the tall, narrow view in DrawFilm.
void Fish(Model& m) {
    m.Lathe({0, 0, 0}, {{0.02f, -2.6f}, {0.85f, -1.6f}, {1.1f, 0}, {0.75f, 1.5f}, {0.25f, 2.7f}}, {0xC9DDEC},
            {.sides = 20});
    m.Plate({{-1, -0.1f, 2.5f}, {1, -0.1f, 2.5f}, 1}, {{0.2f, 0}, {1.4f, 1.5f}, {0, 1}, {-1.4f, 1.5f}, {-0.2f, 0}},
            0.2f, 0.05f, blue, blue);
    m.Ball({-0.4f, -0.8f, -1.6f}, 0.2f, iron);
}

// Roofs on the other side, with a light here and there.
void Town(Model& m) {
    Random chance(12);
    for (int row = 0; row < 3; row++) {
        for (float x = -37; x < 37;) {
            // Row 0 is the furthest away, as y falls by 4 per row towards the viewer. It gets 6
            // extra height and row 1 gets 3, so the rear roofs show above the front ones; the
            // paint grows paler with distance too.
            const float width = chance.Between(2.4f, 4.6f), height = chance.Between(3, 7) + 3 * float(2 - row);
            const Paint wall = Lerp(Paint{0x49578A}, Paint{0x6A6E9E}, 0.3f * float(2 - row) + 0.3f * chance.Next());
            const Block house = m.Box({x, -4 * float(row), -2, width, 3, height}, wall, 0.05f);
            const Axis ridge = chance.Next() > 0.5f ? Axis::X : Axis::Y;
            m.GableRoof(house, chance.Between(1.4f, 2.6f), Lerp(wall, iron, 0.35f), wall, ridge, 0.15f);
            // The houses stand on z = -2, so this puts the window at 0.6 of the wall's height. It
            // starts 0.1 in front of the wall to stay visible.
            if (chance.Next() > 0.55f)
                m.Box({x + width * 0.4f, -4 * float(row) - 0.1f, height * 0.6f - 2, 0.5f, 0.15f, 0.7f}, lamp, 0);
            x += width + 0.1f;
        }
    }
    m.Box({13, -2, 0, 3, 3, 15}, {0x56639A}, 0.05f);
    // Centred on the clock tower below it, whose middle is at 13 + 1.5 and -2 + 1.5.
    m.Cone({14.5f, -0.5f, 15}, 2.3f, 7, {0x3F4A7C}, {.sides = 8, .faceted = true});
    m.Clock({{13, -2, 0}, {16, -2, 0}, 15}, 12.6f, 1.1f, lamp, iron);
}

void Moon(Model& m) {
    m.Ball({0, 0, 0}, 9, Lamp(0xFFF5DC));
    // The first entry names its type, which settles the type of the bare braces after it. The
    // three numbers serve as x, z and radius.
    for (const auto& [x, z, radius] :
         {Vec3{-2.8f, 2.6f, 2.0f}, {3, 0.6f, 1.4f}, {-0.8f, -3.8f, 1.5f}, {3.4f, 4.2f, 0.9f}})
        m.Within(Moved({0, -9.3f, 0}), [&] {
            m.Plate({{-1, 0, 0}, {1, 0, 0}, 1}, Circle(radius, 30, {x, z}), 0.05f, 0.01f, Lamp(0xF0E2C2),
                    Lamp(0xF0E2C2));
        });
}

}  // namespace

// Origins follow from where a model has its zero point: the houses hang below theirs and use a
// positive value, while cats, boat and town rise from it and use a negative one.
void DrawFilm(FilmArt& art) {
    art.AddBackground(
        "sky",
        PaintSky(16, 512, {{0, 0x10183F}, {0.4f, 0x26366F}, {0.65f, 0x5560A0}, {0.8f, 0x8B7FB0}, {1, 0x8B7FB0}}));
    int number = 0;
    for (const House& house : houses)
        art.AddObject("house_" + std::to_string(number++), {.size = {270, 330}, .origin = {0, 130}, .tilt = 24},
                      [&](Model& m) { Build(m, house); });
    art.AddObject("chimney", art.RenderObject({.size = {80, 130}, .origin = {0, 48}, .tilt = 24}, Chimney).day);

    constexpr float unit = 10, tilt = 8;
    art.AddObject("body", {.size = {60, 72}, .origin = {0, -28}, .unit = unit, .tilt = tilt}, Body);
    // Shared by both heads, so that one can take the place of the other without a jump.
    const FilmView head{.size = {56, 56}, .origin = {0, -6}, .unit = unit, .tilt = tilt};
    art.AddObject("head_front", head, HeadFront);
    art.AddObject("head_side", art.RenderObject(head, HeadSide).day);
    art.AddObject("tail", {.size = {50, 160}, .unit = unit, .tilt = tilt}, Tail);
    art.AddObject("leap", art.RenderObject({.size = {170, 80}, .unit = unit, .tilt = tilt}, Leap).day);
    art.AddObject("asleep", {.size = {80, 56}, .origin = {0, -18}, .unit = unit, .tilt = 16}, Asleep);
    art.AddObject("fish", {.size = {36, 90}, .unit = unit}, Fish);
    art.AddObject("boat", {.size = {270, 210}, .origin = {0, -60}, .unit = 11, .turn = 14, .tilt = 12}, Boat);
    art.AddObject("moon", art.RenderBackground({.size = {190, 190}}, Moon).day);

    art.AddBackground("quay", art.RenderBackground({.size = {720, 220}, .origin = {0, 70}, .tilt = 16}, Quay).day);
    art.AddBackground("water", art.RenderBackground({.size = {720, 150}, .origin = {0, -60}, .tilt = 26}, Water).day);
    // One render supplies two pictures, so the lights match the windows of the town exactly.
    const RenderResult town = art.RenderBackground({.size = {720, 260}, .origin = {0, -90}, .tilt = 6}, Town);
    art.AddBackground("town", town.day);
    art.AddBackground("town_lights", town.lights);
}
