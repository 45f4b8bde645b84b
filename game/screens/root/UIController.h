#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Shown.h"
#include "game/model/economy/UFOWheelRewards.h"
#include "game/rules/SessionTypes.h"
#include "game/ui/GenericMenuViewControllerEnum.h"

#include <functional>
#include <optional>
#include <string>

class HeadstartComponent_DC;
class HeadstartComponent_Upgrade;
class TileViewController;
class UFOGemComponent;
struct MoveEvent;
struct Progress;

// The director of the screens, one in each theme's scene: it turns what the session does into views
// and holds the commands that buttons run.
//
//   states open screens, buttons change states:
//   btn_home -> Game_Home() -> GameController::SaveAndQuitSolo() -> state Start -> view Start
//
// Beside it stand Questions.h (whatever is asked) and Flights.h (rewards fly to their counters). What a
// screen offers to others it offers itself, by its own Instance and events: nothing is added here for a
// new one. ../README.md tells how to write it.
//
// Every view consists of the component of its name, unless the scene file lists others for it.
//
// Sources: UIController.cpp (screens follow the session, keys), ...Commands (title and navigation),
// ...Earth (to the world map), ...GameOver (no move left), ...Headstart (a better beginning), ...Presents (gems),
// ...UFO (the saucer and its wheel), ...Prizes (what it gives), ...Lottery (a wheel for stuck boards),
// ...Videos (what they pay), ...Notifications (reminders), and for the earlier screens of
// matches game/multiplayer/older/screens/UIControllerOlder.cpp.
class UIController : public UIViews {
public:
    static inline Shown<UIController> Instance;           // that of the scene which shows
    static inline GenericMenuViewStacks l_static_stacks;  // carried across a theme switch
    static inline Event<> OnBeginShowEarth{"UIController.OnBeginShowEarth"};
    // The world map shall open at that country; true: without the way.
    static inline Event<const std::string&, bool> OnShowCountry{"UIController.OnShowCountry"};
    // --- what it asks of screens that stand above it
    static inline Event<> OnOfferContinue{"UIController.OnOfferContinue"};  // the stored game, or a new one
    // A classic game begins in the player's own country, but a stage may have brought another one. True: the own one
    // is on its way, and the action runs when it is there. False: it is there.
    static inline EventWithResult<bool, std::function<void()>> OnReturnToOwnCountry{
        "UIController.OnReturnToOwnCountry"};
    static inline Event<std::function<void()>, bool> OnLeaveForEarth{"UIController.OnLeaveForEarth"};  // then fly
    // The chooser of countries fills itself, with that one in the middle; empty: the player's.
    static inline Event<const std::string&> OnChooseTheme{"UIController.OnChooseTheme"};
    static inline Event<> OnChooseFreeTheme{"UIController.OnChooseFreeTheme"};
    static inline EventWithResult<bool, bool> OnLeaveTrial{
        "UIController.OnLeaveTrial"};  // to the title; false: none runs
    static inline Event<int> OnPlayStage{"UIController.OnPlayStage"};
    static inline Event<> OnLeaveStage{"UIController.OnLeaveStage"};  // if the player means it
    static inline bool EndTrail5_5 = false;                           // a trial of the larger board has ended

    Ref<TileViewController> tileView;
    Ref<UFOGemComponent> comp_ufo_gem, comp_daily_reward;
    Ref<HeadstartComponent_DC> comp_headstart_dc;
    Ref<HeadstartComponent_Upgrade> comp_headstart_up;
    bool b_pendingHeadstart = false;  // a new game has begun and isn't shown yet
    bool b_passesTitle = false;       // the session returns there on its way elsewhere: no advertisement

    GenericMenuViewComponent* FindScreen(UIView view) const;  // none in a build without it
    bool HasScreen(UIView view) const { return FindScreen(view) != nullptr; }
    // Those that come later than the scene: each is the view of its name, until it is taken back.
    void AddScreens(const SceneObject& below);
    void RemoveScreens(const SceneObject& below);

    bool checkSettingsCondationsBeforeEscape();
    void RefreshGlobalComponents();  // adopts the root's screens
    void showInterestitialAds();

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
    void Title_Level();  // the stage whose level was loaded
    void Title_Theme();
    void Title_Theme(const std::string& theme);  // with that one in the middle
    void SelectDefaultFreeTheme();               // a new player's first one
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
    void Achievement();
    void ShowNewAchievementDialog();  // the house with the prizes of this game
    bool CanShowBannerThisView();     // the title and games

