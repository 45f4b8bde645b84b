#include "game/board/TileSelectorView.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(TileSelectorView);

void TileSelectorView::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(anim);
    FIELD(btn);
    FIELD(tile);
    FIELD(btn_building);
}

void TileSelectorView::SetCallback(const std::function<void()>& action) {
    for (UIButtonColors* button : {btn.Get(), btn_building.Get()}) {
        if (button) button->SetCallback(action);
    }
}

// Smaller than the picture, because its edges overlap the objects behind.
void TileSelectorView::FitTo(const TileView* building) {
    constexpr float WIDTH_SHARE = 0.6f, HEIGHT_SHARE = 0.85f;
    if (!btn_building) return;
    const Sprite* picture = building && building->spr_building ? building->spr_building->GetSprite() : nullptr;
    btn_building->Object().SetActive(picture);
    auto* widget = btn_building->Object().Get<Widget>();
    if (!picture || !widget) return;
    const Rect seen = picture->VisiblePart();
    widget->SetPivot({0.5f, 0});
    widget->SetSize(static_cast<int>(seen.width * WIDTH_SHARE), static_cast<int>(seen.height * HEIGHT_SHARE));
    btn_building->Object().SetLocalPosition(building->spr_building->Object().LocalPosition() + Vec3{0, seen.y});
}
