/*
 * Builds sixteen small models of British buildings and hands them out by name through a table in
 * DescribeCountry. A typical builder draws a Block with Box, then derives its walls, roof and
 * upper storeys from the Block that Box returns, so moving the first box carries those along,
 * while parts given as plain numbers stay behind. Heights run up z from the ground at 0. Detail
 * goes on the sides facing low x (Left) and low y (Right), which meet at the near corner. Builders
 * share the constant paints below and keep no state between calls.
 */
#include "tools/art/kit/Outlines.h"
#include "tools/art/theme/Country.h"

// Brick, steep slate, chimneys with pots.

namespace {

constexpr Paint brick{0xC8744B}, stone{0xE0D4BC}, paleStone{0xF0E8D6}, yellowStone{0xDDB778};
constexpr Paint slate{0x5D6D85}, timber{0x4B3B36}, red{0xD8392F}, green{0x2F6B52}, lead{0x9CB0B8};
constexpr Paint white{0xF7F1E4}, darkStone{0xBFB094}, grass{0x62A557}, navy{0x33507E};
constexpr Paint iron{0x454A58}, pavement{0xB9BBB8}, water{0x5FAFD0}, pink{0xEE8FA6};
constexpr Paint gold = Metal(0xF2B632), glass = Glass(0x4A6685), lamp = Lamp(0xFFE7A0);
// These three are built from paints declared above, so they must stay below them. Builders that
// need another base colour make their own coursed paint locally in the same way.
constexpr Paint slates = InCourses(slate, 0.4), bricks = InCourses(brick, 0.5);
constexpr Paint masonry = InCourses(stone, 0.75);

// Black beams on a wall: posts, two rails, and a slanting brace at each end.
void Timber(Model& m, const Wall& wall, int fields) {
    // The wall is split into equal fields, so `fields` must be at least 1. The 5.6 wide front of
    // the inn with 4 fields gives posts 1.4 apart.
    const float width = wall.Width(), height = wall.height, field = width / fields;
    m.OnWall(wall, [&] {
        // N fields need N + 1 posts, hence the `<=`. Each post is 0.24 wide and shifted back by
        // half of that, so it is centred on its field line. The depth from -0.1 to 0.05 sinks the
        // back of the post into the wall and leaves no gap behind it.
        for (int i = 0; i <= fields; i++) m.Box({i * field - 0.12f, -0.1, 0, 0.24, 0.15, height}, timber, 0.02);
        // Rails reach 0.13 out against 0.1 for the posts. The 0.03 difference keeps the two front
        // faces from lying in the same plane where they cross.
        for (const float z : {0.0f, height - 0.24f}) m.Box({-0.1, -0.13, z, width + 0.2f, 0.18, 0.24}, timber, 0.02);
        // The braces mirror each other: both start low at an outer corner and rise inwards to the
        // first post line from that end. Callers that add windows should therefore leave the two
        // end fields free.
        m.Beam({0.05, -0.05, 0.2}, {field, -0.05, height - 0.2f}, 0.12, timber, 4);
        m.Beam({width - 0.05f, -0.05, 0.2}, {width - field, -0.05, height - 0.2f}, 0.12, timber, 4);
    });
}

// A slender pyramid on a post, as on the corners of towers.
void Pinnacle(Model& m, Vec3 foot, float height, Paint paint, float size = 0.5f) {
    // The post takes 35% of the height and the roof the other 65%, so the tip ends at `height`
    // above the foot whatever the size. A height of 2.0 gives a 0.7 post under a 1.3 roof.
    const Block post = m.Box(Centred(size, size, height * 0.35f, foot), paint, 0.03);
    m.HipRoof(post, height * 0.65f, paint, 0.06);
}

// Draws one block eight times, turned about the vertical axis through `foot` in steps of 45
// degrees, which closes the circle. The block is placed on the +x side, from radius - 0.3 to
// radius + 0.02, so it slightly overlaps the rim it stands on. `foot` must be the centre of the
// tower at the height of its top.
void RoundBattlements(Model& m, Vec3 foot, float radius, Paint paint) {
    for (int i = 0; i < 8; i++)
        m.Within(Turned(i * 45.0f + 22, foot),
                 [&] { m.Box({foot.x + radius - 0.3f, foot.y - 0.24f, foot.z, 0.32, 0.48, 0.5}, paint, 0.04); });
}

void PhoneBox(Model& m) {
    m.Box({2.6, 2.6, 0, 4.8, 4.8, 0.25}, pavement);
    const Block plinth = m.Box({3.45, 3.45, 0.25, 3.1, 3.1, 0.35}, {0xB52C24});
    // Above stacks a new block on the old one and grows it by the second number on each side; a
    // negative number shrinks it. Here the 3.1 wide plinth carries a box of 3.1 - 2 * 0.12 = 2.86.
    const Block box = m.Box(plinth.Above(4.9, -0.12), red, 0.12);
    // Only the two faces towards the viewer get panes. Band and Span are measured from the wall's
    // own foot and start, so the sign at 4.2 to 4.72 sits above the panes, which end by 3.95, and
    // under the box top at 4.9.
    for (const Wall& wall : {box.Left(), box.Right()}) {
        m.Windows(wall.Span(0.2, wall.Width() - 0.2f).Band(0.35, 3.95), {.columns = 3,
                                                                         .rows = 5,
                                                                         .width = 0.62,
                                                                         .height = 0.56,
                                                                         .frame = red,
                                                                         .glass = Glass(0x9CC3D6),
                                                                         .sill = false,
                                                                         .border = 0.05});
        m.Panel(wall.Band(4.2, 4.72).Span(0.3, wall.Width() - 0.3f), 0.08, lamp);
    }
    const Block cornice = m.Box(box.Above(0.28, 0.16), red, 0.1);
    m.Box(cornice.Above(0.3, -0.2), red, 0.2);
    // The dome starts 0.2 above the cornice, inside the 0.3 slab drawn just before, so no gap
    // shows. Its 2.7 diameter fits on that slab, which is 2.78 wide. It ends at 0.85, and the ball
    // centred at 0.95 with radius 0.2 dips into it.
    m.Dome(cornice.TopMiddle() + Vec3{0, 0, 0.2}, 1.35, 0.65, red, {.sides = 24});
    m.Ball(cornice.TopMiddle() + Vec3{0, 0, 0.95}, 0.2, gold);

    const Vec3 letters{8.1, 2.4, 0};
    m.Cylinder(letters, 0.66, 0.25, iron);
    // The parts of the pillar overlap a little: the body ends at 2.35 while the collar starts at
    // 2.3, and the collar ends at 2.52 while the dome starts at 2.5. Keep such overlaps when
    // changing a height, or a slit will open between the parts.
    m.Cylinder(letters + Vec3{0, 0, 0.25}, 0.56, 2.1, red);
    m.Cylinder(letters + Vec3{0, 0, 2.3}, 0.68, 0.22, red);
    m.Dome(letters + Vec3{0, 0, 2.5}, 0.62, 0.32, red);
    m.Box({letters.x - 0.75f, letters.y - 0.4f, 1.75, 0.3, 0.75, 0.16}, iron, 0.02);
    m.Box({letters.x - 0.4f, letters.y - 0.75f, 1.0, 0.75, 0.3, 0.6}, white, 0.02);
}

void ThatchedCottage(Model& m) {
    const Paint straw = InCourses({0xE0B659}, 0.3), ridge{0xB98F42};
    const Block house = m.Box({2.3, 3.1, 0, 5.4, 4.0, 2.4}, white, 0.12);
    const Block eaves = m.Box(house.Above(0.5, 0.6), straw, 0.22);
    m.HipRoof(eaves, 2.5, straw, -0.08, 3.4);
    // The ridge straddles the top of the roof: walls 2.4, eaves 0.5 and roof 2.5 put the peak at
    // 5.4, and this box spans 5.2 to 5.5. Its position is written out, so it has to follow by hand
    // if the house moves or a height changes.
    m.Box({3.2, 4.85, 5.2, 3.6, 0.5, 0.3}, ridge, 0.12);
    // The thatched roof is raised over a dormer window.
    m.Beam({4.1, 2.42, 3.0}, {4.1, 4.6, 3.0}, 0.95, straw, 20);
    // This wall stands in the plane y 2.42, where the straw beam above begins, so the window
    // closes the round front end of the dormer.
    m.Windows({{3.4, 2.42, 2.6}, {4.8, 2.42, 2.6}, 0.9}, {.width = 0.8, .height = 0.6, .frame = timber});
    m.Windows(house.Left().Band(0.3, 2.1), {.columns = 2, .width = 0.9, .height = 0.95, .frame = timber});
    m.Windows(house.Right().Span(0.4, 3.4).Band(0.3, 2.1),
              {.columns = 2, .width = 0.85, .height = 0.95, .frame = timber});
    m.Door(house.Right().Span(3.5, 5.1), 0.95, 1.75, green, timber);
    m.Chimney({6.7, 5.6, 3.4}, 2.5, brick, 1);
    const Paint flowers[] = {pink, grass, {0xF4D35E}, grass};
    // Grass appears twice in the list of four, so each second ball is green between the coloured
    // ones. The last ball is centred at x 5.38 and stops short of the door's stretch of wall,
    // which starts at 2.3 + 3.5 = 5.8.
    for (int i = 0; i < 7; i++) m.Ball({2.5f + i * 0.48f, 2.55, 0.24}, 0.31, flowers[i % 4]);
    m.Tree({1.5, 8.4, 0}, 1.2);
}

void CornerShop(Model& m) {
    const Block house = m.Box({2.5, 3.1, 0, 5.0, 4.3, 4.3}, bricks);
    m.GableRoof(house, 2.1, slates, bricks, Axis::Y, 0.3);
    const Wall front = house.Right(), side = house.Left();
    m.Panel(front.Band(0, 2.1), 0.2, navy);
    m.Windows(front.Span(0.15, 3.2).Band(0.35, 1.75),
              {.columns = 2, .width = 1.2, .height = 1.1, .frame = white, .glass = lamp, .border = 0.1});
    // The door gets a wall of its own at y 2.9: the house front is at 3.1 and the navy panel is
    // 0.2 thick. The awning uses the same plane by growing the house 0.2 with Around. Change the
    // three together.
    m.Door({{5.9, 2.9, 0}, {7.3, 2.9, 0}, 2}, 0.9, 1.7, red, white);
    m.Awning(house.Around(4.3, 0.2).Right(), 2.75, 1.5, red, white, 8);
    m.Windows(front.Band(2.7, 4.2), {.columns = 3, .width = 0.75, .height = 0.95});
    m.Windows(side.Band(0.3, 4.2), {.columns = 2, .rows = 2, .width = 0.85, .height = 1.05});
    // This band lies above the 4.3 high wall on purpose. With the ridge along y, the gable faces
    // the front and rises to 4.3 + 2.1 = 6.4, so the arched window lands inside the gable.
    m.Windows(front.Band(4.5, 5.6), {.width = 0.7, .height = 0.8, .arched = true});
    m.Chimney({3.6, 6.0, 5}, 2.0, brick, 2);
    // Crates of fruit on the pavement.
    const Paint fruit[] = {{0xF2A03D}, {0x8CBF4F}, {0xE0503F}};
    for (int i = 0; i < 3; i++) {
        const Block crate = m.Box({2.5f + i * 1.05f, 1.5, 0, 0.9, 0.75, 0.5}, {0xB98550}, 0.03);
        // The two bits of k choose the corner of the crate: k % 2 picks the side in x and k / 2
        // the side in y. For k = 2 that gives left and back, at (-0.22, 0.17).
        for (int k = 0; k < 4; k++)
            m.Ball(crate.TopMiddle() + Vec3{k % 2 ? 0.22f : -0.22f, k / 2 ? 0.17f : -0.17f, 0.05}, 0.22, fruit[i]);
    }
}

void OldInn(Model& m) {
    const Paint tiles = InCourses({0xB4553F}, 0.4);
    const Block ground = m.Box({2.4, 3.0, 0, 4.8, 4.4, 1.9}, InCourses({0xAD5F45}, 0.45));
    // The upper floor grows by 0.4 on each side and so overhangs the ground floor. It becomes 5.6
    // by 5.2, starting at x 2.0 and y 2.6, and the beams in the gable below are placed against
    // that front.
    const Block upper = m.Box(ground.Above(2.0, 0.4), white, 0.04);
    for (const Wall& wall : {upper.Left(), upper.Right()}) {
        Timber(m, wall, 4);
        // The 4 must match the field count passed to Timber. The windows then take the two middle
        // fields, and the end fields stay free for the slanting braces.
        const float field = wall.Width() / 4;
        m.Windows(
            wall.Span(field, 3 * field).Band(0.3, 1.75),
            {.columns = 2, .width = 0.8, .height = 0.9, .frame = timber, .glass = Glass(0xC79B55), .border = 0.1});
    }
    m.GableRoof(upper, 2.9, tiles, white, Axis::Y, 0.35);
    // The gable beams stand at about y 2.55, just ahead of the upper wall at 2.6, and centre on x
    // 4.8, the middle of the house. The tip at 6.5 stays below the roof peak of 3.9 + 2.9 = 6.8.
    const Vec3 tip{4.8, 2.5, 6.5};
    m.Beam({4.8, 2.55, 3.9}, tip, 0.13, timber, 4);
    m.Beam({2.9, 2.55, 4.0}, {4.8, 2.55, 5.3}, 0.12, timber, 4);
    m.Beam({6.7, 2.55, 4.0}, {4.8, 2.55, 5.3}, 0.12, timber, 4);
    m.Door(ground.Right().Span(2.6, 4.4), 1.05, 1.6, green, timber);
    m.Windows(ground.Right().Span(0.3, 2.5).Band(0.4, 1.7),
              {.columns = 2, .width = 0.75, .height = 0.85, .glass = lamp});
    m.Windows(ground.Left().Band(0.4, 1.7), {.columns = 2, .width = 1.0, .height = 0.85});
    m.Chimney({6.4, 6.3, 4.6}, 2.4, brick, 2);

    // The sign hangs from a separate post.
    m.Cylinder({8.2, 2.0, 0}, 0.13, 4.1, timber, {.sides = 8});
    m.Beam({8.2, 2.0, 3.85}, {6.9, 2.0, 3.85}, 0.09, timber, 6);
    m.Sign({{6.75, 2.05, 2.35}, {8.05, 2.05, 2.35}, 1.35}, 0.15, gold, green);
    // The star goes on a wall nearer the viewer than the sign, at y 1.8 against 2.05. The wall
    // starts at z 3.0 because that is close to the middle of the sign, 2.35 + 1.35 / 2 = 3.025.
    m.Plate({{6.75, 1.8, 3.0}, {8.05, 1.8, 3.0}, 1}, StarShape(5, 0.42, 0.2), 0.08, 0.02, gold, gold);
    for (const float y : {1.9f, 2.7f}) {
        // Each profile pair is a radius and a height, so the barrel bulges to 0.42 at z 0.45. The
        // iron hoop covers z 0.38 to 0.5 with radius 0.44, just enough to stand out from the
        // bulge.
        m.Lathe({1.6, y + 0.2f, 0}, {{0.33, 0}, {0.42, 0.45}, {0.33, 0.9}}, {0x9A6A43}, {.sides = 16});
        m.Cylinder({1.6, y + 0.2f, 0.38}, 0.44, 0.12, iron, {.sides = 16});
    }
}

void Terrace(Model& m) {
    const Paint fronts[] = {{0xF2B9AA}, {0xA9CFE4}, {0xF5DE94}}, doors[] = {green, red, navy};
    for (int i = 0; i < 3; i++) {
        // The step of 2.4 equals the house width, so the three houses touch and form one row from
        // x 1.4 to 8.6.
        const Block house = m.Box({1.4f + i * 2.4f, 3.4, 0, 2.4, 4.2, 4.7}, fronts[i], 0.03);
        m.GableRoof(house, 1.7, slates, fronts[i], Axis::Y, 0.1);
        m.Chimney({house.x + 2.3f, 5.9, 5.2}, 1.9, brick, 2);
        // The bay reaches from y 2.95 to 3.55 and so sinks 0.15 into the house front at 3.4. It
        // ends 1.4 along the front, exactly where the entrance span begins.
        const Block bay = m.Box({house.x + 0.15f, 2.95, 0, 1.25, 0.6, 3.9}, white, 0.05);
        m.HipRoof(bay, 0.35, slate, 0.08, 0.8);
        m.Windows(bay.Right().Band(0.3, 3.7), {.rows = 2, .width = 0.8, .height = 1.05, .border = 0.1});
        const Wall entrance = house.Right().Span(1.4, 2.35);
        m.Steps(entrance, 0.85, 0.4, 2, stone);
        // The two steps climb 0.4 in total, and the door's band starts at the same 0.4. Change
        // both numbers together, or the door will float or sink.
        m.Door(entrance.Band(0.4, 2), 0.55, 1.45, doors[i], white);
        m.Windows(entrance.Band(2.4, 4.0), {.width = 0.5, .height = 1.0, .border = 0.1});
        m.Windows(house.Right().Band(4.75, 5.8), {.width = 0.55, .height = 0.7, .arched = true});
    }
    // The first house repeated as plain numbers, since `house` is gone after the loop. Only its
    // left wall is open to view; the other two are hidden by their neighbours. Keep it equal to
    // the box drawn for i = 0.
    m.Windows(Block{1.4, 3.4, 0, 2.4, 4.2, 4.7}.Left().Band(0.4, 4.5),
              {.columns = 2, .rows = 2, .width = 0.8, .height = 1.1});
    for (int i = 0; i < 10; i++) m.Box({1.4f + i * 0.78f, 1.7, 0, 0.13, 0.13, 0.85}, iron, 0.01);
    // The length is derived from the posts: the last starts at 1.4 + 9 * 0.78 = 8.42 and is 0.13
    // wide, so the rail ends flush with it at 8.55.
    m.Box({1.4, 1.7, 0.68, 7.15, 0.13, 0.13}, iron, 0.01);
    m.Lantern({1.0, 1.9, 0}, 2.3);
}

void Lighthouse(Model& m) {
    m.Lathe({5, 5, 0}, {{4.0, 0}, {3.7, 0.5}, {3.3, 1.0}}, {0xA8A39A}, {.sides = 9, .faceted = true});
    m.Lathe({5, 5, 1.0}, {{3.3, 0}, {3.1, 0.15}}, grass, {.sides = 9, .faceted = true});
    // Each Vec3 here holds x, y and a size rather than a point. The first entry must name the
    // type, because the bare braces after it cannot supply one for the loop.
    for (const auto& [x, y, size] : {Vec3{1.5, 3.6, 0.7}, {3.4, 1.7, 0.55}, {2.2, 2.4, 0.45}})
        m.Lathe({x, y, 0}, {{size, 0}, {size * 0.6f, size}}, {0x8F8C88}, {.sides = 6, .faceted = true});
    const Vec3 foot{5.4, 5.4, 1.1};
    constexpr float ring = 1.1;
    for (int i = 0; i < 5; i++) {
        // Each ring narrows by 0.15 and the next starts 0.15 smaller, so the edges meet in one
        // smooth taper: 1.75, 1.6, 1.45, 1.3, 1.15 and 1.0 at the top. Even rings are red, which
        // makes both the bottom and the top one red.
        const float radius = 1.75f - 0.15f * i;
        m.Lathe(foot + Vec3{0, 0, i * ring}, {{radius, 0}, {radius - 0.15f, ring}}, i % 2 ? white : red, {.sides = 32});
    }
    // The 5 repeats the number of rings in the loop above. The gallery and all that stands on it
    // are measured from here, so adding a ring means changing both.
    const Vec3 gallery = foot + Vec3{0, 0, 5 * ring};
    m.Cylinder(gallery, 1.4, 0.25, iron, {.sides = 24});
    m.Columns(gallery, 1.3, 0.65, 0.05, 12, iron);
    m.Lathe(gallery + Vec3{0, 0, 0.62}, {{1.28, 0}, {1.36, 0}, {1.36, 0.1}, {1.28, 0.1}}, iron);
    m.Cylinder(gallery + Vec3{0, 0, 0.25}, 0.78, 1.15, lamp, {.sides = 16});
    m.Columns(gallery + Vec3{0, 0, 0.25}, 0.8, 1.15, 0.07, 8, iron);
    m.Lathe(gallery + Vec3{0, 0, 1.4}, {{1.05, 0}, {0.75, 0.5}, {0.02, 0.95}}, red, {.sides = 24});
    m.Ball(gallery + Vec3{0, 0, 2.4}, 0.17, gold);

    const Block cottage = m.Box({2.6, 2.8, 1.1, 2.4, 1.8, 1.4}, white);
    m.GableRoof(cottage, 1.0, red, white, Axis::X, 0.2);
    m.Door(cottage.Right().Span(1.3, 2.3), 0.6, 1.1, navy, white);
    m.Windows(cottage.Right().Span(0.1, 1.2), {.width = 0.55, .height = 0.6, .frame = navy});
    m.Windows(cottage.Left(), {.width = 0.7, .height = 0.65, .frame = navy});
}

void VillageChurch(Model& m) {
    const Block nave = m.Box({3.8, 3.6, 0, 4.8, 3.6, 2.9}, masonry);
    m.GableRoof(nave, 2.6, slates, masonry, Axis::X, 0.3);
    // The tower covers the nave's front up to x 4.4, so the windows start at 3.8 + 0.8 = 4.6. The
    // four stone blocks below leave three gaps between them, one for each window.
    m.Windows(
        nave.Right().Span(0.8, 4.7).Band(0.3, 2.7),
        {.columns = 3, .width = 0.65, .height = 1.5, .frame = paleStone, .glass = Glass(0x6F86C4), .arched = true});
    for (const float x : {4.4f, 5.85f, 7.15f, 8.45f}) m.Box({x - 0.15f, 3.2, 0, 0.35, 0.5, 2.2}, stone, 0.04);

    const Block tower = m.Box({1.5, 3.2, 0, 2.9, 2.9, 6.3}, masonry);
    m.Panel(tower.Left().Band(3.3, 3.5), 0.1, paleStone);
    m.Panel(tower.Right().Band(3.3, 3.5), 0.1, paleStone);
    const Panes belfry{
        .columns = 2, .width = 0.6, .height = 1.5, .frame = paleStone, .glass = Glass(0x3D4354), .arched = true};
    // This block is not drawn. It repeats the tower's outline from z 3.7 to 6.0, so that the
    // openings land on the upper part of the tower's two visible faces. It must follow the tower
    // if that is moved or resized.
    m.Windows(Block{1.5, 3.2, 3.7, 2.9, 2.9, 2.3}, belfry, belfry);
    m.Door(tower.Right(), 1.1, 1.7, {0x8A5A3A}, paleStone);
    m.Clock(tower.Left(), 2.3, 0.6, lamp, iron);
    const Block crown = m.Box(tower.Above(0.25, 0.15), paleStone);
    m.Battlements(crown, stone, 0.5);
    // The crown is 2.9 + 2 * 0.15 = 3.2 wide, so 0.25 and 2.95 lie equally far from its two edges.
    for (const float x : {crown.x + 0.25f, crown.x + 2.95f})
        for (const float y : {crown.y + 0.25f, crown.y + 2.95f}) Pinnacle(m, {x, y, crown.Top()}, 2.0, paleStone);
    m.Beam(crown.TopMiddle(), crown.TopMiddle() + Vec3{0, 0, 1.9}, 0.06, iron);
    m.Ball(crown.TopMiddle() + Vec3{0, 0, 2.0}, 0.2, gold);
    m.Tree({8.3, 1.7, 0}, 1.0);
    for (const float x : {4.9f, 5.9f, 6.9f}) m.Box({x, 1.9, 0, 0.5, 0.18, 0.75}, pavement, 0.08);
}

void Mill(Model& m) {
    const Block hall = m.Box({1.5, 2.2, 0, 5.6, 5.4, 3.1}, bricks);
    const Panes window{
        .columns = 4, .rows = 2, .width = 0.85, .height = 0.95, .frame = paleStone, .arched = true, .border = 0.1};
    m.Windows(hall, window, window);
    m.Box(hall.Above(0.2, 0.12), paleStone);
    // A sawtooth roof: glass on the left side, slate behind it.
    constexpr int teeth = 4;
    const float step = hall.width / teeth;
    for (int i = 0; i < teeth; i++) {
        // The foot is the far end of the tooth's left edge, on top of the 0.2 slab. Starting there
        // lets the glass run from far to near, the direction in which left walls are given, while
        // the solid parts move to the near end and extend away from it.
        const Vec3 foot{hall.x + i * step, hall.y + hall.depth, hall.Top() + 0.2f};
        m.Within(Moved({foot.x, hall.y, foot.z}), [&] {
            // The cross-section has a steep left side 1.45 high and slopes down to 0.25 at the
            // next tooth. The slate follows that slope as a layer 0.15 thick and sticks out 0.12
            // at both ends, hence the extra 0.24 in its length.
            m.Profile({{0, 0}, {step, 0}, {step, 0.25}, {0.12, 1.45}, {0, 1.45}}, 0, hall.depth, brick);
            m.Profile({{step, 0.25}, {step, 0.4}, {-0.12, 1.65}, {-0.12, 1.5}}, -0.12, hall.depth + 0.24f, slate);
        });
        m.GlassWall({foot + Vec3{0, 0, 0.15}, foot + Vec3{0, -hall.depth, 0.15}, 1.25}, 5, 1, white, Glass(0x86B7CC),
                    0.12);
    }
    m.Box({7.2, 5.4, 0, 1.9, 1.9, 1.6}, InCourses({0xA9553D}, 0.45));
    // The centre of the 1.9 wide base, at its top: 7.2 + 0.95 and 5.4 + 0.95. The heights that
    // follow are counted from here.
    const Vec3 stack{8.15, 6.35, 1.6};
    m.Lathe(stack, {{0.85, 0}, {0.55, 6.2}}, bricks, {.sides = 20});
    for (const float z : {3.9f, 4.5f}) m.Cylinder(stack + Vec3{0, 0, z}, 0.72, 0.22, paleStone);
    m.Lathe(stack + Vec3{0, 0, 5.9}, {{0.6, 0}, {0.8, 0.3}, {0.8, 0.6}}, paleStone);
    m.Cylinder(stack + Vec3{0, 0, 6.3}, 0.5, 0.25, iron);
    m.Box({2.0, 0.9, 0, 2.4, 0.9, 0.7}, red, 0.15);
    m.Box({4.4, 0.9, 0, 0.9, 0.9, 1.1}, green, 0.2);
    for (const float x : {2.6f, 4.7f}) m.Beam({x, 0.85, 0.22}, {x, 0.7, 0.22}, 0.27, iron, 16);
}

void Castle(Model& m) {
    m.Lathe({5, 5, 0}, {{4.6, 0}, {4.5, 0.12}}, water, {.sides = 32});
    m.Lathe({5, 5, 0.1}, {{4.0, 0}, {3.8, 0.4}}, grass, {.sides = 24});
    const Paint wall = InCourses({0xCDBF9F}, 0.6);
    const Block keep = m.Box({2.7, 2.7, 0.4, 4.6, 4.6, 4.2}, wall);
    m.Battlements(m.Box(keep.Above(0.2, 0.12), stone), stone, 0.5);
    // The foot at 4.5 is 0.1 below the top of the keep, 0.4 + 4.2 = 4.6, so the inner tower is
    // rooted in it.
    const Block inner = m.Box(Centred(2.3, 2.3, 3.0, {5.4, 5.4, 4.5}), masonry);
    m.Windows(inner, {.width = 0.45, .height = 1.0, .frame = paleStone, .glass = glass, .arched = true},
              {.width = 0.45, .height = 1.0, .frame = paleStone, .glass = glass, .arched = true});
    m.Battlements(m.Box(inner.Above(0.2, 0.15), stone), stone, 0.42);
    m.Flag(inner.TopMiddle(), 3.1, red);
    for (const float x : {2.8f, 7.2f}) {
        for (const float y : {2.8f, 7.2f}) {
            const Vec3 foot{x, y, 0.3};
            m.Lathe(foot, {{1.2, 0}, {1.0, 0.6}, {1.0, 5.4}}, masonry, {.sides = 24});
            m.Lathe(foot + Vec3{0, 0, 5.3}, {{1.0, 0}, {1.2, 0.3}, {1.2, 0.7}}, stone);
            // The collar starts at 5.3 and is 0.7 high, so its top is at 6.0 with radius 1.2. The
            // battlements use the same two numbers and must change with it.
            RoundBattlements(m, foot + Vec3{0, 0, 6.0}, 1.2, stone);
        }
    }
    // Windows need a flat wall, and these belong to the round near tower. That tower has its
    // centre at 2.8 and a radius of 1.0, so a plane at 1.78 lies 0.02 in front of its surface.
    // Each wall is centred on 2.8 as well.
    for (const Wall& slit : {Wall{{1.78, 3.2, 2.8}, {1.78, 2.4, 2.8}, 1.2}, {{2.4, 1.78, 2.8}, {3.2, 1.78, 2.8}, 1.2}})
        m.Windows(slit, {.width = 0.26, .height = 0.9, .frame = paleStone, .glass = lamp, .sill = false});
    m.Windows(keep.Left().Band(1.7, 3.6),
              {.columns = 2, .width = 0.4, .height = 1.1, .frame = paleStone, .glass = lamp, .arched = true});
    // Gate and drawbridge.
    const Wall gate = keep.Right();
    // The gate is drawn as one large arched window whose glass is a plain brown paint.
    m.Windows(gate.Band(0, 2.5), {.width = 1.3,
                                  .height = 2.1,
                                  .frame = paleStone,
                                  .glass = Paint{0x6B4A33},
                                  .arched = true,
                                  .sill = false,
                                  .border = 0.22});
    // The bridge is centred on x 5.0 like the gate. It runs from y 0.4, the outer edge of the
    // water at 5 - 4.6, to 2.8, which is 0.1 inside the keep wall.
    m.Box({4.3, 0.4, 0.3, 1.4, 2.4, 0.28}, {0x8A5F3C}, 0.03);
}

void DepartmentStore(Model& m) {
    const Paint terracotta = InCourses({0xCF7C52}, 0.45);
    const Block ground = m.Box({1.6, 1.6, 0, 6.9, 6.6, 1.9}, green);
    for (const Wall& wall : {ground.Left(), ground.Right()}) {
        m.Windows(
            wall.Span(0.9, wall.Width()).Band(0.1, 1.6),
            {.columns = 4, .width = 1.1, .height = 1.1, .frame = gold, .glass = lamp, .sill = false, .border = 0.08});
        m.Awning(wall.Span(1.1, wall.Width()), 2.0, 0.75, green, {0xF0C04A}, 10);
    }
    const Block house = m.Box(ground.Above(3.5, -0.1), terracotta);
    const Panes window{.columns = 5, .rows = 2, .width = 0.6, .height = 1.15, .frame = paleStone, .border = 0.12};
    // Both spans leave out the end next to the near corner, where the round tower stands: the last
    // 0.8 of the left wall and the first 1.0 of the right one.
    m.Windows(house.Left().Span(0, 5.6).Band(0.2, 3.4), window);
    m.Windows(house.Right().Span(1, 6.7).Band(0.2, 3.4), window);
    m.MansardRoof(house, 1.1, slates, {.left = 3, .right = 3, .frame = paleStone});
    // The round corner and its dome.
    const Vec3 corner{2.5, 2.5, 0};
    m.Cylinder(corner, 1.45, 1.9, green, {.sides = 32});
    m.Cylinder(corner + Vec3{0, 0, 1.85}, 1.6, 0.25, gold, {.sides = 32});
    m.Cylinder(corner + Vec3{0, 0, 2.0}, 1.4, 4.4, terracotta, {.sides = 32});
    for (const float turn : {-34.0f, 0.0f, 34.0f})
        m.Within(Turned(turn, corner), [&] {
            // The flat wall cuts across the drum as a chord. Its middle is 1.37 from the axis and
            // its edges, 0.4 to each side, about 1.43, which keeps it close to the 1.4 radius of
            // the upper storeys. Turning the whole drawing by 34 degrees either way gives the
            // neighbouring columns of windows.
            const Vec3 front = Unit({-1, -1, 0}) * 1.37f, along = Unit({1, -1, 0}) * 0.4f;
            const Wall wall{corner + front - along, corner + front + along, 6.2};
            m.Windows(wall.Band(2.1, 5.5),
                      {.rows = 2, .width = 0.5, .height = 1.2, .frame = paleStone, .border = 0.09});
            m.Windows(wall.Band(0.2, 1.7),
                      {.width = 0.55, .height = 1.2, .frame = gold, .glass = lamp, .border = 0.06});
        });
    m.Cylinder(corner + Vec3{0, 0, 6.3}, 1.62, 0.3, paleStone, {.sides = 32});
    m.Columns(corner + Vec3{0, 0, 6.6}, 1.2, 0.9, 0.13, 10, paleStone);
    m.Cylinder(corner + Vec3{0, 0, 6.6}, 0.9, 0.9, lamp);
    m.Cylinder(corner + Vec3{0, 0, 7.5}, 1.5, 0.2, paleStone, {.sides = 32});
    m.Dome(corner + Vec3{0, 0, 7.7}, 1.4, 1.5, {0x6DB3A0}, {.sides = 24, .stripe = Paint{0x5A9E8C}, .stripes = 12});
    m.Lathe(corner + Vec3{0, 0, 9.15}, {{0.25, 0}, {0.2, 0.4}, {0.02, 1.2}}, gold);
}

void GiantWheel(Model& m) {
    m.Box({1.6, 1.6, 0, 6.8, 6.8, 0.2}, pavement);
    // The wheel stands across the view: `right` runs along its plane and `front` points out of it
    // towards the near corner. Both have length 1, so the factors below are plain distances.
    const Vec3 right = Unit({1, -1, 0}), front = Unit({-1, -1, 0}), hub{5, 5, 5.9};
    constexpr float radius = 4.3;
    constexpr int cabins = 14;
    // Angles are counted in whole turns, so 0.25 is the top and 0.75 the bottom. At radius 4.3 the
    // lowest point of the rim is 5.9 - 4.3 = 1.6 above the ground.
    const auto at = [&](float turn, float r) {
        return hub + right * (r * std::cos(turn * tau)) + Vec3{0, 0, r * std::sin(turn * tau)};
    };
    for (int i = 0; i < 42; i++) {
        const float a = i / 42.0f, b = (i + 1) / 42.0f;
        for (const float side : {-0.4f, 0.4f})
            m.Beam(at(a, radius) + front * side, at(b, radius) + front * side, 0.15, white, 6);
        // Joins the back rim at one division to the front rim at the next, which laces the two
        // rings together in a zigzag.
        m.Beam(at(a, radius) - front * 0.4f, at(b, radius) + front * 0.4f, 0.07, white, 4);
    }
    for (int i = 0; i < cabins; i++) {
        // The half step puts one cabin exactly at the bottom: i = 10 gives 10.5 / 14 = 0.75. Its
        // centre is then 5.9 - 4.85 = 1.05 high, which leaves room above the pavement.
        const float turn = (i + 0.5f) / cabins;
        m.Beam(hub, at(turn, radius), 0.05, lead, 4);
        const Vec3 cabin = at(turn, radius + 0.55f);
        m.Ball(cabin, 0.5, i % 2 ? red : Paint{0xF4F6F8}, 0.85);
        m.Ball(cabin + front * 0.12f, 0.44, lamp, 0.6);
    }
    // Two legs in front, two behind.
    for (const float side : {-1.0f, 1.0f})
        for (const float lean : {-1.0f, 1.0f})
            m.Beam(hub + front * (side * 0.7f), Vec3{5, 5, 0.2} + right * (lean * 2.5f) + front * (side * 1.9f), 0.22,
                   {0x6F8FB4}, 10);
    // The axle reaches 0.9 to either side and so passes the tops of the legs at 0.7. The rims lie
    // at 0.4, between the legs.
    m.Beam(hub - front * 0.9f, hub + front * 0.9f, 0.55, red, 20);
    m.Beam(hub + front * 0.85f, hub + front * 1.0f, 0.3, gold, 20);
    const Block kiosk = m.Box({1.9, 3.6, 0.2, 1.5, 2.2, 1.3}, red);
    m.Windows(kiosk.Left(), {.columns = 2, .width = 0.6, .height = 0.6, .glass = lamp});
    m.HipRoof(kiosk, 0.6, white, 0.25, 0.7);
    m.Tree({3.9, 1.6, 0.1}, 0.8);
}

void DomedCathedral(Model& m) {
    m.Box({1.0, 1.6, 0, 8.1, 7.0, 0.3}, pavement);
    const Block body = m.Box({1.6, 3.0, 0.3, 7.0, 5.0, 3.3}, masonry);
    const Panes window{
        .columns = 3, .width = 0.7, .height = 1.7, .frame = paleStone, .glass = Glass(0x55708E), .arched = true};
    // The span stops at 4.2 of 5.0 because the left tower stands in front of the near end of this
    // wall.
    m.Windows(body.Left().Span(0, 4.2), window);
    m.Box(m.Box(body.Above(0.3, 0.2), paleStone).Above(0.15, -0.4), {0xA9AFAE});
    // Two towers frame the porch.
    for (const float x : {1.5f, 6.8f}) {
        const Block tower = m.Box({x, 2.1, 0.3, 1.9, 1.9, 4.7}, masonry);
        m.Windows(tower.Right().Band(0.6, 2.6), {.width = 0.65, .height = 1.4, .frame = paleStone, .arched = true});
        const Panes bells{.width = 0.7, .height = 1.0, .frame = paleStone, .glass = lamp, .arched = true};
        m.Windows(Block{x, 2.1, 3.4, 1.9, 1.9, 1.5}, bells, bells);
        const Block ledge = m.Box(tower.Above(0.22, 0.15), paleStone);
        m.Columns(ledge.TopMiddle(), 0.62, 0.9, 0.12, 8, paleStone);
        m.Cylinder(ledge.TopMiddle(), 0.45, 0.9, glass);
        m.Dome(ledge.TopMiddle() + Vec3{0, 0, 0.9}, 0.8, 0.95, lead);
        m.Lathe(ledge.TopMiddle() + Vec3{0, 0, 1.8}, {{0.14, 0}, {0.02, 0.75}}, gold);
    }
    // The columns fill the 3.4 wide gap between the towers and end at 0.3 + 2.9 = 3.2, the height
    // at which the porch's block begins.
    for (int i = 0; i < 5; i++) m.Cylinder({3.75f + i * 0.68f, 2.5, 0.3}, 0.19, 2.9, white, {.sides = 14});
    m.Panel(body.Right().Span(1.9, 5.1).Band(0, 2.4), 0.05, Paint{0x8A6A4C});
    m.GableRoof(m.Box({3.4, 2.15, 3.2, 3.4, 1.6, 0.35}, paleStone), 1.0, lead, stone, Axis::Y, 0.1);
    m.Steps({{3.3, 1.6, 0}, {6.9, 1.6, 0}, 1}, 3.3, 0.3, 2, paleStone);
    // The base lies at 3.7, inside the roof slabs that reach up to 4.05. The parts above are
    // stacked from here with small overlaps, such as the ring ending at 2.55 under a dome that
    // starts at 2.5.
    const Vec3 middle{5.4, 6.0, 3.7};
    m.Cylinder(middle, 2.15, 0.7, stone, {.sides = 32});
    m.Cylinder(middle, 1.5, 2.3, glass, {.sides = 24});
    m.Columns(middle + Vec3{0, 0, 0.7}, 1.85, 1.6, 0.17, 16, white);
    m.Cylinder(middle + Vec3{0, 0, 2.25}, 2.12, 0.3, paleStone, {.sides = 32});
    m.Dome(middle + Vec3{0, 0, 2.5}, 1.9, 2.2, lead, {.sides = 32, .stripe = Paint{0x8CA1AB}, .stripes = 16});
    m.Columns(middle + Vec3{0, 0, 4.6}, 0.4, 0.7, 0.09, 8, white);
    m.Dome(middle + Vec3{0, 0, 5.3}, 0.5, 0.45, lead);
    const Vec3 cross = middle + Vec3{0, 0, 5.7};
    m.Beam(cross, cross + Vec3{0, 0, 1.2}, 0.1, gold);
    // The arm runs along the (-1, 1) diagonal, at right angles to the line of sight from the near
    // corner, so it is seen at full length.
    m.Beam(cross + Vec3{-0.28, 0.28, 0.8}, cross + Vec3{0.28, -0.28, 0.8}, 0.09, gold);
}

void TowerBridge(Model& m) {
    const Paint blue{0x3F8FC4}, road{0x8F98A8};
    m.Box({0.5, 2.0, 0, 9.0, 6.0, 0.15}, water, 0.1);
    for (const float x : {2.1f, 6.1f}) {
        m.Prism({{x - 0.2f, 3.0}, {x + 0.9f, 2.4}, {x + 2.0f, 3.0}, {x + 2.0f, 7.0}, {x + 0.9f, 7.6}, {x - 0.2f, 7.0}},
                0, 1.4, darkStone);
        const Block tower = m.Box({x, 3.9, 1.4, 1.8, 2.2, 6.0}, masonry);
        const Panes panes{.rows = 2, .width = 0.7, .height = 1.05, .frame = paleStone, .arched = true};
        m.Windows(tower.Right().Band(2.4, 5.8), panes);
        m.Windows(tower.Left().Band(2.4, 5.8), panes);
        m.Windows(
            tower.Left().Band(0.4, 2.5),
            {.width = 1.3, .height = 1.9, .frame = paleStone, .glass = Paint{0x5A5F6E}, .arched = true, .sill = false});
        const Block ledge = m.Box(tower.Above(0.25, 0.15), paleStone);
        // The block is a base for the roof and is not drawn. It is narrower than the ledge, and
        // its top equals the ledge's top, so the roof stands on the ledge inside the four corner
        // turrets.
        m.HipRoof(Block{x + 0.2f, 4.1, ledge.Top() - 0.2f, 1.4, 1.8, 0.2}, 2.5, slates, 0.1, 0.5);
        for (const float u : {0.05f, 1.75f})
            for (const float v : {0.05f, 2.15f}) {
                // The turrets start on the pier at 1.4 and are 6.6 high, so they end at 8.0, where
                // the cones begin.
                m.Cylinder({x + u, 3.9f + v, 1.4}, 0.3, 6.6, stone, {.sides = 12});
                m.Cone({x + u, 3.9f + v, 8.0}, 0.36, 1.3, paleStone, {.sides = 12});
            }
        m.Ball({x + 0.9f, 5, 10.5}, 0.2, gold);
    }
    // The road, its railings, and the two foot-bridges high above.
    m.Box({0.3, 4.2, 1.8, 9.4, 1.6, 0.3}, road);
    for (const float y : {4.1f, 5.75f}) m.Box({0.3, y, 2.1, 9.4, 0.15, 0.4}, blue, 0.02);
    for (const float y : {4.15f, 5.3f}) {
        // The walk spans x 3.8 to 6.2 while the towers' inner faces are at 3.9 and 6.1, so each
        // end is sunk 0.1 into a tower.
        const Block walk = m.Box({3.8, y, 5.9, 2.4, 0.6, 0.75}, blue, 0.03);
        m.Panel(walk.Right().Band(0.22, 0.55), 0.04, white);
    }
    // Chains hang from the towers to the banks.
    for (const float y : {4.1f, 5.85f}) {
        for (const float side : {-1.0f, 1.0f}) {
            const auto at = [&](float t) {
                // The chain starts 3.0 from the middle at the tower and ends 4.75 out at the bank.
                // The term t * (2 - t) falls steeply at first and levels off at t = 1: the height
                // goes from 6.45 through about 3.53 halfway to 2.55.
                return Vec3{5 + side * (3.0f + 1.75f * t), y, 6.3f - 3.9f * t * (2 - t) + 0.15f};
            };
            for (int i = 0; i < 6; i++) {
                m.Beam(at(i / 6.0f), at((i + 1) / 6.0f), 0.16, blue, 6);
                // A hanger drops from the start of each link to z 2.3, within the height of the
                // railing, which spans 2.1 to 2.5.
                m.Beam(at(i / 6.0f), {at(i / 6.0f).x, y, 2.3}, 0.05, white, 4);
            }
        }
    }
    m.Prism({{4.3, 1.9}, {5.7, 1.9}, {6.3, 2.3}, {5.7, 2.7}, {4.3, 2.7}}, 0.1, 0.5, red, 1.1);
    m.Box({4.5, 2.05, 0.6, 0.9, 0.5, 0.45}, white);
}

void GlassAcorn(Model& m) {
    m.Cylinder({5, 5, 0}, 3.2, 0.35, paleStone, {.sides = 32});
    constexpr float foot = 0.3, height = 11.4;
    constexpr int rows = 16, sides = 16;
    // The outline is an arc of a sine from 0.30 to 0.97 of a half turn. The radius is about 2.15
    // at the foot, 2.55 at t = 0.3 and 0.39 at the top. The sine must stay positive, since a
    // negative number to the power 0.8 gives no real result.
    const auto radius = [](float t) { return 2.55f * std::pow(std::sin((0.30f + 0.67f * t) * tau / 2), 0.8f); };
    std::vector<Model::Ring> rings;
    for (int i = 0; i <= rows; i++) rings.push_back({radius(i / float(rows)), i * height / rows});
    m.Lathe({5, 5, foot}, rings, Glass(0x5FB2C4), {.sides = 32, .stripe = Glass(0x1D3F6B), .stripes = 8, .twist = 2.5});
    const auto at = [&](float turn, int row) {
        // The extra 0.03 lifts the white beams off the glass so that they are not buried in it.
        // `turn` counts sides here, so 16 is a full circle, and halves are allowed.
        const float r = radius(row / float(rows)) + 0.03f, angle = turn * tau / sides;
        return Vec3{5 + r * std::cos(angle), 5 + r * std::sin(angle), foot + row * height / rows};
    };
    // Each row is shifted by half a side, and both beams from a node go half a side left and
    // right. They therefore end on nodes of the next row and form diamonds. The loop stops one row
    // early, because the iron cap covers the tip.
    for (int row = 0; row + 1 < rows; row++) {
        for (int i = 0; i < sides; i++)
            for (const float way : {-0.5f, 0.5f})
                m.Beam(at(i + row * 0.5f, row), at(i + row * 0.5f + way, row + 1), 0.075, white, 4);
    }
    // At 0.945 of the height the glass has a radius of about 0.73, so a cap of 0.72 continues its
    // outline. It has to be refitted if the radius formula changes.
    m.Dome({5, 5, foot + height * 0.945f}, 0.72, 0.75, iron);
    m.Ball({5, 5, foot + height + 0.2f}, 0.14, Lamp(0xFF6A55));
    m.Tree({8.4, 2.6, 0}, 0.9);
    m.Tree({2.2, 7.9, 0}, 0.75);
    m.Bench({3.4, 1.5, 0}, Axis::X);
}

void GlassSpike(Model& m) {
    const Block foot = m.Box(Centred(5.6, 5.6, 0.9, {5.3, 5.3, 0}), paleStone);
    m.Windows(foot.Left(), {.columns = 5, .width = 0.8, .height = 0.5, .frame = slate, .glass = lamp, .sill = false});
    m.Windows(foot.Right(), {.columns = 5, .width = 0.8, .height = 0.5, .frame = slate, .glass = lamp, .sill = false});
    constexpr int rows = 15;
    constexpr float height = 12.6, base = 3.35;
    const Vec3 middle{5.3, 5.3, 0.9};
    // Shrinks from 3.35 at the foot to 7% of that, about 0.23, at t = 1. `base` is a constexpr
    // value that is only read, so the lambda needs no capture.
    const auto size = [](float t) { return base * (1 - 0.93f * t); };
    for (int i = 0; i < rows; i++) {
        const float t = i / float(rows), next = (i + 1) / float(rows);
        // A lathe with four sides makes a square tower, and one slice per floor lets the two glass
        // tones alternate. The slices share their edge sizes, since `next` of one floor is `t` of
        // the following one.
        m.Lathe(middle, {{size(t), t * height}, {size(next), next * height}}, Glass(i % 2 ? 0x7DB4D2 : 0x93C6DE),
                {.sides = 4, .faceted = true});
        // Thin white lines between the floors on both sides.
        const float half = size(t) / std::sqrt(2.0f) + 0.02f;
        // The lathe radius reaches to the corners of the square, so half a side is the radius
        // divided by the root of 2: 3.35 gives about 2.37. The added 0.02 keeps the lines just
        // outside the glass. Both start at the near corner and follow the two visible faces.
        const Vec3 edge = middle + Vec3{-half, -half, t * height};
        m.Beam(edge, edge + Vec3{2 * half, 0, 0}, 0.07, white, 4);
        m.Beam(edge, edge + Vec3{0, 2 * half, 0}, 0.07, white, 4);
    }
    // The glass faces end in separate points.
    for (const auto& [x, y, top] : {Vec3{-1, -1, 13.1}, {1, -1, 12.2}, {-1, 1, 12.6}}) {
        const float half = base / std::sqrt(2.0f);
        // The entries hold the signs of a corner and the height of its tip. The far corner is left
        // out, as the glass hides it. The beams thin from 0.14 to 0.06 and end at different
        // heights, the nearest one highest.
        m.Beam(middle + Vec3{x * half, y * half, 0}, middle + Vec3{x * 0.12f, y * 0.12f, top}, 0.14, white, 4, 0.06);
    }
    m.Ball(middle + Vec3{-0.1, -0.1, 13.2}, 0.16, Lamp(0xFF6A55));

    // A bus in front.
    const Block bus = m.Box({2.6, 0.8, 0.2, 3.4, 1.25, 2.1}, red, 0.18);
    const Panes panes{.columns = 4,
                      .width = 0.55,
                      .height = 0.45,
                      .frame = red,
                      .glass = Glass(0xBFE0EC),
                      .sill = false,
                      .border = 0.05};
    m.Windows(bus.Right().Band(1.25, 2.0), panes);
    m.Windows(bus.Right().Band(0.4, 1.05), panes);
    m.Windows(bus.Left().Band(0.4, 2.0), {.rows = 2,
                                          .width = 0.8,
                                          .height = 0.45,
                                          .frame = red,
                                          .glass = Glass(0xBFE0EC),
                                          .sill = false,
                                          .border = 0.05});
    // The strip fits between the two rows of windows, which end at 1.05 and start again at 1.25.
    m.Panel(bus.Right().Band(1.06, 1.2), 0.05, white);
    // The wheels are short thick beams along y. They start inside the bus and end at 0.72, which
    // is 0.08 in front of its side at 0.8.
    for (const float x : {3.3f, 5.3f}) m.Beam({x, 0.9, 0.32}, {x, 0.72, 0.32}, 0.33, iron, 18);
}

void ClockTower(Model& m) {
    const Paint wall = InCourses(yellowStone, 0.8);
    const Block hall = m.Box({4.2, 4.0, 0, 5.0, 3.4, 2.9}, wall);
    m.Windows(hall.Right().Span(0.4, 5),
              {.columns = 5, .width = 0.5, .height = 1.8, .frame = paleStone, .arched = true, .border = 0.1});
    m.GableRoof(hall, 1.7, slates, wall, Axis::X, 0.2);
    for (int i = 0; i < 5; i++) Pinnacle(m, {4.9f + i * 1.0f, 3.9, 2.5}, 1.7, paleStone, 0.36);

    const Block foot = m.Box({1.7, 2.7, 0, 3.2, 3.2, 0.8}, darkStone);
    const Block shaft = m.Box(foot.Above(6.4, -0.25), wall);
    for (const Wall& side : {shaft.Left(), shaft.Right()}) {
        m.Windows(side.Band(0.2, 6.2), {.columns = 3,
                                        .rows = 4,
                                        .width = 0.42,
                                        .height = 1.1,
                                        .frame = paleStone,
                                        .arched = true,
                                        .sill = false,
                                        .border = 0.12});
        // A strip 0.35 wide at each end of the wall. The second starts at the width less 0.35, so
        // it ends flush with the corner.
        for (const float u : {0.0f, side.Width() - 0.35f}) m.Panel(side.Span(u, u + 0.35f), 0.14, paleStone);
    }
    m.Box(shaft.Above(0.25, 0.25), gold);
    // This starts at the top of the shaft, just like the gold box before it, and not on top of
    // that box. The gold box is 0.05 wider on each side and so shows as a band around the foot of
    // the clock storey.
    const Block clock = m.Box(shaft.Above(2.8, 0.2), wall);
    for (const Wall& side : {clock.Left(), clock.Right()}) {
        // The plate's wall begins at 1.45, the height passed to Clock, so both share a centre.
        // With radii 1.38 and 1.1, a gold rim 0.28 wide stays visible around the dial.
        m.Plate(side.Band(1.45, 2), Circle(1.38), 0.12, 0.05, gold, gold);
        m.Clock(side, 1.45, 1.1, Lamp(0xFFF3CF), navy);
    }
    const Block ledge = m.Box(clock.Above(0.28, 0.22), gold);
    for (const float x : {ledge.x + 0.2f, ledge.x + ledge.width - 0.2f})
        for (const float y : {ledge.y + 0.2f, ledge.y + ledge.depth - 0.2f})
            Pinnacle(m, {x, y, ledge.Top()}, 1.1, paleStone, 0.3);
    // A roof in three parts, with a lantern between two slopes.
    m.Lathe(ledge.TopMiddle(), {{2.1, 0}, {1.15, 1.3}}, slates, {.sides = 4, .faceted = true});
    const Block lantern = m.Box(Centred(1.5, 1.5, 0.75, ledge.TopMiddle() + Vec3{0, 0, 1.3}), gold);
    m.Panel(lantern.Left().Band(0.12, 0.65).Span(0.2, 1.3), 0.04, lamp);
    m.Panel(lantern.Right().Band(0.12, 0.65).Span(0.2, 1.3), 0.04, lamp);
    m.HipRoof(lantern, 2.0, slates, 0.12);
    m.Lathe(lantern.TopMiddle() + Vec3{0, 0, 2.0}, {{0.14, 0}, {0.14, 0.3}, {0.02, 0.9}}, gold);
}

}  // namespace

// The one function here that other files can link to; the builders are reached through the table
// it returns. Named fields must stay in the order in which Country declares them. A new building
// needs a builder above and an entry with its name here.
Country DescribeCountry() {
    return {.code = "UK",
            .garden = {0x6FA85A, 0x80684A},
            .street = {0xC98E6C, 0xA26A50},
            .paving = {0xBFC3C4, 0x808A94},
            .gilded = {0xE6D096, 0xB58A3C},
            .empty = 0xDDD6C2,
            .sky = {0xA9C3CF, 0xE9EFE2},
            .buildings = {{
                {"Phone box", PhoneBox},
                {"Thatched cottage", ThatchedCottage},
                {"Corner shop", CornerShop},
                {"Old inn", OldInn},
                {"Terrace", Terrace},
                {"Lighthouse", Lighthouse},
                {"Village church", VillageChurch},
                {"Mill", Mill},
                {"Castle", Castle},
                {"Department store", DepartmentStore},
                {"Giant wheel", GiantWheel},
                {"Domed cathedral", DomedCathedral},
                {"Twin-tower bridge", TowerBridge},
                {"Glass acorn", GlassAcorn},
                {"Glass spike", GlassSpike},
                {"Clock tower", ClockTower},
            }}};
}
