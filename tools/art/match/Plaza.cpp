/*
 * Builds 3D models, renders them with fixed views and stores the results in the atlas; the lantern
 * lights, ray and bar pictures are painted directly instead. The square and its lights are
 * separate layers that must line up: both take lantern positions from ForEachLantern, and Project
 * repeats the camera's arithmetic for the view they share. AddPlaza starts all of it, and the
 * pictures pass nothing to each other.
 */
#include "tools/art/icons/IconKit.h"
#include "tools/art/interface/Canvas.h"
#include "tools/art/match/Things.h"

// The place where players of a match meet: a round square with a fountain, trees and strings of lanterns. It is the
// background of all screens between the title and the match.

namespace {

// This point lands on the middle of the view: Project subtracts 10, which is 5 + 5.
constexpr Vec3 centre{5, 5, 0};
// In the picture a circle reaches radius * 1.414 * 16 pixels to each side, here 611 of the 660
// available, and half as far up and down.
constexpr float SQUARE_RADIUS = 27;  // of the square, which is 610 screen units wide
constexpr float TREE_DISTANCE = 24.2f;
constexpr Paint pale{0xD8C9B4}, worn{0xC3B096}, kerb{0xAA957C}, path{0xE6D8C2}, water{0x58B7DA};

// All pictures of the square have this size, so that they can be stacked.
constexpr View square{
    .width = 1320, .height = 860, .middle = {660, 500}, .scale = 16, .samples = 3, .hasGround = false};

// Angles are clockwise in the picture, starting at the front.
Vec3 OnSquare(float radius, float degrees, float z = 0) {
    // 0 degrees becomes 225 in model terms, towards low x and low y, which is the front. 90
    // degrees becomes 135, the left side of the picture.
    const float angle = (0.625f - degrees / 360) * tau;
    return centre + Vec3{radius * std::cos(angle), radius * std::sin(angle), z};
}

// z is the height of the upper face; the body reaches 0.5 below it.
void Disc(Model& m, float radius, float z, Paint paint) {
    m.Cylinder(centre + Vec3{0, 0, z - 0.5f}, radius, 0.5f, paint, {.sides = 96});
}

// Discs are stacked from large to small, each slightly higher than the last, so that the uncovered
// rim of the lower one shows as a ring. The small height steps keep two faces from lying in the
// same plane.
void Paving(Model& m) {
    Disc(m, SQUARE_RADIUS, 0, kerb);
    Disc(m, SQUARE_RADIUS - 0.9f, 0.06f, pale);
    Disc(m, 18.5f, 0.1f, worn);
    Disc(m, 17.7f, 0.14f, pale);
    Disc(m, 9.4f, 0.18f, worn);
    Disc(m, 8.6f, 0.22f, path);
    for (int i = 0; i < 4; ++i) {
        m.Within(Turned(45 + 90.0f * static_cast<float>(i), centre), [&] {
            // Tops are at 0.25 and 0.3, just above the highest disc at 0.22. The strips run from
            // radius 8, under the edge of the middle disc, to 26, just inside the kerb. The second
            // is 0.4 narrower on both sides and leaves a worn border.
            m.Box({centre.x + 8, centre.y - 2.1f, -0.3f, SQUARE_RADIUS - 9, 4.2f, 0.55f}, worn, 0.02f);
            m.Box({centre.x + 8, centre.y - 1.7f, -0.3f, SQUARE_RADIUS - 9, 3.4f, 0.6f}, path, 0.02f);
        });
    }
}

void Fountain(Model& m) {
    constexpr Paint stone{0xD9D2C8}, light{0xF3EDE2};
    // The profile climbs the outside, crosses the rim at 1.9 and goes down inside to 1.1. The
    // water surface at 1.45 hides where it ends.
    m.Lathe(centre, {{5.4f, 0}, {5.6f, 0.5f}, {5.2f, 1.3f}, {5.6f, 1.5f}, {5.6f, 1.9f}, {4.9f, 1.9f}, {4.9f, 1.1f}},
            stone, {.sides = 48, .open = true});
    m.Cylinder(centre, 4.9f, 1.45f, water, {.sides = 48});
    m.Lathe(centre, {{1.5f, 1.4f}, {0.8f, 2.2f}, {0.6f, 3.6f}, {0.9f, 4.1f}}, light, {.sides = 24});
    m.Lathe(centre, {{0.6f, 3.9f}, {2.6f, 4.7f}, {2.9f, 5.2f}, {2.5f, 5.2f}}, stone, {.sides = 36, .open = true});
    // The water reaches 4.4 + 0.6 = 5.0, below the bowl's rim at 5.2.
    m.Cylinder(centre + Vec3{0, 0, 4.4f}, 2.45f, 0.6f, water, {.sides = 36});
    m.Lathe(centre, {{0.5f, 4.8f}, {0.35f, 6.2f}, {0.7f, 6.6f}, {0.02f, 7.2f}}, light, {.sides = 20});
}

// Halfway between the four paths. The strings of lanterns use these angles too, so moving a tree
// moves the ends of its strings.
constexpr float TREE_ANGLES[] = {45, 135, 225, 315};
constexpr float STRING_HEIGHT = 9.2f;  // height of the strings at the trees

void Greens(Model& m) {
    constexpr Paint leaves[] = {{0x6E9E52}, {0x7FAE56}, {0x5F9150}, {0x86B25C}};
    for (int i = 0; i < 4; ++i) {
        const float at = TREE_ANGLES[i];
        const Vec3 foot = OnSquare(TREE_DISTANCE, at);
        m.Cylinder(foot, 2.1f, 0.7f, {0xC98F66}, {.sides = 24});
        // Earth in the pot: narrower by 0.3, so a rim stays visible, and 0.15 taller, so it isn't
        // hidden inside.
        m.Cylinder(foot, 1.8f, 0.85f, {0x7A5B41}, {.sides = 24});
        m.Tree(foot, 5.2f, leaves[i]);
        for (const float side : {-14.0f, 14.0f}) {
            const Vec3 bed = OnSquare(TREE_DISTANCE + 0.4f, at + side);
            // Takes the next tree's green, so that the bush stands out from the tree beside it.
            m.Ball(bed + Vec3{0, 0, 0.5f}, 1.3f, leaves[(i + 1) % 4], 0.75f);
            for (int flower = 0; flower < 5; ++flower) {
                const float angle = static_cast<float>(flower) * tau / 5;
                m.Ball(bed + Vec3{0.8f * std::cos(angle), 0.8f * std::sin(angle), 1.15f}, 0.26f,
                       {flower % 2 == 0 ? 0xFF8F7AU : 0xFFE08AU});
            }
        }
    }
    // 24 degrees to either side of the four paths, for example 66 and 114 around the path at 90.
    for (const float at : {24.0f, 66.0f, 114.0f, 156.0f, 204.0f, 246.0f, 294.0f, 336.0f}) {
        const bool alongX = (at > 0 && at < 90) || (at > 180 && at < 270);
        // Scaled about the bench's own place; scaling about another point would also shift it.
        m.Within(Resized(1.9f, OnSquare(14.5f, at)), [&] { m.Bench(OnSquare(14.5f, at), alongX ? Axis::X : Axis::Y); });
    }
}

// --- strings of lanterns from tree to tree; each half can be lit separately

constexpr int LANTERNS_PER_STRING = 12, HALVES = 8;

// Calls draw with the index, both ends of a piece of string and the place of the lantern below it.
// The model and the lights both go through here, which keeps the light on its lantern. The last
// string returns to the first tree.
template <class Draw>
void ForEachLantern(int string, Draw draw) {
    const Vec3 from = OnSquare(TREE_DISTANCE, TREE_ANGLES[string], STRING_HEIGHT),
               to = OnSquare(TREE_DISTANCE, TREE_ANGLES[(string + 1) % 4], STRING_HEIGHT);
    // A parabola stands in for the hanging string: the sag is 0 at both trees and 2.6 halfway,
    // where the height is 9.2 - 2.6 = 6.6.
    const auto at = [&](float t) { return from + (to - from) * t - Vec3{0, 0, 4 * 2.6f * t * (1 - t)}; };
    for (int i = 0; i < LANTERNS_PER_STRING; ++i) {
        const float begin = static_cast<float>(i) / LANTERNS_PER_STRING,
                    end = static_cast<float>(i + 1) / LANTERNS_PER_STRING;
        // A piece ends at the same t at which the next begins, so the string has no gaps.
        draw(i, at(begin), at(end), at((begin + end) / 2) - Vec3{0, 0, 0.55f});
    }
}

// Colours when lit, chosen by i % 3. LanternStrings picks its duller unlit colours by the same
// rule, so the two lists must keep the same order.
constexpr unsigned lanterns[] = {0xFFD27A, 0xFFB35C, 0xFFE7A8};

void LanternStrings(Model& m) {
    for (int string = 0; string < 4; ++string) {
        ForEachLantern(string, [&](int i, Vec3 begin, Vec3 end, Vec3 lantern) {
            m.Beam(begin, end, 0.07f, {0x5B4A4A}, 5);
            m.Ball(lantern, 0.52f, {i % 3 == 0 ? 0xD8B48AU : i % 3 == 1 ? 0xCF9A72U : 0xE2CDA6U}, 1.15f);
        });
    }
}

// Projects a point of the square to the picture.
Vec2 Project(Vec3 at) {
    // Has to agree with how Render projects heights, or the lights drift off their lanterns. At
    // height 9.2 a point is 9.2 * 1.2247 * 16 = 180 pixels higher than on the ground.
    constexpr float VERTICAL_SCALE = 1.2247f;  // scale of a vertical unit, relative to a horizontal one
    return {square.middle.x + (at.x - at.y) * square.scale,
            square.middle.y - ((at.x + at.y - 10) / 2 + at.z * VERTICAL_SCALE) * square.scale};
}

// Two consecutive numbers share a string: half 5 is string 2, lanterns 6 to 11. The result is as
// large as the whole square and transparent elsewhere, so it can be laid on top without an offset.
Picture LanternLight(int half) {
    constexpr float CORE_RADIUS = 13, GLOW_RADIUS = 46;
    Picture lights(square.width, square.height);
    ForEachLantern(half / 2, [&](int i, Vec3, Vec3, Vec3 lantern) {
        // i / 6 is 0 for the first six lanterns and 1 for the rest, which needs an even number per
        // string.
        if (i / (LANTERNS_PER_STRING / 2) != half % 2) return;
        const Vec2 middle = Project(lantern);
        Picture one(static_cast<int>(2 * GLOW_RADIUS), static_cast<int>(2 * GLOW_RADIUS));
        for (int y = 0; y < one.Height(); ++y) {
            for (int x = 0; x < one.Width(); ++x) {
                const float far =
                    std::hypot(static_cast<float>(x) + 0.5f - GLOW_RADIUS, static_cast<float>(y) + 0.5f - GLOW_RADIUS);
                // The glow falls from 1 in the middle to 0 at 46 pixels. The core is 1 up to 12
                // pixels and 0 from 13 on, which leaves a soft edge one pixel wide.
                const float glow = std::max(0.0f, 1 - far / GLOW_RADIUS),
                            core = std::clamp(CORE_RADIUS - far, 0.0f, 1.0f);
                // Nearly white in the middle, the paper's colour at the edge. Beyond the core
                // these weights leave the range 0 to 1, but there core is 0 and removes the term.
                const Pixel paper =
                    Colour(lanterns[i % 3]) * (far / CORE_RADIUS) + Colour(0xFFFBEA) * (1 - far / CORE_RADIUS);
                // The glow gives way to the paper where core is 1. Squaring makes it fade quickly:
                // 23 pixels out it is 0.75 * 0.25 = 0.19.
                one.At(x, y) = Colour(0xFFC46A) * (0.75f * glow * glow * (1 - core)) + paper * core;
            }
        }
        lights.Draw(one, static_cast<int>(middle.x - GLOW_RADIUS), static_cast<int>(middle.y - GLOW_RADIUS));
    });
    return lights;
}

Picture Square() {
    Model m;
    Paving(m);
    Fountain(m);
    Greens(m);
    LanternStrings(m);
    Picture taken = Render(m, square).day;
    // Done before the shadow is added, so the shadow keeps its own colour.
    taken.Tint({1, 0.93f, 0.88f, 1});  // evening light
    // A contact shadow on the grass.
    Picture whole(taken.Width(), taken.Height());
    for (int y = 0; y < whole.Height(); ++y) {
        for (int x = 0; x < whole.Width(); ++x) {
            // An ellipse 640 x 330 around a point 8 pixels below the middle. The square reaches
            // 611 to the side, so about 29 pixels of shadow stick out there.
            const float across = (static_cast<float>(x) - square.middle.x) / 640;
            const float down = (static_cast<float>(y) - square.middle.y - 8) / 330;
            const float far = std::sqrt(across * across + down * down);
            // Full strength of 0.42 up to 0.94 of the ellipse, then a linear fade to 0 at its
            // edge; 0.97 gives 0.21.
            whole.At(x, y) = Colour(0x3A2440) * (0.42f * std::clamp((1 - far) / 0.06f, 0.0f, 1.0f));
        }
    }
    // The square goes over the shadow, which then shows only where the render is transparent.
    whole.Draw(taken, 0, 0);
    return whole;
}

// --- a player's plot: ground, and a white edge to be tinted

constexpr View plot{.width = 400, .height = 230, .middle = {200, 110}, .scale = 16, .samples = 4, .hasGround = false};
constexpr float PLOT_SIDE = 11.6f;

void PlotGround(Model& m) {
    m.Box(Centred(PLOT_SIDE, PLOT_SIDE, 0.5f), {0xE9DCC4}, 0.1f);
    // Higher than the slab and 2.6 smaller, which leaves a border of 1.3 on every side for the
    // strips of PlotEdge.
    m.Box(Centred(PLOT_SIDE - 2.6f, PLOT_SIDE - 2.6f, 0.62f), {0x9CC06A}, 0.06f);
}
void PlotEdge(Model& m) {
    for (const float side : {-1.0f, 1.0f}) {
        // Centre line of a strip 1.3 wide: 5.8 - 0.65 = 5.15, so it covers 4.5 to 5.8, flush with
        // the slab's outer side. AddPlaza renders ground and edge with the same view, so the two
        // pictures fit when stacked.
        constexpr float EDGE_DISTANCE = PLOT_SIDE / 2 - 0.65f;
        m.Box(Centred(PLOT_SIDE, 1.3f, 0.9f, centre + Vec3{0, side * EDGE_DISTANCE, 0}), white, 0.12f);
        m.Box(Centred(1.3f, PLOT_SIDE, 0.9f, centre + Vec3{side * EDGE_DISTANCE, 0, 0}), white, 0.12f);
    }
}

// --- moving objects

// Wings up or down; it flies to the right.
template <int WING>
void Pigeon(Model& m) {
    // WING is 1 or -1. It is a template parameter because RenderObject takes a plain function
    // whose only argument is the model.
    constexpr Paint grey{0xB9C2D0}, dark{0x8793A8};
    m.Within(FacingCamera(0, 0), [&] {
        m.Within({{}, {1, 0, 0}, {0, 1, 0}, {0, 0, 0.7f}}, [&] { m.Ball({0, 0, 0}, 2.1f, grey); });
        m.Ball({2.1f, 0, 0.9f}, 1.0f, {0x7E9AA8});
        m.Cone({2.9f, 0, 0.7f}, 0.3f, 0.5f, {0xE8A04A});
        m.Loft({{-1.8f, -0.2f, 0.3f}, {-1.8f, 0.2f, 0.3f}, {-1.8f, 0.2f, -0.3f}, {-1.8f, -0.2f, -0.3f}},
               {{-4.2f, -0.1f, 0.7f}, {-4.2f, 0.1f, 0.7f}, {-4.2f, 0.1f, -0.2f}, {-4.2f, -0.1f, -0.2f}}, dark);
        // The wing starts at about the same height in both pictures; only its outer end goes to
        // 3.4 or -3.4.
        const float tip = WING * 3.4f;
        m.Loft({{1.0f, -1.4f, 0.2f}, {-1.3f, -1.4f, 0.2f}, {-1.3f, -1.2f, 0.5f}, {1.0f, -1.2f, 0.5f}},
               {{-0.6f, -2.4f, tip}, {-1.8f, -2.4f, tip}, {-1.8f, -2.2f, tip + 0.2f}, {-0.6f, -2.2f, tip + 0.2f}},
               white);
    });
}

void Duck(Model& m) {
    m.Within(FacingCamera(18, 8), [&] {
        m.Within({{}, {1.25f, 0, 0}, {0, 1, 0}, {0, 0, 0.85f}}, [&] { m.Ball({0, 0, 0}, 2.3f, {0xFFD23F}); });
        m.Cone({-2.3f, 0, 0.5f}, 0.9f, 1.6f, {0xFFD23F});
        m.Ball({1.9f, 0, 2.6f}, 1.45f, {0xFFD84F});
        // Flattening the beak also scales its position: x 2.4 becomes 3.36 and z 4.9 becomes 2.45,
        // at the front of the head.
        m.Within({{}, {1.4f, 0, 0}, {0, 1, 0}, {0, 0, 0.5f}}, [&] { m.Ball({2.4f, 0, 4.9f}, 0.55f, {0xF2663B}); });
        for (const float side : {-1.0f, 1.0f}) m.Ball({2.6f, side * 0.9f, 3.1f}, 0.22f, {0x2B3A5C});
    });
}

void RainCloud(Model& m) {
    constexpr Paint light{0xC8D2E4}, dark{0x9FADC6};
    m.Within(FacingCamera(0, 0), [&] {
        m.Ball({-3.0f, 0, -0.4f}, 1.8f, dark);
        m.Ball({3.0f, 0, -0.5f}, 1.7f, dark);
        m.Ball({-1.1f, -0.5f, 0.7f}, 2.4f, light);
        m.Ball({1.5f, -0.4f, 0.3f}, 2.1f, light);
        // Closes the gaps between the balls and gives the cloud a flatter underside.
        m.Box({-3.2f, -1.2f, -2.1f, 6.4f, 2.4f, 1.6f}, dark, 0.6f);
    });
}

void Puddle(Model& m) {
    m.Within(Moved({0, 0, 0}), [&] {
        m.Cylinder({5, 5, 0}, 3.4f, 0.08f, {0x7FB7D6}, {.sides = 40});
        m.Cylinder({6.6f, 3.4f, 0}, 1.9f, 0.08f, {0x7FB7D6}, {.sides = 32});
        // Starts 0.04 higher than the other discs, so its top at 0.12 shows above theirs at 0.08.
        m.Cylinder({4.2f, 5.9f, 0.04f}, 1.4f, 0.08f, {0xB7DDF0}, {.sides = 32});
    });
}

// --- pictures for the screens around a match

template <unsigned PAPER, bool LIT>
void PaperLantern(Model& m) {
    // Only the paper changes when lit. The shape is the same in both states, so one picture can
    // replace the other in place.
    const auto shine = [](unsigned colour) { return LIT ? Lamp(colour) : Paint{colour}; };
    m.Within(FacingCamera(0, 0), [&] {
        m.Beam({0, 0, 3.2f}, {0, 0, 5.0f}, 0.12f, {0x5B4A4A}, 8);
        m.Cylinder({0, 0, 2.7f}, 1.3f, 0.6f, {0x8A4B34}, {.sides = 24});
        // Reaches from -2.6 to 2.7, where the upper cap starts; the lower cap overlaps it by 0.1.
        m.Lathe({0, 0, -2.6f}, {{1.3f, 0}, {2.4f, 0.8f}, {2.9f, 2.6f}, {2.4f, 4.5f}, {1.3f, 5.3f}}, shine(PAPER),
                {.sides = 32});
        m.Cylinder({0, 0, -3.1f}, 1.3f, 0.6f, {0x8A4B34}, {.sides = 24});
        m.Beam({0, 0, -3.1f}, {0, 0, -4.6f}, 0.16f, {0xF0523F}, 8);
    });
}

void Crown(Model& m) {
    Model::Outline crown{{-4, -2.6f}, {4, -2.6f}, {4.6f, 2.6f}, {2.1f, 0.2f}, {0, 3.8f}, {-2.1f, 0.2f}, {-4.6f, 2.6f}};
    Facing(m, [&] {
        Shape(m, crown, Metal(0xFFCB3D), Metal(0xE39A1C), 1.6f, 0.3f);
        // Balls sit 0.3 above the three tall points of the outline, at 3.8 and 2.6. Changing those
        // points means changing these heights.
        for (const float x : {-4.6f, 0.0f, 4.6f}) m.Ball({x, -0.2f, x == 0 ? 4.1f : 2.9f}, 0.6f, {0xF0523F});
        for (const float x : {-2.2f, 0.0f, 2.2f}) m.Ball({x, -1.0f, -1.4f}, 0.5f, {x == 0 ? 0x3D8BFFU : 0x35B56AU});
    });
}

// A wreath around the space for a number.
void Badge(Model& m) {
    m.Within(FacingCamera(0, 0), [&] {
        // Three layers, each smaller and further towards the viewer (lower y) than the one before;
        // otherwise the star would cover the discs. The blue disc leaves a gold ring of 0.45.
        Shape(m, StarShape(16, 4.9f, 4.45f), Metal(0xFFC93C), Metal(0xE39A1C), 1.2f, 0.2f);
        m.Within(Moved({0, -0.9f, 0}),
                 [&] { Shape(m, Circle(3.75f, 64), Metal(0xFFE08A), Metal(0xE39A1C), 0.5f, 0.18f); });
        m.Within(Moved({0, -1.2f, 0}), [&] { Shape(m, Circle(3.3f, 64), {0x3A56A8}, {0x2B3A7C}, 0.4f, 0.1f); });
    });
}

// Planks on two ropes.
void WoodenSign(Model& m) {
    m.Within(FacingCamera(0, 0), [&] {
        for (const float x : {-11.0f, 11.0f}) m.Beam({x, 0.4f, 3}, {x * 0.92f, 0.4f, 9}, 0.28f, {0xB99A6A}, 10);
        constexpr unsigned planks[] = {0xB97E4C, 0xC58A55, 0xB57946};
        for (int i = 0; i < 3; ++i) {
            // Plank centres are at 2.9, -0.05 and -3.0. The step of 2.95 against a height of 2.9
            // leaves a narrow gap. The nails below use the first and last of these heights.
            const float up = 2.9f - 2.95f * static_cast<float>(i);
            Shape(m, RoundedRectangle(30.0f - (i == 1 ? 0 : 0.9f), 2.9f, 0.5f, {i == 2 ? 0.35f : 0.0f, up}),
                  {planks[i]}, {0x8A5A34}, 1.4f, 0.22f);
        }
        for (const float x : {-13.4f, 13.4f}) {
            for (const float z : {2.9f, -3.0f}) m.Ball({x, -1.0f, z}, 0.32f, {0x6B5A4A});
        }
    });
}

void SeatFlag(Model& m) {
    m.Within(FacingCamera(0, 0), [&] {
        m.Beam({-2.4f, 0, -5}, {-2.4f, 0, 4.8f}, 0.26f, white, 12);
        m.Ball({-2.4f, 0, 5}, 0.45f, white);
        // Cross-section of the cloth at u, from 0 at the pole to 1 at the free end: four corners,
        // in the same order each time because Loft joins them pairwise. The wave moves the cloth
        // up and down by at most 0.25.
        const auto edge = [](float u) {
            const float wave = 0.5f * std::sin(u * 5.5f);
            const Vec3 top{-2.2f + u * 6.4f, 0, 4.4f - 0.5f * u + wave * 0.5f};
            return std::vector<Vec3>{top, top - Vec3{0, 0, 3.9f}, top + Vec3{0, -0.3f, -3.9f}, top + Vec3{0, -0.3f, 0}};
        };
        // Neighbouring pieces share a cross-section, so the cloth has no cracks.
        for (int i = 0; i < 10; ++i)
            m.Loft(edge(static_cast<float>(i) / 10), edge(static_cast<float>(i + 1) / 10), white);
    });
}

// unit is pixels per model unit. The picture is centred on the origin for models that face the
// camera, so larger models need a larger width and height or a smaller unit.
Picture RenderObject(void (*build)(Model&), int width, int height, float unit, int samples = 5) {
    return RenderPicture(build, {.width = width,
                                 .height = height,
                                 .middle = {static_cast<float>(width) / 2, static_cast<float>(height) / 2},
                                 .scale = unit,
                                 .samples = samples,
                                 .hasGround = false});
}

// One of the rays that rotate behind a cup: wide and faint at its end.
Picture Ray() {
    constexpr int WIDTH = 200, HEIGHT = 640;
    Picture ray(WIDTH, HEIGHT);
    for (int y = 0; y < HEIGHT; ++y) {
        const float up = 1 - static_cast<float>(y) / HEIGHT;
        for (int x = 0; x < WIDTH; ++x) {
            // 0 on the centre line and 1 at the ray's edge. The ray is 200 pixels wide at the top
            // and 100 halfway down; the lower limit of 0.02 keeps it 4 pixels wide at the bottom
            // and avoids dividing by almost zero.
            const float across = std::fabs((static_cast<float>(x) + 0.5f) / WIDTH - 0.5f) * 2 / std::max(0.02f, up);
            // The inner two thirds are solid, the outer third fades. Strength grows downwards with
            // the square: halfway it is 0.25 * 0.8 = 0.2, so the ray has to turn around its bottom
            // end.
            const float alpha = std::clamp((1 - across) * 3, 0.0f, 1.0f) * (1 - up) * (1 - up) * 0.8f;
            ray.At(x, y) = Colour(0xFFFFFF) * alpha;
        }
    }
    return ray;
}

// The part of a progress bar that can still be gained.
Picture Hatch() {
    Canvas canvas(252, 32);
    // Lines begin and end outside the canvas, so their ends don't show. The width is 14 steps of
    // 18, so copies side by side continue the pattern.
    for (double x = -32; x < 252; x += 18) canvas.Line({{x, 34}, {x + 36, -2}}).Stroke(6, 0xFFFFFF, 0.9);
    return canvas.ToPicture();
}

// The fill of that bar, in white.
Picture Gain() {
    Canvas canvas(512, 32);
    canvas.Round({0, 0, 512, 32}, 12).Fill(0xFFFFFF);
    return canvas.ToPicture();
}

}  // namespace

