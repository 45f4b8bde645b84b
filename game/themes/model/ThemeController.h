#pragma once

#include "engine/base/Event.h"

#include <functional>
#include <string>

// The theme in force. Its scene is loaded once, at the start: a switch is only remembered so far.
class ThemeController {
public:
    struct UpgradeThemeData {
        int level = 0;
        int CostNeed = 0;  // tickets to the next level
        int Reward = 0;    // gems on top of each merge
    };

    static inline Event<> OnFinishChangingTheme{"ThemeController.OnFinishChangingTheme"};
    static inline std::function<void()> OnFinishChangedThemePure;  // what goes on after a switch, once

    static inline std::string s_theme = "US";          // the player's choice
    static inline std::string s_themeLevelMode;        // the theme of the loaded stage; empty outside stages
    static inline bool EndThemeTrial = false;          // the next switch leads to the title
    static inline bool b_mp = false, b_hasMP = false;  // a match's scene is in force, is loaded

    // Scenes that are still on their way. All clear once the first theme is in.
    static inline bool b_pendingSPScene = true, b_pendingMPScene = true, b_pendingBothScene = true;
    static void SetPending(bool on) { b_pendingSPScene = b_pendingMPScene = b_pendingBothScene = on; }
    static bool IsPending() { return b_pendingSPScene || b_pendingMPScene || b_pendingBothScene; }

    // Whose pictures the board shows: those of the loaded scene.
    static const std::string& GetTheme();
    static void ConfirmSwitchMap(const std::string& theme, bool switchMapPure);
    // False: the scenes are already those of single play, or of a match.
    static bool SwitchThemeByMode(bool /*mp*/) { return false; }
    static bool CompareWorlTheme() { return false; }  // another theme's scene is loaded than the player's
    static bool IsUnlockAllTheme();
    // The row of an upgrade level, or none. There are no upgrades yet.
    static const UpgradeThemeData* ThemeData(int /*level*/) { return nullptr; }
};