    // --- videos that pay gems or a heart (UIControllerVideos.cpp)
    float f_shop_watchAd_invalidateTimer = 0;  // seconds in which nobody asks for another video
    void WatchAD();
    void WatchADForHeart();
    void Shop_WatchAD();  // the buttons of the shop, and that above the game
    void Shop_WatchAD_ForHeart();
    void Game_WatchAD();
    static void Shop_WatchAD_Finish();
    static void Shop_WatchAD_forHeart_Finish();

    // --- reminders for a player who is elsewhere (UIControllerNotifications.cpp)
    void SetNotifications();  // all that are due one day, in place of those before
    // Seconds until a tool can be collected, the first store is full, and the last.
    static void RemindOfBuildings(double collect, double store, double allStores);

    // --- to the world map (UIControllerEarth.cpp)
    bool CanShowEarth() const;
    // Where it is still shut, tells so; with _goUnlock it offers the stages that open it. Else the title makes
    // room first, and the camera flies, or is there directly.
    void ShowEarth(bool _goUnlock, bool needTweenFirst, bool direct);
    void ShowEarthByUnlockBuildingCountry(const std::string& buildCountry);
    void StageMap2Earth(const std::string& country);
    void Tip2Map();

    // --- gems as a present (UIControllerPresents.cpp)
    void DailyReward();  // the box at noon, when it is due
    void NewDailyRewardPopup(int _gem);
    void NewUFOGemADPopup(int _gem);  // for a video; without one there are fewer, for nothing
    void NewUFOGemPopup(int _gem);

    // --- a better beginning for a new classic game (UIControllerHeadstart.cpp)
    void Game_Headstart();
    void Game_Headstart_DC();
    void Game_Headstart_Upgrade();
    void Game_Headstart_Upgrade_Execute(int _buildingLvl);  // any building of the board rises to that level

    // --- the saucer (UIControllerUFO.cpp). Its wheels differ by what a turn costs
    UFOWheelRewards wheelRewards;
    void Game_UFO();  // touched
    void Game_UFOWheel_Free();
    void Game_UFOWheel_AD();  // for a video; without one for nothing
    void ShowFreeSpecialWheel(UFOReward reward);
    void UFOWheel_Finish(UFOReward reward, bool isAD, bool tutorial);
    bool isMpRewardBreak = false;  // the result of a match has asked for a video
    void DealPauseAdsLogic(const std::function<void()>& callback);

    // --- a wheel for stuck boards (UIControllerLottery.cpp)
    bool showFinishWheelView = false;
    void ShowLottery();
    void NewAskForContinuePopup();
    void Game_Clicked_Continue();
    void Game_Clicked_Continue_Finish();
    void Game_Clicked_Continue_Finish_Log();

#ifdef BUILD_DEVELOPMENT
    // --- the earlier road to a match and back (UIControllerOlder.cpp)
    void Title_ReturnMP();
    void MP_StartSearch();
    void MP_CancelSearch();
    void ResultMP_Home();
#endif

    // --- no move left (UIControllerGameOver.cpp)
    void Game_Continue();
    void ShowReorderBuildingView();
    void NewGameOverPopup();
    void ShowUseItem();
    void NewHeadstartThemePopup(bool /*trial*/) {}  // no trials yet: nothing ends, either
    void Game_EndDialogTrail5_5() {}

#ifdef BUILD_DEVELOPMENT
    // --- for developers (game/debug/panels/UIControllerDebug.cpp)
    std::string usrLevel;  // what stands in the cheat panel's field
    void d_gameOver();     // how a lost stage ends
    void d_exitGame();     // and what is asked on leaving one
#endif

    // --- framework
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
    void ListViews();
    void addGameListeners();
    void _onStateChange(GameState from, GameState to);
    bool IsBoardCovered();
    void _onInitAsNew();
    void _onInitFromProgress(const Progress& progress);
    void _onFinishedShowView(UIView view);
    void _onAddedView(UIView view);
    void AskForContinue();
    bool MayAskForVideo();
    bool TakesVideoPress();

    Ref<GenericMenuViewComponent> m_seen;  // on top as the last frame ended
    void OnStepMove(const MoveEvent& move);
    void FetchWheelConfiguration() { wheelRewards.FetchWheelConfiguration(); }
    std::function<void()> SpinForVideo(std::function<void()> asked, std::function<void()> watched);
    void PayGems(UFOReward gems);
    void PayDoubleGems(UFOReward minutes);
    void OfferTool(UFOReward tool);
    void UseWonTool(UFOReward tool, bool isCancellable);
    void KeepWonTool(UFOReward tool);
    void CloseView(UIView view);
};
