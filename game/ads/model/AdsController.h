#pragma once

#include "engine/base/Event.h"
#include "game/ads/model/AdMediationController.h"
#include "game/stage/model/AchievementController.h"

#include <functional>

// Advertisements as the game asks for them. There are none but the videos that development builds pretend.
class AdsController {
public:
    static constexpr bool b_showingAds_inc = false, b_showingAds_int = false;  // a video, a full page
    // For whoever handles the game's return from a video; cleared there, and when the next one begins.
    static inline bool incentiveAdClose = false;  // one has closed
    static inline bool hasReward = false;         // and was watched to its end
    static inline Event<> OnAskForVideo{"AdsController.OnAskForVideo"};
    static inline Event<> OnShowBanner{"AdsController.OnShowBanner"};

    static bool CanShowIncentivizedAd() { return AdMediationController::isIncentivizedAdAvailable(""); }
    static bool IsLoadingIncentivizedAd() { return false; }
    static bool CanPlayAdsTime() { return false; }
    static bool CanShowInterstitialAd() { return false; }
    static void ShowInterstitialAd() {}
    // After a page was closed, now and then; the call comes just before it. False: not this time.
    static bool CheckAndShowInterstitialAd(const std::function<void()>& /*onCanShow*/) { return false; }
    // Without a video neither is called: it pays nothing and breaks nothing off.
    static void ShowIncentivizedAd(std::function<void()> reward, std::function<void()> breakCall) {
        incentiveAdClose = hasReward = false;
        OnAskForVideo();
        if (!AdMediationController::Instance) return;
        const auto watched = [reward = std::move(reward)] {
            AchievementController::AddWatchedAdCounts();
            if (AchievementController::Instance)
                AchievementController::Instance->Add(AchievementController::s_ad_num, 1, true);
            if (reward) reward();
        };
        AdMediationController::Instance->ShowVideo(watched, std::move(breakCall));
    }
    static void HideBanner() {}
    static void AddGameOverTimes() {}
    static void AddStageNormalGift(int /*stage*/) {}  // the furthest one that is open
};
