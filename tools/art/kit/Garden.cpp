#include "tools/art/kit/Model.h"
#include "tools/art/kit/Outlines.h"

namespace {

constexpr Paint trunk{0x7C5136};

}  // namespace

void Model::Tree(Vec3 foot, float size, Paint leaves) {
    Cylinder(foot, 0.15f * size, 0.8f * size, trunk, {.sides = 8});
    Ball(foot + Vec3{0, 0, 1.3f} * size, 0.75f * size, leaves, 0.95f);
    Ball(foot + Vec3{-0.35f, -0.3f, 1.05f} * size, 0.45f * size, leaves);
    Ball(foot + Vec3{0.3f, -0.3f, 1.6f} * size, 0.42f * size, leaves);
}

void Model::Fir(Vec3 foot, float size, Paint leaves) {
    Cylinder(foot, 0.15f * size, 0.5f * size, trunk, {.sides = 8});
    Cone(foot + Vec3{0, 0, 0.4f} * size, 0.85f * size, 1.2f * size, leaves, {.sides = 16});
    Cone(foot + Vec3{0, 0, 1.0f} * size, 0.68f * size, 1.1f * size, leaves, {.sides = 16});
    Cone(foot + Vec3{0, 0, 1.6f} * size, 0.48f * size, 1.0f * size, leaves, {.sides = 16});
}

void Model::Hedge(const Block& block, Paint leaves) { Box(block, leaves, 0.18f); }

void Model::Bench(Vec3 foot, Axis axis, Paint paint) {
    const Vec3 forward = axis == Axis::X ? Vec3{1, 0, 0} : Vec3{0, 1, 0};
    const Vec3 side = axis == Axis::X ? Vec3{0, 1, 0} : Vec3{1, 0, 0};
    Within({foot, forward, side, {0, 0, 1}}, [&] {
        for (const float x : {-0.6f, 0.5f}) Box({x, -0.2f, 0, 0.12f, 0.45f, 0.4f}, {0x4A4F5C}, 0.02f);
        Box({-0.8f, -0.3f, 0.4f, 1.6f, 0.55f, 0.12f}, paint, 0.03f);
        Box({-0.8f, 0.2f, 0.55f, 1.6f, 0.12f, 0.45f}, paint, 0.03f);
    });
}

void Model::Lantern(Vec3 foot, float height, Paint light) {
    constexpr Paint iron{0x3F4657};
    Cylinder(foot, 0.16f, 0.2f, iron, {.sides = 10});
    Cylinder(foot, 0.08f, height - 0.3f, iron, {.sides = 8});
    Ball(foot + Vec3{0, 0, height - 0.1f}, 0.26f, light);
    Cone(foot + Vec3{0, 0, height + 0.08f}, 0.26f, 0.2f, iron, {.sides = 12});
}

void Model::Flag(Vec3 foot, float height, Paint cloth, Paint pole) {
    Cylinder(foot, 0.07f, height, pole, {.sides = 8});
    Ball(foot + Vec3{0, 0, height}, 0.14f, Metal(0xF2B632));
    const float size = 0.7f * std::min(1.6f, height * 0.5f);
    // The cloth faces the camera and waves a little.
    const Vec3 right = Unit({1, -1, 0}), front = Unit({-1, -1, 0});
    const auto edge = [&](float u) {
        const Vec3 wave = front * (0.12f * std::sin(u * 5)) + Vec3{0, 0, -0.12f * u};
        const Vec3 top = foot + right * (u * size * 1.6f) + wave + Vec3{0, 0, height - 0.1f};
        return std::vector<Vec3>{top, top - Vec3{0, 0, size}, top - Vec3{0, 0, size} + front * 0.04f,
                                 top + front * 0.04f};
    };
    for (int i = 0; i < 5; i++) Loft(edge(i / 5.0f), edge((i + 1) / 5.0f), cloth);
}

void Model::Bulbs(Vec3 from, Vec3 to, int count, Paint light, float sag) {
    const auto at = [&](float t) { return from + (to - from) * t - Vec3{0, 0, 4 * sag * t * (1 - t)}; };
    for (int i = 0; i < count; i++) {
        Beam(at(i / float(count)), at((i + 1) / float(count)), 0.035f, {0x3F4657}, 4);
        Ball(at((i + 0.5f) / count) - Vec3{0, 0, 0.1f}, 0.16f, light);
    }
}
