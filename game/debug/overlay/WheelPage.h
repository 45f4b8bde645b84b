#pragma once

#include "game/economy/wheel/WheelController.h"
#include "game/ui/framework/UIButtonColors.h"

// A wheel, to be turned by whoever shows it.
struct WheelPage {
    Ref<WheelController> wheel;
    Ref<UIButtonColors> btn;
    std::function<void()> OnDone;

    void Bind(Binder& binder);
};
