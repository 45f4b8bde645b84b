#include "game/board/ItemDropIndicator.h"

#include "engine/data/Binder.h"
#include "game/model/player/GameSettings.h"
#include "game/model/shell/ResourceController.h"
#include "game/ui/WidgetUtils.h"

REGISTER_COMPONENT(ItemDropIndicator);
REGISTER_COMPONENT(ItemDropIndicator_Tag);
REGISTER_COMPONENT(ItemDropIndicator_Highlight);

void ItemDropIndicator::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(tile);
    FIELD(ID);
}

void ItemDropIndicator::SetPosition(SceneObject& _parent, int _index) {
    constexpr float SPACING = 20;
    Tarvik::Utils::SetParentAndResetLocalTransform(_parent, Object(), true, true);
    Object().SetLocalPosition({0, SPACING * static_cast<float>(_index)});
}

// --- types

void ItemDropIndicator_Tag::Bind(Binder& binder) {
    ItemDropIndicator::Bind(binder);
    FIELD(spr_tag);
    FIELD(spr_type);
}

void ItemDropIndicator_Tag::SetDepth(int _depth, int _index) {
    const int front = _depth * GameSettings::Instance().i_indicePerLogicalDepth - 2 * _index;
    if (spr_type) spr_type->SetOrder(front + 9);
    if (spr_tag) spr_tag->SetOrder(front + 8);
}

void ItemDropIndicator_Tag::SetType(const std::string& s_theme, IndicatorType _type) {
    const ResourceController* pictures = ResourceController::Instance;
    if (spr_type && pictures) spr_type->SetSprite(pictures->GetIndicatorTag(s_theme, static_cast<int>(_type)));
}

void ItemDropIndicator_Highlight::Bind(Binder& binder) {
    ItemDropIndicator::Bind(binder);
    FIELD(spr_highlight);
}

void ItemDropIndicator_Highlight::SetDepth(int _depth, int /*_index*/) {
    if (spr_highlight) spr_highlight->SetOrder(_depth * GameSettings::Instance().i_indicePerLogicalDepth + 6);
}

void ItemDropIndicator_Highlight::SetIndex(const std::string& s_theme, int _index) {
    const ResourceController* pictures = ResourceController::Instance;
    if (spr_highlight && pictures) spr_highlight->SetSprite(pictures->GetIndicatorHighlight(s_theme, _index));
}

// --- pool

void IndicatorPool::Bind(Binder& binder) {
    FIELD(items);
    binder.Field("template", m_template);
    FIELD(parent);
}

void IndicatorPool::Fill(int count) {
    if (!m_template || !parent) return;
    while (static_cast<int>(items.size()) < count) {
        items.push_back(m_template->Object().Copy(parent, false, false).Get<ItemDropIndicator>());
    }
}

ItemDropIndicator* IndicatorPool::Get() {
    if (items.empty()) return nullptr;
    ItemDropIndicator* next = items[static_cast<size_t>(i_index)];
    i_index = (i_index + 1) % static_cast<int>(items.size());
    if (next) next->Object().SetActive(true);
    return next;
}

void IndicatorPool::Return(ItemDropIndicator& indicator) {
    if (parent) Tarvik::Utils::SetParentAndResetLocalTransform(*parent, indicator.Object(), true, true);
    indicator.Object().SetActive(false);
}
