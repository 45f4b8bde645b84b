#include "game/screens/StartComponent.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Preferences.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/model/economy/SignInController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/VantorController.h"
#include "game/model/shell/ColorUtils.h"
#include "game/model/shell/PlatformSettings.h"
#include "game/model/world/WorldMapState.h"
#include "game/screens/root/Flights.h"
#include "game/screens/root/UIController.h"
#include "game/screens/root/UIController_Global.h"
#include "game/screens/root/UnusedPictures.h"
#include "game/screens/world/globe/GeoCamController.h"
#include "game/screens/world/globe/GeoPointSystem.h"
#include "game/session/GameController.h"
#include "game/themes/EnvironmentController_Base.h"
#include "game/ui/SimpleTweeners.h"
#include "game/ui/TweenTransform.h"
#include "game/ui/TweenerUtil.h"

REGISTER_COMPONENT(StartComponent);

namespace {

constexpr const char* START_PANEL_SWITCH = "SP";      // timeline that switches the panels
constexpr const char* STAGES_SEEN_KEY = "new_stage";  // preference
constexpr const char* EARTH_SEEN_KEY = "new_Earth";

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
    FIELD(go_Earth_lock);
    FIELD(go_collectNotify);
    FIELD(go_upgradeNotify);
    FIELD(tweener_upgradeNotify);
    FIELD(lbl_ver);
    FIELD(twn_width);
    FIELD(twn_height);
    FIELD(twn_Trans);
    FIELD(width_ref);
    FIELD(buttons_ref);
    FIELD(b_showingCont);
}

void StartComponent::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    Instance = this;
}

void StartComponent::addListeners() {
    GenericMenuViewComponent::addListeners();
    Listen(UIViews::OnFinishedHideView, &StartComponent::UIController_OnFinishedHideView);
    Listen(UIController::OnOfferContinue, &StartComponent::OfferContinue);
    Listen(UIController::OnPlayStage, &StartComponent::SetNewStage);
    Listen(UIController::OnLeaveForEarth, &StartComponent::LeaveForEarth);
}

void StartComponent::removeListeners() {
    GenericMenuViewComponent::removeListeners();
    GeoCamController::startWaiting = false;
}

// --- showing and hiding

void StartComponent::OnBeginShow() {
    duration = 0;
    GenericMenuViewComponent::OnBeginShow();
    if (!std::exchange(hasPopupSignView, true) && SignInController::Instance)
        SignInController::Instance->ShowSignViewOnStart();
    Flights::Instance->CacheTrails();
    SetPlanetActive(true);
    if (GeoPointSystem::Instance) GeoPointSystem::Instance->AllowAllEffects();
    BindButtons();
    UpdateBadges();
    if (lbl_ver) lbl_ver->SetText("v" + PlatformSettings::GetCurrentPlatformInfo()->version);

    Timelines::Kill(START_PANEL_SWITCH);
    if (go_title) go_title->SetActive(true);
    if (go_sp) go_sp->SetActive(false);
    b_showingCont = false;
    if (anim) {
        anim->Stop("TitleStartClose");
        const bool isSeen = !UIController_Global::Instance || !UIController_Global::Instance->IsLoadingScreenShown();
        if (isSeen)
            anim->Play("TitleStartOpen");
        else
            anim->Finish("TitleStartOpen", true);
    }
    FillKeyboardMenu();
    ReportVantorOnFinishShow();
}

void StartComponent::OnBeginHide() {
    GenericMenuViewComponent::OnBeginHide();
    StopCalls("FreePictures");
    Timelines::Kill(START_PANEL_SWITCH);
    if (SceneObject* other = b_showingCont ? go_title : go_sp) other->SetActive(false);
    if (anim) {
        anim->Stop(b_showingCont ? "StartOpen" : "TitleStartOpen");
        anim->Stop("ModesOpen");
        anim->Play(b_showingCont ? "StartClose" : "TitleStartClose");
    }
    ReportModeDuration();
}

void StartComponent::OnFinishShow() {
    GenericMenuViewComponent::OnFinishShow();
    ReleasePicturesWhenIdle(*this);
    if (EnvironmentController_Base::Instance) EnvironmentController_Base::Instance->Off();
}

