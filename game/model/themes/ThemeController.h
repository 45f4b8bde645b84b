#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

#include <functional>
#include <string>
#include <vector>

class SceneObject;
enum class LoadMode;

// A theme change, passed to the events of its phases.
struct ThemeChange {
    std::string theme;
    bool autoStart = false;  // start a new game afterwards
    bool pure = false;       // change only the scene; keep record and session
    bool levelMode = false;  // theme of a stage; the player's selected theme stays
    bool hasFailed = false;  // the scene couldn't be loaded; this change returns to the previous one
};

// Manages the current theme and theme changes. Each country is a scene ("game_" and its code) with board, backdrop,
// screens and session; matches have an additional scene. This component lives in the scene "start" and survives all
// theme changes.
//
//   ConfirmSwitchMap("RU", false)
//     OnConfirm         popups close, clouds appear
//     one second later
//     OnLeaveScene      surviving objects save what they need from the old scene
//                       ... the old scene and its pictures are unloaded; the new one is loaded below "SP", inactive
//     OnSceneArrived    its objects exist, but aren't visible yet
//     OnResetSession    one frame after it became visible
//     OnFinishChangingTheme
//     OnEnterScene      starts a new game or resumes the paused one
//
// The newest request wins: it stops all running changes.
class ThemeController : public Component {
public:
    struct UpgradeThemeData {
        int level = 0;
        int CostNeed = 0;  // tickets for the next level
        int Reward = 0;    // additional gems per merge
    };

    static inline Ref<ThemeController> Instance;

    static inline Event<const std::string&> OnConfirm{"ThemeController.OnConfirm"};
    static inline Event<const ThemeChange&> OnLeaveScene{"ThemeController.OnLeaveScene"};
    static inline Event<> OnSceneArrived{"ThemeController.OnSceneArrived"};
    static inline Event<const ThemeChange&> OnResetSession{"ThemeController.OnResetSession"};
    static inline Event<> OnFinishChangingTheme{"ThemeController.OnFinishChangingTheme"};
    static inline Event<const ThemeChange&> OnEnterScene{"ThemeController.OnEnterScene"};
    static inline Event<bool> OnMatchSceneLoaded{"ThemeController.OnMatchSceneLoaded"};  // false: failed to load
    static inline Event<> OnSwitchedRoot{"ThemeController.OnSwitchedRoot"};         // between single play and match
    static inline Event<int> OnTicketsMissing{"ThemeController.OnTicketsMissing"};  // required number of tickets
    static inline std::function<void()> OnFinishChangedThemePure;                   // called after a pure change

    // Also used where scenes never change.
    static inline std::string s_theme = "US";    // the player's selected theme
    static inline std::string s_themeLevelMode;  // the theme of the loaded stage; empty outside stages
    static inline bool EndThemeTrial = false;    // the next change leads to the title screen
    static inline bool AllThemeUnlocked = false;
    static inline bool b_mp = false, b_hasMP = false;  // the match scene is active; is loaded

    // Scenes that are still loading. All false once the first theme has been loaded.
    static inline bool b_pendingSPScene = true, b_pendingMPScene = true, b_pendingBothScene = true;
    static bool IsPending() { return b_pendingSPScene || b_pendingMPScene || b_pendingBothScene; }

    // The theme whose pictures the board shows: that of the loaded scene, or in a match that of the player's character.
    static const std::string& GetTheme();
    static inline std::function<const std::string*()> a_themeOfMatch;  // null outside matches
    static bool CompareWorlTheme();  // whether the loaded scene's theme differs from the player's selected one
    static bool IsUnlockAllTheme();

    Ref<SceneObject> go_ss;  // shown while the first theme is loading

    // --- changes. Without scenes (when only the rules run), these only store the selection.
    static void ConfirmSwitchMap(const std::string& theme, bool switchMapPure);
    void ChangeThemeAfter(const std::string& theme, bool autoStart, bool switchMapPure);
    void ChangeThemeAfterWithLevelMode(const std::string& theme, bool autoStart);
    void AddMPScene(float seconds);
    static bool SwitchThemeByMode(bool mp);  // returns false if nothing changes

    // --- upgrades
    static inline std::vector<UpgradeThemeData> UPgradeThemeDataList;
    static const UpgradeThemeData* ThemeData(int level);  // null if the level doesn't exist
    static int MaxThemeUpgradeLevel() { return static_cast<int>(UPgradeThemeDataList.size()) - 1; }
    // Pays with tickets. The callback is only called on success, with true.
    static void UpgradeTheme(const std::string& theme, const std::function<void(bool)>& callback);

    void OnCreate() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    Routine StartChangeTheme();
    Routine Change(ThemeChange change);
    Routine FinishChange(ThemeChange change);
    Routine LoadMPScene(float seconds);
    void OnScenesLoaded(ThemeChange change);
    void RevertChange(ThemeChange change);
    void ChangeThemeFromStart(const std::string& theme);
    std::vector<std::string> PendingScenes(const std::string& theme) const;
    void d_ConfirmSwitchMap(std::string theme, bool switchMapPure);  // for calls by name
    void ShowRoot(bool mp) const;
    void SwitchRoot(bool mp);
    void _OnSceneLoaded(std::string name, LoadMode mode);
    static void ParseUpgrades();

    Ref<SceneObject> trans_SP, trans_MP;  // root objects of the theme's and the match's scene
    std::string s_previousTheme;          // theme of the last scene that was left
};
