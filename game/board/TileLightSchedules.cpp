#include "game/board/TileLightSchedules.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(TileLightSchedules);

void LightSchedule::Bind(Binder& binder) {
    FIELD(b_alwaysOn);
    FIELD(f_night_show_chance);
    FIELD(range_night_start);
    FIELD(range_night_end);
}

void TileLightSchedules::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_lightSch);
}
