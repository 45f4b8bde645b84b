#include "game/ui/StillButton.h"

#include "engine/data/Binder.h"
#include "game/model/shell/Utils.h"

REGISTER_COMPONENT(StillButton);

void StillButton::OnPress(bool down) {
    if (down) v2_dragged = {};
}

void StillButton::OnDrag(Vec2 pixels) { v2_dragged += pixels; }

void StillButton::OnClick() {
    constexpr float MAXIMUM = 0.25f;  // centimetres
    if (Tarvik::Utils::Pixel2CM(std::hypot(v2_dragged.x, v2_dragged.y)) <= MAXIMUM) GenericMenuViewBtn::OnClick();
}
