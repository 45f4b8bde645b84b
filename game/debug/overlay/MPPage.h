#pragma once

#include "engine/widgets/Label.h"
#include "game/ui/framework/UIButtonColors.h"

// Finds a match through the older lobby, or opens one there.
struct MPPage {
    // The older lobby looks for a match on behalf of this page; whoever has one sets it.
    static inline std::function<void(MPPage&)> a_search;

    Ref<SceneObject> parent, parent_lobby;
    Ref<Label> lbl_status;
    Ref<UIButtonColors> btn_join, btn_force_start, btn_quit;
    bool b_hosting = false, b_open = false;

    void Open();
    void Close();
    void Toggle() { b_open ? Close() : Open(); }
    void OnStartMultiplayer();
    void Bind(Binder& binder);
};
