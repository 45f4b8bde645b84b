/*
 * Builds the building models of one country from simple solids and returns them, with a set of
 * colours, as a table of function pointers. Each building function adds shapes to the Model it is
 * given, on a plot whose middle lies near x = 5, y = 5. Many keep the Block that their first box
 * returns and derive walls, storeys and roofs from it; those parts follow when the box moves,
 * while chimneys, lamps and other details with literal positions stay behind. The functions share
 * only the paints at the top and a few small helpers, so none depends on another having run.
 * DescribeCountry is the only way in.
 */
#include "tools/art/kit/Outlines.h"
#include "tools/art/theme/Country.h"

// Cream stone under blue-grey mansards.

namespace {

// Many of these paints serve several buildings, so changing one recolours more than the model at
// hand. Stone, for example, shows in the cathedral and under the iron tower and, through masonry,
// in the opera.
constexpr Paint stone{0xEBDAB8}, darkStone{0xD0B78A}, white{0xFAF4E6}, zinc{0x7C8FA8};
constexpr Paint darkZinc{0x61738D}, tile{0xD98452}, red{0xC94B46}, blue{0x3D5FA0}, green{0x3C7A5C};
constexpr Paint lavender{0x9B7FC9}, wood{0x7C5136}, iron{0x454350}, grass{0x78B356}, sand{0xDCC79C};
constexpr Paint paleBlue{0x6D9FD0}, water{0x7DC0DC};
constexpr Paint gold = Metal(0xF2B632), glass = Glass(0x4C6A8A), lamp = Lamp(0xFFE7A0);
constexpr Paint zincRoof = InCourses(zinc, 0.42), tiles = InCourses(tile, 0.38);
constexpr Paint masonry = InCourses(stone, 0.75);

// Windows with a shutter on both sides.
void ShutteredWindows(Model& m, const Wall& wall, const Panes& panes, Paint paint) {
    m.Windows(wall, panes);
    constexpr float leaf = 0.34;
    m.OnWall(wall, [&] {
        for (int row = 0; row < panes.rows; row++) {
            for (int column = 0; column < panes.columns; column++) {
                // Centre of the column, in wall coordinates. Two columns on a wall 3.7 wide give
                // 0.925 and 2.775. The shutters meet their windows only while this spacing agrees
                // with the one m.Windows uses for the same panes.
                const float u = wall.Width() * (column + 0.5f) / panes.columns;
                // Lower edge of the pane: the middle of its row minus half the pane height. The
                // shutter then starts 0.05 lower and ends 0.05 higher.
                const float z = wall.height * (row + 0.5f) / panes.rows - panes.height / 2;
                const float out = panes.width / 2 + panes.border;
                // On a wall, negative y points outwards: a shutter reaches from 0.13 in front of
                // the wall to 0.02 inside it, so no gap shows. Sums with variables need the f
                // suffix here, since a double computed at run time may not narrow to float inside
                // braces.
                for (const float left : {u - out - leaf, u + out})
                    m.Box({left, -0.13, z - 0.05f, leaf, 0.15, panes.height + 0.1f}, paint, 0.02);
            }
        }
    });
}

// A row of arched windows.
Panes Arches(int columns, float width, float height, Paint pane = glass) {
    // Only the fields that differ between arched rows are parameters. The number of rows is not
    // set, so it keeps the default of Panes.
    return {.columns = columns,
            .width = width,
            .height = height,
            .frame = white,
            .glass = pane,
            .arched = true,
            .sill = false,
            .border = 0.12};
}

// A block with a passage from front to back; its top is arched or flat.
void Gateway(Model& m, const Block& block, float width, float height, bool isRound, Paint paint) {
    // The outline is drawn in width and height, starting at the lower left corner of the block.
    // The passage is a notch in the bottom edge and not a hole, so one closed line describes the
    // whole front. It needs a passage narrower and lower than the block.
    const float left = (block.width - width) / 2, right = left + width;
    Model::Outline outline{{0, 0}, {left, 0}};
    if (isRound) {
        const float radius = width / 2;
        // Seventeen points run from the left end of the half circle over the top to the right end.
        // With width 2.7 and height 4.4 the radius is 1.35, so the curve starts at 3.05 and peaks
        // at 4.4. A height below the radius would push its ends under the floor.
        for (int i = 0; i <= 16; i++) {
            const float angle = (1 - i / 16.0f) * tau / 2;
            outline.push_back({block.width / 2 + radius * std::cos(angle), height - radius + radius * std::sin(angle)});
        }
    } else {
        outline.insert(outline.end(), {{left, height}, {right, height}});
    }
    // Down the right side of the passage, then around the outside of the block. The order matters:
    // the points must follow on from the right end of the top, or the outline would cross itself.
    outline.insert(outline.end(), {{right, 0}, {block.width, 0}, {block.width, block.height}, {0, block.height}});
    // The outline starts at zero, so the move puts it at the block's corner, and the profile is
    // then as deep as the block.
    m.Within(Moved({block.x, block.y, block.z}), [&] { m.Profile(outline, 0, block.depth, paint); });
}

// Height and girth both grow with size, except for the tip, which keeps its radius of 0.02. A size
// of 1.15 gives a tree 4.83 high.
void Cypress(Model& m, Vec3 foot, float size) {
    m.Lathe(foot, {{0.3f * size, 0}, {0.62f * size, 1.1f * size}, {0.45f * size, 2.8f * size}, {0.02, 4.2f * size}},
            {0x3F7A50}, {.sides = 16});
}

void PosterColumn(Model& m) {
    // Everything inside is drawn at 1.15 times the sizes written here. The bench comes after the
    // block and keeps its own size and place.
    m.Within(Resized(1.15), [&] {
        const Vec3 foot{5, 5, 0};
        m.Cylinder(foot, 2.1, 0.25, sand, {.sides = 32});
        m.Lathe(foot + Vec3{0, 0, 0.25}, {{1.65, 0}, {1.65, 0.3}, {1.42, 0.55}, {1.42, 3.6}}, green, {.sides = 32});
        const Paint posters[] = {red, {0xF6C54A}, paleBlue, {0xF2A6B4}, {0x4FA58C}};
        // Five posters at turns from -76 to 76 degrees; the rest of the column stays bare. At
        // radius 1.4 a step of 38 degrees is about 0.93 of arc, so panels 0.82 wide leave a narrow
        // gap.
        for (int i = -2; i <= 2; i++) {
            const Wall poster = TowerWall(foot + Vec3{0, 0, 1.0}, 1.4, i * 38.0f, 0.82, 2.3);
            m.Panel(poster, 0.06, white, 0.02);
            // Each layer stands out further than the one below: the white sheet 0.06, the colour
            // 0.09, the strips 0.12 and the disc 0.13. Equal depths would make the faces coincide.
            // The index i + 2 turns -2 to 2 into 0 to 4.
            m.Panel(poster.Band(0.12, 2.18).Span(0.08, 0.74), 0.09, posters[i + 2], 0.02);
            m.Plate(poster.Band(1.45, 2), Circle(0.24), 0.13, 0.02, white, white);
            m.Panel(poster.Band(0.35, 0.6).Span(0.16, 0.66), 0.12, white, 0.02);
            m.Panel(poster.Band(0.72, 0.9).Span(0.16, 0.66), 0.12, white, 0.02);
        }
        const Vec3 crown = foot + Vec3{0, 0, 3.6};
        m.Lathe(crown, {{1.45, 0}, {1.95, 0.22}, {1.95, 0.5}, {1.7, 0.6}}, green, {.sides = 32});
        for (int i = -4; i <= 4; i++) {
            // This wall is never drawn; it only supplies a point on the circle. Radius 1.97 lies
            // just outside the rim's 1.95, and the height of 0.36 used below falls in the upright
            // part of the rim, between 0.22 and 0.5.
            const Wall at = TowerWall(crown, 1.97, i * 19.0f, 0.1, 1);
            m.Ball(at.start + Vec3{0, 0, 0.36}, 0.13, lamp);
        }
        m.Dome(crown + Vec3{0, 0, 0.6}, 1.6, 1.05, green, {.sides = 32, .stripe = Paint{0x347053}, .stripes = 16});
        m.Lathe(crown + Vec3{0, 0, 1.6}, {{0.25, 0}, {0.4, 0.3}, {0.04, 0.95}}, gold);
    });
    m.Bench({8.0, 2.4, 0}, Axis::Y);
}

void LavenderFarm(Model& m) {
    const Block house = m.Box({2.8, 4.2, 0, 4.6, 3.7, 2.8}, stone);
    m.GableRoof(house, 1.6, tiles, stone, Axis::X, 0.4);
    const Panes pane{.width = 0.65, .height = 0.95, .frame = white};
    // The front is 4.6 wide. The windows take the first and the last 1.8 of it, which leaves 1.0
    // in the middle for the door of 0.85.
    ShutteredWindows(m, house.Right().Span(0, 1.8).Band(0.5, 2.5), pane, paleBlue);
    ShutteredWindows(m, house.Right().Span(2.8, 4.6).Band(0.5, 2.5), pane, paleBlue);
    m.Door(house.Right(), 0.85, 1.75, paleBlue, white);
    ShutteredWindows(m, house.Left().Band(0.5, 2.5), {.columns = 2, .width = 0.6, .height = 0.95, .frame = white},
                     paleBlue);
    m.Chimney({6.4, 6.4, 3.6}, 1.7, darkStone, 1);
    for (int row = 0; row < 3; row++) {
        // The beds lie at y = 1.1, 2.05 and 3.0, all in front of the house, which begins at 4.2. A
        // fourth row at this spacing would end up against its wall.
        const float y = 1.1f + row * 0.95f;
        m.Box({1.3, y - 0.3f, 0, 7.3, 0.6, 0.22}, {0x6E9A55}, 0.08);
        // Eleven bushes at a spacing of 0.67 run from x = 1.6 to 8.3, within a bed that reaches
        // from 1.3 to 8.6. A different number needs a different spacing or bed.
        for (int i = 0; i < 11; i++) {
            m.Ball({1.6f + i * 0.67f, y, 0.48}, 0.38, i % 2 ? lavender : Paint{0xAB90DA}, 0.95);
        }
    }
    Cypress(m, {8.5, 7.6, 0}, 1.15);
    Cypress(m, {1.7, 8.4, 0}, 0.9);
}

void CornerCafe(Model& m) {
    const Block ground = m.Box({2.7, 3.3, 0, 4.9, 4.6, 2.4}, red);
    for (const Wall& wall : {ground.Left(), ground.Right()}) {
        m.Windows(
            wall.Band(0.1, 1.9),
            {.columns = 3, .width = 1.05, .height = 1.35, .frame = gold, .glass = lamp, .sill = false, .border = 0.07});
        m.Awning(wall, 2.75, 1.5, red, white, 8);
    }
    // The upper storey takes its place and outline from the red ground floor, so only its height
    // is given here.
    const Block house = m.Box(ground.Above(1.7), masonry);
    const Panes pane{.columns = 3, .width = 0.6, .height = 1.1, .frame = white};
    m.Windows(house, pane, pane);
    m.MansardRoof(house, 1.3, zincRoof, {.left = 2, .right = 2, .frame = white});
    m.Chimney({6.0, 6.8, 5.2}, 1.5, tile, 2);
    for (const float x : {2.6f, 5.0f, 7.4f}) {
        const Vec3 foot{x, 1.1, 0};
        m.Cylinder(foot, 0.09, 0.85, iron, {.sides = 8});
        m.Cylinder(foot + Vec3{0, 0, 0.82}, 0.55, 0.12, white);
        m.Cylinder(foot + Vec3{0.1, -0.1, 0.94}, 0.12, 0.2, red, {.sides = 12});
        // Two chairs for each table, one to the left and one to the right.
        for (const float side : {-0.82f, 0.82f}) {
            m.Box({x + side - 0.24f, 0.86, 0.3, 0.48, 0.48, 0.16}, wood, 0.04);
            // The back belongs on the side away from the table, so its offset depends on the side:
            // near the right edge of the right seat and at the left edge of the left one.
            m.Box({x + side + (side > 0 ? 0.17f : -0.24f), 0.86, 0.4, 0.1, 0.48, 0.6}, wood, 0.03);
        }
    }
}

void RedMill(Model& m) {
    const Paint crimson{0xC8342F};
    const Block hall = m.Box({1.7, 3.2, 0, 6.6, 4.6, 2.5}, crimson);
    const Panes door{.columns = 4,
                     .width = 0.85,
                     .height = 1.6,
                     .frame = gold,
                     .glass = lamp,
                     .arched = true,
                     .sill = false,
                     .border = 0.1};
    m.Windows(hall.Right(), door);
    m.Windows(hall.Left(), {.columns = 3,
                            .width = 0.85,
                            .height = 1.6,
                            .frame = gold,
                            .glass = lamp,
                            .arched = true,
                            .sill = false,
                            .border = 0.1});
    const Block roof = m.Box(hall.Above(0.35, 0.2), {0xF1D08A});
    // Bulbs along the front edge of the roof slab. They sit at y = 2.95 because the slab projects
    // 0.2 beyond the hall and its front therefore lies at 3.0.
    for (int i = 0; i < 9; i++) m.Ball({1.9f + i * 0.78f, 2.95, 2.68}, 0.14, lamp);
    m.Box(roof.Above(0.05, -0.4), {0xA9949A});
    // The height 2.85 is the top of the roof slab, 2.5 for the hall plus 0.35. It is written out,
    // so a change to either must be repeated here.
    const Vec3 foot{5.2, 5.8, 2.85};
    m.Lathe(foot, {{1.65, 0}, {1.15, 3.4}}, crimson, {.sides = 24});
    m.Lathe(foot + Vec3{0, 0, 3.4}, {{1.35, 0}, {1.2, 0.4}, {0.7, 1.05}, {0.02, 1.35}}, iron, {.sides = 24});
    // Four lit sails that face the viewer.
    const Vec3 right = Unit({1, -1, 0}), front = Unit({-1, -1, 0});
    // The tower is 1.65 in radius at its foot and narrows upwards, so sails that turn 1.85 in
    // front of its axis clear it at every height.
    const Vec3 hub = foot + front * 1.85f + Vec3{0, 0, 3.1};
    // The axle starts 0.85 from the tower's axis. At this height the tower's radius is about 1.19,
    // so the inner end is hidden in the wall.
    m.Beam(hub - front * 1.0f, hub + front * 0.25f, 0.2, iron, 12);
    m.Ball(hub + front * 0.25f, 0.26, gold);
    for (int i = 0; i < 4; i++) {
        // The offset of 0.42 keeps the sails off the upright position. An arm pointing straight
        // down would end at 5.95 - 3.3 = 2.65, inside the roof slab; as they stand, the lowest
        // sail corner is at about 3.3.
        const float angle = (i + 0.42f) * tau / 4;
        const Vec3 arm = right * std::cos(angle) + Vec3{0, 0, std::sin(angle)};
        // Side is arm turned by a quarter within the plane of the sails. The lattice lies on this
        // side of each arm only, so all four sails lean the same way around the hub.
        const Vec3 side = right * -std::sin(angle) + Vec3{0, 0, std::cos(angle)};
        m.Beam(hub, hub + arm * 3.3f, 0.1, gold, 6);
        m.Beam(hub + arm * 0.7f + side * 0.8f, hub + arm * 3.3f + side * 0.8f, 0.09, gold, 6);
        // Six rungs from 0.7 to 0.7 + 5 * 0.52 = 3.3, so the last one closes the frame at the tip
        // of the arm.
        for (int k = 0; k <= 5; k++) {
            const Vec3 from = hub + arm * (0.7f + k * 0.52f);
            m.Beam(from, from + side * 0.8f, 0.08, Lamp(0xFFD98A), 6);
        }
    }
}

void TimberedHouse(Model& m) {
    const Paint plaster{0xF3C96B};
    const Block ground = m.Box({2.9, 3.0, 0, 4.2, 4.4, 1.9}, darkStone);
    // The second argument of Above widens the new block on every side, so this storey projects by
    // 0.3 and its front is 4.8 wide instead of 4.2.
    const Block upper = m.Box(ground.Above(2.1, 0.3), plaster, 0.04);
    for (const Wall& wall : {upper.Left(), upper.Right()}) {
        // Each wall is divided into four fields. On the front, 4.8 wide, a field is 1.2. The
        // posts, the crosses and the windows all use this measure and so stay aligned on both
        // walls.
        const float width = wall.Width(), field = width / 4;
        m.OnWall(wall, [&] {
            for (int i = 0; i <= 4; i++) m.Box({i * field - 0.1f, -0.1, 0, 0.2, 0.15, 2.1}, wood, 0.02);
            for (const float z : {0.0f, 1.9f}) m.Box({-0.1, -0.13, z, width + 0.2f, 0.18, 0.2}, wood, 0.02);
            // Crosses fill the first and the last field only. The two fields between them are left
            // free for the windows further down.
            for (const float u : {0.0f, 3 * field}) {
                m.Beam({u, -0.05, 0.1}, {u + field, -0.05, 2.0}, 0.1, wood, 4);
                m.Beam({u + field, -0.05, 0.1}, {u, -0.05, 2.0}, 0.1, wood, 4);
            }
        });
        m.Windows(wall.Span(field, 3 * field).Band(0.3, 1.9),
                  {.columns = 2, .width = 0.7, .height = 0.95, .frame = white, .border = 0.1});
        // The flowers are placed outside OnWall, so they need positions on the plot: start of the
        // wall, then along it, then 0.3 outwards. On the front they run from 1.4 to 3.3, below the
        // windows between 1.2 and 3.6.
        const Vec3 out = wall.Outward() * 0.3f;
        for (int i = 0; i < 6; i++)
            m.Ball(wall.start + wall.Along() * (field + 0.2f + i * 0.38f) + out + Vec3{0, 0, 0.4}, 0.22,
                   i % 2 ? red : Paint{0xEE7E92});
    }
    m.GableRoof(upper, 4.1, tiles, plaster, Axis::Y, 0.35);
    // A wall surface above the eaves, used only for placing things. It is rectangular while the
    // gable is a triangle, so whatever is put on it has to be kept within the slopes by hand.
    const Wall gable = upper.Right().Band(2.1, 6);
    m.Windows(gable.Band(0.3, 1.6), {.width = 0.75, .height = 0.9, .frame = white, .border = 0.12});
    m.OnWall(gable, [&] {
        // The gable is 4.8 wide and 4.1 high. At height 1.6 it still measures about 2.93, from
        // 0.94 to 3.86, which is why the beam ends at 1.0 and 3.8. The post stands in the middle,
        // at 2.4.
        m.Beam({1.0, -0.05, 1.6}, {3.8, -0.05, 1.6}, 0.1, wood, 4);
        m.Beam({2.4, -0.05, 1.6}, {2.4, -0.05, 3.8}, 0.1, wood, 4);
    });
    m.Door(ground.Right().Span(2.2, 4.1), 1.0, 1.6, green, white);
    ShutteredWindows(m, ground.Right().Span(0.2, 2.0), {.width = 0.7, .height = 0.85, .frame = white}, green);
    ShutteredWindows(m, ground.Left(), {.columns = 2, .width = 0.7, .height = 0.85, .frame = white}, green);

    // A stork's nest.
    const Vec3 nest{5, 4.6, 8.2};
    // The ridge is at x = 5 and height 1.9 + 2.1 + 4.1 = 8.1. The nest's centre at 8.2 puts its
    // underside at 8.0, so it sits on the ridge without a gap. Changing a storey or the roof means
    // moving the nest.
    m.Lathe(nest, {{0.4, -0.2}, {0.8, 0.25}, {0.8, 0.4}, {0.5, 0.3}}, {0x8A6240}, {.sides = 14, .faceted = true});
    const Vec3 left = Unit({-1, 1, 0});
    m.Beam(nest + Vec3{0.1, -0.1, 0.2}, nest + Vec3{0.1, -0.1, 0.8}, 0.06, red, 6);
    m.Ball(nest + Vec3{0.1, -0.1, 0.95}, 0.36, white, 0.75);
    m.Ball(nest + Vec3{0.38, -0.38, 0.9}, 0.24, iron, 0.7);
    const Vec3 head = nest + left * 0.25f + Vec3{0, 0, 1.55};
    m.Beam(nest + Vec3{0, 0, 1.0}, head, 0.12, white, 8);
    m.Ball(head, 0.19, white);
    m.Beam(head, head + left * 0.65f + Vec3{0, 0, -0.12}, 0.08, red, 6, 0.02);
}

void CityBlock(Model& m) {
    const Block ground = m.Box({1.8, 2.0, 0, 6.2, 6.0, 1.6}, darkStone);
    const Panes shop{
        .columns = 4, .width = 1.05, .height = 1.05, .frame = blue, .glass = lamp, .sill = false, .border = 0.1};
    m.Windows(ground, shop, shop);
    const Block house = m.Box(ground.Above(3.2), masonry);
    const Panes pane{
        .columns = 5, .rows = 2, .width = 0.58, .height = 1.15, .frame = white, .sill = false, .border = 0.1};
    m.Windows(house, pane, pane);
    for (const float z : {1.6f, 3.2f}) {
        // The slab starts 0.35 before the house but is only 0.35 larger, so it ends flush with the
        // far sides: from 1.45 to 8.0 in x. The overhang exists only on the two sides that carry
        // railings.
        m.Box({house.x - 0.35f, house.y - 0.35f, z - 0.06f, house.width + 0.35f, house.depth + 0.35f, 0.14}, white,
              0.03);
        // The railing follows the house outline widened by 0.33, just inside the slab's edge at
        // 0.35. Heights on these walls count from the base of the house at 1.6, which is why 1.6
        // is subtracted from z.
        for (const Wall& wall : {house.Around(1, 0.33).Left(), house.Around(1, 0.33).Right()}) {
            m.OnWall(wall, [&] {
                m.Box({0, 0, z - 1.6f + 0.42f, wall.Width(), 0.08, 0.08}, iron, 0.01);
                for (float u = 0.1; u < wall.Width(); u += 0.42f) m.Box({u, 0, z - 1.6f, 0.07, 0.07, 0.45}, iron, 0.01);
            });
        }
    }
    m.MansardRoof(house, 1.15, zincRoof, {.left = 4, .right = 4, .frame = white});
    // No box is drawn for this block. It only carries the second roof, set in by 0.55 on all four
    // sides so that it rises from within the first one.
    const Block attic{house.x + 0.55f, house.y + 0.55f, house.Top(), house.width - 1.1f, house.depth - 1.1f, 1.35};
    m.MansardRoof(attic, 1.0, zincRoof, {.left = 3, .right = 3, .frame = white});
    m.Chimney({3.9, 6.6, 7.0}, 1.3, tile, 3);
    m.Chimney({6.6, 5.0, 7.0}, 1.3, tile, 3);
    m.Tree({0.95, 0.95, 0}, 0.8);
}

void Carousel(Model& m) {
    const Vec3 middle{5, 5, 0};
    m.Cylinder(middle, 3.9, 0.35, sand, {.sides = 40});
    m.Cylinder(middle + Vec3{0, 0, 0.35}, 3.5, 0.3, red, {.sides = 40});
    m.Cylinder(middle, 0.95, 4.6, {0xF6D27A}, {.sides = 12, .faceted = true});
    const Paint coats[] = {white, {0xF4AFC0}, paleBlue};
    for (int i = 0; i < 9; i++) {
        // Each horse is built at the same spot to the right of the centre, facing along the
        // circle, and the turn carries it to its place. Nine steps of 40 degrees close the ring.
        m.Within(Turned(i * 40.0f + 8, middle), [&] {
            const Vec3 at = middle + Vec3{2.55, 0, i % 2 ? 1.95f : 1.55f};
            // Nine is a multiple of three, so the coats also alternate where the ring closes. With
            // another number of horses, two neighbours could get the same coat.
            const Paint coat = coats[i % 3];
            // The poles ignore the height of the horse. They run from 0.6, just below the top of
            // the floor at 0.65, to 4.6, just inside the roof that begins at 4.5.
            m.Cylinder({at.x, at.y, 0.6}, 0.07, 4.0, gold, {.sides = 8});
            m.Beam(at - Vec3{0, 0.45, 0}, at + Vec3{0, 0.4, 0}, 0.34, coat, 12);
            m.Ball(at - Vec3{0, 0.45, 0}, 0.36, coat);
            m.Beam(at + Vec3{0, 0.4, 0.05}, at + Vec3{0, 0.75, 0.7}, 0.24, coat, 10, 0.17);
            m.Beam(at + Vec3{0, 0.65, 0.75}, at + Vec3{0, 1.1, 0.55}, 0.19, coat, 10, 0.13);
            m.Box({at.x - 0.38f, at.y - 0.25f, at.z + 0.05f, 0.76, 0.5, 0.36}, red, 0.1);
            // The feet lie further out than the hips by a factor of 1.6: from -0.45 to -0.72
            // behind and from 0.4 to 0.64 in front, which gives a galloping stance. The lower
            // horses have their feet at 0.8, above the floor.
            for (const float leg : {-0.45f, 0.4f})
                for (const float side : {-0.18f, 0.18f})
                    m.Beam(at + Vec3{side, leg, -0.1}, at + Vec3{side, leg * 1.6f, -0.75}, 0.09, coat, 6);
        });
    }
    const Vec3 tent = middle + Vec3{0, 0, 4.5};
    m.Lathe(tent, {{3.75, -0.55}, {3.85, 0}}, gold, {.sides = 32, .stripe = red, .stripes = 32});
    m.Lathe(tent, {{3.9, 0}, {2.2, 1.1}, {0.9, 2.15}, {0.02, 2.7}}, blue,
            {.sides = 32, .stripe = white, .stripes = 16});
    for (int i = -7; i <= 7; i++)
        m.Ball(TowerWall(tent, 3.92, i * 11.0f, 0.1, 1).start + Vec3{0, 0, -0.05}, 0.16, lamp);
    m.Ball(tent + Vec3{0, 0, 2.75}, 0.3, gold);
    m.Flag(tent + Vec3{0, 0, 2.8}, 1.2, red);
}

void Vineyard(Model& m) {
    const Block house = m.Box({2.8, 4.2, 0, 4.6, 3.8, 3.3}, masonry);
    m.HipRoof(house, 2.5, zincRoof, 0.25, 2.6);
    // The corner towers cover both ends of this front, so the upper windows are confined to its
    // middle part.
    m.Windows(house.Right().Span(0.7, 3.9).Band(1.9, 3.2),
              {.columns = 3, .width = 0.55, .height = 0.85, .frame = white});
    // Left walls run from the back to the front. The span stops at 2.9 of 3.8 because the tower
    // covers the front end.
    ShutteredWindows(m, house.Left().Span(0, 2.9),
                     {.columns = 2, .rows = 2, .width = 0.5, .height = 0.85, .frame = white}, red);
    m.Door(house.Right(), 1.1, 1.7, wood, white);
    for (const float x : {2.6f, 7.5f}) {
        const Vec3 foot{x, 4.1, 0};
        m.Cylinder(foot, 1.15, 4.5, masonry, {.sides = 28});
        // The parts of the tower overlap a little: the collar begins at 4.4 although the shaft
        // ends at 4.5, and the gold tip at 8.0 although the roof ends at 8.1. This hides the
        // joints.
        m.Lathe(foot + Vec3{0, 0, 4.4}, {{1.15, 0}, {1.32, 0.2}, {1.32, 0.4}}, white, {.sides = 28});
        m.Lathe(foot + Vec3{0, 0, 4.8}, {{1.45, 0}, {0.7, 1.6}, {0.02, 3.3}}, darkZinc, {.sides = 28});
        m.Lathe(foot + Vec3{0, 0, 8.0}, {{0.14, 0}, {0.02, 0.7}}, gold);
        for (const float turn : {-28.0f, 28.0f})
            m.Windows(TowerWall(foot + Vec3{0, 0, 0.6}, 1.12, turn, 0.7, 3.4), {.rows = 2,
                                                                                .width = 0.42,
                                                                                .height = 0.85,
                                                                                .frame = white,
                                                                                .arched = true,
                                                                                .sill = false,
                                                                                .border = 0.09});
    }
    // Vines on wires, heavy with grapes.
    for (int row = 0; row < 2; row++) {
        const float y = 1.0f + row * 1.15f;
        for (int i = 0; i < 9; i++) {
            const float x = 1.5f + i * 0.86f;
            m.Cylinder({x, y, 0}, 0.07, 0.8, wood, {.sides = 6});
            m.Ball({x, y, 0.68}, 0.4, i % 2 ? grass : Paint{0x5E9C48}, 0.85);
            // The centres of the grapes lie about 0.4 from that of the bush, which is its radius,
            // so about half of each ball shows. The lower y puts them on the front side.
            m.Ball({x - 0.1f, y - 0.33f, 0.45}, 0.17, {0x7A4C9E});
            m.Ball({x + 0.12f, y - 0.36f, 0.62}, 0.15, {0x8C5BB0});
        }
    }
}

void TriumphalArch(Model& m) {
    m.Cylinder({5, 5, 0}, 4.6, 0.15, darkStone, {.sides = 48});
    m.Prism(StarShape(12, 4.3, 3.3, {5, 5}), 0.15, 0.06, stone);
    const Block arch{1.7, 3.2, 0.2, 6.6, 3.3, 5.2};
    // The passage is 2.7 wide, which leaves piers of (6.6 - 2.7) / 2 = 1.95. The block's corner is
    // at x = 1.7, so the opening runs from 3.65 to 6.35; the sculptures, flag and flame below are
    // placed by hand to suit it.
    Gateway(m, arch, 2.7, 4.4, true, masonry);
    const Block cornice = m.Box(arch.Above(0.35, 0.3), white);
    const Block attic = m.Box(cornice.Above(1.5, -0.25), masonry);
    const Block ledge = m.Box(attic.Above(0.3, 0.18), white);
    m.Box(ledge.Above(0.08, -0.35), {0xBDB39B});
    for (const Wall& wall : {attic.Left(), attic.Right()}) {
        // The attic is 6.7 wide in front and 3.4 at the side, so the front gets six shields and
        // the side three, at nearly the same spacing.
        const int shields = wall.Width() > 5 ? 6 : 3;
        for (int i = 0; i < shields; i++)
            m.Plate(wall.Span(wall.Width() * i / shields, wall.Width() * (i + 1) / shields).Band(0.75, 1.5),
                    Circle(0.32), 0.16, 0.06, gold, darkStone);
    }
    // Sculptures on the piers, and the small arch on the side.
    for (const float x : {1.95f, 6.45f}) {
        const Wall pier{{x, 3.2, 0.2}, {x + 1.6f, 3.2, 0.2}, 5};
        m.Panel(pier.Band(0, 1.1), 0.25, white);
        // Vec3 is used here as a mere triple and not as a position: offset along the pier, height
        // above the ground and radius of the ball.
        for (const auto& [u, z, size] : {Vec3{0.5, 1.5, 0.36}, {1.05, 1.6, 0.38}, {0.8, 2.3, 0.34}})
            m.Ball({x + u, 3.05, z}, size, darkStone, 1.5);
        m.Ball({x + 0.8f, 3.0, 3.0}, 0.22, darkStone);
        m.Panel(pier.Band(3.7, 4.7).Span(0.15, 1.45), 0.12, darkStone);
    }
    // Unlike the gate, this arch is not cut through the block. It is an arched window with a dull
    // pane in the colour of shaded stone.
    m.Windows(arch.Left().Band(0, 4.1), Arches(1, 1.5, 3.3, Paint{0x8C7F72}));
    // The flag hangs in the gate; a flame burns under it.
    for (int i = 0; i < 3; i++)
        m.Box({4.25f + i * 0.5f, 3.35, 1.9, 0.5, 0.08, 2.1}, i == 0 ? blue : i == 1 ? white : red, 0.01);
    // The bowl stands a little behind the flag, which ends at a height of 1.9. The flame reaches
    // 0.4 + 0.85 = 1.25 and so stays below the cloth.
    m.Cylinder({5, 3.6, 0.2}, 0.5, 0.2, iron);
    m.Lathe({5, 3.6, 0.4}, {{0.2, 0}, {0.27, 0.25}, {0.02, 0.85}}, Lamp(0xFFB347), {.sides = 12});
    for (const float x : {1.2f, 8.7f}) m.Lantern({x, 1.9, 0.1}, 2.1);
}

void GlassPyramid(Model& m) {
    m.Box({0.9, 0.9, 0, 8.2, 8.2, 0.15}, sand);
    const Block wing = m.Box({1.2, 6.0, 0.15, 7.6, 2.6, 3.5}, masonry);
    m.Windows(wing.Right().Band(0.1, 3.4), {.columns = 8,
                                            .rows = 2,
                                            .width = 0.5,
                                            .height = 1.05,
                                            .frame = white,
                                            .arched = true,
                                            .sill = false,
                                            .border = 0.1});
    m.Windows(wing.Left().Band(0.1, 3.4), {.columns = 2,
                                           .rows = 2,
                                           .width = 0.6,
                                           .height = 1.05,
                                           .frame = white,
                                           .arched = true,
                                           .sill = false,
                                           .border = 0.1});
    m.MansardRoof(wing, 1.1, zincRoof, {.left = 2, .right = 6, .frame = white});
    const Block pavilion = m.Box({3.7, 5.5, 0.15, 2.6, 2.9, 5.0}, masonry);
    m.Windows(pavilion.Right().Band(0.2, 4.8),
              {.rows = 2, .width = 1.2, .height = 1.7, .frame = white, .arched = true, .border = 0.14});
    m.Box(pavilion.Above(0.25, 0.18), white);
    // With four sides the radius reaches to the corners. A radius of 2.1 gives half a side of
    // about 1.48, which matches half the width of the slab below, 2.6 / 2 + 0.18.
    m.Lathe(pavilion.TopMiddle() + Vec3{0, 0, 0.25}, {{2.1, 0}, {1.75, 0.8}, {1.0, 1.6}, {0.5, 1.8}}, zincRoof,
            {.sides = 4, .faceted = true});
    m.Flag(pavilion.TopMiddle() + Vec3{0, 0, 2.0}, 1.5, blue);

    const Vec3 foot{5, 3.1, 0.15};
    constexpr float half = 1.95, height = 3.5;
    constexpr int rows = 5;
    // Point on the pyramid: x and y from -1 to 1 choose the place within the square, t is the
    // height from 0 at the base to 1 at the top. The square shrinks evenly with t, so corner(0, 0,
    // 1) is the tip and edges stay straight.
    const auto corner = [&](float x, float y, float t) {
        return foot + Vec3{x * half * (1 - t), y * half * (1 - t), height * t};
    };
    for (int i = 0; i < rows; i++) {
        const float t = i / float(rows), next = (i + 1) / float(rows), diagonal = half * std::sqrt(2.0f);
        // One ring of glass for each row, in alternating shades. The radius of a four-sided lathe
        // is measured to the corners, hence half times the root of two. In the last row the upper
        // radius would be zero, and max keeps it at 0.01.
        m.Lathe(foot, {{diagonal * (1 - t), t * height}, {std::max(0.01f, diagonal * (1 - next)), next * height}},
                Glass(i % 2 ? 0x8CCBE4 : 0x7BBEDB), {.sides = 4, .faceted = true});
        m.Beam(corner(-1, -1, t), corner(1, -1, t), 0.07, white, 4);
        m.Beam(corner(-1, -1, t), corner(-1, 1, t), 0.07, white, 4);
        // Diagonal bars in both directions form diamonds.
        const float u = 2 * t - 1;
        // Each bar starts at u on the base and runs parallel to one slanting edge until it meets
        // the other. From u = 0.2 the bar to the right ends at t = 0.4, the one to the left at
        // 0.6. The starting points are 0.4 apart, so the bars cross at multiples of t = 0.2,
        // exactly on the horizontal bars.
        for (const float side : {-1.0f, 1.0f}) {
            m.Beam(corner(u, -1, 0), corner(side, -1, side > 0 ? (1 - u) / 2 : (1 + u) / 2), 0.045, white, 4);
            m.Beam(corner(-1, u, 0), corner(-1, side, side > 0 ? (1 - u) / 2 : (1 + u) / 2), 0.045, white, 4);
        }
    }
    // Only three edges get a bar; the fourth, at the back, is left out.
    for (const auto& [x, y] : {Vec2{-1, -1}, {1, -1}, {-1, 1}}) m.Beam(corner(x, y, 0), corner(0, 0, 1), 0.1, white, 6);
    for (const float x : {1.6f, 7.5f}) {
        m.Box({x, 2.2, 0.15, 0.95, 1.9, 0.12}, white, 0.03);
        m.Box({x + 0.12f, 2.32, 0.2, 0.71, 1.66, 0.1}, water, 0.02);
    }
}

void Opera(Model& m) {
    const Paint copper{0x62B39B};
    m.Box({1.0, 1.3, 0, 8.0, 7.4, 0.25}, darkStone);
    const Block ground = m.Box({1.5, 2.3, 0.25, 7.0, 5.9, 1.8}, masonry);
    const Panes arches = Arches(6, 0.62, 1.25, lamp);
    m.Windows(ground.Right(), arches);
    m.Windows(ground.Left(), Arches(4, 0.7, 1.25));
    const Block house = m.Box({1.7, 3.0, 2.05, 6.6, 5.0, 2.7}, {0xD9A78C});
    m.Windows(
        house.Right(),
        {.columns = 7, .width = 0.5, .height = 1.8, .frame = gold, .glass = glass, .sill = false, .border = 0.06});
    m.Windows(house.Left(), Arches(4, 0.65, 1.7));
    // Eight columns stand 0.4 in front of the upper storey and frame its seven windows. Their
    // height of 2.5 reaches from 2.05 to the underside of the frieze at 4.55.
    for (int i = 0; i < 8; i++) m.Cylinder({1.9f + i * 0.886f, 2.6, 2.05}, 0.2, 2.5, white, {.sides = 16});
    const Block frieze = m.Box({1.4, 2.2, 4.55, 7.2, 6.0, 0.8}, white);
    // Seven fields of 1.03 add up to 7.21, practically the frieze's width of 7.2. If the frieze
    // changes, this step must change with it.
    for (int i = 0; i < 7; i++)
        m.Plate(frieze.Right().Span(i * 1.03f, (i + 1) * 1.03f).Band(0.4, 0.8), Circle(0.24), 0.1, 0.04, gold, gold);
    m.Box(frieze.Above(0.08, -0.35), {0xA9B5B0});
    // Gold figures with raised wings at both ends.
    for (const float x : {2.0f, 8.0f}) {
        const Vec3 foot{x, 2.75, 5.35};
        m.Lathe(foot, {{0.42, 0}, {0.3, 0.6}, {0.34, 1.0}, {0.1, 1.2}}, gold, {.sides = 14});
        m.Ball(foot + Vec3{0, 0, 1.4}, 0.24, gold);
        // Moving x and y by opposite amounts spreads the wings across the diagonal view, so both
        // are seen from the front.
        for (const float side : {-1.0f, 1.0f})
            m.Beam(foot + Vec3{side * 0.15f, -side * 0.15f, 0.9}, foot + Vec3{side * 0.55f, -side * 0.55f, 1.75}, 0.18,
                   gold, 8, 0.05);
    }
    m.Box({2.9, 6.4, 5.3, 4.2, 1.7, 1.2}, masonry);
    // The block has no height because it only tells the roof where to sit: on top of the box drawn
    // above, at 5.3 + 1.2 = 6.5.
    m.GableRoof({2.9, 6.4, 6.5, 4.2, 1.7, 0}, 1.4, {0x559F8A}, copper, Axis::Y, 0.15);
    const Vec3 dome{5, 4.9, 5.35};
    m.Cylinder(dome, 2.15, 0.7, masonry, {.sides = 36});
    for (int i = -3; i <= 3; i++)
        m.Plate(TowerWall(dome + Vec3{0, 0, 0.36}, 2.13, i * 22.0f, 0.5, 0.5), Circle(0.2), 0.08, 0.02, lamp, white);
    m.Cylinder(dome + Vec3{0, 0, 0.7}, 2.3, 0.18, white, {.sides = 36});
    m.Dome(dome + Vec3{0, 0, 0.85}, 2.1, 1.5, copper, {.sides = 32, .stripe = Paint{0x559F8A}, .stripes = 16});
    m.Cylinder(dome + Vec3{0, 0, 2.25}, 0.45, 0.5, gold, {.sides = 16});
    m.Lathe(dome + Vec3{0, 0, 2.75}, {{0.5, 0}, {0.3, 0.3}, {0.02, 0.9}}, gold);
    m.Steps({{3, 2.3, 0.25}, {7, 2.3, 0.25}, 1}, 3.6, 0.3, 2, white);
}

void Cathedral(Model& m) {
    const Block nave = m.Box({2.9, 4.2, 0, 4.2, 4.6, 4.2}, masonry);
    m.GableRoof(nave, 2.3, zincRoof, stone, Axis::Y, 0.2);
    // The span ends at 3.9 because the left tower hides the front of this wall. The three windows
    // have their centres at y = 8.15, 6.85 and 5.55, between the buttresses placed below.
    m.Windows(nave.Left().Span(0, 3.9).Band(0.5, 4.0), Arches(3, 0.65, 2.5, Glass(0x5C6FC0)));
    for (int i = 0; i < 4; i++) {
        const float y = 4.9f + i * 1.2f;
        m.Box({1.4, y - 0.17f, 0, 0.55, 0.34, 2.6}, stone, 0.04);
        // The strut ends at x = 2.95, slightly inside the nave wall at 2.9, so that it joins
        // without a gap.
        m.Beam({1.7, y, 2.4}, {2.95, y, 3.7}, 0.15, stone, 4);
        m.Cone({1.68, y, 2.6}, 0.28, 0.9, white, {.sides = 8});
    }
    const Block front = m.Box({3.7, 2.5, 0, 2.6, 2.2, 5.7}, masonry);
    for (const float x : {1.9f, 6.0f}) {
        const Block tower = m.Box({x, 2.2, 0, 2.1, 2.5, 7.8}, masonry);
        const Panes bells = Arches(2, 0.5, 1.9, Glass(0x4A4A5E));
        m.Windows(tower.Right().Band(5.0, 7.7), bells);
        m.Windows(tower.Left().Band(5.0, 7.7), bells);
        m.Windows(tower.Right().Band(2.4, 4.6), Arches(1, 0.8, 1.6, Glass(0x5C6FC0)));
        m.Windows(tower.Left().Band(2.4, 4.6), Arches(1, 0.8, 1.6, Glass(0x5C6FC0)));
        for (const float z : {2.2f, 4.8f})
            for (const Wall& wall : {tower.Left(), tower.Right()}) m.Panel(wall.Band(z, z + 0.2f), 0.14, white);
        const Block ledge = m.Box(tower.Above(0.3, 0.16), white);
        m.Box(ledge.Above(0.06, -0.3), {0xB9AF9C});
        // The two loops give the four corners of the ledge, each pinnacle 0.22 in from the edges
        // so that it stands on the stone.
        for (const float u : {0.22f, ledge.width - 0.22f})
            for (const float v : {0.22f, ledge.depth - 0.22f})
                m.Cone({ledge.x + u, ledge.y + v, ledge.Top()}, 0.24, 0.9, stone, {.sides = 8});
        m.Windows(tower.Right().Band(0, 1.9), Arches(1, 0.9, 1.5, Paint{0x7A4B36}));
    }
    m.Windows(front.Right().Band(0, 2.2), Arches(1, 1.15, 1.85, Paint{0x7A4B36}));
    m.Panel(front.Right().Band(2.2, 2.4), 0.14, white);
    m.Panel(front.Right().Band(5.2, 5.75), 0.14, white);
    // The rose window.
    const Wall rose = front.Right().Band(3.8, 5);
    // The band only fixes the centre, halfway between 3.8 and 5; the circle is larger than the
    // band and extends beyond it. A radius of 1.12 fits the front, which is 1.3 wide on either
    // side of the middle.
    m.Plate(rose, Circle(1.12), 0.16, 0.05, white, white);
    m.Plate(rose, Circle(0.92), 0.18, 0.01, Lamp(0x7C8FE8), white);
    // Eight panes, 45 degrees apart. At a distance of 0.62 with radius 0.17 they cover 0.45 to
    // 0.79, between the central disc of 0.24 and the glass edge at 0.92. The depth grows from
    // plate to plate, so later ones lie in front.
    for (int i = 0; i < 8; i++)
        m.Plate(rose, Circle(0.17, 16, {0.62f * std::cos(i * tau / 8), 0.62f * std::sin(i * tau / 8)}), 0.21, 0.01,
                Lamp(i % 2 ? 0xF58AA0 : 0xFFD66B), white);
    m.Plate(rose, Circle(0.24), 0.22, 0.02, Lamp(0xFFD66B), white);
    const Vec3 spire{5, 6.6, 6.3};
    // The nave's ridge is at 4.2 + 2.3 = 6.5. The spire begins at 6.3, so its base is sunk into
    // the roof and no gap shows at the slopes.
    m.Cylinder(spire, 0.5, 0.7, zinc, {.sides = 8, .faceted = true});
    m.Lathe(spire + Vec3{0, 0, 0.7}, {{0.58, 0}, {0.02, 4.0}}, darkZinc, {.sides = 8, .faceted = true});
    m.Ball(spire + Vec3{0, 0, 4.7}, 0.16, gold);
}

void AbbeyIsland(Model& m) {
    m.Cylinder({5, 5, 0}, 4.7, 0.12, water, {.sides = 48});
    m.Lathe({5, 5, 0.1}, {{4.3, 0}, {4.0, 0.12}}, {0xEBD9A8}, {.sides = 32});
    m.Lathe({5, 5, 0.1}, {{3.75, 0}, {3.6, 0.9}, {3.3, 0.9}}, masonry, {.sides = 24});
    m.Lathe({5, 5, 0.6}, {{3.4, 0}, {2.9, 1.2}, {2.2, 2.6}, {1.7, 3.6}}, {0x86A86A}, {.sides = 12, .faceted = true});
    for (const float turn : {-62.0f, 0.0f, 62.0f}) {
        // Only the start point is needed. With a wall just 0.01 wide it practically lies at the
        // given turn on the circle of radius 3.65.
        const Vec3 foot = TowerWall({5, 5, 0.1}, 3.65, turn, 0.01, 1).start;
        m.Cylinder(foot, 0.5, 1.5, stone, {.sides = 16});
        m.Cone(foot + Vec3{0, 0, 1.5}, 0.62, 0.9, darkZinc, {.sides = 16});
    }
    // A street of houses spirals twice around the rock.
    const Paint walls[] = {white, stone, {0xF2D9C4}};
    constexpr int houses = 25;
    for (int i = 0; i < houses; i++) {
        // Dividing by houses - 1 lets t reach exactly 1 at the last house. Along the way the
        // radius falls from 3.0 to 1.75 and the base rises from 0.75 to 3.65. The number must stay
        // above one.
        const float t = i / float(houses - 1), radius = 3.0f - 1.25f * t;
        // Each house is built to the right of the centre and then turned into place. The 830
        // degrees over 24 steps put houses about 34.6 degrees apart; even on the innermost radius
        // of 1.75 that is about 1.06 of arc, more than the house depth of 0.85.
        m.Within(Turned(-t * 830 + 50, {5, 5, 0}), [&] {
            const Block house = m.Box(Centred(1.0, 0.85, 1.15, {5 + radius, 5, 0.75f + 2.9f * t}), walls[i % 3], 0.03);
            m.GableRoof(house, 0.65, i % 4 == 2 ? tile : zinc, walls[i % 3], Axis::X, 0.1);
            // The gable looks out to sea.
            const Wall gable{{house.x + house.width, house.y, house.z + 0.3f},
                             {house.x + house.width, house.y + house.depth, house.z + 0.3f},
                             0.8};
            // The wall is written out because the one needed here faces away from the centre, on
            // the side opposite to Left. Its direction matters: the outside is on the right when
            // going from start to end.
            m.Windows(gable, {.width = 0.36, .height = 0.5, .frame = white, .sill = false, .border = 0.06});
        });
    }
    const Block abbey = m.Box({3.6, 3.9, 3.8, 2.9, 2.3, 2.3}, masonry);
    m.Windows(abbey.Right(), Arches(4, 0.4, 1.4));
    m.Windows(abbey.Left(), Arches(3, 0.4, 1.4));
    m.GableRoof(abbey, 1.2, zincRoof, stone, Axis::X, 0.15);
    // The tower stands in the middle of the abbey, on top of its walls at 3.8 + 2.3 = 6.1. The
    // roof rises 1.2 around it, so the lower part of the tower is hidden and the bell windows sit
    // high.
    const Block tower = m.Box(Centred(1.35, 1.35, 2.3, {5.05, 5.05, 6.1}), masonry);
    const Panes bells = Arches(2, 0.32, 0.9, lamp);
    m.Windows(tower.Left().Band(1.0, 2.2), bells);
    m.Windows(tower.Right().Band(1.0, 2.2), bells);
    m.HipRoof(tower, 3.1, darkZinc, 0.12);
    m.Lathe(tower.TopMiddle() + Vec3{0, 0, 3.1}, {{0.2, 0}, {0.2, 0.3}, {0.02, 1.1}}, gold);
}

void HollowCube(Model& m) {
    m.Cylinder({5, 5, 0}, 4.6, 0.3, darkStone, {.sides = 48});
    const Paint pane = Glass(0x5D95BE);
    // Rotated towards the viewer, so that the opening is visible.
    m.Within(Turned(-20), [&] {
        const Block cube{2.1, 3.2, 0.3, 5.8, 3.5, 8.6};
        constexpr float pier = 1.2, opening = 7.1;
        // A flat passage of 5.8 - 2 * 1.2 = 3.4 leaves a pier of 1.2 on either side and a beam of
        // 1.5 above. The glass is laid on afterwards and uses the same pier and opening values.
        Gateway(m, cube, cube.width - 2 * pier, opening, false, white);
        m.Box(cube.Above(0.08, -0.35), {0xB7BEC6});
        const Wall front = cube.Right();
        // The two piers, each with a margin of 0.12 on both sides of the glass, so the white frame
        // stays visible.
        for (const float u : {0.12f, cube.width - pier + 0.12f})
            m.GlassWall(front.Span(u, u + pier - 0.24f).Band(0.2, opening), 2, 8, white, pane);
        m.GlassWall(front.Span(0.12, 5.68).Band(opening + 0.15f, 8.45), 10, 2, white, pane);
        m.GlassWall(cube.Left().Span(0.15, 3.35).Band(0.2, 8.45), 5, 10, white, pane);
        // The inner side of the far pier is visible, so it needs glass, too.
        const float inner = cube.x + cube.width - pier;
        // The wall runs from back to front so that its outside faces the opening. It begins at
        // 0.8, the top of the floor laid below, and ends at 7.3, just under the beam at 0.3 + 7.1
        // = 7.4.
        m.GlassWall({{inner, 6.6, 0.8}, {inner, 3.3, 0.8}, opening - 0.6f}, 4, 7, white, pane);
        m.Steps(front, 3.4, 0.5, 3, white);
        m.Box({cube.x + pier, cube.y, 0.3, cube.width - 2 * pier, cube.depth, 0.5}, stone);
        // Open lifts.
        for (const float x : {4.4f, 5.6f}) m.Cylinder({x, 4.6, 0.7}, 0.07, 6.4, white, {.sides = 8});
        m.Cylinder({5, 4.6, 2.9}, 0.62, 1.3, Glass(0xBFE6F5), {.sides = 16});
        for (const float z : {2.8f, 4.2f}) m.Cylinder({5, 4.6, z}, 0.7, 0.16, red, {.sides = 20});
    });
    // The trees are placed after the turned block and therefore stay straight on the plot.
    m.Tree({2.2, 2.2, 0.2}, 0.8);
    m.Tree({8.1, 2.5, 0.2}, 0.8);
}

void WhiteBasilica(Model& m) {
    const Paint chalk{0xF3EDE0}, shade{0xE2DAC9};
    m.Lathe({5, 5, 0}, {{4.4, 0}, {4.0, 0.7}, {3.2, 1.6}, {2.9, 1.7}}, grass, {.sides = 32});
    // Each step is a full block that begins 0.23 further back and rises 0.24 higher than the one
    // before, from 0.34 to 1.78. They overlap, so nothing shows between them, and the last meets
    // the church floor at 1.7.
    for (int i = 0; i < 7; i++) m.Box({4.0, 0.45f + i * 0.23f, 0, 2.2, 3, 0.1f + 0.24f * (i + 1)}, shade, 0.03);
    for (const auto& [x, y] : {Vec2{1.9, 3.0}, {2.8, 1.9}, {7.4, 2.1}, {8.2, 3.2}})
        m.Ball({x, y, 0.95}, 0.42, {0x5E9C48});
    const Block church = m.Box({3.0, 3.7, 1.7, 4.2, 4.0, 2.7}, chalk);
    m.Windows(church.Right().Band(0, 2.3), {.columns = 3,
                                            .width = 0.75,
                                            .height = 1.7,
                                            .frame = shade,
                                            .glass = Glass(0x55506A),
                                            .arched = true,
                                            .sill = false});
    m.Windows(church.Left().Band(0.3, 2.4),
              {.columns = 3, .width = 0.6, .height = 1.4, .frame = shade, .arched = true});
    m.Panel(church.Right().Band(2.35, 2.7), 0.16, shade);
    m.Panel(church.Left().Band(2.35, 2.7), 0.16, shade);
    // Egg-shaped domes on drums with windows.
    const auto dome = [&](Vec3 foot, float radius, float height) {
        // The drum grows with the radius while the height of the dome is given separately. For the
        // large dome the drum is 1.3 * 1.1 = 1.43, and with a height of 2.8 the lantern starts
        // 4.23 above the foot.
        const float drum = radius * 1.1f;
        m.Cylinder(foot, radius, drum, chalk, {.sides = 28});
        // Five windows at turns from -72 to 72 degrees. The radius is reduced by 0.02 so that the
        // flat window walls sink slightly into the round drum.
        for (int i = -2; i <= 2; i++)
            m.Windows(TowerWall(foot, radius - 0.02f, i * 36.0f, radius * 0.6f, drum), {.width = radius * 0.3f,
                                                                                        .height = drum * 0.62f,
                                                                                        .frame = shade,
                                                                                        .glass = lamp,
                                                                                        .arched = true,
                                                                                        .sill = false,
                                                                                        .border = 0.06});
        // The first three points form a projecting cornice: out to 1.12 of the radius, up 0.14,
        // then back in. From there the curve stays almost upright for a quarter of the height
        // before it closes, which gives the egg shape.
        m.Lathe(foot + Vec3{0, 0, drum},
                {{radius * 1.12f, 0},
                 {radius * 1.12f, 0.14},
                 {radius, 0.15},
                 {radius * 0.98f, height * 0.25f},
                 {radius * 0.8f, height * 0.58f},
                 {radius * 0.5f, height * 0.83f},
                 {radius * 0.2f, height}},
                chalk, {.sides = 28, .stripe = shade, .stripes = 14});
        const Vec3 top = foot + Vec3{0, 0, drum + height};
        m.Cylinder(top, radius * 0.24f, radius * 0.4f, chalk, {.sides = 14});
        m.Lathe(top + Vec3{0, 0, radius * 0.4f}, {{radius * 0.28f, 0}, {0.02, radius * 0.7f}}, gold);
    };
    // Four small domes around the large one, whose centre at 5.1 and 5.7 is the middle of the
    // church. Moving the church in x or y means changing these numbers as well.
    for (const float x : {3.65f, 6.55f})
        for (const float y : {4.35f, 7.05f}) dome({x, y, church.Top()}, 0.62, 1.25);
    dome({5.1, 5.7, church.Top()}, 1.3, 2.8);
    const Block belfry = m.Box({4.6, 7.6, 1.6, 1.3, 1.3, 7.0}, chalk);
    m.Windows(belfry.Left().Band(4.8, 6.8),
              {.width = 0.55, .height = 1.4, .frame = shade, .arched = true, .sill = false});
    m.Dome(belfry.TopMiddle(), 0.68, 1.2, chalk);
}

void IronTower(Model& m) {
    const Paint girder{0xA8764E}, lattice{0x8C5F40};
    m.Box({0.9, 0.9, 0, 8.2, 8.2, 0.15}, grass, 0.1);
    m.Box({4.2, 0.9, 0.02, 1.6, 8.2, 0.18}, sand, 0.02);
    m.Box({0.9, 4.2, 0.02, 8.2, 1.6, 0.18}, sand, 0.02);
    // The curve below divides by height + 0.6 so that the base of the power stays positive up to
    // the top. A negative base with the exponent 2.1 would give no number at all. Half the width
    // falls from 3.52 on the ground to about 0.18 at 12.2.
    constexpr float foot = 0.5, height = 12.2;
    constexpr int steps = 20;
    // Half the width at a height: a concave curve.
    const auto half = [](float z) { return 3.35f * std::pow(1 - z / (height + 0.6f), 2.1f) + 0.17f; };
    // Point on the tower's edge: x and y are -1 or 1 and choose the leg, z is the height above the
    // foot. Legs and braces both go through here, so they always meet.
    const auto at = [&](float x, float y, float z) { return Vec3{5 + x * half(z), 5 + y * half(z), foot + z}; };
    for (const float x : {-1.0f, 1.0f}) {
        for (const float y : {-1.0f, 1.0f}) {
            m.Box(Centred(1.7, 1.7, 0.6, {5 + x * 3.3f, 5 + y * 3.3f, 0.1}), stone);
            for (int i = 0; i < steps; i++) {
                const float z = height * i / steps, next = height * (i + 1) / steps;
                // Straight pieces of 0.61 in height follow the curve. They get thinner by 0.016
                // each, from 0.4 at the ground, and stop at 0.12 for the last two.
                m.Beam(at(x, y, z), at(x, y, next), std::max(0.12f, 0.4f - 0.016f * i), girder, 4);
            }
        }
    }
    // Cross braces between the legs, on the two visible sides and the two behind.
    for (int side = 0; side < 4; side++) {
        // Only the side at low y is described; the turns by 90 degrees produce the other three.
        // This works because the tower is the same on all sides.
        m.Within(Turned(side * 90.0f), [&] {
            // The braces begin at step 5, a height of 3.05, which lies within the first deck.
            // Below it the legs stay open for the arches.
            for (int i = 5; i < steps; i++) {
                const float z = height * i / steps, next = height * (i + 1) / steps;
                m.Beam(at(-1, -1, z), at(1, -1, next), 0.075, lattice, 4);
                m.Beam(at(1, -1, z), at(-1, -1, next), 0.075, lattice, 4);
            }
            const auto arch = [&](int i) {
                // The arch goes from left to right over a half circle stretched to 2.45 by 2.0.
                // Its y follows the slope of the legs at each height, so it leans with them, 0.05
                // further out. The top at 2.5 stays below the first deck at 2.9.
                const float angle = (1 - i / 12.0f) * tau / 2, z = 0.5f + 2.0f * std::sin(angle);
                return Vec3{5 + 2.45f * std::cos(angle), 5 - half(z) - 0.05f, foot + z};
            };
            for (int i = 0; i < 12; i++) m.Beam(arch(i), arch(i + 1), 0.16, girder, 4);
        });
    }
    for (const float z : {2.9f, 5.7f}) {
        // The decks take their width from the curve and project 0.35 beyond the legs on each side.
        // At 2.9 that gives about 4.95, at 5.7 about 2.98.
        const float width = 2 * half(z) + 0.7f;
        const Block deck = m.Box(Centred(width, width, 0.5, {5, 5, foot + z}), girder);
        m.Box(deck.Above(0.14, 0.1), gold, 0.03);
        for (const Wall& wall : {deck.Left(), deck.Right()}) {
            // The number of lamps follows the width, rounded down: seven on the lower deck, four
            // on the upper one. Each fills the middle half of its share of the wall.
            const int lamps = int(width * 1.5f);
            for (int i = 0; i < lamps; i++)
                m.Panel(wall.Span(width * (i + 0.25f) / lamps, width * (i + 0.75f) / lamps).Band(0.12, 0.38), 0.05,
                        lamp, 0.02);
        }
    }
    // The platform starts 0.2 below the end of the legs and so hides their upper ends.
    const Block top = m.Box(Centred(0.95, 0.95, 0.5, {5, 5, foot + height - 0.2f}), girder);
    m.Box(top.Above(0.1, 0.08), gold, 0.03);
    m.Dome(top.TopMiddle() + Vec3{0, 0, 0.1}, 0.42, 0.5, lattice);
    m.Ball(top.TopMiddle() + Vec3{0, 0, 0.7}, 0.2, lamp);
    m.Beam(top.TopMiddle() + Vec3{0, 0, 0.7}, top.TopMiddle() + Vec3{0, 0, 1.7}, 0.08, gold, 6, 0.03);
}

}  // namespace

