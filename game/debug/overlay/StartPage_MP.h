#pragma once

#include "game/ui/UIButtonColors.h"

// A button that opens the page of matches.
struct StartPage_MP {
    Ref<SceneObject> parent;
    bool b_open = false;
    Ref<UIButtonColors> btn_mp;

    void Open();
    void Close() { b_open = false; }  // stays visible
    void Bind(Binder& binder);
};
