#pragma once

#include "engine/base/Event.h"

#include <string>

// One advertising network as the mediation sees it. Four kinds: interstitials between games, videos of a kind
// that nobody serves, "incentivized" ones for a reward, and the banner.
//
// A load is answered by the kind's loaded or failed-loading event; a show by showed and later closed, or by
// failed-showing alone. Completed comes before closed when the reward was earned; breaked is an end after
// which nobody knows. Every event arrives on the main thread, with the request's tag.
class AdNetworkController {
public:
    using AdEvent = Event<const std::string&>;

    AdEvent onInterstitialShowed, onInterstitialClosed, onInterstitialClicked, onInterstitialFailedShowing;
    AdEvent onInterstitialLoaded, onInterstitialFailedLoading;
    AdEvent onInterstitialAudioStarted, onInterstitialAudioFinished;  // the game is silent in between

    AdEvent onVideoShowed, onVideoClosed, onVideoClicked, onVideoFailedShowing;
    AdEvent onVideoLoaded, onVideoFailedLoading;
    AdEvent onVideoAudioStarted, onVideoAudioFinished;

    AdEvent onIncentivizedAdShowed, onIncentivizedAdClosed, onIncentivizedAdBreaked, onIncentivizedAdClicked;
    AdEvent onIncentivizedAdFailedShowing, onIncentivizedAdLoaded, onIncentivizedAdFailedLoading;
    AdEvent onIncentivizedAdCompleted, onIncentivizedAdIncompleted;
    AdEvent onIncentivizedAdAudioStarted, onIncentivizedAdAudioFinished;

    Event<> onBannerRequest;
    AdEvent onBannerLoaded, onBannerFailed, onBannerClicked;

    enum class BannerPosition { Top, Bottom };

    AdNetworkController() = default;
    virtual ~AdNetworkController() = default;
    AdNetworkController(const AdNetworkController&) = delete;
    AdNetworkController& operator=(const AdNetworkController&) = delete;

    virtual void init() {}
    virtual int getAdNetworkType() const = 0;  // the number that profiles know it by
    virtual void addListeners() = 0;
    virtual void removeListeners() = 0;

    virtual void showInterstitial(const std::string& adTag) = 0;
    virtual void loadInterstitial(const std::string& adTag) = 0;
    virtual bool isInterstitialAvailable(const std::string& adTag) const = 0;
    virtual void showVideo(const std::string& adTag) = 0;
    virtual void loadVideo(const std::string& adTag) = 0;
    virtual bool isVideoAvailable(const std::string& adTag) const = 0;
    virtual void showIncentivizedAd(const std::string& adTag) = 0;
    virtual void loadIncentivizedAd(const std::string& adTag) = 0;
    virtual bool isIncentivizedAdAvailable(const std::string& adTag) const = 0;
    virtual void showBannerAd(BannerPosition position, const std::string& adTag) = 0;
    virtual void hideBannerAd(const std::string& adTag) = 0;
    virtual void SetBannerVisible(bool visible) = 0;

protected:
    // From any thread.
    void Raise(AdEvent AdNetworkController::*event, const std::string& tag = {});
};
