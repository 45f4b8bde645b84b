/*
 * Registers the stage map and binds its showing flag.
 */
#include "game/stage/KeshStageMapComponent.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(KeshStageMapComponent);

void KeshStageMapComponent::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(b_isShowing);
}
