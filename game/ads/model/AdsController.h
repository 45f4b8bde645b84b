#pragma once

#include <functional>

// Advertisements as the game asks for them. There are none, ready, loading or showing.
class AdsController {
public:
    static constexpr bool b_showingAds_inc = false, b_showingAds_int = false;  // a video, a full page

    static bool CanShowIncentivizedAd() { return false; }
    static bool IsLoadingIncentivizedAd() { return false; }
    static bool CanPlayAdsTime() { return false; }
    static void ShowInterstitialAd() {}
    // Neither is called: a video that can't be shown pays nothing and breaks nothing off.
    static void ShowIncentivizedAd(const std::function<void()>& /*reward*/,
                                   const std::function<void()>& /*breakCall*/) {}
    static void AddGameOverTimes() {}
};
