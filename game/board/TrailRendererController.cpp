/*
 * Registers the component and binds its list of template trails by name.
 */
#include "game/board/TrailRendererController.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(TrailRendererController);

void TrailRendererController::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("trail_forCopy", trail_forCopy);
}
