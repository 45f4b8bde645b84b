/*
 * Runs the title screen, which has two panels: the title's own (go_title) and the one that
 * continues a saved game (go_sp). b_showingCont tells which is up: OnBeginShow resets it to the
 * title, and ShowCont changes it and plays the switch under the id SWITCH. The key list, OnBack,
 * sp_cont and sp_new depend on that flag, so it has to be set before FillMenu runs. Buttons are
 * bound at each show, and the play buttons lead on through UIController, UIController_Global or
 * ThemeDirector. The time on screen gathers in duration and is reported on hiding or on a pause.
 */
#include "game/ui/screens/StartComponent.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Preferences.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/core/GameController.h"
#include "game/data/GameUtils.h"
#include "game/data/PlayerDataController.h"
#include "game/economy/model/SignInController.h"
#include "game/services/AnalyticsController.h"
#include "game/services/FlurryController.h"
#include "game/services/ShareController.h"
#include "game/services/SocialController.h"
#include "game/services/VantorController.h"
#include "game/shell/ColorUtils.h"
#include "game/shell/PlatformSettings.h"
#include "game/shell/Utils.h"
#include "game/stage/KeshStageGameComponent.h"
#include "game/stage/map/KeshStageMapComponent.h"
#include "game/themes/EnvironmentController_Base.h"
#include "game/themes/model/ThemeController.h"
#include "game/ui/framework/SimpleTweeners.h"
#include "game/ui/framework/TweenTransform.h"
#include "game/ui/framework/TweenerUtil.h"
#include "game/ui/screens/GameComponent.h"
#include "game/ui/screens/TopBarBaseController.h"
#include "game/ui/screens/root/Flights.h"
#include "game/ui/screens/root/Questions.h"
#include "game/ui/screens/root/ThemeDirector.h"
#include "game/ui/screens/root/UIController.h"
#include "game/ui/screens/root/UIController_Global.h"
#include "game/world/globe/GeoCamController.h"
#include "game/world/globe/GeoPointSystem.h"
#include "game/world/model/WorldMapState.h"

REGISTER_COMPONENT(StartComponent);

namespace {

constexpr const char* SWITCH = "SP";              // the sequence between the panels
constexpr const char* STAGES_SEEN = "new_stage";  // preferences
constexpr const char* EARTH_SEEN = "new_Earth";

UIController& Screens() { return *UIController::Instance; }

void RefreshGame() {
    if (GameComponent::Instance) GameComponent::Instance->RefreshGameUI();
}

}  // namespace

void StartComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(go_title);
    FIELD(go_sp);
    FIELD(btn_sp);
    FIELD(btn_stage);
    FIELD(btn_Earth);
    FIELD(btn_mp);
    FIELD(btn_sp_back);
    FIELD(btn_sp_new);
    FIELD(btn_sp_cont);
    FIELD(btn_tutorial);
    FIELD(btn_leaderboard);
    FIELD(btn_share);
    FIELD(blackBg);
    FIELD(title_worldMap);
    FIELD(go_stage_new);
    FIELD(go_Earth_new);
    FIELD(go_collectNotify);
    FIELD(go_upgradeNotify);
    FIELD(tweener_upgradeNotify);
    FIELD(lbl_ver);
    FIELD(twn_width);
    FIELD(twn_height);
    FIELD(twn_Trans);
    FIELD(width_ref);
    FIELD(b_showingCont);
}

void StartComponent::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    Instance = this;
}

void StartComponent::addListeners() {
    GenericMenuViewComponent::addListeners();
    UIViews::OnFinishedHideView.Add(this, &StartComponent::UIController_OnFinishedHideView);
}

void StartComponent::removeListeners() {
    GenericMenuViewComponent::removeListeners();
    // TweenEarth raises this flag and lowers it when its animation ends. The flag is shared, so it
    // is lowered here in case the screen goes before that end comes.
    GeoCamController::startWaiting = false;
    UIViews::OnFinishedHideView.Remove(this);
}

// --- shown and hidden

