#include "game/board/TileLightSchedules.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(TileLightSchedules);

void TileLightSchedules::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_lightSch);
}
