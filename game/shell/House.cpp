/*
 * Draws the houses and the two-coloured backdrop from plain quads. A house ages frame by frame and
 * is redrawn until it has risen; the backdrop changes only when its colours do.
 */
#include "game/shell/House.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(House);
REGISTER_COMPONENT(Backdrop);

void House::Bind(Binder& binder) {
    Drawable::Bind(binder);
    binder.Field("f_height", f_height);
    binder.Field("f_width", f_width);
    binder.Field("f_seconds", f_seconds);
    binder.Field("f_delay", f_delay);
    binder.Field("windows", m_windows);
}

void House::OnEnable() {
    Drawable::OnEnable();
    // A negative age is the waiting time: with a delay of 0.1, the third sibling starts at -0.2
    // seconds.
    f_age = -f_delay * static_cast<float>(Object().SiblingIndex());
}

void House::OnFrame() {
    if (f_age >= f_seconds) return;
    f_age += Clock::FrameTime();
    MarkChanged();
}

void House::OnFill(Geometry& geometry) {
    // Clamping keeps a waiting house at height 0. Halfway through, rest is 0.5 and the height 40 *
    // 0.875 = 35.
    const float rest = 1 - Maths::Clamp01(f_age / f_seconds);
    const float height = f_height * (1 - rest * rest * rest);   // quick at first, then settling
    if (height <= 0) return;

    constexpr UvRect ANYWHERE{};
    // The roof comes out of the ground first: at height 10 there is no wall yet, at 40 the roof
    // takes 17 and the wall 23.
    const float left = -f_width / 2, roof = std::min(f_width / 2, height);
    const float wall = height - roof;
    geometry.SetTexture(Texture::White());
    geometry.AddQuad(Rect{left, 0, f_width, wall}, ANYWHERE);
    const Colour slate = GetColour() * Colour{0.62f, 0.55f, 0.62f};
    // The last two corners meet at the ridge, which makes the quad a triangle.
    geometry.AddQuad({Vec3{left - 2, wall}, {-left + 2, wall}, {0, height}, {0, height}}, {},
                     {slate, slate, slate, slate});

    constexpr float STOREY = 24, PANE = 7;
    for (float y = STOREY / 2; y + PANE < wall; y += STOREY) {
        for (const float x : {-PANE * 1.5f, PANE * 0.5f}) {
            geometry.AddQuad(Rect{x, y, PANE, PANE * 1.4f}, ANYWHERE, m_windows);
        }
    }
}

void Backdrop::Bind(Binder& binder) {
    Drawable::Bind(binder);
    binder.Field("size", v2_size);
    binder.Field("below", m_below);
}

void Backdrop::SetColours(Colour above, Colour below) {
    SetColour(above);
    if (m_below == below) return;
    m_below = below;
    MarkChanged();
}

void Backdrop::OnFill(Geometry& geometry) {
    const float side = v2_size.x / 2;
    geometry.SetTexture(Texture::White());
    // Corners and colours share one order, the lower edge first.
    geometry.AddQuad({Vec3{-side, -v2_size.y}, {side, -v2_size.y}, {side, 0}, {-side, 0}}, {},
                     {m_below, m_below, GetColour(), GetColour()});
}
