#include "game/ui/TapOnlyButton.h"

#include "engine/data/Binder.h"
#include "game/model/shell/Utils.h"

REGISTER_COMPONENT(TapOnlyButton);

void TapOnlyButton::OnPress(bool down) {
    if (down) v2_dragged = {};
}

void TapOnlyButton::OnDrag(Vec2 pixels) { v2_dragged += pixels; }

void TapOnlyButton::OnClick() {
    constexpr float MAX_DRAG_CENTIMETRES = 0.25f;
    if (Tarvik::Utils::Pixel2CM(std::hypot(v2_dragged.x, v2_dragged.y)) <= MAX_DRAG_CENTIMETRES)
        GenericMenuViewBtn::OnClick();
}
