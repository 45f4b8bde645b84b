#pragma once

#include "game/ui/UIButtonColors.h"

// Postpones the saucer to its next interval, and pays 1,000 gems for a video.
struct UfoPage {
    Ref<SceneObject> go_parent;
    Ref<UIButtonColors> btn_1, btn_2, btn_3;  // without function
    Ref<UIButtonColors> btn_AD, btn_close;

    void Open();
    void Close();
    void WatchAds();
    void WatchedAds();
    void Bind(Binder& binder);
};