void StartComponent::OnBeginShow() {
    duration = 0;
    GenericMenuViewComponent::OnBeginShow();
    // exchange sets the flag whatever it was before, so the sign-in view is asked for on the first
    // show only, even if its controller did not exist then.
    if (!std::exchange(hasPopupSignView, true) && SignInController::Instance)
        SignInController::Instance->ShowSignViewOnStart();
    if (TopBarBaseController::Instance) TopBarBaseController::Instance->RefreshTopUIData();
    Flights::Instance->CacheTrails();
    TurnPlanet(true);
    if (GeoPointSystem::Instance) GeoPointSystem::Instance->AllowAllEffects();
    BindButtons();
    ShowBadges();
    if (lbl_ver) lbl_ver->SetText("v" + PlatformSettings::GetCurrentPlatformInfo()->version);

    // A switch still in progress ends with a callback that turns one panel off. It is killed
    // before the panels are put in their first state, or it could hide the one just shown.
    Timelines::Kill(SWITCH);
    if (go_title) go_title->SetActive(true);
    if (go_sp) go_sp->SetActive(false);
    b_showingCont = false;
    if (anim) {
        anim->Stop("TitleStartClose");
        anim->Play("TitleStartOpen", true, true);
    }
    FillMenu();
    ReportVantorOnFinishShow();
}

void StartComponent::OnBeginHide() {
    GenericMenuViewComponent::OnBeginHide();
    Timelines::Kill(SWITCH);
    // In the middle of a switch both panels are active. The one that is not current is turned off,
    // so that only the current panel is seen closing.
    if (SceneObject* other = b_showingCont ? go_title : go_sp) other->SetActive(false);
    if (anim) {
        anim->Stop(b_showingCont ? "StartOpen" : "TitleStartOpen");
        anim->Play(b_showingCont ? "StartClose" : "TitleStartClose", true, true);
    }
    ReportModeDuration();
}

void StartComponent::OnFinishShow() {
    GenericMenuViewComponent::OnFinishShow();
    if (EnvironmentController_Base::Instance) EnvironmentController_Base::Instance->Off();
}

void StartComponent::ShowBadges() {
    const bool isEarthOpen = Screens().CanShowEarth();
    // The stage badge lasts until SetNewStage writes its preference. The Earth badge also needs
    // the map to be open, so a player who cannot enter yet does not see it.
    if (go_stage_new) go_stage_new->SetActive(!Preferences::Has(STAGES_SEEN));
    if (go_Earth_new) go_Earth_new->SetActive(isEarthOpen && !Preferences::Has(EARTH_SEEN));
    if (!blackBg || !title_worldMap) return;
    const Colour colour = isEarthOpen ? ColorUtils::WhiteColor() : ColorUtils::GrayColor();
    blackBg->SetColour(colour.WithAlpha(blackBg->Alpha()));
    title_worldMap->SetColour(colour);
}

// --- buttons

void StartComponent::BindButtons() {
    const auto bind = [](const Ref<GenericMenuViewBtn>& button, std::function<void()> action) {
        if (!Ensure(button, "title: a button is missing")) return;
        // The globe's tween is checked at the click, not at binding. A press during the tween is
        // dropped, not kept for later.
        button->SetCallback([action = std::move(action)] {
            if (!WorldMapState::IsGeoTweening()) action();
        });
    };
    bind(btn_sp, [this] { Play(); });
    bind(btn_stage, [this] { PlayStages(); });
    bind(btn_mp, [] { UIController_Global::Instance->Title_StartMP(); });
    bind(btn_Earth, [this] { EnterEarthModule(); });
    bind(btn_sp_cont, [this] { sp_cont(); });
    bind(btn_sp_new, [this] { sp_new(); });
    bind(btn_sp_back, [this] { ShowCont(false); });
    bind(btn_leaderboard, [] {
        if (SocialController::Instance) SocialController::Instance->ShowLeaderboard();
    });
    bind(btn_share, [] { ShareController::ShareText(); });
    bind(btn_tutorial, [] { UIController_Global::Instance->Tutorial_Start(); });
}

void StartComponent::Play() {
    VantorController::SetCurtGameScene("1");
    VantorController::ReportBeginGame("1", "1");
    FlurryController::LogTimedEvent("game", "game mode", "single game");
    PlayerData& player = PlayerData::Instance();
    if (!std::exchange(player.b_first_single, true)) {
        FlurryController::LogTimedEvent("game", "first time select mode", "single game");
    }
    RefreshGame();
    if (b_showingCont) return;
    // Three ways on, in this order: without a chosen default map a free theme is picked; with a
    // theme that is unlocked or on trial play starts; otherwise the theme screen opens.
    if (!player.SelectedDefaultMap) return Screens().SelectDefaultFreeTheme();
    if (player.IsThemeUnlocked(ThemeController::s_theme) || player.b_isTrialTheme) return TitleStart();
    Screens().Title_Theme();
}

