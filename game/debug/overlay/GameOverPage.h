/*
 * Holds the widgets of a page that leads to the result.
 */
#pragma once

#include "game/ui/UIButtonColors.h"

struct GameOverPage {
    bool b_open = false;
    Ref<SceneObject> parent;
    Ref<UIButtonColors> btn_return, btn_shareScreenshot;

    void Open();
    void Close();
    void Bind(Binder& binder);
};
