#pragma once

#include "engine/scene/VisibleInstance.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/records/UFOReward.h"
#include "game/session/GC_Power.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/TweenLabel.h"
#include "game/ui/UIButtonColors.h"
#include "game/ui/UIView.h"

#include <array>
#include <functional>
#include <optional>
#include <string>

class DebugTestUIPowerBtn;
class Hint;
class InputController;
class TileViewController;
class Trail;
struct MoveEvent;

// Everything around the board during a game: score, gems, tools, and the bar that confirms a tool. It contains no game
// rules.
//
// A tool that is applied to a cell has three states:
//   idle       the tool buttons are shown                  Remove(true) ->
//   waiting    the bar shows only "Cancel"                 the player taps a cell ->
//   ready      the bar also shows "Confirm" for that cell  confirm, cancel or ResetState -> idle
//
// Sources: GameComponent.cpp (set-up), ...Gems (rewards of merges), ...Keys (keyboard), ...Tools (tool buttons),
// ...Cells (tools that need a cell), ...Hints (tutorial, tips, animated fingers), ...NewBuilding (a building reached
// for the first time).
class GameComponent : public GenericMenuViewComponent {
public:
    static inline VisibleInstance<GameComponent> Instance;

    static inline Event<bool> OnShow{"GameComponent.OnShow"};  // true: it starts to show; false: to hide

    static inline Event<bool> OnRefreshed{"GameComponent.OnRefreshed"};  // true: in a stage

    using Action = std::function<void()>;

    bool b_mp = false;                 // used for a match
    bool b_showTutorial = false;       // this game shows the tutorial
    bool b_backAfterTutorial = false;  // the tutorial returns to the title
    bool b_swapping = false;           // the player selects two cells
    bool currentFree = false;          // the tool in use is free
    bool isShowLevel = false;          // buildings show their level

    // --- start and end of a game
    void Init(bool _showTutorial = false, bool _backAfterTutorial = false, bool _mp = false);
    void InitForMatch() { Init(false, false, /*_mp=*/true); }
    void ResetState();  // cancels the tool in use
    void RefreshGameUI();
    void ReFreshIconInGame();
    void PlayCloseFadeAnim();
    void PlayOpenAnim();
    void ReportModeDuration();

    // --- gems: temporary doubling, and extra gems per merge (GameComponentGems.cpp)
    void UpdateDCoin();  // starts the doubling
    void RefreshGemAdditional();
    void UpdateGemAdditionalPos();
    void PopupRewardInfo();  // toggles the explanation
    void ForcePopReward();   // closes the explanation at once

    // --- tips and new buildings (GameComponentHints.cpp)
    bool HasNewBuildingPanel() const { return anim_new_building.Get(); }
    bool IsNewBuildingShown() const;  // false while it waits for the merge animation
    void New_Building_Notif();        // shown after the merge animation (GameComponentNewBuilding.cpp)
    void ShowBuyBuilding();           // the tip at the button of the building shop
    void HideBuyTip();
    void ActiveBuildingFinger(bool visible);
    void ActiveAdBoxFinger(bool visible);  // shown briefly, and only until the box was opened once
    void DeActiveAll();
    void DisableTrail() { SetTrails(false); }
    void EnableTrail() { SetTrails(true); }

