#pragma once

#include "engine/base/Event.h"
#include "engine/scene/VisibleInstance.h"
#include "game/model/economy/UFOWheelRewards.h"
#include "game/rules/SessionTypes.h"
#include "game/screens/economy/ShopTarget.h"
#include "game/ui/GenericMenuViewControllerEnum.h"

#include <functional>
#include <optional>
#include <string>

class HeadstartComponent_DC;
class HeadstartComponent_Upgrade;
class TileViewController;
class UFOGemComponent;
class UITweener;
struct MoveEvent;
struct Progress;

// The main UI controller, one per theme scene: opens views when the session's state changes, and provides the commands
// that buttons call.
//
//   A state opens its screen; a button changes the state:
//   btn_home -> Game_Home() -> GameController::SaveAndQuitSolo() -> state Start -> view Start
//
// See also PopupManager.h (popups) and Flights.h (flying rewards). A screen offers functions to others through its own
// Instance and events; adding a screen needs no change here. ../README.md explains how to write one.
//
// By default, a view consists of the component with its name; the scene file can list others.
//
// Sources: UIController.cpp (session events, keys), ...Commands (title and navigation), ...Earth (world map),
// ...GameOver (no possible move), ...Headstart (bonus at the start of a game), ...Presents (free gems), ...UFO (the
// saucer and its wheel), ...Prizes (prizes of that wheel), ...Lottery (the wheel for stuck boards), ...Videos (rewards
// for videos), ...Notifications (reminders), and for the earlier screens of matches
// game/older/screens/UIControllerOlder.cpp.
class UIController : public UIViews {
public:
    static inline VisibleInstance<UIController> Instance;  // the instance of the visible scene
    static inline GenericMenuViewStacks l_static_stacks;   // keeps the open views during a theme change
    static inline Event<> OnBeginShowEarth{"UIController.OnBeginShowEarth"};
    // Opens the world map at that country; true: without animation.
    static inline Event<const std::string&, bool> OnShowCountry{"UIController.OnShowCountry"};
    // --- requests to screens in higher layers
    // continue the saved game, or start a new one
    static inline Event<> OnOfferContinue{"UIController.OnOfferContinue"};
    // A classic game needs the player's own theme, but a stage may have loaded another one. Returns true if the own
    // theme is being loaded; the action then runs afterwards. Returns false if it is already loaded.
    static inline EventWithResult<bool, std::function<void()>> OnReturnToOwnCountry{
        "UIController.OnReturnToOwnCountry"};
    // Runs the action, then flies to the globe.
    static inline Event<std::function<void()>, bool> OnLeaveForEarth{"UIController.OnLeaveForEarth"};
    // Fills the theme selection with that theme in the middle; empty: the player's current one.
    static inline Event<const std::string&> OnChooseTheme{"UIController.OnChooseTheme"};
    static inline Event<> OnChooseFreeTheme{"UIController.OnChooseFreeTheme"};
    // True: to the title. Returns false if no trial is running.
    static inline EventWithResult<bool, bool> OnLeaveTrial{"UIController.OnLeaveTrial"};
    static inline Event<int> OnPlayStage{"UIController.OnPlayStage"};
    static inline Event<> OnLeaveStage{"UIController.OnLeaveStage"};  // asks the player for confirmation
    static inline bool EndTrail5_5 = false;                           // a trial of the larger board has ended

    Ref<TileViewController> tileView;
    Ref<UFOGemComponent> comp_ufo_gem, comp_daily_reward;
    Ref<HeadstartComponent_DC> comp_headstart_dc;
    Ref<HeadstartComponent_Upgrade> comp_headstart_up;
    bool b_pendingHeadstart = false;  // a new game has started but isn't visible yet
    // Runs a step that only passes through the title state, so no advertisement is shown there.
    void RunWithoutTitleAd(const std::function<void()>& step);

    GenericMenuViewComponent* FindScreen(UIView view) const;  // nullptr if this build doesn't contain it
    bool HasScreen(UIView view) const { return FindScreen(view) != nullptr; }
    std::optional<UIView> ScreenOnTop();  // none while screens change
    // Whether something may open over the board by itself: no screen, tool or celebration is there, or about to be.
    bool IsBoardFree() { return ScreenOnTop() == UIView::Game && !IsBoardBusy(); }
    // For screens created after the scene: each is registered as the view of its name until it is removed.
    void AddScreens(const SceneObject& below);
    void RemoveScreens(const SceneObject& below);

    bool checkSettingsCondationsBeforeEscape();
    void RefreshGlobalComponents();  // takes over the screens of the root scene
    void showInterestitialAds();

    // --- commands (UIControllerCommands.cpp)
    void Back();       // closes the top view
    void Back_Simu();  // the next view change hides and shows at the same time
    void Title_Start() { Title_Start_Start(); }
    void Title_Start_Start();
    void Title_Start_Get_Permissions();  // starts after the system has answered the permission request
    void Title_Start_Permission(bool granted);
    void Title_New();
    void Title_Continue();
    void Title_Tutorial();
    void Title_Level();  // starts the loaded stage
    void Title_Theme();
    void Title_Theme(const std::string& theme);  // with that theme in the middle
    void SelectDefaultFreeTheme();               // the first theme of a new player
    void Title_Theme_Sale();
    void ViewToStart(bool hide);
    void Back_StageMap();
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
    void OpenShop(ShopTarget::EnumScroll shelf);  // if it is open, scrolls there
    void Achievement();
    void ShowNewAchievementDialog();  // the prizes of the milestones
    bool CanShowBannerThisView();     // on the title and during games

