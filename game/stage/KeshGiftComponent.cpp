/*
 * Registers the gift component and binds its gem target and showing flag.
 */
#include "game/stage/KeshGiftComponent.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(KeshGiftComponent);

void KeshGiftComponent::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(go_Diamond_E);
    FIELD(b_isShowing);
}
