#pragma once

#include "engine/net/Http.h"
#include "engine/scene/Component.h"
#include "game/model/ads/AdKindState.h"
#include "game/model/ads/adapters/AdMediationEvents.h"
#include "game/records/AdMediationProfile.h"

#include <optional>
#include <string>
#include <vector>

// Mediates between the game's rules for advertisements (AdsController) and the networks that serve them: picks a
// network by weight, shows one advertisement at a time, retries loads and publishes the events of AdMediationEvents.h.
//
//   AdMediationController_Events.cpp    events of the network
//   AdMediationController_Timers.cpp    retries, timeouts and automatic display
//
// Development builds can simulate rewarded videos:
//
//   set Services.AdMediationController.hasVideo true        false: no video available. null: ask the network
//   set Services.AdMediationController.isBrokenOff true     the next videos count as not watched to the end
class AdMediationController : public Component, public AdMediationEvents {
public:
    static inline Ref<AdMediationController> Instance;
    static AdMediationController* GetInstance();  // null, after an error, if there is no instance
    static inline bool IsInited = false;

    static inline const std::string MANAGED_ADTAG_INTERSTITIAL, MANAGED_ADTAG_VIDEO, MANAGED_ADTAG_INCENTIVIZEDAD,
        MANAGED_ADTAG_BANNERAD;

    std::optional<bool> b_hasVideo;
    bool b_isBrokenOff = false;

    void initMediation();
    void onGetRemoteAppConfigCompleted() { initMediation(); }

    // --- availability
    static bool isIncentivizedAdAvailable(const std::string& tag);
    bool isInterstitialAvailable(const std::string& tag) const;
    bool isVideoAvailable(const std::string& tag) const;
    bool canShowFullScreenAd();
    bool canLoadInterstitial() { return CanLoad(m_interstitial); }
    bool canLoadVideo() { return CanLoad(m_video); }
    bool canLoadIncentivizedAd() { return CanLoad(m_incentivized); }
    bool canLoadAndShowFullScreenAd();
    bool isFullScreenAdShowing() const;
    bool isIncentivizedAdBeingLoaded() const { return m_incentivized.b_isBeingLoaded; }
    static bool isRestrictTTAd() { return false; }
    void RefreshNetState();  // main thread only

    // --- full-screen advertisements
    bool showInterstitial(const std::string& tag);
    void showVideo(const std::string& tag);
    bool showIncentivizedAd(const std::string& tag);
    void loadInterstitial(double delay, bool enableAutoRetryLoad);
    void loadIncentivizedAd(double delay, bool enableAutoRetryLoad);
    void loadAndShowInterstitial(double delay, bool enableAutoRetryLoad);
    void loadAndShowVideo(double delay, bool enableAutoRetryLoad);
    void loadAndShowIncentivizedAd(double delay, bool enableAutoRetryLoad);

    // --- the banner
    void showBannerAd(AdNetworkController::BannerPosition position, const std::string& tag);
    void hideBannerAd(const std::string& tag);
    void SetBannerVisible(bool visible);
    static inline bool b_isBannerVisible = false;  // as last requested
    bool isBannerAvailable() const;
    float GetAdBannerHeight() const;  // pixels

    // --- automatic display
    void startAutoAd(double guaranteedDelay);  // of the kind that the configuration names
    void stopAllAutoAds();
    void ensureAllAutoAdsNotShownFor(double guaranteedDelay);
    void startForceClose();  // treats the visible interstitial as closed after a short delay
    AdKindState& Interstitial() { return m_interstitial; }
    AdKindState& Video() { return m_video; }
    AdKindState& IncentivizedAd() { return m_incentivized; }

    Reachability internetReachability = Reachability::None;  // as of the last check

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override { removeNetworkListeners(); }
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

private:
    struct Subscription {
        AdNetworkController::AdEvent AdNetworkController::* m_event;
        void (AdMediationController::*m_handler)(const std::string& tag);
        bool b_includesBackup;  // also used for the backup network
    };
    static const std::vector<Subscription>& Subscriptions();

