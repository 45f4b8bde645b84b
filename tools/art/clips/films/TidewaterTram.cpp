// A harbour town that starts to float, and its yellow tram.

#include <algorithm>

#include "tools/art/clips/Gull.h"
#include "tools/art/kit/Outlines.h"
#include "tools/art/places/Land.h"

namespace {

constexpr Paint white{0xFBF4E6}, cream{0xF3E2BF}, yellow{0xF8C53A}, red{0xD9523E}, coral{0xEE8B6B}, teal{0x4E9C97},
    navy{0x34497E};
constexpr Paint blue{0x6E9CCB}, rose{0xE9A9A0}, slate{0x56648C}, brick{0xB9583F}, wood{0x8C5D3E}, stone{0xB9AFA2},
    iron{0x3B4157}, gold = Metal(0xF4BC3C);
constexpr Paint glass = Glass(0x3F5F80), lamp = Lamp(0xFFE2A0);

// Outlines on this plane are (x, z) pairs; smaller y is nearer the viewer.
const Wall front{{-1, 0, 0}, {1, 0, 0}, 1};  // faces the viewer

// --- houses: narrow and tall, with different gables

enum class Gable { Steps, Bell, Point, Hoist, Flat };

// Here w is half the width of the house, and z = 0 is the top of its wall. Each outline goes along
// the foot to the right, up, and back down on the left.
Model::Outline GableShape(Gable gable, float w) {
    switch (gable) {
        case Gable::Steps:
            return {{-w, 0},
                    {w, 0},
                    {w, 1.6f},
                    {w * 0.72f, 1.6f},
                    {w * 0.72f, 3.2f},
                    {w * 0.44f, 3.2f},
                    {w * 0.44f, 4.8f},
                    {w * 0.2f, 4.8f},
                    {w * 0.2f, 6.2f},
                    {-w * 0.2f, 6.2f},
                    {-w * 0.2f, 4.8f},
                    {-w * 0.44f, 4.8f},
                    {-w * 0.44f, 3.2f},
                    {-w * 0.72f, 3.2f},
                    {-w * 0.72f, 1.6f},
                    {-w, 1.6f}};
        case Gable::Bell: {
            Model::Outline bell{{-w, 0}, {w, 0}};
            // The right flank, from the foot upwards. The half width shrinks from w at t = 0 to
            // 0.27 w at t = 0.6 and 0.2 w at the top, which leaves a narrow flat head 6.4 high.
            for (int i = 0; i <= 10; i++) {
                const float t = i / 10.0f;
                bell.push_back({w * (1 - 0.62f * Smoothstep(0, 0.6f, t) - 0.18f * t), 6.4f * t});
            }
            // The mirrored flank is walked downwards, so that the outline goes round once without
            // crossing itself.
            for (int i = 10; i >= 0; i--) {
                const float t = i / 10.0f;
                bell.push_back({-w * (1 - 0.62f * Smoothstep(0, 0.6f, t) - 0.18f * t), 6.4f * t});
            }
            return bell;
        }
        case Gable::Flat:
            return {{-w, 0}, {w, 0}, {w, 1.8f}, {w * 0.5f, 1.8f}, {0, 3.0f}, {-w * 0.5f, 1.8f}, {-w, 1.8f}};
        // Point and Hoist share this triangle; Build adds the beam that tells them apart.
        default: return {{-w, 0}, {w, 0}, {0, 7}};
    }
}

// The storeys include the ground floor. The columns count the front windows of the upper floors
// only, since the ground floor has a door and one wide window instead.
struct House {
    Paint wall, roof, door;
    Gable gable;
    int storeys, columns;
};

// Origin: the middle of the front wall's foot. The walls go up first, because the gable, roof and
// chimney are all placed from their height, 15.6 for three storeys and 20.8 for four.
void Build(Model& m, const House& house) {
    constexpr float width = 13, depth = 9, storey = 5.2f;
    const float height = storey * float(house.storeys), half = width / 2;
    const Block block = m.Box({-half, 0, 0, width, depth, height}, house.wall, 0.12f);
    m.Box({-half - 0.25f, -0.25f, 0, width + 0.5f, depth + 0.5f, 0.9f}, stone, 0.1f);
    for (int row = 0; row < house.storeys; row++) {
        // Each band starts 0.4 above its floor line: for row 1 it reaches from 5.6 to 10.4.
        const Wall wall = block.Right().Band(storey * row + 0.4f, storey * (row + 1));
        const Panes panes{
            .columns = house.columns, .width = 1.9f, .height = 2.8f, .frame = white, .glass = glass, .border = 0.28f};
        if (row > 0) {
            m.Windows(wall, panes);
        } else {
            // The door gets the first 5.46 of the wall's 13, and the wide window is centred in the
            // remaining 7.54. Both spans must use the same split or they would overlap.
            m.Door(wall.Span(0, width * 0.42f), 2.3f, 3.7f, house.door, white);
            m.Windows(wall.Span(width * 0.42f, width),
                      {.columns = 1, .width = 4.2f, .height = 2.6f, .frame = white, .glass = glass, .border = 0.28f});
        }
        m.Windows(block.Left().Band(storey * row + 0.4f, storey * (row + 1)),
                  {.columns = 2, .width = 1.5f, .height = 2.6f, .frame = white, .glass = glass, .border = 0.25f});
    }
    m.Within(Moved({0, 0.3f, height}), [&] {
        m.Plate(front, GableShape(house.gable, half), 0.9f, 0.12f, house.wall, white);
        // The gable plate starts at y = 0.3 and is 0.9 thick, so this shift puts the round window
        // on its front face. A thicker gable needs a larger shift.
        m.Within(Moved({0, -0.9f, 0}), [&] {
            m.Plate(front, Circle(0.85f, 24, {0, 2.6f}), 0.15f, 0.05f, white, white);
            m.Plate(front, Circle(0.58f, 24, {0, 2.6f}), 0.22f, 0.02f, glass, white);
        });
    });
    // The ridge must stay below the gable's tip. The lowest of the tall gables is 6.2 high against
    // a rise of 5.4; the flat one, with shoulders at 1.8, gets 1.4.
    const float rise = house.gable == Gable::Flat ? 1.4f : 5.4f;
    m.GableRoof({-half, 0.5f, height, width, depth - 0.5f, 0}, rise, InCourses(house.roof, 0.7f), house.wall, Axis::Y,
                0.1f);
    m.Chimney({half * 0.45f, depth * 0.7f, height + rise * 0.3f}, 3.4f, brick, 2);
    // At this height the triangle is still about 1.7 wide to each side, so the beam comes out of
    // the gable just below its tip.
    if (house.gable == Gable::Hoist) m.Beam({0, -2.4f, height + 5.2f}, {0, 1, height + 5.2f}, 0.25f, wood);
}

// The order matters: DrawFilm numbers the pictures by it, so a house inserted in the middle would
// rename all that follow.
constexpr House houses[] = {{coral, slate, navy, Gable::Steps, 3, 3},
                            {cream, brick, teal, Gable::Bell, 3, 2},
                            {blue, slate, red, Gable::Point, 3, 2},
                            {rose, navy, wood, Gable::Hoist, 4, 3},
                            {white, brick, navy, Gable::Flat, 3, 3}};

// --- the tram, heading right; its wheels, mast and sail are separate pictures

void Tram(Model& m) {
    constexpr float length = 30, half = length / 2;
    m.Box({-half, -3.4f, 0, length, 6.8f, 4.2f}, yellow, 0.7f);
    m.Box({-half - 0.2f, -3.6f, 3.5f, length + 0.4f, 7.2f, 0.55f}, white, 0.15f);
    m.Box({-half + 0.5f, -3.3f, 4, length - 1, 6.6f, 5.4f}, cream, 0.4f);
    // This wall is 28.4 long, 1.6 less than the tram, and spans are measured from its left end,
    // not from the tram's.
    const Wall side{{-half + 0.8f, -3.3f, 4.3f}, {half - 0.8f, -3.3f, 4.3f}, 4.6f};
    m.Windows(
        side.Span(3.4f, length - 5),
        {.columns = 5, .width = 3.4f, .height = 3.5f, .frame = white, .glass = glass, .sill = false, .border = 0.3f});
    // The two end panels cover 0.1 to 3.2 and 25.3 to 28.4, the very end of the wall. The row of
    // five windows keeps to 3.4 to 25 between them.
    for (const float from : {0.1f, length - 4.7f})
        m.Windows(side.Span(from, from + 3.1f),
                  {.width = 2.2f, .height = 4.0f, .frame = red, .glass = glass, .sill = false, .border = 0.3f});
    m.Box({-half - 0.6f, -4, 9.2f, length + 1.2f, 8, 0.9f}, white, 0.4f);
    m.Box({-half + 4, -2.4f, 10, length - 8, 4.8f, 1.1f}, yellow, 0.45f);
    for (const float x : {-half - 0.1f, half + 0.1f}) m.Ball({x, -1.6f, 2.6f}, 0.85f, lamp);
    // The shift brings the badge just in front of the body, whose side is at y = -3.4. The star is
    // thicker than the disc, 0.25 against 0.12, and so shows on top of it.
    m.Within(Moved({0, -3.42f, 0}), [&] {  // its badge: a red star on a white disc
        m.Plate(front, Circle(1.25f, 32, {0, 1.9f}), 0.12f, 0.04f, white, white);
        m.Plate(front, StarShape(5, 1.0f, 0.42f, {0, 1.9f}), 0.25f, 0.05f, red, red);
    });
    for (const float x : {-9.0f, 9.0f}) m.Box({x - 3.4f, -3.45f, 0.6f, 6.8f, 0.2f, 0.3f}, red, 0.05f);
}

void Wheels(Model& m) {
    m.Box({-3.6f, -1.2f, 1.5f, 7.2f, 2.4f, 0.8f}, iron, 0.15f);
    for (const float x : {-2.3f, 2.3f}) {
        // Local z points towards the viewer here, so the three discs stack outwards: tyre, plate,
        // hub.
        m.Within({{x, -1.5f, 1.5f}, {1, 0, 0}, {0, 0, 1}, {0, -1, 0}}, [&] {
            m.Cylinder({0, 0, 0}, 1.6f, 0.6f, iron, {.sides = 30});
            m.Cylinder({0, 0, 0.6f}, 1.1f, 0.15f, {0x8A93A8}, {.sides = 26});
            m.Cylinder({0, 0, 0.7f}, 0.4f, 0.25f, gold, {.sides = 16});
        });
    }
}

void Mast(Model& m) {
    m.Beam({0, 0, 0}, {0, 0, 31}, 0.42f, wood, 12, 0.26f);
    m.Ball({0, 0, 31.2f}, 0.55f, gold);
}

// A sail filled by the wind, with wide stripes.
void Sail(Model& m) {
    constexpr int rows = 14;
    const auto ring = [](int i) {
        // The width never quite reaches zero: it goes from 13.55 at the foot to 0.15 at the tip,
        // so the top ring still has an area.
        const float t = float(i) / rows, z = 25.5f * t, wide = 13.4f * (1 - t) + 0.15f;
        std::vector<Vec3> corners;
        for (int k = 0; k <= 10; k++) {
            const float u = k / 10.0f;
            // The first sine keeps the cloth flat at the mast and at the outer edge. The second is
            // fullest a little above a third of the height. Without the min it would turn negative
            // above t = 0.88 and blow the tip backwards.
            corners.push_back(
                {wide * u, -3.2f * std::sin(tau / 2 * u) * std::sin(tau / 2 * std::min(t + 0.12f, 1.0f)), z});
        }
        // The back of the cloth repeats the eleven front corners in reverse, 0.12 behind them,
        // which closes the ring. All rings need the same count and order of corners, since Loft
        // joins them one to one.
        for (int k = 10; k >= 0; k--) {
            Vec3 back = corners[size_t(k)];
            back.y += 0.12f;
            corners.push_back(back);
        }
        return corners;
    };
    // Halving i gives stripes of two rows: 0 and 1 white, 2 and 3 red, and so on to white at the
    // tip. With 14 rows the last stripe is complete too.
    for (int i = 0; i < rows; i++) m.Loft(ring(i), ring(i + 1), i / 2 % 2 ? red : white);
    m.Beam({-0.6f, 0, -0.4f}, {14, 0, -0.4f}, 0.34f, wood, 10, 0.22f);
}

void Flag(Model& m) { m.Profile({{0, 0}, {5.4f, 0.9f}, {0, 2.4f}}, -0.1f, 0.2f, red); }

// --- quay, water, land

void Quay(Model& m) {
    m.Box({-37, 0, -22, 74, 40, 22}, {0xA79C92}, 0.1f);
    Random chance(3);
    for (int row = 0; row < 7; row++) {
        // Even rows start half a block, 2.4, further left, so the joints are staggered. A block is
        // 4.64 wide in a step of 4.8, which leaves a joint of 0.16.
        for (float x = -37 + (row % 2 ? 0 : -2.4f); x < 37; x += 4.8f)
            m.Box({x + 0.08f, -0.3f, -3.1f * (row + 1) + 0.08f, 4.64f, 0.5f, 2.94f},
                  Lerp(stone, Paint{0x8F8C94}, chance.Next() * 0.8f), 0.16f);
    }
    m.Box({-37, -0.7f, -0.2f, 74, 3.2f, 0.9f}, {0xD8CBB5}, 0.15f);
    constexpr float track = 14;  // the film places the tram's wheels on the nearer rail
    for (const float y : {track, track + 5}) m.Box({-37, y, 0, 74, 0.6f, 0.25f}, {0x6B7188}, 0.05f);
    // The sleepers reach from y = 13.2 to 20.6 and thus pass under both rails, and they are lower
    // than the rails.
    for (float x = -36; x < 37; x += 3) m.Box({x, track - 0.8f, 0, 1.2f, 7.4f, 0.08f}, wood, 0.02f);
    for (const float x : {-24.0f, 12.0f}) {
        m.Lathe({x, 0.8f, 0.6f}, {{0.9f, 0}, {0.7f, 1.4f}, {1.2f, 1.8f}, {1.1f, 2.4f}, {0.02f, 2.7f}}, iron,
                {.sides = 20});
    }
}

// Waves that roll towards the viewer, with foam on the highest crests.
void Waves(Model& m, float phase) {
    const auto height = [phase](float x, float y) {
        // Without this shift the crests would be straight lines along x, one every 6.6 units.
        const float warp = 5 * Noise(x / 13 + phase, y / 30) + 1.3f * Noise(x / 4, phase);
        // The noise in the brackets varies the height of the swell. Where it adds nothing, the
        // sine peaks at only 0.34, well below the 0.66 at which foam begins.
        return 0.62f * std::sin(0.95f * y + warp) * (0.55f + 0.75f * Noise(x / 8 + 3, y / 7 + phase)) +
               0.3f * FractalNoise(x / 2.2f, y + phase);
    };
    m.Terrain({-36.2f, 0, 72.4f, 26}, 0.35f, height, [&](Vec3 p) {
        const Paint water = Lerp(Paint{0x2F8299}, Paint{0x56B3B4}, Smoothstep(-0.5f, 0.7f, p.z));
        return Lerp(water, white, 0.8f * Smoothstep(0.66f, 0.86f, p.z));
    });
}

void Coast(Model& m) {
    // The noise depends on x alone and so draws the skyline. The land starts at -0.5 on the shore,
    // climbs over the first 7 units of y, and is up to 30 percent lower in the middle than at the
    // sides. Houses and lighthouse call this too, so they follow the ground when it changes.
    const auto height = [](float x, float y) {
        const float u = std::fabs(x);
        return (3 + 7 * Noise(x / 9 + 2, 4)) * Smoothstep(0, 7, y) * (0.7f + 0.3f * Smoothstep(0, 20, u)) - 0.5f;
    };
    m.Terrain({-36.5f, 0, 73, 12}, 0.6f, height,
              [](Vec3 p) { return Lerp(Paint{0x7FA58C}, Paint{0x93B48E}, FractalNoise(p.x / 3, p.y)); });
    Random chance(5);
    for (int i = 0; i < 34; i++) {
        const float x = chance.Between(-34, 34), y = chance.Between(1.5f, 6), z = height(x, y);
        const float w = chance.Between(0.9f, 1.5f);
        // Sunk by 0.3, so that no gap opens under a house on the slope.
        const Block house = m.Box({x, y, z - 0.3f, w, 1, chance.Between(0.9f, 1.6f)}, i % 3 ? white : cream, 0.05f);
        m.GableRoof(house, 0.7f, i % 2 ? red : slate, white, Axis::X, 0.08f);
        m.Box({x + w * 0.3f, y - 0.05f, z + 0.2f, 0.3f, 0.1f, 0.35f}, lamp, 0);
    }
    const Vec3 foot{21, 2, height(21, 2)};
    m.Lathe(foot, {{1.2f, 0}, {0.8f, 7}}, white, {.sides = 20});
    // The band follows the taper of the tower and must stay just outside it: at its foot the tower
    // measures 1.07, the band 1.12.
    m.Lathe(foot + Vec3{0, 0, 2.3f}, {{1.12f, 0}, {0.98f, 2}}, red, {.sides = 20});
    m.Cylinder(foot + Vec3{0, 0, 7}, 0.7f, 1.1f, lamp, {.sides = 14});
    m.Cone(foot + Vec3{0, 0, 8.1f}, 1.0f, 1.0f, red, {.sides = 14});
}

// Lathe turns the profile about the upright axis, so the fish stands on its nose: eye near the
// bottom, tail at the top. It has to be turned before it can swim level.
void Fish(Model& m) {
    m.Lathe({0, 0, 0}, {{0.02f, -3.2f}, {1.0f, -2}, {1.35f, 0}, {0.95f, 1.8f}, {0.3f, 3.2f}}, coral,
            {.sides = 22, .stripe = Paint{0xF5B08A}, .stripes = 8});
    m.Within(Moved({0, -0.1f, 3}), [&] {
        m.Plate(front, {{0.2f, 0}, {1.7f, 1.9f}, {0, 1.2f}, {-1.7f, 1.9f}, {-0.2f, 0}}, 0.2f, 0.05f, red, red);
    });
    m.Ball({-0.5f, -1.0f, -1.9f}, 0.24f, iron);
}

void Gull(Model& m, float lift) { BuildGull(m, lift, {white, {0xB8C2D2}, gold}); }

void Moon(Model& m) {
    m.Ball({0, 0, 0}, 4, Lamp(0xFFF4D8));
    // Each Vec3 holds x, z and a radius. Only the first entry names the type; the others take it
    // over.
    for (const auto& [x, z, radius] :
         {Vec3{-1.2f, 1.1f, 0.9f}, {1.3f, 0.2f, 0.6f}, {-0.4f, -1.6f, 0.7f}, {1.6f, 1.9f, 0.4f}})
        m.Within(Moved({0, -4.2f, 0}),
                 [&] { m.Plate(front, Circle(radius, 24, {x, z}), 0.05f, 0.01f, Lamp(0xF2E2BC), Lamp(0xF2E2BC)); });
}

void StreetLamp(Model& m) {
    m.Lathe({0, 0, 0}, {{0.8f, 0}, {0.35f, 1}, {0.25f, 12}}, iron, {.sides = 14});
    m.Lathe({0, 0, 12}, {{0.55f, 0}, {0.95f, 1.9f}}, lamp, {.sides = 12});
    m.Cone({0, 0, 13.9f}, 1.25f, 1.1f, iron, {.sides = 12});
}

}  // namespace

