/*
 * Builds sixteen small models of buildings out of simple solids and hands them out, with a set of
 * theme colours, as one Country record. Each building function draws straight into the Model it is
 * given and keeps nothing between calls, so the order of the calls does not matter. Height is z,
 * the plots are laid out around x = 5, y = 5, and the viewer looks along the diagonal from low x
 * and low y, so detail goes mostly on the walls from Left() and Right(). Shared helpers add
 * crosses, cupolas, arched windows, gables and log walls. Parts are stacked by hand-worked heights
 * that often overlap a little, so moving one part usually means moving those above it.
 */
#include "tools/art/kit/Outlines.h"
#include "tools/art/theme/Country.h"

// Logs and white window frames, green roofs, onion domes.

namespace {

constexpr Paint log{0xB5793F}, darkLog{0x97602F}, green{0x3E9A6E}, blue{0x3F7FC0}, red{0xB8473A};
constexpr Paint turquoise{0x6FC3BE}, yellow{0xF3CF74}, white{0xFBF6EC}, stone{0xDCD6CC};
constexpr Paint grey{0x8A93A3}, wood{0x7C5136}, fir{0x2F7560}, snow{0xEEF4FA}, dark{0x4A4350};
constexpr Paint gold = Metal(0xF4B73A), silver = Metal(0xB4C4D0), glass = Glass(0x49678A);
constexpr Paint lamp = Lamp(0xFFE7A0), redLamp = Lamp(0xF0412E);
// One roof paint shared by several buildings; a change here recolours the log house, station,
// market, theatre, gate tower and monastery together.
constexpr Paint greenRoof = InCourses(green, 0.42);

// The cross on top of each church, facing the viewer.
void Cross(Model& m, Vec3 foot, float height) {
    // This direction lies across the viewing diagonal, so the bars are seen at their full length.
    const Vec3 right = Unit({1, -1, 0});
    // The slant lifts the left end and lowers the right end by the same amount. With a height of 1
    // the lower bar is centred at 0.36 and runs from 0.44 down to 0.28.
    const auto bar = [&](float z, float half, float slant) {
        m.Beam(foot + right * -half + Vec3{0, 0, z + slant}, foot + right * half + Vec3{0, 0, z - slant},
               0.06f + height * 0.02f, gold, 6);
    };
    m.Beam(foot, foot + Vec3{0, 0, height}, 0.07f + height * 0.02f, gold, 6);
    bar(height * 0.68f, height * 0.3f, 0);
    bar(height * 0.36f, height * 0.18f, height * 0.08f);
}

// A drum with narrow windows under an onion.
void Cupola(Model& m, Vec3 foot, float radius, float drum, Paint paint, const LatheOptions& options = {}) {
    // The sizes scale with the radius of the onion, not of the drum, which is only 0.68 as wide.
    // The drum argument is a height.
    m.Cylinder(foot, radius * 0.68f, drum, white, {.sides = 24});
    // The turns are -80, -40, 0, 40 and 80 degrees, so windows cover one side of the drum and the
    // far side gets none. The wall is set at 0.67 of the radius to lie close to the 0.68 surface.
    for (int i = -2; i <= 2; i++)
        m.Windows(TowerWall(foot, radius * 0.67f, i * 40.0f, radius * 0.5f, drum), {.width = radius * 0.2f,
                                                                                    .height = drum * 0.6f,
                                                                                    .frame = stone,
                                                                                    .glass = glass,
                                                                                    .arched = true,
                                                                                    .sill = false,
                                                                                    .border = 0.05});
    // The ring starts 0.06 below the top of the drum and ends 0.10 above it. The onion starts at
    // 0.08, so it sits 0.02 deep in the ring and no gap shows.
    m.Lathe(foot + Vec3{0, 0, drum - 0.06f}, {{radius * 0.82f, 0}, {radius * 0.82f, 0.16}}, white, {.sides = 24});
    m.Onion(foot + Vec3{0, 0, drum + 0.08f}, radius, radius * 2.1f, paint, options);
    // The onion ends at drum + 0.08 + 2.1 * radius, and the cross starts a little lower so that it
    // is rooted in the tip. With a radius of 1 it starts 0.13 below the tip.
    Cross(m, foot + Vec3{0, 0, drum + radius * 2.05f}, radius * 0.95f);
}

// A row of arched windows.
Panes Arches(int columns, float width, float height, Paint pane, Paint frame = white) {
    // Rows and border are left at the defaults of Panes; a caller that needs other values has to
    // fill in a Panes itself.
    return {.columns = columns,
            .width = width,
            .height = height,
            .frame = frame,
            .glass = pane,
            .arched = true,
            .sill = false};
}

// A row of round gables on top of a wall.
void RoundGables(Model& m, const Wall& wall, int count, Paint face, Paint edge) {
    // The count must be above zero, as it divides the width. A wall 5.2 wide with 3 gables gives
    // sections of 1.73.
    const float width = wall.Width() / count;
    for (int i = 0; i < count; i++) {
        // The band starts at the height of the wall, so the gables stand on its top edge and not
        // on its face. To raise or lower them, callers pass a Wall with another height.
        const Wall part = wall.Span(i * width, (i + 1) * width).Band(wall.height, wall.height + 1);
        const auto half = [&](float radius) {
            Model::Outline outline;
            // Thirteen points in steps of 15 degrees go from 0 to 180, which is half of a full
            // turn. The straight base comes from closing the last point to the first.
            for (int k = 0; k <= 12; k++)
                outline.push_back({radius * std::cos(k * tau / 24), radius * std::sin(k * tau / 24)});
            return outline;
        };
        // With half the section as its radius, each edge plate just touches its neighbours.
        m.Plate(part, half(width * 0.5f), 0.16, 0.04, edge, edge);
        // The inner plate is given 0.2 where the edge has 0.16, so it comes out in front and is
        // not buried in the larger plate.
        m.Plate(part, half(width * 0.34f), 0.2, 0.02, face, face);
    }
}

// A carved white window frame with a pointed top and shutters.
void CarvedWindow(Model& m, const Wall& wall, float height, Paint shutters) {
    // The shutters are placed around this middle, and they reach 0.88 to each side, so the wall
    // should be at least 1.76 wide.
    const float middle = wall.Width() / 2;
    m.Windows(wall, {.width = 0.75, .height = height, .frame = white, .glass = glass, .border = 0.14});
    m.OnWall(wall, [&] {
        // This repeats the centring of the window in the wall, so that the shutters start and end
        // level with the glass.
        const float z = wall.height / 2 - height / 2;
        // The shutters span 0.54 to 0.88 on both sides of the middle. Half the window plus its
        // border is 0.375 + 0.14 = 0.515, which leaves a narrow gap. In depth each one reaches
        // from 0.12 in front of the wall to 0.04 behind it, so it does not float.
        for (const float u : {middle - 0.88f, middle + 0.54f}) m.Box({u, -0.12, z, 0.34, 0.16, height}, shutters, 0.02);
    });
    // The pointed top starts 0.12 above the glass. For a wall of 2.2 and a window of 0.9 that is
    // 1.1 + 0.45 + 0.12 = 1.67, and its tip at 0.48 more ends at 2.15, just under the top of the
    // wall.
    m.Plate(wall.Band(wall.height / 2 + height / 2 + 0.12f, wall.height),
            {{-0.62, 0}, {0.62, 0}, {0.3, 0.18}, {0, 0.48}, {-0.3, 0.18}}, 0.16, 0.03, white, white);
}

// Round logs that cross at the corners.
void LogWalls(Model& m, const Block& house, int rows) {
    // Half the height of a row, so that the rows fill the house exactly. A height of 2.8 with 5
    // rows gives 0.28, with log centres at 0.28, 0.84, 1.4, 1.96 and 2.52 above the floor. The row
    // count must be above zero.
    const float radius = house.height / rows / 2;
    for (int i = 0; i < rows; i++) {
        // Logs run 0.32 past the corners, which makes the ends cross.
        const float z = house.z + radius * (2 * i + 1), out = 0.32;
        const Paint paint = i % 2 ? log : darkLog;
        const float x1 = house.x + house.width, y1 = house.y + house.depth;
        // The logs are 1.1 times as thick as their row, so neighbours press into each other and
        // leave no slits. Their axis lies 0.08 inside the wall, so with a radius of 0.28 they
        // stand 0.28 * 1.1 - 0.08 = 0.228 in front of it. Windows on a log wall have to be moved
        // out by about that much.
        m.Beam({house.x - out, house.y + 0.08f, z}, {x1 + out, house.y + 0.08f, z}, radius * 1.1f, paint, 10);
        // Only the two walls towards the viewer get logs; the others show the plain box drawn
        // below.
        m.Beam({house.x + 0.08f, house.y - out, z}, {house.x + 0.08f, y1 + out, z}, radius * 1.1f, paint, 10);
    }
    // The box is the solid core: it closes the view between the logs and forms the two far walls.
    m.Box(house, darkLog);
}

void Samovar(Model& m) {
    // Everything inside this block is drawn in resized coordinates, so the numbers below are not
    // final sizes.
    m.Within(Resized(1.18), [&] {
        const Vec3 middle{5, 5, 0};
        m.Lathe(middle, {{1.3, 0}, {0.5, 0.3}, {0.5, 1.1}}, wood);
        m.Cylinder(middle + Vec3{0, 0, 1.1}, 3.1, 0.28, log, {.sides = 40});
        // Each layer starts slightly below the top of the one under it: the table ends at 1.38 and
        // the red cloth starts at 1.36, which ends at 1.41 while the white one starts at 1.40.
        // This keeps two faces from lying in the same plane.
        m.Cylinder(middle + Vec3{0, 0, 1.36}, 2.6, 0.05, red, {.sides = 32});
        m.Cylinder(middle + Vec3{0, 0, 1.4}, 2.3, 0.05, white, {.sides = 32});
        // The body, handles, tap and teapot all hang on this point, which is set 0.2 back from the
        // middle of the table in x and y to leave room for the cups.
        const Vec3 foot{5.2, 5.2, 1.44};
        // The pairs are radius and height, from the bottom up. Other parts depend on them: the
        // glow sits at the narrow neck, the handles at the widest part and the teapot on the last
        // height, 3.8.
        m.Lathe(foot,
                {{1.05, 0},
                 {1.05, 0.2},
                 {0.6, 0.35},
                 {0.6, 0.75},
                 {0.95, 0.95},
                 {1.45, 1.7},
                 {1.55, 2.5},
                 {1.35, 3.0},
                 {1.5, 3.1},
                 {1.5, 3.25},
                 {0.7, 3.45},
                 {0.6, 3.8}},
                gold, {.sides = 36});
        // The glowing panels cover the heights 0.42 to 0.66, inside the stretch from 0.35 to 0.75
        // where the neck keeps a radius of 0.6.
        for (const float turn : {-30.0f, 0.0f, 30.0f})
            m.Panel(TowerWall(foot + Vec3{0, 0, 0.42}, 0.6, turn, 0.2, 0.24), 0.05, redLamp, 0.02);
        const Vec3 right = Unit({1, -1, 0}), front = Unit({-1, -1, 0});
        for (const float side : {-1.0f, 1.0f}) {
            m.Beam(foot + right * (side * 1.45f) + Vec3{0, 0, 2.5}, foot + right * (side * 2.0f) + Vec3{0, 0, 2.7},
                   0.12, gold, 8);
            m.Ball(foot + right * (side * 2.05f) + Vec3{0, 0, 2.7}, 0.27, {0x3A2E35});
        }
        // At height 1.35 the body is about 1.22 wide in radius, so a tap that starts at 1.2 grows
        // out of the metal without a gap.
        m.Beam(foot + front * 1.2f + Vec3{0, 0, 1.35}, foot + front * 2.0f + Vec3{0, 0, 1.3}, 0.15, gold, 10);
        m.Beam(foot + front * 1.8f + Vec3{0, 0, 1.3}, foot + front * 1.8f + Vec3{0, 0, 1.75}, 0.1, gold, 8);
        m.Ball(foot + front * 1.8f + Vec3{0, 0, 1.8}, 0.17, {0x3A2E35});
        // The teapot on top.
        const Vec3 pot = foot + Vec3{0, 0, 3.8};
        m.Lathe(pot, {{0.4, 0}, {0.78, 0.35}, {0.74, 0.75}, {0.35, 1.05}}, white, {.sides = 28});
        // The blue band is about 0.02 wider than the pot at the same heights; with equal radii it
        // would vanish into the white.
        m.Lathe(pot, {{0.795, 0.42}, {0.775, 0.66}}, blue, {.sides = 28, .open = true});
        m.Ball(pot + Vec3{0, 0, 1.15}, 0.17, red);
        m.Beam(pot + right * 0.6f + Vec3{0, 0, 0.4}, pot + right * 1.15f + Vec3{0, 0, 0.85}, 0.13, white, 8, 0.08);
        m.Beam(pot - right * 0.7f + Vec3{0, 0, 0.7}, pot - right * 1.1f + Vec3{0, 0, 0.45}, 0.08, white, 6);
        // Only the first entry names its type and the others take it over. The two colours repeat
        // the values of blue and red above, so they need changing along with them.
        for (const auto& [side, colour] : {std::pair{-1.55f, 0x3F7FC0u}, {1.4f, 0xB8473Au}}) {
            // The cups are placed from the middle of the table and not from the samovar. They
            // stand about 2.34 out, and with a saucer of 0.45 they reach 2.79, inside the table's
            // 3.1.
            const Vec3 cup = Vec3{5, 5, 1.42} + right * side + front * 1.75f;
            m.Cylinder(cup, 0.45, 0.07, white);
            m.Lathe(cup + Vec3{0, 0, 0.07}, {{0.2, 0}, {0.34, 0.4}, {0.3, 0.4}}, {colour});
        }
    });
    // Drawn outside the resized block, so the lantern keeps its plain size and place.
    m.Lantern({9.1, 2.7, 0}, 2.6);
}

void LogHouse(Model& m) {
    const Block house{2.9, 3.0, 0.3, 4.2, 4.4, 2.8};
    m.Box({2.7, 2.8, 0, 4.6, 4.8, 0.35}, stone);
    // Five rows on a height of 2.8 make the logs stand 0.228 proud, which is why the windows below
    // are moved out by 0.22.
    LogWalls(m, house, 5);
    m.GableRoof(house, 3.1, greenRoof, log, Axis::Y, 0.4);
    // White boards along the eaves, and the carved horse on the ridge.
    const Vec3 peak{5, 2.55, 6.42};
    // The boards fall 3.82 over a run of 2.55, nearly the slope of the roof, which rises 3.1 over
    // half the width, 2.1. A change to the roof's height needs new end points here.
    for (const float side : {-1.0f, 1.0f}) m.Beam(peak, {5 + side * 2.55f, 2.55, 2.6}, 0.16, white, 4);
    // The beam climbs from behind the peak to in front of it and thins from 0.2 to 0.12, which
    // gives the raised head.
    m.Beam(peak + Vec3{0, 0.3, 0.05}, peak + Vec3{0, -0.3, 0.5}, 0.2, white, 8, 0.12);
    const Wall front = house.Right(), left = house.Left();
    // Two sections of 2.1 fill the front wall, which is 4.2 wide.
    for (const float u : {0.0f, 2.1f})
        CarvedWindow(m, Wall{front.start + Vec3{u, -0.22, 0.1}, front.start + Vec3{u + 2.1f, -0.22, 0.1}, 2.2}, 0.9,
                     blue);
    for (const float u : {0.1f, 2.2f}) {
        const Wall part = left.Span(u, u + 2.1f);
        CarvedWindow(m, {part.start - Vec3{0.22, 0, 0}, part.end - Vec3{0.22, 0, 0}, 1.9}, 0.85, blue);
    }
    // Band counts from the foot of the wall and may go past its top: 3.0 to 4.5 lies above the 2.8
    // of the logs, so this window is in the gable.
    m.Windows(front.Band(3.0, 4.5), {.width = 0.65, .height = 0.8, .frame = white, .glass = lamp});
    m.Chimney({6.3, 5.9, 3.4}, 2.6, white);
    m.Fir({8.5, 7.6, 0}, 1.25, fir);
    // Boards start every 0.5 from 1.4, so the seventh ends at 4.7, within the rail that runs from
    // 1.3 to 4.9.
    for (int i = 0; i < 7; i++) m.Box({1.4f + i * 0.5f, 1.5, 0, 0.3, 0.14, 0.85}, i % 2 ? white : blue, 0.05);
    m.Box({1.3, 1.6, 0.4, 3.6, 0.1, 0.14}, white, 0.02);
}

void Windmill(Model& m) {
    m.Box(Centred(4.6, 4.6, 0.45, {5.2, 5.2, 0}), stone);
    const Vec3 foot{5.2, 5.2, 0.45};
    // Eight sides with flat faces: the radius is measured to the corners, and the middle of a face
    // lies at about 0.924 of it.
    m.Lathe(foot, {{2.25, 0}, {1.4, 4.2}}, InCourses(log, 0.42), {.sides = 8, .faceted = true});
    m.Lathe(foot + Vec3{0, 0, 4.2}, {{1.8, -0.05}, {1.75, 0.2}, {1.0, 1.4}, {0.02, 2.1}}, InCourses(red, 0.4),
            {.sides = 8, .faceted = true});
    m.Ball(foot + Vec3{0, 0, 6.35}, 0.2, gold);
    // The body narrows from 2.25 to 1.4 over a height of 4.2. At 1.2 the radius is 2.01 and the
    // faces are 2.01 * 0.924 = 1.85 out, the distance used here. The window wall is upright, so it
    // comes clear of the sloping face further up.
    for (const float turn : {-45.0f, 45.0f})
        m.Windows(TowerWall(foot + Vec3{0, 0, 1.2}, 1.85, turn, 1, 1.5),
                  {.width = 0.6, .height = 0.8, .frame = white, .glass = lamp});
    m.Door(TowerWall(foot, 2.05, 0, 1.4, 2), 0.95, 1.5, blue, white);
    // Four wide lattice sails.
    const Vec3 right = Unit({1, -1, 0}), front = Unit({-1, -1, 0});
    // The sails turn in an upright plane 2.15 in front of the axis. The lowest tip comes down to
    // about 1.54 above the ground, where the body still has a radius of about 2.03, so a hub set
    // closer could push the sails into the wall.
    const Vec3 hub = foot + front * 2.15f + Vec3{0, 0, 3.9};
    m.Beam(hub - front * 1.2f, hub + front * 0.2f, 0.24, wood, 10);
    m.Ball(hub + front * 0.2f, 0.3, dark);
    for (int i = 0; i < 4; i++) {
        // The 0.35 is a part of a quarter turn, so the sails stand at 31.5, 121.5, 211.5 and 301.5
        // degrees and not as an upright cross.
        const float angle = (i + 0.35f) * tau / 4;
        const Vec3 arm = right * std::cos(angle) + Vec3{0, 0, std::sin(angle)};
        // This is the arm turned by 90 degrees in the same plane. The lattice is built along it on
        // one side of the arm, so the four sails trail in the same sense.
        const Vec3 side = right * -std::sin(angle) + Vec3{0, 0, std::cos(angle)};
        m.Beam(hub, hub + arm * 3.3f, 0.12, wood, 6);
        for (const float out : {0.5f, 1.0f})
            m.Beam(hub + arm * 0.8f + side * out, hub + arm * 3.3f + side * out, 0.08, white, 4);
        // Six cross laths at 0.8, 1.3 and so on up to 3.3, the last one exactly at the end of the
        // arm. The count and the step must change together.
        for (int k = 0; k <= 5; k++) {
            const Vec3 from = hub + arm * (0.8f + k * 0.5f);
            m.Beam(from, from + side * 1.0f, 0.08, white, 4);
        }
    }
    for (const auto& [x, y] : {Vec2{7.9, 2.6}, {8.5, 3.1}, {8.3, 2.2}})
        m.Lathe({x, y, 0}, {{0.38, 0}, {0.42, 0.45}, {0.2, 0.7}, {0.28, 0.85}}, {0xE9D3A4}, {.sides = 14});
    m.Fir({1.8, 8.0, 0}, 1.0, fir);
}

void WoodenChapel(Model& m) {
    const Paint blueRoof = InCourses(blue, 0.4);
    m.Box({2.4, 2.6, 0, 5.2, 5.0, 0.45}, stone);
    const Block house{3.0, 3.2, 0.45, 4.0, 4.0, 2.3};
    LogWalls(m, house, 5);
    // Two roofs of equal height cross over the same block, one along each axis, so both visible
    // walls get a gable.
    m.GableRoof(house, 2.1, blueRoof, log, Axis::X, 0.45);
    m.GableRoof(house, 2.1, blueRoof, log, Axis::Y, 0.45);
    // The band starts at the top of the log wall, 2.3, and the plate is moved out by 0.05 so that
    // the round window is not level with the gable. The circle is centred 0.75 above the band's
    // foot.
    for (const Wall& wall : {house.Left(), house.Right()}) {
        const Wall gable = wall.Band(2.3, 4);
        m.Plate({gable.start + wall.Outward() * 0.05f, gable.end + wall.Outward() * 0.05f, 1},
                Circle(0.42, 24, {0, 0.75}), 0.12, 0.04, lamp, white);
    }
    // Here the logs stand out 0.23 * 1.1 - 0.08 = 0.173, so 0.22 puts the door and windows just in
    // front of them.
    const Wall front{house.Right().start - Vec3{0, 0.22, 0}, house.Right().end - Vec3{0, 0.22, 0}, 2.3};
    m.Windows(front.Band(0, 2.0), Arches(1, 1.0, 1.7, red));
    // A band below zero goes down from the floor of the house: -0.45 to 0 covers the height of the
    // stone base, which the steps have to climb.
    m.Steps(front.Band(-0.45, 0), 1.6, 0.45, 2, stone);
    const Wall left{house.Left().start - Vec3{0.22, 0, 0}, house.Left().end - Vec3{0.22, 0, 0}, 2.3};
    m.Windows(left, {.columns = 2, .width = 0.6, .height = 1.1, .frame = white, .glass = glass, .arched = true});
    // The walls end at 2.75 and the roofs rise 2.1 more, to 4.85. The cupola starts at 4.5, below
    // the ridges, so that their crossing closes around its drum.
    Cupola(m, {5, 5.2, 4.5}, 1.0, 1.0, gold);
    m.Fir({1.5, 8.3, 0}, 1.15, fir);
    m.Fir({8.7, 2.5, 0}, 0.85, fir);
}

void Dacha(Model& m) {
    const Paint boards = InCourses(turquoise, 0.4), roof = InCourses({0xC4503F}, 0.42);
    m.Box({1.8, 2.7, 0, 6.4, 5.2, 0.4}, stone);
    const Block house = m.Box({2.2, 3.5, 0.4, 4.9, 4.0, 3.0}, boards);
    m.HipRoof(house, 2.2, roof, 0.4, 2.0);
    m.Windows(house.Left(),
              {.columns = 3, .width = 0.75, .height = 1.35, .frame = white, .glass = glass, .border = 0.16});
    // A glazed veranda.
    const Block veranda = m.Box({2.5, 2.6, 0.4, 3.0, 1.0, 2.1}, white);
    m.Windows(
        veranda.Right(),
        {.columns = 3, .width = 0.7, .height = 1.3, .frame = white, .glass = lamp, .sill = false, .border = 0.08});
    m.Windows(veranda.Left(),
              {.width = 0.6, .height = 1.3, .frame = white, .glass = lamp, .sill = false, .border = 0.08});
    m.HipRoof(veranda, 0.5, roof, 0.2, 2.2);
    const Vec3 turret{6.9, 3.8, 0.3};
    // The turret starts at 0.3, which is 0.1 inside the stone base, and is drawn through the
    // corner of the house, so no wall has to be cut.
    m.Lathe(turret, {{1.45, 0}, {1.45, 4.8}}, boards, {.sides = 8, .faceted = true});
    for (int side = -1; side <= 1; side++) {
        // An eight-sided body with corners at 1.45 has its faces at 1.45 * 0.924 = 1.34 and makes
        // them about 1.1 wide. A new radius needs both numbers worked out again.
        const Wall wall = TowerWall(turret, 1.34, side * 45.0f, 1.1, 4.8);
        m.Windows(
            wall.Band(0.3, 4.6),
            {.rows = 2, .width = 0.58, .height = 1.15, .frame = white, .glass = glass, .arched = true, .border = 0.13});
        // The windows fill the band from 0.3 to 4.6 in two rows that meet at 2.45. The white strip
        // from 2.35 to 2.55 is centred on that line.
        m.Panel(wall.Band(2.35, 2.55), 0.08, white);
    }
    m.Lathe(turret + Vec3{0, 0, 4.8}, {{1.75, 0}, {1.7, 0.2}, {0.85, 1.3}, {0.03, 3.1}}, roof,
            {.sides = 8, .faceted = true});
    m.Ball(turret + Vec3{0, 0, 7.95}, 0.22, gold);
    m.Chimney({4.0, 6.2, 4.0}, 2.3, white);
    m.Fir({1.3, 8.6, 0}, 1.0, fir);
    m.Tree({8.7, 1.6, 0}, 0.9, {0xE8A24A});
}

void RailwayStation(Model& m) {
    const Block hall = m.Box({1.1, 4.0, 0.35, 7.8, 3.6, 2.9}, yellow);
    m.Box({0.8, 2.9, 0, 8.4, 5.0, 0.35}, stone);
    const Panes arch = Arches(3, 0.6, 1.6, glass);
    m.Windows(hall.Left(), arch);
    // The spans leave out 2.7 to 5.1 of the front wall, because the clock tower stands there from
    // x = 3.7 to 6.3.
    m.Windows(hall.Right().Span(0.1, 2.7), arch);
    m.Windows(hall.Right().Span(5.1, 7.7), arch);
    m.Box(hall.Above(0.25, 0.15), white);
    // The block passed here is as high as the white ledge drawn before but has no overhang, so the
    // roof starts on top of the ledge.
    m.HipRoof(hall.Above(0.25), 1.2, greenRoof, 0.2, 5.6);
    const Block tower = m.Box({3.7, 3.5, 0.35, 2.6, 2.6, 5.2}, yellow);
    m.Windows(tower.Right().Band(0, 2.6), Arches(1, 1.3, 2.2, lamp));
    m.Clock(tower.Right(), 4.05, 0.85, lamp, dark);
    m.Clock(tower.Left(), 4.25, 0.7, lamp, dark);
    // Strips at both edges of the wall: the second runs from 2.3 to 2.6, the full width of the
    // tower.
    for (const Wall& wall : {tower.Left(), tower.Right()})
        for (const float u : {0.0f, 2.3f}) m.Panel(wall.Span(u, u + 0.3f), 0.12, white);
    const Block ledge = m.Box(tower.Above(0.25, 0.2), white);
    // With four sides the radius goes to the corners, so 2.05 gives a square that reaches about
    // 1.45 from the middle. The ledge reaches 1.3 + 0.2 = 1.5 and still shows around it.
    m.Lathe(ledge.TopMiddle(), {{2.05, 0}, {1.3, 0.8}, {0.7, 1.9}, {0.3, 2.1}}, greenRoof,
            {.sides = 4, .faceted = true});
    m.Lathe(ledge.TopMiddle() + Vec3{0, 0, 2.05}, {{0.3, 0}, {0.02, 0.9}}, gold);

    // A train at the platform.
    m.Box({0.6, 1.0, 0, 8.8, 1.5, 0.12}, grey);
    for (const float y : {1.3f, 2.1f}) m.Box({0.6, y, 0.1, 8.8, 0.12, 0.1}, dark, 0.02);
    const Block coach = m.Box({4.1, 1.15, 0.4, 4.6, 1.2, 1.35}, red, 0.12);
    m.Windows(
        coach.Right(),
        {.columns = 5, .width = 0.5, .height = 0.45, .frame = white, .glass = lamp, .sill = false, .border = 0.05});
    m.Box(coach.Above(0.14, 0.04), grey);
    const Block cab = m.Box({2.8, 1.15, 0.4, 1.1, 1.2, 1.6}, green, 0.08);
    m.Box(cab.Above(0.14, 0.1), dark);
    // The boiler ends at x = 2.9, which is 0.1 inside the cab, so the two are joined.
    m.Beam({1.2, 1.75, 1.05}, {2.9, 1.75, 1.05}, 0.52, green, 20);
    m.Beam({1.1, 1.75, 1.05}, {1.25, 1.75, 1.05}, 0.42, dark, 16);
    m.Ball({1.1, 1.75, 1.05}, 0.2, lamp);
    m.Lathe({1.7, 1.75, 1.4}, {{0.16, 0}, {0.16, 0.4}, {0.3, 0.75}}, dark, {.sides = 14});
    // The first three wheels belong to the engine and the other four to the coach. They start
    // inside the body, whose side is at y = 1.15, and come out to 1.02.
    for (const float x : {1.5f, 2.4f, 3.3f, 4.8f, 5.6f, 7.2f, 8.0f})
        m.Beam({x, 1.2, 0.42}, {x, 1.02, 0.42}, 0.27, dark, 14);
}

void MarketArcade(Model& m) {
    const Paint pink{0xE79A8B};
    const Block house = m.Box({1.5, 2.1, 0, 7.0, 6.2, 3.6}, pink);
    m.Windows(house.Left().Band(1.9, 3.5), Arches(6, 0.6, 0.9, glass));
    // Two spans of 2.4 at the ends of the 7.0 wide front leave 2.2 in the middle for the gate.
    for (const float u : {0.0f, 4.6f}) {
        m.Windows(house.Right().Span(u, u + 2.4f).Band(1.9, 3.5), Arches(2, 0.6, 0.9, glass));
        m.Windows(house.Right().Span(u, u + 2.4f).Band(0.1, 1.7), Arches(2, 0.85, 1.25, lamp));
    }
    m.Windows(house.Left().Band(0.1, 1.7), Arches(5, 0.85, 1.25, lamp));

    // The strip fills the space between the lower windows, whose band ends at 1.7, and the upper
    // ones, whose band starts at 1.9.
    m.Panel(house.Left().Band(1.72, 1.9), 0.14, white);
    m.Panel(house.Right().Band(1.72, 1.9), 0.14, white);
    const Block ledge = m.Box(house.Above(0.25, 0.15), white);
    // A negative overhang pulls the slab in from the edge, so the white ledge is left as a rim.
    m.Box(ledge.Above(0.05, -0.25), {0xB3A8A8});
    // The vault runs from front to back, over the passage with its gate.
    constexpr int ribs = 6, steps = 10;
    constexpr float radius = 1.75;
    // Gives a point of the vault: rib moves it back, step moves it over the arch from x = 3.25 to
    // 6.75. Step 5 is the crown, at 3.8 + 1.1 * 1.75 = 5.725. The feet at 3.8 are 0.05 below the
    // top of the ledge, and the last rib at y = 8.28 stays just within the house, which ends at
    // 8.3.
    const auto at = [&](int rib, int step) {
        const float angle = step * tau / 2 / steps;
        return Vec3{5 - radius * std::cos(angle), 2.1f + rib * 1.03f, 3.8f + 1.1f * radius * std::sin(angle)};
    };
    for (int rib = 0; rib <= ribs; rib++) {
        for (int step = 0; step < steps; step++) {
            // The rib at the front is thicker, as it frames the glass.
            m.Beam(at(rib, step), at(rib, step + 1), rib ? 0.09f : 0.2f, white, 6);
            // Seven ribs enclose six bays, so the last rib gets no glass; a bay after it would
            // hang out behind the house.
            if (rib < ribs)
                m.Loft({at(rib, step), at(rib, step + 1)}, {at(rib + 1, step), at(rib + 1, step + 1)}, Glass(0x7FBEDA),
                       false, false);
        }
    }
    std::vector<Vec3> front;
    // The outline is set back by 0.1 so that the glass lies behind the front rib.
    for (int step = 0; step <= steps; step++) front.push_back(at(0, step) + Vec3{0, 0.1, 0});
    // Joining the outline to itself leaves sides without depth, so what shows is the closed end
    // face, a flat sheet of glass.
    m.Loft(front, front, Glass(0x6FB0D0), true, false);
    for (int i = 1; i < 6; i++) {
        // Solves the circle for the height over x; the factor 1.1 below stretches it like the
        // vault. For i = 3 this gives x = 5 and a top of 5.725, the crown. At i = 0 or 6 the bar
        // would have no height, so the loop leaves these out.
        const float x = 5 - radius + i * radius / 3, rise = std::sqrt(radius * radius - (x - 5) * (x - 5));
        m.Beam({x, 2.15, 3.8}, {x, 2.15, 3.8f + 1.1f * rise}, 0.06, white, 4);
    }
    m.Windows(house.Right().Band(0, 3.3), Arches(1, 1.5, 2.9, lamp));
    for (const float x : {1.45f, 7.25f}) {
        const Block tower = m.Box({x, 2.05, 3.8, 1.3, 1.3, 1.2}, pink);
        m.Windows(tower, {.width = 0.5, .height = 0.7, .frame = white, .glass = glass, .sill = false},
                  {.width = 0.5, .height = 0.7, .frame = white, .glass = glass, .sill = false});
        m.HipRoof(tower, 2.0, greenRoof, 0.15);
        m.Ball(tower.TopMiddle() + Vec3{0, 0, 2.3}, 0.17, gold);
    }
    for (const float x : {3.2f, 6.8f}) m.Lantern({x, 1.2, 0}, 1.9);
}

void Theatre(Model& m) {
    const Paint pale{0xEFC193};
    m.Box({1.0, 1.2, 0, 8.0, 7.6, 0.4}, stone);
    const Block house = m.Box({1.5, 3.3, 0.4, 7.0, 5.1, 3.3}, pale);
    m.Windows(house.Left(), {.columns = 4, .rows = 2, .width = 0.65, .height = 0.95, .frame = white, .glass = glass});
    m.Panel(house.Right().Span(0.4, 6.6).Band(0, 3.0), 0.04, {0xD98F72});
    m.Windows(house.Right().Span(0.4, 6.6).Band(0, 2.6),
              {.columns = 5, .width = 0.7, .height = 1.9, .frame = white, .glass = lamp, .sill = false});
    // Box returns the block it drew, which lets the flat roof be placed on the cornice in one
    // statement. The roof is drawn in by 0.25 to leave a white rim.
    m.Box(m.Box(house.Above(0.3, 0.15), white).Above(0.06, -0.25), {0xB8B4AC});
    // The stage house behind the front is higher, for the scenery.
    const Block stage = m.Box({2.5, 4.9, 4.0, 5.0, 3.2, 1.7}, pale);
    m.Windows(stage.Left(), {.columns = 3, .width = 0.5, .height = 0.7, .frame = white, .glass = glass, .sill = false});
    m.GableRoof(stage, 1.3, greenRoof, pale, Axis::Y, 0.25);
    // Eight columns at a pitch of 0.87 run from 1.95 to 8.04, which leaves about the same margin
    // at both ends of the frieze from 1.5 to 8.5.
    for (int i = 0; i < 8; i++) {
        const float x = 1.95f + i * 0.87f;
        m.Cylinder({x, 2.2, 0.4}, 0.27, 2.9, white, {.sides = 16});
        m.Box(Centred(0.68, 0.68, 0.16, {x, 2.2, 0.4}), white, 0.03);
        // The capital ends at 3.2 + 0.16 = 3.36, just inside the frieze that starts at 3.35.
        m.Box(Centred(0.66, 0.66, 0.16, {x, 2.2, 3.2}), white, 0.03);
    }
    const Block frieze = m.Box({1.5, 1.8, 3.35, 7.0, 1.6, 0.4}, white);
    m.GableRoof(frieze, 1.25, {0xD5D1C6}, white, Axis::Y, 0.08);
    m.Plate({{4, 1.75, 4.15}, {6, 1.75, 4.15}, 1}, Circle(0.34), 0.12, 0.04, gold, gold);
    // Four gold horses and their driver.
    const Vec3 top{5, 2.3, 5.25};
    // The block goes from 4.95 to 5.25. Its foot is in the ridge of the front roof at 3.75 + 1.25
    // = 5.0, and its top is the height where the horses stand.
    m.Box(Centred(2.4, 0.9, 0.3, {5, 2.3, 4.95}), white);
    for (int i = 0; i < 4; i++) {
        // The offsets are -0.84, -0.28, 0.28 and 0.84, even around the middle. Lower y is towards
        // the viewer, so body, neck and head follow each other that way.
        const Vec3 horse = top + Vec3{-0.84f + i * 0.56f, -0.25, 0};
        m.Beam(horse + Vec3{0, 0.5, 0.4}, horse + Vec3{0, -0.15, 0.45}, 0.19, gold, 8);
        m.Beam(horse + Vec3{0, -0.1, 0.45}, horse + Vec3{0, -0.4, 0.95}, 0.15, gold, 8, 0.1);
        m.Beam(horse + Vec3{0, -0.35, 0.95}, horse + Vec3{0, -0.65, 0.85}, 0.11, gold, 8);
        for (const float y : {-0.1f, 0.45f}) m.Beam(horse + Vec3{0, y, 0.35}, horse + Vec3{0, y, 0}, 0.08, gold, 6);
    }
    m.Lathe(top + Vec3{0, 0.6, 0.1}, {{0.34, 0}, {0.2, 0.7}, {0.24, 1.1}, {0.08, 1.25}}, gold, {.sides = 12});
    m.Ball(top + Vec3{0, 0.6, 1.5}, 0.2, gold);
    // There is no block with a wall at this place, so one is written out, from x = 3 to 7 along
    // the front of the base.
    m.Steps({{3, 1.2, 0}, {7, 1.2, 0}, 1}, 3.6, 0.4, 2, stone);
    for (const float x : {1.6f, 8.4f}) m.Lantern({x, 0.9, 0}, 2);
}

void GateTower(Model& m) {
    const Paint brick = InCourses(red, 0.5);
    const Block wall = m.Box({0.7, 4.3, 0, 8.6, 1.7, 2.6}, brick);
    // Battlements shaped like swallow tails.
    for (int i = 0; i < 9; i++) {
        const float x = 0.75f + i * 0.99f;
        // Each shape is 0.6 wide with a notch from 3.55 down to 3.2, and its foot at 2.5 is sunk
        // 0.1 into the wall. The row runs on through the tower: those for i = 3 to 5 end up hidden
        // inside it, so no case is needed to skip them.
        m.Profile({{x, 2.5}, {x + 0.6f, 2.5}, {x + 0.6f, 3.55}, {x + 0.3f, 3.2}, {x, 3.55}}, wall.y, 0.35, red);
    }
    const Block tower = m.Box({3.0, 3.0, 0, 4.0, 4.0, 4.5}, brick);
    m.Windows(tower.Right().Band(0, 3.0), {.width = 1.6,
                                           .height = 2.4,
                                           .frame = white,
                                           .glass = Paint{0x5A4038},
                                           .arched = true,
                                           .sill = false,
                                           .border = 0.25});
    m.Windows(tower.Left().Band(0.4, 4.1),
              {.columns = 2, .rows = 2, .width = 0.6, .height = 0.95, .frame = white, .glass = glass, .arched = true});
    m.Windows(tower.Right().Band(3.2, 4.3), Arches(3, 0.45, 0.6, lamp));
    const Block ledge = m.Box(tower.Above(0.3, 0.2), white);
    m.Battlements(ledge, white, 0.5);
    // The ledge ends at 4.5 + 0.3 = 4.8, so these corner turrets, which start at 4.7, are set
    // slightly into it.
    for (const float x : {3.2f, 6.8f})
        for (const float y : {3.2f, 6.8f})
            m.HipRoof(m.Box(Centred(0.5, 0.5, 0.8, {x, y, 4.7}), white), 0.9, green, 0.05);
    const Block upper = m.Box(Centred(2.5, 2.5, 2.0, {5, 5, 4.8}), brick);
    for (const Wall& side : {upper.Left(), upper.Right()}) {
        m.Clock(side, 1.05, 0.72, Lamp(0xFFF0C0), dark);
        for (const float u : {0.0f, 2.25f}) m.Panel(side.Span(u, u + 0.25f), 0.1, white);
    }
    m.Box(upper.Above(0.22, 0.15), white);
    // The spire starts on top of the white ledge, which is 0.22 high, so both numbers have to stay
    // equal.
    m.Lathe(upper.TopMiddle() + Vec3{0, 0, 0.22}, {{1.6, 0}, {0.95, 1.0}, {0.16, 3.7}}, greenRoof,
            {.sides = 8, .faceted = true});
    m.Plate(TowerWall({5, 5, 11.3}, 0.05, 0, 1, 1), StarShape(5, 0.62, 0.27), 0.16, 0.04, redLamp, gold);
    m.Fir({1.5, 7.9, 0}, 1.1, fir);
    m.Fir({8.4, 2.2, 0}, 0.85, fir);
}

void WinterPalace(Model& m) {
    // Draws one block with its windows, columns and cornice, and returns the cornice and not the
    // block. Callers rely on this: Top() and TopMiddle() of the result are where statues and dome
    // stand.
    const auto wing = [&](const Block& block, int right, int left) {
        m.Box(block, {0x58B9B3});
        const auto side = [&](const Wall& wall, int fields) {
            const float field = wall.Width() / fields;
            m.Windows(wall, {.columns = fields,
                             .rows = 2,
                             .width = field * 0.4f,
                             .height = block.height * 0.3f,
                             .frame = white,
                             .glass = glass,
                             .sill = false,
                             .border = 0.06});
            // Columns stand on every second border between fields. The field count has to be even
            // for one to land on the far corner; 8 fields give columns at 0, 2, 4, 6 and 8.
            for (int i = 0; i <= fields; i += 2)
                m.Cylinder(wall.start + wall.Along() * (i * field) + wall.Outward() * 0.14f, 0.17, block.height, white,
                           {.sides = 12});
        };
        side(block.Right(), right);
        side(block.Left(), left);
        const Block ledge = m.Box(block.Above(0.3, 0.28), white);
        m.Box(ledge.Above(0.08, -0.3), {0x9DB3B5});
        return ledge;
    };
    m.Box({0.8, 1.7, 0, 8.4, 7.1, 0.3}, stone);
    const Block house = wing({1.3, 3.0, 0.3, 7.4, 5.3, 3.5}, 8, 6);
    // The higher middle wing is 0.7 further forward than the house and overlaps it, which hides
    // the columns and windows behind.
    const Block middle = wing({3.5, 2.3, 0.3, 3.0, 3.2, 4.6}, 4, 2);
    // Statues in gold stand along the edge of the roof.
    const auto statue = [&](Vec3 foot) {
        m.Lathe(foot, {{0.18, 0}, {0.13, 0.35}, {0.15, 0.5}, {0.05, 0.58}}, gold, {.sides = 12});
        m.Ball(foot + Vec3{0, 0, 0.68}, 0.13, gold);
    };
    // The positions skip x = 3.5 to 6.5, where the middle wing stands in front and rises above
    // this roof.
    for (const float x : {1.4f, 2.4f, 7.6f, 8.6f}) statue({x, 2.95, house.Top()});
    for (int i = 1; i < 5; i++) statue({1.25, 2.95f + i * 1.27f, house.Top()});
    const Vec3 dome = middle.TopMiddle();
    m.Cylinder(dome, 1.4, 0.9, white, {.sides = 32});
    // Seven panels, 26 degrees apart, cover 78 degrees to each side.
    for (int i = -3; i <= 3; i++)
        m.Panel(TowerWall(dome + Vec3{0, 0, 0.2}, 1.4, i * 26.0f, 0.36, 0.5), 0.05, lamp, 0.02);
    m.Cylinder(dome + Vec3{0, 0, 0.85}, 1.55, 0.16, white, {.sides = 32});
    // The parts interlock: the ring ends at 1.01 and the dome starts at 1.0, then the dome ends at
    // 2.5 and the small drum starts at 2.4.
    m.Dome(dome + Vec3{0, 0, 1.0}, 1.4, 1.5, gold, {.sides = 32});
    m.Cylinder(dome + Vec3{0, 0, 2.4}, 0.34, 0.5, white, {.sides = 16});
    m.Lathe(dome + Vec3{0, 0, 2.9}, {{0.4, 0}, {0.1, 0.5}, {0.03, 1.3}}, gold, {.sides = 16});
    // The wall here belongs to the cornice, whose foot is at 0.3 + 4.6 = 4.9. The band from -4.9
    // to -2.9 is therefore 0 to 2.0 above the ground. The overhang also puts the gate 0.28 in
    // front of the wing.
    m.Windows(middle.Right().Band(-4.9, -2.9), Arches(1, 0.9, 1.5, lamp));
    for (const float x : {1.5f, 8.4f}) m.Lantern({x, 1.2, 0}, 1.9);
}

void Monastery(Model& m) {
    const Paint deepBlue{0x2E63B5};
    m.Box({1.9, 2.0, 0, 6.3, 6.2, 0.4}, stone);
    const Block church = m.Box({2.4, 2.5, 0.4, 5.2, 5.2, 3.5}, white);
    for (const Wall& wall : {church.Left(), church.Right()}) {
        RoundGables(m, wall, 3, {0xF0C66A}, white);
        for (int i = 0; i <= 3; i++) {
            // Four strips at 0, 1.66, 3.32 and 4.98; the last ends at 5.2, the width of the
            // church, and they fall near the joints of the three gables above.
            const float u = i * 1.66f;
            m.Panel(wall.Span(u, u + 0.22f), 0.16, white);
        }
    }
    m.Windows(church.Left().Band(0.3, 3.2), Arches(3, 0.5, 1.9, glass, stone));
    // The two spans take the outer thirds, and the middle of the front is kept for the door.
    for (const float u : {0.0f, 3.46f})
        m.Windows(church.Right().Span(u, u + 1.74f).Band(0.3, 3.2), Arches(1, 0.5, 1.9, glass, stone));
    m.Windows(church.Right().Band(0, 2.2), Arches(1, 0.95, 1.9, red, gold));
    m.HipRoof(church.Above(0.3), 1.0, greenRoof, -0.1, 0);
    // The height is the foot of the roof, 0.4 + 3.5 + 0.3 = 4.2. The drums start there and come up
    // through the slope, so no holes are needed.
    const Vec3 middle{5, 5.1, 4.2};
    for (const float x : {-1.6f, 1.6f})
        for (const float y : {-1.6f, 1.6f}) {
            const Vec3 foot = middle + Vec3{x, y, 0};
            // The stars below are fitted to this onion, which starts at 1.2 + 0.08 = 1.28 above
            // the foot. Those under 1.9 are set 0.82 out, the higher ones 0.68, where the onion is
            // narrower. A wall only 0.01 wide serves to get a point at a given turn. A change to
            // 0.8 or 1.2 here means placing them anew.
            Cupola(m, foot, 0.8, 1.2, deepBlue);
            // Gold stars on a blue sky.
            for (const auto& [turn, z] : {Vec2{-45, 1.75}, {0, 1.62}, {45, 1.75}, {-20, 2.08}, {25, 2.05}})
                m.Ball(TowerWall(foot + Vec3{0, 0, z}, z > 1.9f ? 0.68f : 0.82f, turn, 0.01, 1).start, 0.1, gold);
        }
    Cupola(m, middle + Vec3{0, 0, 0.4}, 1.2, 2.0, gold);
    m.Fir({8.8, 1.9, 0}, 0.95, fir);
    m.Lantern({1.5, 1.5, 0}, 1.9);
}

void TentChurch(Model& m) {
    const Paint tent = InCourses({0x2F9C85}, 0.5);
    m.Box({2.2, 2.2, 0, 5.6, 5.6, 0.35}, stone);
    const Block foot = m.Box({2.6, 2.6, 0.35, 4.8, 4.8, 2.2}, white);
    m.Windows(foot.Left(), Arches(3, 0.6, 1.2, glass, red));
    for (const float u : {0.0f, 3.2f}) m.Windows(foot.Right().Span(u, u + 1.6f), Arches(1, 0.6, 1.2, glass, red));
    m.Windows(foot.Right().Band(0, 1.9), Arches(1, 0.95, 1.6, lamp, gold));
    m.Box(foot.Above(0.2, 0.14), red);
    // The walls are rebuilt with a height of 2.4 in place of 2.2, so that the gables start at 0.35
    // + 2.4 = 2.75, on top of the red ledge, and not behind it.
    RoundGables(m, {foot.Left().start - Vec3{0.02, 0, 0}, foot.Left().end - Vec3{0.02, 0, 0}, 2.4}, 4, red, white);
    RoundGables(m, {foot.Right().start - Vec3{0, 0.02, 0}, foot.Right().end - Vec3{0, 0.02, 0}, 2.4}, 4, red, white);
    const Vec3 drum{5, 5, 2.7};
    m.Lathe(drum, {{2.15, 0}, {2.15, 2.3}}, white, {.sides = 8, .faceted = true});
    for (int side = -1; side <= 1; side++) {
        // The same rule for eight sides: corners at 2.15 put the faces near 2.0 and make them a
        // little over 1.62 wide.
        const Wall wall = TowerWall(drum, 2.0, side * 45.0f, 1.62, 2.3);
        m.Windows(wall.Band(0.7, 2.2), Arches(1, 0.65, 1.1, lamp, red));
        m.Plate(wall.Band(2.25, 3),
                {{-0.75, 0}, {0.75, 0}, {0.62, 0.4}, {0.3, 0.62}, {0, 1.0}, {-0.3, 0.62}, {-0.62, 0.4}}, 0.18, 0.05,
                white, red);
    }
    m.Cylinder(drum + Vec3{0, 0, 2.2}, 2.25, 0.2, white, {.sides = 8, .faceted = true});
    // The tent narrows from 2.1 to 0.42 between the heights 2.4 and 6.8. The white ribs below use
    // the same four numbers and must be kept equal.
    m.Lathe(drum + Vec3{0, 0, 2.4}, {{2.1, 0}, {0.42, 4.4}}, tent, {.sides = 8, .faceted = true});
    for (int corner = 0; corner < 8; corner++) {
        // The corners of the eight-sided shapes lie half a step off the axes, at 22.5 degrees and
        // so on, hence the 0.5; without it the ribs would run over the middle of the faces.
        const float angle = (corner + 0.5f) * tau / 8;
        const Vec3 out{std::cos(angle), std::sin(angle), 0};
        m.Beam(drum + out * 2.1f + Vec3{0, 0, 2.4}, drum + out * 0.42f + Vec3{0, 0, 6.8}, 0.09, white, 6);
    }
    Cupola(m, drum + Vec3{0, 0, 6.75}, 0.62, 0.5, gold);
    m.Fir({8.6, 2.0, 0}, 1.0, fir);
    m.Fir({1.5, 7.9, 0}, 1.15, fir);
}

void RocketMonument(Model& m) {
    const Vec3 right = Unit({1, -1, 0}), back = Unit({1, 1, 0});
    const Block foot = m.Box({1.5, 1.9, 0, 7.0, 6.2, 1.2}, stone);
    m.Windows(
        foot,
        {.columns = 5, .width = 0.75, .height = 0.6, .frame = white, .glass = lamp, .sill = false, .border = 0.06},
        {.columns = 6, .width = 0.75, .height = 0.6, .frame = white, .glass = lamp, .sill = false, .border = 0.06});
    m.Box(m.Box(foot.Above(0.15, 0.1), white).Above(0.06, -0.3), {0xA9B0BA});
    // The trail is curved and gets narrower towards the rocket.
    constexpr int steps = 18;
    constexpr float height = 8.6;
    // The middle line of the trail for t from 0 to 1. The power of 2.2 keeps it almost upright at
    // first and bends it late: the shift to the right is -1.5 at the foot, about -0.93 halfway up
    // and 1.1 at the top.
    const auto middle = [&](float t) {
        return Vec3{5, 5, 1.3f + height * t} + right * (-1.5f + 2.6f * std::pow(t, 2.2f));
    };
    const auto ring = [&](int step) {
        // The division is done in float, as two ints would give 0 for each step but the last. The
        // half width goes from 1.8 at the foot through about 0.77 halfway to 0.2 at the rocket.
        const float t = step / float(steps), wide = 0.2f + 1.6f * std::pow(1 - t, 1.5f);
        std::vector<Vec3> points;
        for (int i = 0; i < 12; i++) {
            const float angle = (i + 0.5f) * tau / 12;
            // The rings stay level and are ovals, 0.6 times as deep as they are wide. Each has
            // twelve points in the same order, so that neighbouring rings can be joined point to
            // point.
            points.push_back(middle(t) + right * (wide * std::cos(angle)) + back * (wide * 0.6f * std::sin(angle)));
        }
        return points;
    };
    // Uses rings 0 to 18, and the last has t = 1 exactly, where the trail meets the rocket.
    for (int i = 0; i < steps; i++) m.Loft(ring(i), ring(i + 1), i % 3 == 2 ? Metal(0x9DB0BF) : silver, false, false);

    // The direction is taken from the last 7 percent of the trail, so the rocket carries on its
    // curve. Cross with two vectors is the vector product, not the helper that draws a cross; for
    // an upright direction it would give the same as right.
    const Vec3 up = Unit(middle(1) - middle(0.93f)), side = Unit(Cross(back, up));
    // Inside this block z runs along the rocket and the origin is the end of the trail. The three
    // axes are at right angles and of length 1, so the shapes are tilted but not distorted.
    m.Within({middle(1), side, back, up}, [&] {
        m.Lathe({0, 0, -0.2}, {{0.35, 0}, {0.62, 0.5}, {0.66, 1.5}, {0.5, 2.5}, {0.22, 3.2}, {0.02, 3.6}}, white,
                {.sides = 24});
        // The red tip follows the white nose about 0.01 further out, so that it covers it.
        m.Lathe({0, 0, -0.2}, {{0.51, 2.48}, {0.23, 3.21}, {0.03, 3.65}}, redLamp, {.sides = 24});
        m.Ball({-0.35, -0.5, 1.5}, 0.24, lamp);
        for (int i = 0; i < 4; i++) {
            // Here 0.35 is added in radians, about 20 degrees, so that the fins do not line up
            // with the axes.
            const float angle = i * tau / 4 + 0.35f;
            const Vec3 out{std::cos(angle), std::sin(angle), 0};
            m.Beam(out * 0.5f + Vec3{0, 0, 1.0}, out * 1.15f + Vec3{0, 0, -0.4}, 0.2, red, 4, 0.12);
        }
        // The negative height makes the cone point down, away from the tail.
        m.Cone({0, 0, -0.15}, 0.34, -0.9, Lamp(0xFFB347));
    });
    m.Fir({8.9, 1.4, 0}, 0.75, fir);
}

void TelevisionTower(Model& m) {
    m.Cylinder({5, 5, 0}, 3.6, 0.35, stone, {.sides = 40});
    // Ten concrete legs that spread towards the ground.
    m.Lathe({5, 5, 0.35}, {{2.5, 0}, {1.5, 1.4}, {0.95, 3.2}, {0.7, 6.3}}, white, {.sides = 28});
    for (int i = -2; i <= 2; i++)
        m.Windows(TowerWall({5, 5, 0.4}, 2.32, i * 36.0f, 0.9, 1.1), Arches(1, 0.6, 0.75, lamp));
    const Vec3 ring{5, 5, 6.5};
    m.Lathe(ring, {{0.7, 0}, {1.55, 0.45}}, grey, {.sides = 32});
    // The storeys sit directly on each other: 0.45 + 0.55 = 1.0, then 1.0 + 0.16 = 1.16, then 1.16
    // + 0.5 = 1.66. A new height for one moves the start of the rest.
    m.Cylinder(ring + Vec3{0, 0, 0.45}, 1.72, 0.55, Glass(0x4F7FA6), {.sides = 28});
    m.Cylinder(ring + Vec3{0, 0, 1.0}, 1.85, 0.16, red, {.sides = 32});
    m.Cylinder(ring + Vec3{0, 0, 1.16}, 1.55, 0.5, Glass(0x4F7FA6), {.sides = 28});
    m.Lathe(ring + Vec3{0, 0, 1.66}, {{1.65, 0}, {1.65, 0.14}, {0.6, 0.55}}, white, {.sides = 32});
    // From here up each part of the mast starts at or just below the end of the last: 2.1 + 1.6 =
    // 3.7 for the red ring, 5.6 + 2.1 = 7.7 for the tip under the lamp.
    m.Lathe(ring + Vec3{0, 0, 2.1}, {{0.5, 0}, {0.4, 1.6}}, white, {.sides = 20});
    m.Cylinder(ring + Vec3{0, 0, 3.7}, 0.68, 0.35, red, {.sides = 24});
    m.Lathe(ring + Vec3{0, 0, 4.0}, {{0.3, 0}, {0.2, 1.7}}, white, {.sides = 14});
    m.Cylinder(ring + Vec3{0, 0, 5.4}, 0.36, 0.28, red, {.sides = 18});
    m.Lathe(ring + Vec3{0, 0, 5.6}, {{0.15, 0}, {0.06, 2.1}}, white, {.sides = 10});
    m.Ball(ring + Vec3{0, 0, 7.75}, 0.16, redLamp);
    m.Fir({8.2, 2.4, 0}, 1.0, fir);
    m.Fir({1.9, 7.9, 0}, 1.2, fir);
    m.Fir({2.3, 2.3, 0}, 0.75, fir);
}

void HighRise(Model& m) {
    const Paint wall{0xEBD3B0}, trim{0xD3AE80};
    // Draws one storey block and returns its ledge, on which a spire can be set. The ledge adds
    // 0.2, which gives the next foot: 2.3 + 0.2 = 2.5, 2.5 + 3.4 + 0.2 = 6.1, and 6.1 + 2.2 + 0.2
    // = 8.5.
    const auto tier = [&](const Block& block, int columns, int rows) {
        m.Box(block, wall);
        const Panes panes{.columns = columns,
                          .rows = rows,
                          .width = 0.42f * block.width / columns,
                          .height = 0.56f * block.height / rows,
                          .frame = trim,
                          .glass = glass,
                          .sill = false,
                          .border = 0.06};
        // Both walls get the same panes, sized from the width alone. This fits because the blocks
        // passed in are square.
        m.Windows(block, panes, panes);
        return m.Box(block.Above(0.2, 0.12), trim);
    };
    const auto spire = [&](const Block& top, float rise, Paint paint) {
        m.HipRoof(top, rise, paint, -0.05);
        m.Ball(top.TopMiddle() + Vec3{0, 0, rise + 0.25f}, 0.14, gold);
    };
    tier({1.5, 1.5, 0, 7.0, 7.0, 2.3}, 7, 2);
    for (const float x : {1.7f, 6.9f})
        for (const float y : {1.7f, 6.9f}) spire(tier({x, y, 2.5, 1.4, 1.4, 1.9}, 2, 2), 1.5, green);
    tier(Centred(4.1, 4.1, 3.4, {5, 5, 2.5}), 5, 4);
    // These blocks are not drawn; they only give the spires a footing, with a top at 6.0 + 0.1 =
    // 6.1, level with the ledge.
    for (const float x : {3.2f, 6.3f})
        for (const float y : {3.2f, 6.3f}) spire(Centred(0.55, 0.55, 0.1, {x + 0.25f, y + 0.25f, 6.0}), 1.0, trim);
    tier(Centred(2.9, 2.9, 2.2, {5, 5, 6.1}), 4, 3);
    const Block top = tier(Centred(1.9, 1.9, 1.1, {5, 5, 8.5}), 3, 1);
    m.HipRoof(top, 2.8, trim, -0.1);
    const Vec3 star = top.TopMiddle() + Vec3{0, 0, 3.3};
    // The roof ends at 9.8 + 2.8 = 12.6 and the rod starts at 12.5, so it is rooted in the tip.
    m.Beam(star - Vec3{0, 0, 0.6}, star, 0.1, gold);
    m.Plate(TowerWall(star + Vec3{0, 0, 0.35}, 0.05, 0, 1, 1), StarShape(5, 0.6, 0.26), 0.16, 0.04, redLamp, gold);
    const Block porch = m.Box({4.0, 1.0, 0, 2.0, 0.8, 2.2}, trim);
    m.Windows(porch.Right(), Arches(1, 1.1, 1.7, lamp));
    m.Fir({0.9, 0.9, 0}, 0.6, fir);
}

void PaintedCathedral(Model& m) {
    const Paint brick = InCourses(red, 0.5);
    m.Box({1.3, 1.3, 0, 7.4, 7.4, 0.5}, stone);
    const Block gallery = m.Box({1.8, 1.8, 0.5, 6.4, 6.4, 1.6}, brick);
    const Panes arch = Arches(5, 0.75, 1.1, lamp);
    m.Windows(gallery, arch, arch);
    m.Box(m.Box(gallery.Above(0.2, 0.12), white).Above(0.08, -0.2), green);
    // Eight towers around the central one, each with a different dome.
    const auto tower = [&](Vec2 at, float radius, float height, Paint first, Paint second, float twist) {
        const Vec3 foot{at.x, at.y, 2.2};
        m.Lathe(foot, {{radius, 0}, {radius, height}}, brick, {.sides = 8, .faceted = true});
        for (int side = -1; side <= 1; side++)
            m.Windows(TowerWall(foot, radius * 0.924f, side * 45.0f, radius * 0.76f, height), {.width = radius * 0.36f,
                                                                                               .height = height * 0.45f,
                                                                                               .frame = white,
                                                                                               .glass = glass,
                                                                                               .arched = true,
                                                                                               .sill = false,
                                                                                               .border = 0.08});
        m.Cylinder(foot + Vec3{0, 0, height}, radius * 1.1f, 0.22, white, {.sides = 16});
        m.Cylinder(foot + Vec3{0, 0, height + 0.2f}, radius * 0.72f, 0.3, green, {.sides = 16});
        m.Onion(foot + Vec3{0, 0, height + 0.45f}, radius * 1.15f, radius * 2.35f, first,
                {.sides = 32, .stripe = second, .stripes = 16, .twist = twist});
        // The onion ends at height + 0.45 + 2.35 * radius, so the cross starts a little inside its
        // tip, by about 0.09 for a radius of 0.85.
        Cross(m, foot + Vec3{0, 0, height + 0.4f + radius * 2.3f}, 0.75);
    };
    const Paint gilt{0xF2BE45};
    // Heights fall towards the viewer, from 3.4 at the far corner to 1.5 at the near one, so that
    // the front towers do not hide those behind.
    tower({7.0, 7.0}, 0.85, 3.4, blue, white, 2);
    tower({3.0, 7.0}, 0.85, 3.0, green, gilt, 3);
    tower({7.0, 3.0}, 0.85, 3.0, gilt, green, -3);
    tower({3.0, 3.0}, 0.85, 1.5, blue, white, 0);
    tower({5.0, 2.6}, 0.6, 1.5, red, white, 3);
    tower({2.6, 5.0}, 0.6, 1.5, green, red, -2);
    tower({7.5, 5.0}, 0.6, 2.4, white, red, 2);
    tower({5.0, 7.5}, 0.6, 2.4, white, blue, -2);
    const Vec3 foot{5, 5, 2.2};
    m.Lathe(foot, {{1.3, 0}, {1.3, 4.1}}, brick, {.sides = 8, .faceted = true});
    for (int side = -1; side <= 1; side++) {
        // The windows start 2.4 above the foot, over the near towers, and the wall ends at 2.4 +
        // 1.7 = 4.1, the top of the brick body.
        const Wall wall = TowerWall(foot + Vec3{0, 0, 2.4}, 1.2, side * 45.0f, 0.99, 1.7);
        m.Windows(wall, {.width = 0.4,
                         .height = 1.0,
                         .frame = white,
                         .glass = lamp,
                         .arched = true,
                         .sill = false,
                         .border = 0.09});
        m.Plate(wall.Band(1.7, 3), {{-0.5, 0}, {0.5, 0}, {0.4, 0.3}, {0, 0.75}, {-0.4, 0.3}}, 0.2, 0.04, green, white);
    }
    m.Cylinder(foot + Vec3{0, 0, 4.0}, 1.45, 0.2, white, {.sides = 8, .faceted = true});
    m.Lathe(foot + Vec3{0, 0, 4.2}, {{1.3, 0}, {0.3, 3.4}}, InCourses({0xD8683F}, 0.45), {.sides = 8, .faceted = true});
    for (int corner = 0; corner < 8; corner++) {
        const float angle = (corner + 0.5f) * tau / 8;
        const Vec3 out{std::cos(angle), std::sin(angle), 0};
        // The ribs use the radii and heights of the tent, 1.3 at 4.2 and 0.3 at 7.6, and have to
        // change with it.
        m.Beam(foot + out * 1.3f + Vec3{0, 0, 4.2}, foot + out * 0.3f + Vec3{0, 0, 7.6}, 0.08, white, 6);
    }
    Cupola(m, foot + Vec3{0, 0, 7.55}, 0.65, 0.45, gold);
}

}  // namespace

