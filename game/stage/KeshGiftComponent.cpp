#include "game/stage/KeshGiftComponent.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(KeshGiftComponent);

void KeshGiftComponent::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("go_Diamond_E", go_Diamond_E);
    binder.Field("b_isShowing", b_isShowing);
}
