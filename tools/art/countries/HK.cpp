/*
 * Builds sixteen small models, from a food stall to skyscrapers, and hands them over in one table
 * together with the colours of their surroundings. Each builder gets a Model and adds shapes to
 * it. The model is the only thing that changes, so the builders share nothing but the paints and
 * the helpers for lanterns, signs, hulls and shop windows. The models stand on a plot of about 10
 * by 10 with its middle at (5, 5) and z pointing up. Many sizes depend on each other through plain
 * numbers, so moving one part often means moving its neighbours.
 */
#include <cmath>
#include <map>
#include <string_view>

#include "tools/art/kit/Outlines.h"
#include "tools/art/theme/Country.h"

// Narrow, tiled and painted, with neon over the water.

namespace {

constexpr Paint jade{0x1F8F7A}, turquoise{0x2BA7B5}, pink{0xF2A0A8}, mint{0x8FD6BE};
constexpr Paint yellow{0xF6CC62}, red{0xD93A46}, bamboo{0xD9B566}, concrete{0xC9CED6};
constexpr Paint white{0xF6F3EC}, grey{0xA5ADBA}, dark{0x474457}, wood{0x9A6238}, purple{0x8467B5};
constexpr Paint hill{0x4FA36A}, forest{0x2F7B55}, sea{0x57B5C9}, brick{0xC76B4A};
// These paints go through Lamp, Metal or Glass instead of being plain colours. The calls have to
// stay usable in constant expressions, because the paints are constexpr.
constexpr Paint neonPink = Lamp(0xFF6FA8), neonBlue = Lamp(0x5DF0E0), neonYellow = Lamp(0xFFD85A);
constexpr Paint redLamp = Lamp(0xFF5A4E), gold = Metal(0xF2B632), glass = Glass(0x41698C);
constexpr Paint seaGlass = Glass(0x4E9DB8);

// `middle` is the centre of the ball, not the point it hangs from. Whoever places a lantern has to
// leave room above it: with size 0.4 the upper cap ends 0.5 higher than `middle`.
void RedLantern(Model& m, Vec3 middle, float size = 0.4f) {
    m.Ball(middle, size, redLamp, 1.05);
    // A cylinder grows upwards from its foot, so the two caps need different offsets to look
    // alike. With size 0.4 the upper one runs from 0.36 to 0.5 and the lower one from -0.44 to
    // -0.3, and both cut into the ball, which leaves no gap.
    m.Cylinder(middle + Vec3{0, 0, size * 0.9f}, size * 0.5f, 0.14, gold, {.sides = 12});
    m.Cylinder(middle - Vec3{0, 0, size * 1.1f}, size * 0.4f, 0.14, gold, {.sides = 12});
}

// A line from (x, z) to (x2, z2) in a square of size 1 around the origin.
struct Stroke {
    // Both ends must differ, because Neon divides by the length of the stroke.
    float x, z, x2, z2;
};

// Words on shop signs: tea, wine, house, great, pawn.
const std::vector<Stroke>& StrokesOf(char32_t sign) {
    // The table is built at the first call and then kept, so the references that are handed out
    // stay valid until the program ends.
    static const std::map<char32_t, std::vector<Stroke>> signs{
        {U'茶',
         {{-.45, .36, .45, .36},
          {-.18, .5, -.18, .24},
          {.18, .5, .18, .24},
          {0, .2, -.48, -.1},
          {0, .2, .48, -.1},
          {-.3, -.1, .3, -.1},
          {0, .08, 0, -.5},
          {-.14, -.22, -.34, -.42},
          {.14, -.22, .34, -.42}}},
        {U'酒',
         {{-.46, .42, -.34, .32},
          {-.48, .12, -.36, .04},
          {-.46, -.44, -.3, -.12},
          {-.2, .42, .48, .42},
          {-.16, .2, .44, .2},
          {-.16, .2, -.16, -.46},
          {.44, .2, .44, -.46},
          {-.16, -.46, .44, -.46},
          {.04, .42, .04, 0},
          {.24, .42, .24, 0},
          {-.1, -.2, .38, -.2}}},
        {U'樓',
         {{-.48, .2, -.12, .2},
          {-.3, .5, -.3, -.5},
          {-.3, .15, -.48, -.15},
          {.02, .46, .42, .46},
          {.02, .2, .42, .2},
          {.02, .46, .02, .2},
          {.42, .46, .42, .2},
          {-.06, .33, .5, .33},
          {.22, .5, .22, 0},
          {.18, 0, .06, -.28},
          {.06, -.28, .42, -.5},
          {.36, -.16, .02, -.5},
          {-.08, -.16, .5, -.16}}},
        {U'大', {{-.48, .18, .48, .18}, {0, .5, -.08, .05}, {-.08, .05, -.44, -.5}, {.02, .14, .46, -.5}}},
        {U'押',
         {{-.48, .24, -.08, .24},
          {-.28, .5, -.28, -.48},
          {-.48, -.14, -.08, .02},
          {.04, .42, .46, .42},
          {.04, .17, .46, .17},
          {.04, -.08, .46, -.08},
          {.04, .42, .04, -.08},
          {.46, .42, .46, -.08},
          {.25, .42, .25, -.5}}},
    };
    // A character without an entry makes at() throw std::out_of_range, so a new word needs strokes
    // for each of its characters first.
    return signs.at(sign);
}

// An illuminated sign with a word, written from the left or from the top.
void Neon(Model& m, const Wall& wall, Paint light, std::u32string_view word) {
    // Half the width of a stroke, as a share of the character's size. A stroke is thus 0.15 of the
    // square wide.
    constexpr float thickness = 0.075f;
    m.Sign(wall, 0.28, dark, light);
    // The shape of the wall alone decides the direction of writing: a board higher than wide is
    // read downwards, and a square one counts as horizontal.
    const bool isUpright = wall.height > wall.Width();
    const float count = float(word.size()), step = (isUpright ? wall.height : wall.Width()) / count;
    // The character has to fit both its share of the length and the other side of the board, so
    // the smaller one counts, and 0.72 leaves a margin. Three characters on a board of 6 by 1.6
    // get a step of 2 and a size of 0.72 * 1.6 = 1.152.
    const float size = 0.72f * std::min(step, isUpright ? wall.Width() : wall.height);
    for (size_t i = 0; i < word.size(); i++) {
        // The origin is at the middle of the wall's lower edge, so x may be negative while z
        // counts up from 0. On an upright board 4.2 high with three characters the step is 1.4 and
        // the middles are at 3.5, 2.1 and 0.7, with the first character at the top. Written across
        // a width of 6 they are at x = -2, 0 and 2.
        const Vec2 middle = isUpright ? Vec2{0, (count - float(i) - 0.5f) * step}
                                      : Vec2{(float(i) + 0.5f - count / 2) * step, wall.height / 2};
        for (const Stroke& s : StrokesOf(word[i])) {
            // `along` points along the stroke and `side` is the same vector turned by 90 degrees.
            // Both have the length `thickness`, not 1, so the factors given to `corner` count in
            // half widths of a stroke.
            const float x = s.x2 - s.x, z = s.z2 - s.z, length = std::hypot(x, z);
            const Vec2 along{x / length * thickness, z / length * thickness}, side{-along.y, along.x};
            // Moves a stroke's end by `end` along it and by `edge` across it, then scales the
            // result from the unit square to the size and place of the character.
            const auto corner = [&](float u, float v, float end, float edge) {
                return Vec2{middle.x + size * (u + along.x * end + side.x * edge),
                            middle.y + size * (v + along.y * end + side.y * edge)};
            };
            // Each end is drawn half a thickness further out, so that strokes that meet at a
            // corner close it. The corners run counter-clockwise whichever way the stroke points,
            // because `side` turns with `along`. The depth of 0.38 against the board's 0.28 lets
            // the dark strokes stand out from the light.
            m.Plate(wall,
                    {corner(s.x, s.z, -0.5, -1), corner(s.x2, s.z2, 0.5, -1), corner(s.x2, s.z2, 0.5, 1),
                     corner(s.x, s.z, -0.5, 1)},
                    0.38, 0.01, dark, dark);
        }
    }
}

// The hull of a boat along x, with its bow to the right and its deck at `height`.
void Hull(Model& m, Vec3 stern, float length, float width, float height, Paint paint) {
    // One horizontal section with five points: a stern corner, the shoulder at 70 percent of the
    // length, the tip of the bow, and the same back on the other side. `out` widens the section
    // all round, and `bow` moves the tip both forwards and upwards.
    const auto ring = [&](float out, float z, float bow) {
        const float half = width / 2 + out;
        return std::vector<Vec3>{stern + Vec3{-out, -half, z}, stern + Vec3{length * 0.7f, -half, z},
                                 stern + Vec3{length + out + bow, 0, z + bow}, stern + Vec3{length * 0.7f, half, z},
                                 stern + Vec3{-out, half, z}};
    };
    // The lower section is 0.35 narrower on each side and its tip dips by 0.2, while the upper tip
    // rises by 0.4, which gives the sloping sides and the raised bow. The width must be more than
    // 0.7, or the lower section turns inside out: at 0.9 its half width is only 0.1. Both sections
    // need the same number of points in the same order.
    m.Loft(ring(-0.35, 0, -0.2), ring(0, height, 0.4), paint);
}

// The illuminated ground floor of towers.
void ShopWindows(Model& m, const Block& foot, int columns) {
    // The windows take 78 percent of the width and the gaps share the rest, so a foot 7.4 wide
    // with 6 columns gets windows of about 0.96. `columns` must not be 0.
    const Panes panes{.columns = columns,
                      .width = 0.78f * foot.width / columns,
                      .height = 0.5,
                      .frame = white,
                      .glass = neonYellow,
                      .sill = false,
                      .border = 0.05};
    // Both sides get the same panes, though their width comes from `foot.width` alone. This suits
    // the square feet used below; a foot with less depth would need its own panes for the other
    // side.
    m.Windows(foot, panes, panes);
}

// The stall is built from the ground up, and the baskets take their height from the counter top,
// so they follow when the counter changes. The posts, the awning and the lanterns have fixed
// heights and do not.
void SteamerStall(Model& m) {
    const Block counter = m.Box({2.5, 3.3, 0.25, 5.2, 2.5, 1.7}, jade, 0.1);
    for (const Wall& wall : {counter.Left(), counter.Right()})
        m.Panel(wall.Band(0.35, 1.3).Span(0.3, wall.Width() - 0.3f), 0.07, mint);
    const Block top = m.Box(counter.Above(0.22, 0.2), bamboo);
    // The rear posts are 5.6 high and the front ones 4.5, to suit the slope of the awning, which
    // is fixed at the back and comes forward over the counter.
    for (const float x : {2.6f, 7.5f})
        for (const float y : {3.4f, 6.0f}) m.Cylinder({x, y, 0}, 0.13, y > 5 ? 5.6f : 4.5f, wood, {.sides = 8});
    // A stack of dumpling baskets.
    const auto baskets = [&](Vec3 foot, float radius, int count) {
        // One basket takes 0.5: its body ends at 0.42 and its rim covers 0.38 to 0.5, where the
        // next one begins. The step here, the rim and the returned height have to change together.
        for (int i = 0; i < count; i++) {
            const Vec3 at = foot + Vec3{0, 0, i * 0.5f};
            m.Cylinder(at, radius, 0.42, bamboo);
            m.Cylinder(at + Vec3{0, 0, 0.38}, radius + 0.07f, 0.12, wood);
        }
        // Returns the point on top of the stack, so that a lid or a filling can be placed without
        // knowing the number of baskets. Three baskets end 1.5 above their foot.
        return foot + Vec3{0, 0, count * 0.5f};
    };
    const Vec3 lid = baskets({3.7, 3.95, top.Top()}, 0.85, 3);
    m.Dome(lid, 0.85, 0.3, bamboo);
    m.Ball(lid + Vec3{0, 0, 0.35}, 0.14, wood);
    const Vec3 open = baskets({5.7, 3.9, top.Top()}, 0.8, 1);
    // Five dumplings on a circle of radius 0.45. With their own radius of 0.27 they reach 0.72,
    // which stays within the basket's 0.8.
    for (int i = 0; i < 5; i++)
        m.Ball(open + Vec3{0.45f * std::cos(i * tau / 5), 0.45f * std::sin(i * tau / 5), 0.05}, 0.27, white, 0.8);
    m.Awning({{2.0, 6.4, 0}, {8.1, 6.4, 0}, 1}, 6.3, 3.5, red, yellow, 8);
    for (const float x : {2.2f, 7.9f}) {
        // The cord ends at 3.6, inside the lantern, whose ball reaches up to about 3.83. A cord
        // that stopped higher than the cap would leave the lantern floating.
        m.Beam({x, 2.95, 4.6}, {x, 2.95, 3.6}, 0.05, dark, 4);
        RedLantern(m, {x, 2.95, 3.35}, 0.46);
    }
    for (const float x : {3.4f, 5.4f}) {
        m.Cylinder({x, 1.7, 0}, 0.32, 0.65, red, {.sides = 14});
        m.Cylinder({x, 1.7, 0.62}, 0.4, 0.12, wood, {.sides = 14});
    }
}

// Everything above the water rests on the deck, so the house and the rail posts start at
// `deck.Top()`, which is 1.83. The handrails and the laundry use fixed heights and have to be
// moved by hand when the deck moves.
void StiltHouse(Model& m) {
    m.Box({0.7, 0.7, 0, 8.6, 8.6, 0.14}, sea, 0.1);
    // The piles reach 1.6 while the deck starts at 1.55, so they end inside it and no gap shows.
    for (const float x : {2.7f, 5.0f, 7.4f})
        for (const float y : {2.9f, 5.2f, 7.6f}) m.Cylinder({x, y, 0}, 0.19, 1.6, wood, {.sides = 10});
    const Block deck = m.Box({2.2, 2.3, 1.55, 5.8, 5.8, 0.28}, bamboo);
    const Block house = m.Box({3.1, 3.9, deck.Top(), 4.3, 3.6, 2.2}, InCourses(turquoise, 0.4));
    m.GableRoof(house, 1.5, InCourses(red, 0.4), turquoise, Axis::Y, 0.45);
    // Door and window share one wall that is 4.3 wide. Their spans, 2.4 to 4.1 and 0.2 to 2.3,
    // must not overlap.
    m.Door(house.Right().Span(2.4, 4.1), 0.95, 1.6, yellow, white);
    m.Windows(house.Right().Span(0.2, 2.3), {.width = 0.95, .height = 0.95, .frame = white, .glass = glass});
    m.Windows(house.Left(), {.columns = 2, .width = 0.9, .height = 0.95, .frame = white, .glass = Lamp(0xFFE7A0)});
    // Posts every 1.1 along the two sides of the deck that carry a rail. They end at 2.48, within
    // the handrails that run from 2.4 to 2.53.
    for (int i = 0; i < 6; i++) {
        m.Box({2.25f + i * 1.1f, 2.35, deck.Top(), 0.14, 0.14, 0.65}, wood, 0.02);
        m.Box({2.25, 2.35f + i * 1.1f, deck.Top(), 0.14, 0.14, 0.65}, wood, 0.02);
    }
    m.Box({2.25, 2.35, 2.4, 5.7, 0.12, 0.13}, wood, 0.02);
    m.Box({2.25, 2.35, 2.4, 0.12, 5.7, 0.13}, wood, 0.02);
    // Laundry on the rail, and a lantern.
    const Paint shirts[] = {yellow, pink, white};
    // The shirts hang at y = 2.2, in front of the rail at 2.35. Each is 0.6 wide at a step of 0.8,
    // and there must be a colour for every turn of the loop.
    for (int i = 0; i < 3; i++) m.Box({3.0f + i * 0.8f, 2.2, 1.75, 0.6, 0.12, 0.75}, shirts[i], 0.04);
    m.Cylinder({7.7, 2.5, 1.8}, 0.09, 2.3, wood, {.sides = 8});
    m.Beam({7.7, 2.5, 4.0}, {7.0, 2.0, 4.0}, 0.07, wood);
    RedLantern(m, {7.0, 2.0, 3.45}, 0.4);
    // The boat's width of 0.9 is close to the least that Hull can take, since the bottom loses 0.7
    // of it.
    Hull(m, {3.4, 1.4, 0.1}, 2.6, 0.9, 0.45, wood);
    m.Box({3.7, 1.05, 0.5, 1.1, 0.7, 0.45}, bamboo, 0.2);
}

// The water is round and centred on the plot, so it can stay outside the turn. Everything else is
// drawn inside it, and its coordinates are those before the turn, with the bow towards larger x.
void Junk(Model& m) {
    m.Cylinder({5, 5, 0}, 4.7, 0.14, sea, {.sides = 48});
    // Rotated, so that the side with more light is visible.
    m.Within(Turned(-90), [&] {
        Hull(m, {1.5, 5, 0.1}, 6.5, 2.6, 1.5, wood);
        m.Box({1.4, 3.65, 1.35, 6.1, 2.7, 0.22}, {0xB97B45}, 0.05);
        const Block cabin = m.Box({1.4, 3.8, 1.5, 1.9, 2.4, 1.1}, red, 0.06);
        m.Windows(cabin.Right(), {.columns = 2,
                                  .width = 0.5,
                                  .height = 0.5,
                                  .frame = gold,
                                  .glass = neonYellow,
                                  .sill = false,
                                  .border = 0.08});
        m.Windows(cabin.Left(), {.columns = 2,
                                 .width = 0.5,
                                 .height = 0.5,
                                 .frame = gold,
                                 .glass = neonYellow,
                                 .sill = false,
                                 .border = 0.08});
        m.Box(cabin.Above(0.2, 0.15), jade);
        // Draws a mast with its sail and battens. `size` scales the outline and the height of the
        // mast but not the foot of either, so a smaller sail still starts at the same height above
        // the deck.
        const auto sail = [&](float x, float size) {
            m.Cylinder({x, 5, 1.4}, 0.13, 5.2f * size, wood, {.sides = 10});
            // This wall only fixes the plane of the cloth and the origin of the outline, at (x,
            // 2.3). The outline goes far beyond the wall's own width and height.
            const Wall cloth{{x - 1, 4.85, 2.3}, {x + 1, 4.85, 2.3}, 1};
            const Model::Outline shape{{-1.2f * size, 0},           {1.5f * size, 0.25f * size},
                                       {1.75f * size, 1.7f * size}, {1.4f * size, 3.2f * size},
                                       {0.1f * size, 4.3f * size},  {-0.9f * size, 3.6f * size},
                                       {-1.3f * size, 1.8f * size}};
            m.Plate(cloth, shape, 0.16, 0.03, red, red);
            // Battens, spread like a fan from the lower end of the mast.
            for (int i = 0; i < 5; i++) {
                // `t` runs from 0 at the lowest batten to 1 at the highest. The left end climbs by
                // 3.3 and the right end by only 3.1, so the lowest batten rises by 0.25 to the
                // right and the highest by 0.05, each times `size`. Their y of 4.64 puts them just
                // in front of the cloth.
                const float t = i / 4.0f;
                m.Beam({x - (1.22f - 0.2f * t) * size, 4.64, 2.35f + (0.05f + 3.3f * t) * size},
                       {x + (1.5f - 0.3f * t) * size, 4.64, 2.35f + (0.3f + 3.1f * t) * size}, 0.09, gold, 6);
            }
        };
        sail(3.7, 1.2);
        sail(6.6, 0.88);
        // The ball tops the larger mast, which ends at 1.4 + 5.2 * 1.2 = 7.64. It has to move when
        // that sail's size changes.
        m.Ball({3.7, 5, 7.75}, 0.2, gold);
        RedLantern(m, {1.2, 3.6, 2.2}, 0.34);
    });
}

// The floor, the hall and the roof are stacked by fixed heights: the floor ends at 0.5, the hall
// and the eaves meet at 3.0. The ornaments on the ridge are placed from the eaves instead.
void GreenTemple(Model& m) {
    const Block floor = m.Box({1.4, 2.0, 0, 7.2, 6.0, 0.5}, concrete);
    m.Steps(floor.Right(), 2.4, 0.5, 2, white);
    const Block hall = m.Box({2.3, 3.3, 0.5, 5.4, 3.9, 2.5}, red, 0.04);
    // The step of 1.8 spreads four columns over the hall's width of 5.4, so the outer ones stand
    // in line with its corners. They reach 3.05, a little into the eaves.
    for (int i = 0; i < 4; i++) {
        m.Cylinder({2.3f + i * 1.8f, 2.7, 0.5}, 0.22, 2.55, gold, {.sides = 14});
        m.Box(Centred(0.6, 0.6, 0.25, {2.3f + i * 1.8f, 2.7, 0.5}), white);
    }
    m.Door(hall.Right(), 1.5, 1.9, dark, gold);
    // The two spans lie evenly on both sides of the door, which is 1.5 wide in the middle of a 5.4
    // wall and so takes 1.95 to 3.45.
    for (const Wall& wall : {hall.Right().Span(0.1, 1.7), hall.Right().Span(3.7, 5.3)})
        m.Plate(wall.Band(1.3, 2), Circle(0.5), 0.12, 0.03, neonYellow, gold);
    m.Windows(hall.Left(), {.columns = 2, .width = 0.9, .height = 1.1, .frame = gold, .glass = glass, .arched = true});
    // This block is not drawn. It describes what the roof has to cover: it starts at the row of
    // columns, y = 2.7, and ends at the back of the hall, y = 7.2.
    const Block eaves{2.3, 2.7, 3.0, 5.4, 4.5, 0.2};
    m.PagodaRoof(eaves, 2.5, InCourses(jade, 0.4), yellow, 0.9, {0.68, 0.05}, 0.8);
    // On the ridge: a red pearl between two fish.
    const Vec3 ridge = eaves.TopMiddle() + Vec3{0, 0, 2.5};
    m.Box(Centred(5.0, 0.45, 0.5, ridge - Vec3{0, 0, 0.1}), turquoise, 0.08);
    m.Ball(ridge + Vec3{0, 0, 0.75}, 0.42, redLamp);
    // `side` mirrors one fish into the other. The first beam is the body, and the second starts
    // inside its upper end and thins out from 0.24 to 0.06 as the tail.
    for (const float side : {-1.0f, 1.0f}) {
        m.Beam(ridge + Vec3{side * 2.3f, 0, 0.3}, ridge + Vec3{side * 2.0f, 0, 0.85}, 0.32, gold, 10, 0.26);
        m.Beam(ridge + Vec3{side * 2.0f, 0, 0.8}, ridge + Vec3{side * 2.5f, 0, 1.5}, 0.24, gold, 10, 0.06);
    }
    m.Lathe({2.4, 1.2, 0}, {{0.3, 0}, {0.25, 0.3}, {0.62, 0.6}, {0.55, 1.0}}, gold);
    // The sticks start at 0.9, below the pot's edge at 1.0, so they seem to stand in it.
    for (int i = 0; i < 3; i++) m.Cylinder({2.2f + i * 0.2f, 1.2, 0.9}, 0.05, 0.7, red, {.sides = 6});
}

// Above the shop come four storeys of 1.5, which together make the 6.0 of the house. The number of
// storeys also appears in the colours of the rails and in the rows of windows on the left.
void BalconyHouse(Model& m) {
    const Block shop = m.Box({2.9, 3.0, 0, 4.4, 4.6, 1.7}, yellow, 0.06);
    m.Windows(shop.Right().Band(0, 1.5),
              {.columns = 3, .width = 1.05, .height = 1.05, .frame = jade, .glass = neonYellow, .sill = false});
    m.Awning(shop.Left(), 1.75, 1.0, red, white, 7);
    const Block house = m.Box(shop.Above(6.0), InCourses(mint, 0.5));
    const Paint rails[] = {pink, yellow, turquoise, pink};
    for (int i = 0; i < 4; i++) {
        // The foot of this storey: 1.7, 3.2, 4.7 and 6.2. The 1.7 is the height of the shop, and
        // it is taken off again for the windows because their band counts from the foot of the
        // house wall, not from the ground.
        const float z = 1.7f + i * 1.5f;
        // The balcony stands out by 0.85 but is 0.95 deep, so its last 0.1 lies in the house and
        // closes the joint.
        const Block balcony =
            m.Box({house.x - 0.1f, house.y - 0.85f, z - 0.1f, house.width + 0.2f, 0.95, 0.2}, white, 0.03);
        m.Panel(Wall{balcony.Right()}.Band(0.2, 0.72), 0.05, rails[i]);
        // The rail at the side matches the panel in front: it starts on top of the slab at z + 0.1
        // and is 0.52 high, the same as the band from 0.2 to 0.72.
        m.Box({balcony.x, balcony.y, z + 0.1f, 0.12, 0.9, 0.52}, rails[i], 0.02);
        m.Windows(house.Right().Band(z - 1.7f, z - 0.2f), {.columns = 3,
                                                           .width = 0.85,
                                                           .height = 1.05,
                                                           .frame = white,
                                                           .glass = glass,
                                                           .sill = false,
                                                           .border = 0.1});
        // The posts are as high as a storey, so they run on from balcony to balcony, and the last
        // ones end at 7.7 where the roof begins.
        for (const float x : {house.x - 0.02f, house.x + house.width - 0.18f})
            m.Box({x, balcony.y + 0.05f, z, 0.2, 0.2, 1.5}, white, 0.03);
    }
    m.Windows(house.Left(), {.columns = 3, .rows = 4, .width = 0.7, .height = 0.8, .frame = white, .glass = glass});
    const Block roof = m.Box({2.7, 2.0, 7.7, 4.8, 5.8, 0.25}, white);
    m.Box(roof.Above(0.05, -0.25), jade);
    m.Cylinder({6.1, 6.3, 7.9}, 0.6, 0.9, grey);
    m.Box({3.5, 5.4, 7.9, 1.3, 1.2, 0.7}, turquoise);
    // Two signs over the street, turned towards passers-by.
    const Wall board = TowerWall({2.5, 2.1, 2.6}, 0.6, 0, 1.35, 4.2);
    Neon(m, board, neonPink, U"大茶樓");
    // Two brackets hold the board to the house. Their heights of 0.5 and 3.7 count from the
    // board's foot at 2.6 and must stay within its height of 4.2.
    for (const float z : {0.5f, 3.7f}) m.Beam(board.end + Vec3{0, 0, z}, Vec3{3.4, 2.6, 2.6f + z}, 0.08, dark);
    Neon(m, TowerWall({7.9, 2.2, 4.4}, 0, 0, 1.5, 1.2), neonBlue, U"押");
}

// Two calls of the same helper make both decks, and a yellow belt covers the gap between them. The
// street, the masts and the wire stand around the car at fixed places.
void Tram(Model& m) {
    m.Box({0.6, 3.0, 0, 8.8, 3.9, 0.14}, grey);
    for (const float y : {4.1f, 5.7f}) m.Box({0.6, y, 0.12, 8.8, 0.18, 0.12}, dark, 0.02);
    const auto deck = [&](float z, float height) {
        const Block body = m.Box({1.6, 3.75, z, 6.9, 2.4, height}, jade, 0.32);
        const auto panes = [&](const Wall& wall, int columns) {
            // The band is measured down from the upper edge, so the windows sit just under the
            // ceiling on both decks although one is 2.3 high and the other 2.2.
            m.Windows(wall.Span(0.25, wall.Width() - 0.25f).Band(height - 1.45f, height - 0.1f),
                      {.columns = columns,
                       .width = columns > 2 ? 0.95f : 0.8f,
                       .height = 0.95,
                       .frame = white,
                       .glass = seaGlass,
                       .sill = false,
                       .border = 0.08});
        };
        panes(body.Right(), 5);
        panes(body.Left(), 2);
        return body;
    };
    const Block lower = deck(0.45, 2.3), upper = deck(2.9, 2.2);
    // The lower deck ends at 2.75 and the upper one starts at 2.9. This belt, from 2.65 to 3.01,
    // hides the gap and overlaps both.
    m.Box({1.55, 3.7, 2.65, 7.0, 2.5, 0.36}, yellow, 0.15);
    m.Box(upper.Above(0.3, 0.06), white, 0.14);
    m.Box({2.6, 4.3, 5.3, 4.9, 1.3, 0.2}, mint, 0.08);
    m.Panel(lower.Right().Span(0.4, 6.5).Band(0.15, 0.6), 0.06, yellow);
    for (const float y : {4.2f, 5.6f}) m.Ball({1.58, y, 0.95}, 0.23, neonYellow);
    m.Sign({{1.55, 5.6, 2.66}, {1.55, 4.3, 2.66}, 0.42}, 0.1, dark, neonYellow);
    // The wheels are very short, thick beams across the car, with 16 sides so that they look
    // round.
    for (const float x : {2.9f, 4.1f, 6.0f, 7.2f}) m.Beam({x, 3.95, 0.5}, {x, 3.7, 0.5}, 0.36, dark, 16);
    // The trolley pole and the overhead wire.
    m.Beam({5.4, 5, 5.5}, {3.4, 5, 7.0}, 0.1, dark, 6);
    // The wire runs at 7.1, just above the pole's end at 7.0, and in the same plane y = 5. The
    // arms of the masts cross over it and end at y = 4.8.
    m.Beam({0.7, 5, 7.1}, {9.3, 5, 7.1}, 0.06, dark, 4);
    for (const float x : {1.3f, 8.7f}) {
        m.Cylinder({x, 7.3, 0}, 0.16, 7.6, jade, {.sides = 10});
        m.Beam({x, 7.3, 7.3}, {x, 4.8, 7.3}, 0.1, jade, 6);
        m.Ball({x, 7.3, 7.7}, 0.2, gold);
    }
    m.Box({2.2, 1.4, 0, 3.6, 1.0, 0.3}, concrete);
    m.Cylinder({2.6, 1.9, 0.2}, 0.09, 1.7, dark, {.sides = 8});
    m.Plate(TowerWall({2.6, 1.9, 2.1}, 0.08, 0, 1, 1), Circle(0.42), 0.1, 0.03, neonPink, white);
}

// The water with the ferry lies in front, the quay with pier and clock tower behind. The tower's
// upper parts build on `top`, while the ferry's superstructure relies on fixed heights that match
// its hull.
void FerryClock(Model& m) {
    m.Box({0.7, 0.7, 0, 8.6, 3.6, 0.14}, sea, 0.08);
    m.Box({0.9, 4.0, 0, 8.3, 4.8, 0.5}, concrete);
    for (int i = 0; i < 7; i++) m.Cylinder({1.3f + i * 1.25f, 3.95, 0}, 0.16, 0.9, wood, {.sides = 10});
    const Block pier = m.Box({4.9, 4.9, 0.5, 3.9, 3.0, 2.1}, white);
    m.HipRoof(pier, 1.3, InCourses(jade, 0.4), 0.35, 2.2);
    m.Windows(
        pier.Right(),
        {.columns = 3, .width = 0.8, .height = 1.3, .frame = jade, .glass = glass, .arched = true, .sill = false});

    const Block tower = m.Box({1.8, 4.7, 0.5, 2.3, 2.3, 6.3}, InCourses(brick, 0.45));
    // The middle (2.95, 5.85) is the tower's corner plus half its width of 2.3, and 2.6 lets each
    // band stand out by 0.15 all round. These heights count from the ground, whereas those on the
    // walls below count from the tower's foot at 0.5.
    for (const float z : {1.9f, 3.7f, 6.1f}) m.Box(Centred(2.6, 2.6, 0.22, {2.95, 5.85, z}), white);
    for (const Wall& wall : {tower.Left(), tower.Right()}) {
        m.Clock(wall, 4.4, 0.82, Lamp(0xFFF3CF), dark);
        m.Windows(wall.Band(1.5, 3.2),
                  {.width = 0.6, .height = 1.0, .frame = white, .glass = glass, .arched = true, .border = 0.12});
        // One strip at each edge of the wall, 0 to 0.25 and 2.05 to 2.3. A different tower width
        // needs a different second start.
        for (const float u : {0.0f, 2.05f}) m.Panel(wall.Span(u, u + 0.25f), 0.1, white);
    }
    const Vec3 top = m.Box(tower.Above(0.25, 0.2), white).TopMiddle();
    // From here each part rests on the one before, counted from `top`: lamp and columns are both
    // 1.2 high, the slab ends at 1.4, the dome starts at 1.35 inside it and the tip at 2.2 inside
    // the dome. The small overlaps keep the joints closed.
    m.Cylinder(top, 0.65, 1.2, Lamp(0xFFE7A0));
    m.Columns(top, 0.85, 1.2, 0.15, 8, white);
    m.Cylinder(top + Vec3{0, 0, 1.2}, 1.1, 0.2, white);
    m.Dome(top + Vec3{0, 0, 1.35}, 0.95, 0.9, jade);
    m.Lathe(top + Vec3{0, 0, 2.2}, {{0.16, 0}, {0.02, 0.8}}, gold);

    // The ferry: green below, white above.
    Hull(m, {3.0, 2.2, 0.1}, 5.0, 1.7, 0.85, jade);
    // The deck starts at 0.95, which is the hull's foot of 0.1 plus its height of 0.85.
    const Block deck = m.Box({3.2, 1.5, 0.95, 3.7, 1.4, 0.85}, white, 0.1);
    m.Windows(deck.Right(), {.columns = 4,
                             .width = 0.55,
                             .height = 0.42,
                             .frame = white,
                             .glass = neonYellow,
                             .sill = false,
                             .border = 0.05});
    m.Box(deck.Above(0.16, 0.1), jade);
    m.Cylinder({4.9, 2.2, 1.9}, 0.32, 0.8, red, {.sides = 14});
    // The dark ring is slightly wider than the funnel and ends at 2.75, above the funnel's 2.7, so
    // it covers the red edge.
    m.Cylinder({4.9, 2.2, 2.55}, 0.35, 0.2, dark, {.sides = 14});
}

// The wall is divided by height: shop windows up to 1.3, awnings at 1.95, and windows above them
// up to 3.6. The signs stand on a frame on the roof, one row above the other.
void NightMarket(Model& m) {
    const Block hall = m.Box({2.0, 2.4, 0, 6.0, 5.4, 3.7}, InCourses(yellow, 0.5));
    // The same panes serve two walls of different width, 5.4 and 6.0. Five windows of 0.72 take
    // 3.6, which fits both.
    const Panes window{.columns = 5, .width = 0.72, .height = 0.95, .frame = white, .glass = glass, .border = 0.1};
    m.Windows(hall.Left().Band(1.95, 3.6), window);
    m.Windows(hall.Right().Band(1.95, 3.6), window);
    for (const Wall& wall : {hall.Left(), hall.Right()})
        m.Windows(wall.Band(0.1, 1.3), {.columns = 4,
                                        .width = 1.05,
                                        .height = 0.9,
                                        .frame = wood,
                                        .glass = neonYellow,
                                        .sill = false,
                                        .border = 0.08});
    m.Awning(hall.Left(), 1.95, 1.25, red, white, 8);
    m.Awning(hall.Right(), 1.95, 1.25, turquoise, white, 9);
    const Block roof = m.Box(hall.Above(0.25, 0.15), white);
    m.Box(roof.Above(0.05, -0.25), {0xA88FC0});
    // Advertising boards on a frame that is higher than the house.
    for (const float x : {2.5f, 5.0f, 7.4f}) m.Box({x, 3.0, 3.9, 0.2, 0.2, 3.3}, dark, 0.02);
    // The rows leave a narrow gap: this board covers 4.2 to 5.8, the next one 5.9 to 7.25. They
    // stand at y = 2.9, in front of the posts at 3.0.
    Neon(m, {{2.0, 2.9, 4.2}, {8.0, 2.9, 4.2}, 1.6}, neonPink, U"大酒樓");
    Neon(m, {{2.9, 2.9, 5.9}, {7.1, 2.9, 5.9}, 1.35}, neonBlue, U"茶樓");
    m.Plate({{4, 2.9, 8.1}, {6, 2.9, 8.1}, 1}, StarShape(5, 0.9, 0.42), 0.14, 0.05, neonYellow, red);
    // A wall runs from left to right as seen from outside. On this side of the house that means
    // from the larger y to the smaller one; with the ends swapped the board would face the house.
    Neon(m, {{2.1, 7.6, 4.2}, {2.1, 4.5, 4.2}, 1.4}, neonYellow, U"大押");
    m.Cylinder({6.6, 6.4, 3.9}, 0.7, 1.1, grey);
    m.Bulbs({1.3, 1.2, 2.1}, {8.4, 1.2, 2.1}, 7, neonYellow);
    for (const float x : {1.3f, 8.4f}) m.Cylinder({x, 1.2, 0}, 0.09, 2.2, wood, {.sides = 8});
}

// Hill, mast, cable and cabin depend on each other: the mast stands in the hill, the cable ends
// are set from the mast, and the cabin hangs from a point computed on the cable. The station and
// the trees are independent.
void CableCar(Model& m) {
    m.Lathe({5.8, 5.8, 0}, {{3.9, 0}, {3.3, 1.2}, {2.3, 2.5}, {1.2, 3.3}, {0.6, 3.4}}, hill,
            {.sides = 11, .faceted = true});
    // Vec3 serves only as a holder for three numbers here. The third is the size of the tree and
    // not a height; all the trees stand at 0.3, so that their feet are in the slope.
    for (const auto& [x, y, size] : {Vec3{7.9, 3.0, 0.85}, {8.7, 4.6, 0.7}, {3.6, 8.5, 0.9}, {6.2, 2.7, 0.65}})
        m.Fir({x, y, 0.3}, size, forest);
    const Vec3 mast{5.9, 5.9, 3.0};
    // The legs stand on a diagonal, from 0.75 out at the foot to 0.15 at the top. They start 0.3
    // below `mast`, inside the hill.
    for (const float side : {-1.0f, 1.0f})
        m.Beam(mast + Vec3{side * 0.75f, -side * 0.75f, -0.3}, mast + Vec3{side * 0.15f, -side * 0.15f, 5.2}, 0.2,
               white, 8);
    for (const float z : {1.4f, 3.0f}) {
        // Follows the lean of the legs, so that each cross bar ends at them. At 1.4 the half width
        // is about 0.55 and at 3.0 it is 0.37. When the legs change, this line has to change too.
        const float half = 0.7f - 0.11f * z;
        m.Beam(mast + Vec3{-half, half, z}, mast + Vec3{half, -half, z}, 0.12, white, 6);
    }
    const Block head = m.Box(Centred(2.4, 0.5, 0.45, mast + Vec3{0, 0, 5.1}), red);
    m.Ball(head.TopMiddle() + Vec3{0, 0, 0.25}, 0.26, redLamp);
    // The cable sags between valley, mast and summit.
    const Vec3 top = mast + Vec3{0, -0.3, 5.3}, valley{0.5, 5.6, 6.3}, summit{9.6, 5.6, 7.4};
    m.Beam(valley, top, 0.08, dark, 6);
    m.Beam(top, summit, 0.08, dark, 6);

    // A point 40 percent of the way from the valley to the mast, here about (2.66, 5.6, 7.1). As
    // it is computed from the same ends as the cable, the cabin stays on the cable when those
    // move.
    const Vec3 hook = valley + (top - valley) * 0.4f;
    // The box is 2.5 high and starts 3.8 below the hook, so its top is 1.3 below it. The beam that
    // carries it spans that distance.
    const Block cabin = m.Box(Centred(2.8, 2.3, 2.5, hook - Vec3{0, 0, 3.8}), red, 0.35);
    m.Beam(hook, cabin.TopMiddle(), 0.13, dark, 8);
    m.Ball(hook, 0.24, dark);
    const Panes panes{.columns = 2,
                      .width = 0.9,
                      .height = 1.05,
                      .frame = white,
                      .glass = Glass(0x6FB7D0),
                      .sill = false,
                      .border = 0.08};
    // Each side gets its own span because the cabin is 2.3 deep and 2.8 wide. The margins keep the
    // windows off the strongly rounded corners.
    m.Windows(cabin.Left().Band(0.95, 2.25).Span(0.15, 2.15), panes);
    m.Windows(cabin.Right().Band(0.95, 2.25).Span(0.2, 2.6), panes);
    m.Panel(cabin.Left().Band(0.45, 0.65).Span(0.3, 2.0), 0.06, yellow);
    m.Panel(cabin.Right().Band(0.45, 0.65).Span(0.3, 2.5), 0.06, yellow);
    m.Box(cabin.Above(0.2, -0.2), white, 0.1);
    const Block station = m.Box({1.2, 2.2, 0, 2.0, 1.7, 1.1}, white);
    m.Windows(station,
              {.columns = 2, .width = 0.5, .height = 0.55, .frame = turquoise, .glass = neonYellow, .sill = false},
              {.columns = 2, .width = 0.55, .height = 0.55, .frame = turquoise, .glass = neonYellow, .sill = false});
    m.HipRoof(station, 0.6, turquoise, 0.25, 0.6);
}

// The unfinished house carries the scaffolding on two sides and the crane on its roof. The crane
// is placed from `foot` and then `turn`, so it can be moved as a whole.
void BuildingSite(Model& m) {
    const Block house = m.Box({2.9, 3.0, 0, 4.2, 4.2, 6.2}, concrete, 0.04);
    const Panes hole{.columns = 3,
                     .rows = 5,
                     .width = 0.85,
                     .height = 0.7,
                     .frame = grey,
                     .glass = dark,
                     .sill = false,
                     .border = 0.06};
    m.Windows(house, hole, hole);
    m.Box(house.Above(0.05, -0.1), grey);
    // Bamboo scaffolding on both sides.
    const auto scaffold = [&](const Wall& wall) {
        // Inside OnWall the coordinates belong to the wall: x runs along it from one end, negative
        // y points away from the house. That lets the same numbers serve both sides, as long as
        // both walls are 4.2 wide.
        m.OnWall(wall, [&] {
            // Six poles from -0.25 to 4.45, so the outer ones stand 0.25 beyond the house. Every
            // second pole is 0.35 higher, which gives an uneven upper edge.
            for (int i = 0; i <= 5; i++)
                m.Beam({i * 0.94f - 0.25f, -0.55, 0}, {i * 0.94f - 0.25f, -0.55, 7.0f + (i % 2) * 0.35f}, 0.1, bamboo,
                       6);
            for (int k = 0; k < 6; k++)
                m.Beam({-0.6, -0.6, 0.9f + k * 1.15f}, {4.8, -0.6, 0.9f + k * 1.15f}, 0.09, bamboo, 6);
            // Poles, cross bars and this brace lie at -0.55, -0.6 and -0.65, each a little further
            // out than the last. The nets hang 0.7 from the house, in front of them all.
            m.Beam({-0.3, -0.65, 0.2}, {4.5, -0.65, 6.6}, 0.08, bamboo, 6);
        });
    };
    scaffold(house.Left());
    scaffold(house.Right());
    m.Panel({{2.7, 2.3, 0.2}, {5.0, 2.3, 0.2}, 4.2}, 0.04, {0x3E9E6C}, 0.01);
    m.Panel({{2.2, 7.3, 3.2}, {2.2, 5.4, 3.2}, 3.3}, 0.04, {0x3E9E6C}, 0.01);
    for (const float z : {1.4f, 2.8f, 4.2f, 5.6f}) m.Ball({2.25, 2.35, z}, 0.19, neonYellow);

    const Paint crane{0xF3B429};
    // The foot is at 6.0, below the roof at 6.2, so the crane's posts stand in the house.
    const Vec3 foot{5.6, 5.6, 6.0};
    for (const float u : {-0.25f, 0.25f})
        for (const float v : {-0.25f, 0.25f}) m.Beam(foot + Vec3{u, v, 0}, foot + Vec3{u, v, 3.6}, 0.09, crane, 4);
    for (int i = 0; i < 5; i++) {
        // `way` changes sign at each turn, so a brace starts in the corner where the last one
        // ended and a zigzag results. Five parts of 0.72 fill the mast's height of 3.6 exactly.
        const float z = i * 0.72f, way = i % 2 ? 0.25f : -0.25f;
        m.Beam(foot + Vec3{-way, -0.25, z}, foot + Vec3{way, -0.25, z + 0.72f}, 0.06, crane, 4);
        m.Beam(foot + Vec3{-0.25, -way, z}, foot + Vec3{-0.25, way, z + 0.72f}, 0.06, crane, 4);
    }
    const Vec3 turn = foot + Vec3{0, 0, 3.6};
    m.Box(Centred(0.9, 0.9, 0.7, turn), crane, 0.06);
    m.Box(Centred(0.5, 0.95, 0.4, turn + Vec3{-0.25, 0, 0.15}), glass, 0.04);
    // The jib is 7.0 long but not centred: 4.6 of it lies on the side of the load and 2.4 on the
    // side of the counterweight, which ends flush with it.
    m.Box({turn.x - 4.6f, turn.y - 0.2f, turn.z + 0.65f, 7.0, 0.4, 0.38}, crane, 0.04);
    m.Box({turn.x + 1.5f, turn.y - 0.4f, turn.z - 0.05f, 0.9, 0.8, 0.9}, grey);
    const Vec3 peak = turn + Vec3{0, 0, 1.9};
    m.Beam(turn + Vec3{0, 0, 0.9}, peak, 0.18, crane, 4, 0.1);
    m.Beam(peak, turn + Vec3{-4.2, 0, 1.0}, 0.05, dark, 4);
    m.Beam(peak, turn + Vec3{2.1, 0, 1.0}, 0.05, dark, 4);
    m.Ball(peak, 0.18, redLamp);
    // The rope ends 1.0 below `turn`. The load is 0.6 high and starts at -1.6, so its top meets
    // the rope.
    m.Beam(turn + Vec3{-3.9, 0, 0.7}, turn + Vec3{-3.9, 0, -1.0}, 0.05, dark, 4);
    m.Box(Centred(1.0, 0.8, 0.6, turn + Vec3{-3.9, 0, -1.6}), red);
}

void RainbowEstate(Model& m) {
    const Paint colours[] = {{0xE8606C}, {0xF39A4A}, {0xF5C542}, {0x5FC08A}, {0x4FA9DE}, {0x7F68C0}, {0xE87FB0}};
    // Draws a block of flats as a pile of coloured boxes, one for each floor, with a roof and a
    // small housing on top. `floors` must be at least 1, because the height is divided by it.
    const auto slab = [&](const Block& block, int floors, int first) {
        const float height = block.height / floors;
        for (int i = 0; i < floors; i++) {
            // `first` shifts the colours, so that the two houses differ on the same level: one
            // starts with the first colour, the other with the third. The 7 is the number of
            // colours and has to follow the list.
            const Paint paint = colours[(i + first) % 7];
            // The height counts from 0 and leaves out `block.z`, so a slab has to stand on the
            // ground. A height of 8.9 on 7 floors gives boxes of about 1.27.
            const Block floor = m.Box({block.x, block.y, i * height, block.width, block.depth, height}, paint, 0.02);
            m.Windows(floor,
                      {.columns = 4,
                       .width = 0.55,
                       .height = height * 0.5f,
                       .frame = paint,
                       .glass = glass,
                       .sill = false,
                       .border = 0.05},
                      {.columns = 3,
                       .width = 0.55,
                       .height = height * 0.5f,
                       .frame = paint,
                       .glass = glass,
                       .sill = false,
                       .border = 0.05});
        }
        const Block roof = m.Box(block.Above(0.25, 0.12), white);
        m.Box(roof.Above(0.04, -0.22), grey);
        m.Box(Centred(1.2, 1.5, 0.5, block.TopMiddle() + Vec3{0, 0, 0.2}), concrete);
    };
    slab({1.5, 4.7, 0, 2.9, 4.0, 8.9}, 7, 0);
    slab({5.6, 3.8, 0, 2.9, 4.0, 6.0}, 5, 2);
    // Sits on the housing of the higher slab, which ends at 8.9 + 0.2 + 0.5 = 9.6. Its position is
    // written out and does not follow the slab.
    m.Ball({2.95, 6.7, 9.75}, 0.2, redLamp);
    // A basketball court.
    m.Box({2.0, 1.1, 0, 5.4, 2.3, 0.1}, {0xE8875C}, 0.02);
    m.Box({2.3, 1.35, 0.04, 4.8, 1.8, 0.1}, turquoise, 0.02);
    // The centre line is a plate 0.1 wide whose depth of 0.9 runs across the court. It is 0.16
    // high, just more than the court's surface at 0.14, and would vanish below that.
    m.Plate({{3.7, 2.25, 0}, {5.7, 2.25, 0}, 1}, {{-0.05, 0}, {0.05, 0}, {0.05, 0.16}, {-0.05, 0.16}}, 0.9, 0.01, white,
            white);
    for (const float x : {1.9f, 7.5f}) {
        m.Cylinder({x, 2.25, 0}, 0.1, 1.7, white, {.sides = 8});
        m.Box({x - 0.08f, 1.75, 1.4, 0.14, 1.0, 0.7}, white, 0.03);
    }
    m.Ball({4.2, 1.8, 0.35}, 0.22, {0xF08A3C});
    m.Tree({8.7, 1.8, 0}, 0.9, hill);
}

void Lookout(Model& m) {
    // The hill carries the foot of the building, which starts at 2.6, below the hilltop at 2.9, so
    // that it is sunk in.
    m.Lathe({5, 5, 0}, {{4.4, 0}, {3.9, 1.2}, {2.9, 2.4}, {2.2, 2.9}}, hill, {.sides = 11, .faceted = true});
    for (const auto& [x, y, size] :
         {Vec3{1.9, 3.2, 0.85}, {3.3, 1.7, 0.7}, {6.9, 1.8, 0.85}, {1.6, 6.6, 0.7}, {8.4, 3.2, 0.7}})
        m.Fir({x, y, 0.35}, size, forest);
    const Block foot = m.Box({3.1, 3.8, 2.6, 3.8, 2.4, 1.3}, concrete);
    m.Windows(foot, {.columns = 2, .width = 0.7, .height = 0.7, .frame = white, .glass = neonYellow, .sill = false},
              {.columns = 4, .width = 0.65, .height = 0.7, .frame = white, .glass = neonYellow, .sill = false});
    for (const float x : {3.3f, 5.9f}) m.Box({x, 4.0, 3.8, 0.8, 2.0, 2.6}, white, 0.1);
    m.Box({4.3, 4.4, 3.8, 1.4, 1.4, 2.6}, seaGlass);
    // The bowl: concave at the top, round at the bottom, as deep as the house.
    const auto bowl = [&](float half, float low, float rise, float thickness) {
        Model::Outline outline;
        for (int i = 0; i <= 16; i++) {
            // `t` goes from -1 to 1 in steps of an eighth, and its square is 0 in the middle and 1
            // at the rims.
            const float t = i / 8.0f - 1;
            outline.push_back({5 + half * t, low + rise * t * t});
        }
        for (int i = 16; i >= 0; i--) {
            const float t = i / 8.0f - 1;
            // The factor of the square is chosen so that the wall gets thinner outwards, from
            // `thickness` in the middle to 0.25 at the rims. With the values used here the middle
            // spans 6.1 to 7.9 and the rim 8.5 to 8.75.
            outline.push_back({5 + half * t, low + thickness + (rise - thickness + 0.25f) * t * t});
        }
        return outline;
    };
    m.Profile(bowl(3.9, 6.1, 2.4, 1.8), 3.2, 3.6, white);
    for (int i = -2; i <= 2; i++) {
        // The panes follow the curve of the bowl. A step of 0.78 is a fifth of its half width 3.9,
        // so the lower edge rises by 2.4 * 0.04 * i * i, about 0.1 * i * i, and the 0.11 comes
        // close to that.
        const float x = 5 + i * 0.78f, z = 6.75f + 0.11f * i * i;
        m.Panel({{x - 0.3f, 3.2, z}, {x + 0.3f, 3.2, z}, 0.6}, 0.06, Glass(0x4A88A8), 0.02);
    }
    m.Box({2.2, 3.5, 7.7, 5.6, 3.0, 0.4}, {0x9DAA8C}, 0.03);
    m.Flag({5, 6.2, 7.8}, 2.2, red);
}

// The round platform stays as it is, and only the shells on it are turned. Each shell takes its
// foot from the height 1.2 inside the helper, which has to fit the platform.
void ShellHall(Model& m) {
    m.Cylinder({5, 5, 0}, 4.75, 0.14, sea, {.sides = 48});
    m.Cylinder({5, 5, 0.1}, 4.3, 0.95, concrete, {.sides = 48});
    m.Cylinder({5, 5, 0.42}, 4.33, 0.36, neonYellow, {.sides = 48, .stripe = white, .stripes = 48});
    m.Cylinder({5, 5, 1.0}, 4.4, 0.16, white, {.sides = 48});
    // A shell is a pointed arch that closes towards the back and leans out over its glass.
    const auto shell = [&](float y, float half, float height, float depth) {
        constexpr int steps = 12, slices = 6;
        // One arch at the depth `back`, from 0 at the front to 1 at the back, shrunk by `scale`.
        // All arches have 13 points, as Loft needs matching rings.
        const auto arch = [&](float back, float scale) {
            std::vector<Vec3> ring;
            for (int i = 0; i <= steps; i++) {
                // `t` runs from -1 to 1 across the arch, and `rise` is 0 at both feet and 1 at the
                // top. The exponent 1.6, less than 2, makes the top more pointed than a parabola.
                // fabs is needed because pow gives NaN for a negative base with a broken exponent.
                const float t = i * 2.0f / steps - 1, rise = 1 - std::pow(std::fabs(t), 1.6f);
                // The top leans forward by up to 1.3 and the feet stay in place, since the lean is
                // multiplied by `rise`. It fades with `back`, so the last arch stands upright.
                ring.push_back(
                    {5 + half * scale * t, y + depth * back - 1.3f * rise * (1 - back), 1.2f + height * scale * rise});
            }
            return ring;
        };
        const auto slice = [&](int i) {
            const float back = i / float(slices);
            // The scale follows a quarter of an ellipse, from 1 at the front to sqrt(0.04) = 0.2
            // at the back, so the shell closes almost but keeps a small last arch. max keeps the
            // root's argument from going below 0.
            return arch(back, std::sqrt(std::max(0.0f, 1 - back * back * 0.96f)));
        };
        // Neighbouring strips call `slice` with the same index for their common edge and so get
        // the same points, which leaves no cracks.
        for (int i = 0; i < slices; i++) m.Loft(slice(i), slice(i + 1), i % 2 ? Paint{0xE4ECEC} : white, false, false);
        const auto rim = slice(0);
        for (int i = 0; i < steps; i++) m.Beam(rim[i], rim[i + 1], 0.14, white, 6);
        // Strips of glass, a little behind the rim.
        for (int i = 0; i < steps; i++) {
            const Vec3 in{0, 0.3, 0}, a = rim[i] + in, b = rim[i + 1] + in;
            const auto at = [&](Vec3 p, float t) {
                // Moves from the foot, 0.3 behind the shell's front at height 1.2, at t = 0 to `p`
                // at t = 1 and leaves x alone. The glass therefore starts upright below the rim
                // and leans forward along with it.
                return Vec3{p.x, y + 0.3f + (p.y - y - 0.3f) * t, 1.2f + (p.z - 1.2f) * t};
            };
            // About one pane for each unit of height: the middle of the largest shell is about 8.2
            // high there and gets 8. Near the feet of the smallest shell the number would round
            // down to 0 and leave a hole, so at least one is drawn.
            const int panes = std::max(1, int((a.z + b.z) / 2 - 1.2f));
            for (int k = 0; k < panes; k++) {
                const float t = k / float(panes), next = (k + 1) / float(panes);
                m.Loft({at(a, t), at(b, t)}, {at(a, next), at(b, next)}, seaGlass, false, false);
            }
            // The bars stand 0.06 in front of the glass. The first point is skipped, because the
            // rim starts on the platform there and the bar would have no length.
            if (i > 0) m.Beam(at(a, 0) - in * 0.2f, a - in * 0.2f, 0.05, white, 4);
        }
    };
    // From the rear to the front the shells get smaller in width, height and depth, so each one
    // leaves the top of the next one behind it in view.
    m.Within(Turned(-10), [&] {
        shell(6.4, 3.2, 8.4, 2.4);
        shell(4.3, 2.8, 5.4, 2.2);
        shell(2.5, 2.2, 3.0, 2.0);
    });
    m.Flag({2.2, 2.2, 1.1}, 2.6, red, gold);
}

// Two towers from one helper stand on a common foot at 1.1. The garden is laid over the foot
// afterwards and starts at 1.05, so that it covers the foot's upper face.
void RoundTwins(Model& m) {
    const Block foot = m.Box({1.3, 1.3, 0, 7.4, 7.4, 1.1}, concrete, 0.15);
    ShopWindows(m, foot, 6);
    const auto tower = [&](Vec3 at, float height, Paint light, Paint deep) {
        constexpr float radius = 1.6, floor = 0.8;
        // Only whole floors are built and the rest of `height` is dropped. 8.9 / 0.8 gives 11
        // floors, so that tower ends 8.8 above its foot.
        const int floors = int(height / floor);
        for (int i = 0; i < floors; i++) {
            const Vec3 z = at + Vec3{0, 0, i * floor};
            m.Cylinder(z, radius, floor, light, {.sides = 24, .stripe = deep, .stripes = 12});
            m.Cylinder(z, radius + 0.1f, 0.2, white, {.sides = 28});
        }
        // Computed from the floors and not from `height`, so that the dome sits on the last floor
        // without a gap.
        const Vec3 top = at + Vec3{0, 0, floors * floor};
        m.Cylinder(top, radius + 0.1f, 0.2, white, {.sides = 28});
        m.Lathe(top, {{1.55, 0.2}, {1.45, 0.8}, {1.15, 1.35}, {0.7, 1.75}, {0.1, 1.95}}, light,
                {.sides = 24, .stripe = deep, .stripes = 12});
        m.Beam(top + Vec3{0, 0, 1.8}, top + Vec3{0, 0, 3.0}, 0.09, white, 8, 0.04);
        m.Ball(top + Vec3{0, 0, 3.0}, 0.15, redLamp);
    };
    tower({3.3, 6.4, 1.1}, 8.9, Glass(0x5B9FCB), Glass(0x3F83B5));
    tower({6.7, 3.6, 1.1}, 6.5, Glass(0xD98458), Glass(0xC26C44));
    // A garden on the roof between them.
    m.Box({1.7, 1.7, 1.05, 6.6, 6.6, 0.12}, hill);
    m.Tree({2.7, 2.7, 1.1}, 0.75, forest);
    m.Tree({2.5, 4.1, 1.1}, 0.55, forest);
}

// The tower is a pile of four ever narrower tiers, and `z` carries the height reached so far from
// one to the next and then on to the dome and the fins.
void CrownTower(Model& m) {
    m.Lathe({5, 5, 0}, {{3.9, 0}, {3.9, 1.0}}, concrete, {.sides = 8, .faceted = true});
    for (int side = -1; side <= 1; side++)
        m.Windows(TowerWall({5, 5, 0}, 3.6, side * 45.0f, 2.9, 0.95), {.columns = 3,
                                                                       .width = 0.7,
                                                                       .height = 0.55,
                                                                       .frame = white,
                                                                       .glass = neonYellow,
                                                                       .sill = false,
                                                                       .border = 0.06});
    constexpr int sides = 16;
    const float radii[] = {2.45, 2.25, 2.0, 1.7}, heights[] = {4.2, 3.3, 2.2, 1.4};
    float z = 1;
    for (int i = 0; i < 4; i++) {
        // The number of floors is rounded down, and the tier is then divided evenly, so the floors
        // fill it exactly. The tier of 3.3 gets 4 floors of 0.825 instead of 0.7.
        const int floors = int(heights[i] / 0.7f);
        for (int k = 0; k < floors; k++)
            m.Cylinder({5, 5, z + heights[i] * k / floors}, radii[i], heights[i] / floors,
                       Glass(k % 2 ? 0x7FA9C6 : 0x6F9ABB), {.sides = sides, .faceted = true});
        m.Columns({5, 5, z}, radii[i] + 0.02f, heights[i], 0.1, sides, white);
        // The height moves on before the collar is drawn, so the collar lies around the joint,
        // from 0.15 below it to 0.1 above. The columns need the old value and have to come first.
        z += heights[i];
        m.Cylinder({5, 5, z - 0.15f}, radii[i] + 0.12f, 0.25, white, {.sides = sides, .faceted = true});
    }
    // Fins that lean inwards around the top.
    m.Dome({5, 5, z}, 1.0, 0.9, neonYellow);
    for (int i = 0; i < sides; i++) {
        const float angle = (i + 0.5f) * tau / sides;
        const Vec3 out{std::cos(angle), std::sin(angle), 0};
        // Each fin has two parts that share the point at z + 1.0, where it bends inwards. It
        // starts 0.4 below the top of the last tier, against its wall.
        m.Beam(Vec3{5, 5, z - 0.4f} + out * 1.72f, Vec3{5, 5, z + 1.0f} + out * 1.62f, 0.17, white, 4);
        m.Beam(Vec3{5, 5, z + 1.0f} + out * 1.62f, Vec3{5, 5, z + 2.0f} + out * 1.0f, 0.17, white, 4, 0.08);
    }
    m.Tree({8.7, 1.7, 0}, 0.8, hill);
    m.Tree({1.7, 8.8, 0}, 0.8, hill);
}

void PrismTower(Model& m) {
    // The white foot stands on a lower concrete one and ends at 0.5 + 0.9 = 1.4. The shafts start
    // at `base`, which has to be the same number.
    const Block foot = m.Box(m.Box({1.6, 1.6, 0, 6.8, 6.8, 0.5}, concrete).Above(0.9, -0.4), white);
    ShopWindows(m, foot, 5);
    // Four triangular shafts that meet in the centre, with different heights.
    constexpr float base = 1.4, half = 2.2, slope = 1.7, floor = 0.85;
    const Vec2 corners[] = {{-half, -half}, {half, -half}, {half, half}, {-half, half}};
    const float tops[] = {6.1, 8.6, 13.2, 10.9};
    // Corners are given relative to the middle of the tower, so an empty Vec2 stands for the
    // middle itself.
    const auto at = [](Vec2 p, float z) { return Vec3{5 + p.x, 5 + p.y, z}; };
    for (int i = 0; i < 4; i++) {
        // Each shaft takes one side of the square and the centre. The remainder brings the last
        // shaft back to the first corner.
        const Vec2 a = corners[i], b = corners[(i + 1) % 4];
        // Below the shoulder the shaft is a plain prism, and above it the roof climbs by `slope`
        // towards the centre.
        const float shoulder = tops[i] - slope;
        // A small gap between their inner walls avoids z-fighting.
        const Vec2 in{(a.x + b.x) * 0.01f, (a.y + b.y) * 0.01f};
        const auto ring = [&](float z) {
            // The outer corners are drawn in to 97 percent, so this body stays just behind the
            // panes that are laid over the full outline. For the first shaft the distance is about
            // 0.02.
            return std::vector<Vec3>{at({a.x * 0.97f + in.x, a.y * 0.97f + in.y}, z),
                                     at({b.x * 0.97f + in.x, b.y * 0.97f + in.y}, z), at(in, z)};
        };
        const auto across = [&](float t) { return Vec2{a.x + (b.x - a.x) * t, a.y + (b.y - a.y) * t}; };
        constexpr int columns = 4;
        for (int row = 0; base + row * floor < shoulder; row++) {
            // The last row is cut off at the shoulder. With a shoulder at 4.4 the rows start at
            // 1.4, 2.25, 3.1 and 3.95, and the last is 0.45 high instead of 0.85.
            const float z = base + row * floor, next = std::min(z + floor, shoulder);
            m.Loft(ring(z), ring(next), Glass(0x4E93BD), false, false);
            for (int k = 0; k < columns; k++) {
                const Vec2 from = across(k / float(columns)), to = across((k + 1) / float(columns));
                // Row and column together choose the tint, so neighbouring panes differ like the
                // fields of a chessboard.
                m.Loft({at(from, z), at(to, z)}, {at(from, next), at(to, next)},
                       Glass((row + k) % 2 ? 0x4E93BD : 0x5B9FC6), false, false);
            }
        }
        // The upper ring keeps the two outer corners and lifts only the inner one, which makes the
        // sloping roof. The order of the three points must match `ring`.
        m.Loft(ring(shoulder), {ring(shoulder)[0], ring(shoulder)[1], at(in, tops[i])}, Glass(0x8CCBE0), false, false);
        const auto edge = [&](Vec3 from, Vec3 to) { m.Beam(from, to, 0.12, white, 6); };
        edge(at(a, base), at(a, shoulder));
        edge(at(b, base), at(b, shoulder));
        edge(at(a, shoulder), at(b, shoulder));
        edge(at(a, shoulder), at({}, tops[i]));
        edge(at(b, shoulder), at({}, tops[i]));
        edge(at({}, base), at({}, tops[i]));
        // Cross braces on the glass, as wide as they are high.
        for (float z = base; z < shoulder - 0.4f; z += 2 * half) {
            // `part` is the share of a full square that is left, and the braces go only that far
            // across, so they keep their angle where they are cut off. On the highest shaft the
            // last piece runs from 10.2 to 11.5 and covers 1.3 / 4.4, about 0.3 of the width.
            const float next = std::min(z + 2 * half, shoulder), part = (next - z) / (2 * half);
            edge(at(a, z), at(across(part), next));
            edge(at(b, z), at(across(1 - part), next));
            edge(at(a, next), at(b, next));
        }
    }
    for (const float x : {4.75f, 5.4f}) {
        // Both masts stand on the highest shaft. Its roof is at about 12.8 there, so they start at
        // 12.3 inside it.
        const Vec3 mast{x, 5.55, 12.3};
        m.Beam(mast, mast + Vec3{0, 0, 2.6}, 0.12, white, 8, 0.06);
        m.Ball(mast + Vec3{0, 0, 2.6}, 0.15, redLamp);
    }
    m.Tree({8.9, 1.6, 0}, 0.8, hill);
    m.Tree({1.6, 8.9, 0}, 0.8, hill);
}

}  // namespace

// The only function here that other files can link to; the builders are reached through this
// table. A new builder has to be defined above and entered here with its name, and nothing is
// drawn by this call itself.
Country DescribeCountry() {
    return {.code = "HK",
            .garden = {0x7FCBC4, 0x3D8C9A},
            .street = {0xC9B8DC, 0x7E6FA0},
            .paving = {0xBCC4D2, 0x7C8598},
            .gilded = {0xF3C6C0, 0xC07A8A},
            .empty = 0xD6E2E4,
            .sky = {0xF7A8A0, 0xFCE3C0},
            .buildings = {{
                {"Steamer stall", SteamerStall},
                {"Stilt house", StiltHouse},
                {"Junk", Junk},
                {"Green temple", GreenTemple},
                {"Balcony house", BalconyHouse},
                {"Tram", Tram},
                {"Ferry clock", FerryClock},
                {"Night market", NightMarket},
                {"Cable car", CableCar},
                {"Building site", BuildingSite},
                {"Rainbow estate", RainbowEstate},
                {"Lookout", Lookout},
                {"Shell hall", ShellHall},
                {"Round twins", RoundTwins},
                {"Crown tower", CrownTower},
                {"Prism tower", PrismTower},
            }}};
}