    // --- the network
    void populateInitData(const AdMediationProfile* profile);
    void weightedRandomSwitchAdNetwork();
    void switchAdNetwork(int type);
    bool canSwitchAdNetwork() const;
    void addNetworkListeners();
    void removeNetworkListeners();
    void addIncentivizedAdRetryNetworkListeners();
    void removeIncentivizedAdRetryNetworkListeners();
    AdNetworkController* getBannerController() const;
    std::string GetAdsMediationName() const;

    // --- common to all kinds
    bool CanLoad(const AdKindState& kind);
    bool CanLoadAndShow(const AdKindState& kind) { return CanLoad(kind) && canShowFullScreenAd(); }
    bool Show(AdKindState& kind, AdNetworkController* network, const std::string& tag);
    void LoadAndShow(AdKindState& kind, double delay, bool enableAutoRetryLoad);
    Routine Load(AdKindState& kind, double delay, bool enableAutoRetryLoad, Event<>& started);
    Routine LoadAndShowRoutine(AdKindState& kind, double delay, bool enableAutoRetryLoad);
    void BeginLoad(AdKindState& kind, double delay, bool enableAutoRetryLoad);
    void showAfterLoadInterstitial();

    // --- events of the network
    bool HandleLoaded(AdKindState& kind, const std::string& tag, Event<>& loaded, const char* surprise);
    void HandleShown(AdKindState& kind);
    void HandleShowFailed(AdKindState& kind);
    void HandleLoadFailed(AdKindState& kind);
    void InterstitialShowed(const std::string& tag);
    void InterstitialClicked(const std::string& tag);
    void InterstitialFailedShowing(const std::string& tag);
    void InterstitialClosed(const std::string& tag);
    void InterstitialLoaded(const std::string& tag);
    void InterstitialFailedLoading(const std::string& tag);
    void VideoShowed(const std::string& tag);
    void VideoFailedShowing(const std::string& tag);
    void VideoClosed(const std::string& tag);
    void VideoLoaded(const std::string& tag);
    void VideoFailedLoading(const std::string& tag);
    void IncentivizedAdShowed(const std::string& tag);
    void IncentivizedAdClicked(const std::string& tag);
    void IncentivizedAdFailedShowing(const std::string& tag);
    void IncentivizedAdClosed(const std::string& tag);
    void IncentivizedAdBreaked(const std::string& tag);
    void IncentivizedAdLoaded(const std::string& tag);
    void IncentivizedAdFailedLoading(const std::string& tag);
    void BannerRequest() { OnBannerRequest(); }
    template <Event<>& event>
    void ForwardEvent(const std::string& /*tag*/) {
        event();
    }

    // --- timers
    static bool UpdateShowTimeout(AdKindState& kind);
    bool BeginRetry(AdKindState& kind, const char* name);
    void RetryIncentivizedAd();
    void PullAds();
    Routine forceCloseInterstitial(int shownID);

    AdNetworkType incentivizedAdRetryNetworkType = AdNetworkType::None;  // backup network for rewarded videos
    AdNetworkType bannerNetworkType_iOS = AdNetworkType::None, bannerNetworkType_android = AdNetworkType::None;
    Ref<SceneObject> _adTTCallBackAchor;
    float _forceCloseTimeAfterInterstitialShown = 10;

    AdNetworkController* _adNetworkController = nullptr;
    AdNetworkController* _incentivizedAdRetryNetwork = nullptr;
    AdNetworkController* _bannerController = nullptr;
    bool _useIncentivizedAdRetryNetwork = false;
    std::vector<int> _networkIDs, _networkWeights;
    int _interstitialID = 0;
    double realTime = 0;

    AdKindState m_interstitial{"Interstitial", &AdNetworkController::loadInterstitial,
                               &AdNetworkController::showInterstitial, OnInterstitialLoadAndShowRoutineStarted};
    AdKindState m_video{"Video", &AdNetworkController::loadVideo, &AdNetworkController::showVideo,
                        OnVideoLoadAndShowRoutineStarted};
    AdKindState m_incentivized{"IncentivizedAd", &AdNetworkController::loadIncentivizedAd,
                               &AdNetworkController::showIncentivizedAd, OnIncentivizedAdLoadAndShowRoutineStarted};
};
