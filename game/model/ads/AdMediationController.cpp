#include "game/model/ads/AdMediationController.h"

#include "engine/base/Build.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "game/model/ads/adapters/AdmobController.h"
#include "game/model/player/AppConfigController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/Callback.h"
#include "game/model/shell/EnumParse.h"
#include "game/rules/random/Picks.h"

REGISTER_COMPONENT(AdMediationController);

void AdMediationController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(incentivizedAdRetryNetworkType);
    FIELD(bannerNetworkType_iOS);
    FIELD(bannerNetworkType_android);
    FIELD(_adTTCallBackAchor);
    FIELD(_forceCloseTimeAfterInterstitialShown);
    m_interstitial.Bind(binder);
    m_video.Bind(binder);
    m_incentivized.Bind(binder);
    if (!Build::IsDevelopment()) return;
    binder.Field("hasVideo", b_hasVideo);
    binder.Field("isBrokenOff", b_isBrokenOff);
}

void AdMediationController::OnFieldsChanged() {
    if (b_hasVideo.value_or(false)) OnIncentivizedAdLoaded();
}

void AdMediationController::OnCreate() {
    if (Instance && Instance.Get() != this) {
        Log::Warning("! More than 1 AdMediationController. Destroy. Return");
        return Object().Destroy();
    }
    Instance = this;
}

AdMediationController* AdMediationController::GetInstance() {
    if (!Instance) Log::Error("! No AdMediationController is found.");
    return Instance;
}

// --- the network

void AdMediationController::initMediation() {
    Log::Info("- AMC - initMediation");
    if (_adTTCallBackAchor) _adTTCallBackAchor->SetActive(false);
    populateInitData(AppConfigController::GetInstance()->getAdMediationProfile());
    weightedRandomSwitchAdNetwork();
    IsInited = true;
    Tarvik::Utils::Callback(OnInited);
    showBannerAd(AdNetworkController::BannerPosition::Top, MANAGED_ADTAG_BANNERAD);
}

// Without a usable profile, only the main network is used.
void AdMediationController::populateInitData(const AdMediationProfile* profile) {
    constexpr int MAX_WEIGHT = 999;
    AdmobController* main = AdmobController::GetInstance();
    _networkIDs.clear();
    _networkWeights.clear();
    const bool isUsable = profile && !profile->adNetworkProfiles.empty();
    if (!isUsable) Log::Warning("- AMC - No profile names a network. The main one is used.");
    const AdMediationProfile used = isUsable ? *profile : AdMediationProfile{{{.networkID = main->getAdNetworkType()}}};

    const auto take = [](AdKindState& kind, int interval) {
        if (interval >= 1) kind.f_autoShowInterval = static_cast<float>(interval);
    };
    take(m_interstitial, used.autoShowInterstitialInterval);
    take(m_video, used.autoShowVideoInterval);
    take(m_incentivized, used.autoShowIncentivizedAdInterval);
    for (const AdNetworkProfile& network : used.adNetworkProfiles) {
        _networkIDs.push_back(network.networkID);
        _networkWeights.push_back(std::clamp(network.weight, 0, MAX_WEIGHT));
    }
    if (incentivizedAdRetryNetworkType == AdNetworkType::GoogleAdmob) _incentivizedAdRetryNetwork = main;
    Log::Info("bannerNetwork {}", used.bannerNetworkType);
    _bannerController = main;
}

void AdMediationController::weightedRandomSwitchAdNetwork() {
    Log::Info("- AMC - weightedRandomSwitchAdNetwork");
    const int index = Tarvik::MathUtils::RandomSelectWithWeight(_networkWeights);
    switchAdNetwork(_networkIDs[static_cast<size_t>(index)]);
}

// Only one network can be installed. Any other number just renews the subscriptions.
void AdMediationController::switchAdNetwork(int type) {
    if (_adNetworkController && type == _adNetworkController->getAdNetworkType()) {
        return Log::Info("- AMC - Attempt to switch to same adnetwork, ignore.");
    }
    if (!canSwitchAdNetwork()) return Log::Warning("- AMC - Cannot switch adnetwork currently.");
    Log::Info("- AMC - Switch adnetwork to: {}", type);
    removeNetworkListeners();
    _adNetworkController = AdmobController::GetInstance();
    addNetworkListeners();
}

