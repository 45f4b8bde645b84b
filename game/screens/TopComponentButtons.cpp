// Actions of the top bar's buttons. All ignore presses while the globe is moving, and most of them while tiles move in
// a stage.

#include "engine/input/Input.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/VantorController.h"
#include "game/model/stages/AchievementController.h"
#include "game/model/world/WorldMapState.h"
#include "game/screens/TopComponent.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"

namespace {

bool IsGlobeTurning() { return WorldMapState::IsGeoTweening(); }

bool IsTitleMasked() {
    return IsGlobeTurning() || (GameController::Instance && GameController::Instance->MaskAllUIEvent());
}

}  // namespace

void TopComponent::InitCallbacks() {
    const auto set = [this](const Ref<GenericMenuViewBtn>& button, bool (*isDeaf)(), auto command) {
        if (!button) return;
        button->SetCallback([this, isDeaf, command] {
            if (UIController::Instance && !isDeaf()) (this->*command)();
        });
    };
    const auto setDirector = [](const Ref<GenericMenuViewBtn>& button, bool (*isDeaf)(),
                                void (UIController::*command)()) {
        if (!button) return;
        button->SetCallback([isDeaf, command] {
            if (UIController::Instance && !isDeaf()) (UIController::Instance.Get()->*command)();
        });
    };
    set(btn_ach, IsTitleMasked, &TopComponent::OpenAchievements);
    set(btn_signIn, IsTitleMasked, &TopComponent::OpenSignIn);
    set(btn_gallery, IsTitleMasked, &TopComponent::OpenGallery);
    set(btn_settings, IsTitleMasked, &TopComponent::OpenSettings);
    set(btn_earth, IsGlobeTurning, &TopComponent::OpenWorldMap);
    set(btn_globalShop, IsTitleMasked, &TopComponent::OpenShop);
    setDirector(btn_theme, IsGlobeTurning, &UIController::Title_Theme);
    setDirector(btn_themeSale, IsGlobeTurning, &UIController::Title_Theme_Sale);
    setDirector(btn_ads, IsGlobeTurning, &UIController::Game_WatchAD);
    setDirector(btn_daily, IsTitleMasked, &UIController::DailyReward);
}

void TopComponent::OpenAchievements() {
    UIController::Instance->Achievement();
    ReportVantorAchievementShow();
}

void TopComponent::ReportVantorAchievementShow() {
    const AchievementController* medals = AchievementController::Instance;
    if (!UIController::Instance || !AdsController::CanShowIncentivizedAd() || !medals || !medals->b_available) return;
    VantorController::CurtRewardAdsScene = "14";
    VantorController::ReportAdsReward("1");
}

void TopComponent::OpenSignIn() {
    UIController::Instance->AddViewOnTop(UIView::DailySignIn);
    VantorController::ReportCheckInEnter("2");
}

void TopComponent::OpenGallery() { UIController::Instance->AddViewOnTop(UIView::Gallery); }

void TopComponent::OpenSettings() { UIController::Instance->AddViewOnTop(UIView::Settings); }

void TopComponent::OpenWorldMap() {
    const bool needsHeart = UIController::Instance->CanShowEarth();  // otherwise, it only tells when the map opens
    if (needsHeart && PlayerDataController::Instance->GetCurtHeartsCount() < 1) return OnHeartsMissing();
    UIController::Instance->ShowEarth(true, false, true);
    VantorController::ReportWorldEnterClick("2");
}

void TopComponent::OpenShop() {
    const GameController& session = *GameController::Instance;
    UIController::Instance->AddViewOnTop(UIView::IAP);
    HideShopDot();
    if (!session.IsPlaying())
        VantorController::ReportDailyDealsClick("1");
    else if (session.IsSingleMode())
        VantorController::ReportDailyDealsClick("2");
    else if (session.IsLevelMode())
        VantorController::ReportDailyDealsClick("3");
}

// --- keys: they work only while the button is visible

void TopComponent::OnLateFrame() {
    const std::pair<Key, const Ref<GenericMenuViewBtn>&> shortcuts[] = {
        {Key::H, btn_home},  {Key::G, btn_gallery}, {Key::S, btn_settings},
        {Key::D, btn_daily}, {Key::A, btn_ach},     {Key::T, btn_theme},
    };
    if (!UIController::Instance || !isShowing()) return;
    FitPositionOfRightTopUI();  // depends on mode and window
    FitTable();
    for (const auto& [key, button] : shortcuts) {
        if (!Input::WentDown(key) || !IsInCurrentView()) continue;
        if (button && button->Object().IsActiveInHierarchy())
            button->OnClick();  // waits for moving screens, as a touch does
    }
}