// The building functions are private to this source file and are reached only through the pointers
// listed here, so a new building needs an entry as well as a function. The fields must stay in the
// order in which Country declares them, as designated initializers require.
Country DescribeCountry() {
    return {.code = "FR",
            .garden = {0xB9C977, 0xA98A5C},
            .street = {0xEAD7AE, 0xB79C74},
            .paving = {0xD8CFBE, 0x98907F},
            .gilded = {0xEED9A6, 0xB98E4A},
            .empty = 0xEDE0C6,
            .sky = {0xB9B4EA, 0xFCE4D2},
            .buildings = {{
                {"Poster column", PosterColumn},
                {"Lavender farm", LavenderFarm},
                {"Corner café", CornerCafe},
                {"Red mill", RedMill},
                {"Timbered house", TimberedHouse},
                {"City block", CityBlock, 0xFFD08A},
                {"Carousel", Carousel},
                {"Vineyard", Vineyard},
                {"Triumphal arch", TriumphalArch, 0xFFCB85},
                {"Glass pyramid", GlassPyramid},
                {"Opera", Opera},
                {"Cathedral", Cathedral, 0xCFDDFF},
                {"Abbey island", AbbeyIsland, 0xFFB46A},
                {"Hollow cube", HollowCube, 0xE4F0FF},
                {"White basilica", WhiteBasilica, 0xFFD6E4},
                {"Iron tower", IronTower, 0xFFCF70},
            }}};
}
