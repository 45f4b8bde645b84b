// The UFO and its prize wheels. The prize is drawn and saved before the wheel turns, and granted when it stops.

#include "game/model/ads/AdsController.h"
#include "game/model/economy/PendingPrizes.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/stages/AchievementController.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/economy/UfoController.h"
#include "game/screens/economy/wheel/WheelComponent.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"

namespace {

// Fraction of the wheel per slot; delay before the prize is granted.
constexpr float SLOT_CHANCE = 0.2f, PRIZE_DELAY = 0.75f;
const WheelComponent::Chances EQUAL_CHANCES(5, SLOT_CHANCE);

bool IsInStage() { return GameController::Instance->IsLevelMode(); }
const char* Mode() { return IsInStage() ? "stage" : "single"; }

bool IsWorthWinning(UFOReward tool) { return GameController::Instance->gc_power.CanUse(tool, true); }

UFOWheelRewards::Wheel PickWheel(const UFOWheelRewards& rewards, bool isAd, bool isStage) {
    return rewards.GetUFOWheelReward(PlayerData::Instance(), isAd, isStage, IsWorthWinning);
}

void SaveWheelPrize(const UFOWheelRewards& rewards, bool isAd, const UFOWheelRewards::Wheel& wheel, UFOReward prize) {
    const PlayerData::SaveBatch together;
    rewards.Advance(PlayerData::Instance(), isAd, wheel);
    PendingPrizes::Add(prize);
    PlayerData::SaveAndWrite();
}

// --- analytics

void Flurry_ADSPanel_AdsState() {
    const bool hasNetwork = VantorController::GetNetworkState() != "4";
    FlurryController::Report_UFO_ADS_NETWORK(Mode(), hasNetwork ? "2" : "1");
    if (!hasNetwork) return;
    FlurryController::Report_UFO_ADS_REQUEST(Mode(), AdsController::CanShowIncentivizedAd()     ? "1"
                                                     : AdsController::IsLoadingIncentivizedAd() ? "3"
                                                                                                : "2");
}

void Flurry_Reward_Normal_Free_Point() {
    const UfoController* saucer = UfoController::Instance;
    const bool isFirst = saucer && saucer->firstDailyUfo && saucer->currentReward &&
                         saucer->currentReward->i_gem == GameSettings::Instance().i_ufoGemReward_first;
    FlurryController::Report_UFO_TYPE(Mode(), isFirst ? "2" : "1");
}

}  // namespace

void UIController::OnStepMove(const MoveEvent& /*move*/) {
    wheelRewards.OnStepMove(GameController::Instance->gc_power.IsThreeOfFourMapAdded(),
                            PlayerData::Instance().GetCurrentHighestLevel(ThemeController::s_theme));
}

// --- UFO

void UIController::Game_UFO() {
    GameController& session = *GameController::Instance;
    UfoController* saucer = UfoController::Instance;
    const bool isPlayed = currentView() == "Game" || session.m_state == GameState::Playing;
    if (!saucer || !saucer->currentReward || session.MaskAllUIEvent() || !isPlayed) return;
    if (viewController->ContainsView("Wheel")) return;

    PlayerData& player = PlayerData::Instance();
    FlurryController::Report_UFO_SHOW(Mode(), "1");
    AnalyticsController::LogEvent(GameSettings::Instance().FreeUFO(false) ? "sp_ufo_click_tutorial" : "sp_ufo_click");
    VantorController::ReportUfoShow("2", "1");
    ++player.i_ufo_clicked;
    player.b_ufoOnce = true;  // hides the finger that points at the UFO from now on
    if (AchievementController::Instance) AchievementController::Instance->Add(AchievementController::s_ufo, 1, false);
    session.SaveIfPending();
    saucer->Touched();
    if (!saucer->currentReward->b_ad) return Game_UFOWheel_Free();
    Flurry_ADSPanel_AdsState();
    Game_UFOWheel_AD();
}

// --- wheels

void UIController::Game_UFOWheel_Free() {
    Flurry_Reward_Normal_Free_Point();
    AnalyticsController::LogEvent("sp_ufo_normal");
    const bool isLesson = GameSettings::Instance().FreeUFO(false);
    const UFOWheelRewards::Wheel drawn = PickWheel(wheelRewards, false, IsInStage());
    SaveWheelPrize(wheelRewards, false, drawn, drawn.Prize());
    const auto done = [this, prize = drawn.Prize(), isLesson] { UFOWheel_Finish(prize, false, isLesson); };
    WheelComponent::Instance->Init(drawn.shown, EQUAL_CHANCES, drawn.index, done, PRIZE_DELAY);
    AddViewOnTop(UIView::Wheel);
    VantorController::ReportUfoShow("3", "3");
}

