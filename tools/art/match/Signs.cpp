/*
 * Models three icons around the origin, facing the camera, and renders them with one shared view.
 * Cup has external linkage because the plaza pictures render the same model at a larger scale, so
 * a change to it shows in both.
 */
#include "tools/art/icons/IconKit.h"
#include "tools/art/match/Things.h"

// Small icons beside names and counters.

namespace {

void HandMirror(Model& m) {
    Facing(m, [&] {
        m.Within(Leaning(-28), [&] {
            Shape(m, Circle(3.2f, 36, {0, 1.6f}), {0x8E5BD6}, {0x6F43B4});
            // Moved towards the viewer, or the frame would hide it; the smaller radius leaves a
            // rim of 0.8.
            m.Within(Moved({0, -0.35f, 0}),
                     [&] { Shape(m, Circle(2.4f, 36, {0, 1.6f}), {0xC9F1FF}, white, 1.7f, 0.2f); });
            m.Beam({0, 0, -1.4f}, {0, 0, -4.8f}, 0.62f, {0x8E5BD6}, 14);
        });
    });
}

void HourGlass(Model& m) {
    constexpr Paint frame{0xB9764A}, glass{0xDDEFF8}, sand{0xF2BE5C};
    m.Within(FacingCamera(0, -8), [&] {
        for (const float z : {-4.5f, 3.7f}) m.Cylinder({0, 0, z}, 3.1f, 0.8f, frame, {.sides = 32});
        // The lower sand narrows to 0.4 at height 0, where the upper sand begins. Glass is
        // modelled only above the sand, from 1.5 up.
        m.Lathe({0, 0, -3.7f}, {{2.3f, 0}, {2.2f, 1.4f}, {0.4f, 3.7f}}, sand, {.sides = 28});
        m.Lathe({0, 0, 0}, {{0.4f, 0}, {1.5f, 1.5f}}, sand, {.sides = 28});
        m.Lathe({0, 0, 1.5f}, {{1.5f, 0}, {2.2f, 1.0f}, {2.3f, 2.2f}}, glass, {.sides = 28});
        for (const float x : {-2.7f, 2.7f}) m.Beam({x, 0, -3.8f}, {x, 0, 3.8f}, 0.28f, frame, 10);
    });
}

}  // namespace

void Cup(Model& m) {
    constexpr Paint bright = Metal(0xFFC93C), dark = Metal(0xE39A1C);
    m.Within(FacingCamera(0, -8), [&] {
        m.Lathe({0, 0, -0.6f}, {{0.7f, 0}, {2.3f, 1.3f}, {2.9f, 3.3f}, {3.0f, 4.9f}}, bright, {.sides = 36});
        m.Cylinder({0, 0, -2.7f}, 0.62f, 2.3f, dark, {.sides = 20});
        m.Lathe({0, 0, -4.4f}, {{2.2f, 0}, {2.2f, 0.8f}, {1.3f, 1.3f}, {0.7f, 1.9f}}, dark, {.sides = 28});
        for (const float side : {1.0f, -1.0f}) {
            Vec3 last{side * 2.7f, 0, 3.7f};
            for (int i = 1; i <= 24; ++i) {
                // Half a turn in 24 steps, from the upper end at 3.7 out to x 4.5 and back at 0.7.
                // The balls fill the joints between the straight beams.
                const float angle = static_cast<float>(i) / 24 * tau / 2;
                const Vec3 next{side * (2.6f + 1.9f * std::sin(angle)), 0, 2.2f + 1.5f * std::cos(angle)};
                m.Beam(last, next, 0.34f, bright, 10);
                m.Ball(next, 0.34f, bright);
                last = next;
            }
        }
    });
}

void AddMatchSigns(Atlas& atlas) {
    // 128 / 8 = 16 units fit, so models must stay within 8 of the origin.
    constexpr View icon{.width = 128, .height = 128, .middle = {64, 64}, .scale = 8, .samples = 6, .hasGround = false};
    atlas.Add("mirror", RenderPicture(HandMirror, icon));
    atlas.Add("cup", RenderPicture(Cup, icon));
    atlas.Add("hourglass", RenderPicture(HourGlass, icon));
}
