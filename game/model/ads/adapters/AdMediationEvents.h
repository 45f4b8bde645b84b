/*
 * Declares the events by which the game follows its advertisements, whichever network serves them.
 * They are static, so listeners and senders share them without an object. They carry no arguments,
 * unlike the events of AdNetworkController, which bring a tag.
 */
#pragma once

#include "engine/base/Event.h"

// Makes the member and its text from one word, so the two can't drift apart: AD_EVENT(OnInited)
// yields OnInited with the text "AdMediationController.OnInited". Being inline, the events need no
// definition in a .cpp file, and all files that include this header use the same ones.
#define AD_EVENT(name) \
    static inline Event<> name { "AdMediationController." #name }

// Events of the mediation, such as AdMediationController::OnIncentivizedAdLoaded.
struct AdMediationEvents {
    AD_EVENT(OnInited);

    AD_EVENT(OnInterstitialLoadStarted);
    AD_EVENT(OnInterstitialLoadAndShowRoutineStarted);
    AD_EVENT(OnInterstitialLoaded);
    AD_EVENT(OnInterstitialFailedLoading);
    AD_EVENT(OnInterstitialShowed);
    AD_EVENT(OnInterstitialFailedShowing);
    AD_EVENT(OnInterstitialClicked);
    AD_EVENT(OnInterstitialClosed);
    AD_EVENT(OnInterstitialAudioStarted);
    AD_EVENT(OnInterstitialAudioFinished);

    AD_EVENT(OnVideoLoadAndShowRoutineStarted);
    AD_EVENT(OnVideoLoaded);
    AD_EVENT(OnVideoFailedLoading);
    AD_EVENT(OnVideoShowed);
    AD_EVENT(OnVideoFailedShowing);
    AD_EVENT(OnVideoClicked);
    AD_EVENT(OnVideoClosed);
    AD_EVENT(OnVideoAudioStarted);
    AD_EVENT(OnVideoAudioFinished);

    AD_EVENT(OnIncentivizedAdLoadStarted);
    AD_EVENT(OnIncentivizedAdLoadAndShowRoutineStarted);
    AD_EVENT(OnIncentivizedAdLoaded);
    AD_EVENT(OnIncentivizedAdFailedLoading);
    AD_EVENT(OnIncentivizedAdShowed);
    AD_EVENT(OnIncentivizedAdFailedShowing);
    AD_EVENT(OnIncentivizedAdClicked);
    AD_EVENT(OnIncentivizedAdCompleted);    // reward earned
    AD_EVENT(OnIncentivizedAdIncompleted);  // reward not earned
    AD_EVENT(OnIncentivizedAdClosed);
    AD_EVENT(OnIncentivizedAdBreaked);  // closed; the reward counts only if the video was completed before
    AD_EVENT(OnPullAds);                // some seconds later: the next video may be loaded
    AD_EVENT(OnIncentivizedAdAudioStarted);
    AD_EVENT(OnIncentivizedAdAudioFinished);

    // AdmobController raises the loaded and failed events of this group directly, in its banner
    // listeners.
    AD_EVENT(OnBannerRequest);
    AD_EVENT(OnBannerLoaded);
    AD_EVENT(OnBannerFailed);
    AD_EVENT(OnBannerClicked);
};

#undef AD_EVENT
