#pragma once

#include "engine/draw/Drawable.h"
#include "game/themes/EnvironmentController_Base.h"

#include <vector>

class Backdrop;
class UIGradientAnimation;

// What stands behind the board: sky, two rows of roofs far away, clouds. All of it is white or plain and
// takes its colours from the country's sky and the time of day.
class SkyBackdrop : public EnvironmentController_Base {
public:
    void OnCreate() override { Instance = this; }
    void OnFirstFrame() override { Paint(); }
    void OnLateFrame() override { Paint(); }
    void Bind(Binder& binder) override;

private:
    void Paint();

    Ref<UIGradientAnimation> sky;
    Colour top, horizon;                           // by day
    std::vector<Colour> tints_top, tints_horizon;  // through the day
    Ref<Backdrop> air, ground;
    Ref<Drawable> farRoofs, nearRoofs;
    std::vector<Ref<Drawable>> clouds;
};
