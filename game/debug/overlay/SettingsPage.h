#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/widgets/Grid.h"
#include "game/debug/overlay/DebugUISliderItem.h"
#include "game/themes/UIGradientAnimation.h"
#include "game/ui/UIButtonColors.h"

#include <string>
#include <vector>

class DebugTestUIController;

// Switches that disable parts of the game, and the settings of computer players.
struct SettingsPage {
    struct SettingsOptBtns {
        Ref<UIButtonColors> btn_anim, btn_dot, btn_particle, btn_sky, btn_score, btn_sfx, btn_gem, btn_save,
            btn_timestep, btn_input_ai, btn_input_random, btn_input_detect, btn_UI, btn_tile, btn_banner, btn_reset,
            btn_ufo, btn_gc, btn_stat;
        // The objects that the switches show and hide. Lists belong to the current scene, see RefreshReferences.
        Ref<SceneObject> go_anim, go_dot;
        std::vector<Ref<SceneObject>> l_particle, l_sky;
        Ref<SceneObject> go_sky_off;
        std::vector<Ref<SceneObject>> l_UI;
        Ref<SceneObject> go_stat;
        Ref<SceneObject> go_globalUI;  // tagged "GlobalUI"; stored because inactive objects can't be found by tag
        bool b_anim = false, b_dot = false, b_particle = false, b_sky = false, b_score = false, b_sfx = false,
             b_gem = false, b_save = false, b_timestep = false, b_input_ai = false, b_input_rand = false,
             b_input_detect = false, b_UI = false, b_tile = false, b_banner = false, b_ufo = false, b_gc = false,
             b_stat = false;

        void Bind(Binder& binder);
    };

    bool b_mp = false;  // shows the settings of computer players
    Ref<SceneObject> parent;
    Ref<Table> grid;
    Ref<SceneObject> item, item_empty, item_label;
    Ref<UIGradientAnimation> sky;
    Ref<UIButtonColors> btn_gameover, btn_ufo, btn_time, btn_weather;
    SettingsOptBtns opts;

    void Init(DebugTestUIController* controller);
    DebugUISliderItem* AddSettingsItem(const std::string& name, float from, float to, DebugUISliderItem::Getter getter,
                                       DebugUISliderItem::Setter setter, int decPlace);
    void AddEmpty() { AddRow(item_empty); }
    void AddLabel(const std::string& text);

    // Another country was loaded: hides the same parts there.
    void RefreshReferences();

    void Bind(Binder& binder);

private:
    struct Toggle;
    static const std::vector<Toggle>& Toggles();
    void Press(const Toggle& toggle);
    void Show(const Toggle& toggle) const;
    void WireToggles();
    void WireActions();
    void AddOpponentSettings();
    SceneObject* AddRow(const Ref<SceneObject>& pattern);

    bool b_hasOpponentSettings = false;
};
