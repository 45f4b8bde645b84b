#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <string>

// The player's achievements. None are loaded yet, and what isn't loaded is never written: an empty
// record would erase the stored one.
class AchievementController : public Component {
public:
    static inline Ref<AchievementController> Instance;
    static inline Event<std::string> OnCompletedAchievement{"AchievementController.OnCompletedAchievement"};
    static constexpr bool b_available = false;  // a reward can be claimed
    void Init() {}
    static void Save() {}

    void OnCreate() override { Instance = this; }
};
