#pragma once

#include "engine/scene/Shown.h"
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
#include <string>

class DebugTestUIPowerBtn;
class InputController;
class TileViewController;
class Trail;
struct MoveEvent;

// What surrounds the board while a game is played: score, gems, tools, and the bar that confirms a
// tool. It decides nothing about the rules.
//
// A tool that needs a target goes through three states:
//   idle       the tools show                              Remove(true) ->
//   waiting    the bar shows, with cancel alone            a cell is picked ->
//   ready      confirm shows too, bound to that cell       confirm, cancel or ResetState -> idle
//
// Sources: GameComponent.cpp (set-up), ...Gems (what merges earn), ...Keys (keyboard),
// ...Tools (their buttons), ...Cells (those that need a cell, and the bar that confirms), ...Hints (the lesson, tips,
// fingers), ...NewBuilding (its great moment).
class GameComponent : public GenericMenuViewComponent {
public:
    static inline Shown<GameComponent> Instance;

    static inline Event<bool> OnShow{"GameComponent.OnShow"};  // true: it begins to show; false: to hide

    static inline Event<bool> OnRefreshed{"GameComponent.OnRefreshed"};  // true: for a stage

    using Action = std::function<void()>;

    bool b_mp = false;                 // it surrounds a match
    bool b_showTutorial = false;       // a sentence of the lesson is shown
    bool b_backAfterTutorial = false;  // the lesson ends with its last sentence; no game follows on its board
    bool b_swapping = false;           // two cells are being picked
    bool currentFree = false;          // the tool under way was given away
    bool isShowLevel = false;          // buildings show their level

    // --- a game begins, goes on and ends
    void Init(bool _showTutorial = false, bool _backAfterTutorial = false, bool _mp = false);
    void InitAroundMatch() { Init(false, false, /*_mp=*/true); }
    void ResetState();  // ends a tool under way
    void RefreshGameUI();
    void ReFreshIconInGame();
    void PlayCloseFadeAnim();
    void PlayOpenAnim();
    void ReportModeDuration();

    // --- gems: doubled for a while, and extra ones for each merge (GameComponentGems.cpp)
    void UpdateDCoin();  // the doubling begins
    void RefreshGemAdditional();
    void UpdateGemAdditionalPos();
    void PopupRewardInfo();  // opens and closes the explanation
    void ForcePopReward();   // closes it at once

    // --- help and news (GameComponentHints.cpp)
    bool HasNewBuildingPanel() const { return anim_new_building.Get(); }
    bool ShowsNewBuilding() const;  // or is about to
    void New_Building_Notif();      // shown once the two that make it have met (GameComponentNewBuilding.cpp)
    void ShowBuyBuilding();         // the tip at the shop of building tiles
    void HideBuyTip();
    void ActiveBuildingFinger(bool visible);
    void ActiveAdBoxFinger(bool visible);  // for a moment, and once until the box was opened
    void DeActiveAll();
    void DisableTrail() { SetTrails(false); }
    void EnableTrail() { SetTrails(true); }

    // --- tools (GameComponentTools.cpp)
    void UpdateViaDefaultConfig();  // their counts at once; they follow by themselves
    void UpdatePower() { UpdateViaDefaultConfig(); }
    void ResetToolUIs();
    void Game_Rewind();  // a tap on its button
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
    // Those that the stage bars.
    void CheckToolsItemWhenLevelMode();          // at once
    void PlayBanTool();                          // with their locks
    SceneObject* CountOf(UFOReward tool) const;  // where a won one flies; none: it can't be kept

    // --- framework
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
    // A tool that is applied to one cell.
    struct CellTool {
        GC::GC_Power::Type m_type;
        const char* s_icon;
        const char* s_question;  // asks for the cell
        const char* s_name;      // none: neither explained nor reported
        int (GC::GC_Power::*m_cost)() const;
    };
    static const CellTool REMOVE, UPGRADE, PUT_BUILDING;

    static TileViewController* BoardView();
    static GC::GC_Power& Rules();  // of the tools
    static void Show(const Ref<SceneObject>& object, bool on);
    static int HighestLevel();  // of the present theme
    static bool IsInStage();

