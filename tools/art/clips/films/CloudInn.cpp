/*
 * Draws the pictures for a film about an inn that hangs upside down below a cloud. DrawFilm is the
 * entry point: it paints a sky, then passes the drawing functions above it to FilmArt, which runs
 * them on a Model to get pictures. These functions share nothing but the constants at the top, so
 * the pictures don't depend on each other. Lengths are in model units, with z upwards and the
 * viewer on the side of negative y. Fixed random seeds keep the cloud and the land the same on
 * each run.
 */
#include <cmath>

#include "tools/art/clips/Clip.h"
#include "tools/art/kit/Outlines.h"
#include "tools/art/places/Land.h"

namespace {

constexpr Paint white{0xFBF7F0}, cream{0xF2E2C4}, rose{0xE79A86}, roof{0x4D6C96}, wood{0x8E6144}, dark{0x3B3F5C},
    red{0xD9523E}, green{0x6FA25A}, gold = Metal(0xEDB94A);
constexpr Paint glass = Glass(0x5A7390), lamp = Lamp(0xFFDF98), skin{0xF0C7A2};

// Plates on it take x and z as their coordinates, and their thickness grows towards the viewer.
const Wall front{{-1, 0, 0}, {1, 0, 0}, 1};  // faces the viewer

// Upside down: (0, 0, 0) is the centre of its floor, below the cloud.
const Frame upsideDown{{0, 0, 0}, {-1, 0, 0}, {0, 1, 0}, {0, 0, -1}};

// Everything is built upright, and the frame gives it half a turn about the y axis: (x, y, z)
// becomes (-x, y, -z). So the front stays in front, left and right swap, and the top of the walls
// at z = 15 lands at -15.
void Inn(Model& m) {
    m.Within(upsideDown, [&] {
        const Block house = m.Box({-12, -6, 0, 24, 12, 15}, cream, 0.15f);
        m.Box({-12.4f, -6.4f, 7, 24.8f, 12.8f, 0.6f}, wood, 0.1f);
        // The bands leave out 7 to 7.8, where the wooden belt runs around the house. The spans
        // below divide the wall's 24 into 8.5 for windows, 7 for the door and 8.5 for windows.
        const Wall lower = house.Right().Band(0.4f, 7), upper = house.Right().Band(7.8f, 14.6f);
        const Panes panes{.columns = 2, .width = 2.5f, .height = 3.4f, .frame = white, .glass = glass, .border = 0.32f};
        m.Windows(lower.Span(0, 8.5f), panes);
        m.Windows(lower.Span(15.5f, 24), panes);
        m.Door(lower.Span(8.5f, 15.5f), 3.4f, 5.2f, red, white);
        m.Windows(upper,
                  {.columns = 5, .width = 2.4f, .height = 3.4f, .frame = white, .glass = glass, .border = 0.32f});
        for (const float x : {-12.0f, -6.4f, 6.4f, 11.4f}) m.Box({x, -6.3f, 0, 0.7f, 0.5f, 15}, wood, 0.05f);
        m.GableRoof(house, 9, InCourses(roof, 1.1f), cream, Axis::X, 1.2f);
        for (const float x : {-6.5f, 0.0f, 6.5f}) {
            // Reaches from y = -5.2 back to -1.2, where the main roof is already higher than the
            // dormer, so its rear vanishes in the slope and needs no joint.
            const Block dormer{x - 1.9f, -5.2f, 16, 3.8f, 4, 3.2f};
            m.Box(dormer, white, 0.08f);
            m.GableRoof(dormer, 2, roof, white, Axis::Y, 0.3f);
            m.Windows(dormer.Right(), {.width = 2, .height = 2.1f, .frame = white, .glass = glass, .border = 0.25f});
        }
        m.Chimney({8.5f, 1.5f, 19}, 7, {0xB5603F}, 2);
        for (const float x : {-10.2f, 10.2f}) {  // lanterns beside the windows
            m.Beam({x, -6, 6.2f}, {x, -8, 6.2f}, 0.16f, dark);
            m.Ball({x, -8, 5.2f}, 0.85f, lamp);
        }
        // Flower boxes, upside down like the house.
        for (const float x : {-9.5f, 3.5f}) {
            m.Box({x, -7.2f, 8, 6, 1.2f, 0.9f}, wood, 0.1f);
            for (int i = 0; i < 6; i++) m.Ball({x + 0.6f + float(i), -6.7f, 9.1f}, 0.6f, i % 2 ? red : green);
        }
    });
}

// The sign hangs from two chains and isn't upside down.
void Sign(Model& m) {
    for (const float x : {-2.6f, 2.6f}) m.Beam({x, 0, 0}, {x, 0, -3}, 0.12f, dark);
    m.Plate(front, {{-4.2f, -3}, {4.2f, -3}, {4.2f, -7.2f}, {-4.2f, -7.2f}}, 0.6f, 0.2f, wood, gold);
    // Slightly more than the board's thickness of 0.6, so that bed and moon lie on its face and
    // not inside it.
    m.Within(Moved({0, -0.65f, 0}), [&] {  // a bed below a moon
        m.Plate(front, {{-3, -6.4f}, {3, -6.4f}, {3, -5.4f}, {-2, -5.4f}, {-2, -4.7f}, {-3, -4.7f}}, 0.2f, 0.05f, cream,
                cream);
        m.Plate(front, Circle(0.62f, 20, {1.6f, -4.3f}), 0.2f, 0.05f, gold, gold);
    });
}

void Cloud(Model& m) {
    // Each ball takes its numbers from this one sequence, so an added or removed draw changes all
    // the balls after it.
    Random chance(6);
    for (int i = 0; i < 60; i++) {
        // The share is 1 in the middle and 1 - 729 / 900 = 0.19 at x = 27, which makes the cloud
        // flatter and its balls smaller towards the ends. Dividing by 30 squared instead of 27
        // squared keeps it above zero.
        const float x = chance.Between(-27, 27), share = 1 - x * x / (30 * 30);
        const float size = (3.2f + 3.6f * chance.Next()) * (0.5f + 0.5f * share);
        const Paint paint = Lerp(white, {0xF6D3CB}, chance.Next() * 0.4f);
        m.Ball({x, chance.Between(-5, 5), chance.Between(1, 10) * share + 0.35f * size}, size, paint, 0.85f);
    }
}

// --- guests

void Guest(Model& m, Paint coat, Paint hat) {
    for (const float x : {-0.75f, 0.75f}) {
        m.Beam({x, 0, 2.4f}, {x * 1.2f, 0, 0.4f}, 0.45f, dark, 12);
        m.Ball({x * 1.2f, -0.35f, 0.35f}, 0.6f, wood, 0.7f);
    }
    // The pairs are radius and height above z = 2. The coat starts below the tops of the legs at
    // 2.4 and ends at 7, inside the head, which reaches down to 6.65.
    m.Lathe({0, 0, 2}, {{2.3f, 0}, {2.0f, 1.4f}, {1.2f, 4.2f}, {0.7f, 5}}, coat, {.sides = 28});
    m.Ball({0, -0.1f, 8.2f}, 1.55f, skin);
    for (const float x : {-0.5f, 0.5f}) m.Ball({x, -1.55f, 8.3f}, 0.17f, dark);
    m.Lathe({0, 0, 9}, {{2.2f, 0}, {2.1f, 0.3f}, {1.3f, 0.4f}, {1.15f, 1.9f}, {0.1f, 2.1f}}, hat, {.sides = 28});
    m.Beam({1.0f, -0.4f, 6.2f}, {2.5f, -0.9f, 8.6f}, 0.48f, coat, 12);
    m.Ball({2.55f, -0.9f, 8.9f}, 0.5f, skin);
}

// White, so that the film can tint it for each guest; the end of its stick is in the guest's hand.
void Umbrella(Model& m) {
    m.Beam({0, 0, 0}, {0, 0, 10.5f}, 0.2f, wood, 10);
    m.Within(Moved({0, 0, 6}), [&] {
        m.Lathe({0, 0, 0}, {{7.2f, 0}, {6.6f, 1.4f}, {5.2f, 2.9f}, {3, 4.1f}, {0.3f, 4.6f}}, white,
                {.sides = 48, .stripe = Paint{0xD8D2D6}, .stripes = 8, .open = true});
        for (int i = 0; i < 8; i++) {
            const float angle = tau / 8 * (float(i) + 0.5f);
            m.Ball({7.2f * std::cos(angle), 7.2f * std::sin(angle), 0}, 0.25f, gold);
        }
    });
    // Starts below the top of the canopy at 6 + 4.6 = 10.6, which leaves no gap.
    m.Beam({0, 0, 10.4f}, {0, 0, 11.8f}, 0.18f, gold, 8, 0.05f);
}

void Suitcase(Model& m) {
    m.Box({-3, -1.1f, 0, 6, 2.2f, 4.2f}, {0xB5764A}, 0.35f);
    // A box is given by its left edge, so -1.9 and 1.3 with a width of 0.6 are symmetric. The
    // straps stand out by 0.1 in front and behind.
    for (const float x : {-1.9f, 1.3f}) m.Box({x, -1.2f, 0, 0.6f, 2.4f, 4.25f}, dark, 0.1f);
    m.Plate({{-1, -1.15f, 0}, {1, -1.15f, 0}, 1}, Circle(0.6f, 18, {0, 2.2f}), 0.15f, 0.05f, red, red);
    m.Beam({-0.8f, 0, 4.2f}, {-0.8f, 0, 5}, 0.18f, dark);
    m.Beam({0.8f, 0, 4.2f}, {0.8f, 0, 5}, 0.18f, dark);
    m.Beam({-0.8f, 0, 5}, {0.8f, 0, 5}, 0.2f, dark);
}

void Balloons(Model& m) {
    constexpr Paint colours[] = {red, {0xF2B544}, {0x58A0B8}};
    // Matched with the colours by index: another balloon needs an entry in both arrays and a
    // higher limit in the loop.
    const Vec3 places[] = {{-2.6f, 0.4f, 11}, {2.5f, 0.2f, 11.6f}, {0, -0.8f, 14}};
    for (int i = 0; i < 3; i++) {
        m.Beam({0, 0, 0}, places[i], 0.07f, dark);
        m.Lathe(places[i], {{0.2f, 0}, {1.4f, 1.2f}, {2.3f, 3.2f}, {2.1f, 4.6f}, {1.1f, 5.7f}, {0.05f, 5.95f}},
                colours[i], {.sides = 28});
    }
}

// --- the land below

void Land(Model& m) {
    // Used for the terrain and again for whatever stands on it, so that trees and houses follow a
    // changed shape.
    const auto height = [](float x, float y) {
        return 2.2f * Noise(x / 10, y / 9) + 5 * Smoothstep(18, 30, y) * Noise(x / 8 + 3, 2);
    };
    m.Terrain({-102.5f, 0, 205, 34}, 0.5f, height, [](Vec3 p) {
        // Rounding down gives all points of a field the same noise, hence one colour. Fields are
        // 4.5 wide and 5 deep, and 0.25 * y slants their sides. The point (9, 10) gives 2 + 2.5,
        // rounded down to 4, in row 2.
        const float field = Noise(std::floor(p.x / 4.5f + 0.25f * p.y), std::floor(p.y / 5) + 9);
        const Paint crop = field > 0.55f ? Paint{0xD9C27A} : field > 0.35f ? Paint{0x9DB070} : Paint{0x7C9C74};
        return Lerp(crop, Paint{0xC99BA0}, 0.25f + 0.5f * Smoothstep(10, 34, p.y));
    });
    Random chance(17);
    for (int i = 0; i < 110; i++) {
        const float x = chance.Between(-100, 100), y = chance.Between(1, 26);
        // Every fourth item is a house, which makes 28 houses and 82 trees.
        if (i % 4) {
            const Paint leaves = Lerp(green, Paint{0x5B7B6A}, chance.Next());
            m.Ball({x, y, height(x, y) + 0.4f}, chance.Between(0.5f, 1.0f), leaves);
        } else {
            m.GableRoof(m.Box({x, y, height(x, y) - 0.2f, 1.5f, 1, 0.9f}, white, 0.04f), 0.7f, red, white, Axis::X,
                        0.1f);
        }
    }
}

}  // namespace