    // --- videos that grant gems or a heart (UIControllerVideos.cpp)
    float f_shop_watchAd_invalidateTimer = 0;  // no further video can be requested for this many seconds
    void WatchAD();
    void WatchADForHeart();
    void Shop_WatchAD();  // buttons in the shop and above the game
    void Shop_WatchAD_ForHeart();
    void Game_WatchAD();
    static void Shop_WatchAD_Finish();
    static void Shop_WatchAD_forHeart_Finish();

    // --- reminders while the game isn't running (UIControllerNotifications.cpp)
    void SetNotifications();  // schedules all reminders again
    // Seconds until a tool can be collected, and until the first and the last storage are full.
    static void RemindOfBuildings(double collect, double store, double allStores);

    // --- opening the world map (UIControllerEarth.cpp)
    bool CanShowEarth() const;
    // Badges of the buttons that open it. The second one swings while a building can be upgraded.
    void ShowEarthBadges(SceneObject* collect, SceneObject* upgrade, UITweener* swing) const;
    // If the map is locked, shows a message; with _goUnlock, it offers the stages that unlock it. Otherwise the title
    // is hidden and the camera flies there, or is placed there directly.
    void ShowEarth(bool _goUnlock, bool needTweenFirst, bool direct);
    void ShowEarthByUnlockBuildingCountry(const std::string& buildCountry);
    void StageMap2Earth(const std::string& country);
    void Tip2Map();

    // --- free gems (UIControllerPresents.cpp)
    void DailyReward();  // the daily gift at noon, if it is due
    void NewDailyRewardPopup(int _gem);
    void NewUFOGemADPopup(int _gem);  // gems for a video; without videos, fewer gems for free
    void NewUFOGemPopup(int _gem);

    // --- bonus at the start of a classic game (UIControllerHeadstart.cpp)
    void Game_Headstart();
    void Game_Headstart_DC();
    void Game_Headstart_Upgrade();
    void Game_Headstart_Upgrade_Execute(int _buildingLvl);  // raises one random building of the board to that level

    // --- the saucer (UIControllerUFO.cpp); its wheels have different prices
    UFOWheelRewards wheelRewards;
    void Game_UFO();  // the player tapped the saucer
    void Game_UFOWheel_Free();
    void Game_UFOWheel_AD();  // for a video; free without videos
    void ShowFreeSpecialWheel(UFOReward reward);
    void UFOWheel_Finish(UFOReward reward, bool isAD, bool tutorial);
    bool isMpRewardBreak = false;  // the result screen of a match requested a video
    void DealPauseAdsLogic(const std::function<void()>& callback);

    // --- the wheel for stuck boards (UIControllerLottery.cpp)
    bool showFinishWheelView = false;
    void ShowLottery();
    void NewAskForContinuePopup();
    void Game_Clicked_Continue();
    void Game_Clicked_Continue_Finish();
    void Game_Clicked_Continue_Finish_Log();

#ifdef BUILD_DEVELOPMENT
    // --- the earlier screens of matches (UIControllerOlder.cpp)
    void Title_ReturnMP();
    void MP_StartSearch();
    void MP_CancelSearch();
    void ResultMP_Home();
#endif

    // --- no possible move (UIControllerGameOver.cpp)
    void Game_Continue();
    void ShowReorderBuildingView();
    void NewGameOverPopup();
    void ShowUseItem();
    void NewHeadstartThemePopup(bool /*trial*/) {}  // there are no trials at the start of a game
    void Game_EndDialogTrail5_5() {}

#ifdef BUILD_DEVELOPMENT
    // --- for developers (game/debug/panels/UIControllerDebug.cpp)
    std::string usrLevel;  // text in the field of the developers' panel
    void d_gameOver();     // shows the end of a lost stage
    void d_exitGame();     // shows the question asked on leaving a stage
#endif

    // --- component functions
    void onClicked(UIBtn btn) override;
    bool CanClick() override;
    void OnCreate() override;
    void OnEnable() override;
    void OnFirstFrame() override;
    void OnLateFrame() override;
    void OnPause(bool paused) override;  // UIControllerNotifications.cpp
    void OnQuit() override;
    void Bind(Binder& binder) override;

private:
    bool b_skipsTitleAd = false;
    void RegisterViews();
    void addGameListeners();
    void _onStateChange(GameState from, GameState to);
    bool IsBoardCovered() { return ScreenOnTop() != UIView::Game; }
    static bool IsBoardBusy();
    void UpdateHints();
    void _onInitAsNew();
    void _onInitFromProgress(const Progress& progress);
    void _onFinishedShowView(UIView view);
    void OfferPendingHeadstart();
    void _onAddedView(UIView view);
    void AskForContinue();
    bool TryRequestVideo();
    bool AcceptsVideoPress();

    Ref<GenericMenuViewComponent> m_lastTopScreen;  // the top screen at the end of the last frame
    double d_topScreenSince = 0;                    // in unscaled game time
    void OnStepMove(const MoveEvent& move);
    void FetchWheelConfiguration() { wheelRewards.FetchWheelConfiguration(); }
    std::function<void()> SpinForVideo(std::function<void()> asked, std::function<void()> watched);
    void GiveGems(UFOReward gems);
    void GiveDoubleGems(UFOReward minutes);
    void OfferTool(UFOReward tool);
    void UseWonTool(UFOReward tool, bool isCancellable);
    void KeepWonTool(UFOReward tool);
    void CloseView(UIView view);
};
