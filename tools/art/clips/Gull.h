#pragma once

#include "tools/art/clips/Clip.h"

// A gull flying to the right, used by two films. lift: 1 with raised wings, negative with lowered wings.
struct GullPaints {
    Paint body, tips, beak;
};

inline void BuildGull(Model& m, float lift, const GullPaints& paints) {
    m.Beam({-1.5f, 0, 0}, {1.6f, 0, 0.2f}, 0.42f, paints.body, 12, 0.3f);
    m.Ball({1.9f, 0, 0.4f}, 0.42f, paints.body);
    m.Beam({2.2f, 0, 0.35f}, {2.8f, 0, 0.2f}, 0.13f, paints.beak, 8, 0.03f);
    for (const float side : {-1.0f, 1.0f}) {
        const Vec3 bend{-0.2f, side * 2.2f, 0.2f + 1.9f * lift};
        m.Beam({0.2f, side * 0.2f, 0.2f}, bend, 0.36f, paints.body, 8, 0.28f);
        m.Beam(bend, {-1.3f, side * 4.2f, 0.4f + 1.4f * lift}, 0.28f, paints.tips, 8, 0.05f);
    }
}
