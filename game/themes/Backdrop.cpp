/*
 * Draws one quad whose colour runs from the drawable's own colour at the top edge to a second
 * colour at the bottom. SetColours stores both, and OnFill turns them into corner colours.
 */
#include "game/themes/Backdrop.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(Backdrop);

void Backdrop::Bind(Binder& binder) {
    Drawable::Bind(binder);
    binder.Field("size", v2_size);
    binder.Field("below", m_lowerColour);
}

void Backdrop::SetColours(Colour above, Colour below) {
    SetColour(above);
    if (m_lowerColour == below) return;
    m_lowerColour = below;
    MarkChanged();
}

void Backdrop::OnFill(Geometry& geometry) {
    const float side = v2_size.x / 2;
    geometry.SetTexture(Texture::White());
    // The object's position is the middle of the top edge: with the default size, x runs from
    // -2000 to 2000 and y from -1000 to 0.
    geometry.AddQuad({Vec3{-side, -v2_size.y}, {side, -v2_size.y}, {side, 0}, {-side, 0}}, {},
                     {m_lowerColour, m_lowerColour, GetColour(), GetColour()});
}
