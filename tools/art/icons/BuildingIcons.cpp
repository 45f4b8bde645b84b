// Icons of what the buildings on the world map store and need.
#include "tools/art/icons/IconKit.h"

// An open box with visible contents.
void Crate(Model& m) {
    constexpr Paint plank{0xE0A35C}, darkPlank{0xB97A3A}, inside{0x6E4526};
    const Block crate = m.Box(Centred(6.6, 6.6, 4.4, {5, 5, -4.0}), plank, 0.1);
    for (const Wall& wall : {crate.Left(), crate.Right()}) {
        for (const float z : {1.35f, 2.85f}) m.Panel(wall.Band(z, z + 0.2f), 0.06, inside);
        for (const float x : {0.0f, 5.6f}) m.Panel(wall.Span(x, x + 1.0f), 0.3, darkPlank);
    }
    const float top = crate.z + 4.4f;
    m.Box({crate.x + 0.7f, crate.y + 0.7f, top - 0.02f, 5.2f, 5.2f, 0.05f}, inside);
    for (const float y : {crate.y - 0.2f, crate.y + 5.9f})
        m.Box({crate.x - 0.2f, y, top, 7.0f, 0.9f, 0.6f}, darkPlank, 0.1);
    for (const float x : {crate.x - 0.2f, crate.x + 5.9f})
        m.Box({x, crate.y - 0.2f, top, 0.9f, 7.0f, 0.6f}, darkPlank, 0.1);
    for (const Vec2& p : {Vec2{4.0f, 6.1f}, Vec2{6.1f, 4.0f}, Vec2{5.0f, 5.0f}, Vec2{6.2f, 6.2f}})
        m.Ball({p.x, p.y, top + 0.4f}, 1.15, p.x == p.y ? Paint{0x5FDDF8} : Paint{0x35B9E0});
}

void StopWatch(Model& m) {
    constexpr Paint rim{0xF2663B}, darkRim{0xC9481F}, hand{0x2B3A5C};
    Facing(m, [&] {
        Shape(m, RoundedRectangle(1.5, 1.7, 0.3, {0, 4.1}), darkRim, darkRim, 1.3, 0.15);
        Shape(m, RoundedRectangle(2.7, 1.0, 0.4, {0, 4.7}), rim, darkRim, 1.6, 0.2);
        Shape(m, Placed(RoundedRectangle(1.3, 1.5, 0.3), -42, {2.9, 2.7}), rim, darkRim, 1.3, 0.2);
        Shape(m, Circle(4.1, 56, {0, -0.7}), rim, darkRim, 1.7, 0.4);
        Shape(m, Circle(3.1, 48, {0, -0.7}), white, white, 1.85, 0.1);
        Shape(m, RoundedRectangle(0.7, 2.7, 0.3, {0, 0.4}), hand, hand, 2.1, 0.1);
        Shape(m, Placed(RoundedRectangle(0.7, 2.0, 0.3), -90, {0.7, -0.7}), hand, hand, 2.1, 0.1);
    });
}
