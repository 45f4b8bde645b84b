#pragma once

#include "game/ui/UIButtonColors.h"

// Sends the saucer away for its next interval, and pays 1,000 gems for a film.
struct UfoPage {
    Ref<SceneObject> go_parent;
    Ref<UIButtonColors> btn_1, btn_2, btn_3;  // do nothing
    Ref<UIButtonColors> btn_AD, btn_close;

    void Open();
    void Close();
    void WatchAds();
    void WatchedAds();
    void Bind(Binder& binder);
};
