#include "engine/widgets/TouchListener.h"

#include "engine/widgets/Collider.h"

namespace {

Collider* ColliderOf(const TouchListener& listener) {
    const auto* component = dynamic_cast<const Component*>(&listener);
    return component ? component->Object().Get<Collider>() : nullptr;
}

}  // namespace

void TouchListener::SetPressable(bool pressable) {
    Collider* collider = ColliderOf(*this);
    if (!collider || collider->b_isPressable == pressable) return;
    collider->b_isPressable = pressable;
    for (TouchListener* listener : collider->Object().GetAll<TouchListener>()) listener->OnPressable(pressable);
}

bool TouchListener::IsPressable() const {
    const Collider* collider = ColliderOf(*this);
    return !collider || collider->IsPressable();
}
