#include "game/stage/KeshStageGameComponent.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(KeshStageGameComponent);

void KeshStageGameComponent::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("vfxPool", vfxPool);
    binder.Field("b_isShowing", b_isShowing);
}