void StartComponent::PlayStages() {
    static const std::string SCENE = "6";
    TurnPlanet(false);
    if (PlayerDataController::Instance) PlayerDataController::Instance->CalcHeartOnResume();
    if (!b_showingCont) {
        // Source and entry flag are set ahead of Title_Stage, so they already hold when the stage
        // view opens.
        KeshStageMapComponent::source = 1;
        KeshStageGameComponent::Instance->enterStageFromLastStage = false;
        UIController_Global::Instance->Title_Stage();
        KeshStageGameComponent::Instance->ActiveStagePanel(true);
    }
    SetNewStage();
    VantorController::CurtRewardAdsScene = SCENE;
    VantorController::SetCurtGameScene("3");
    VantorController::ReportBeginGame("3", "3");
    FlurryController::LogTimedEvent("game", "game mode", "stage");
    if (!std::exchange(PlayerData::Instance().b_first_stage, true)) {
        FlurryController::LogTimedEvent("game", "first time select mode", "stage");
    }
}

void StartComponent::TitleStart() { UIController_Global::Instance->Title_Start(); }

void StartComponent::sp_cont() {
    if (!b_showingCont) return;
    const auto next = [this] { ContinueGame(); };
    // If SwitchMap answers true, next is left to it. On false, or with no director, next runs here
    // at once; without that the button would do nothing.
    if (!ThemeDirector::Instance || !ThemeDirector::Instance->SwitchMap(next, true)) next();
}

void StartComponent::ContinueGame() {
    Screens().Title_Continue();
    VantorController::SetCurtGameScene("1");
    VantorController::ReportBeginGame("1", "2");
    RefreshGame();
    // Lets go of any callback still stored there, so that a later change of theme cannot run it.
    ThemeController::OnFinishChangedThemePure = nullptr;
}

void StartComponent::sp_new() {
    constexpr int WORTH_A_QUESTION = 300;  // points
    if (!b_showingCont) return;
    const std::optional<Progress> waiting = GameController::Instance->gc_save.Load();
    // No save counts as a score of 0. A score of 300 goes straight to ReplaceGame, while 301
    // brings the warning, and then the game is replaced only from its callback.
    const int score = waiting ? waiting->i_score : 0;
    if (score <= WORTH_A_QUESTION) return ReplaceGame(score);
    Questions::Instance->resetProgressWarning([this, score] { ReplaceGame(score); }, true);
}

void StartComponent::ReplaceGame(int score) {
    AnalyticsController::LogEvent(GameUtils::FormatScoreForReport(score));
    VantorController::ReportAchievementScore(score, "2");
    PlayerDataController* player = PlayerDataController::Instance;
    // Read before the trial is finished, because FinishTrialTheme may clear the flag that decides
    // the way below.
    const bool wasOnTrial = player && player->data.b_isTrialTheme;
    if (player) {
        player->FinishTrialTheme();
        player->FinishTrial5_5();
    }
    // A trial ends by going back to the theme held before it; NewGame is not called on this way.
    if (wasOnTrial) return ThemeController::ConfirmSwitchMap(player->data.s_theme_before_trail, false);
    const auto next = [this] { NewGame(); };
    if (!ThemeDirector::Instance || !ThemeDirector::Instance->SwitchMap(next, false)) next();
}

void StartComponent::NewGame() {
    VantorController::SetCurtGameScene("1");
    VantorController::ReportBeginGame("1", "1");
    Screens().Title_New();
}

void StartComponent::SetNewStage() {
    if (Preferences::Has(STAGES_SEEN)) return;
    Preferences::SetInt(STAGES_SEEN, 1);
    if (go_stage_new) go_stage_new->SetActive(false);
}

// --- from one panel to the other

void StartComponent::ShowCont(bool _b) {
    if (!go_sp || !go_title || !anim) return;
    b_showingCont = _b;
    // Both panels have to be active while one closes and the other opens. The callback at the end
    // turns off the one left behind.
    go_sp->SetActive(true);
    go_title->SetActive(true);
    const char* close = _b ? "TitleStartClose" : "StartClose";
    const char* open = _b ? "StartOpen" : "TitleStartOpen";
    // With _b true this stops StartClose and TitleStartOpen, the sets of a switch the other way,
    // so that they do not work against the two played below.
    anim->Stop(_b ? "StartClose" : "TitleStartClose");
    anim->Stop(_b ? "TitleStartOpen" : "StartOpen");
    anim->Reset(close, false);
    anim->Reset(open, false);

    // The earlier sequence must go before the new one is built: its last step could turn off the
    // very panel that now comes in.
    Timelines::Kill(SWITCH);
    FillMenu();
    using TweenerExtension::TweenerUtil;
    Sequence()
        .Append(TweenerUtil::DOPlayTweenAnimation(anim, close, true, true, false))
        .Append(TweenerUtil::DOPlayTweenAnimation(anim, open, true, true, false))
        .AppendCallback([left = _b ? go_title : go_sp] {
            if (left) left->SetActive(false);
        })
        .SetId(SWITCH)
        .SetTarget(this);
}

