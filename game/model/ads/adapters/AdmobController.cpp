/*
 * Drives interstitials, rewarded videos and the banner of AdSdk::network and reports their
 * progress as AdNetworkController events. Interstitials and banners are objects made for each
 * request, whereas the rewarded video is one object of the network whose listeners are set once.
 * The network may call from any thread: Raise() and Callback() bring the results to the main
 * thread, and what its thread writes directly is atomic or guarded by m_nameLock. How a rewarded
 * video ends depends on the partner noted when it was loaded.
 */
#include "game/model/ads/adapters/AdmobController.h"

#include "engine/base/Log.h"
#include "game/model/ads/adapters/AdMediationEvents.h"
#include "game/model/ads/adapters/AdUnits.h"
#include "game/model/ads/adapters/ToutiaoAds.h"
#include "game/model/shell/Callback.h"

namespace {

// In seconds. A reward that arrives within this time after the close still reaches
// OnMobVistaClose() and is reported.
constexpr double REWARD_DELAY = 0.9072;  // after the close

AdSdk::AdRequest CreateAdRequest() { return {}; }

void SetUpNetworks() {
    ToutiaoAdsUtils::InitToutiaoSDK(TTAdIdsMgr::getInitId());
    if (AdSdk::network) AdSdk::network->Initialize(AdUnits::App());
}

}  // namespace

AdmobController* AdmobController::GetInstance() {
    // Held for the whole creation, so two threads can't both create the controller or get it
    // before its listeners are set. The mutex isn't recursive: nothing called from here may call
    // GetInstance() again.
    const std::lock_guard lock(locker);
    if (_Instance) return _Instance.get();
    SetUpNetworks();
    _Instance = std::make_unique<AdmobController>();
    _Instance->init();
    _Instance->addListeners();
    return _Instance.get();
}

// --- interstitials

void AdmobController::loadInterstitial(const std::string& /*adTag*/) { RequestInterstitial(); }

void AdmobController::showInterstitial(const std::string& /*adTag*/) { ShowInterstitial(); }

bool AdmobController::isInterstitialAvailable(const std::string& /*adTag*/) const {
    // False again as soon as the interstitial is shown, because ShowInterstitial() moves it out of
    // adInterstitial.
    return adInterstitial && adInterstitial->IsLoaded();
}

// Describes the interstitial that is loading or waiting, not the one on the screen.
std::string AdmobController::getInterstitialMediationClass() const {
    return adInterstitial ? adInterstitial->MediationAdapterClassName() : std::string();
}

void AdmobController::RequestInterstitial() {
    // Done before the check, so that a request that fails at once leaves no earlier interstitial
    // available. One that is on the screen is held by m_shownInterstitial and isn't affected.
    adInterstitial.reset();
    if (!AdSdk::network || AdUnits::Interstitial().empty()) {
        return Raise(&AdNetworkController::onInterstitialFailedLoading);
    }
    adInterstitial = AdSdk::network->MakeInterstitial();
    // The listeners are all set before Load(), so that an event raised during that call isn't
    // lost.
    adInterstitial->OnLoaded = [this] { Raise(&AdNetworkController::onInterstitialLoaded); };
    adInterstitial->OnFailedToLoad = [this](const std::string& /*message*/) {
        Raise(&AdNetworkController::onInterstitialFailedLoading);
    };
    adInterstitial->OnOpening = [this] { Raise(&AdNetworkController::onInterstitialShowed); };
    adInterstitial->OnFailedToShow = [this] { Raise(&AdNetworkController::onInterstitialFailedShowing); };
    adInterstitial->OnClosed = [this] {
        Raise(&AdNetworkController::onInterstitialClosed);
        // Handed over after the closed event and run on the main thread, not on the thread that
        // the network reports from.
        Tarvik::Utils::Callback([this] { m_shownInterstitial.reset(); });
    };
    // Leaving the application is taken as a click, as with the rewarded video.
    adInterstitial->OnLeavingApplication = [this] { Raise(&AdNetworkController::onInterstitialClicked); };
    adInterstitial->Load(CreateAdRequest(), AdUnits::Interstitial());
}

void AdmobController::ShowInterstitial() {
    if (!isInterstitialAvailable("")) {
        Log::Info("Interstitial is not ready yet");
        return Raise(&AdNetworkController::onInterstitialFailedShowing);
    }
    // Moving it keeps the object alive while it shows and empties adInterstitial, so the next one
    // can be loaded meanwhile and this one can't be shown twice.
    m_shownInterstitial = std::move(adInterstitial);
    m_shownInterstitial->Show();
}

// --- rewarded videos

