#pragma once

#include "game/ui/UIButtonColors.h"

// The offer to continue when the board is stuck. Its video only closes the page.
struct ContinuePage {
    Ref<SceneObject> parent;
    bool b_open = false;
    Ref<UIButtonColors> btn_continue, btn_finish;

    void Open();
    void Close();
    void Continue();
    void Continued() { Close(); }
    void Finish();
    void Bind(Binder& binder);
};