    // --- tools (GameComponentTools.cpp)
    void UpdateViaDefaultConfig();  // updates all counts at once; they also update themselves
    void UpdatePower() { UpdateViaDefaultConfig(); }
    void ResetToolUIs();
    std::array<DebugTestUIPowerBtn*, 4> Tools() const;  // null where the screen has none
    static std::optional<size_t> PressedToolKey();      // index of the tool whose key went down
    // The player is asked about a tool or selects a cell for it. Meanwhile nothing else may ask or point at anything.
    bool IsConfirmingTool() const { return go_confirm && go_confirm->IsActiveSelf(); }
    void Game_Rewind();  // called by its button
    void Game_Remove();
    void Game_Remove2();
    void Game_Upgrade();
    void ToolNotEnough(const char* tool);
    const std::string& MissingTool() const { return s_missingTool; }  // named as in its "_desc" text
    void DisableTools(std::string_view button);                       // "rewind", "remove", "rebuild", "upgrade"
    void Rewind(bool _b_isFree = false);
    void Remove2(bool _b_isFree = false);
    void Remove(bool _b_isFree, bool _b_cancellable);
    void Remove(bool _b_cancellable) { Remove(false, _b_cancellable); }
    void Upgrade(bool _b_isFree, bool _b_cancellable);
    void Upgrade(bool _b_cancellable) { Upgrade(false, _b_cancellable); }
    void Swap(bool _b_isFree = true);
    void PutBuild(Action cancel);
    void UsePowerForFree(UFOReward kind, bool _b_cancellable);
    void OpenConfirm(Action yes, Action no);
    void CloseConfirm();
    // Tools that the stage forbids.
    void CheckToolsItemWhenLevelMode();               // without animation
    void PlayBanTool();                               // with animated locks
    SceneObject* CountLabelOf(UFOReward tool) const;  // target of a flying reward; nullptr: this tool can't be stored

    // --- component functions
    void addListeners() override;
    void OnBeginShow() override;
    void OnBeginHide() override;
    void OnFinishShow() override;
    void OnCreate() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnBack() override;
    void OnEnter() override;
    void OnPause(bool paused) override;
    void OnQuit() override;
    void Bind(Binder& binder) override;

private:
    // A tool that is applied to a single cell.
    struct CellTool {
        GC::GC_Power::Type m_type;
        const char* s_icon;
        const char* s_question;  // text that asks for the cell
        const char* s_name;      // empty: no explanation and no analytics
        int (GC::GC_Power::*m_cost)() const;
    };
    static const CellTool REMOVE, UPGRADE, PUT_BUILDING;

    static TileViewController* Board();
    static GC::GC_Power& ToolRules();  // settings of the tools
    static void Show(const Ref<SceneObject>& object, bool on);
    static int HighestLevel();  // highest level in the current theme
    static bool IsInStage();

    void ApplyMatchLayout();
    void InitSingle();
    void ToggleLevels();
    void UpdateLevelSwitch();
    void ShowPrices();
    void UpdateDoubleCoin();
    static void FlyGems(const MoveEvent& move);
    void ReportVantorOnFinishShow();

    // --- keys (GameComponentKeys.cpp)
    bool DeselectSwapCell();
    void HandleToolKeys();
    void HandleTabKey(bool isOnTop);

    // --- event handlers
    void _OnMove(const MoveEvent& move);
    void _OnAnyInput();
    void _OnSwipe();
    void _OnIdle(bool rests);
    void _OnStageOpening();
    void _OnNewHighestLevel();
    void OnBeginShowEarth();
    void OnGeoCamSwitchDistantView(bool isDistant);
    void OnBeginHideView(UIView view);
    void OnFinishedHideView(UIView view);

    // --- hints
    void StartTutorial();
    void ShowTutorialStep();
    std::string LastSentence() const;
    bool IsChosenGameNext() const;
    void CloseTutorialLater();
    void KeepLastSentence();
    void EndTutorialAfter(double seconds);
    void EndTutorial();
    void SwipeHand(SceneObject& hand, Cell from, Cell to);
    void UpdateShopButton();
    void PressShop();
    Routine CloseRewardLater();
    void ShowFinger();  // shows one of the two fingers
    void ShowDueTip();
    void ExplainLevels();
    void SetTrails(bool on);

    // --- a new building
    void InitNewBuilding();
    void _OnMerge(SceneObject* tile, int level, bool reduced);
    void ShowNewBuilding(SceneObject& tile);
    void PlaceNewBuilding(const Sprite& building, const SceneObject& tile);
    void CloseNewBuilding();

