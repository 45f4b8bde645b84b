/*
 * Declares a page whose scene references must be bound before Open shows and wires them.
 */
#pragma once

#include "game/ui/UIButtonColors.h"

// Offers 500 gems for a video.
struct ShopPage {
    Ref<SceneObject> go_parent;
    Ref<UIButtonColors> btn_AD;
    Ref<SceneObject> go_AD;
    Ref<UIButtonColors> btn_close;

    void Open();
    void Close();
    void WatchAds();
    void WatchedAds();
    void Bind(Binder& binder);
};