void DrawFilm(FilmArt& art) {
    art.AddBackground(
        "sky",
        PaintSky(16, 512, {{0, 0x4C5FA0}, {0.3f, 0x9A86BC}, {0.55f, 0xF0A79E}, {0.75f, 0xFFD3A4}, {1, 0xFFD3A4}}));
    // The origin is measured from the middle of the picture, upwards. The inn hangs down from its
    // origin, so this lies 10 below the upper edge; the guests stand on theirs, 5 above the lower
    // one.
    art.AddObject("inn", {.size = {300, 300}, .origin = {0, 140}, .tilt = -10}, Inn);
    art.AddObject("sign", art.RenderObject({.size = {100, 90}, .origin = {0, 40}}, Sign).day);
    art.AddBackground("cloud",
                      art.RenderBackground({.size = {640, 240}, .origin = {0, -70}, .unit = 10.5f}, Cloud).day);
    // One view for all guests, so that feet and hand are at the same place in each picture.
    const FilmView guest{.size = {76, 130}, .origin = {0, -60}, .tilt = 4};
    int number = 0;
    for (const auto& [coat, hat] :
         {std::pair{Paint{0x3F7C8C}, dark}, std::pair{Paint{0xD98E3C}, red}, std::pair{Paint{0x8C5E8E}, roof}})
        art.AddObject("guest_" + std::to_string(number++),
                      art.RenderObject(guest, [&](Model& m) { Guest(m, coat, hat); }).day);
    art.AddObject("umbrella", art.RenderObject({.size = {160, 130}, .origin = {0, -60}, .tilt = -6}, Umbrella).day);
    art.AddObject("suitcase", art.RenderObject({.size = {70, 60}, .origin = {0, -25}, .tilt = 8}, Suitcase).day);
    art.AddObject("balloons", art.RenderObject({.size = {110, 210}, .origin = {0, -100}}, Balloons).day);
    art.AddBackground("land", art.RenderBackground({.size = {2040, 230}, .origin = {0, -90}, .tilt = 22}, Land).day);
}
