// An old watch in the grass, with plants and animals.

#include <algorithm>

#include "tools/art/clips/Clip.h"
#include "tools/art/kit/Outlines.h"
#include "tools/art/places/Land.h"

namespace {

constexpr Paint brass = Metal(0xD9A13F), paleBrass = Metal(0xF2C766), copper = Metal(0xC97B4E), steel{0x8E9BB4},
                ivory{0xFBF3DF}, ink{0x3B4260};
constexpr Paint leaf{0x5FA04F}, darkLeaf{0x3F7F4C}, paleLeaf{0x97C765}, red{0xE5533F}, rose{0xF08FA6}, white{0xFFFBF2},
    yellow{0xF9C940}, blue{0x6C8FE0}, violet{0x9C77D0}, orange{0xF49A3E};

// Outlines on this wall are x and height. Moving the frame towards negative y brings a plate
// closer to the viewer, so details are usually moved by the thickness of the plate that they lie
// on.
const Wall front{{-1, 0, 0}, {1, 0, 0}, 1};  // faces the viewer

// --- the watch; flat parts are rendered from directly above, and the film foreshortens them

void Gear(Model& m, float radius, int teeth, Paint paint, int spokes) {
    Model::Outline outline;
    for (int i = 0; i < teeth; i++) {
        // Each tooth takes four points, given as a share of its pitch and whether the point is at
        // the tip (1) or the root (0). The gap runs from 0.6 to 0.05 of the next tooth. A radius
        // of 7.4 gives tips at 8.5, which just fits the picture of 176 units, or 8.8 on each side.
        for (const auto& [share, out] : {Vec2{0.05f, 0}, {0.2f, 1}, {0.45f, 1}, {0.6f, 0}}) {
            const float angle = (float(i) + share) * tau / float(teeth);
            outline.push_back({(radius + out * 1.1f) * std::cos(angle), (radius + out * 1.1f) * std::sin(angle)});
        }
    }
    m.Plate(front, outline, 0.7f, 0.12f, paint, paint);
    m.Within(Moved({0, -0.7f, 0}), [&] {
        for (int i = 0; i < spokes; i++) {  // openings, in the colour of the dark background
            // The 0.18 radians taken off at both ends leave a spoke of 0.36 between two openings.
            // With 5 spokes an opening covers about 1.26 - 0.36 = 0.9 radians.
            const float from = float(i) * tau / float(spokes) + 0.18f, to = float(i + 1) * tau / float(spokes) - 0.18f;
            Model::Outline window;
            for (int k = 0; k <= 6; k++)
                window.push_back({radius * 0.78f * std::cos(from + (to - from) * k / 6),
                                  radius * 0.78f * std::sin(from + (to - from) * k / 6)});
            // The inner arc runs backwards, so that the 14 points form one closed loop without
            // crossing.
            for (int k = 6; k >= 0; k--)
                window.push_back({radius * 0.34f * std::cos(from + (to - from) * k / 6),
                                  radius * 0.34f * std::sin(from + (to - from) * k / 6)});
            m.Plate(front, window, 0.03f, 0.01f, {0x4A3A3C}, {0x4A3A3C});
        }
        m.Plate(front, Circle(radius * 0.16f, 20), 0.4f, 0.1f, red, brass);
    });
}

// An ivory dial with brass numerals; the wheels are visible through a round window in its centre.
constexpr float dialRadius = 26, windowRadius = 10.5f;

// The ring is put together from 72 sectors of 5 degrees, which leaves the window in the middle
// open. A sector's end angle is calculated like the start of the next one, so neighbours meet
// without a gap.
void Dial(Model& m) {
    constexpr int parts = 72;
    for (int i = 0; i < parts; i++) {
        const float from = float(i) * tau / parts, to = float(i + 1) * tau / parts;
        const auto at = [](float radius, float angle) {
            return Vec2{radius * std::cos(angle), radius * std::sin(angle)};
        };
        m.Plate(front, {at(windowRadius, from), at(dialRadius, from), at(dialRadius, to), at(windowRadius, to)}, 0.6f,
                0.001f, ivory, ivory);
        m.Within(Moved({0, -0.6f, 0}), [&] {
            // This rim reaches 0.5 into the window, so the visible opening has a radius of 10, not
            // 10.5.
            m.Plate(front,
                    {at(windowRadius - 0.5f, from), at(windowRadius + 0.7f, from), at(windowRadius + 0.7f, to),
                     at(windowRadius - 0.5f, to)},
                    0.4f, 0.001f, paleBrass, brass);
            m.Plate(front,
                    {at(dialRadius - 0.9f, from), at(dialRadius, from), at(dialRadius, to), at(dialRadius - 0.9f, to)},
                    0.35f, 0.001f, paleBrass, brass);
        });
    }
    for (int hour = 0; hour < 12; hour++) {
        m.Within(Moved({0, -0.6f, 0}), [&] {
            const bool isQuarter = hour % 3 == 0;
            // Hour 0 is at 90 degrees, the top, and each hour goes 30 degrees clockwise: hour 3
            // gets angle 0 and lies at (20.6, 0), on the right. Turning the bar by the same angle
            // makes its long side point to the centre.
            const float length = isQuarter ? 4.2f : 2.8f, width = isQuarter ? 1.5f : 0.9f,
                        angle = 90 - 30.0f * float(hour);
            const Vec2 middle{20.6f * std::cos(angle / 360 * tau), 20.6f * std::sin(angle / 360 * tau)};
            m.Plate(front, Placed(RoundedRectangle(length, width, 0.3f), angle, middle), 0.3f, 0.08f, ink, ink);
        });
    }
}

void Lid(Model& m) {  // its underside
    m.Plate(front, Circle(dialRadius, 72), 0.6f, 0.1f, paleBrass, brass);
    m.Within(Moved({0, -0.6f, 0}), [&] {
        m.Plate(front, Circle(dialRadius - 2, 72), 0.2f, 0.1f, brass, brass);
        // Twelve rays, 30 degrees apart, start 5 from the centre and are 15 long. They end at 20,
        // inside the inner disc with its radius of 24, and begin outside the boss of 3.6.
        for (int i = 0; i < 12; i++)
            m.Plate(front,
                    Placed({{0, 0}, {3, -1.5f}, {15, 0}, {3, 1.5f}}, 30.0f * float(i),
                           {5 * std::cos(i * tau / 12), 5 * std::sin(i * tau / 12)}),
                    0.5f, 0.2f, paleBrass, brass);
        m.Plate(front, Circle(3.6f, 32), 0.7f, 0.2f, red, brass);
    });
}

// The hand points up and turns around the origin, with a tail of 3 behind it. The origin has to
// stay in the centre of its picture, because that is the point the film rotates around.
void Hand(Model& m, float length, float width) {
    m.Plate(front,
            {{-width * 0.4f, -3},
             {width * 0.4f, -3},
             {width * 0.35f, length * 0.55f},
             {width, length * 0.66f},
             {0, length},
             {-width, length * 0.66f},
             {-width * 0.35f, length * 0.55f}},
            0.5f, 0.12f, ink, ink);
    m.Plate(front, Circle(1.3f, 24), 0.8f, 0.15f, paleBrass, brass);
}

// The case lies in the grass, its crown away from the viewer.
void Case(Model& m) {
    // The profile goes up the outside, over the rim and down the inside. The inner wall ends at a
    // radius of 26.4, which leaves room for the dial of 26.
    m.Lathe({0, 0, 0}, {{28, 0}, {31.5f, 1.2f}, {32, 3}, {31, 4.6f}, {28.6f, 5.2f}, {26.6f, 4.6f}, {26.4f, 0.4f}},
            brass, {.sides = 120, .open = true});
    // The floor is wider than the inner wall and its top is above the wall's lower end at 0.4, so
    // the two overlap and no slit remains.
    m.Cylinder({0, 0, 0}, 27, 0.5f, {0x54403C}, {.sides = 80});
    m.Lathe({0, 0, 4.0f}, {{30.2f, 0.9f}, {30.9f, 0.95f}, {30.9f, 0.6f}}, paleBrass, {.sides = 120, .open = true});
    // The frame points the cylinders' axis away from the viewer. They start at 31, inside the
    // case's outer radius of 32, so the crown is joined to it.
    m.Within({{0, 31, 2.6f}, {1, 0, 0}, {0, 0, -1}, {0, 1, 0}}, [&] {
        m.Cylinder({0, 0, 0}, 2.3f, 2.4f, brass, {.sides = 24});
        m.Cylinder({0, 0, 2}, 3.2f, 3.4f, paleBrass, {.sides = 18, .faceted = true});
    });
    Vec3 last{};
    for (int i = 0; i <= 22; i++) {
        // Runs from -18 to 198 degrees, a little more than half a ring, so the ends of the bow
        // curve back towards the crown. The first round only records the starting point.
        const float angle = (-0.1f + 1.2f * float(i) / 22) * tau / 2;
        const Vec3 next{7.4f * std::cos(angle), 39 + 6.5f * std::sin(angle), 2.6f};
        if (i > 0) m.Beam(last, next, 0.85f, brass, 12);
        last = next;
    }
}

// --- the garden

void Stem(Model& m, float height, float lean = 0.7f) {
    Vec3 last{0, 0, 0};
    for (int i = 1; i <= 6; i++) {
        const float t = i / 6.0f;
        // The sine is zero at both ends, so a stem of any lean bends sideways by that amount at
        // half height but finishes at x = 0. The flowers rely on this to place their heads.
        const Vec3 next{lean * std::sin(t * tau / 2), 0, height * t};
        m.Beam(last, next, 0.34f - 0.1f * t, leaf, 8);
        last = next;
    }
    for (const float side : {-1.0f, 1.0f}) {
        const float foot = side > 0 ? 0.18f : 0.3f;
        m.Within(Moved({lean * 0.5f, -0.1f, height * foot}), [&] {
            // The left leaf is the mirrored right one with its points in reverse order, which
            // keeps both counter-clockwise.
            m.Plate(front,
                    side > 0 ? Model::Outline{{0, 0}, {1.7f, 0.9f}, {3.9f, 3.4f}, {1.3f, 2.3f}}
                             : Model::Outline{{0, 0}, {-1.3f, 2.3f}, {-3.9f, 3.4f}, {-1.7f, 0.9f}},
                    0.25f, 0.1f, side > 0 ? leaf : darkLeaf, leaf);
        });
    }
}

void Petals(Model& m, int count, float inner, float length, float width, Paint paint, float turn = 0) {
    for (int i = 0; i < count; i++) {
        const float degrees = 360.0f * float(i) / float(count) + turn, angle = degrees / 360 * tau;
        // Odd petals lie 0.15 further forward, so that they overlap their neighbours instead of
        // sharing a plane with them.
        m.Within(Moved({0, i % 2 ? -0.15f : 0.0f, 0}), [&] {
            m.Plate(front,
                    Placed({{0, -width * 0.3f},
                            {length * 0.55f, -width},
                            {length * 0.9f, -width * 0.55f},
                            {length, 0},
                            {length * 0.9f, width * 0.55f},
                            {length * 0.55f, width},
                            {0, width * 0.3f}},
                           degrees, {inner * std::cos(angle), inner * std::sin(angle)}),
                    0.3f, 0.12f, paint, paint);
        });
    }
}

void Daisy(Model& m) {
    Stem(m, 9);
    // The head's centre is 1 above the end of the stem. The petals reach 0.8 + 3.1 = 3.9 from it,
    // so they hide the gap. Poppy and Aster do the same.
    m.Within(Moved({0, -0.6f, 10}), [&] {
        Petals(m, 11, 0.8f, 3.1f, 0.85f, white);
        m.Ball({0, -0.4f, 0}, 1.35f, yellow, 0.9f);
    });
}

void Tulip(Model& m, Paint paint, Paint light) {
    Stem(m, 8.5f, 0.3f);
    m.Lathe({0, 0, 8.2f}, {{0.3f, 0}, {1.8f, 0.8f}, {2.2f, 2.2f}, {1.7f, 4.2f}}, paint, {.sides = 24});
    m.Within(Moved({0, -1.9f, 8.6f}), [&] {
        m.Plate(front, {{-0.5f, 0}, {0.5f, 0}, {1.5f, 1.8f}, {0.9f, 3.6f}, {0, 4.9f}, {-0.9f, 3.6f}, {-1.5f, 1.8f}},
                0.4f, 0.25f, light, paint);
    });
    // The points start 1.2 below the cup's rim at 12.4 and rise to 13.8, so they join the cup
    // without a gap.
    for (const float side : {-1.0f, 1.0f}) m.Cone({side * 1.15f, 0, 11.2f}, 1.0f, 2.6f, paint, {.sides = 16});
}

void Poppy(Model& m) {
    Stem(m, 9.5f, -0.8f);
    m.Within(Moved({0, -0.6f, 10.4f}), [&] {
        // Five petals are 72 degrees apart, so a turn of 18 makes the second one point straight
        // up.
        Petals(m, 5, 0.3f, 3.3f, 2.0f, red, 18);
        m.Ball({0, -0.6f, 0}, 1.05f, ink);
        for (int i = 0; i < 8; i++)
            m.Ball({1.5f * std::cos(i * tau / 8), -0.75f, 1.5f * std::sin(i * tau / 8)}, 0.2f, yellow);
    });
}

void Bells(Model& m) {
    Stem(m, 11, 1.2f);
    for (const auto& [x, z, size] :
         {Vec3{2.1f, 9.6f, 1}, {-1.7f, 8.4f, 0.95f}, {1.9f, 6.6f, 0.85f}, {-0.4f, 11.4f, 0.7f}}) {
        m.Beam({0.5f, 0, z + 0.8f}, {x, -0.4f, z + 0.9f}, 0.14f, leaf);
        // The bell is built upwards from its open, wide end. At size 1 and z = 9.6 it opens at 7.9
        // and closes at 10.5, where its stalk arrives.
        m.Lathe({x, -0.5f, z - 1.7f * size},
                {{1.55f * size, 0}, {1.05f * size, 0.8f * size}, {0.9f * size, 1.9f * size}, {0.1f, 2.6f * size}},
                size > 0.9f ? blue : violet, {.sides = 20});
    }
}

void Aster(Model& m) {
    Stem(m, 8, -0.5f);
    m.Within(Moved({0, -0.6f, 9}), [&] {
        // The rose petals reach 3.8 from the centre and the violet ones 2.5, so a rose border
        // remains around the inner ring.
        Petals(m, 14, 0.9f, 2.9f, 0.6f, rose);
        Petals(m, 9, 0.6f, 1.9f, 0.55f, violet, 12);
        m.Ball({0, -0.6f, 0}, 1.0f, yellow);
    });
}

void Blades(Model& m, int seed, Paint from, Paint to) {
    Random chance{uint32_t(seed)};
    for (int i = 0; i < 11; i++) {
        // The part that depends on x makes the blades fan outwards: at x = 2 the tip leans by 1.4,
        // plus or minus 1.2. The random values are drawn in a fixed order, so a new draw in
        // between changes the whole tuft for the same seed.
        const float x = chance.Between(-2.6f, 2.6f), lean = x * 0.7f + chance.Between(-1.2f, 1.2f),
                    height = chance.Between(3.8f, 7.6f);
        const Paint paint = Lerp(from, to, chance.Next());
        const float y = chance.Between(-1, 1);
        m.Within(Moved({0, y, 0}), [&] {
            // At 55% of its height a blade has only 40% of its lean, so it bends more towards the
            // tip.
            m.Plate(front,
                    {{x - 0.42f, 0},
                     {x + 0.42f, 0},
                     {x + lean * 0.4f + 0.36f, height * 0.55f},
                     {x + lean, height},
                     {x + lean * 0.4f - 0.36f, height * 0.55f}},
                    0.2f, 0.1f, paint, paint);
        });
    }
}

void Toadstool(Model& m) {
    for (const auto& [x, y, size] : {Vec3{-1.2f, 0, 1.2f}, {2.2f, -0.8f, 0.75f}}) {
        m.Lathe({x, y, 0}, {{0.9f * size, 0}, {0.6f * size, 2.6f * size}}, ivory, {.sides = 18});
        m.Dome({x, y, 2.3f * size}, 2.5f * size, 2.0f * size, red, {.sides = 28});
        for (int i = 0; i < 5; i++) {
            // The angles go from 198 to 342 degrees, the half of the cap with negative y, because
            // dots at the back wouldn't be seen.
            const float angle = (0.55f + 0.1f * float(i)) * tau;
            m.Ball({x + 1.75f * size * std::cos(angle), y + 1.75f * size * std::sin(angle),
                    3.55f * size + (i % 2 ? 0.5f * size : 0)},
                   0.34f * size, white);
        }
    }
}

// Heading right.
void Snail(Model& m) {
    m.Beam({-4.4f, 0, 0.45f}, {2.6f, 0, 0.75f}, 0.75f, {0xE9C79A}, 14);
    m.Beam({2.4f, 0, 0.8f}, {3.6f, 0, 2.9f}, 0.72f, {0xE9C79A}, 14, 0.62f);
    m.Ball({3.7f, 0, 3.1f}, 0.85f, {0xE9C79A});
    // The side shifts the tips in x as well as in depth, to 4.15 and 4.85, so that both eyes show
    // when the snail is seen from the side.
    for (const float side : {-0.35f, 0.35f}) {
        m.Beam({3.8f, side, 3.6f}, {4.5f + side, side, 5.3f}, 0.16f, {0xE9C79A});
        m.Ball({4.5f + side, side, 5.4f}, 0.3f, ink);
    }
    m.Within(Moved({-0.9f, -0.2f, 3.1f}), [&] {  // the shell: a spiral of rings
        for (int i = 0; i < 30; i++) {
            // As t grows, the balls wind 2.3 turns inwards, from a radius of 2.4 to about 0.2, and
            // shrink from 1.15 to about 0.46. They also come 0.7 forward, which keeps the small
            // inner turns in front of the large ones.
            const float t = i / 30.0f, angle = -2.3f * tau * t, radius = 2.3f * (1 - t) + 0.1f;
            m.Ball({radius * std::cos(angle), -0.7f * t - 0.3f, radius * std::sin(angle)}, 1.15f * (1 - 0.62f * t),
                   i % 6 < 3 ? orange : copper);
        }
    });
    m.Box({-3.2f, -1.6f, 0.9f, 1.6f, 0.5f, 1.5f}, {0x7FA9C9}, 0.2f);  // a bag of seeds
}

// Grows from left to right and gets thinner.
void Root(Model& m) {
    Vec3 last{0, 0, 0};
    for (int i = 1; i <= 24; i++) {
        const float t = i / 24.0f;
        // The wave flattens towards the tip, where its height is half of the 1.1 at the start.
        const Vec3 next{16.5f * t, 0, 1.1f * std::sin(t * 9) * (1 - t * 0.5f)};
        m.Beam(last, next, 0.42f * (1 - 0.6f * t), i % 2 ? leaf : darkLeaf, 8);
        // True for i = 3, 9, 15 and 21, so the root has four buds.
        if (i % 6 == 3) m.Ball(next + Vec3{0, -0.2f, 0.7f}, 0.55f, paleLeaf, 0.6f);
        last = next;
    }
}

// Out of focus, stored at half size: shades of green, with light from the upper left.
Picture Meadow() {
    Picture meadow(360, 640);
    for (int y = 0; y < meadow.Height(); y++) {
        for (int x = 0; x < meadow.Width(); x++) {
            // Noise that changes faster across than down gives upright streaks. The inner noise
            // shifts them sideways by up to a few steps, so they don't run straight.
            const float blades = Noise(x / 2.6f + 3 * Noise(x / 20.0f, y / 20.0f), y / 9.0f),
                        patches = FractalNoise(x / 46.0f, y / 60.0f);
            // The distance is measured from the upper left corner. The factor is 1.12 there and
            // falls to about 0.7 at the opposite corner, 734 pixels away.
            const float light = 1.12f - 0.42f * Smoothstep(0, 760, std::hypot(float(x), float(y)));
            const Pixel grass = Lerp(Lerp(0x4F8F4A, 0x86B850, patches), Colour(0x3C7546), 0.45f * blades) * light;
            // The fourth value is set to 1 again, whatever the multiplication by the light did to
            // it, so the meadow stays opaque.
            meadow.At(x, y) = {grass.r, grass.g, grass.b, 1};
        }
    }
    return meadow;
}

}  // namespace

