#pragma once

#include "game/board/TileLightSchedules.h"
#include "game/board/TileViewsById.h"

class UIGradientAnimation;

// The board follows the time of day: its colour, and windows that light up one by one.
class BoardLights {
public:
    std::vector<LightSchedule> l_lightSch;                                   // by level from 1; higher ones as the last
    Range_Float range_night_start{3.5f, 4.2f}, range_night_end{6.2f, 7.0f};  // without a schedule
    Ref<UIGradientAnimation> sky;
    Colour color_sky;       // of the cells
    Colour color_building;  // less of it: buildings must be told apart at night

    void Begin(TileView& view);  // a tile came: it is day for it
    void Update(const TileViewsById& tiles, bool isGameOver);

    void OnCreate();
    void Bind(Binder& binder);  // as fields of the board

private:
    void UpdateNight(const TileViewsById& tiles);
    static void UpdateNight(TileView& view, const LightSchedule& schedule, float now, float day);
    void UpdateColor(bool isGameOver);
};
