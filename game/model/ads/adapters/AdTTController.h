/*
 * Declares an adapter that serves interstitials and rewarded videos and leaves plain videos and
 * banners as empty functions. Its private handlers receive the network's events, which have no
 * arguments, and raise those of the base class with an empty tag.
 */
#pragma once

#include "game/model/ads/adapters/AdNetworkController.h"

#include <string>

// Adapter of the second network (ToutiaoAds.h). Currently not installed.
class AdTTController : public AdNetworkController {
public:
    // The adapter is created on the first call, already subscribed to the listener; the caller
    // doesn't own it.
    static AdTTController* getInstance();
    ~AdTTController() override;

    int getAdNetworkType() const override { return 0; }
    void addListeners() override;
    void removeListeners() override;

    void showInterstitial(const std::string& adTag) override;
    void loadInterstitial(const std::string& adTag) override;
    bool isInterstitialAvailable(const std::string& adTag) const override;
    void showVideo(const std::string& /*adTag*/) override {}
    void loadVideo(const std::string& /*adTag*/) override {}
    bool isVideoAvailable(const std::string& /*adTag*/) const override { return false; }
    void showIncentivizedAd(const std::string& adTag) override;
    void loadIncentivizedAd(const std::string& adTag) override;
    bool isIncentivizedAdAvailable(const std::string& adTag) const override;
    // There is no banner in this adapter, so showing, hiding and changing its visibility have no
    // effect.
    void showBannerAd(BannerPosition /*position*/, const std::string& /*adTag*/) override {}
    void hideBannerAd(const std::string& /*adTag*/) override {}
    void SetBannerVisible(bool /*visible*/) override {}

private:
    void OnRewardOpening();
    void OnRewardClose();
    void OnIntersOpening();
    void OnIntersClose();
    // The event is a template argument because a handler of Event<> gets no parameters that could
    // name it. Each instantiation is a separate member function that can be passed to Add().
    template <AdEvent AdNetworkController::* event>
    void ForwardEvent() {
        Raise(event);
    }
};
