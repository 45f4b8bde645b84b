#include "game/board/TileSelectorView.h"

#include "engine/data/Binder.h"
#include "game/model/player/GameSettings.h"

REGISTER_COMPONENT(SpriteOutline);
REGISTER_COMPONENT(TileSelectorView);

void TileSelectorView::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(anim);
    FIELD(btn);
    FIELD(tile);
    FIELD(btn_building);
    FIELD(template_mark);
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

void TileSelectorView::UpdateLogicalDepth(int cellDepth) {
    constexpr int FRONT = 8;  // above the tile of its cell, below those in front
    if (tile) tile->UpdateLogicalDepth(cellDepth + FRONT);
    i_groundOrder = cellDepth * GameSettings::Instance().i_indicePerLogicalDepth;
}

// The mark is drawn on the ground, behind the building. There is no drawing order between these two, so it has that of
// the ground and is created anew each time: of equal orders, the newest is in front.
void TileSelectorView::SetChosen(bool isChosen, const TileView* building) {
    if (template_mark && isChosen != (m_mark != nullptr)) {
        if (m_mark) m_mark->Destroy();
        m_mark = isChosen ? &template_mark->Copy(&Object(), false, true) : nullptr;
        if (m_mark) {
            for (Drawable* part : m_mark->GetAllInChildren<Drawable>()) part->SetOrder(i_groundOrder);
        }
    }
    if (!m_mark) return;
    const Sprite* picture = building && building->spr_building ? building->spr_building->GetSprite() : nullptr;
    for (SpriteOutline* line : m_mark->GetAllInChildren<SpriteOutline>()) line->SetSprite(picture);
    if (auto* frame = m_mark->GetInChildren<SpriteWidget>(true)) frame->Object().SetActive(!picture);
}

// --- the outline

void SpriteOutline::Bind(Binder& binder) {
    SpriteRenderer::Bind(binder);
    FIELD(f_thickness);
}

Rect SpriteOutline::LocalBounds() {
    const Rect area = SpriteRenderer::LocalBounds();
    return {area.x - f_thickness, area.y - f_thickness, area.width + 2 * f_thickness, area.height + 2 * f_thickness};
}

void SpriteOutline::OnFill(Geometry& geometry) {
    constexpr int COPIES = 32;  // gapless even around thin poles
    if (!GetSprite()) return;
    const Rect area = SpriteRenderer::LocalBounds();
    for (int i = 0; i < COPIES; ++i) {
        const float angle = 2 * Maths::PI * static_cast<float>(i) / COPIES;
        const Vec2 by = Vec2{std::cos(angle), std::sin(angle)} * f_thickness;
        geometry.AddSprite(*GetSprite(), {area.x + by.x, area.y + by.y, area.width, area.height});
    }
}
