#pragma once

#include <string>

// The theme in force. It remembers a switch; scenes are not changed yet.
class ThemeController {
public:
    struct UpgradeThemeData {
        int level = 0;
        int CostNeed = 0;   // tickets to the next level
        int Reward = 0;     // gems on top of each merge
    };

    static inline std::string s_theme = "US";    // the player's choice
    static inline std::string s_themeLevelMode;  // the theme of the loaded stage; empty outside stages

    static void ConfirmSwitchMap(const std::string& theme, bool switchMapPure);
    static bool IsUnlockAllTheme();
    // The row of an upgrade level, or none. There are no upgrades yet.
    static const UpgradeThemeData* ThemeData(int /*level*/) { return nullptr; }
};
