/*
 * Decides which views are up as the session changes. Game listeners are added in OnEnable and
 * removed in OnDisable; _onStateChange turns new game states into views, and what follows a shown
 * view, such as the question for a rating, hangs on _onFinishedShowView. Some flags carry a
 * decision from one event to a later one: b_readyAskForRating is raised when play begins and read
 * on the title, and b_pendingHeadstart is raised by a new game and dropped once the Game view has
 * shown. Shared screens belong to UIController_Global and are reached through it.
 */
#include "game/ui/screens/root/UIController.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "engine/net/Http.h"
#include "game/ads/AdsController.h"
#include "game/board/TileViewController.h"
#include "game/board/ViewController.h"
#include "game/core/GameController.h"
#include "game/data/PlayerData.h"
#include "game/data/tuning/DebugSettings.h"
#include "game/data/tuning/GameSettings.h"
#include "game/services/AnalyticsController.h"
#include "game/services/VantorController.h"
#include "game/shell/TimeController.h"
#include "game/stage/KeshStageGameComponent.h"
#include "game/ui/screens/GameComponent.h"
#include "game/ui/screens/PopupCommentComponent.h"
#include "game/ui/screens/PopupComponent.h"
#include "game/ui/screens/PopupGemComponent.h"
#include "game/ui/screens/PopupRatingComponent.h"
#include "game/ui/screens/StartComponent.h"
#include "game/ui/screens/TopBarBaseController.h"
#include "game/ui/screens/TopComponent.h"
#include "game/ui/screens/root/UIController_Global.h"
#include "game/world/GeoCamController.h"

REGISTER_COMPONENT(UIController);

void UIController::Bind(Binder& binder) {
    UIViews::Bind(binder);
    binder.Field("tileView", tileView);
    binder.Field("comp_game", comp_game);
    binder.Field("comp_popup", comp_popup);
    binder.Field("comp_popup_gem", comp_popup_gem);
    binder.Field("comp_popup_rating", comp_popup_rating);
    binder.Field("comp_popup_comment", comp_popup_comment);
    BindTrails(binder);
    binder.Method("currentView", static_cast<const UIViews*>(this), &UIViews::currentView);
    binder.Method("Back", this, &UIController::Back);
    binder.Method("NewAskForLikePopup", this, &UIController::NewAskForLikePopup);
    binder.Method("NewAskForRatingPopup", this, &UIController::NewAskForRatingPopup);
    binder.Method("NewAskForCommentPopup", this, &UIController::NewAskForCommentPopup);
    binder.Method("NewCannotUsePopup", this, &UIController::NewCannotUsePopup);
    binder.Method("Tip2Map", this, &UIController::Tip2Map);
    binder.Method("Game_Home", this, &UIController::Game_Home);
    binder.Method("Game_SaveAndStage", this, &UIController::Game_SaveAndStage);
    binder.Method("Game_ReturnTitle", this, &UIController::Game_ReturnTitle);
    binder.Method("GameMP_Home", this, &UIController::GameMP_Home);
    binder.Method("Title_Start_Get_Permissions", this, &UIController::Title_Start_Get_Permissions);
}

// --- life

void UIController::OnCreate() {
    UIViews::OnCreate();
    ListViews();
    // Raised only for a player who has been shown the tutorial; the first Game or Start view to
    // finish showing lowers it.
    b_rec_bundle = PlayerData::Instance().b_showedTutorial;
}

// Ahead of the view controller, which reads the list when it is created.
void UIController::ListViews() {
    if (!Ensure(viewController, "screens: UIController has no viewController")) return;
    static constexpr auto NAMES = NamesOf(UIView{});
    auto& views = viewController->l_menuViewClasses;
    const auto list = [&views](const std::string& key) {
        // A key is taken only if it is the name of a UIView and not yet in the list, so a view
        // configured beforehand keeps its entry and a screen found twice is listed once.
        const bool isView = std::ranges::find(NAMES, key) != NAMES.end();
        const bool isListed = std::ranges::any_of(views, [&key](const auto& view) { return view.menuView == key; });
        if (isView && !isListed) views.push_back({.menuView = key, .l_components = {key}});
    };
    const UIController_Global* root = UIController_Global::Instance;
    if (root && root->viewController) {
        for (const auto& [key, screen] : root->viewController->d_allMenuViewComponent()) list(key);
    }
    for (const auto* screen : viewController->Object().GetAllInChildren<GenericMenuViewComponent>(true)) {
        list(screen->menuViewComponentType);
    }
}

