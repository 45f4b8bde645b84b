#pragma once

#include "game/screens/economy/wheel/WheelController.h"
#include "game/ui/UIButtonColors.h"

// A wheel that other pages can show and spin.
struct WheelPage {
    Ref<WheelController> wheel;
    Ref<UIButtonColors> btn;
    std::function<void()> OnDone;

    void Bind(Binder& binder);
};