    // --- tools
    bool PrepareToolUse(const char* tool, bool (GC::GC_Power::*afford)() const,
                        bool (GC::GC_Power::*canUse)(bool free));
    void StartCellTool(const CellTool& tool, bool cancellable);
    void _CellConfirm(int x, int y);  // the player tapped a cell
    void _SwapConfirm(int x, int y);
    void ShowConfirmButtons(bool yes, bool no);
    void ExplainThenUse(const char* tool, const char* icon, Action use);
    void ShowHint(const char* icon, std::vector<std::string> keys);  // texts, one per line
    void WriteHint();
    void UpdateSwapPrompt();
    void EndTool();  // after confirm, cancel or reset
    void KeepWonTool(UFOReward kind);
    void SpendWonTool();
    void CancelTool();

    std::optional<UFOReward> m_wonTool;  // a tool won on a wheel that still needs a cell

    // --- counters
    Ref<SceneObject> go_sp_TL, go_sp_BL, go_sp_B;
    Ref<Label> lbl_score, lbl_hscore;
    Ref<TweenLabel> twn_score, twn_hscore;
    Ref<GenericMenuViewBtn> btn_coins, btn_ufo;
    Ref<SceneObject> go_double_coin, go_coin_big, go_coin_small, ps_double_coin_start, ps_double_coin_end;
    Ref<Label> lbl_double_coin;
    Ref<SceneObject> go_gem_additional, go_pop_gem_additional_reward;
    Ref<Label> label_gem_additional;
    Ref<GenericMenuViewBtn> btn_gem_additional;
    Vec3 defaultGemAddationalPos;
    bool showPopReward = false;  // the explanation is open
    float duration = 0;          // seconds in the current mode, for analytics

    // --- levels shown on buildings
    Ref<ButtonColorsBase> btn_showLevel;
    Ref<SceneObject> trans_showLevel_mp;  // position during a match
    Ref<SpriteWidget> spr_showLevelState;
    bool b_isTabHeld = false;  // at the board, in the last frame

    // --- tutorial
    Ref<SceneObject> go_tutorial, go_tut1, go_tut2;
    Ref<LocalizedLabel> lbl_tutorial;
    int i_tutorialStep = 0, i_tutorialStepTotal = 3;
    bool b_repeatsLesson = false;   // the player knew how to play before
    double d_lessonClosesFrom = 0;  // game time after which a touch closes the last sentence
    std::vector<Ref<Trail>> tutorialTrails;

    // --- building shop, animated fingers, new building
    Ref<UITweenerAnimation> anim_achievementbtn;  // fades the milestones bar
    Ref<SceneObject> btn_BuyBuild;
    Ref<Hint> tip_BuyBuild, finger_build, finger_AdBox, tip_levels;
    bool b_buyTipIsDue = false, b_hasPointedAtBox = false;
    Ref<UITweenerAnimation> anim_new_building;
    Ref<GenericMenuViewBtn> btn_new_building;
    Ref<SceneObject> go_new_building;  // holds the building and its background; grows from the tile
    Ref<Sprite2DWidget> spr_new_building, spr_new_ground;
    Ref<Label> lbl_new_building;
    int i_new_building = 0;
    bool b_newBuildingIsDue = false;    // waits for the merge animation
    double d_newBuildingSeenAfter = 0;  // touches before this game time are ignored

    // --- tools
    Ref<SceneObject> go_power, go_confirm, go_desc_select;
    Ref<DebugTestUIPowerBtn> btn_rewind, btn_remove, btn_remove2, btn_upgrade;
    Ref<GenericMenuViewBtn> btn_confirm, btn_confirm_cancel;  // each in a parent that is shown and hidden
    Ref<SpriteWidget> spr_desc_select;
    Ref<Label> lbl_desc_select;
    std::vector<std::string> l_hintKeys;
    Colour col_avail, col_unavail{0.9f, 0.3f, 0.25f};
    const CellTool* m_activeCellTool = nullptr;  // the tool in use, if it is applied to a single cell
    std::string s_missingTool;
};