void UIController::OnEnable() {
    // Set on enabling, not on creation, so of two controllers the one enabled last is current.
    Instance = this;
    RefreshGlobalComponents();
    addGameListeners();
}

void UIController::OnDisable() { removeGameListeners(); }

void UIController::OnFirstFrame() {
    UIViews::OnFirstFrame();
    // Only a missing tileView is filled from ViewController; one that was bound stays.
    if (!tileView && ViewController::Instance) tileView = ViewController::Instance->tileView_self;
    // A stack kept when the last scene was left is taken over here, so the open views survive the
    // change of scene.
    if (!l_static_stacks.empty()) viewController->UpdateStacks(l_static_stacks);
    if (comp_sharedTopBar()) comp_sharedTopBar()->RefreshTopUIData();
}

void UIController::OnDestroy() { UIViews::OnDestroy(); }

void UIController::OnQuit() {
    const GameController* session = GameController::Instance;
    if (viewController && currentView() == "Start" && session && !session->b_played) {
        AnalyticsController::LogEvent("game_quit_without_play");
    }
}

void UIController::RefreshGlobalComponents() {
    const UIController_Global* root = UIController_Global::Instance;
    if (!root || !root->viewController || !viewController) return;
    for (const auto& [key, screen] : KeyedList(root->viewController->d_allMenuViewComponent())) {
        if (screen) viewController->SetMenuViewActive(*screen);
    }
}

// As in the three getters below, the screen belongs to the root and null comes back without one,
// so callers must check.
StartComponent* UIController::comp_start() const {
    const UIController_Global* root = UIController_Global::Instance;
    return root ? root->comp_start.Get() : nullptr;
}

TopComponent* UIController::comp_top() const {
    const UIController_Global* root = UIController_Global::Instance;
    return root ? root->comp_top.Get() : nullptr;
}

TopBarBaseController* UIController::comp_sharedTopBar() const {
    const UIController_Global* root = UIController_Global::Instance;
    return root ? root->comp_sharedTopBar.Get() : nullptr;
}

KeshStageGameComponent* UIController::comp_StageGame() const {
    const UIController_Global* root = UIController_Global::Instance;
    return root ? root->comp_StageGame.Get() : nullptr;
}

// --- closed doors

bool UIController::HasScreen(UIView view) const {
    // The list of names is indexed by the enum's value, and the name found there is the key the
    // screen is looked up by.
    return viewController && viewController->FindComponent(NamesOf(view)[static_cast<size_t>(view)]);
}

// On false the player has already been told by a popup, so the caller only has to stop.
bool UIController::OpenDoor(UIView view) {
    if (HasScreen(view)) return true;
    NewComingSoonPopup();
    return false;
}

void UIController::NewComingSoonPopup() { NewPopup(Texts::Get("comingSoon"), TextAlign::Centre); }

// --- keys

void UIController::OnFrame() {
    // Both presses are worked out afresh each frame, so one that no view takes is gone in the
    // next. Neither counts while an advertisement shows.
    b_pressedBack = Input::WentDown(Key::Escape) && CanClick();
    b_pressedEnter = Input::TypedText() == "\n" && CanClick();
}

bool UIController::TakeKey(bool& pressed, UIView view) {
    // A press goes only to the current view, and taking it uses it up: if the same view asks twice
    // in one frame, the second call gets false.
    if (!pressed || currentView() != NamesOf(view)[static_cast<size_t>(view)]) return false;
    pressed = false;
    return true;
}

