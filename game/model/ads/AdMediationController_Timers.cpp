// Timers of the mediation. Delays within a load use game time, all others use real time.

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/player/AppConfigController.h"
#include "game/model/player/PlayerData.h"

void AdMediationController::OnFrame() {
    constexpr int FRAMES_BETWEEN_LOOKS = 100;  // between network checks
    if (Clock::FrameCount() % FRAMES_BETWEEN_LOOKS == 0) RefreshNetState();
    realTime = Clock::RealTime();

    if (UpdateShowTimeout(m_interstitial)) InterstitialFailedShowing("");
    if (UpdateShowTimeout(m_incentivized)) IncentivizedAdFailedShowing("");
    if (BeginRetry(m_interstitial, "Interstitial")) loadAndShowInterstitial(0, true);
    if (BeginRetry(m_video, "Video")) loadAndShowVideo(0, true);
    if (BeginRetry(m_incentivized, "Incentivized Ad")) RetryIncentivizedAd();
    if (!_adNetworkController) return;

    if (m_interstitial.IsAutoShowDue(realTime) && !PlayerData::Instance().b_remove_ads) {
        loadAndShowInterstitial(m_interstitial.f_autoShowDelay, m_interstitial.b_retriesLoad);
    }
    if (m_video.IsAutoShowDue(realTime)) loadAndShowVideo(m_video.f_autoShowDelay, true);
    if (m_incentivized.IsAutoShowDue(realTime)) {
        loadAndShowIncentivizedAd(m_incentivized.f_autoShowDelay, m_incentivized.b_retriesLoad);
    }
}

// An advertisement that was accepted but never appears must not block the game's buttons forever.
bool AdMediationController::UpdateShowTimeout(AdKindState& kind) {
    constexpr float MAX_SECONDS = 10;
    kind.f_secondsOfTrying = kind.b_isTryingToShow ? kind.f_secondsOfTrying + Clock::FrameTime() : 0;
    return kind.f_secondsOfTrying > MAX_SECONDS;
}

// --- load retries

// Returns whether to load again now. A load that was to be shown immediately is only cancelled: automatic display
// starts a new one.
bool AdMediationController::BeginRetry(AdKindState& kind, const char* name) {
    if (!kind.IsRetryDue(realTime)) return false;
    Log::Info("- AMC - Auto Retry Load {} time reached. Prepare to load{} again.", name,
              kind.b_showsAfterLoaded ? " & show" : "");
    if (!kind.b_showsAfterLoaded && &kind == &m_incentivized) return true;  // the backup network may have one
    kind.b_isBeingLoaded = false;
    return !kind.b_showsAfterLoaded;
}

void AdMediationController::RetryIncentivizedAd() {
    if (_incentivizedAdRetryNetwork && _incentivizedAdRetryNetwork->isIncentivizedAdAvailable("")) {
        Log::Info("- AMC - Use backup incentivized ad network");
        _useIncentivizedAdRetryNetwork = true;
        addIncentivizedAdRetryNetworkListeners();
        return IncentivizedAdLoaded("");
    }
    m_incentivized.b_isBeingLoaded = false;
    loadIncentivizedAd(0, true);
}

// Called after a video that wasn't watched to the end.
void AdMediationController::PullAds() {
    if (Ensure(!OnPullAds.IsEmpty(), "- AMC - Nobody wants the next video.")) OnPullAds();
}

// --- automatic display

void AdMediationController::startAutoAd(double guaranteedDelay) {
    switch (AppConfigController::GetInstance()->getAutoAdType()) {
        case ADType::Interstitial: return m_interstitial.StartShowingRegularly(realTime, guaranteedDelay, true);
        case ADType::IncentivizedAd: return m_incentivized.StartShowingRegularly(realTime, guaranteedDelay, true);
        default: return m_video.StartShowingRegularly(realTime, guaranteedDelay, true);
    }
}

void AdMediationController::stopAllAutoAds() {
    for (AdKindState* kind : {&m_interstitial, &m_video, &m_incentivized}) {
        if (kind->b_showsRegularly) kind->StopShowingRegularly();
    }
}

void AdMediationController::ensureAllAutoAdsNotShownFor(double guaranteedDelay) {
    for (AdKindState* kind : {&m_interstitial, &m_video, &m_incentivized}) {
        if (kind->b_showsRegularly) kind->EnsureNotShowFor(realTime, guaranteedDelay);
    }
}

// --- the forced close

void AdMediationController::startForceClose() {
    StartRoutine(forceCloseInterstitial(++_interstitialID), "forceCloseInterstitial");
}

Routine AdMediationController::forceCloseInterstitial(int shownID) {
    co_await Seconds{_forceCloseTimeAfterInterstitialShown};
    if (!m_interstitial.b_isShowed || shownID != _interstitialID) co_return;
    Log::Info("- AMC - forceCloseInterstitial: {}", shownID);
    InterstitialClosed("");
}
