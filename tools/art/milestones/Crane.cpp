/*
 * Builds the crane from two lattice girders, a tower and an arm, and adds the cabin, weights and
 * ropes around them. Most positions derive from the constants, but the arm's right end and the
 * weight there are fixed numbers and don't follow the tower.
 */
#include "tools/art/milestones/Milestones.h"

// It stands on the right and extends to the left; its rope ends at the lower edge. One model unit is 10 screen units.
void Crane(Model& m) {
    constexpr Paint yellow{0xF7BE2E}, dark{0x46536E}, cabin{0xF2663B}, rope{0x46536E};
    constexpr float TOWER_X = 5.2f, FOOT_Z = -9, TOP_Z = 6.2f, TIP_X = -8.2f;
    // Draws two parallel rails, the second shifted by aside, with one diagonal per field.
    const auto lattice = [&](Vec3 from, Vec3 to, Vec3 aside, int fields) {
        m.Beam(from, to, 0.2f, yellow, 8);
        m.Beam(from + aside, to + aside, 0.2f, yellow, 8);
        const Vec3 step = (to - from) * (1 / static_cast<float>(fields));
        for (int i = 0; i < fields; ++i) {
            const Vec3 low = from + step * static_cast<float>(i), high = low + step;
            // Even fields cross to the second rail and odd ones return, so each diagonal starts
            // where the last ended.
            m.Beam(i % 2 ? low + aside : low, i % 2 ? high : high + aside, 0.13f, yellow, 6);
        }
    };
    m.Within(FacingCamera(0, 0), [&] {
        m.Box({TOWER_X - 1.6f, 0, FOOT_Z, 4.8f, 2, 1.0f}, dark, 0.2f);
        lattice({TOWER_X, 0, FOOT_Z}, {TOWER_X, 0, TOP_Z}, {1.6f, 0, 0}, 8);
        lattice({TIP_X, 0, TOP_Z}, {9.2f, 0, TOP_Z}, {0, 0, 1.3f}, 12);
        m.Box({TOWER_X - 0.5f, -1, TOP_Z - 2.0f, 2.6f, 2, 2.2f}, cabin, 0.25f);
        m.Box({TOWER_X - 0.1f, -1.1f, TOP_Z - 1.3f, 1.2f, 0.3f, 1.0f}, {0xBFE6F5}, 0.1f);
        m.Box({7.4f, -0.6f, TOP_Z - 1.5f, 1.9f, 1.4f, 1.7f}, dark, 0.15f);
        // Both ropes run from the mast above the tower's middle, 1.6 / 2 = 0.8, to the arm's upper
        // rail at TOP_Z + 1.3.
        m.Beam({TOWER_X + 0.8f, 0, 9.2f}, {TIP_X + 1, 0, TOP_Z + 1.3f}, 0.09f, rope, 6);
        m.Beam({TOWER_X + 0.8f, 0, 9.2f}, {9, 0, TOP_Z + 1.3f}, 0.09f, rope, 6);
        m.Beam({TOWER_X + 0.8f, 0, TOP_Z}, {TOWER_X + 0.8f, 0, 9.3f}, 0.2f, yellow, 8);
        m.Beam({TIP_X + 0.7f, 0, TOP_Z}, {TIP_X + 0.7f, 0, FOOT_Z + 1}, 0.1f, rope, 6);
        m.Box({TIP_X + 0.2f, -0.4f, TOP_Z - 0.5f, 1.0f, 0.8f, 0.6f}, dark, 0.1f);
    });
}
