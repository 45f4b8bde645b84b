#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

#include <functional>
#include <string>
#include <vector>

class SceneObject;
enum class LoadMode;

// One change of place, as its phases see it.
struct ThemeChange {
    std::string theme;
    bool autoStart = false;  // a new game begins there
    bool pure = false;       // only the scene changes: record and session stay as they are
    bool levelMode = false;  // the place of a stage: the player's choice stays
    bool hasFailed = false;  // the place isn't there: this leads back to the old one
};

// The theme in force, and the way from one to the next. Each country is a scene, "game_" and its code, that
// holds board, backdrop, screens and session; a match has one more. This lives in the scene "start" and
// outlives them all.
//
//   ConfirmSwitchMap("RU", false)
//     OnConfirm         popups close, clouds come
//     one second later
//     OnLeaveScene      whoever outlives the scene takes what it needs
//                       ... the old scene goes, its pictures too; the new one lies below "SP", switched off
//     OnSceneArrived    its objects are there, and not yet shown
//     OnResetSession    one frame after it shows
//     OnFinishChangingTheme
//     OnEnterScene      a game begins, or the one that waited goes on
//
// The newest request wins: each stops what is still running here.
class ThemeController : public Component {
public:
    struct UpgradeThemeData {
        int level = 0;
        int CostNeed = 0;  // tickets to the next level
        int Reward = 0;    // gems on top of each merge
    };

    static inline Ref<ThemeController> Instance;

    static inline Event<> OnConfirm{"ThemeController.OnConfirm"};
    static inline Event<const ThemeChange&> OnLeaveScene{"ThemeController.OnLeaveScene"};
    static inline Event<> OnSceneArrived{"ThemeController.OnSceneArrived"};
    static inline Event<const ThemeChange&> OnResetSession{"ThemeController.OnResetSession"};
    static inline Event<> OnFinishChangingTheme{"ThemeController.OnFinishChangingTheme"};
    static inline Event<const ThemeChange&> OnEnterScene{"ThemeController.OnEnterScene"};
    static inline Event<bool> OnMatchSceneLoaded{"ThemeController.OnMatchSceneLoaded"};  // false: it can't be
    static inline Event<> OnSwitchedRoot{"ThemeController.OnSwitchedRoot"};              // single play and match
    static inline Event<int> OnTicketsMissing{"ThemeController.OnTicketsMissing"};       // as many are needed
    static inline std::function<void()> OnFinishChangedThemePure;  // runs once, after a pure change

    // Read everywhere, also where no scenes change.
    static inline std::string s_theme = "US";    // the player's choice
    static inline std::string s_themeLevelMode;  // the theme of the loaded stage; empty outside stages
    static inline bool EndThemeTrial = false;    // the next change leads to the title
    static inline bool AllThemeUnlocked = false;
    static inline bool b_mp = false, b_hasMP = false;  // a match's scene is in force, is loaded

    // Scenes that are still on their way. All clear once the first theme is in.
    static inline bool b_pendingSPScene = true, b_pendingMPScene = true, b_pendingBothScene = true;
    static bool IsPending() { return b_pendingSPScene || b_pendingMPScene || b_pendingBothScene; }

    // Whose pictures the board shows: those of the loaded scene, in a match those of the own character.
    static const std::string& GetTheme();
    static inline std::function<const std::string*()> a_themeOfMatch;  // none outside a match
    static bool CompareWorlTheme();  // another theme's scene is loaded than the player's
    static bool IsUnlockAllTheme();

    Ref<SceneObject> go_ss;  // shows that the first place is on its way

    // --- changes. Without scenes (rules alone) the choice is only remembered.
    static void ConfirmSwitchMap(const std::string& theme, bool switchMapPure);
    void ChangeThemeAfter(const std::string& theme, bool autoStart, bool switchMapPure);
    void ChangeThemeAfterWithLevelMode(const std::string& theme, bool autoStart);
    void AddMPScene(float seconds);
    static bool SwitchThemeByMode(bool mp);  // false: it is so already

    // --- upgrades
    static inline std::vector<UpgradeThemeData> UPgradeThemeDataList;
    static const UpgradeThemeData* ThemeData(int level);  // its row, or none
    static int MaxThemeUpgradeLevel() { return static_cast<int>(UPgradeThemeDataList.size()) - 1; }
    // Pays tickets; the callback hears true, and only when it worked.
    static void UpgradeTheme(const std::string& theme, const std::function<void(bool)>& callback);

    void OnCreate() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    Routine StartChangeTheme();
    Routine Change(ThemeChange change);
    Routine FinishChange(ThemeChange change);
    Routine LoadMPScene(float seconds);
    void Arrive(ThemeChange change);
    void GoBack(ThemeChange change);
    void ChangeThemeFromStart(const std::string& theme);
    std::vector<std::string> PendingScenes(const std::string& theme) const;
    void d_ConfirmSwitchMap(std::string theme, bool switchMapPure);  // by name
    void ShowRoot(bool mp) const;
    void SwitchRoot(bool mp);
    void _OnSceneLoaded(std::string name, LoadMode mode);
    static void ParseUpgrades();

    Ref<SceneObject> trans_SP, trans_MP;  // the roots of the theme's and the match's objects
    std::string s_before;                 // the theme whose scene was left last
};
