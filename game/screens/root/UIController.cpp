#include "game/screens/root/UIController.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/input/Input.h"
#include "engine/widgets/UiCamera.h"
#include "game/board/TileViewController.h"
#include "game/board/ViewController.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/NotificationController.h"
#include "game/model/services/VantorController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/TopComponent.h"
#include "game/screens/economy/UfoController.h"
#include "game/screens/economy/presents/HeadstartComponent.h"
#include "game/screens/economy/presents/UFOGemComponent.h"
#include "game/screens/root/HintManager.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/StuckBoard.h"
#include "game/screens/root/UIController_Global.h"
#include "game/screens/world/globe/IGlobePanel.h"
#include "game/session/GameController.h"
#include "game/session/KeshLevelAimsController.h"
#include "game/themes/EnvironmentController_Base.h"
#include "game/ui/StartOffer.h"

REGISTER_COMPONENT(UIController);

void UIController::Bind(Binder& binder) {
    UIViews::Bind(binder);
    FIELD(tileView);
    FIELD(comp_ufo_gem);
    FIELD(comp_daily_reward);
    FIELD(comp_headstart_dc);
    FIELD(comp_headstart_up);
    binder.Method("currentView", static_cast<const UIViews*>(this), &UIViews::currentView);
    binder.Method("Back", this, &UIController::Back);
    binder.Method("DailyReward", this, &UIController::DailyReward);
    binder.Method("NewUFOGemADPopup", this, &UIController::NewUFOGemADPopup);
    binder.Method("NewUFOGemPopup", this, &UIController::NewUFOGemPopup);
    binder.Method("Game_Headstart", this, &UIController::Game_Headstart);
    binder.Method("Game_Headstart_DC", this, &UIController::Game_Headstart_DC);
    binder.Method("Game_Headstart_Upgrade", this, &UIController::Game_Headstart_Upgrade);
    binder.Method("Game_UFO", this, &UIController::Game_UFO);
    binder.Method("ShowLottery", this, &UIController::ShowLottery);
    binder.Method("NewAskForContinuePopup", this, &UIController::NewAskForContinuePopup);
    binder.Method("Game_WatchAD", this, &UIController::Game_WatchAD);
    binder.Method("ShowEarth", this, &UIController::ShowEarth);
    binder.Method("Tip2Map", this, &UIController::Tip2Map);
    binder.Method("Game_Home", this, &UIController::Game_Home);
    binder.Method("Title_Theme", this,
                  static_cast<void (UIController::*)(const std::string&)>(&UIController::Title_Theme));
    binder.Method("Game_SaveAndStage", this, &UIController::Game_SaveAndStage);
    binder.Method("Game_ReturnTitle", this, &UIController::Game_ReturnTitle);
    binder.Method("GameMP_Home", this, &UIController::GameMP_Home);
    binder.Method("Title_Start_Get_Permissions", this, &UIController::Title_Start_Get_Permissions);
#ifdef BUILD_DEVELOPMENT
    binder.Method("d_gameOver", this, &UIController::d_gameOver);
    binder.Method("d_exitGame", this, &UIController::d_exitGame);
#endif
}

// --- lifetime

void UIController::OnCreate() {
    UIViews::OnCreate();
    RegisterViews();
    FetchWheelConfiguration();
}

