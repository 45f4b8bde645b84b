#pragma once

// The player's achievements. None are loaded yet, and what isn't loaded is never written: an empty
// record would erase the stored one.
class AchievementController {
public:
    static void Save() {}
};