    void InitMatch();
    void InitSingle();
    void ToggleLevels();
    void ShowLevelSwitch();
    void ShowPrices();
    void UpdateDoubleCoin();
    static void FlyGems(const MoveEvent& move);
    void ReportVantorOnFinishShow();

    // --- keys (GameComponentKeys.cpp)
    bool UnpickSwapCell();
    void TakeToolKeys();
    void TakeTab() const;

    // --- what the screen hears
    void _OnMove(const MoveEvent& move);
    void _OnAnyInput();
    void _OnRest(bool rests);
    void _OnStageOpening();
    void _OnNewHighestLevel();
    void OnBeginShowEarth();
    void OnGeoCamSwitchDistantView(bool isDistant);
    void OnFinishedHideView(UIView view);

    // --- hints
    void StartTutorial();
    void ShowTutorialStep();
    void CloseLessonLater();
    void EndTutorial();
    void SwipeHand(SceneObject& hand, Cell from, Cell to);
    void UpdateShopButton();
    void PressShop();
    Routine CloseRewardLater();
    void ShowFinger();  // one of the two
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
    std::array<DebugTestUIPowerBtn*, 4> Tools() const;
    bool TakesTap(const char* tool, bool (GC::GC_Power::*afford)() const, bool (GC::GC_Power::*canUse)(bool free));
    void StartCellTool(const CellTool& tool, bool cancellable);
    void _CellConfirm(int x, int y);  // a cell was picked
    void _SwapConfirm(int x, int y);
    void ShowConfirmButtons(bool yes, bool no);
    void Explain(const char* tool, const char* icon, Action use);
    void ShowHint(const char* icon, const std::string& text);
    void CountSwapPicks();
    void EndFlow();  // whichever way
    void KeepWonTool(UFOReward kind);
    void SpendWonTool();
    void CancelFlow();

    std::optional<UFOReward> m_wonTool;  // waits for its cell

    // --- numbers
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
    float duration = 0;          // seconds in the present mode

    // --- levels on the buildings
    Ref<ButtonColorsBase> btn_showLevel;
    Ref<SceneObject> trans_showLevel_mp;  // its place in a match
    Ref<SpriteWidget> spr_showLevelState;

    // --- the lesson
    Ref<SceneObject> go_tutorial, go_tut1, go_tut2;
    Ref<LocalizedLabel> lbl_tutorial;
    int i_tutorialStep = 0, i_tutorialStepTotal = 3;
    bool b_repeatsLesson = false;   // the player knew how to play before
    double d_lessonClosesFrom = 0;  // game time from which a touch closes the last sentence
    std::vector<Ref<Trail>> tutorialTrails;

    // --- the shop of building tiles, fingers, a new building
    Ref<UITweenerAnimation> anim_achievementbtn;  // fades the string of lamps
    Ref<SceneObject> btn_BuyBuild, tip_BuyBuild, finger_build, finger_AdBox, tip_levels;
    bool b_buyTipIsDue = false, b_hasPointedAtBox = false;
    Ref<UITweenerAnimation> anim_new_building;
    Ref<GenericMenuViewBtn> btn_new_building;
    Ref<SceneObject> go_new_building;  // holds the building and its ground; grows from the tile
    Ref<Sprite2DWidget> spr_new_building, spr_new_ground;
    Ref<Label> lbl_new_building;
    int i_new_building = 0;
    bool b_newBuildingIsDue = false;    // its two halves still slide
    double d_newBuildingSeenAfter = 0;  // game time from which a touch closes it

    // --- tools
    Ref<SceneObject> go_power, go_confirm, go_desc_select;
    Ref<DebugTestUIPowerBtn> btn_rewind, btn_remove, btn_remove2, btn_upgrade;
    Ref<GenericMenuViewBtn> btn_confirm,
        btn_confirm_cancel;  // each in a holder that comes and goes
    Ref<SpriteWidget> spr_desc_select;
    Ref<Label> lbl_desc_select;
    Colour col_avail, col_unavail{0.9f, 0.3f, 0.25f};
    const CellTool* m_flow = nullptr;  // the tool under way that takes one cell
    std::string s_missingTool;
};