bool UIController::LateUpdate_BackBtn(UIView view) { return TakeKey(b_pressedBack, view); }

bool UIController::LateUpdate_EnterBtn(UIView view) { return TakeKey(b_pressedEnter, view); }

bool UIController::CanClick() { return !AdsController::b_showingAds_inc && !AdsController::b_showingAds_int; }

bool UIController::checkSettingsCondationsBeforeEscape() {
    const UIView view = currentViewEnum();
    return view != UIView::Kesh_Achi_Score && view != UIView::Kesh_Achi_Building;
}

void UIController::onClicked(UIBtn btn) {
    UIViews::onClicked(btn);
    if (btn == UIBtn::Back) RemoveViewOnTop();
}

// --- the session's events

void UIController::addGameListeners() {
    // A listener added here needs its line in removeGameListeners too, because OnEnable and
    // OnDisable call the two as a pair.
    GameController::OnStateChange.Add(this, &UIController::_onStateChange);
    GameController::OnGameStart_New.Add(this, &UIController::_onInitAsNew);
    GameController::OnGameStart_LoadFromProgress.Add(this, &UIController::_onInitFromProgress);
    PlayerData::OnNewHighestLevel.Add(this, &UIController::Game_New_Building_Notif);
    OnFinishedShowView.Add(this, &UIController::_onFinishedShowView);
    OnAddedView.Add(this, &UIController::_onAddedView);
    GeoCamController::afterFoucusOver.Add(this, &UIController::SetTweenEnable);
}

void UIController::removeGameListeners() {
    GameController::OnStateChange.Remove(this);
    GameController::OnGameStart_New.Remove(this);
    GameController::OnGameStart_LoadFromProgress.Remove(this);
    PlayerData::OnNewHighestLevel.Remove(this);
    OnFinishedShowView.Remove(this);
    OnAddedView.Remove(this);
    GeoCamController::afterFoucusOver.Remove(this);
}

void UIController::_onStateChange(GameState from, GameState to) {
    constexpr double QUIET_SECONDS = 100;  // nobody is met by an advertisement
    const GameController& session = *GameController::Instance;
    switch (to) {
        case GameState::Start:
            RemoveAllViews();
            ViewToStart(false);
            // All three must hold: the player does not come from a stage, the clock stands above
            // 100 seconds and the session is not in level mode. At 40 seconds the title stays
            // quiet, at 101 an advertisement may follow.
            if (from != GameState::Stage && Clock::RealTime() > QUIET_SECONDS && !session.IsLevelMode()) {
                showInterestitialAds();
            }
            break;
        case GameState::Playing:
            b_readyAskForRating = true;
            RemoveAllViews();
            if (session.IsSingleMode() || session.IsLevelMode()) AddViewOnTop(UIView::Game, false, false);
            break;
        case GameState::AskForContinue:
            Sequence().AppendInterval(1).AppendCallback([this] { AskForContinue(); }).SetTarget(this);
            break;
        case GameState::GameOver:
            if (comp_game) comp_game->ResetState();
            RemoveAllViews();
            AddViewOnTop(UIView::GameOver, false, false);
            break;
        default: break;
    }
}

void UIController::_onInitAsNew() {
    const GameController& session = *GameController::Instance;
    if (!session.IsSingleMode()) return;
    if (!comp_game || !comp_game->b_backAfterTutorial) AnalyticsController::LogEvent("sp_new_game");

    const PlayerData& player = PlayerData::Instance();
    const bool isOnTrial = player.b_isTrial5_5 || player.b_isTrialTheme;
    // A head-start waits only for a player who has seen the tutorial and is now in neither a
    // tutorial nor a trial.
    if (player.b_showedTutorial && !session.b_tutorial && !isOnTrial) b_pendingHeadstart = true;
}

void UIController::_onInitFromProgress(const Progress& /*progress*/) {
    if (comp_game) comp_game->Init(false, false, false);
}

// --- no move is left, and a second has passed

