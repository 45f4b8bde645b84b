#include "game/themes/SkyPlate.h"

#include "engine/data/Binder.h"
#include "engine/draw/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/UiRoot.h"
#include "game/themes/SkyAnimationTexture.h"
#include "game/themes/UIGradientAnimation.h"

REGISTER_COMPONENT(SkyPlate);

void SkyPlate::Bind(Binder& binder) {
    Drawable::Bind(binder);
    FIELD(horizon);
}

// By default, shows the sky of its Place.
void SkyPlate::OnFirstFrame() {
    if (Object().Get<SkyAnimationTexture>()) return;
    if (other) return SetSharedMaterial(other->SharedMaterial());
    const auto* place = Object().GetInParents<UIGradientAnimation>();
    auto* sky = place && place->tex_sky ? place->tex_sky->Object().Get<Drawable>() : nullptr;
    if (!sky) return;
    sky->OwnMaterial();
    SetSharedMaterial(sky->SharedMaterial());
}

// The size of the window, and with it the horizon, has changed.
void SkyPlate::OnLateFrame() {
    if (Seen() == m_drawnArea) return;
    m_drawnArea = Seen();
    MarkChanged();
}

Rect SkyPlate::Seen() const {
    constexpr float LAND_OVERLAP = 24;  // overlap, because the edge of the land is soft
    const auto* root = Object().GetInParents<UiRoot>();
    const float height = root ? root->Height() : 1280, width = height * Screen::Aspect();
    float bottom = -height / 2;
    if (horizon) bottom = std::max(bottom, Object().PointToLocal(horizon->Position()).y - LAND_OVERLAP);
    return {-width / 2, bottom, width, height / 2 - bottom};
}

void SkyPlate::OnFill(Geometry& geometry) {
    m_drawnArea = Seen();
    const float height = m_drawnArea.Top() * 2;
    geometry.SetTexture(Texture::White());
    geometry.AddQuad(m_drawnArea, {.f_left = 0, .f_bottom = m_drawnArea.y / height + 0.5f, .f_right = 1, .f_top = 1});
}
