#pragma once

#include "engine/scene/Component.h"

// The player's achievements. None are loaded yet, and what isn't loaded is never written: an empty
// record would erase the stored one.
class AchievementController : public Component {
public:
    static inline Ref<AchievementController> Instance;
    void Init() {}
    static void Save() {}

    void OnCreate() override { Instance = this; }
};
