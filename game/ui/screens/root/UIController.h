#pragma once

#include "engine/base/Event.h"
#include "game/core/GC_Power.h"
#include "game/core/rules/SessionTypes.h"
#include "game/ui/framework/GenericMenuViewControllerEnum.h"

#include <deque>
#include <functional>
#include <string>

enum class TextAlign;
class GameComponent;
class KeshStageGameComponent;
class MPComponent_Top;
class PopupCommentComponent;
class PopupComponent;
class PopupGemComponent;
class PopupRatingComponent;
class StartComponent;
class TileViewController;
class TopBarBaseController;
class TopComponent;
class TrailVFX;
class TweenTransformVariant;
class UITweenerAnimation;
struct MoveEvent;
struct Progress;

// The director of the screens, one in each theme's scene: it turns what the session does into views
// and holds the commands that buttons run.
//
//   states open screens, buttons change states:
//   btn_home -> Game_Home() -> GameController::SaveAndQuitSolo() -> state Start -> view Start
//
// Screens ask it for a key in their late step, with their own view; the top one gets the press,
// once:
//
//   void OnLateFrame() override {
//       if (!isShowing() || !UIController::Instance) return;
//       if (UIController::Instance->LateUpdate_BackBtn(UIView::Result)) ...
//
// Every view consists of the component of its name, unless the scene file lists others for it. A
// view whose component isn't there yet is a closed door: ask OpenDoor before anything else happens.
//
// Sources: UIController.cpp (screens follow the session, keys), ...Commands (title and navigation),
// ...Prompts (questions), ...Tools (taps on tools), ...GameOver (no move left),
// ...Trails and ...TrailsWorld (rewards fly to their counters).
class UIController : public UIViews {
public:
    static inline Ref<UIController> Instance;             // that of the loaded theme
    static inline GenericMenuViewStacks l_static_stacks;  // carried across a theme switch
    static inline Event<> OnBeginShowEarth{"UIController.OnBeginShowEarth"};
    static inline bool EndTrail5_5 = false;  // a trial of the larger board has ended

    // --- the theme's own screens
    Ref<TileViewController> tileView;
    Ref<GameComponent> comp_game;
    Ref<PopupComponent> comp_popup;
    Ref<PopupGemComponent> comp_popup_gem;
    Ref<PopupRatingComponent> comp_popup_rating;
    Ref<PopupCommentComponent> comp_popup_comment;
    Ref<GenericMenuViewComponent> comp_wheel;  // none yet
    Ref<MPComponent_Top> comp_mp_top;          // only in a match

    // --- the shared ones, from the root; none where it is missing
    StartComponent* comp_start() const;
    TopComponent* comp_top() const;
    TopBarBaseController* comp_sharedTopBar() const;
    KeshStageGameComponent* comp_StageGame() const;

    bool b_pressedBack = false, b_pressedEnter = false;  // in this frame, not yet taken
    bool b_readyAskForRating = false;                    // a game has begun since the last check
    bool b_pendingHeadstart = false;
    bool b_rec_bundle = false;
    bool tweeningEarth = false;

    // --- closed doors
    bool HasScreen(UIView view) const;
    // False: the player was told "comingSoon", and the caller changes nothing at all.
    bool OpenDoor(UIView view);
    void NewComingSoonPopup();

    // --- keys, in the late step of the screens
    bool LateUpdate_BackBtn(UIView view);
    bool LateUpdate_EnterBtn(UIView view);
    bool checkSettingsCondationsBeforeEscape();
    void RefreshGlobalComponents();  // adopts the root's screens
    void showInterestitialAds();
    void SetTweenEnable() { tweeningEarth = false; }

    // --- commands (UIControllerCommands.cpp)
    void Back();       // closes the top view
    void Back_Simu();  // the next change of view hides and shows at once
    void Title_Start() { Title_Start_Start(); }
    void Title_Start_Start();
    void Title_Start_Get_Permissions();  // starts when the system has answered
    void Title_Start_Permission(bool granted);
    void Title_New();
    void Title_Continue();
    void Title_Tutorial();
    void Title_Theme();
    void SelectDefaultFreeTheme();
    void Title_Theme_Sale();
    void ViewToStart(bool hide);
    bool CanShowEarth() const;
    void ShowEarth();
    void Tip2Map();
    void Game_Home();
    void Game_SaveAndHome();
    void Game_SaveAndStage();
    void Game_ReturnTitle();
    void Game_ReturnAfterTutorial();
    void Game_BuyBuild();
    void Game_New_Building_Notif();
    void Game_New_Building(int level);
    void GameMP_Home();
    bool CheckUnlockAllMapExpand() const;
    void Result_Home();
    void Result_Retry();
    void CheckMapExpandTrial();
    void Quit();
    void Settings_About();
    void Achievement();
    void DailyReward() {}   // none falls due yet
    void Game_WatchAD() {}  // nor is there a video
    void Game_UFO() {}      // nor a saucer

    // --- questions (UIControllerPrompts.cpp). An action that is missing closes the popup.
    using Action = std::function<void()>;
    bool HasPopupAtTop();
    void NewPopup(const std::string& _s, const std::string& _yes, const std::string& _no, Action _a_yes, Action _a_no);
    void NewPopup(const std::string& _s, TextAlign alignment);
    void NewPopup(const std::string& _s, Action _ok);
    void NewPopup2(const std::string& title, const std::string& info, const std::string& ok, Action a_ok,
                   bool showcloseBtn);
    void NewPopup2(const std::string& _s, const std::string& _ok, Action _a_yes, bool showcloseBtn);
    void NewCannotUsePopup();
    void NewAskForLikePopup();
    void NewAskForRatingPopup();
    void NewAskForCommentPopup();
    void NewAskForQuitPopup();
    void NewAskForGameQuitPopup();

