/*
 * Builds the pictures for a scene in a hall: a coat with a pocket, a tree with its blossom and
 * apples, a seed and a hat. Each drawing function adds solids to the Model it is given, in
 * coordinates of its own, with x to the right, z up and smaller y nearer the viewer. DrawFilm at
 * the end pairs the functions with views and stores the results under names. Parts that go behind
 * and in front of something else, such as the two halves of the hat, become separate pictures.
 */
#include <cmath>

#include "tools/art/clips/Clip.h"
#include "tools/art/kit/Outlines.h"
#include "tools/art/places/Land.h"

namespace {

constexpr Paint mustard{0xE0A33C}, ochre{0xC98A2E}, lining{0x8C4A3A}, horn{0x5E3B2C}, brass = Metal(0xE6B84C);
constexpr Paint bark{0x7E5638}, leaf{0x5FA04C}, light{0x8CC05A}, blossom{0xFFE3EC}, pink{0xF4A9BE}, red{0xDE4436},
    cream{0xF3E7CF}, felt{0x3F5C7E}, band{0xE9743C}, wood{0x9B6A44};

// Outlines on this plane are (x, z) pairs at y = 0; a plate's thickness grows from here towards
// the viewer.
const Wall front{{-1, 0, 0}, {1, 0, 0}, 1};  // faces the viewer

// --- the hanging coat: (0, 0, 0) is the centre of the pocket's opening

// Half the width and the depth of the folds, by height.
float HalfWidth(float z) { return 19 - 0.17f * (z + 22) - 5 * Smoothstep(24, 38, z); }

void Coat(Model& m) {
    // Cloth: a surface with soft folds that run down from the shoulders.
    const auto fold = [](float x, float z) {
        // The edges are given in reverse, so the value grows as z falls: 0 at z = 34, 1 at z =
        // -20. The folds are therefore flat at the shoulders and deepest at the hem.
        const float down = Smoothstep(34, -20, z);
        // The cosine makes the body bulge: 2.2 towards the viewer at x = 0, nothing at the side
        // edge. The min stops the ratio at 1, since the cosine would turn negative beyond a
        // quarter turn.
        return 1.1f * down * std::sin(x * 0.62f + 0.4f * std::sin(z / 9)) + 0.5f * Noise(x / 5, z / 14) -
               2.2f * std::cos(std::min(std::fabs(x) / HalfWidth(z), 1.0f) * tau / 4);
    };
    constexpr int columns = 44;
    constexpr float step = 2;
    // The last strip starts at z = 36, so the cloth ends at 38, where HalfWidth has finished
    // narrowing the shoulders.
    for (float z = -30; z < 37; z += step) {
        for (int i = 0; i < columns; i++) {
            const auto at = [&](int column, float height) {
                // Columns 0 to 44 run from minus to plus the half width at this very height.
                // Neighbouring cells compute the same shared corners, so the cloth tapers without
                // gaps.
                const float x = (2 * float(column) / columns - 1) * HalfWidth(height);
                return Vec3{x, fold(x, height) + 4, height};
            };
            const Vec3 a = at(i, z), b = at(i + 1, z), c = at(i + 1, z + step), d = at(i, z + step);
            m.Loft({a, b, b + Vec3{0, 1.5f, 0}, a + Vec3{0, 1.5f, 0}},
                   {d, c, c + Vec3{0, 1.5f, 0}, d + Vec3{0, 1.5f, 0}}, mustard, false, false);
        }
    }
    // The ball rounds off the shoulder end. The cuff must stay wider than the sleeve inside it:
    // where it begins, the sleeve has tapered to about 3.6 and the cuff measures 4.1.
    for (const float side : {-1.0f, 1.0f})  // sleeves
    {
        m.Beam({side * 8.5f, 5.5f, 31}, {side * 20.5f, 5.5f, -12}, 4.6f, ochre, 30, 3.5f);
        m.Ball({side * 8.5f, 5.5f, 31}, 4.6f, ochre);
        m.Beam({side * 19.5f, 5.4f, -8.4f}, {side * 20.5f, 5.4f, -12}, 4.1f, mustard, 30, 3.8f);
    }
    // No button sits between 9 and -17, because the pocket takes up the heights from 0 to -14.5.
    for (const float z : {19.0f, 9.0f, -17.0f}) {  // buttons
        // This frame turns the local z axis towards the viewer, so cylinder heights count outwards
        // from the cloth. The brass disc starts at 0.7, inside the 0.8 thick horn, and shows 0.1
        // above it.
        m.Within({{-9.5f, 0.2f, z}, {1, 0, 0}, {0, 0, 1}, {0, -1, 0}}, [&] {
            m.Cylinder({0, 0, 0}, 1.35f, 0.8f, horn, {.sides = 26});
            m.Cylinder({0, 0, 0.7f}, 0.85f, 0.2f, brass, {.sides = 20});
        });
    }
    // It stops at z = 24, where the half width is down to 11.18; any higher, the strip at x =
    // -11.2 would stick out past the cloth.
    m.Box({-11.2f, 0, -30, 0.5f, 1.6f, 54}, ochre, 0.1f);  // the edge where it closes
    for (const float side : {-1.0f, 1.0f})                 // collar and loop
        m.Plate(front, {{0, 31}, {side * 4.8f, 38.5f}, {side * 8.4f, 33}, {side * 4.5f, 26.5f}}, 1.5f, 0.4f, ochre,
                ochre);
    m.Beam({-1.6f, 1, 37}, {0, 0, 41}, 0.4f, lining, 10);
    m.Beam({1.6f, 1, 37}, {0, 0, 41}, 0.4f, lining, 10);
}

// Sewn on; covers the lower part of anything in the pocket.
void Pocket(Model& m) {
    m.Plate(front, {{-8.5f, 0}, {8.5f, 0}, {8.2f, -12}, {5.5f, -14.5f}, {-5.5f, -14.5f}, {-8.2f, -12}}, 1.2f, 0.5f,
            mustard, ochre);
    // The hem is thicker than the pocket, 1.9 against 1.2. The stitches follow from that: they lie
    // at y = -2.0 on the hem and at -1.3 on the pocket, and would vanish inside if either plate
    // grew thicker.
    m.Plate(front, {{-9, 0.6f}, {9, 0.6f}, {8.8f, -2.6f}, {-8.8f, -2.6f}}, 1.9f, 0.35f, ochre, ochre);
    for (float x = -7.4f; x < 7.6f; x += 1.25f) m.Beam({x, -2.0f, -2}, {x + 0.65f, -2.0f, -2}, 0.11f, cream);
    for (float z = -4; z > -12; z -= 1.25f) {
        for (const float side : {-7.5f, 7.5f}) m.Beam({side, -1.3f, z}, {side, -1.3f, z - 0.65f}, 0.11f, cream);
    }
}

// Dark behind the seam.
void Mouth(Model& m) {
    // Slightly wider than the pocket's 8.5 but narrower than its hem of 9, so the hem hides the
    // ends.
    m.Plate(front, {{-8.6f, 0}, {8.6f, 0}, {7.5f, 2.2f}, {0, 3}, {-7.5f, 2.2f}}, 0.3f, 0.1f, lining, lining);
}

// --- the tree: trunk and crown are separate pictures, because they grow separately

void Trunk(Model& m) {
    // The foot reaches below z = 0, which leaves a piece for the pocket to cover. Each length of
    // trunk starts with the radius at which the one below ends, so no step shows.
    m.Beam({0, 0, -3}, {0.4f, 0, 8}, 1.25f, bark, 16, 0.95f);
    m.Beam({0.4f, 0, 8}, {-0.2f, 0, 14}, 0.95f, bark, 16, 0.7f);
    m.Beam({0.3f, 0, 8}, {6.5f, -0.5f, 15}, 0.7f, bark, 12, 0.32f);
    m.Beam({0.2f, 0, 9}, {-6.5f, -0.5f, 15.5f}, 0.7f, bark, 12, 0.32f);
    m.Beam({-0.2f, 0, 14}, {0.6f, 0, 21}, 0.7f, bark, 12, 0.25f);
}

// Round clumps of leaves; (0, 0, 0) is the point where the branches meet.
void Crown(Model& m, Paint dark, Paint bright) {
    // The fixed seed gives the same crown for any pair of paints. Each clump draws a size and then
    // a shade; another draw in the loop would change all the later clumps.
    Random chance(21);
    for (int i = 0; i < 46; i++) {
        // Turning by 2.4 radians, about the golden angle, while the distance grows with the square
        // root spreads the clumps evenly over the disc, without rows or a crowded middle.
        const float angle = 2.4f * float(i), out = std::sqrt(float(i) / 46), size = chance.Between(1.9f, 3.0f);
        const Vec3 at{10.5f * out * std::cos(angle), -2.5f + 2.5f * out, 6.5f + 7.6f * out * std::sin(angle)};
        m.Ball(at, size, Lerp(dark, bright, Smoothstep(-2, 14, at.z) * 0.7f + 0.3f * chance.Next()), 0.9f);
    }
}

void Blossom(Model& m) {
    // Petals 0, 2 and 4 are tinted and the others plain. As five is odd, the tinted petals 4 and 0
    // are neighbours.
    for (int i = 0; i < 5; i++) {
        const float angle = tau / 5 * float(i) + 0.3f;
        m.Ball({1.05f * std::cos(angle), 0, 1.05f * std::sin(angle)}, 0.85f,
               i % 2 ? blossom : Lerp(blossom, pink, 0.35f), 0.8f);
    }
    m.Ball({0, -0.75f, 0}, 0.42f, brass);
}

void Apple(Model& m) {
    // The profile lists radius and height. Its last point drops from 1.45 back to 1.1 and forms
    // the hollow, and the stalk starts at 1, just below its bottom.
    m.Lathe({0, 0, 0},
            {{0.3f, -1.5f}, {1.1f, -1.4f}, {1.75f, -0.5f}, {1.85f, 0.4f}, {1.4f, 1.25f}, {0.7f, 1.45f}, {0.1f, 1.1f}},
            red, {.sides = 28});
    m.Beam({0, 0, 1}, {0.3f, 0, 2.5f}, 0.14f, bark, 8);
    m.Within({{0.3f, -0.1f, 1.9f}, {1, 0, 0.35f}, {0, 1, 0}, {-0.35f, 0, 1}},
             [&] { m.Ball({0.95f, 0, 0}, 0.75f, light, 0.45f); });
}

void Seed(Model& m) {
    m.Lathe({0, 0, 0}, {{0.05f, -1.6f}, {0.75f, -0.6f}, {0.6f, 0.5f}, {0.04f, 1.7f}}, horn, {.sides = 18});
}

// Upside down on the floor, to collect the apples. Its front rim is a separate picture, drawn in front of them.
void HatRim(Model& m, bool isNear) {
    constexpr int sides = 44;
    const auto at = [](float radius, float turn, float z) {
        return Vec3{radius * std::cos(turn), radius * std::sin(turn), z};
    };
    for (int i = 0; i < sides; i++) {
        const float from = tau * float(i) / sides, to = tau * float(i + 1) / sides, middle = (from + to) / 2;
        // The middle of a side decides which half it belongs to, so each side lands in exactly one
        // picture: 0 to 21 at the back, 22 to 43 in front.
        if ((std::sin(middle) < 0) != isNear) continue;
        const auto ring = [&](float radius, float z) {
            return std::vector<Vec3>{at(radius, from, z), at(radius, to, z), at(radius - 0.5f, to, z),
                                     at(radius - 0.5f, from, z)};
        };
        m.Loft(ring(6.2f, -7), ring(7.2f, 0), felt, false, false);
        m.Loft(ring(7.0f, -2.4f), ring(7.45f, -0.4f), band, false, false);
        m.Loft(ring(7.2f, 0), {at(11.5f, from, 0.8f), at(11.5f, to, 0.8f), at(11.3f, to, 1.2f), at(11.3f, from, 1.2f)},
               felt, true, true);
    }
    if (!isNear) m.Cylinder({0, 0, -7}, 6.1f, 0.4f, {0x2B4058}, {.sides = 40});
}

// --- the hall

void Wallpaper(Model& m) {
    m.Box({-37, 0, -40, 74, 1, 110}, {0x5E8C84}, 0);
    for (float x = -36; x < 37; x += 6) {
        m.Box({x, -0.05f, -40, 2.8f, 0.3f, 110}, {0x6A9A90}, 0);
        for (float z = -36; z < 70; z += 9) {
            // Odd columns move up by 4.5, half the spacing of 9. The 4.4 centres the dots between
            // stripes, which cover 0 to 2.8 of each 6.
            const float up = z + (int((x + 36) / 6) % 2 ? 4.5f : 0);
            m.Plate({{-1, -0.35f, 0}, {1, -0.35f, 0}, 1}, Circle(0.55f, 14, {x + 4.4f, up}), 0.1f, 0.05f, {0x8DB8AA},
                    {0x8DB8AA});
        }
    }
}

void Floor(Model& m) {
    m.Box({-37, 1, -2, 74, 1.5f, 7.5f}, cream, 0.2f);
    for (int i = 0; i < 8; i++)
        m.Box({-37, -5 * float(i + 1), -2, 74, 4.9f, 2}, Lerp(wood, Paint{0xB5825A}, 0.35f * float(i % 3)), 0.08f);
}

void Peg(Model& m) {
    m.Box({-30, 0, -2, 60, 1.5f, 5}, wood, 0.3f);
    for (const float x : {-20.0f, 0.0f, 20.0f}) {
        m.Beam({x, 0, 0.5f}, {x, -4, 1.6f}, 0.7f, brass, 14);
        m.Ball({x, -4.3f, 1.8f}, 1.2f, brass);
    }
}

}  // namespace

