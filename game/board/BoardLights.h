#pragma once

#include "game/board/TileLightSchedules.h"
#include "game/board/TileViewsById.h"

class UIGradientAnimation;

// Adapts the board to the time of day: its colours, and the lights in windows.
class BoardLights {
public:
    std::vector<LightSchedule> l_lightSch;  // by level, starting at 1; the last one is used for higher levels
    Range_Float range_night_start{3.5f, 4.2f}, range_night_end{6.2f, 7.0f};  // used without a schedule
    Ref<UIGradientAnimation> sky;
    Colour color_sky;       // of the cells
    Colour color_building;  // weaker, so that buildings can be distinguished at night

    void Begin(TileView& view);  // resets a new tile to daylight
    void Update(const TileViewsById& tiles, bool isGameOver);
    float LitShare() const;  // of all buildings, 0 to 1
    static Colour OnBuildings(Colour light);

    void OnCreate();
    void Bind(Binder& binder);  // adds its fields to those of the board

private:
    void UpdateNight(const TileViewsById& tiles);
    static void UpdateNight(TileView& view, const LightSchedule& schedule, float now, float day);
    void UpdateColor(bool isGameOver);
};
