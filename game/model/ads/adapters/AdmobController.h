#pragma once

#include "game/model/ads/adapters/AdNetworkController.h"
#include "game/model/ads/adapters/AdSdk.h"

#include <atomic>
#include <memory>
#include <mutex>
#include <string>

// The main network. The unit ids in the settings group "advertising" enable its kinds: without an id, loads fail
// immediately and no banner is requested.
//
// Depending on the partner that serves it, a rewarded video ends with different events:
//
//   served by                       reward                close
//   CLOSES_ON_REWARD                completed, closed     breaked
//   PAYS_AFTER_CLOSE                                      0.9 s later: completed, closed, breaked
//   any other, or the network       completed             closed
class AdmobController : public AdNetworkController {
public:
    static constexpr const char* CLOSES_ON_REWARD = "OwnEngineRewardVideoAdapter";
    static constexpr const char* PAYS_AFTER_CLOSE = "MTGToAdmobRewardVideoAdapter";

    static AdmobController* GetInstance();  // created on first use, kept for the whole run

    int getAdNetworkType() const override { return 4; }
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

    // One banner at a time, always along the upper edge.
    void showBannerAd(BannerPosition position, const std::string& adTag) override;
    void hideBannerAd(const std::string& adTag) override;
    void SetBannerVisible(bool visible) override;
    bool IsBanenrLoaded() const { return isBanenrLoaded; }
    float GetAdBannerHeight() const;  // pixels; 0 without a banner

    // Class name of the partner; empty if the network itself serves.
    std::string GetRewardMediationClass() const;
    std::string getInterstitialMediationClass() const;

private:
    void RequestInterstitial();
    void ShowInterstitial();
    void RequestRewardBasedVideo();
    void ShowRewardBasedVideo();
    void RequestBanner();
    void ListenTo(AdSdk::BannerView& banner);

    void OnRewardVideoLoaded();
    void OnRewarded(const std::string& type);
    void OnRewardVideoClosed();
    void OnMobVistaClose();
    bool IsServedBy(const char* partner) const;

    static AdSdk::RewardedVideo* adRewardBasedVideo() { return AdSdk::network ? &AdSdk::network->Rewarded() : nullptr; }

    static inline std::unique_ptr<AdmobController> _Instance;
    static inline std::mutex locker;

    std::unique_ptr<AdSdk::FullScreenAd> adInterstitial;
    std::unique_ptr<AdSdk::FullScreenAd> m_shownInterstitial;  // kept until it has closed
    std::unique_ptr<AdSdk::BannerView> adBannerView;
    int i_bannerGeneration = 0;  // generation counter, to ignore late events of earlier banners
    bool isBannerAdLoading = false;
    bool isBanenrLoaded = false;

    // Written by the network's thread.
    std::atomic<bool> isIncentivizedAdLoading = false;
    std::atomic<bool> _isMobVistaReward = false;  // earned, reported after the close
    mutable std::mutex m_nameLock;
    std::string curtRewardMediationName;  // partner that loaded the current video
};