void AdmobController::addListeners() {
    // The network keeps this object for the whole run and only replaces the video in it, so the
    // listeners are set once and not for each load.
    AdSdk::RewardedVideo* video = adRewardBasedVideo();
    if (!video) return;
    video->OnLoaded = [this] { OnRewardVideoLoaded(); };
    video->OnFailedToLoad = [this](const std::string& /*message*/) {
        isIncentivizedAdLoading = false;
        Raise(&AdNetworkController::onIncentivizedAdFailedLoading);
    };
    video->OnOpening = [this] {
        isIncentivizedAdLoading = false;
        Raise(&AdNetworkController::onIncentivizedAdShowed);
    };
    video->OnFailedToShow = [this] { Raise(&AdNetworkController::onIncentivizedAdFailedShowing); };
    video->OnStarted = [] {};
    video->OnRewarded = [this](const std::string& type, double /*amount*/) { OnRewarded(type); };
    video->OnClosed = [this] { OnRewardVideoClosed(); };
    video->OnLeavingApplication = [this] { Raise(&AdNetworkController::onIncentivizedAdClicked); };
}

void AdmobController::removeListeners() {
    AdSdk::RewardedVideo* video = adRewardBasedVideo();
    if (!video) return;
    for (AdSdk::Event* event : {&video->OnLoaded, &video->OnOpening, &video->OnFailedToShow, &video->OnStarted,
                                &video->OnClosed, &video->OnLeavingApplication}) {
        *event = nullptr;
    }
    // These two take arguments and therefore have other types than AdSdk::Event, so they can't be
    // in the list above.
    video->OnFailedToLoad = nullptr;
    video->OnRewarded = nullptr;
}

void AdmobController::loadIncentivizedAd(const std::string& /*adTag*/) {
    // A video that is ready is kept, as loading would replace it. The event is raised all the
    // same, because each load must end with an answer.
    if (isIncentivizedAdAvailable("")) return Raise(&AdNetworkController::onIncentivizedAdLoaded);
    RequestRewardBasedVideo();
}

bool AdmobController::isIncentivizedAdAvailable(const std::string& /*adTag*/) const {
    const AdSdk::RewardedVideo* video = adRewardBasedVideo();
    return video && video->IsLoaded();
}

void AdmobController::showIncentivizedAd(const std::string& /*adTag*/) { ShowRewardBasedVideo(); }

void AdmobController::RequestRewardBasedVideo() {
    AdSdk::RewardedVideo* video = adRewardBasedVideo();
    if (!video || AdUnits::Rewarded().empty()) return Raise(&AdNetworkController::onIncentivizedAdFailedLoading);
    isIncentivizedAdLoading = true;
    // Keeps an unreported reward from being credited to the next video. It also means that after a
    // video by PAYS_AFTER_CLOSE, a load must wait for OnMobVistaClose(), or the reward of that
    // video is dropped.
    _isMobVistaReward = false;
    video->Load(CreateAdRequest(), AdUnits::Rewarded());
}

void AdmobController::ShowRewardBasedVideo() {
    if (!isIncentivizedAdAvailable("")) {
        Log::Info("Reward based video ad is not ready yet");
        return Raise(&AdNetworkController::onIncentivizedAdFailedShowing);
    }
    // The pointer can't be null here, since isIncentivizedAdAvailable() is false without a
    // network.
    adRewardBasedVideo()->Show();
}

std::string AdmobController::GetRewardMediationClass() const {
    const AdSdk::RewardedVideo* video = adRewardBasedVideo();
    return video ? video->MediationAdapterClassName() : std::string();
}

// Searches for the partner anywhere in the class name, so "a.b.MTGToAdmobRewardVideoAdapter"
// matches PAYS_AFTER_CLOSE. An empty name, for the network itself, matches neither partner and
// leads to the ordinary case.
bool AdmobController::IsServedBy(const char* partner) const {
    const std::lock_guard lock(m_nameLock);
    return curtRewardMediationName.find(partner) != std::string::npos;
}

void AdmobController::OnRewardVideoLoaded() {
    isIncentivizedAdLoading = false;
    {
        // The name is stored at load time, because OnRewarded() and OnRewardVideoClosed() must
        // choose the same case for the same video. The lock ends with the block, before the event
        // is raised.
        const std::lock_guard lock(m_nameLock);
        curtRewardMediationName = GetRewardMediationClass();
    }
    Raise(&AdNetworkController::onIncentivizedAdLoaded);
}

