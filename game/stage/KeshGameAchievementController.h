#pragma once

#include <functional>

// Rewards for milestones of a game. Nothing can be drawn yet.
class KeshGameAchievementController {
public:
    static inline std::function<void()> OnCloseUI;   // once the draw is closed

    static bool CanDraw() { return false; }
};
