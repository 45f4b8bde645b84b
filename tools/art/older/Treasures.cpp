/*
 * Builds treasure chests from boxes and arches and renders each material shut and open. Trunk, Lid
 * and Lock are shared; ClosedChest and OpenedChest differ in where they put the lid and the lock,
 * and the open one adds a heap of coins. The measures of the chest are constants used by all
 * parts. x runs from front to back, y along the chest and z upwards.
 */
#include <array>
#include <cmath>
#include <string>

#include "tools/art/kit/Outlines.h"
#include "tools/art/match/Things.h"
#include "tools/art/older/Older.h"

// One chest in four materials, shut and open.

namespace {

struct Material {
    const char* name;
    Paint wall, band, lock, inside;
};
constexpr std::array materials{
    Material{"gold", Metal(0xF6B429), Metal(0xFFE08A), {0xE5483A}, {0x7C4A10}},
    Material{"silver", Metal(0xB4C1CF), Metal(0xEEF4FA), {0x3D8BFF}, {0x4A5568}},
    Material{"bronze", Metal(0xBF7A42), Metal(0xE8B077), {0x35B56A}, {0x56301A}},
    Material{"stone", InCourses({0x8C95A1}, 0.95f), {0xB7BFC9}, {0x5E6773}, {0x3C434D}},
};

// Its front looks to the lower left; the hinge is at the back.
constexpr float front = 2.7f, back = 7.3f, left = 1.6f, length = 6.8f, wall = 2.7f, middle = (front + back) / 2;

// Half an ellipse as pairs of x and z, 0.86 times as high as its radius. The two corners of the
// base come first, so the loop leaves out steps 0 and 20, which would repeat them.
Model::Outline Arch(float radius) {
    Model::Outline outline{{middle - radius, 0}, {middle + radius, 0}};
    for (int i = 1; i < 20; ++i) {
        const float angle = static_cast<float>(i) / 20 * tau / 2;
        outline.push_back({middle + radius * std::cos(angle), radius * 0.86f * std::sin(angle)});
    }
    return outline;
}

// The lid is built with its lower edge at z 0, so that the callers can move it onto the trunk or
// swing it round the hinge.
void Lid(Model& m, const Material& of) {
    const float radius = (back - front) / 2;
    m.Profile(Arch(radius), left, length, of.wall);
    // The same places as in Trunk, so that the bands run on from trunk to lid. The outer ones jut
    // out 0.08 at both ends.
    for (const float y : {left - 0.08f, left + length / 2 - 0.45f, left + length - 0.82f})
        m.Profile(Arch(radius + 0.14f), y, 0.9f, of.band);
    m.Box({front - 0.14f, left - 0.04f, -0.12f, back - front + 0.2f, length + 0.08f, 0.42f}, of.band, 0.06f);
    // Lies 0.08 below the rim, so it is seen as the lining once the lid is open.
    m.Box({front + 0.4f, left + 0.45f, -0.2f, back - front - 0.8f, length - 0.9f, 0.3f}, of.inside, 0.05f);
}

void Trunk(Model& m, const Material& of) {
    m.Box({front, left, 0, back - front, length, wall}, of.wall, 0.1f);
    for (const float y : {left - 0.08f, left + length / 2 - 0.45f, left + length - 0.82f})
        m.Box({front - 0.13f, y, 0, back - front + 0.2f, 0.9f, wall}, of.band, 0.06f);
    m.Box({front - 0.13f, left - 0.06f, 0, back - front + 0.2f, length + 0.12f, 0.45f}, of.band, 0.06f);
}

void Lock(Model& m, const Material& of, float height) {
    const float y = left + length / 2;
    m.Box({front - 0.5f, y - 0.72f, height, 0.6f, 1.44f, 1.5f}, of.band, 0.2f);
    m.Ball({front - 0.5f, y, height + 0.78f}, 0.42f, of.lock);
}

void ClosedChest(Model& m, const Material& of) {
    Trunk(m, of);
    m.Within(Moved({0, 0, wall}), [&] { Lid(m, of); });
    // Shut, the lock spans z 1.95 to 3.45 and bridges the seam at 2.7. On the open chest it ends
    // at 2.6, below the edge of the trunk.
    Lock(m, of, wall - 0.75f);
}

void OpenedChest(Model& m, const Material& of) {
    Trunk(m, of);
    m.Box({front + 0.4f, left + 0.4f, wall - 0.2f, back - front - 0.8f, length - 0.8f, 0.24f}, of.inside, 0.02f);
    constexpr float lifted = 104.0f / 360 * tau;
    const float c = std::cos(lifted), s = std::sin(lifted);
    // A turn by 104 degrees about the y axis. The front of the lid, 4.6 before the hinge, ends up
    // about 4.46 above it and 1.11 behind it.
    Frame hinge{{}, {c, 0, -s}, {0, 1, 0}, {s, 0, c}};
    // The turn alone would also move the hinge. This origin brings the lid's back edge to x 7.3 at
    // 0.1 above the trunk.
    hinge.origin = Vec3{back, 0, wall + 0.1f} - hinge.TransformDirection({back, 0, 0});
    m.Within(hinge, [&] { Lid(m, of); });
    // A heap of coins, the same in all.
    constexpr Paint coin = Metal(0xFFCB3D), shaded = Metal(0xF0A020);
    // Steps of 2.4 radians, close to the golden angle, with a distance growing as the square root
    // spread the coins evenly. The heap is an oval that falls from z 3.5 in the middle to about
    // 2.6 at its edge, just below the rim.
    for (int i = 33; i >= 0; --i) {
        const float angle = static_cast<float>(i) * 2.4f, out = 0.52f * std::sqrt(static_cast<float>(i));
        const Vec3 at{middle - 0.1f + out * 0.52f * std::cos(angle), left + length / 2 + out * 0.95f * std::sin(angle),
                      wall + 0.8f - out * 0.3f};
        // Coins lean by up to half a radian either way, depending only on their number.
        const float lean = 0.5f * std::sin(static_cast<float>(i) * 1.9f), c1 = std::cos(lean), s1 = std::sin(lean);
        m.Within({at, {c1, 0, -s1}, {0, 1, 0}, {s1, 0, c1}},
                 [&] { m.Cylinder({0, 0, 0}, 0.62f, 0.17f, i % 3 ? coin : shaded, {.sides = 22}); });
    }
    Lock(m, of, wall - 1.6f);
}

Picture RenderChest(void (*build)(Model&, const Material&), const Material& of) {
    Model m;
    build(m, of);
    // One view for both states, so that a chest doesn't jump when it opens.
    return Render(m, {.width = 840, .height = 560, .middle = {420, 400}, .scale = 30, .groundReach = 12}).day;
}

}  // namespace

void AddTreasures(Atlas& atlas) {
    for (const Material& material : materials) {
        const std::string name = std::string("treasure_") + material.name;
        atlas.Add(name, RenderChest(ClosedChest, material));
        atlas.Add(name + "_open", RenderChest(OpenedChest, material));
    }
}
