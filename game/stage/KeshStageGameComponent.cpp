/*
 * Registers the stage component and binds its effects pool and showing flag.
 */
#include "game/stage/KeshStageGameComponent.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(KeshStageGameComponent);

void KeshStageGameComponent::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(vfxPool);
    FIELD(b_isShowing);
}
