#pragma once

#include "engine/scene/Component.h"
#include "game/records/Range_Float.h"

#include <vector>

// When the windows of a building level light up and go out, in hours of the theme's sky.
struct LightSchedule {
    bool b_alwaysOn = false;
    float f_night_show_chance = 1;
    Range_Float range_night_start, range_night_end;  // beyond the last tint: in the next day
    void Bind(Binder& binder);
};

// Those of a theme, from level 1. Beside the sky's animation.
class TileLightSchedules : public Component {
public:
    std::vector<LightSchedule> l_lightSch;

    void Bind(Binder& binder) override;
};