void AdmobController::OnRewarded(const std::string& type) {
    if (IsServedBy(CLOSES_ON_REWARD)) {
        Raise(&AdNetworkController::onIncentivizedAdCompleted, type);
        Raise(&AdNetworkController::onIncentivizedAdClosed, type);
    } else if (IsServedBy(PAYS_AFTER_CLOSE)) {
        // Only noted here; OnMobVistaClose() reports it, so that completed comes before closed
        // even if the reward arrives after the close.
        _isMobVistaReward = true;
    } else {
        Raise(&AdNetworkController::onIncentivizedAdCompleted, type);
    }
}

void AdmobController::OnRewardVideoClosed() {
    if (IsServedBy(CLOSES_ON_REWARD)) {
        // Completed and closed were already raised with the reward, if there was one, so the real
        // close must not raise closed a second time.
        Raise(&AdNetworkController::onIncentivizedAdBreaked);
    } else if (IsServedBy(PAYS_AFTER_CLOSE)) {
        AdSdk::network->CallLater(REWARD_DELAY, [this] { OnMobVistaClose(); });
    } else {
        Raise(&AdNetworkController::onIncentivizedAdClosed);
    }
}

void AdmobController::OnMobVistaClose() {
    // Reads and clears the flag in one step, so a reward is reported at most once. For a close at
    // 10.0 s and a reward at 10.5 s, this runs at about 10.9 s and raises completed, closed and
    // breaked; without a reward, only the last two.
    if (_isMobVistaReward.exchange(false)) Raise(&AdNetworkController::onIncentivizedAdCompleted);
    Raise(&AdNetworkController::onIncentivizedAdClosed);
    Raise(&AdNetworkController::onIncentivizedAdBreaked);
}

// --- the banner

void AdmobController::showBannerAd(BannerPosition /*position*/, const std::string& /*adTag*/) { RequestBanner(); }

void AdmobController::RequestBanner() {
    // A banner that is loading or loaded makes further requests do nothing, so callers may repeat
    // them.
    if (isBannerAdLoading || isBanenrLoaded || !AdSdk::network || AdUnits::Banner().empty()) return;
    Tarvik::Utils::Callback(onBannerRequest);
    adBannerView = AdSdk::network->MakeBanner(AdUnits::Banner());
    // Listeners and the loading flag are both in place before Load(), in case it reports at once.
    ListenTo(*adBannerView);
    isBannerAdLoading = true;
    adBannerView->Load(CreateAdRequest());
}

void AdmobController::ListenTo(AdSdk::BannerView& banner) {
    // Wraps an action so that it runs on the main thread and only while its banner is the current
    // one. The number is taken once for each call of ListenTo(), so all listeners of one banner
    // share it.
    const auto whileMeant = [this, number = ++i_bannerGeneration](auto action) {
        return [this, number, action] {
            Tarvik::Utils::Callback([this, number, action] {
                // Compared on the main thread, just before the action, and not when the event
                // arrives. If banner 1 is hidden, the counter becomes 2, and a late OnLoaded with
                // number 1 is dropped instead of using the null adBannerView.
                if (number == i_bannerGeneration) action();
            });
        };
    };
    banner.OnLoaded = whileMeant([this] {
        adBannerView->Show();
        AdMediationEvents::OnBannerLoaded();
        onBannerLoaded("");
        isBannerAdLoading = false;
        isBanenrLoaded = adBannerView != nullptr;  // a listener may have hidden it
    });
    banner.OnFailedToLoad = whileMeant([this] {
        // With both flags cleared, RequestBanner() accepts a new attempt.
        isBannerAdLoading = isBanenrLoaded = false;
        AdMediationEvents::OnBannerFailed();
    });
    banner.OnOpening = banner.OnLeavingApplication = whileMeant([this] { isBannerAdLoading = false; });
    // The view itself stays in adBannerView until the next request replaces it or hideBannerAd()
    // removes it.
    banner.OnClosed = whileMeant([this] { isBannerAdLoading = isBanenrLoaded = false; });
}

void AdmobController::hideBannerAd(const std::string& /*adTag*/) {
    // Makes the events still under way for this banner outdated before it is destroyed.
    ++i_bannerGeneration;
    adBannerView.reset();
    isBannerAdLoading = isBanenrLoaded = false;
}

void AdmobController::SetBannerVisible(bool visible) {
    // Before the banner is loaded, the call has no effect and isn't remembered; the OnLoaded
    // listener then shows the banner.
    if (!isBanenrLoaded || !adBannerView) return;
    if (visible)
        adBannerView->Show();
    else
        adBannerView->Hide();
}

float AdmobController::GetAdBannerHeight() const { return adBannerView ? adBannerView->HeightInPixels() : 0; }
