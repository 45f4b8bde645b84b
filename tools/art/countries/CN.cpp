/*
 * Models sixteen buildings from boxes, cylinders, beams and turned profiles, and lists them with
 * the country's palettes. Each building function adds its shapes to the Model it is given, on a
 * plot that spans roughly 0 to 10 in x and y with z pointing up, and keeps nothing between calls.
 * Small helpers draw the roofs, halls, hanging lanterns and bamboo that several of them share.
 * Positions are mostly plain numbers that must agree from one call to the next, so a changed
 * height usually means moving whatever stands on it. DescribeCountry pairs each function with its
 * name and is the only way into this code.
 */
#include "tools/art/kit/Outlines.h"
#include "tools/art/theme/Country.h"

// Red columns, swept roofs, marble steps.

namespace {

constexpr Paint red{0xC6382E}, darkRed{0xA32C2A}, yellow{0xF0B23C}, tileGrey{0x5F7077};
constexpr Paint blue{0x2456A8}, jade{0x2F9A77}, marble{0xE9E6DC}, brickGrey{0xA9998A};
constexpr Paint blossom{0xF3A9BE}, white{0xF6F1E6}, wood{0x8A5632}, darkWood{0x5E4034};
constexpr Paint grass{0x6FAE5C}, water{0x74BFC4}, bamboo{0x8DB84F}, iron{0x463F45}, steel{0xB9C3C9};
constexpr Paint gold = Metal(0xF4B73A), paper = Glass(0xDB8224), redLamp = Lamp(0xFF5A42);
constexpr Paint lamp = Lamp(0xFFD98A);
// The tiled paints are derived from the plain ones, so changing tileGrey changes greyTiles too.
// The plain tileGrey is still used by itself, on the small courtyard walls and on the pagoda.
constexpr Paint greyTiles = InCourses(tileGrey, 0.36), yellowTiles = InCourses(yellow, 0.36);
constexpr Paint jadeTiles = InCourses(jade, 0.36), bricks = InCourses(brickGrey, 0.5);

// A swept roof with upturned ridge ends. `ridge` is its length relative to the eaves.
void Roof(Model& m, const Block& house, float rise, Paint tiles, Paint trim, float overhang, float ridge = 0.5f) {
    m.PagodaRoof(house, rise, tiles, trim, overhang, {ridge, 0.05});
    // Half the length of the ridge, measured on the eaves and not on the walls. The big lantern's
    // beam is 5.6 wide with an overhang of 0.75, so the eaves are 7.1 long and a ridge of 0.62
    // gives 7.1 * 0.62 / 2 = 2.2.
    const float half = (house.width + 2 * overhang) * ridge / 2;
    const Vec3 top = house.TopMiddle() + Vec3{0, 0, rise};
    // The bar starts 0.08 below the roof's top so that no gap shows, and is 0.1 longer than the
    // ridge so that it covers the feet of the two horns.
    m.Box(Centred(2 * half + 0.1f, 0.36, 0.34, top - Vec3{0, 0, 0.08}), trim, 0.08);
    for (const float side : {-1.0f, 1.0f})
        m.Beam(top + Vec3{side * half, 0, 0.1}, top + Vec3{side * (half + 0.3f), 0, 0.55}, 0.2, trim, 8, 0.1);
}

// The lower of two roofs, around the storey above.
void LowerRoof(Model& m, const Block& house, float rise, Paint tiles, Paint trim, float overhang, const Block& upper) {
    // The roof's top edge is given as a fraction of its eaves, chosen so that it ends exactly at
    // the footprint of the upper storey. In the tea house the eaves are 4.4 + 2 * 1.0 = 6.4 wide
    // and the upper storey 3.1, which gives 0.48. Callers put the upper storey 0.1 lower than the
    // roof's rise, so the roof closes against its walls.
    const float width = house.width + 2 * overhang, depth = house.depth + 2 * overhang;
    m.PagodaRoof(house, rise, tiles, trim, overhang, {upper.width / width, upper.depth / depth});
}

// Paper windows between columns on both visible walls.
void Hall(Model& m, const Block& hall, int right, int left, Paint wall, Paint column) {
    m.Box(hall, wall, 0.04);
    // The right wall runs along the block's width and the left one along its depth, so `right`
    // divides the width and `left` the depth. Neither may be zero, as the wall is divided by it.
    const auto side = [&](const Wall& face, int fields) {
        const float field = face.Width() / fields;
        m.Windows(face, {.columns = fields,
                         .width = field * 0.5f,
                         .height = face.height * 0.62f,
                         .frame = darkRed,
                         .glass = paper,
                         .sill = false,
                         .border = 0.08});
        // One column more than there are fields, so that both ends of the wall get one. They stand
        // 0.25 in front of the wall, clear of the windows, which fill only the middle half of each
        // field.
        for (int i = 0; i <= fields; i++)
            m.Cylinder(face.start + face.Along() * (i * field) + face.Outward() * 0.25f, 0.17, face.height, column,
                       {.sides = 12});
    };
    side(hall.Right(), right);
    side(hall.Left(), left);
}

// `top` is the point it hangs from, and everything is measured downwards from there. The whole
// lantern takes 0.3 + 1.95 * size, about 1.0 at the default size, which has to fit above whatever
// is below.
void HangingLantern(Model& m, Vec3 top, float size = 0.36f) {
    m.Beam(top, top - Vec3{0, 0, 0.3}, 0.04, iron, 4);
    const Vec3 middle = top - Vec3{0, 0, 0.3f + size};
    m.Ball(middle, size, redLamp, 0.9);
    // The cap reaches from 0.75 * size above the middle to a little beyond the ball's radius, so
    // it hides the place where the cord ends.
    m.Cylinder(middle + Vec3{0, 0, size * 0.75f}, size * 0.5f, 0.12, gold, {.sides = 12});
    m.Cylinder(middle - Vec3{0, 0, size * 0.95f}, size * 0.4f, 0.14, gold, {.sides = 12});
}

void BambooGrove(Model& m, Vec3 foot) {
    for (int i = 0; i < 5; i++) {
        const Vec3 at = foot + Vec3{(i % 2) * 0.5f, i * 0.32f, 0};
        // Multiplying by 3 modulo 5 shuffles the heights without a random generator: i = 0 to 4
        // gives 0, 3, 1, 4, 2, so the canes are 2.6, 3.65, 2.95, 4.0 and 3.3 high, and the same on
        // every run.
        const float height = 2.6f + (i * 3 % 5) * 0.35f;
        m.Cylinder(at, 0.1, height, bamboo, {.sides = 8});
        m.Ball(at + Vec3{0, 0, height}, 0.42, {0x6FA644}, 1.2);
    }
}

void Lantern(Model& m) {
    // Rotated to face the viewer, so that the roof doesn't hide the lantern.
    m.Within(Turned(-45), [&] {
        m.Box({1.9, 3.6, 0, 6.2, 2.8, 0.3}, marble);
        for (const float x : {2.6f, 7.4f}) {
            m.Box(Centred(0.9, 0.9, 0.7, {x, 5, 0.2}), marble);
            m.Cylinder({x, 5, 0.3}, 0.24, 5.0, red, {.sides = 14});
        }
        m.Box({2.1, 4.8, 4.6, 5.8, 0.4, 0.4}, jade);
        // The block that Box returns is the beam itself, so the roof sits on it and follows when
        // the beam is moved.
        const Block beam = m.Box({2.2, 4.7, 5.2, 5.6, 0.6, 0.3}, red);
        Roof(m, beam, 1.1, greyTiles, gold, 0.75, 0.62);
        const Vec3 middle{5, 5, 2.55};
        std::vector<Model::Ring> rings;
        // The rings follow an ellipse but stop at 7/34 of a turn, about 74 degrees, on both sides.
        // The body therefore ends 1.39 above and below the middle with an opening of radius 0.48,
        // instead of closing to a point.
        for (int i = -7; i <= 7; i++) {
            const float angle = i / 34.0f * tau;
            rings.push_back({1.75f * std::cos(angle), 1.45f * std::sin(angle)});
        }
        m.Lathe(middle, rings, red, {.sides = 48, .stripe = Lamp(0xF4553C), .stripes = 24});
        // The gold caps have a radius of 0.75 and span 1.32 to 1.6 from the middle, so they cover
        // both openings of the body.
        m.Cylinder(middle + Vec3{0, 0, 1.32}, 0.75, 0.28, gold);
        m.Cylinder(middle - Vec3{0, 0, 1.6}, 0.75, 0.28, gold);
        // The rod runs from z 4.05 to 4.85 and so ends inside the jade beam, which starts at 4.6.
        m.Cylinder(middle + Vec3{0, 0, 1.5}, 0.07, 0.8, gold, {.sides = 8});
        // The tassel begins at z 0.35, just above the platform's top at 0.3, and its 0.6 of height
        // brings it exactly to the underside of the lower cap. A lower lantern would push it into
        // the marble.
        m.Lathe(middle - Vec3{0, 0, 2.2}, {{0.32, 0}, {0.12, 0.6}}, yellow, {.sides = 12});
    });
    m.Tree({2.2, 8.2, 0}, 1.1, blossom);
    m.Bench({8.3, 3.0, 0}, Axis::Y, red);
}

void CourtyardHouse(Model& m) {
    m.Box({1.5, 1.7, 0, 7.2, 7.0, 0.15}, {0xC9BFAE});
    const Block back = m.Box({1.7, 6.0, 0, 6.8, 2.4, 2.9}, bricks);
    m.GableRoof(back, 1.6, greyTiles, brickGrey, Axis::X, 0.35);
    // The span stops at 4.9 because the side house begins there, at x 6.5; windows spread over the
    // full wall would end up behind it.
    m.Windows(back.Right().Span(0.3, 4.9).Band(0.3, 2.7),
              {.columns = 3, .width = 0.95, .height = 1.4, .frame = red, .glass = paper, .border = 0.14});
    const Block side = m.Box({6.5, 2.2, 0, 2.0, 3.9, 2.1}, bricks);
    m.GableRoof(side, 1.1, greyTiles, brickGrey, Axis::Y, 0.3);
    m.Windows(side.Right(), {.width = 0.9, .height = 0.9, .frame = red, .glass = paper});
    // The two walls close the courtyard: the first runs to the side house and the second to the
    // back house, each reaching 0.1 into it. The longer side of each block decides which way its
    // little roof runs.
    for (const Block& wall : {Block{1.7, 2.1, 0, 4.9, 0.4, 1.25}, Block{1.7, 2.1, 0, 0.4, 4, 1.25}}) {
        m.Box(wall, bricks, 0.03);
        m.GableRoof(wall, 0.3, tileGrey, brickGrey, wall.width > wall.depth ? Axis::X : Axis::Y, 0.2);
    }
    // The gate is deeper than the front wall, from y 1.8 to 2.7 against 2.1 to 2.5, so the wall
    // disappears into it on both sides and needs no opening.
    const Block gate = m.Box({3.1, 1.8, 0, 2.0, 0.9, 2.1}, red);
    m.Door(gate.Right(), 1.1, 1.6, darkRed, gold);
    m.GableRoof(gate, 0.8, greyTiles, red, Axis::X, 0.35);
    for (const float x : {2.75f, 5.45f}) HangingLantern(m, {x, 1.55, 2.2}, 0.32);
    m.Tree({3.1, 4.6, 0}, 1.25, blossom);
}

void WaterMill(Model& m) {
    m.Box({0.7, 1.3, 0, 8.6, 2.6, 0.14}, water, 0.08);
    for (const float y : {1.1f, 3.8f}) m.Box({0.7, y, 0, 8.6, 0.3, 0.3}, marble, 0.06);
    const Block house = m.Box({3.6, 4.5, 0, 4.6, 3.6, 3.0}, white);
    m.GableRoof(house, 2.3, greyTiles, white, Axis::X, 0.5);
    for (const Wall& wall : {house.Left(), house.Right()}) {
        const float width = wall.Width();
        // The second post starts its own width before the end of the wall, so both posts finish
        // flush with the corners.
        for (const float u : {0.0f, width - 0.22f}) m.Panel(wall.Span(u, u + 0.22f), 0.1, wood);
        m.Panel(wall.Band(2.75, 3.0), 0.12, wood);
    }
    m.Windows(house.Left().Span(1.3, 3.6), {.width = 1.2, .height = 1.2, .frame = wood, .glass = lamp});
    m.Windows(house.Right().Span(2.4, 4.5), {.width = 1.1, .height = 1.2, .frame = wood, .glass = paper});

    // The wheel turns in front of the house; a gutter brings water to its top.
    const Vec3 hub{3.5, 2.9, 2.45};
    constexpr float radius = 2.25;
    constexpr int paddles = 12;
    // A point of the wheel: spoke `i`, at distance `r` from the hub and shifted by `y` along the
    // axle. The small constant angle keeps the spokes from standing exactly level and upright.
    const auto rim = [&](int i, float r, float y) {
        const float angle = i * tau / paddles + 0.13f;
        return hub + Vec3{r * std::cos(angle), y, r * std::sin(angle)};
    };
    // The axle ends at y 4.7, inside the house, whose front wall is at 4.5.
    m.Beam(hub - Vec3{0, 0.75, 0}, hub + Vec3{0, 1.8, 0}, 0.3, iron, 12);
    for (int i = 0; i < paddles; i++) {
        for (const float y : {-0.5f, 0.5f}) {
            // For the last paddle, i + 1 is a full turn and lands on the first point again, so the
            // rim closes without a special case.
            m.Beam(rim(i, radius, y), rim(i + 1, radius, y), 0.17, {0xAF6E3B}, 6);
            m.Beam(hub + Vec3{0, y, 0}, rim(i, radius, y), 0.1, wood, 6);
        }
        // The paddles reach 2.4 from the hub at height 2.45, so the lowest dips into the water,
        // whose surface is at 0.14, and the highest stays below the gutter at 4.95. Changing the
        // radius or the hub affects both.
        m.Beam(rim(i, radius + 0.15f, -0.65), rim(i, radius + 0.15f, 0.65), 0.2, {0xC98B4E}, 4);
    }
    const Block gutter = m.Box({3.6, 2.55, 4.95, 5.0, 0.75, 0.35}, wood, 0.05);
    m.Box({3.55, 2.7, 5.2, 5.0, 0.45, 0.14}, water, 0.03);
    // The falling water hangs at the gutter's open end, just above the hub's x of 3.5, and
    // overlaps the end of the channel so that the stream looks unbroken.
    m.Box({3.35, 2.7, 4.1, 0.2, 0.45, 1.22}, {0xC4ECEC}, 0.08);
    // The posts end at the gutter's underside and stand at x 6.4 and beyond, clear of the wheel,
    // which reaches 3.5 + 2.4 = 5.9.
    for (const float x : {6.4f, 8.3f}) m.Box({x, 2.8, 0, 0.22, 0.25, gutter.z}, wood, 0.03);
    m.Lantern({1.2, 4.4, 0}, 2.1, redLamp);
    BambooGrove(m, {1.5, 7.4, 0});
}

void MoonBridge(Model& m) {
    m.Cylinder({5, 5, 0}, 4.6, 0.14, water, {.sides = 48});
    // Height of the road at `x`, a parabola: 0.3 at both ends, x 0.8 and 9.2, and 2.8 at the
    // middle. The railings use it too, so they follow any change to the curve.
    const auto road = [](float x) {
        const float t = (x - 5) / 4.2f;
        return 0.3f + 2.5f * (1 - t * t);
    };
    Model::Outline outline;
    constexpr int steps = 16;
    for (int i = 0; i <= steps; i++) {
        const float x = 0.8f + 8.4f * i / steps;
        outline.push_back({x, road(x)});
    }
    // The road was added from left to right; the arch now returns from right to left, x 7.1 to
    // 2.9, so that the outline goes round once without crossing itself. The arch's crown is at
    // 2.2, which leaves 0.6 of stone under the road.
    for (int i = 0; i <= steps; i++) {
        const float angle = i * tau / 2 / steps;
        outline.push_back({5 + 2.1f * std::cos(angle), 0.1f + 2.1f * std::sin(angle)});
    }
    m.Profile(outline, 3.8, 2.4, marble);
    for (const float y : {3.8f, 6.0f}) {
        for (int i = 0; i < 10; i++) {
            const float x = 1.1f + i * 7.8f / 10, next = x + 0.78f;
            m.Beam({x, y + 0.1f, road(x) + 0.55f}, {next, y + 0.1f, road(next) + 0.55f}, 0.09, white, 4);
            m.Box({x - 0.12f, y, road(x) - 0.1f, 0.24, 0.22, 0.95}, white, 0.05);
        }
    }
    // The road is at about 2.66 where these columns stand. Starting them at 2.5 buries their feet
    // in the slope, and their tops at 4.9 end within the beam.
    for (const float x : {4.0f, 6.0f})
        for (const float y : {4.1f, 5.9f}) m.Cylinder({x, y, 2.5}, 0.17, 2.4, red, {.sides = 12});
    const Block beam = m.Box({3.85, 3.95, 4.6, 2.3, 2.1, 0.3}, red);
    m.PagodaRoof(beam, 1.7, jadeTiles, gold, 0.95, {0.06, 0.06});
    m.Lathe(beam.TopMiddle() + Vec3{0, 0, 1.6}, {{0.2, 0}, {0.34, 0.3}, {0.04, 0.8}}, gold);
    HangingLantern(m, {5, 4.0, 4.6}, 0.34);
    for (const auto& [x, y] : {Vec2{3.4, 2.0}, {5.0, 1.6}, {2.4, 2.7}}) {
        m.Cylinder({x, y, 0.12}, 0.5, 0.08, grass, {.sides = 16});
        m.Lathe({x, y, 0.2}, {{0.1, 0}, {0.3, 0.25}, {0.12, 0.45}}, blossom, {.sides = 12});
    }
    m.Tree({7.3, 7.5, 0.1}, 1.2, blossom);
}

void GateOfHonour(Model& m) {
    const Block floor = m.Box({0.9, 3.4, 0, 8.2, 3.2, 0.3}, marble);
    m.Box(floor.Above(0.15, -0.35), white);
    // Both the marble foot and the column are placed by `x` alone, as all four stand in one row at
    // y 5. The column starts inside its foot, at 0.4.
    const auto column = [&](float x, float height) {
        m.Box(Centred(1.0, 1.7, 0.75, {x, 5, 0.4}), marble, 0.12);
        m.Cylinder({x, 5, 0.4}, 0.3, height, red, {.sides = 16});
    };
    column(1.7, 4.2);
    column(8.3, 4.2);
    column(3.6, 5.8);
    column(6.4, 5.8);
    // Painted beams: blue, with gold in the middle.
    for (const Block& beam : {Block{1.4, 4.75, 3.3, 7.2, 0.5, 0.6}, Block{3.4, 4.7, 4.9, 3.2, 0.6, 0.9}}) {
        m.Box(beam, blue, 0.04);
        m.Panel(beam.Right().Band(0, 0.12), 0.08, gold, 0.02);
    }
    m.Sign({{4.2, 4.65, 4.95}, {5.8, 4.65, 4.95}, 0.85}, 0.12, gold, darkRed);
    // No box is drawn for this block; it only tells Roof where to sit. Its top is at 6.1, and the
    // inner columns end at 6.2, hidden in the roof. The side roofs work the same way at 4.3.
    Roof(m, {3.2, 4.5, 5.8, 3.6, 1.0, 0.3}, 1.35, yellowTiles, jade, 0.7, 0.62);
    for (const float x : {1.2f, 6.8f}) Roof(m, {x, 4.55, 4.0, 2.0, 0.9, 0.3}, 1.05, yellowTiles, jade, 0.5, 0.55);
    // Each lantern hangs halfway between an outer and an inner column, at x (1.7 + 3.6) / 2 =
    // 2.65, from the underside of the lower beam at 3.3.
    for (const float x : {2.65f, 7.35f}) HangingLantern(m, {x, 4.9, 3.3}, 0.42);
    // Two lions beside the middle gate.
    for (const float x : {3.4f, 6.6f}) {
        const Block stand = m.Box(Centred(0.8, 0.8, 0.6, {x, 2.5, 0}), marble, 0.08);
        m.Ball(stand.TopMiddle() + Vec3{0, 0.05, 0.35}, 0.36, gold, 1.1);
        m.Ball(stand.TopMiddle() + Vec3{0, -0.12, 0.85}, 0.3, gold);
    }
}

void EarthHouse(Model& m) {
    const Paint earth{0xD9A866}, foot{0xA98F73};
    const Vec3 middle{5, 5, 0};
    m.Lathe(middle, {{4.1, 0}, {4.05, 0.7}}, foot, {.sides = 48});
    // Left open at the top, since the building is a ring: the roof and the courtyard close it
    // further in.
    m.Lathe(middle, {{4.02, 0.7}, {3.9, 3.6}}, earth, {.sides = 48, .open = true});
    // The profile of the ring-shaped roof: up the outside, over the ridge, and down into the courtyard.
    m.Lathe(middle, {{3.9, 3.35}, {4.6, 3.4}, {4.6, 3.58}, {3.5, 4.65}, {2.5, 3.75}, {2.5, 3.55}}, greyTiles,
            {.sides = 48, .open = true});
    m.Lathe(middle, {{2.75, 3.6}, {2.75, 1.8}}, wood, {.sides = 48, .open = true});
    // This drum is the courtyard's floor, raised to 1.85 so that it can be seen over the front of
    // the ring. It is slightly wider than the inner wall, which reaches down to 1.8, so no gap
    // remains between them.
    m.Cylinder(middle, 2.8, 1.85, {0xD8CBB2}, {.sides = 32});
    m.Lathe(middle, {{3.6, 4.55}, {3.6, 4.75}, {3.4, 4.75}, {3.4, 4.55}}, iron, {.sides = 48, .open = true});
    // The negative radius puts these lit windows on the far side of the courtyard, 0.05 in front
    // of the inner wall at 2.75.
    for (int i = -3; i <= 3; i++)
        m.Panel(TowerWall(middle + Vec3{0, 0, 2.6}, -2.7, i * 20.0f, 0.55, 0.7), 0.06, lamp, 0.02);
    m.Cylinder({5, 5, 1.8}, 1.0, 1.5, red);
    m.Lathe({5, 5, 3.2}, {{1.6, 0}, {1.6, 0.15}, {0.8, 0.6}, {0.02, 1.5}}, greyTiles, {.sides = 28});
    m.Ball({5, 5, 4.8}, 0.24, gold);
    for (int i = -4; i <= 4; i++)
        m.Windows(TowerWall(middle + Vec3{0, 0, 2.1}, 3.94, i * 18.0f, 0.8, 1.2),
                  {.width = 0.48, .height = 0.62, .frame = white, .glass = paper, .border = 0.09});
    // The turns leave out the middle, where the gate is: 2.2 wide at a radius of 4.03, it takes up
    // about 16 degrees to each side.
    for (const float turn : {-54.0f, -27.0f, 27.0f, 54.0f})
        m.Windows(TowerWall(middle + Vec3{0, 0, 0.9}, 4.0, turn, 0.8, 1.0),
                  {.width = 0.34, .height = 0.42, .frame = white, .glass = iron, .border = 0.08});
    const Wall gate = TowerWall(middle, 4.03, 0, 2.2, 2);
    m.Door(gate, 1.15, 1.65, darkRed, marble);
    for (const float u : {0.1f, 2.1f})
        HangingLantern(m, gate.start + gate.Along() * u + gate.Outward() * 0.35f + Vec3{0, 0, 2.1}, 0.3);
}

void TeaHouse(Model& m) {
    m.Box({0.8, 0.8, 0, 8.4, 8.4, 0.14}, water, 0.1);
    const Block floor = m.Box(Centred(6.0, 5.6, 0.7, {5.2, 5.4, 0}), marble);
    // Neither storey is drawn here, because Hall draws the box itself. The upper one starts 0.9
    // above the lower, and the roof between them rises 1.0, so it covers the gap.
    const Block lower = Centred(4.4, 3.9, 1.9, {5.2, 5.4, floor.Top()});
    const Block upper = Centred(3.1, 2.6, 1.5, {5.2, 5.4, lower.Top() + 0.9f});
    Hall(m, lower, 4, 3, white, red);
    LowerRoof(m, lower, 1.0, greyTiles, wood, 1.0, upper);
    Hall(m, upper, 3, 2, white, red);
    Roof(m, upper, 2.0, greyTiles, wood, 1.0, 0.4);
    // The posts run along the two visible edges of the floor. The factor 0.93 fits the same two
    // offsets to the shorter side: 5.8 becomes 5.39, and with the post's 0.16 that stays within
    // the depth of 5.6.
    for (const float u : {0.1f, 5.8f}) {
        m.Box({floor.x + u, floor.y + 0.05f, floor.Top(), 0.16, 0.16, 0.6}, red, 0.02);
        m.Box({floor.x + 0.05f, floor.y + u * 0.93f, floor.Top(), 0.16, 0.16, 0.6}, red, 0.02);
    }
    // The rails repeat the floor's 6.0 and 5.6 as plain numbers, so they have to be changed along
    // with it. Their height of 1.15 to 1.27 lies just below the tops of the posts.
    m.Box({floor.x, floor.y + 0.05f, 1.15, 6.0, 0.12, 0.12}, red, 0.02);
    m.Box({floor.x + 0.05f, floor.y, 1.15, 0.12, 5.6, 0.12}, red, 0.02);
    // A zigzag bridge.
    for (const Block& part : {Block{6.0, 1.7, 0.1, 0.9, 1.1, 0.4}, Block{4.4, 1.7, 0.1, 2.5, 0.8, 0.4},
                              Block{4.4, 0.7, 0.1, 0.9, 1.8, 0.4}})
        m.Box(part, {0xB98550}, 0.03);
    HangingLantern(m, {3.0, 2.6, 2.9}, 0.36);
    HangingLantern(m, {7.6, 2.7, 2.9}, 0.36);
    HangingLantern(m, {2.2, 7.6, 2.9}, 0.36);
}

void WallTower(Model& m) {
    m.Lathe({5, 5, 0}, {{4.5, 0}, {3.5, 1.3}, {2.0, 2.2}, {1.0, 2.3}}, grass, {.sides = 12, .faceted = true});
    // The wall climbs the ridge in steps, from both sides.
    constexpr int steps = 5;
    for (const float side : {-1.0f, 1.0f}) {
        for (int i = 0; i < steps; i++) {
            // `near` is the distance from the middle to the inner end of a piece, and `top` its
            // height. The left side falls faster, ending at 1.82 against 2.22 on the right, so the
            // ridge doesn't look symmetrical.
            const float near = 1.6f + i * 0.62f, top = 3.5f - i * (side < 0 ? 0.42f : 0.32f);
            // A box is placed by its lower x, which is the outer end on the left side, so the
            // length of the piece has to be subtracted there.
            const float x = side < 0 ? 5 - near - 0.62f : 5 + near;
            // Pieces are 0.64 long but only 0.62 apart, and the overlap closes the joints. The
            // innermost ones reach 0.2 or more into the tower.
            m.Box({x, 4.1, 0, 0.64, 1.9, top}, bricks, 0.02);
            for (const float y : {4.0f, 5.75f}) {
                m.Box({x, y, top - 0.3f, 0.64, 0.3, 0.6}, bricks, 0.02);
                m.Box({x + 0.12f, y, top + 0.2f, 0.38, 0.3, 0.5}, marble, 0.03);
            }
        }
    }
    const Block tower = m.Box({3.2, 3.2, 0.6, 3.6, 3.6, 5.0}, bricks);
    const Panes openings{
        .columns = 3, .width = 0.5, .height = 0.85, .frame = marble, .glass = paper, .arched = true, .border = 0.1};
    m.Windows(tower.Left().Band(3.3, 4.8), openings);
    m.Windows(tower.Right().Band(3.3, 4.8), openings);
    m.Box(tower.Above(0.25, 0.18), marble);
    // These numbers are the edge of the slab drawn just before: 3.2 - 0.18 = 3.02, 3.6 + 2 * 0.18
    // = 3.96 and 5.6 + 0.25 = 5.85. Moving the tower means working them out again.
    m.Battlements({3.02, 3.02, 5.85, 3.96, 3.96, 0}, brickGrey, 0.5);
    const Block watch = m.Box(Centred(2.1, 1.7, 1.3, {5, 5, 5.8}), red);
    m.Windows(watch, {.width = 0.7, .height = 0.7, .frame = gold, .glass = paper},
              {.columns = 2, .width = 0.55, .height = 0.7, .frame = gold, .glass = paper});
    Roof(m, watch, 1.2, greyTiles, darkWood, 0.7, 0.5);
    m.Flag({6.7, 3.3, 5.8}, 2.2, red);
    m.Fir({2.7, 1.9, 0.2}, 0.7);
    m.Tree({7.6, 2.5, 0.3}, 0.75, blossom);
}

void DrumTower(Model& m) {
    const Block base = m.Box({1.6, 2.0, 0, 6.8, 6.0, 3.0}, {0xB5342C}, 0.06);
    m.Windows(base.Right().Band(0, 2.4), {.width = 1.5,
                                          .height = 1.9,
                                          .frame = marble,
                                          .glass = Paint{0x4A3038},
                                          .arched = true,
                                          .sill = false,
                                          .border = 0.2});
    for (const Wall& wall : {base.Left(), base.Right()}) m.Panel(wall.Band(0, 0.3), 0.12, marble);
    m.Box(base.Above(0.2, 0.12), marble);
    m.Box(base.Above(0.25, -0.3), {0xC9AF93});
    m.Battlements({1.5, 1.9, 3.2, 7.0, 6.2, 0}, white, 0.5);
    // The halls stand on the base by number, at 3.2, which is a little below the surface of the
    // paving at 3.25, so no gap shows at their feet.
    const Block lower = Centred(4.8, 3.8, 1.6, {5, 5, 3.2});
    const Block upper = Centred(3.6, 2.6, 1.3, {5, 5, 5.6});
    Hall(m, lower, 5, 4, red, darkRed);
    LowerRoof(m, lower, 0.9, jadeTiles, gold, 0.75, upper);
    Hall(m, upper, 4, 3, red, darkRed);
    Roof(m, upper, 1.9, jadeTiles, gold, 0.85, 0.5);
}

void PalaceHall(Model& m) {
    const Paint amber{0xC96F24};
    for (int i = 0; i < 3; i++) {
        // Each terrace is 0.5 high and carries a slab of 0.15, hence the step of 0.65. Three of
        // them end at 1.95, where the lower hall begins.
        const Block terrace = m.Box(Centred(8.8f - i * 1.1f, 7.8f - i * 1.1f, 0.5, {5, 5.1, i * 0.65f}), marble);
        m.Box(terrace.Above(0.15, 0.1), white);
        for (const Wall& wall : {terrace.Left(), terrace.Right()})
            for (float u = 0.15; u < wall.Width(); u += 0.55f)
                m.Box(
                    Centred(0.18, 0.18, 0.42, wall.start + wall.Along() * u - wall.Outward() * 0.12f + Vec3{0, 0, 0.6}),
                    white, 0.03);
    }
    // Every step is a solid block from the ground up, one step higher and further back than the
    // one before, so only its front edge stays visible.
    for (int i = 0; i < 8; i++) m.Box({3.9, 0.35f + i * 0.27f, 0, 2.2, 2.4, 0.27f * (i + 1)}, white, 0.02);
    const Block lower = Centred(5.8, 3.5, 2.0, {5, 5.3, 1.95});
    const Block upper = Centred(4.4, 2.3, 0.9, {5, 5.3, 4.8});
    Hall(m, lower, 7, 4, red, darkRed);
    LowerRoof(m, lower, 0.95, yellowTiles, amber, 0.85, upper);
    m.Box(upper, blue);
    // The first set of panes is for the left wall and the second for the right, the reverse of
    // Hall's order. Six windows of 0.4 need 2.4 and wouldn't fit the depth of 2.3.
    m.Windows(upper, {.columns = 3, .width = 0.4, .height = 0.4, .frame = gold, .glass = paper, .sill = false},
              {.columns = 6, .width = 0.4, .height = 0.4, .frame = gold, .glass = paper, .sill = false});
    Roof(m, upper, 2.3, yellowTiles, amber, 1.05, 0.58);
    for (const float x : {2.4f, 7.6f}) {
        m.Lathe({x, 1.8, 0.65}, {{0.2, 0}, {0.42, 0.35}, {0.42, 0.65}, {0.3, 0.7}}, gold);
        m.Ball({x, 1.8, 1.4}, 0.2, lamp);
    }
}

void Pagoda(Model& m) {
    const Vec3 middle{5, 5, 0};
    m.Lathe(middle, {{3.6, 0}, {3.6, 0.35}}, marble, {.sides = 8, .faceted = true});
    m.Lathe(middle, {{3.0, 0.35}, {3.0, 0.75}}, white, {.sides = 8, .faceted = true});
    float z = 0.75;
    for (int i = 0; i < 6; i++) {
        // Every size shrinks with the storey: the radius goes from 1.95 to 0.95 and the height
        // from 1.18 to 0.93, while the eaves always stand out by 0.72.
        const float radius = 1.95f - i * 0.2f, height = 1.18f - i * 0.05f, eaves = radius + 0.72f;
        const Vec3 foot{5, 5, z};
        m.Lathe(foot, {{radius, 0}, {radius, height}}, white, {.sides = 8, .faceted = true});
        for (int side = -1; side <= 1; side++) {
            // An octagon's flat sides are nearer to its middle than its corners: cos(22.5 degrees)
            // = 0.924 times the radius, and 2 * sin(22.5 degrees) = 0.765 times the radius long.
            // At radius 1.95 that is 1.80 and 1.49. Only the three sides facing the viewer get
            // windows.
            const Wall wall = TowerWall(foot, radius * 0.924f, side * 45.0f, radius * 0.765f, height);
            m.Windows(wall, {.width = radius * 0.34f,
                             .height = height * 0.62f,
                             .frame = red,
                             .glass = paper,
                             .arched = true,
                             .sill = false,
                             .border = 0.1});
            for (const float u : {0.0f, wall.Width()})
                m.Cylinder(wall.start + wall.Along() * u, 0.12, height, red, {.sides = 8});
        }
        const Vec3 roof{5, 5, z + height};
        m.Lathe(roof, {{eaves - 0.1f, -0.08}, {eaves, 0.08}}, red, {.sides = 8, .faceted = true});
        // The roof ends at `radius - 0.2`, which is exactly the radius of the next storey. If the
        // storeys shrink by another amount, this has to change with them.
        m.Lathe(roof, {{eaves, 0.08}, {eaves - 0.42f, 0.26}, {radius - 0.2f, 0.62}}, tileGrey,
                {.sides = 8, .faceted = true});
        // Upturned corners with small bells.
        for (int corner = 0; corner < 8; corner++) {
            // The corners lie halfway between the sides, hence the 0.5. This angle is in radians,
            // whereas TowerWall takes degrees.
            const float angle = (corner + 0.5f) * tau / 8;
            const Vec3 out{std::cos(angle), std::sin(angle), 0};
            m.Beam(roof + out * (radius - 0.1f) + Vec3{0, 0, 0.6}, roof + out * eaves + Vec3{0, 0, 0.16}, 0.08,
                   darkWood, 4);
            m.Beam(roof + out * (eaves - 0.1f) + Vec3{0, 0, 0.1}, roof + out * (eaves + 0.22f) + Vec3{0, 0, 0.38}, 0.11,
                   gold, 6, 0.05);
        }
        // The next storey starts 0.5 above these walls, while the roof rises 0.62, so its upper
        // edge overlaps the new walls. After the last storey `z` is the foot of the finial, about
        // 10.08.
        z += height + 0.5f;
    }
    m.Lathe({5, 5, z}, {{0.7, 0}, {0.4, 0.35}, {0.22, 0.5}, {0.4, 0.75}, {0.16, 1.0}, {0.3, 1.2}, {0.03, 2.1}}, gold,
            {.sides = 16});
    m.Tree({8.3, 2.8, 0}, 0.95, blossom);
    m.Lantern({2.4, 1.9, 0}, 1.8, redLamp);
}

void PearlTheatre(Model& m) {
    m.Cylinder({5, 5, 0}, 4.65, 0.9, marble, {.sides = 48});
    m.Cylinder({5, 5, 0.85}, 4.4, 0.12, water, {.sides = 48});
    // An ellipsoid, wide in the picture, with a narrower one of glass in its front.
    const auto egg = [&](Vec3 foot, Vec3 size, Paint paint, const LatheOptions& options) {
        m.Within(Turned(-45), [&] {
            // The dome is built with radius and height 1, and the frame's three axes stretch it to
            // `size`. The outer turn is applied to `foot` as well, so feet are given in turned
            // coordinates.
            m.Within({foot, {size.x, 0, 0}, {0, size.y, 0}, {0, 0, size.z}}, [&] { m.Dome({}, 1, 1, paint, options); });
        });
    };
    egg({5, 5, 0.9}, {4.1, 3.5, 6.2}, InCourses(Metal(0x9DADBA), 0.8),
        {.sides = 48, .stripe = InCourses(Metal(0x93A4B2), 0.8), .stripes = 16});
    // The glass egg shows only at the front: its near end is at y 4.7 - 3.65 = 1.05, before the
    // shell's 1.5, while its sides, back and top lie within the shell.
    egg({4.7, 4.7, 0.9}, {2.4, 3.65, 6.1}, Glass(0x5F9CC0), {.sides = 32, .stripe = Glass(0x79B4D2), .stripes = 16});
    m.Within(Turned(-45), [&] {
        m.Steps({{4, 0.45, 0}, {6, 0.45, 0}, 1}, 1.6, 0.9, 3, white);
        m.Box({4.2, 0.4, 0.5, 1.6, 1.6, 0.5}, white);
        for (const float x : {3.0f, 7.0f}) m.Lantern({x, 0.95, 0.9}, 1.5);
    });
}

void WovenStadium(Model& m) {
    const Paint band{0xD3D6D8};
    m.Cylinder({5, 5, 0}, 4.6, 0.2, marble, {.sides = 48});
    // A point of the bowl: `angle` around it, `t` from the base to the rim. The rim is higher at both ends of the oval.
    const auto at = [](float angle, float t) {
        // The wall bulges outwards as it rises, from 0.86 of the oval at the base to about 1.03 at
        // the rim.
        const float swell = 0.86f + 0.17f * std::sin(t * 1.8f);
        const float rim = 3.7f + 0.95f * std::cos(2 * angle);
        return Vec3{5 + 4.2f * swell * std::cos(angle), 5 + 3.6f * swell * std::sin(angle), 0.2f + rim * t};
    };
    m.Within(Turned(-45), [&] {
        // The frame turns circles into the oval but leaves heights as they are. The stands end at
        // 2.9, just below the lowest part of the rim at 2.95, so they never rise above the woven
        // wall.
        m.Within({{5, 5, 0}, {4.2, 0, 0}, {0, 3.6, 0}, {0, 0, 1}}, [&] {
            m.Lathe({}, {{0.83, 0.2}, {0.9, 2.7}, {0.88, 2.9}, {0.5, 1.4}}, red, {.sides = 40});
            m.Cylinder({}, 0.52, 1.45, grass, {.sides = 40});
        });
        constexpr int ribs = 30;
        // The inner edge of the roof, above the stands.
        const auto roof = [&](int i) {
            const Vec3 rim = at(i * tau / ribs, 1);
            return Vec3{5 + (rim.x - 5) * 0.78f, 5 + (rim.y - 5) * 0.78f, rim.z - 0.1f};
        };
        for (int i = 0; i < ribs; i++) {
            const float angle = i * tau / ribs;
            // From every rib one strand leans each way, and their crossings make the weave. Each
            // is split into four straight beams to follow the bulge; the 4.0f matters, because k /
            // 4 in whole numbers would be 0 for every k.
            for (const float slant : {-0.45f, 0.38f})
                for (int k = 0; k < 4; k++)
                    m.Beam(at(angle + slant * k / 4, k / 4.0f), at(angle + slant * (k + 1) / 4, (k + 1) / 4.0f), 0.11,
                           band, 4);
            const Vec3 rim = at(angle, 1), inner = roof(i);
            m.Beam(rim, at(angle + tau / ribs, 1), 0.17, white, 6);
            m.Beam(rim, inner, 0.1, band, 4);
            // Together with the beam before it, this one makes a zigzag between the rim and the
            // inner edge. For the last rib, i + 1 is a full turn, which closes the ring.
            m.Beam(rim, roof(i + 1), 0.1, band, 4);
            m.Beam(inner, roof(i + 1), 0.13, white, 6);
            if (i % 2 == 0) m.Ball(inner, 0.15, lamp);
        }
        // The stadium's torch.
        const Vec3 torch = at(tau / 4, 1);
        m.Lathe(torch, {{0.3, -1.5}, {0.2, 1.8}, {0.66, 3.3}, {0.5, 3.3}}, steel, {.sides = 16});
        m.Lathe(torch + Vec3{0, 0, 3.1}, {{0.4, 0}, {0.5, 0.4}, {0.25, 1.0}, {0.02, 1.7}}, Lamp(0xFFA13D),
                {.sides = 14});
    });
}

void BallTower(Model& m) {
    const Paint pearl = Metal(0xD8487A), shade{0x96A3AC};
    m.Cylinder({5, 5, 0}, 3.9, 0.35, marble, {.sides = 40});
    m.Cylinder({5, 5, 0.35}, 2.1, 0.7, Glass(0x6FB0C4), {.sides = 24});
    m.Cylinder({5, 5, 1.05}, 2.25, 0.15, white, {.sides = 32});
    for (int i = 0; i < 3; i++) {
        // The three legs are a third of a turn apart. The offset of 0.5 radians added below turns
        // all of them together.
        const float angle = tau * (0.625f + i / 3.0f);
        const Vec3 out{std::cos(angle + 0.5f), std::sin(angle + 0.5f), 0};
        // The slanting leg ends inside the lower ball and the upright one, at 8.8, inside the
        // upper ball, so neither shows a cut end.
        m.Beam(Vec3{5, 5, 0.3} + out * 3.0f, Vec3{5, 5, 4.4} + out * 0.6f, 0.25, shade, 12);
        m.Cylinder(Vec3{5, 5, 0.4} + out * 0.62f, 0.3, 8.4, shade, {.sides = 14});
    }
    const auto ball = [&](float z, float radius) {
        m.Ball({5, 5, z}, radius, pearl);
        m.Cylinder({5, 5, z - radius * 0.12f}, radius + 0.06f, radius * 0.2f, white, {.sides = 28});
        // Only the start point of a wall 0.01 wide is used, which is practically its middle: a
        // short way to find a point just outside the ball at a given turn.
        for (int i = -4; i <= 4; i++) m.Ball(TowerWall({5, 5, z}, radius + 0.06f, i * 20.0f, 0.01, 1).start, 0.1, lamp);
    };
    ball(4.1, 1.75);
    for (const float z : {5.75f, 6.65f}) m.Ball({5, 5, z}, 0.42, pearl);
    ball(8.6, 1.25);
    m.Cylinder({5, 5, 9.7}, 0.26, 1.0, shade, {.sides = 14});
    m.Ball({5, 5, 10.9}, 0.5, pearl);
    // From here the heights hang together: the spire starts at 11.3, within the ball below it, and
    // its 3.0 of length ends at 14.3, where the red lamp sits.
    m.Lathe({5, 5, 11.3}, {{0.14, 0}, {0.12, 1.5}, {0.03, 3.0}}, white, {.sides = 10});
    m.Ball({5, 5, 14.3}, 0.14, redLamp);
    m.Tree({8.3, 2.3, 0}, 0.8, blossom);
}

void TwistedTower(Model& m) {
    m.Cylinder({5, 5, 0}, 3.2, 0.4, marble, {.sides = 40});
    m.Lathe({5, 5, 0.4}, {{2.7, 0}, {2.6, 0.8}}, Glass(0x4F8CA6), {.sides = 30});
    m.Cylinder({5, 5, 1.15}, 2.75, 0.15, white, {.sides = 40});
    constexpr int floors = 20, sides = 5;
    constexpr float height = 11.6, turn = 1.7;  // number of sides by which it twists from bottom to top
    const Vec3 foot{5, 5, 1.2};
    // `t` runs from 0 at the foot to 1 at the top, so the radius goes from 2.35 to 1.35.
    const auto radius = [](float t) { return 2.35f - 1.0f * t; };
    std::vector<Model::Ring> rings;
    for (int i = 0; i <= floors; i++) rings.push_back({radius(i / float(floors)), i * height / floors});
    m.Lathe(foot, rings, Glass(0x5FA6BE), {.sides = sides, .faceted = true, .stripes = sides, .twist = turn});
    // Must use the same radius, height and twist as the glass body, or the white beams leave its
    // edges. At the top, t * turn is 1.7 sides of 72 degrees, so each corner has moved round by
    // about 122 degrees.
    const auto corner = [&](float side, int floor) {
        const float t = floor / float(floors), angle = (side + 0.5f + t * turn) * tau / sides;
        return foot + Vec3{radius(t) * std::cos(angle), radius(t) * std::sin(angle), t * height};
    };
    for (int i = 0; i < floors; i++)
        for (int side = 0; side < sides; side++) {
            // With the last side, side + 1 is a full turn on and gives the first corner again.
            m.Beam(corner(side, i), corner(side + 1, i), 0.06, white, 4);
            // One of the five edges is much thicker, so that the twist can be followed by eye up
            // to the red lamp on its top corner.
            m.Beam(corner(side, i), corner(side, i + 1), side == 2 ? 0.26f : 0.07f, white, 6);
        }
    m.Ball(corner(2, floors) + Vec3{0, 0, 0.3}, 0.24, redLamp);
    m.Tree({8.4, 2.4, 0}, 0.9, blossom);
    m.Tree({2.3, 8.3, 0}, 0.9, blossom);
}

void RoundTemple(Model& m) {
    for (int i = 0; i < 3; i++) {
        const float radius = 4.5f - i * 0.7f;
        const Vec3 foot{5, 5, i * 0.65f};
        m.Cylinder(foot, radius, 0.55, marble, {.sides = 48});
        m.Cylinder(foot + Vec3{0, 0, 0.5}, radius + 0.08f, 0.15, white, {.sides = 48});
        // The balustrade is a hollow ring 0.16 thick: up the outside, across the top and down the
        // inside.
        m.Lathe(foot + Vec3{0, 0, 0.6}, {{radius, 0}, {radius, 0.34}, {radius - 0.16f, 0.34}, {radius - 0.16f, 0}},
                marble, {.sides = 48, .open = true});
    }
    m.Within(Turned(-45), [&] {
        for (int i = 0; i < 9; i++) m.Box({4.1, -0.55f + i * 0.28f, 0, 1.8, 2.5, 0.26f * (i + 1)}, white, 0.02);
    });
    const Paint roof = InCourses(blue, 0.36);
    const float radii[] = {2.45, 1.95, 1.45}, walls[] = {1.7, 0.8, 0.8};
    // Slightly below the top terrace's surface at 1.95, so the first storey is sunk into it. The
    // storeys then start at 1.9, 4.45 and 6.1.
    float z = 1.9;
    for (int i = 0; i < 3; i++) {
        const Vec3 foot{5, 5, z};
        const float eaves = radii[i] + 0.95f;
        m.Cylinder(foot, radii[i], walls[i], red, {.sides = 32});
        m.Columns(foot, radii[i] + 0.1f, walls[i], 0.14, 18, i ? gold : darkRed);
        // The panels are 20 degrees apart, the same spacing as 18 columns around the full circle.
        // Changing one number means changing the other.
        for (int k = -4; k <= 4; k++)
            m.Panel(
                TowerWall(foot + Vec3{0, 0, walls[i] * 0.12f}, radii[i], k * 20.0f, radii[i] * 0.19f, walls[i] * 0.6f),
                0.05, i ? lamp : paper, 0.02);
        m.Cylinder(foot + Vec3{0, 0, walls[i] - 0.3f}, radii[i] + 0.2f, 0.3, jade, {.sides = 32});
        const Vec3 top{5, 5, z + walls[i]};
        m.Lathe(top, {{eaves, -0.06}, {eaves + 0.05f, 0.1}}, gold, {.sides = 48});
        // Only the lower two roofs look up the next radius; for the last one, i + 1 would be past
        // the end of the array.
        if (i < 2) {
            // The roof's top edge lies 0.05 inside the next storey's wall and 0.1 above its foot,
            // as that storey starts 0.85 higher and the roof rises 0.95.
            m.Lathe(top, {{eaves, 0.1}, {eaves - 0.5f, 0.36}, {radii[i + 1] - 0.05f, 0.95}}, roof, {.sides = 48});
            z += walls[i] + 0.85f;
        } else {
            m.Lathe(top, {{eaves, 0.1}, {eaves - 0.55f, 0.5}, {eaves - 1.25f, 1.2}, {0.45, 2.2}, {0.3, 2.5}}, roof,
                    {.sides = 48});
            m.Lathe(top + Vec3{0, 0, 2.4}, {{0.35, 0}, {0.52, 0.3}, {0.45, 0.6}, {0.2, 0.8}, {0.26, 1.0}, {0.02, 1.3}},
                    gold, {.sides = 20});
        }
    }
    m.Within(Turned(-45), [&] {
        for (const float x : {3.5f, 6.5f}) m.Lantern({x, -0.1, 0}, 1.6);
    });
}

}  // namespace

// Nothing is drawn here: the entries only hold the building functions. Those are private to this
// file, so a new building can't be reached until it has an entry in the list.
Country DescribeCountry() {
    return {.code = "CN",
            .garden = {0x8DBB74, 0x7A7467},
            .street = {0xC7A78C, 0x8D6A55},
            .paving = {0xDAD7CB, 0x9A9A94},
            .gilded = {0xE9CE8A, 0xB98A34},
            .empty = 0xE2D6C2,
            .sky = {0x8FD2C8, 0xF8ECCB},
            .buildings = {{
                {"Lantern", Lantern},
                {"Courtyard house", CourtyardHouse},
                {"Water mill", WaterMill},
                {"Moon bridge", MoonBridge},
                {"Gate of honour", GateOfHonour},
                {"Earth house", EarthHouse},
                {"Tea house", TeaHouse},
                {"Wall tower", WallTower},
                {"Drum tower", DrumTower},
                {"Palace hall", PalaceHall},
                {"Pagoda", Pagoda},
                {"Pearl theatre", PearlTheatre},
                {"Woven stadium", WovenStadium},
                {"Ball tower", BallTower},
                {"Twisted tower", TwistedTower},
                {"Round temple", RoundTemple},
            }}};
}
