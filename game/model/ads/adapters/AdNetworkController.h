#pragma once

#include "engine/base/Event.h"

#include <string>

// Interface of an advertising network to the mediation. There are four kinds: interstitials, plain videos (which no
// network serves), "incentivized" videos that pay a reward, and the banner.
//
// Each load ends with the kind's loaded or failed-loading event; each show with showed and later closed, or with
// failed-showing only. If the reward was earned, completed comes before closed. Breaked: ended with unknown result. All
// events arrive on the main thread, with the tag of the request.
class AdNetworkController {
public:
    using AdEvent = Event<const std::string&>;

    AdEvent onInterstitialShowed, onInterstitialClosed, onInterstitialClicked, onInterstitialFailedShowing;
    AdEvent onInterstitialLoaded, onInterstitialFailedLoading;
    AdEvent onInterstitialAudioStarted, onInterstitialAudioFinished;  // the game is muted in between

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
    virtual int getAdNetworkType() const = 0;  // as used in profiles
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
    // Thread-safe.
    void Raise(AdEvent AdNetworkController::* event, const std::string& tag = {});
};
