#pragma once

// Rewards for milestones of a game. Nothing can be drawn yet.
class KeshGameAchievementController {
public:
    static bool CanDraw() { return false; }
};