// --- each frame

void StartComponent::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    if (!isShowing() || !UIController::Instance) return;
    duration += Clock::FrameTime();

    auto& countries = PlayerData::Instance().countryBuildingData;
    if (!countries) return;
    const auto show = [](const Ref<SceneObject>& badge, bool on) {
        if (badge) badge->SetActive(on);
    };
    // Collecting needs the world map to be open, the upgrade badge does not. That badge shows for
    // either of two reasons, but its tween runs only while CanUpgradeBuilding holds.
    show(go_collectNotify, Screens().CanShowEarth() && countries->CanCollect());
    show(go_upgradeNotify, countries->MergeEnough() || countries->CanUpgradeNormalLevel());
    if (tweener_upgradeNotify) tweener_upgradeNotify->SetEnabled(countries->CanUpgradeBuilding());
}

void StartComponent::OnBack() {
    if (b_showingCont)
        ShowCont(false);
    else
        Screens().Quit();
}

// While the panels change places, there is nothing to choose.
void StartComponent::TakeKeys(bool back, bool enter) {
    // Back passes even during a switch, and an enter in the same call goes along with it. Enter
    // alone is held back until the animations have ended.
    if (back || !IsSwitching()) GenericMenuViewComponent::TakeKeys(back, enter);
}

bool StartComponent::IsSwitching() const {
    if (!anim) return false;
    // Any playing set of anim counts, so the opening animation from OnBeginShow holds enter back
    // just as a switch does.
    return std::ranges::any_of(anim->l_animations, [](const UITweenerCollection& set) { return set.IsPlaying(); });
}

// One list for both panels: what is switched off is passed over. The row below lies under either.
void StartComponent::FillMenu() {
    using Matrix = KeyboardMatrix;
    // Counted from 0, the order is back, sp, new, cont, mp, tutorial, leaderboard, share, and the
    // steps fit places in it: new at 2 with left -2 and cont at 3 with left -3 both reach back at
    // 0. Leaderboard at 6 goes up 3 to cont while that panel shows, otherwise up 2 to mp. After
    // adding or moving an entry, work these numbers out again.
    m_keys.Clear();
    m_keys.Add(btn_sp_back, Matrix::Both().SetDown(5));
    m_keys.Add(btn_sp, Matrix::Vertical().SetPriority(1));
    m_keys.Add(btn_sp_new, Matrix::Vertical().SetLeft(-2).SetPriority(1));
    m_keys.Add(btn_sp_cont, Matrix::Vertical().SetLeft(-3));
    m_keys.Add(btn_mp, Matrix::Vertical());
    m_keys.Add(btn_tutorial, Matrix::Both().SetLeft(-5).SetDown(0));
    m_keys.Add(btn_leaderboard, Matrix::Horizontal().SetUp(b_showingCont ? -3 : -2));
    m_keys.Add(btn_share, Matrix::Horizontal().SetUp(b_showingCont ? -4 : -3));
}

// --- reports

void StartComponent::ReportVantorOnFinishShow() {
    VantorController::ReportEnterHomepage("1");
    if (Screens().CanShowEarth()) VantorController::ReportWorldEnterShow("1");
    VantorController::ReportDailyDealsShow("1");
}

void StartComponent::ReportModeDuration() {
    // One second or less is not reported, and the cast drops the fraction: 12.9 is sent as 12.
    // duration returns to 0 either way, so after a pause the next report covers only the time
    // since.
    if (duration > 1) VantorController::Report_mode_duration("5", "7", static_cast<int>(duration));
    duration = 0;
}

void StartComponent::OnPause(bool paused) {
    if (paused) ReportModeDuration();
}

void StartComponent::UIController_OnFinishedHideView(UIView obj) {
    // A closing world map counts as a return to the homepage if the title is the current view.
    // Other closing views are ignored.
    if (obj != UIView::Kesh_WorldMapPanel || !UIController::Instance) return;
    if (Screens().currentView() == "Start") ReportVantorOnFinishShow();
}
