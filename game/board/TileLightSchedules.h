#pragma once

#include "game/board/TileViewController.h"

// When a theme's windows light up, by building level. Beside the sky's animation.
class TileLightSchedules : public Component {
public:
    std::vector<TileViewController::LightSchedule> l_lightSch;

    void Bind(Binder& binder) override;
};