bool AdMediationController::canSwitchAdNetwork() const {
    const auto isIdle = [](const AdKindState& kind) { return !kind.b_isBeingLoaded && !kind.IsShownOrRequested(); };
    return isIdle(m_interstitial) && isIdle(m_video) && isIdle(m_incentivized);
}

AdNetworkController* AdMediationController::getBannerController() const {
    AdNetworkController* banner = _adNetworkController ? _adNetworkController : _bannerController;
    Ensure(banner, "- AMC - There is no banner network.");
    return banner;
}

std::string AdMediationController::GetAdsMediationName() const {
    const auto* main = dynamic_cast<const AdmobController*>(_adNetworkController);
    return main ? main->GetRewardMediationClass() : std::string();
}

// --- availability

void AdMediationController::RefreshNetState() {
    if (MainThreadCall::CurrentThreadID() == MainThreadCall::MainThreadID) {
        internetReachability = Http::GetReachability();
    }
}

bool AdMediationController::isIncentivizedAdAvailable(const std::string& tag) {
    return Instance && Instance->_adNetworkController && Instance->_adNetworkController->isIncentivizedAdAvailable(tag);
}
bool AdMediationController::isInterstitialAvailable(const std::string& tag) const {
    return _adNetworkController && _adNetworkController->isInterstitialAvailable(tag);
}
bool AdMediationController::isVideoAvailable(const std::string& tag) const {
    return _adNetworkController && _adNetworkController->isVideoAvailable(tag);
}

bool AdMediationController::canShowFullScreenAd() {
    RefreshNetState();
    if (internetReachability == Reachability::None || !_adNetworkController) return false;
    return !m_interstitial.IsShownOrRequested() && !m_video.IsShownOrRequested() &&
           !m_incentivized.IsShownOrRequested();
}

bool AdMediationController::CanLoad(const AdKindState& kind) {
    RefreshNetState();
    return internetReachability != Reachability::None && !kind.b_isBeingLoaded && _adNetworkController;
}

bool AdMediationController::canLoadAndShowFullScreenAd() {
    return canLoadInterstitial() && canLoadVideo() && canLoadIncentivizedAd() && canShowFullScreenAd();
}

bool AdMediationController::isFullScreenAdShowing() const {
    return m_interstitial.b_isShowed || m_video.b_isShowed || m_incentivized.b_isShowed;
}

// --- showing

bool AdMediationController::Show(AdKindState& kind, AdNetworkController* network, const std::string& tag) {
    if (!Ensure(network, "- AMC - Cannot show the {}: null adnetworkcontroller.", kind.s_name)) return false;
    if (!canShowFullScreenAd()) {
        Log::Info("- AMC - Cannot show the {}: other full-screen ad showing or attempting to show.", kind.s_name);
        return false;
    }
    Log::Info("- AMC - Start showing the {}", kind.s_name);
    kind.b_isTryingToShow = true;
    (network->*kind.m_show)(tag);
    return true;
}

bool AdMediationController::showInterstitial(const std::string& tag) {
    return Show(m_interstitial, _adNetworkController, tag);
}

void AdMediationController::showVideo(const std::string& tag) { Show(m_video, _adNetworkController, tag); }

bool AdMediationController::showIncentivizedAd(const std::string& tag) {
    AdNetworkController* network = _useIncentivizedAdRetryNetwork ? _incentivizedAdRetryNetwork : _adNetworkController;
    if (!Show(m_incentivized, network, tag)) return false;
    _useIncentivizedAdRetryNetwork = false;
    return true;
}

void AdMediationController::showAfterLoadInterstitial() {
    m_interstitial.b_showsAfterLoaded = false;
    showInterstitial(MANAGED_ADTAG_INTERSTITIAL);
}

// --- loading

void AdMediationController::loadInterstitial(double delay, bool enableAutoRetryLoad) {
    if (!canLoadInterstitial()) return;
    Log::Info("- AMC - Start cache Interstitial");
    Tarvik::Utils::Callback([this, delay, enableAutoRetryLoad] {
        StartRoutine(Load(m_interstitial, delay, enableAutoRetryLoad, OnInterstitialLoadStarted), "loadInterstitial");
    });
}