// The one function here that other code can call; the rest is private to this source. It draws
// nothing: the record pairs each label with a function, to be called with a Model later. The named
// fields must stay in the order in which Country declares them, as C++ requires.
Country DescribeCountry() {
    return {.code = "RU",
            .garden = {0xE2EDF4, 0x7E8FA6},
            .street = {0xD8CDBE, 0x9C8C84},
            .paving = {0xC7CCD8, 0x8A93A6},
            .gilded = {0xEBD49A, 0xB98A3A},
            .empty = 0xAFC3D4,
            .sky = {0x9FBFE6, 0xF6EAF0},
            .buildings = {{
                {"Samovar", Samovar},
                {"Log house", LogHouse},
                {"Windmill", Windmill},
                {"Wooden chapel", WoodenChapel},
                {"Dacha", Dacha},
                {"Railway station", RailwayStation},
                {"Market arcade", MarketArcade},
                {"Theatre", Theatre},
                {"Red gate tower", GateTower},
                {"Winter palace", WinterPalace},
                {"Monastery", Monastery},
                {"Tent church", TentChurch},
                {"Rocket monument", RocketMonument},
                {"Television tower", TelevisionTower},
                {"Stepped high-rise", HighRise},
                {"Painted cathedral", PaintedCathedral},
            }}};
}