void DrawFilm(FilmArt& art) {
    constexpr float tilt = 50;  // camera angle of the watch
    art.AddBackground("meadow", Meadow());
    // Backgrounds keep only the day picture; unlike AddObject, this path stores no lights.
    art.AddBackground("case", art.RenderBackground({.size = {680, 660}, .origin = {0, -60}, .tilt = tilt}, Case).day);
    // At 10 units per model unit, 540 holds a radius of 27, one more than the dial and the lid. A
    // larger dialRadius needs larger pictures.
    art.AddBackground("dial", art.RenderBackground({.size = {540, 540}}, Dial).day);
    art.AddBackground("lid", art.RenderBackground({.size = {540, 540}}, Lid).day);

    art.AddObject("gear_large", {.size = {176, 176}}, [](Model& m) { Gear(m, 7.4f, 22, paleBrass, 5); });
    art.AddObject("gear_small", {.size = {116, 116}}, [](Model& m) { Gear(m, 4.4f, 13, copper, 3); });
    // Half of a hand's picture is nearly empty on purpose, since the pivot has to be in the
    // middle: 300 units hold a length of up to 15 and 400 up to 20.
    art.AddObject("hand_hour", {.size = {40, 300}}, [](Model& m) { Hand(m, 13, 1.5f); });
    art.AddObject("hand_minute", {.size = {40, 400}}, [](Model& m) { Hand(m, 19.5f, 1.2f); });
    // The root starts in the middle of its picture and reaches 165 of the 180 units to the right,
    // so the film can turn it around its foot.
    art.AddObject("root", {.size = {360, 50}}, Root);
    art.AddObject("snail", {.size = {110, 80}, .origin = {0, -30}, .turn = 12, .tilt = 18}, Snail);

    // All six flowers share this view, so their feet are at the same place, 10 units above the
    // lower edge.
    const FilmView flower{.size = {100, 160}, .origin = {0, -70}, .tilt = 12};
    art.AddObject("flower_0", flower, [](Model& m) { Tulip(m, red, {0xF47A5C}); });
    art.AddObject("flower_1", flower, Daisy);
    art.AddObject("flower_2", flower, Bells);
    art.AddObject("flower_3", flower, Poppy);
    art.AddObject("flower_4", flower, Aster);
    art.AddObject("flower_5", flower, [](Model& m) { Tulip(m, yellow, {0xFFDF7A}); });
    art.AddObject("grass_0", {.size = {110, 90}, .origin = {0, -38}, .tilt = 20},
                  [](Model& m) { Blades(m, 4, leaf, paleLeaf); });
    art.AddObject("grass_1", {.size = {110, 90}, .origin = {0, -38}, .tilt = 20},
                  [](Model& m) { Blades(m, 9, darkLeaf, leaf); });
    art.AddObject("toadstool", {.size = {90, 80}, .origin = {0, -32}, .tilt = 20}, Toadstool);
}