    // --- taps on tools (UIControllerTools.cpp)
    void Game_Rewind();
    void Game_Remove();
    void Game_Remove2();
    void Game_Upgrade();
    void ToolNotEnough();

    // --- no move left (UIControllerGameOver.cpp)
    void Game_Continue();
    void NewGameOverPopup();
    void ShowUseItem();
    void NewHeadstartThemePopup(bool /*trial*/) {}  // no trials yet: nothing ends, either
    void Game_EndDialogTrail5_5() {}

    // --- rewards fly to their counters (UIControllerTrails.cpp). They only show what was granted; the
    // callback runs on landing. One that can't be shown drops its callback, unless said otherwise.
    Ref<TrailVFX> trail_gem, trail_coin, trail_store_prop, trail_item_new;
    Ref<TrailVFX> trail_heart_top, trail_ticket_top, trail_diamond_top;  // to the strip
    Ref<SceneObject> trans_TrailMother;                                  // parent of the pooled ones
    SceneObject* GetTrailParent() const { return trans_TrailMother; }
    void CacheTrails();          // makes pooled ones ahead of need
    void DOGemTrail(Vec3 from);  // and counts the gems up
    void CoinsGetVFX(Vec3 from);
    void DoTopGemTrail(Vec3 from, Vec3 to, Action callback);
    void DoTopGemTrail(SceneObject* from, SceneObject* to, Action callback);
    void DoTopHeartTrail(SceneObject* from, SceneObject* to, Action callback);
    void DoTopTicketTrail(SceneObject* from, SceneObject* to, Action callback);
    void DOHeartTrail(Vec3 from);  // to the next free heart
    void DOItemTrailNew(Vec3 from, Vec3 to);
    void DoPropTrail(SceneObject* from, SceneObject* to, Action callback);
    TrailVFX* DoPropTrail2(SceneObject* from, SceneObject* to, Action callback);
    void DOPropTrail(Vec3 from, Vec3 to);  // from the wheel
    void DOCoinTrail(Vec3 from);           // in a match
    void DOGemTrailNew(Vec3 from);         // to the gifts
    void DOGemTrailNew2(Vec3 from);
    void DOLevelStarTrail(Vec3 from, Vec3 to, SceneObject* endParent, Action callback);
    void DoLevelScoreFlyOnly(Vec3 from, Vec3 to, Action callback);
    void DoLevelEndVFX(Vec3 endPos, SceneObject* endParent);

    // --- those of the world map and of milestones (UIControllerTrailsWorld.cpp)
    Ref<TweenTransformVariant> trail_AchiBox;  // one box: flights wait for each other
    Ref<SceneObject> trail_upgrade;
    float interval_achiBox = 0.5f;    // seconds from its landing until it hides
    std::deque<Action> achiBoxQueue;  // the first one flies
    void DoDoubleCollectDiamondVFX(Vec3 from, Vec3 to, Action callback);
    void DoDoubleCollectTicketVFX(Vec3 from, Vec3 to, Action callback);
    void DoDoublePropTicketVFX(SceneObject* from, SceneObject* to, Action callback);
    void DoCanCollectTrail(SceneObject* from, SceneObject* to, Action callback);
    void DoUpgradeVFX(SceneObject* where);
    void DOBuildingUpgradeTrail(SceneObject* from, SceneObject* to, SceneObject* endParent, Action callback);
    void CloseUpgradeVFX();  // in three seconds
    void CloseTween();
    void DoAchiBoxTrail(SceneObject* from, SceneObject* to, UITweenerAnimation* anim, const std::string& animName,
                        Action callback, std::function<void(bool)> lastStageCall,
                        std::function<void(bool)> curStageCall);
    void DoAchiBoxTrail_Dulplicate(SceneObject* from, SceneObject* to, Action callback);

    // --- framework
    void onClicked(UIBtn btn) override;
    bool CanClick() override;
    void OnCreate() override;
    void OnEnable() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDisable() override;
    void OnDestroy() override;
    void OnQuit() override;
    void Bind(Binder& binder) override;

private:
    void ListViews();
    void addGameListeners();
    void removeGameListeners();
    void _onStateChange(GameState from, GameState to);
    void _onInitAsNew();
    void _onInitFromProgress(const Progress& progress);
    void _onFinishedShowView(UIView view);
    void _onAddedView(UIView view);
    void _OnViewShowedStart();
    void AskForContinue();
    bool TakeKey(bool& pressed, UIView view);
    void PushPopup(UIView view);
    void EndRatingChain();

    // Trails
    void BindTrails(Binder& binder);
    void CountGemsUp() const;
    void HoldGems(const TrailVFX& effect) const;  // their label waits for the landing
    bool IsTargetInSight() const;
    bool IsStageCovering() const;
    void FlyNewGem(Vec3 from, bool countsUp);
    void FlyBox(const Ref<SceneObject>& from, const Ref<SceneObject>& to, Action callback,
                std::function<void(int flight)> landed);
    void LandBox(int flight, bool isFirst, const std::function<void(bool)>& curStageCall);
    void HideBox(int flight);
    int i_boxFlight = 0;

    // What differs between the tools.
    struct ToolTap {
        bool (GC::GC_Power::*m_afford)() const;
        bool (GC::GC_Power::*m_canUse)(bool free);
        bool b_picksCell;
        void (*m_use)(GameComponent& game, GC::GC_Power& power);
    };
    void UseTool(const ToolTap& tool);
};
