#include "game/board/ItemDropIndicator.h"

#include "engine/data/Binder.h"
#include "game/ui/framework/WidgetUtils.h"

REGISTER_COMPONENT(ItemDropIndicator);

void ItemDropIndicator::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(tile);
    FIELD(ID);
}

void ItemDropIndicator::SetPosition(SceneObject& _parent, int _index) {
    constexpr float STEP = 20;
    Tarvik::Utils::SetParentAndResetLocalTransform(_parent, Object(), true, true);
    Object().SetLocalPosition({0, STEP * static_cast<float>(_index)});
}

void IndicatorPool::Bind(Binder& binder) {
    FIELD(items);
    FIELD(parent);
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
