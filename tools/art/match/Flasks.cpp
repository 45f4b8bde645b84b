/*
 * Renders each flask shape in each seat's colour. The table of kinds ties a letter to a build
 * function and to the ends of a highlight; Flask looks the letter up, builds glass and juice, adds
 * the highlight and renders.
 */
#include <fmt/format.h>

#include "tools/art/match/Things.h"

// Three flasks: round, conical and cylindrical, with liquid in the owner's colour. They stand on cells like tiles.

namespace {

constexpr Paint glass{0xE6F3FA}, cork{0xC08A50}, shine{0xFFFFFF};

// The lip overlaps the tube by 0.1, and the cork starts inside the lip and rises 0.8 above it.
void Neck(Model& m, float from, float radius) {
    m.Cylinder({5, 5, from}, radius, 1.6f, glass, {.sides = 28});
    m.Lathe({5, 5, from + 1.5f}, {{radius + 0.35f, 0}, {radius + 0.35f, 0.4f}}, glass, {.sides = 28});
    m.Cylinder({5, 5, from + 1.8f}, radius - 0.1f, 0.9f, cork, {.sides = 20});
}

void Round(Model& m, Paint juice) {
    // A glass ball with the liquid in its lower part.
    constexpr float RADIUS = 2.9f, FILL_HEIGHT = 0.7f, STEPS = 14;
    // Slightly smaller than the liquid's 2.9, so that the liquid lies outside and stays visible.
    m.Ball({5, 5, 3.0f}, RADIUS - 0.05f, glass);
    std::vector<Model::Ring> rings;
    for (float step = 0; step <= STEPS; ++step) {
        // From the bottom at -2.9 to the surface at 0.7; each ring's radius follows from the
        // equation of the circle.
        const float height = -RADIUS + (RADIUS + FILL_HEIGHT) * step / STEPS;
        rings.push_back({std::sqrt(std::max(0.01f, RADIUS * RADIUS - height * height)), height + RADIUS});
    }
    m.Lathe({5, 5, 3.0f - RADIUS}, rings, juice, {.sides = 48, .open = true});
    Neck(m, 5.4f, 0.95f);
}

void Pointed(Model& m, Paint juice) {
    m.Lathe({5, 5, 0}, {{3.1f, 0}, {3.3f, 0.35f}, {3.1f, 0.8f}, {1.9f, 3.9f}}, juice, {.sides = 32});
    // Continues the juice at the same radius and height, so the outline has no step.
    m.Lathe({5, 5, 3.9f}, {{1.9f, 0}, {0.95f, 2.1f}}, glass, {.sides = 32});
    Neck(m, 5.8f, 0.9f);
}

void Straight(Model& m, Paint juice) {
    m.Lathe({5, 5, 0}, {{1.2f, 0}, {1.75f, 0.5f}, {1.8f, 1.0f}, {1.8f, 5.0f}}, juice, {.sides = 28});
    m.Cylinder({5, 5, 5.0f}, 1.8f, 1.6f, glass, {.sides = 28});
    m.Lathe({5, 5, 6.5f}, {{2.15f, 0}, {2.15f, 0.45f}}, glass, {.sides = 28});
    m.Cylinder({5, 5, 6.8f}, 1.6f, 0.9f, cork, {.sides = 20});
}

struct Kind {
    char name;
    void (*build)(Model&, Paint);
    Vec3 shineFrom, shineTo;
};

constexpr std::array<Kind, 3> kinds{{
    {'A', Round, {2.3f, 4.0f, 4.2f}, {2.1f, 4.2f, 2.7f}},
    {'B', Pointed, {2.9f, 4.2f, 2.6f}, {2.3f, 3.9f, 1.2f}},
    {'C', Straight, {3.4f, 4.2f, 4.6f}, {3.4f, 4.2f, 1.9f}},
}};

}  // namespace

Picture Flask(char name, unsigned juice) {
    // Takes 'A' to 'C' and relies on the table keeping that order: 'C' gives 2.
    const Kind& kind = kinds[static_cast<size_t>(name - 'A')];
    Model m;
    kind.build(m, {juice});
    m.Beam(kind.shineFrom, kind.shineTo, 0.24f, shine, 10);
    return Render(m, {.hasGround = false}).day;
}

void AddFlasks(Atlas& atlas) {
    for (const Kind& kind : kinds) {
        for (size_t seat = 0; seat < 4; ++seat) {
            atlas.Add(fmt::format("flask{}_{:02}", kind.name, seat + 1), Flask(kind.name, seatColours[seat]));
        }
    }
}
