#pragma once

#include "engine/scene/Component.h"

#include <string>
#include <vector>

class ProgressBar;
class ResourceController;
class Sprite2DWidget;
class TileLightSchedules;
class UIGradientAnimation;
struct ThemeEntry;

// A country's buildings under a sky: their tint and their lights follow its time. For tuning skies.
class SkyTestObj : public Component {
public:
    bool b_show_tiles = true, b_show_tiles_light = true;
    bool b_android_tiles_color = true, b_ios_tiles_color = true;  // handed to the sky
    std::string s_themeID = "US";                                 // whose pictures d_swap takes
    Ref<ResourceController> res;
    Ref<SceneObject> go_tile, go_light, go_shadow;
    std::vector<Ref<Sprite2DWidget>> l_tile, l_tile_light;  // lights by building
    Ref<ProgressBar> slider;
    Ref<UIGradientAnimation> sky;  // none: the first one there is

    void d_swap();
    void Swap(std::string theme);
    void FollowSlider();  // the time of day
    void d_ss();          // a picture into the data folder: screenshot.png

    void OnFirstFrame() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void SwapEntry(const ThemeEntry& _entry);
    void FindSky();
    void UpdateLights();
    void UpdateLights(TileLightSchedules& schedules);
};
