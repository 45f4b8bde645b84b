/*
 * Keeps one picture and its four corners and turns them into a single tinted quad when the
 * geometry is filled; without a picture it adds nothing.
 */
#include "game/screens/ads/clips/films/FilmSprite.h"

REGISTER_COMPONENT(FilmSprite);

void FilmSprite::Show(const Sprite* sprite, const Corners& corners) {
    // While the picture stays hidden, new corners make no visible difference, so they are neither
    // stored nor reported as a change.
    if (m_sprite == sprite && (!sprite || m_corners == corners)) return;
    m_sprite = sprite;
    m_corners = corners;
    MarkChanged();
}

void FilmSprite::OnFill(Geometry& geometry) {
    if (!m_sprite) return;
    const UvRect uv = m_sprite->Uv();
    const Colour& colour = geometry.TintColour();
    geometry.SetTexture(m_sprite->m_atlas->GetTexture());
    geometry.AddQuad(
        Geometry::Corners{m_corners[0], m_corners[1], m_corners[2], m_corners[3]},
        {Vec2{uv.f_left, uv.f_bottom}, {uv.f_right, uv.f_bottom}, {uv.f_right, uv.f_top}, {uv.f_left, uv.f_top}},
        {colour, colour, colour, colour});
}
