/*
 * Draws sixteen buildings from simple shapes and hands them out in a table, together with the
 * colours of their surroundings. Each building function adds shapes to the Model it is given and
 * keeps nothing between calls, so the functions share just the palette. Stacking does much of the
 * work: Box takes a Block and hands one back, whose Above, Left and Right place the next part, so
 * a change low down moves whatever was derived from it. Other parts sit at written coordinates and
 * have to be moved by hand. DescribeCountry is the one way in from outside.
 */
#include "tools/art/kit/Outlines.h"
#include "tools/art/theme/Country.h"

// Brick, clapboard and cornices.

namespace {

// These shades are shared, so changing one recolours several buildings at once: brick is the
// chimney of PorchHouse and the walls of both FireStation and Warehouse.
constexpr Paint brick{0xB5563C}, red{0xD2513F}, white{0xF6EFE2}, sand{0xE3D3B8}, teal{0x2F9C95};
constexpr Paint blue{0x4F7FB8}, slate{0x6B7A90}, copper{0x6DBBA0}, grey{0xAEB6C2}, dark{0x4B4550};
constexpr Paint stone{0xCDB893}, wood{0xA8703F}, darkWood{0x7C5136};
constexpr Paint gold = Metal(0xF2B632), chrome = Metal(0xB9C8D2);
constexpr Paint glass = Glass(0x4D6E8C), lamp = Lamp(0xFFE7A0);

// Here x and y span the ground, z points up, and the viewer stands on the side of small x and
// small y. A Block lists x, y, z, width, depth and height. Its Right() face lies at the smallest y
// and runs along the width; its Left() face lies at the smallest x and runs along the depth. Span
// cuts a wall sideways and Band cuts it upwards, counted from the wall's own start and foot. The
// numbers inside Within are sizes before the stand is enlarged by 1.25.
void HotDogStand(Model& m) {
    m.Within(Resized(1.25), [&] {
        const Block cart = m.Box({3.4, 3.7, 0.75, 3.2, 2.2, 1.4}, red, 0.2);
        m.Panel(cart.Left().Band(0.4, 1.0).Span(0.3, 1.9), 0.08, white);
        m.Panel(cart.Right().Band(0.75, 1.1).Span(0.2, 3.0), 0.08, Paint{0xF6CC62});
        const Block counter = m.Box(cart.Above(0.25, 0.2), chrome);
        for (const float u : {-0.95f, 0.95f}) {
            // A Plate's outline is placed from the middle of the wall's foot. The cart starts at z
            // = 0.75, so a wheel centred 0.1 below that sits at 0.65 and, with radius 0.62, stops
            // 0.03 above the ground. The hub shares the centre and reaches further out, 0.36
            // against 0.3, or the tyre would hide it.
            m.Plate(cart.Right(), Circle(0.62, 24, {u, -0.1}), 0.3, 0.06, dark, dark);
            m.Plate(cart.Right(), Circle(0.3, 16, {u, -0.1}), 0.36, 0.05, white, white);
        }
        // The sausage is longer than its bun.
        const Vec3 bun{4.35, 4.45, counter.Top() + 0.3f}, across = Unit({1, -1, 0}), front = Unit({-1, -1, 0});
        // length is half the distance between the two end balls, which round off the beam. A bun
        // half therefore reaches 0.95 + 0.34 = 1.29 from its middle and the sausage 1.4 + 0.28 =
        // 1.68. The roll lies along across, the level direction the viewer sees at full width.
        const auto roll = [&](Vec3 middle, float length, float radius, Paint paint) {
            m.Beam(middle - across * length, middle + across * length, radius, paint, 16);
            m.Ball(middle - across * length, radius, paint);
            m.Ball(middle + across * length, radius, paint);
        };
        // The halves lie 0.34 to either side with radius 0.34, so they just touch, and the sausage
        // rests in the groove between them.
        for (const float side : {-0.34f, 0.34f}) roll(bun + front * side, 0.95, 0.34, {0xEDB765});
        roll(bun + Vec3{0, 0, 0.3}, 1.4, 0.28, {0xD0452B});
        const Vec3 rim{5.6, 5.4, 4.5};
        // The pole starts at z = 2.3, inside the counter whose top is at 2.4, and ends at 4.7,
        // under the canopy whose rim is at 4.5. Neither end shows a gap.
        m.Cylinder(rim - Vec3{0, 0, 2.2}, 0.11, 2.4, white, {.sides = 8});
        m.Lathe(rim, {{2.45, 0}, {2.4, 0.3}, {1.5, 0.95}, {0.02, 1.35}}, red,
                {.sides = 16, .faceted = true, .stripe = white, .stripes = 8});
        m.Ball(rim + Vec3{0, 0, 1.4}, 0.2, gold);
        for (int i = 0; i < 7; i++) {
            // The bulbs run from 0.4 to 0.85 of a turn. The middle one, at 0.625 or 225 degrees,
            // points along (-1, -1) straight at the viewer, so the far side of the rim stays
            // without bulbs.
            const float angle = tau * (0.4f + i * 0.075f);
            m.Ball(rim + Vec3{2.4f * std::cos(angle), 2.4f * std::sin(angle), -0.12}, 0.15, lamp);
        }
    });
}

void LogCabin(Model& m) {
    const Paint roof = InCourses({0x4E8A5E}, 0.42);
    const Block cabin{2.7, 3.0, 0, 4.6, 4.0, 2.7};
    for (int i = 0; i < 5; i++) {
        // Logs are 0.54 apart but 0.62 thick, so neighbours overlap and leave no slits. The fifth
        // is centred at 2.43 and ends at 2.74, just above the 2.7 of the cabin.
        const float z = 0.27f + 0.54f * i;
        const Paint log = i % 2 ? wood : Paint{0x94602F};
        m.Beam({2.35, 3.1, z}, {7.6, 3.1, z}, 0.31, log, 10);
        m.Beam({2.8, 2.65, z}, {2.8, 7.3, z}, 0.31, log, 10);
    }
    m.Box(cabin, darkWood);
    m.GableRoof(cabin, 2.5, roof, wood, Axis::X, 0.6);
    // These walls are written out because the cabin's own faces lie behind the logs. The front
    // logs are centred on y = 3.1 with radius 0.31, so their surface is at about 2.8, and the side
    // logs likewise reach x = 2.5. Doors and windows on cabin.Right() would sink into the wood.
    // Both walls run from left to right as the viewer sees them, which is why the side goes from y
    // = 7 down to 3.
    const Wall front{{2.7, 2.8, 0}, {7.3, 2.8, 0}, 2.7}, side{{2.5, 7, 0}, {2.5, 3, 0}, 2.7};
    m.Door(front.Span(2.5, 4.1), 1.1, 2.0, red, white);
    m.Windows(front.Span(0.3, 2.3).Band(0.6, 2.4), {.width = 0.95, .height = 0.95});
    m.Windows(side.Span(0.7, 3.3).Band(0.6, 2.4), {.width = 1.3, .height = 1.0});
    m.Chimney({6.3, 6.0, 3}, 2.6, {0xB9AFA3});
    m.Fir({1.5, 8.2, 0}, 1.2);
    m.Fir({8.7, 2.2, 0}, 0.85);
}

void RedBarn(Model& m) {
    const Paint boards = InCourses({0xC2452F}, 0.4), tin{0x74839A};
    const Block barn = m.Box({2.2, 2.4, 0, 4.4, 5.0, 2.4}, boards);
    // A gambrel roof: steep at the bottom, flat at the top, with the gable wall between.
    const Wall front = barn.Right();
    const Model::Outline gable{{-2.2, 2.3}, {2.2, 2.3}, {1.55, 3.9}, {0, 4.75}, {-1.55, 3.9}};
    m.Plate(front, gable, 0.02, 0.01, boards, boards);
    // Covers one pitch of the roof on both sides of the ridge at x = 4.4; the x of each point is a
    // distance from that ridge, flipped by mirror. Ten strips, 0.56 apart, cover y from 2.1 to
    // 7.7, which overhangs the barn's 2.4 to 7.4 by 0.3 at both ends.
    const auto slope = [&](Vec3 from, Vec3 to) {
        for (const float mirror : {-1.0f, 1.0f}) {
            const auto at = [&](Vec3 p, float y) { return Vec3{4.4f + mirror * p.x, y, p.z}; };
            // One section of the roof, from front to back.
            for (float y = 2.1f; y < 7.6f; y += 0.56f) m.Beam(at(from, y + 0.28f), at(to, y + 0.28f), 0.4, tin, 4);
        }
    };
    // The two pitches share the point {1.6, 0, 4.0}, so move it in both calls or the roof opens at
    // the bend. The gable outline follows slightly inside these points and has to change with
    // them.
    slope({2.35, 0, 2.25}, {1.6, 0, 4.0});
    slope({1.6, 0, 4.0}, {0, 0, 4.85});
    m.Door(front, 1.9, 1.9, {0x9E3425}, white);
    // The crossed braces lie at y = 2.28, in front of the barn wall at 2.4, and span 3.55 to 5.25,
    // within the 1.9 wide door around x = 4.4.
    m.Beam({3.55, 2.28, 0.1}, {5.25, 2.28, 1.8}, 0.09, white, 4);
    m.Beam({5.25, 2.28, 0.1}, {3.55, 2.28, 1.8}, 0.09, white, 4);
    m.Windows(front.Band(2.6, 3.9), {.width = 0.8, .height = 0.8});
    m.Windows(barn.Left().Band(0.2, 2.2), {.columns = 3, .width = 0.8, .height = 0.8});

    const Vec3 silo{8.2, 6.0, 0};
    m.Cylinder(silo, 1.15, 5.2, grey, {.sides = 28});
    for (const float z : {1.2f, 2.6f, 4.0f}) m.Cylinder(silo + Vec3{0, 0, z}, 1.2, 0.16, slate, {.sides = 28});
    m.Dome(silo + Vec3{0, 0, 5.2}, 1.25, 1.0, red);
    m.Ball(silo + Vec3{0, 0, 6.3}, 0.15, gold);
}

void PorchHouse(Model& m) {
    const Paint boards = InCourses(white, 0.4), roof = InCourses(blue, 0.42);
    const Block house = m.Box({2.8, 3.6, 0.3, 4.6, 3.8, 3.5}, boards);
    m.GableRoof(house, 2.2, roof, boards, Axis::X, 0.45);
    const Block deck = m.Box({2.4, 1.9, 0, 5.4, 1.8, 0.35}, stone);
    // Posts start at 0.3, sunk into the deck that ends at 0.35, and reach 2.05, just past the top
    // of the block that carries the porch roof, 1.8 + 0.2.
    for (const float x : {2.7f, 4.2f, 6.0f, 7.5f}) m.Cylinder({x, 2.15, 0.3}, 0.14, 1.75, white, {.sides = 10});
    m.HipRoof({2.5, 2.0, 1.8, 5.2, 1.8, 0.2}, 0.5, roof, 0.15, 4.6);
    m.Steps(deck.Right(), 1.3, 0.35, 2, sand);
    m.Door(house.Right(), 0.9, 1.5, red, sand);
    m.Windows(house.Right().Span(0.1, 1.7).Band(0.1, 1.6), {.width = 0.7, .height = 0.9, .frame = sand});
    m.Windows(house.Right().Span(2.9, 4.5).Band(0.1, 1.6), {.width = 0.7, .height = 0.9, .frame = sand});
    m.Windows(house.Right().Band(2.35, 3.4), {.columns = 3, .width = 0.7, .height = 0.7, .frame = sand});
    m.Windows(house.Left(), {.columns = 2, .rows = 2, .width = 0.8, .height = 0.95, .frame = blue});
    m.Windows(house.Left().Band(3.6, 4.8), {.width = 0.7, .height = 0.7, .frame = blue, .arched = true});
    m.Chimney({6.3, 6.2, 4.5}, 2.1, brick);
    m.Tree({1.4, 8.3, 0}, 1.1);
}

void Diner(Model& m) {
    m.Box({1.6, 2.6, 0, 6.8, 4.8, 0.35}, stone);
    const Block base = m.Box({1.9, 2.9, 0.35, 6.2, 4.2, 0.9}, red, 0.25);
    const Block cabin = m.Box(base.Above(1.3), chrome, 0.25);
    const Panes window{.columns = 3, .width = 1.0, .height = 0.85, .frame = chrome, .sill = false, .border = 0.08};
    m.Windows(cabin.Left().Span(0.2, 4.0), window);
    // The two window groups leave 2.4 to 3.8 of the 6.2 wide wall free. The door, 1.0 wide around
    // the middle at 3.1, needs 2.6 to 3.6 of that.
    m.Windows(cabin.Right().Span(0.2, 2.4),
              {.columns = 2, .width = 0.9, .height = 0.85, .frame = chrome, .sill = false, .border = 0.08});
    m.Windows(cabin.Right().Span(3.8, 6.0),
              {.columns = 2, .width = 0.9, .height = 0.85, .frame = chrome, .sill = false, .border = 0.08});
    // The door is hung on the base, which is 0.9 high, yet is 1.9 tall. It runs on over the chrome
    // cabin, which works because base.Above(1.3) keeps the cabin flush with the base.
    m.Door(base.Right(), 1.0, 1.9, teal, white);
    const Block roof = m.Box(cabin.Above(0.45, 0.25), teal, 0.2);
    m.Box(roof.Above(0.35, -0.6), sand, 0.15);
    m.Box({6.3, 5.2, 3.2, 1.0, 1.0, 0.6}, grey);

    // The sign stands on its pole, higher than the diner.
    m.Cylinder({2.5, 2.1, 0}, 0.18, 8.2, chrome, {.sides = 12});
    m.Sign({{1.4, 2.0, 5.6}, {5.4, 2.0, 5.6}, 1.5}, 0.4, red, lamp);
    // Each star has a small wall of its own, one unit wide around 1.4 + u, giving middles at 2.2,
    // 3.4 and 4.6 along a sign that runs from 1.4 to 5.4. The foot of that wall is at 6.35, the
    // middle of the sign's height, since outlines are centred on the foot.
    for (const float u : {0.8f, 2.0f, 3.2f})
        m.Plate({{1.4f + u - 0.5f, 1.55, 6.35}, {1.4f + u + 0.5f, 1.55, 6.35}, 1}, StarShape(5, 0.42, 0.2), 0.06, 0.02,
                red, red);
    m.Plate({{1.5, 2.05, 8.0}, {3.5, 2.05, 8.0}, 1}, StarShape(5, 0.9, 0.42), 0.35, 0.12, gold, gold);
}

void FireStation(Model& m) {
    const Paint wall = InCourses(brick, 0.5);
    const Block hall = m.Box({1.9, 2.4, 0, 5.2, 5.0, 3.3}, wall);
    m.Box(hall.Above(0.4, 0.2), sand);
    // Both boxes start from the top of the hall, not one on the other. The slate is drawn in from
    // the edge and 0.1 higher than the sand, so it shows as a roof surface inside a pale border.
    m.Box(hall.Above(0.5, -0.25), slate);
    // The gates take 0.15 to 2.6 and 2.6 to 5.05 of the 5.2 wide front. Door and windows are
    // placed within their own gate, so they move together with it.
    for (const float u : {0.15f, 2.6f}) {
        const Wall gate = hall.Right().Span(u, u + 2.45f);
        m.Door(gate, 1.7, 2.0, red, white);
        m.Windows(gate.Band(1.1, 1.8),
                  {.columns = 3, .width = 0.4, .height = 0.4, .frame = red, .sill = false, .border = 0.05});
    }
    m.Sign(hall.Right().Span(1.2, 4.0).Band(2.45, 3.1), 0.15, white, red);
    m.Windows(hall.Left(), {.columns = 3, .width = 0.8, .height = 1.6, .frame = sand, .arched = true});

    const Block tower = m.Box({6.1, 5.4, 0, 2.2, 2.2, 6.4}, wall);
    const Panes bell{.width = 0.95, .height = 1.3, .frame = sand, .arched = true};
    // This Block is not drawn. It repeats the tower's plan from z = 4.5 to 6.3, so its faces
    // coincide with the tower's and the windows land near the top. The first Panes goes to the
    // left face, the second to the right.
    m.Windows(Block{tower.x, tower.y, 4.5, 2.2, 2.2, 1.8}, bell, bell);
    const Block cornice = m.Box(tower.Above(0.3, 0.2), sand);
    m.HipRoof(cornice, 1.5, teal, 0.1);
    m.Ball(cornice.TopMiddle() + Vec3{0, 0, 1.85}, 0.22, gold);
    m.Box({7.5, 2.6, 0, 0.5, 0.5, 0.7}, red, 0.15);
    m.Ball({7.75, 2.85, 0.75}, 0.27, red);
}

void Brownstones(Model& m) {
    const Paint fronts[] = {{0xA65A43}, {0xDDA25F}, {0x7D90A8}};
    const Paint doors[] = {teal, red, {0xF0C75A}};
    for (int i = 0; i < 3; i++) {
        // Houses are as wide as their spacing, 2.35, so they stand wall to wall from 1.5 to 8.55.
        // The f suffixes matter in braces like these: a computed double would not narrow to float
        // there and the code would not compile.
        const Block house = m.Box({1.5f + i * 2.35f, 3.3, 0, 2.35, 4.4, i == 1 ? 5.6f : 5.0f}, fronts[i]);
        const Block cornice = m.Box(house.Above(0.4, 0.12), i == 1 ? white : dark, 0.1);
        m.Box(cornice.Above(0.05, -0.3), {0x8A8791});
        // Bay windows: a shallow box in front of the upper storeys.
        const Block bay = m.Box({house.x + 0.2f, 2.95, 2.1, 1.25, 0.5, house.height - 2.4f}, fronts[i]);
        m.Box(bay.Above(0.15, 0.08), sand);
        m.Windows(bay.Right(), {.rows = 2, .width = 0.7, .height = 0.9, .frame = sand});
        // This column begins at 1.45, where the bay ends (0.2 + 1.25), and uses the bay's own
        // heights, 2.1 up to 0.3 below the top, so both rows keep level when a house gets taller.
        m.Windows(house.Right().Span(1.45, 2.3).Band(2.1, house.height - 0.3f),
                  {.rows = 2, .width = 0.45, .height = 0.9, .frame = sand, .border = 0.08});
        m.Windows(house.Right().Span(0.15, 1.25).Band(0.4, 1.8), {.width = 0.65, .height = 0.85, .frame = sand});
        const Wall entrance = house.Right().Span(1.3, 2.3);
        m.Steps(entrance, 0.9, 0.6, 3, sand);
        // The door starts 0.6 up the wall, the height the steps climb to; change the two together.
        m.Door(entrance.Band(0.6, 2.1), 0.6, 1.25, doors[i], white);
    }
    // The other left walls stand against a neighbour, so just the first house gets side windows.
    // The Block repeats that house's measurements, because the loop's variable is gone by now.
    m.Windows(Block{1.5, 3.3, 0, 2.35, 4.4, 5}.Left().Band(0.3, 4.9),
              {.columns = 2, .rows = 3, .width = 0.75, .height = 0.95, .frame = sand});
    m.Tree({1.2, 1.6, 0}, 0.8);
    m.Lantern({5.0, 1.4, 0}, 1.7);
}

void PicturePalace(Model& m) {
    const Block house = m.Box({1.9, 3.0, 0, 6.2, 5.0, 3.9}, sand);
    m.Box(house.Above(0.3, 0.15), red);
    // Starts at 4.1, a little inside the red cornice that ends at 3.9 + 0.3 = 4.2, so no gap can
    // show beneath it.
    const Block upper = m.Box({2.9, 3.9, 4.1, 4.2, 3.6, 1.2}, stone);
    m.Dome(upper.TopMiddle(), 1.75, 1.3, teal, {.sides = 32});
    m.Ball(upper.TopMiddle() + Vec3{0, 0, 1.4}, 0.2, gold);
    m.Windows(house.Left().Band(0.4, 3.6), {.columns = 4, .width = 0.6, .height = 2.4, .frame = white, .arched = true});
    m.Panel(house.Right().Band(0, 1.7).Span(0.6, 5.6), 0.1, glass);
    // The gold strips stand out 0.2 against the 0.1 of the glass they cross. Panels that overlap
    // on one wall need different depths for the upper one to show; the dark marks on the canopy
    // use 0.09 over 0.06 in the same way.
    for (const float u : {0.6f, 2.2f, 3.8f, 5.4f}) m.Panel(house.Right().Band(0, 1.8).Span(u, u + 0.25f), 0.2, gold);
    // The canopy and its bulbs.
    const Block canopy = m.Box({2.0, 1.6, 1.8, 6.0, 1.5, 0.9}, red, 0.1);
    m.Panel(canopy.Right().Band(0.2, 0.7).Span(0.2, 5.8), 0.06, lamp);
    m.Panel(canopy.Left().Band(0.2, 0.7).Span(0.15, 1.35), 0.06, lamp);
    for (int i = 0; i < 4; i++)
        m.Panel(canopy.Right().Band(0.3, 0.6).Span(0.7f + i * 1.25f, 1.45f + i * 1.25f), 0.09, dark, 0.02);
    // The tall sign.
    const Block sign = m.Box({4.5, 2.0, 2.7, 1.0, 1.1, 5.2}, red, 0.1);
    // Five lit fields, one per unit of height. The last ends at 4.98, inside the sign's 5.2.
    for (int i = 0; i < 5; i++) {
        m.Panel(sign.Right().Band(0.25f + i, 0.98f + i).Span(0.16, 0.84), 0.08, lamp);
        m.Panel(sign.Left().Band(0.25f + i, 0.98f + i).Span(0.2, 0.9), 0.08, lamp);
    }
    m.Plate({{4.0, 2.4, 8.7}, {6.0, 2.4, 8.7}, 1}, StarShape(5, 0.95, 0.45), 0.4, 0.14, gold, gold);
}

void Warehouse(Model& m) {
    const Paint wall = InCourses(brick, 0.6);
    const Block house = m.Box({2.0, 2.0, 0, 6.0, 6.0, 5.2}, wall);
    const Panes window{
        .columns = 4, .rows = 2, .width = 0.95, .height = 1.15, .frame = sand, .arched = true, .border = 0.1};
    // An undrawn Block on the house's plan, starting at 1.9 where the sand band ends, so the
    // windows stand on that band.
    m.Windows(Block{2, 2, 1.9, 6, 6, 3.2}, window, window);
    m.Panel(house.Left().Band(1.65, 1.9), 0.12, sand);
    m.Panel(house.Right().Band(1.65, 1.9), 0.12, sand);
    m.Door(house.Right().Span(0.5, 2.7), 1.5, 1.3, teal, dark);
    m.Door(house.Right().Span(3.3, 5.5), 1.5, 1.3, teal, dark);
    m.Windows(house.Left().Band(0.3, 1.5), {.columns = 4, .width = 0.95, .height = 0.7, .frame = sand});
    m.Box(house.Above(0.35, 0.2), sand);
    m.Box(house.Above(0.4, -0.2), {0x7B7480});
    m.Box({2.7, 2.9, 5.5, 1.4, 1.6, 0.8}, grey);

    const Vec3 tank{5.6, 5.6, 7.0};
    // Four legs splay outwards, from 0.9 at the tank to about 1.04 at the foot. They start at z =
    // 5.4, inside the roof that ends at 5.6, and end 0.1 inside the tank.
    for (const float x : {-0.9f, 0.9f})
        for (const float y : {-0.9f, 0.9f})
            m.Beam(tank + Vec3{x * 1.15f, y * 1.15f, -1.6}, tank + Vec3{x, y, 0.1}, 0.13, dark, 6);
    m.Cylinder(tank, 1.6, 2.0, wood, {.sides = 24, .stripe = Paint{0x935F33}, .stripes = 24});
    for (const float z : {0.3f, 1.5f}) m.Cylinder(tank + Vec3{0, 0, z}, 1.66, 0.16, dark, {.sides = 32});
    m.Cone(tank + Vec3{0, 0, 2}, 1.85, 1.2, slate, {.sides = 32});
    m.Ball(tank + Vec3{0, 0, 3.25}, 0.18, red);
}

void WhiteChurch(Model& m) {
    const Paint boards = InCourses(white, 0.45), roof = InCourses(slate, 0.45);
    m.Box({1.7, 2.2, 0, 6.6, 5.8, 0.3}, stone);
    const Block nave = m.Box({3.2, 3.2, 0.3, 4.8, 3.8, 3.0}, boards);
    m.GableRoof(nave, 2.4, roof, boards, Axis::X, 0.35);
    m.Windows(nave.Right().Span(0.9, 4.7), {.columns = 3, .width = 0.65, .height = 1.7, .frame = sand, .arched = true});

    const Block tower = m.Box({2.0, 4.0, 0.3, 2.2, 2.2, 5.4}, boards);
    m.Door(tower.Left(), 1.0, 1.7, red, sand);
    m.Steps(tower.Left(), 1.4, 0.1, 1, sand);
    m.Windows(tower.Left().Band(2.6, 4.6), {.width = 0.8, .height = 1.4, .frame = sand, .arched = true});
    // The inner Box draws the sand ledge and returns it, and the belfry is then set on that ledge
    // rather than directly on the tower.
    const Block belfry = m.Box(m.Box(tower.Above(0.25, 0.2), sand).Above(1.6, -0.4), boards);
    m.Windows(belfry, {.width = 0.8, .height = 1.1, .frame = sand, .arched = true},
              {.width = 0.8, .height = 1.1, .frame = sand, .arched = true});
    m.HipRoof(belfry, 4.0, slate, 0.25);
    const Vec3 tip = belfry.TopMiddle() + Vec3{0, 0, 4.1};
    m.Beam(tip, tip + Vec3{0, 0, 1.1}, 0.09, gold);
    // The crossbar runs along (1, -1), square to the line of sight, so the cross is seen at full
    // width.
    m.Beam(tip + Vec3{-0.3, 0.3, 0.75}, tip + Vec3{0.3, -0.3, 0.75}, 0.09, gold);
    m.Tree({8.7, 1.9, 0}, 0.9);
}

void Capitol(Model& m) {
    m.Box({1.0, 1.9, 0, 8.0, 6.6, 0.45}, stone);
    const Block house = m.Box({1.5, 3.2, 0.45, 7.0, 4.8, 2.6}, white);
    m.Windows(house, {.columns = 4, .width = 0.6, .height = 1.5, .frame = sand},
              {.columns = 7, .width = 0.5, .height = 1.5, .frame = sand, .border = 0.1});
    const Block ledge = m.Box(house.Above(0.3, 0.2), sand);
    m.Box(ledge.Above(0.2, -0.5), {0xC3C2C0});
    // The porch: columns under a gable.
    for (int i = 0; i < 6; i++) m.Cylinder({3.35f + i * 0.66f, 2.35, 0.45}, 0.2, 2.5, white, {.sides = 14});
    // The beam rests where the columns end, 0.45 + 2.5 = 2.95, and shares their middle at x = 5.
    // It reaches back to y = 3.6, past the house front at 3.2, so the porch joins the building.
    const Block beam = m.Box({2.95, 2.0, 2.95, 4.1, 1.6, 0.35}, sand);
    m.GableRoof(beam, 1.0, {0xC3C2C0}, white, Axis::Y, 0.1);
    m.Steps({{3.0, 2.0, 0}, {7.0, 2.0, 0}, 1}, 3.6, 0.45, 3, sand);
    // The dome on its ring of columns.
    const Vec3 middle{5, 5.6, 3.4};
    // Heights from here on count from middle. The drum and its columns both end at 2.1, where the
    // next ring begins. The columns stand at radius 1.85, between the drum's 1.5 and the 2.2 of
    // the base. Upper parts overlap slightly: the dome ends at 4.65, while the cylinder on it
    // starts at 4.5.
    m.Cylinder(middle, 2.2, 0.6, sand, {.sides = 32});
    m.Cylinder(middle, 1.5, 2.1, Glass(0x5D7691), {.sides = 24});
    m.Columns(middle + Vec3{0, 0, 0.6}, 1.85, 1.5, 0.16, 18, white);
    m.Cylinder(middle + Vec3{0, 0, 2.1}, 2.1, 0.28, sand, {.sides = 32});
    m.Dome(middle + Vec3{0, 0, 2.35}, 1.9, 2.3, white, {.sides = 32});
    m.Cylinder(middle + Vec3{0, 0, 4.5}, 0.5, 0.8, sand, {.sides = 16});
    m.Dome(middle + Vec3{0, 0, 5.3}, 0.55, 0.55, gold);
    m.Beam(middle + Vec3{0, 0, 5.7}, middle + Vec3{0, 0, 6.8}, 0.1, gold, 6, 0.04);
}

void SeasideHotel(Model& m) {
    const Paint pink{0xF2A08F}, rose{0xDF7F70};
    const Block base = m.Box({1.7, 2.2, 0, 6.6, 6.0, 1.4}, rose, 0.25);
    m.Windows(base.Left(), {.columns = 4, .width = 1.0, .height = 0.8, .frame = white});
    m.Panel(base.Right().Band(0, 1.1).Span(2.0, 4.6), 0.08, Glass(0x3E6E86));
    // Draws a block of several floors and returns its body, so the next tier can be set on it.
    // left and right are the window columns for the two visible faces. A ledge is centred on the
    // top of each floor: with z = 1.4, height 3.3 and three rows, the first is centred at 2.5 and
    // the last at the roof, 4.7. Height is multiplied before dividing by rows, as i / rows alone
    // would be an integer division and give 0 below the last floor.
    const auto storeys = [&](const Block& block, int rows, int left, int right) {
        const Block body = m.Box(block, pink, 0.25);
        const Panes window{
            .columns = left, .rows = rows, .width = 0.7, .height = 0.62, .frame = white, .sill = false, .border = 0.07};
        Panes other = window;
        other.columns = right;
        m.Windows(body, window, other);
        // Teal ledges above each row of windows.
        for (int i = 1; i <= rows; i++)
            m.Box({block.x - 0.15f, block.y - 0.15f, block.z + block.height * i / rows - 0.1f, block.width + 0.3f,
                   block.depth + 0.3f, 0.2},
                  teal, 0.08);
        return body;
    };
    const Block lower = storeys({2.2, 2.7, 1.4, 5.6, 5.0, 3.3}, 3, 4, 4);
    const Block upper = storeys(lower.Above(2.2, -0.9), 2, 3, 3);
    m.Box(upper.Above(0.9, -0.8), rose, 0.2);
    m.Box({3.3, 1.3, 1.2, 3.4, 1.4, 0.3}, teal, 0.12);
    m.Cylinder({3.6, 1.6, 0}, 0.1, 1.2, white, {.sides = 8});
    m.Cylinder({6.4, 1.6, 0}, 0.1, 1.2, white, {.sides = 8});
    // The neon fin runs up the front and over the roof.
    const Block fin = m.Box({4.7, 2.0, 1.5, 0.6, 1.9, 7.9}, teal, 0.12);
    m.Panel(fin.Right().Band(0.4, 7.5).Span(0.18, 0.42), 0.08, Lamp(0xFF8FB4));
    for (int i = 0; i < 4; i++)
        m.Panel(fin.Left().Band(4.3f + i * 0.85f, 4.95f + i * 0.85f).Span(0.35, 1.55), 0.08, lamp);
}

void ProwBuilding(Model& m) {
    const Paint face{0xE2C59B}, trim{0xF1E2C4};
    // The sharp edge of the building points at the viewer.
    const Model::Outline plan{{2.1, 1.7}, {8.6, 4.7}, {8.2, 8.2}, {4.7, 8.6}, {1.7, 2.1}};
    // Returns a copy of the plan scaled about (5.3, 5.3), so plinth, walls and trims stay
    // parallel. At 1.14 the corner (2.1, 1.7) moves out to about (1.65, 1.2).
    const auto ring = [&](float size) {
        Model::Outline outline = plan;
        for (Vec2& p : outline) p = {5.3f + (p.x - 5.3f) * size, 5.3f + (p.y - 5.3f) * size};
        return outline;
    };
    // Gives the two long walls the viewer sees, from left to right. The indices depend on the
    // order of plan: corners 4 and 0 are the ends of the narrow front edge, so reordering the
    // outline would put windows on the wrong sides.
    const auto walls = [&](float size, float z, float height) {
        const auto at = [&](int i) { return Vec3{ring(size)[i].x, ring(size)[i].y, z}; };
        return std::array{Wall{at(3), at(4), height}, Wall{at(0), at(1), height}};
    };
    m.Prism(ring(1.02), 0, 1.6, stone);
    m.Prism(ring(1.07), 1.6, 0.25, trim);
    m.Prism(ring(1.0), 1.8, 6.6, face);
    m.Prism(ring(1.05), 6.4, 0.22, trim);
    m.Prism(ring(1.08), 8.4, 0.3, trim);
    m.Prism(ring(1.14), 8.7, 0.35, trim);
    m.Prism(ring(1.0), 9.05, 0.1, {0x9AA3AD});
    for (const Wall& wall : walls(1.0, 2.0, 4.3))
        m.Windows(wall, {.columns = 5, .rows = 3, .width = 0.7, .height = 0.95, .frame = trim, .border = 0.1});
    for (const Wall& wall : walls(1.0, 6.7, 1.6))
        m.Windows(wall, {.columns = 5, .width = 0.75, .height = 1.2, .frame = trim, .arched = true, .border = 0.1});
    // The size has to match the plinth's 1.02; at 1.0 these windows would lie behind the stone.
    for (const Wall& wall : walls(1.02, 0.1, 1.4))
        m.Windows(wall, {.columns = 5, .width = 0.95, .height = 1.0, .frame = teal, .sill = false});
    m.Flag({3.6, 3.6, 9.1}, 3.0, red);
    m.Box({6.0, 6.0, 9.1, 1.3, 1.3, 0.7}, stone);
}

void GardenTower(Model& m) {
    const Paint pane = Glass(0x3E86A8);
    constexpr float back = 8.4f;  // all steps end there
    // A glass block whose front corner is at (front, front), with a pale edge around its roof.
    const auto step = [&](float front, float foot, float height, int columns, int rows) {
        // Steps share the back corner, so a larger front gives a smaller block: 6.7, 5.1 and 3.5
        // wide.
        const float size = back - front;
        const Block body = m.Box({front, front, foot, size, size, height}, {0x42708A}, 0.02);
        m.GlassWall(body.Left(), columns, rows, white, pane, 0.16);
        m.GlassWall(body.Right(), columns, rows, white, pane, 0.16);
        return m.Box(body.Above(0.25, 0.1), white);
    };
    m.Box(Centred(7.2, 7.2, 0.5), sand);
    // step returns the white edge, not the glass body, so Top() includes its 0.25: 0.5 + 2.7 +
    // 0.25 = 3.45. Each foot is the previous top, which means these calls must stay in order and a
    // taller lower step lifts everything above.
    const float low = step(1.7f, 0.5f, 2.7f, 6, 3).Top();
    const float middle = step(3.3f, low, 3.0f, 4, 3).Top();
    const float high = step(4.9f, middle, 3.4f, 3, 4).Top();
    // Gardens on the roofs in front of the next step.
    for (const auto& [front, roof] : {std::pair{1.7f, low}, {3.3f, middle}}) {
        // Two hedges form an L along the visible edges of the terrace. The trees keep within about
        // 1 of an outer edge, because the next step begins 1.6 further in.
        m.Hedge({front + 0.1f, front + 0.1f, roof, 0.5, back - front - 0.3f, 0.45});
        m.Hedge({front + 0.1f, front + 0.1f, roof, back - front - 0.3f, 0.5, 0.45});
        m.Tree({front + 0.85f, front + 0.85f, roof}, 0.62);
        m.Tree({front + 0.9f, back - 1.0f, roof}, 0.55);
        m.Tree({back - 1.0f, front + 0.9f, roof}, 0.55);
    }
    m.Hedge({5.1, 5.1, high, 3.1, 3.1, 0.3});
    m.Tree({6.0, 6.9, high}, 0.7);
    m.Tree({7.0, 5.9, high}, 0.6);
}

void SpireTower(Model& m) {
    const Paint face{0xEBDDC2}, crown{0x8FA6B8};
    // A tower section: pale piers with dark strips of glass between.
    const auto setback = [&](const Block& block, int strips) {
        const Block body = m.Box(block, face);
        for (const Wall& wall : {body.Left(), body.Right()}) {
            const float step = wall.Width() / strips;
            for (int i = 0; i < strips; i++) {
                // Glass fills the middle 52 percent of its share of the wall, leaving a pier
                // between strips twice as wide as the one at the corner. On a wall 6.6 wide with 6
                // strips, a share is 1.1 and the glass 0.57. The band needs a block higher than
                // 0.35, or its top would fall below its foot.
                const Wall strip = wall.Span(step * (i + 0.24f), step * (i + 0.76f)).Band(0.15, wall.height - 0.2f);
                // One pane for each full 0.75 of height: the 5.0 high shaft has a strip of 4.65
                // and gets 6. The top section has 0.55, which rounds down to 0, so max keeps one
                // pane.
                m.GlassWall(strip, 1, std::max(1, int(strip.height / 0.75f)), crown, glass, 0.06);
            }
        }
        // The cap is drawn but body is returned, so the next section starts at the same height as
        // the cap and rises through it, leaving a pale rim.
        m.Box(body.Above(0.2, 0.08), white);
        return body;
    };
    const Block foot = setback(Centred(6.6, 6.6, 1.6), 6);
    const Block lower = setback(foot.Above(2.6, -0.8), 5);
    const Block shaft = setback(lower.Above(5.0, -0.75), 4);
    const Block upper = m.Box(shaft.Above(1.0, -0.4), crown);
    const Block top = setback(upper.Above(0.9, -0.3), 3);
    m.HipRoof(top, 1.5, crown, 0, 0.3);
    m.Beam(top.TopMiddle() + Vec3{0, 0, 1.4}, top.TopMiddle() + Vec3{0, 0, 3.6}, 0.2, gold, 8, 0.03);
    m.Door(foot.Right(), 1.2, 1.3, gold, white);
}

void TorchStatue(Model& m) {
    const Paint folds{0x5AA88E};
    m.Prism(StarShape(8, 4.6, 3.4, {5, 5}), 0, 1.0, sand, 0.96);
    m.Prism(StarShape(8, 4.15, 3.05, {5, 5}), 1.0, 0.08, {0x7DB656});
    const Block base = m.Box(Centred(3.9, 3.9, 0.7, {5, 5, 1}), stone);
    m.Prism({{3.4, 3.4}, {6.6, 3.4}, {6.6, 6.6}, {3.4, 6.6}}, base.Top(), 2.6, sand, 0.8);
    const Block plinth = m.Box(Centred(3.0, 3.0, 0.35, {5, 5, 4.3}), white);
    // Not drawn, just a place for the windows. The pedestal leans inwards, from 3.2 wide to 0.8 of
    // that, so an upright plane 2.9 wide meets it near the windows' mid-height.
    const Block face = Centred(2.9, 2.9, 2.2, {5, 5, 1.9});
    m.Windows(face, {.width = 0.7, .height = 1.1, .frame = white, .arched = true},
              {.width = 0.7, .height = 1.1, .frame = white, .arched = true});

    // A robe in folds, from its hem to the shoulders.
    const Vec3 feet = plinth.TopMiddle();
    m.Lathe(feet, {{1.1, 0}, {1.0, 0.9}, {0.85, 2.4}, {0.95, 3.3}, {0.75, 3.9}, {0.3, 4.2}}, copper,
            {.sides = 24, .stripe = folds, .stripes = 12, .twist = 1.5});
    const Vec3 head = feet + Vec3{0, 0, 4.75};
    m.Ball(head, 0.52, copper, 1.15);
    m.Cylinder(head + Vec3{0, 0, 0.2}, 0.58, 0.18, folds, {.sides = 20});
    for (int i = -3; i <= 3; i++) {  // rays of the crown, spread towards the viewer
        const float angle = i * tau / 15;
        // The rays fan out in steps of 24 degrees, up to 72 to either side of upright, in the
        // plane the viewer sees face on. They start at 0.4, inside the head of radius 0.52, so
        // their roots are hidden.
        const Vec3 ray = Unit({1, -1, 0}) * std::sin(angle) + Vec3{0, 0, std::cos(angle)};
        m.Beam(head + ray * 0.4f, head + ray * 1.25f, 0.13, copper, 6, 0.03);
    }
    // The raised arm with the torch, and the tablet in the other.
    const Vec3 hand = feet + Vec3{0.95, -0.95, 6.2};
    m.Beam(feet + Vec3{0.5, -0.5, 3.5}, hand, 0.34, copper, 12, 0.22);
    m.Lathe(hand, {{0.15, -0.3}, {0.2, 0}, {0.5, 0.25}, {0.5, 0.4}}, copper, {.sides = 16});
    // The flame starts at 0.4, the upper edge of the cup drawn just before it; both are measured
    // from hand, so moving hand carries the whole torch along.
    m.Lathe(hand + Vec3{0, 0, 0.4}, {{0.35, 0}, {0.48, 0.35}, {0.3, 0.85}, {0.02, 1.4}}, Lamp(0xFFC23A), {.sides = 16});
    m.Beam(feet + Vec3{-0.6, 0.4, 3.4}, feet + Vec3{-1.0, 0, 2.6}, 0.3, copper, 10);
    m.Box({feet.x - 1.35f, feet.y - 0.5f, feet.z + 2.1f, 0.25, 0.9, 1.3}, folds, 0.05);
}

}  // namespace

