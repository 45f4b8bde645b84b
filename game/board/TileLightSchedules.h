#pragma once

#include "engine/scene/Component.h"
#include "game/records/Range_Float.h"

#include <vector>

// When the windows of a building level are lit, in units of the sky's time.
struct LightSchedule {
    bool b_alwaysOn = false;
    float f_night_show_chance = 1;
    Range_Float range_night_start, range_night_end;  // values after the last moment belong to the next day
    void Bind(Binder& binder);
};

// The schedules of a country, starting at level 1. Added to the object with the sky's animation.
class TileLightSchedules : public Component {
public:
    std::vector<LightSchedule> l_lightSch;

    void Bind(Binder& binder) override;
};
