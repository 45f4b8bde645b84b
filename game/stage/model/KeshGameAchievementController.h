#pragma once

#include "engine/scene/Component.h"

#include <functional>

// Rewards for milestones of a game. Nothing can be drawn yet.
class KeshGameAchievementController : public Component {
public:
    static inline Ref<KeshGameAchievementController> Instance;
    static inline std::function<void()> OnCloseUI;  // once the draw is closed

    void Init() {}
    static bool CanDraw() { return false; }
    static bool CanGetRewardByAds() { return false; }
    static bool NeedShowTutorial() { return false; }

    void OnCreate() override { Instance = this; }
};