// If the player declines, the same wheel is offered next time.
void UIController::Game_UFOWheel_AD() {
    if (!AdsController::CanShowIncentivizedAd()) {
        AnalyticsController::LogEvent(AdsController::IsLoadingIncentivizedAd() ? "sp_ufo_dl_Ads" : "sp_ufo_no_Ads");
        return Game_UFOWheel_Free();
    }
    AnalyticsController::LogEvent("sp_ufo_ads");
    const UFOWheelRewards::Wheel drawn = PickWheel(wheelRewards, true, IsInStage());
    const auto asked = [] {
        FlurryController::Report_UFO_ADS_SHOW(Mode(), "1");
        AnalyticsController::LogEvent("sp_ufo_ads_clicked");
        VantorController::ReportWheelClick("2", "2");
        FlurryController::Report_Click_Ads();
    };
    const auto watched = [this, drawn] {
        FlurryController::Report_Click_Ads_success();
        AnalyticsController::LogEvent("_ads_ufo");
        SaveWheelPrize(wheelRewards, true, drawn, drawn.Prize());
    };
    const auto decline = [this] {
        FlurryController::Report_UFO_ADS_SHOW(Mode(), "2");
        CloseView(UIView::Wheel);
        VantorController::ReportWheelClick("2", "3");
    };
    const auto done = [this, prize = drawn.Prize()] { UFOWheel_Finish(prize, true, false); };
    WheelComponent::Instance->InitAD(drawn.shown, EQUAL_CHANCES, drawn.index, done, SpinForVideo(asked, watched),
                                     decline, PRIZE_DELAY);
    VantorController::CurtRewardAdsScene = IsInStage() ? "11" : "4";
    FlurryController::Report_UFO_TYPE(Mode(), "4");
    VantorController::ReportAdsReward("1");
    VantorController::ReportUfoShow("3", "2");
    FlurryController::Report_AdBtn_Show();
    AddViewOnTop(UIView::Wheel);
}

// The wheel is locked until the video has ended. If the video is cancelled, the player can try again.
std::function<void()> UIController::SpinForVideo(std::function<void()> asked, std::function<void()> watched) {
    return [asked = std::move(asked), watched = std::move(watched)] {
        if (!AdsController::CanShowIncentivizedAd()) return;
        WheelComponent::Instance->SetVideoRequested(true);
        asked();
        const auto spin = [watched] {
            watched();
            if (WheelComponent::Instance) WheelComponent::Instance->StartWheel();
        };
        AdsController::ShowIncentivizedAd(spin, [] {
            if (WheelComponent::Instance) WheelComponent::Instance->SetVideoRequested(false);
        });
    };
}

// Counts as a normal free spin for the prize draw, but shows a wheel with only this reward.
void UIController::ShowFreeSpecialWheel(UFOReward reward) {
    const bool isLesson = GameSettings::Instance().FreeUFO(false);
    AnalyticsController::LogEvent("sp_ufo_normal");
    SaveWheelPrize(wheelRewards, false, PickWheel(wheelRewards, false, false), reward);
    const auto done = [this, reward, isLesson] { UFOWheel_Finish(reward, false, isLesson); };
    WheelComponent::Instance->Init({reward}, {1}, 0, done, PRIZE_DELAY);
    AddViewOnTop(UIView::Wheel);
}

// Closes this view even if another one is on top, but never the last view.
void UIController::CloseView(UIView view) {
    ResetGameContinue();
    if (viewController->l_menuStack().size() > 1) RemoveAllViews(view);
}

// --- returning from a video

// If a video was cancelled, its wheel closes and `callback` offers an alternative. Other screens that requested a video
// stay open, so that the player can try again or decline.
void UIController::DealPauseAdsLogic(const std::function<void()>& callback) {
    const bool isBrokenOff = AdsController::incentiveAdClose && !AdsController::hasReward;
    if (isBrokenOff && std::exchange(isMpRewardBreak, false)) return;
    AdsController::incentiveAdClose = AdsController::hasReward = false;
    if (!isBrokenOff) return;
    if (!IsInStage() && viewController->ContainsView("Wheel")) CloseView(UIView::Wheel);
    if (callback) callback();
}
