/*
 * Builds a faceted, eight-sided stone in a tilted and slightly shrunken frame, adds a sparkle and
 * stores the render as one picture.
 */
#include "tools/art/match/Things.h"

// A stone at its highest level.
void AddDiamond(Atlas& atlas) {
    constexpr Paint deep{0x5CC4F2}, bright{0xA6E8FF}, table{0xE9FAFF}, glint = Lamp(0xFFFFFF);
    Model m;
    m.Within(FacingCamera(0, -12), [&] {
        m.Within(Frame{{0, 0, 2.7f}, {0.92f, 0, 0}, {0, 0.92f, 0}, {0, 0, 0.92f}}, [&] {
            // As many stripes as sides, so the two colours alternate from facet to facet.
            m.Lathe({0, 0, -4.4f}, {{0.02f, 0}, {4.7f, 5.0f}, {4.6f, 5.4f}, {2.8f, 7.4f}}, bright,
                    {.sides = 8, .faceted = true, .stripe = deep, .stripes = 8});
            // The stone ends at -4.4 + 7.4 = 3, where this lid sits.
            m.Lathe({0, 0, 3.0f}, {{2.7f, 0}, {2.65f, 0.05f}}, table, {.sides = 8, .faceted = true});
        });
        // The sparkle: two crossed rays.
        const Vec3 at{-2.5f, -3.4f, 4.9f};
        for (const Vec3 away : {Vec3{1.25f, 0, 0}, Vec3{0, 0, 1.7f}}) {
            m.Beam(at, at + away, 0.28f, glint, 6, 0.02f);
            m.Beam(at, at - away, 0.28f, glint, 6, 0.02f);
        }
    });
    atlas.Add("diamond", Render(m, {.hasGround = false}).day);
}
