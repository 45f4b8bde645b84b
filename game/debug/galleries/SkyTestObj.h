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

// The buildings of a country below a sky, tinted and lit according to the time. Used to tune skies.
class SkyTestObj : public Component {
public:
    bool b_show_tiles = true, b_show_tiles_light = true;
    bool b_android_tiles_color = true, b_ios_tiles_color = true;  // passed to the sky
    std::string s_themeID = "US";                                 // country whose pictures d_swap uses
    Ref<ResourceController> res;
    Ref<SceneObject> go_tile, go_light, go_shadow;
    std::vector<Ref<Sprite2DWidget>> l_tile, l_tile_light;  // the lights, by building
    Ref<ProgressBar> slider;
    Ref<UIGradientAnimation> sky;  // null: the first one found

    void d_swap();
    void Swap(std::string theme);
    void ApplySlider();  // sets the time of day
    void d_ss();         // saves screenshot.png in the data folder

    void OnFirstFrame() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void SwapEntry(const ThemeEntry& _entry);
    void FindSky();
    void UpdateLights();
    void UpdateLights(TileLightSchedules& schedules);
};