void UIController::AskForContinue() {
    const bool isFree = GameSettings::Instance().FreeContinue();
    const bool isUsed = GameController::Instance->gc_continue.b_used;
    if (!isUsed && isFree) {
        AnalyticsController::LogEvent("sp_continue_Show_free");
        return Game_Continue();
    }
    // Getting past here means that the continue is unused and not free, or used with the debug
    // switch on. isFree can therefore be true below only in the debug case.
    if (isUsed && !DebugSettings::Instance().b_alwaysContinue) return NewGameOverPopup();

    const bool hasVideo = AdsController::CanShowIncentivizedAd();
    AnalyticsController::LogEvent(hasVideo ? isFree ? "sp_continue_Show_free" : "sp_continue_Show"
                                  : AdsController::IsLoadingIncentivizedAd() ? "sp_continue_dl_Ads"
                                                                             : "sp_continue_no_Ads");
    const bool hasReorder = PlayerData::Instance().reorderBuilding_count > 0;
    // A connection alone is enough to go on, even with no video ready. Offline, with no free
    // continue, video or reorder, the game is over.
    if (isFree || hasVideo || hasReorder || Http::GetReachability() != Reachability::None) return Game_Continue();
    Log::Warning("continue: no advertisement is available");
    NewGameOverPopup();
}

void UIController::showInterestitialAds() {
    if (GameSettings::Instance().NoInterAds()) return;
    // The first report goes out at each chance, the second only if CanPlayAdsTime also agrees, so
    // the two can differ in number.
    VantorController::ReportInterstitial("2", "1", "");
    if (!AdsController::CanPlayAdsTime()) return;
    VantorController::ReportInterstitial("2", "2", "");
    VantorController::Interstitial_Scene = "2";
    AdsController::ShowInterstitialAd();
}

// --- views that came

void UIController::_onAddedView(UIView view) {
    // Start and Result take away both board and shadow. GameOver takes only the shadow and leaves
    // the board as it was.
    const bool hidesBoard = view == UIView::Start || view == UIView::Result;
    if (tileView && hidesBoard && tileView->go_parent) tileView->go_parent->SetActive(false);
    if (tileView && (hidesBoard || view == UIView::GameOver) && tileView->go_shadow)
        tileView->go_shadow->SetActive(false);
    if (view == UIView::Start) AnalyticsController::LogEvent("game_start_game");
}

void UIController::_onFinishedShowView(UIView view) {
    if (view == UIView::Result) return AdsController::AddGameOverTimes();
    if (view == UIView::Start) _OnViewShowedStart();
    if (view == UIView::Game) b_pendingHeadstart = false;                     // no head-start is on offer yet
    if (view == UIView::Game || view == UIView::Start) b_rec_bundle = false;  // nor a bundle
}

// Whoever has played a while is asked once in each version, and again a day after "later".
void UIController::_OnViewShowedStart() {
    // Raised when play begins and lowered when the question is put, so coming back to the title
    // without a game in between asks nothing.
    if (!b_readyAskForRating) return;
    const DebugSettings& debug = DebugSettings::Instance();
    const GameSettings& settings = GameSettings::Instance();
    PlayerData& player = PlayerData::Instance();

    // Either count is enough, and so is reaching its limit exactly.
    const bool hasPlayedEnough = player.i_watchedAds >= settings.i_adsAskRating ||
                                 player.i_completedGamesThisVersion >= settings.i_gamesAskRating;
    bool asks = debug.b_alwaysAskRating || (!player.b_askedRating && hasPlayedEnough);
    // For a player who put the question off. With 1000 as the stored time, 87399 does not ask and
    // 87400 does, since DAY is 86400 seconds. Lowering b_ratingLater keeps this branch from asking
    // again until the flag is raised anew.
    if (!asks && player.b_ratingLater) {
        constexpr double DAY = 24 * 60 * 60;
        asks = debug.b_alwasyAskRating_later || TimeController::d_currentTime() - player.d_askForRatingTime >= DAY;
        if (asks) player.b_ratingLater = false;
    }
    if (!asks) return;
    b_readyAskForRating = false;
    NewAskForLikePopup();
}