// Nothing is drawn here: the table pairs a display name with a function, to be called later with a
// Model. A new building needs its function above and an entry here, as the functions are not
// visible outside. The named fields must stay in the order in which Country declares them.
Country DescribeCountry() {
    return {.code = "US",
            .garden = {0x8CC35A, 0x9A7048},
            .street = {0xE0C48E, 0xB08A62},
            .paving = {0xC4CAD3, 0x8F98A8},
            .gilded = {0xF0D9A0, 0xC08A32},
            .empty = 0xE6DAC0,
            .sky = {0x7CC6EC, 0xFCE8C8},
            .buildings = {{
                {"Hot-dog stand", HotDogStand},
                {"Log cabin", LogCabin},
                {"Red barn", RedBarn},
                {"Porch house", PorchHouse},
                {"Diner", Diner},
                {"Fire station", FireStation},
                {"Brownstones", Brownstones},
                {"Picture palace", PicturePalace},
                {"Warehouse", Warehouse},
                {"White church", WhiteChurch},
                {"Capitol", Capitol},
                {"Seaside hotel", SeasideHotel},
                {"Prow building", ProwBuilding},
                {"Garden tower", GardenTower},
                {"Spire tower", SpireTower},
                {"Torch statue", TorchStatue},
            }}};
}