// Must run before the view controller is created, because that reads the list.
void UIController::RegisterViews() {
    if (!Ensure(viewController, "screens: UIController has no viewController")) return;
    static constexpr auto NAMES = NamesOf(UIView{});
    auto& views = viewController->l_menuViewClasses;
    const auto list = [&views](const std::string& key) {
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

void UIController::AddScreens(const SceneObject& below) {
    static constexpr auto NAMES = NamesOf(UIView{});
    for (const auto* screen : below.GetAllInChildren<GenericMenuViewComponent>(true)) {
        const std::string& key = screen->menuViewComponentType;
        if (std::ranges::find(NAMES, key) != NAMES.end()) viewController->AddToView(key, key);
    }
}

void UIController::RemoveScreens(const SceneObject& below) {
    for (const auto* screen : below.GetAllInChildren<GenericMenuViewComponent>(true)) {
        viewController->RemoveFromViews(screen->menuViewComponentType);
    }
}

void UIController::OnEnable() {
    Instance = this;
    a_resetGameContinue = [] {
        if (Instance) Instance->showFinishWheelView = false;
    };
    // Views opened in the old scene stay open in this one.
    if (viewController && viewController->l_menuStack().empty() && !l_static_stacks.empty())
        viewController->UpdateStacks(l_static_stacks);
    RefreshGlobalComponents();
    addGameListeners();
}

void UIController::OnFirstFrame() {
    UIViews::OnFirstFrame();
    if (NotificationController::Instance) NotificationController::Instance->detectAndCancelAllNotification();
    if (!tileView && ViewController::Instance) tileView = ViewController::Instance->tileView_self;
    if (!l_static_stacks.empty()) viewController->UpdateStacks(l_static_stacks);
}

void UIController::OnQuit() {
    const GameController* session = GameController::Instance;
    if (viewController && currentView() == "Start" && session && !session->b_played) {
        AnalyticsController::LogEvent("game_quit_without_play");
    }
    SetNotifications();
}

void UIController::RefreshGlobalComponents() {
    const UIController_Global* root = UIController_Global::Instance;
    if (!root || !root->viewController || !viewController) return;
    for (const auto& [key, screen] : Dictionary(root->viewController->d_allMenuViewComponent())) {
        if (screen) viewController->SetMenuViewActive(*screen);
    }
}

GenericMenuViewComponent* UIController::FindScreen(UIView view) const {
    return viewController ? viewController->FindComponent(NamesOf(view)[view]) : nullptr;
}

// --- keys

// Each key press reaches one screen: the one that was on top when the key was pressed. A back button may have closed it
// in this frame.
void UIController::OnLateFrame() {
    f_shop_watchAd_invalidateTimer = std::max(0.0f, f_shop_watchAd_invalidateTimer - Clock::UnscaledFrameTime());
    GenericMenuViewComponent* top = viewController->FindComponent(currentView());
    const bool enters = Input::TypedText() == "\n" && UiCamera::CurrentPress().CanMean(d_topScreenSince, false);
    if (top && top == m_lastTopScreen.Get() && CanClick() && !top->IsTyping())
        top->HandleKeys(Input::WentDown(Key::Escape), enters);
    GenericMenuViewComponent* next = viewController->FindComponent(currentView());
    if (next != m_lastTopScreen.Get()) {
        d_topScreenSince = Clock::UnscaledGameTime();
        UiCamera::SetFocused(nullptr);  // what the player types isn't for a text field below
    }
    m_lastTopScreen = next;
    UpdateHints();
    if (IsBoardFree()) OfferPendingHeadstart();
}

bool UIController::CanClick() { return !AdsController::b_showingAds_inc && !AdsController::b_showingAds_int; }

bool UIController::checkSettingsCondationsBeforeEscape() {
    const UIView view = currentViewEnum();
    return view != UIView::Kesh_Achi_Score && view != UIView::Kesh_Achi_Building;
}

void UIController::onClicked(UIBtn btn) {
    UIViews::onClicked(btn);
    if (btn == UIBtn::Back) Back();
}

// --- what may open by itself

std::optional<UIView> UIController::ScreenOnTop() {
    if (currentView().empty() || viewController->IsTweening() || viewController->b_updatedViews()) return {};
    return currentViewEnum();
}

bool UIController::IsBoardBusy() {
    const GameController* session = GameController::Instance;
    const GameComponent* game = GameComponent::Instance;
    return (session && session->MaskAllUIEvent()) || (game && (game->IsConfirmingTool() || game->IsNewBuildingShown()));
}

void UIController::UpdateHints() {
    const GameController* session = GameController::Instance;
    const GameComponent* game = GameComponent::Instance;
    if (!session) return;
    const bool isMoving = session->gc_tileMap.f_timer > 0, isLesson = game && game->b_showTutorial;
    HintManager::Update(ScreenOnTop(), IsBoardBusy() || isMoving || isLesson);
    if (game && game->IsConfirmingTool()) HintManager::HideHints();  // only its question counts now
    StuckBoard::Update(IsBoardFree());
}

// --- events of the session

void UIController::addGameListeners() {
    Listen(GameController::OnStateChange, &UIController::_onStateChange);
    Listen(GameController::OnGameStart_New, &UIController::_onInitAsNew);
    Listen(GameController::OnGameStart_LoadFromProgress, &UIController::_onInitFromProgress);
    Listen(GameController::OnStartTrial, &UIController::Title_New);
    Listen(GameController::OnMove, &UIController::OnStepMove);
    Listen(KeshLevelAimsController::OnAskIfBoardIsCovered, &UIController::IsBoardCovered);
    Listen(DraveloData::OnFetchFinish, &UIController::FetchWheelConfiguration);
    Listen(UfoController::OnSpecialWheel, &UIController::ShowFreeSpecialWheel);
    Listen(PlayerData::OnNewHighestLevel, &UIController::Game_New_Building_Notif);
    Listen(OnFinishedShowView, &UIController::_onFinishedShowView);
    Listen(OnAddedView, &UIController::_onAddedView);
}

void UIController::_onStateChange(GameState from, GameState to) {
    constexpr double AD_FREE_SECONDS = 100;  // no advertisement in the first seconds
    const GameController& session = *GameController::Instance;
    switch (to) {
        case GameState::Start:
            if (TopComponent::Instance) TopComponent::Instance->_UpdateView(UIView::Start);
            if (GameComponent::Instance) GameComponent::Instance->ForcePopReward();
            RemoveAllViews();
            ViewToStart(false);
            if (from != GameState::Stage && !b_skipsTitleAd && Clock::RealTime() > AD_FREE_SECONDS &&
                !session.IsLevelMode()) {
                showInterestitialAds();
            }
            break;
        case GameState::Playing:
            if (!session.IsTutorialRunning() && IGlobePanel::Instance) IGlobePanel::Instance->ActiveSimulator(false);
            if (EnvironmentController_Base::Instance) EnvironmentController_Base::Instance->On();
            if (GameComponent::Instance) GameComponent::Instance->RefreshGameUI();
            RemoveAllViews();
            if (session.IsSingleMode() || session.IsLevelMode()) AddViewOnTop(UIView::Game);
            break;
        case GameState::AskForContinue:
            StuckBoard::b_wasHelpOffered = false;
            // After a failed swipe the board stays visible a little longer.
            Sequence()
                .AppendInterval(StuckBoard::b_isAutomaticOffer ? 0 : 1)
                .AppendCallback([this] { AskForContinue(); })
                .SetTarget(this);
            break;
        case GameState::GameOver:
            if (GameComponent::Instance) GameComponent::Instance->ResetState();
            RemoveAllViews();
            AddViewOnTop(UIView::GameOver);
            break;
        default: break;  // the map of stages is opened by StageDirector
    }
}

void UIController::_onInitAsNew() {
    const GameController& session = *GameController::Instance;
    if (!session.IsSingleMode()) return;
    if (!GameComponent::Instance || !GameComponent::Instance->b_backAfterTutorial)
        AnalyticsController::LogEvent("sp_new_game");

    const PlayerData& player = PlayerData::Instance();
    const bool isOnTrial = player.b_isTrial5_5 || player.b_isTrialTheme;
    if (!session.IsTutorialRunning() && !isOnTrial) b_pendingHeadstart = true;
}

void UIController::_onInitFromProgress(const Progress& /*progress*/) {
    b_pendingHeadstart = false;
    if (GameComponent::Instance) GameComponent::Instance->Init();
}

bool UIController::CanShowBannerThisView() {
    return currentViewEnum() == UIView::Start || IsGamePlayed(currentViewEnum());
}

void UIController::showInterestitialAds() {
    if (GameSettings::Instance().NoInterAds()) return;
    VantorController::ReportInterstitial("2", "1", "");
    if (!AdsController::CanPlayAdsTime()) return;
    VantorController::ReportInterstitial("2", "2", "");
    VantorController::Interstitial_Scene = "2";
    AdsController::ShowInterstitialAd();
}

// --- views that were opened

void UIController::_onAddedView(UIView view) {
    if (view == UIView::Start) AnalyticsController::LogEvent("game_start_game");
}

void UIController::_onFinishedShowView(UIView view) {
    if (view == UIView::Result) AdsController::AddGameOverTimes();
}

// Not when the game has opened: the player may have opened the shop meanwhile.
void UIController::OfferPendingHeadstart() {
    const GameController* session = GameController::Instance;
    if (!std::exchange(b_pendingHeadstart, false) || !session) return;
    if (session->IsSingleMode() && !session->IsTutorialRunning()) Game_Headstart();
}