void DrawFilm(FilmArt& art) {
    art.AddBackground("wall", art.RenderBackground({.size = {720, 540}}, Wallpaper).day);
    art.AddBackground("floor", art.RenderBackground({.size = {720, 240}, .origin = {0, 60}, .tilt = 30}, Floor).day);
    art.AddBackground("coat", art.RenderBackground({.size = {500, 770}, .origin = {0, -30}}, Coat).day);
    art.AddObject("pocket", art.RenderObject({.size = {200, 170}, .origin = {0, 70}}, Pocket).day);
    art.AddObject("mouth", art.RenderObject({.size = {190, 40}, .origin = {0, -14}}, Mouth).day);
    art.AddBackground("peg", art.RenderBackground({.size = {640, 80}, .tilt = 14}, Peg).day);

    art.AddObject("trunk", {.size = {180, 270}, .origin = {0, -100}}, Trunk);
    art.AddObject("crown", {.size = {290, 250}, .origin = {0, -65}}, [](Model& m) { Crown(m, leaf, light); });
    art.AddObject("blossom", art.RenderObject({.size = {44, 44}}, Blossom).day);
    art.AddObject("apple", art.RenderObject({.size = {44, 50}, .origin = {0, -4}}, Apple).day);
    art.AddObject("seed", {.size = {20, 40}}, Seed);
    // Both halves must use this one view; otherwise they would not join when laid on the same
    // spot.
    const FilmView hat{.size = {250, 190}, .origin = {0, 20}, .tilt = 32};
    art.AddObject("hat_back", hat, [](Model& m) { HatRim(m, false); });
    art.AddObject("hat_front", hat, [](Model& m) { HatRim(m, true); });
}