void AdMediationController::loadIncentivizedAd(double delay, bool enableAutoRetryLoad) {
    if (!canLoadIncentivizedAd()) return;
    Log::Info("- AMC - Start cache IncentivizedAd");
    StartRoutine(Load(m_incentivized, delay, enableAutoRetryLoad, OnIncentivizedAdLoadStarted), "loadIncentivizedAd");
}

void AdMediationController::loadAndShowInterstitial(double delay, bool enableAutoRetryLoad) {
    LoadAndShow(m_interstitial, delay, enableAutoRetryLoad);
}
void AdMediationController::loadAndShowVideo(double delay, bool enableAutoRetryLoad) {
    LoadAndShow(m_video, delay, enableAutoRetryLoad);
}
void AdMediationController::loadAndShowIncentivizedAd(double delay, bool enableAutoRetryLoad) {
    LoadAndShow(m_incentivized, delay, enableAutoRetryLoad);
}

void AdMediationController::LoadAndShow(AdKindState& kind, double delay, bool enableAutoRetryLoad) {
    if (!CanLoadAndShow(kind)) return;
    Log::Info("- AMC - Start cache & show {}", kind.s_name);
    StartRoutine(LoadAndShowRoutine(kind, delay, enableAutoRetryLoad), "loadAndShow");
}

void AdMediationController::BeginLoad(AdKindState& kind, double delay, bool enableAutoRetryLoad) {
    Log::Info("- AMC - Start loading the {} after {} seconds", kind.s_name, delay);
    realTime = Clock::RealTime();  // an advertisement may have ended since the last frame
    kind.b_isBeingLoaded = true;
    kind.EnableRetryLoad(enableAutoRetryLoad);
    kind.InitRetryLoad(realTime, delay);
}

Routine AdMediationController::Load(AdKindState& kind, double delay, bool enableAutoRetryLoad, Event<>& started) {
    BeginLoad(kind, delay, enableAutoRetryLoad);
    kind.b_showsAfterLoaded = false;  // may still be set from an earlier load that failed
    started();
    co_await Seconds{delay};
    (_adNetworkController->*kind.m_load)("");
}

Routine AdMediationController::LoadAndShowRoutine(AdKindState& kind, double delay, bool enableAutoRetryLoad) {
    BeginLoad(kind, delay, enableAutoRetryLoad);
    kind.b_showsAfterLoaded = true;
    kind.m_onLoadAndShowStarted();
    co_await Seconds{delay};
    if (&kind == &m_interstitial && isInterstitialAvailable("")) {
        Log::Info("- AMC - have cached interstitial, show now");
        kind.b_isBeingLoaded = false;
        showAfterLoadInterstitial();
        co_return;
    }
    if (&kind == &m_interstitial) Log::Info("- AMC - no cached interstitial, load.");
    (_adNetworkController->*kind.m_load)("");
}

// --- the banner

void AdMediationController::showBannerAd(AdNetworkController::BannerPosition position, const std::string& tag) {
    if (PlayerData::Instance().b_remove_ads) return Log::Info("- AMC - No bannerAd: advertisements are removed");
    AdNetworkController* network = getBannerController();
    if (!Ensure(network, "- AMC - Cannot show the bannerAd: null adnetworkcontroller.")) return;
    Log::Info("- AMC - Start showing the BannerAd");
    network->showBannerAd(position, tag);
}

void AdMediationController::hideBannerAd(const std::string& tag) {
    AdNetworkController* network = getBannerController();
    if (!Ensure(network, "- AMC - Cannot hide the bannerAd: null adnetworkcontroller.")) return;
    Log::Info("- AMC - Start hiding the BannerAd");
    network->hideBannerAd(tag);
}

void AdMediationController::SetBannerVisible(bool visible) {
    AdNetworkController* network = getBannerController();
    if (!network) return;
    if (PlayerData::Instance().b_remove_ads) return Log::Info("- AMC - No bannerAd: advertisements are removed");
    RefreshNetState();
    if (internetReachability == Reachability::None) return;
    Log::Info("- AMC - SetBannerVisible({})", visible ? "True" : "False");
    network->SetBannerVisible(visible);
    b_isBannerVisible = visible;
}

bool AdMediationController::isBannerAvailable() const {
    const auto* main = dynamic_cast<const AdmobController*>(getBannerController());
    return main && main->IsBanenrLoaded();
}

float AdMediationController::GetAdBannerHeight() const { return AdmobController::GetInstance()->GetAdBannerHeight(); }
