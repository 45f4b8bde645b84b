// Rewarded videos for gems or a heart. The reward is only granted after a completed video.

#include "game/model/ads/AdsController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/player/Purse.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/stages/AchievementController.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"

namespace {

// The current mode, as reported to analytics.
std::string_view ModeName() {
    const GameController* session = GameController::Instance;
    if (!session || !session->IsPlaying()) return "Title";
    return session->IsLevelMode() ? "stage" : "single";
}

}  // namespace

// OnWatchAd is raised even if no video starts, so that the buttons refresh.
bool UIController::AcceptsVideoPress() {
    const GameController* session = GameController::Instance;
    if (session && session->MaskAllUIEvent()) return false;
    OnWatchAd();
    return TryRequestVideo();
}

// --- gems

void UIController::WatchAD() {
    if (!AcceptsVideoPress()) return;
    const GameController* session = GameController::Instance;
    AnalyticsController::LogEvent("sp_shop_ads_clicked");
    VantorController::CurtRewardAdsScene = session && session->IsLevelMode() ? "10" : "2";
    AdsController::ShowIncentivizedAd(
        [] {
            FlurryController::Report_Click_Ads_success();
            Shop_WatchAD_Finish();
        },
        {});
}

void UIController::Shop_WatchAD() {
    WatchAD();
    FlurryController::LogTimedEvent("ads_free_gem_clicked", "get from", "shop");
    FlurryController::Report_Click_Ads();
}

void UIController::Game_WatchAD() {
    WatchAD();
    FlurryController::LogTimedEvent("ads_free_gem_clicked", "get from", "in game");
    FlurryController::LogTimedEvent("ads_free_gem_clicked", "from game", std::string(ModeName()));
}

void UIController::Shop_WatchAD_Finish() {
    const int gems = GameSettings::Instance().i_adsReward;
    AnalyticsController::LogEvent("_ads_shop");
    Purse::Give({.i_gems = gems}, Purse::Saving::Now);
    if (PopupManager::Instance) PopupManager::Instance->AnnounceGems(gems);
    AchievementController::WatchedAdsForSP();
}

// --- heart

void UIController::WatchADForHeart() {
    if (!AcceptsVideoPress()) return;
    FlurryController::LogTimedEvent("stage_heart", "get from", "shop page");
    AdsController::ShowIncentivizedAd(
        [] {
            FlurryController::Report_Click_Ads_success();
            Shop_WatchAD_forHeart_Finish();
        },
        {});
}

void UIController::Shop_WatchAD_ForHeart() {
    WatchADForHeart();
    FlurryController::Report_Click_Ads();
}

void UIController::Shop_WatchAD_forHeart_Finish() {
    if (PlayerDataController::Instance) PlayerDataController::Instance->GainHeart(1, false);
    PlayerData::SaveAndWrite();
    if (PopupManager::Instance) PopupManager::Instance->AnnounceHearts(1);
    AchievementController::WatchedAdsForSP();
}