void StartComponent::UpdateBadges() {
    const bool isEarthOpen = UIController::Instance->CanShowEarth();
    if (go_stage_new) go_stage_new->SetActive(!Preferences::Has(STAGES_SEEN_KEY));
    if (go_Earth_new) go_Earth_new->SetActive(isEarthOpen && !Preferences::Has(EARTH_SEEN_KEY));
    if (go_Earth_lock) go_Earth_lock->SetActive(!isEarthOpen);
    if (!blackBg || !title_worldMap) return;
    const Colour colour = isEarthOpen ? ColorUtils::WhiteColor() : ColorUtils::GrayColor();
    blackBg->SetColour(colour.WithAlpha(blackBg->Alpha()));
    title_worldMap->SetColour(colour);
}

void StartComponent::SetNewStage() {
    if (Preferences::Has(STAGES_SEEN_KEY)) return;
    Preferences::SetInt(STAGES_SEEN_KEY, 1);
    if (go_stage_new) go_stage_new->SetActive(false);
}

bool StartComponent::IsFree() const {
    const GameController* session = GameController::Instance;
    return session && session->m_state == GameState::Start && UIController::Instance &&
           UIController::Instance->ScreenOnTop() == UIView::Start && !b_showingCont && !WorldMapState::IsGeoTweening();
}

// --- switching the panels

void StartComponent::ShowCont(bool _b) {
    if (!go_sp || !go_title || !anim) return;
    b_showingCont = _b;
    if (_b) OnShowCont();
    go_sp->SetActive(true);
    go_title->SetActive(true);
    const char* close = _b ? "TitleStartClose" : "StartClose";
    const char* open = _b ? "StartOpen" : "ModesOpen";
    anim->Stop(_b ? "StartClose" : "TitleStartClose");
    anim->Stop(_b ? "TitleStartOpen" : "StartOpen");
    if (_b) anim->Stop("ModesOpen");
    anim->Reset(close, false);
    anim->Reset(open, false);

    Timelines::Kill(START_PANEL_SWITCH);
    FillKeyboardMenu();
    using TweenerExtension::TweenerUtil;
    Sequence()
        .Append(TweenerUtil::DOPlayTweenAnimation(anim, close, true, true, false))
        .Append(TweenerUtil::DOPlayTweenAnimation(anim, open, true, true, false))
        .AppendCallback([left = _b ? go_title : go_sp] {
            if (left) left->SetActive(false);
        })
        .SetId(START_PANEL_SWITCH)
        .SetTarget(this);
}

// --- every frame

void StartComponent::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    if (!isShowing() || !UIController::Instance) return;
    duration += Clock::FrameTime();

    UIController::Instance->ShowEarthBadges(go_collectNotify, go_upgradeNotify, tweener_upgradeNotify);
}

void StartComponent::OnBack() {
    if (WorldMapState::IsGeoTweening()) return;  // the world map is about to open
    if (b_showingCont)
        ShowCont(false);
    else
        UIController::Instance->Quit();
}

// Keys do nothing while the panels are switched.
void StartComponent::HandleKeys(bool back, bool enter) {
    if (back || !IsAnimating()) GenericMenuViewComponent::HandleKeys(back, enter);
}

bool StartComponent::IsAnimating() const {
    if (!anim) return false;
    return std::ranges::any_of(anim->l_animations, [](const UITweenerCollection& set) { return set.IsPlaying(); });
}

// One list for both panels: inactive buttons are skipped. The lower row belongs to both.
void StartComponent::FillKeyboardMenu() {
    m_keys.Clear();
    for (const auto& button : {btn_sp, btn_sp_cont}) m_keys.Add(button, KeyboardMatrix().SetPriority(1));
    for (const auto& button : {btn_sp_back, btn_sp_new, btn_mp, btn_stage, btn_tutorial, btn_leaderboard, btn_share})
        m_keys.Add(button);
}

// --- analytics

void StartComponent::ReportVantorOnFinishShow() {
    VantorController::ReportEnterHomepage("1");
    if (UIController::Instance->CanShowEarth()) VantorController::ReportWorldEnterShow("1");
    VantorController::ReportDailyDealsShow("1");
}

void StartComponent::ReportModeDuration() {
    if (duration > 1) VantorController::Report_mode_duration("5", "7", static_cast<int>(duration));
    duration = 0;
}

void StartComponent::OnPause(bool paused) {
    if (paused) ReportModeDuration();
}

void StartComponent::UIController_OnFinishedHideView(UIView obj) {
    if (obj != UIView::Kesh_WorldMapPanel || !UIController::Instance) return;
    if (UIController::Instance->currentView() == "Start") ReportVantorOnFinishShow();
}