void AddPlaza(Atlas& atlas) {
    atlas.Add("plaza", Square());
    // Names count from 1, halves from 0: plaza_lights_6 is half 5.
    for (int half = 0; half < HALVES; ++half) atlas.Add("plaza_lights_" + std::to_string(half + 1), LanternLight(half));
    atlas.Add("plot", RenderPicture(PlotGround, plot));
    atlas.Add("plot_edge", RenderPicture(PlotEdge, plot));
    // Both wing positions need the same size and unit, or the bird would jump when they alternate.
    atlas.Add("pigeon_up", RenderObject(Pigeon<1>, 100, 100, 6.5f));
    atlas.Add("pigeon_down", RenderObject(Pigeon<-1>, 100, 100, 6.5f));
    atlas.Add("duck", RenderObject(Duck, 112, 112, 7.5f));
    atlas.Add("rain_cloud", RenderObject(RainCloud, 280, 180, 18));
    atlas.Add("puddle", RenderObject(Puddle, 300, 160, 16));
    atlas.Add("lantern", RenderObject(PaperLantern<0xE9D3AE, false>, 112, 160, 10));
    atlas.Add("lantern_lit", RenderObject(PaperLantern<0xFFCB6B, true>, 112, 160, 10));
    atlas.Add("crown", RenderObject(Crown, 160, 140, 10.5f));
    atlas.Add("badge", RenderObject(Badge, 480, 480, 33));
    atlas.Add("room_sign", RenderObject(WoodenSign, 840, 420, 16.5f));
    atlas.Add("seat_flag", RenderObject(SeatFlag, 160, 200, 12));
    atlas.Add("ray", Ray());
    atlas.Add("hatch", Hatch());
    atlas.Add("gain", Gain());
    // The model of the small cup icon, at 34 instead of 8 pixels per unit.
    atlas.Add("cup_large", RenderObject(Cup, 480, 560, 34));
}
