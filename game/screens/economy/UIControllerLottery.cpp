// Offers a tool from a prize wheel when no move is left.

#include "engine/data/Texts.h"
#include "game/model/ads/AdsController.h"
#include "game/model/economy/PendingPrizes.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/stages/AchievementController.h"
#include "game/screens/PopupComponent.h"
#include "game/screens/economy/wheel/WheelComponent.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"

namespace {

constexpr float USE_DELAY = 1;  // delay before the tool can be used

// The drawn prize together with the wheel that shows it. i_prize is an index into l_tools, so
// Prize needs an offer filled by Draw.
struct Offer {
    WheelComponent::Rewards l_tools;
    WheelComponent::Chances l_chances;
    int i_prize = 0;
    UFOReward Prize() const { return l_tools[static_cast<size_t>(i_prize)]; }
};

Offer Draw() {
    Offer offer;
    // Continue fills both lists and returns the index of the prize, so the result is fixed before
    // the wheel turns.
    offer.i_prize = GameController::Instance->gc_continue.Continue(offer.l_tools, offer.l_chances);
    return offer;
}

// Saves the prize as pending, and marks the offer as used in the same write.
void SavePendingPrize(UFOReward prize) {
    // Has to be created before the two calls, because it holds the writes together for as long as
    // it lives.
    const PlayerData::SaveBatch together;
    PendingPrizes::Add(prize);
    GameController::Instance->UsedContinue();
}

}  // namespace

void UIController::ShowLottery() {
    // The prize is drawn before the wheel opens. With a video available it is saved as pending
    // after the video, otherwise right away.
    const Offer offer = Draw();
    const bool hasVideo = AdsController::CanShowIncentivizedAd();
    const auto asked = [] {
        AnalyticsController::LogEvent("sp_continue_clicked");
        VantorController::ReportWheelClick("3", "2");
        FlurryController::Report_Click_Ads();
    };
    // The prize is copied, because offer is local and gone by the time the callback runs.
    const auto watched = [prize = offer.Prize()] {
        SavePendingPrize(prize);
        FlurryController::Report_Click_Ads_success();
        AnalyticsController::LogEvent("_ads_continue");
        FlurryController::Report_Single_Game_Click(true);
    };
    const auto decline = [this] {
        CloseView(UIView::Wheel);
        NewGameOverPopup();
        VantorController::ReportWheelClick("3", "3");
        FlurryController::Report_Single_Game_Click(false);
    };
    const auto done = [this, prize = offer.Prize()] {
        ++PlayerData::Instance().i_cont_used;
        GameController::Instance->UsedContinue();
        UseWonTool(prize, false);
        if (AchievementController::Instance)
            AchievementController::Instance->Add(AchievementController::s_cont, 1, true);
    };
    WheelComponent::Instance->InitContinue(offer.l_tools, offer.l_chances, offer.i_prize, done,
                                           SpinForVideo(asked, watched), decline, USE_DELAY, !hasVideo);
    // Without a video the spin is free, so the prize is already stored when the wheel opens.
    if (!hasVideo) SavePendingPrize(offer.Prize());
    AddViewOnTop(UIView::Wheel);
    showFinishWheelView = true;
    VantorController::CurtRewardAdsScene = std::string("5");
    VantorController::ReportAdsReward("1");
    FlurryController::Report_AdBtn_Show();
    VantorController::ReportEndPanelType(hasVideo ? "1" : "2");
}

// --- a video first, then a free spin

void UIController::NewAskForContinuePopup() {
    // Declining finishes the game through GameController, whereas the wheel in ShowLottery opens
    // the game over popup itself.
    const auto decline = [this] {
        CloseView(UIView::Popup);
        GameController::Instance->Finish();
    };
    PopupComponent::Instance->InitAD(
        Texts::Get("game_over_ask_ads_for_continue"), Texts::Get("cancel"), [this] { Game_Clicked_Continue(); },
        decline);
    AddViewOnTop(UIView::Popup, PopupManager::Instance->HasPopupAtTop());
}

// Returns false if the last request was less than a second ago, so that a double tap doesn't start two videos.
bool UIController::TryRequestVideo() {
    constexpr float VIDEO_REQUEST_INTERVAL = 1;
    // A refused call leaves the timer alone, so repeated taps don't lengthen the wait.
    if (f_shop_watchAd_invalidateTimer > 0) return false;
    f_shop_watchAd_invalidateTimer = VIDEO_REQUEST_INTERVAL;
    return true;
}

void UIController::Game_Clicked_Continue() {
    AnalyticsController::LogEvent("continue_yes");
    // With no video available, the player gets the spin for free.
    if (!AdsController::CanShowIncentivizedAd()) return Game_Clicked_Continue_Finish();
    // The popup stays open after a refused request, because only the last step removes it.
    if (!TryRequestVideo()) return;
    AdsController::ShowIncentivizedAd([this] { Game_Clicked_Continue_Finish_Log(); }, {});
}

// Separate from the last step so that "continue_get" is logged after a video but not for a free
// spin.
void UIController::Game_Clicked_Continue_Finish_Log() {
    AnalyticsController::LogEvent("continue_get");
    Game_Clicked_Continue_Finish();
}

void UIController::Game_Clicked_Continue_Finish() {
    RemoveAllViews(UIView::Popup);
    const Offer offer = Draw();
    // The video has been watched or skipped as unavailable by now, so the prize is stored before
    // the wheel opens, and the wheel gets no video or decline callback.
    SavePendingPrize(offer.Prize());
    const auto done = [this, prize = offer.Prize()] { UseWonTool(prize, false); };
    WheelComponent::Instance->Init(offer.l_tools, offer.l_chances, offer.i_prize, done, USE_DELAY);
    AddViewOnTop(UIView::Wheel);
}
