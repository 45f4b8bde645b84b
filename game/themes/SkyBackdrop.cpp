#include "game/themes/SkyBackdrop.h"

#include "engine/data/Binder.h"
#include "game/themes/Backdrop.h"
#include "game/themes/UIGradientAnimation.h"

REGISTER_COMPONENT(SkyBackdrop);

void SkyBackdrop::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(sky);
    FIELD(top);
    FIELD(horizon);
    FIELD(tints_top);
    FIELD(tints_horizon);
    FIELD(air);
    FIELD(ground);
    FIELD(farRoofs);
    FIELD(nearRoofs);
    FIELD(clouds);
}

void SkyBackdrop::Paint() {
    constexpr float ROOFS = 0.82f, FAR = 0.35f, NEAR = 0.6f, CLOUDS = 0.43f;
    if (!sky) return;
    const Colour above = top * sky->Blend(tints_top), below = horizon * sky->Blend(tints_horizon);
    if (air) air->SetColours(above, below);
    if (ground) ground->SetColours(below, below * Colour{0.97f, 0.95f, 0.95f});
    const Colour roofs = above * Colour{ROOFS, ROOFS, ROOFS};
    if (farRoofs) farRoofs->SetColour(roofs.WithAlpha(FAR));
    if (nearRoofs) nearRoofs->SetColour(roofs.WithAlpha(NEAR));
    for (const Ref<Drawable>& cloud : clouds) {
        if (cloud) cloud->SetColour(sky->currentBlend.WithAlpha(CLOUDS));
    }
}
