/*
 * Builds the paper pieces that films combine: flat cut-outs made of two stacked plates, and a toy
 * train made of solid blocks, beams and wheels. Depth is the shared convention: negative y is
 * towards the viewer, and a higher layer lies further forward. CutOut is the base for flat shapes
 * such as Fir, while Engine and Coach stand on the ground at z = 0 and share Wheel.
 */
#include "tools/art/clips/PaperTrain.h"

namespace Paper {

namespace {

void Wheel(Model& m, float x, float radius, float front) {
    // The frame turns the cylinder's axis towards the viewer and lifts the centre by one radius,
    // so a wheel of any size touches the ground.
    m.Within({{x, front, radius}, {1, 0, 0}, {0, 0, 1}, {0, -1, 0}}, [&] {
        m.Cylinder({0, 0, 0}, radius, 0.3f, dark, {.sides = 24});
        m.Cylinder({0, 0, 0.3f}, radius * 0.55f, 0.1f, gold, {.sides = 20});
    });
}

}  // namespace

void CutOut(Model& m, const Outline& outline, Paint paint, float layer, float edge) {
    m.Within(Moved({0, -layer * 0.55f, 0}), [&] {
        m.Plate(sheet, outline, 0.12f, 0.02f, white, white);
        // The coloured plate starts 0.14 forward, clear of the white one, which is 0.12 thick.
        // Together they take 0.28, less than the 0.55 between layers, so neighbouring layers don't
        // touch.
        m.Within(Moved({0, -0.14f, 0}), [&] { m.Plate(sheet, Inset(outline, edge), 0.14f, 0.03f, paint, paint); });
    });
}

void Fir(Model& m, float x, float size, Paint paint, float layer) {
    CutOut(m,
           {{x - 0.2f * size, 0},
            {x + 0.2f * size, 0},
            {x + 0.2f * size, 0.5f * size},
            {x + size, 0.5f * size},
            {x + 0.45f * size, 1.4f * size},
            {x + 0.8f * size, 1.4f * size},
            {x, 3.2f * size},
            {x - 0.8f * size, 1.4f * size},
            {x - 0.45f * size, 1.4f * size},
            {x - size, 0.5f * size},
            {x - 0.2f * size, 0.5f * size}},
           paint, layer, 0.1f);
}

void Engine(Model& m) {
    m.Box({-3.6f, -1.1f, 0.9f, 7.4f, 2.2f, 0.6f}, dark, 0.12f);
    m.Beam({-0.8f, 0, 2.5f}, {3.5f, 0, 2.5f}, 1.15f, red, 28);
    m.Beam({3.4f, 0, 2.5f}, {3.8f, 0, 2.5f}, 1.0f, dark, 28);
    for (const float x : {0.2f, 1.9f}) m.Beam({x, 0, 2.5f}, {x + 0.25f, 0, 2.5f}, 1.2f, gold, 28);
    const Block cab = m.Box({-3.5f, -1.3f, 1.4f, 2.8f, 2.6f, 3.0f}, red, 0.12f);
    m.Windows(cab.Right(), {.width = 1.3f, .height = 1.1f, .frame = white, .glass = Lamp(0xFFE2A0), .sill = false});
    m.Box({-3.9f, -1.6f, 4.4f, 3.6f, 3.2f, 0.4f}, white, 0.15f);
    // Starts at 3.4, below the boiler's top at 3.65, so that no gap shows above the curved
    // surface. The dome is sunk in the same way.
    m.Lathe({2.6f, 0, 3.4f}, {{0.42f, 0}, {0.42f, 1.1f}, {0.75f, 1.7f}, {0.75f, 1.9f}}, dark, {.sides = 20});
    m.Dome({0.9f, 0, 3.5f}, 0.55f, 0.6f, gold, {.sides = 20});
    m.Prism({{3.6f, -1.1f}, {5.0f, 0}, {3.6f, 1.1f}}, 0.2f, 1.1f, gold);
    for (const float x : {-2.4f, -0.4f}) Wheel(m, x, 1.05f, -1.2f);
    for (const float x : {1.5f, 3.0f}) Wheel(m, x, 0.7f, -1.2f);
}

void Coach(Model& m, Paint paint) {
    m.Box({-3.6f, -1.1f, 0.8f, 7.2f, 2.2f, 0.5f}, dark, 0.1f);
    const Block body = m.Box({-3.4f, -1.25f, 1.2f, 6.8f, 2.5f, 2.7f}, paint, 0.15f);
    m.Windows(body.Right().Band(0.5f, 2.5f),
              {.columns = 3, .width = 1.25f, .height = 1.2f, .frame = white, .glass = Lamp(0xFFE2A0), .sill = false});
    m.Box({-3.7f, -1.5f, 3.9f, 7.4f, 3.0f, 0.35f}, white, 0.15f);
    for (const float x : {-2.3f, 2.3f}) Wheel(m, x, 0.75f, -1.2f);
}

void Puff(Model& m) {
    // Each Vec3 holds x, height and radius. The thickness grows with the radius, which gives the
    // overlapping discs different front faces: 0.31, 0.30 and 0.34.
    for (const auto& [x, z, r] : {Vec3{-1.2f, -0.2f, 1.1f}, {1.1f, -0.3f, 1.0f}, {0, 0.5f, 1.4f}})
        m.Plate(sheet, Circle(r, 28, {x, z}), 0.2f + 0.1f * r, 0.06f, white, white);
}

}  // namespace Paper
