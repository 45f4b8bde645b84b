#pragma once

#include "engine/scene/Component.h"

// Reminders while the game is closed. None are sent.
class NotificationLogic : public Component {
public:
    static inline Ref<NotificationLogic> Instance;
    void Init() {}

    void OnCreate() override { Instance = this; }
};
