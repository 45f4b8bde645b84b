#include <fmt/format.h>

#include "tools/art/match/Things.h"

// A boulder with a band in its owner's colour. Crystals show its strength; they are separate pictures on top. A cell is
// 10 x 10 units, so its centre is at (5, 5, 0).

namespace {

// Brightens or darkens a colour.
Paint Shaded(unsigned colour, float light) {
    const auto part = [colour, light](int shift) {
        const float value = static_cast<float>(colour >> shift & 0xFF) * light;
        return static_cast<unsigned>(std::min(255.0f, value)) << shift;
    };
    return {part(16) | part(8) | part(0)};
}

void Boulder(Model& m, Paint band, unsigned colour) {
    const Paint rock{colour}, darkRock = Shaded(colour, 0.82f), lightRock = Shaded(colour, 1.16f);
    m.Within(Turned(11), [&] {
        m.Lathe({5, 5, 0}, {{3.55f, 0}, {3.75f, 0.7f}, {3.6f, 1.5f}}, darkRock, {.sides = 9, .faceted = true});
        m.Lathe({5, 5, 1.4f}, {{3.72f, 0}, {3.62f, 0.85f}}, band, {.sides = 9, .faceted = true});
        m.Lathe({5, 5, 2.2f}, {{3.5f, 0}, {3.1f, 1.2f}, {1.9f, 2.1f}}, rock, {.sides = 9, .faceted = true});
    });
    m.Within(Turned(35), [&] {
        m.Lathe({5.5f, 5.4f, 3.5f}, {{2.0f, 0}, {1.5f, 1.0f}, {0.7f, 1.3f}}, lightRock, {.sides = 7, .faceted = true});
    });
    m.Lathe({1.9f, 2.6f, 0}, {{0.95f, 0}, {0.8f, 0.7f}, {0.3f, 0.95f}}, darkRock, {.sides = 6, .faceted = true});
}

struct Crystal {
    Vec3 foot, tip;
    float radius;
};
// From back to front, in drawing order.
constexpr std::array<Crystal, 4> crystals{{
    {{5.6f, 5.6f, 4.3f}, {6.2f, 6.2f, 8.6f}, 0.95f},
    {{3.6f, 5.8f, 3.7f}, {2.4f, 6.6f, 7.2f}, 0.8f},
    {{5.9f, 3.4f, 3.6f}, {6.8f, 2.2f, 6.9f}, 0.8f},
    {{3.7f, 3.7f, 3.6f}, {3.0f, 3.0f, 6.3f}, 0.75f},
}};

Picture Draw(const Crystal& crystal) {
    constexpr Paint pale{0xD5F1FF}, paler{0xF4FCFF};
    Model m;
    // It widens up to the shoulder, and narrows to the tip.
    const Vec3 shoulder = crystal.foot + (crystal.tip - crystal.foot) * 0.68f;
    m.Beam(crystal.foot, shoulder, crystal.radius * 0.8f, pale, 6, crystal.radius);
    m.Beam(shoulder, crystal.tip, crystal.radius, paler, 6, 0.04f);
    return Render(m, {.hasGround = false}).day;
}

}  // namespace

Picture Stone(unsigned band, unsigned rock) {
    Model m;
    Boulder(m, {band}, rock);
    return Render(m, {.hasGround = false}).day;
}

void AddStones(Atlas& atlas) {
    for (size_t seat = 0; seat < seatColours.size(); ++seat) {  // the last colour is neutral
        atlas.Add(fmt::format("stone_{:02}", seat + 1), Stone(seatColours[seat]));
    }
    for (size_t i = 0; i < crystals.size(); ++i) atlas.Add(fmt::format("crystal_{:02}", i + 1), Draw(crystals[i]));
}