void DrawFilm(FilmArt& art) {
    // The last two stops have the same colour, so the sky stays even from 0.72 down. The night sky
    // uses the same 0.72.
    art.AddBackground(
        "sky",
        PaintSky(16, 512, {{0, 0x3E6FA8}, {0.35f, 0x86B7D0}, {0.6f, 0xF6CFA6}, {0.72f, 0xFFB98C}, {1, 0xFFB98C}}));
    art.AddBackground(
        "night",
        PaintSky(16, 512, {{0, 0x1C2A5E}, {0.4f, 0x3C4F8E}, {0.62f, 0x8C6FA0}, {0.72f, 0xE08E8C}, {1, 0xE08E8C}}));
    int number = 0;
    for (const House& house : houses)
        art.AddObject("house_" + std::to_string(number++),
                      {.size = {190, 360}, .origin = {8, -165}, .unit = 10, .turn = 20, .tilt = 8},
                      [&](Model& m) { Build(m, house); });
    // Shared by the tram, its separate parts and the street lamp, so that they look right when put
    // together.
    constexpr float tilt = 8;
    art.AddObject("tram", {.size = {350, 140}, .origin = {0, -58}, .turn = 8, .tilt = tilt}, Tram);
    art.AddObject("wheels", {.size = {90, 70}, .tilt = tilt}, Wheels);
    // Mast, sail and flag get no origin, so the point where they are fixed falls in the middle of
    // the picture. That is why the pictures are about twice as large as their contents: the mast
    // needs 318 pixels above its foot and has 330.
    art.AddObject("mast", {.size = {320, 660}, .unit = 10, .tilt = tilt}, Mast);
    art.AddObject("sail", {.size = {290, 540}, .unit = 10, .turn = -8, .tilt = tilt}, Sail);
    art.AddObject("flag", {.size = {120, 60}}, Flag);
    art.AddObject("fish", {.size = {50, 100}, .unit = 9}, Fish);
    art.AddObject("gull_up", {.size = {90, 80}, .turn = -25, .tilt = 25}, [](Model& m) { Gull(m, 1); });
    art.AddObject("gull_down", {.size = {90, 80}, .turn = -25, .tilt = 25}, [](Model& m) { Gull(m, -0.5f); });
    art.AddObject("moon", art.RenderObject({.size = {90, 90}}, Moon).day);
    art.AddObject("lamp", {.size = {40, 180}, .origin = {0, -80}, .tilt = tilt}, StreetLamp);

    // The tilt falls with distance: 26 for the near waves, 16 for the quay, 14 for the far waves
    // and 5 for the coast, which is seen almost from the side.
    art.AddBackground("quay", art.RenderBackground({.size = {720, 290}, .origin = {0, 60}, .tilt = 16}, Quay).day);
    art.AddBackground("waves_near", art.RenderBackground({.size = {720, 150}, .origin = {0, -60}, .tilt = 26},
                                                         [](Model& m) { Waves(m, 1.2f); })
                                        .day);
    art.AddBackground("waves_far", art.RenderBackground({.size = {720, 110}, .origin = {0, -40}, .tilt = 14},
                                                        [](Model& m) { Waves(m, 3.5f); })
                                       .day);
    // Rendered once and used twice: the lights come from the same render as the day picture, so
    // they fit exactly over it.
    const RenderResult coast = art.RenderBackground({.size = {720, 150}, .origin = {0, -66}, .tilt = 5}, Coast);
    art.AddBackground("coast", coast.day);
    art.AddBackground("coast_lights", coast.lights);
}
