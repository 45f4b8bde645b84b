// Handles the events of the network and forwards them. The order matters: a listener may start the next load, which
// prevents switching to another network.

#include "engine/base/Log.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/services/VantorController.h"

// Turns what the ad network reports into updates of the three AdKindState objects and into the
// mediation's own events. The table pairs network events with handlers; the add and remove
// functions walk it for the main network and, for marked rows, for the rewarded-video backup. A
// handler typically updates its state through a Handle function, then raises the public event and
// may switch networks. OnFrame, the backup retry and the forced close call some handlers directly
// with an empty tag, so a handler can't assume that the network called it.
const std::vector<AdMediationController::Subscription>& AdMediationController::Subscriptions() {
    using Net = AdNetworkController;
    using Self = AdMediationController;
    // The last value says whether the row is also registered on the backup network. It is true for
    // the course and outcome of a rewarded video, and false for loads, clicks and sound, so a load
    // finishing on the backup never touches the load state kept for the main network. A new row
    // needs no other change, because adding and removing both read this table.
    static const std::vector<Subscription> subscriptions{
        {&Net::onInterstitialShowed, &Self::InterstitialShowed, false},
        {&Net::onInterstitialClosed, &Self::InterstitialClosed, false},
        {&Net::onInterstitialClicked, &Self::InterstitialClicked, false},
        {&Net::onInterstitialFailedShowing, &Self::InterstitialFailedShowing, false},
        {&Net::onInterstitialLoaded, &Self::InterstitialLoaded, false},
        {&Net::onInterstitialFailedLoading, &Self::InterstitialFailedLoading, false},
        {&Net::onInterstitialAudioStarted, &Self::ForwardEvent<OnInterstitialAudioStarted>, false},
        {&Net::onInterstitialAudioFinished, &Self::ForwardEvent<OnInterstitialAudioFinished>, false},
        {&Net::onVideoShowed, &Self::VideoShowed, false},
        {&Net::onVideoClosed, &Self::VideoClosed, false},
        {&Net::onVideoClicked, &Self::ForwardEvent<OnVideoClicked>, false},
        {&Net::onVideoFailedShowing, &Self::VideoFailedShowing, false},
        {&Net::onVideoLoaded, &Self::VideoLoaded, false},
        {&Net::onVideoFailedLoading, &Self::VideoFailedLoading, false},
        {&Net::onVideoAudioStarted, &Self::ForwardEvent<OnVideoAudioStarted>, false},
        {&Net::onVideoAudioFinished, &Self::ForwardEvent<OnVideoAudioFinished>, false},
        {&Net::onIncentivizedAdShowed, &Self::IncentivizedAdShowed, true},
        {&Net::onIncentivizedAdClosed, &Self::IncentivizedAdClosed, true},
        {&Net::onIncentivizedAdBreaked, &Self::IncentivizedAdBreaked, true},
        {&Net::onIncentivizedAdClicked, &Self::IncentivizedAdClicked, false},
        {&Net::onIncentivizedAdFailedShowing, &Self::IncentivizedAdFailedShowing, true},
        {&Net::onIncentivizedAdLoaded, &Self::IncentivizedAdLoaded, false},
        {&Net::onIncentivizedAdFailedLoading, &Self::IncentivizedAdFailedLoading, false},
        {&Net::onIncentivizedAdCompleted, &Self::ForwardEvent<OnIncentivizedAdCompleted>, true},
        {&Net::onIncentivizedAdIncompleted, &Self::ForwardEvent<OnIncentivizedAdIncompleted>, true},
        {&Net::onIncentivizedAdAudioStarted, &Self::ForwardEvent<OnIncentivizedAdAudioStarted>, false},
        {&Net::onIncentivizedAdAudioFinished, &Self::ForwardEvent<OnIncentivizedAdAudioFinished>, false},
    };
    return subscriptions;
}

// Needs a network: the pointer is used without a test, unlike in the removal.
void AdMediationController::addNetworkListeners() {
    for (const Subscription& one : Subscriptions()) (_adNetworkController->*one.m_event).Add(this, one.m_handler);
    // The banner may come from another controller than the full-screen advertisements, so its
    // events are registered separately and aren't in the table.
    AdNetworkController& banner = *getBannerController();
    banner.onBannerLoaded.Add(this, &AdMediationController::ForwardEvent<OnBannerLoaded>);
    banner.onBannerFailed.Add(this, &AdMediationController::ForwardEvent<OnBannerFailed>);
    banner.onBannerClicked.Add(this, &AdMediationController::ForwardEvent<OnBannerClicked>);
    banner.onBannerRequest.Add(this, &AdMediationController::BannerRequest);
}

// Has to run before _adNetworkController or the banner controller is replaced, because it looks
// both up again; afterwards it would leave the old network's handlers in place. Without a main
// network it returns before the banner too.
void AdMediationController::removeNetworkListeners() {
    if (!_adNetworkController) return;
    for (const Subscription& one : Subscriptions()) (_adNetworkController->*one.m_event).Remove(this);
    AdNetworkController& banner = *getBannerController();
    banner.onBannerLoaded.Remove(this);
    banner.onBannerFailed.Remove(this);
    banner.onBannerClicked.Remove(this);
    banner.onBannerRequest.Remove(this);
}

// If the main network is its own backup, its listeners are already registered.
void AdMediationController::addIncentivizedAdRetryNetworkListeners() {
    if (!_incentivizedAdRetryNetwork || _incentivizedAdRetryNetwork == _adNetworkController) return;
    // RetryIncentivizedAd comes here each time it turns to the backup. Removing first keeps a
    // second use from registering the same handlers twice, which would report one completed video
    // as two.
    removeIncentivizedAdRetryNetworkListeners();
    for (const Subscription& one : Subscriptions()) {
        if (one.b_includesBackup) (_incentivizedAdRetryNetwork->*one.m_event).Add(this, one.m_handler);
    }
}

void AdMediationController::removeIncentivizedAdRetryNetworkListeners() {
    // Removal goes by owner, not by handler. If both pointers name the same network, going on
    // would also cut the main network's handlers for showing, closing and completing rewarded
    // videos.
    if (!_incentivizedAdRetryNetwork || _incentivizedAdRetryNetwork == _adNetworkController) return;
    for (const Subscription& one : Subscriptions()) {
        if (one.b_includesBackup) (_incentivizedAdRetryNetwork->*one.m_event).Remove(this);
    }
}

// --- common to all kinds

void AdMediationController::HandleShown(AdKindState& kind) {
    kind.b_isShowed = true;
    // Stops the count in UpdateShowTimeout. If it stayed set, OnFrame would report a failed
    // display after 10 seconds although the advertisement is on the screen.
    kind.b_isTryingToShow = false;
    kind.UpdateNextAutoShow(realTime);
}

void AdMediationController::HandleShowFailed(AdKindState& kind) {
    // The timeout itself ends up here. Clearing the flag sets the counted seconds back to 0 in the
    // next frame; otherwise the failure would be reported again in every frame after the tenth
    // second.
    kind.b_isTryingToShow = false;
    kind.UpdateNextAutoShow(realTime);
}

void AdMediationController::HandleLoadFailed(AdKindState& kind) {
    kind.b_isBeingLoaded = false;
    // A failed load moves the automatic display only for kinds that are shown regularly, whereas
    // HandleShown and HandleShowFailed move it for every kind they are given.
    if (kind.b_showsRegularly) kind.UpdateNextAutoShow(realTime);
}

// Returns whether the advertisement was requested.
bool AdMediationController::HandleLoaded(AdKindState& kind, const std::string& tag, Event<>& loaded,
                                         const char* surprise) {
    // A load with a tag was started by the network itself. It leaves b_isBeingLoaded alone, so a
    // requested load that is still running can finish normally. Callers that get true therefore
    // know that the tag is empty.
    if (!tag.empty()) {
        Log::Info("- AMC - on{}Loaded (Server Auto Fetch): {}. Ignore.", kind.s_name, tag);
        return false;
    }
    Log::Info("- AMC - on{}Loaded: {}", kind.s_name, tag);
    // A second report for the same load stops here, because the first one cleared the flag. The
    // backup retry relies on this test: BeginRetry leaves the flag set for rewarded videos, so
    // that the direct call of IncentivizedAdLoaded is accepted.
    if (!kind.b_isBeingLoaded) {
        Log::Warning("- AMC - {}", surprise);
        return false;
    }
    // Cleared before the event, so that listeners already see the load as finished.
    kind.b_isBeingLoaded = false;
    loaded();
    return true;
}

// --- interstitials

void AdMediationController::InterstitialShowed(const std::string& /*tag*/) {
    HandleShown(m_interstitial);
    // The codes differ between the kinds: showing sends "3" here but "2" for rewarded videos,
    // where "3" is sent on closing. A click sends "4" for both.
    VantorController::ReportInterstitial(VantorController::Interstitial_Scene, "3", GetAdsMediationName());
    OnInterstitialShowed();
}

void AdMediationController::InterstitialClicked(const std::string& /*tag*/) {
    VantorController::ReportInterstitial(VantorController::Interstitial_Scene, "4", GetAdsMediationName());
    OnInterstitialClicked();
}

void AdMediationController::InterstitialFailedShowing(const std::string& /*tag*/) {
    HandleShowFailed(m_interstitial);
    // Switches first, because AdsController answers the event by loading the next interstitial,
    // which should come from the newly chosen network.
    weightedRandomSwitchAdNetwork();
    OnInterstitialFailedShowing();
}

void AdMediationController::InterstitialClosed(const std::string& /*tag*/) {
    // Also ends a waiting forceCloseInterstitial: it finds b_isShowed false and does nothing.
    m_interstitial.b_isShowed = m_interstitial.b_isTryingToShow = false;
    weightedRandomSwitchAdNetwork();
    OnInterstitialClosed();
}

void AdMediationController::InterstitialLoaded(const std::string& tag) {
    if (!HandleLoaded(m_interstitial, tag, OnInterstitialLoaded, "Only happen if there is double cache")) return;
    // Read after the listeners have run, so a change they make to the flag still counts.
    if (m_interstitial.b_showsAfterLoaded) showAfterLoadInterstitial();
}

void AdMediationController::InterstitialFailedLoading(const std::string& /*tag*/) {
    HandleLoadFailed(m_interstitial);
    // Listeners come first here, unlike after a failed display. A retry they start stays with the
    // current network, and a switch is possible only if none was started.
    OnInterstitialFailedLoading();
    weightedRandomSwitchAdNetwork();
}

// --- videos

void AdMediationController::VideoShowed(const std::string& /*tag*/) {
    HandleShown(m_video);
    OnVideoShowed();
}

void AdMediationController::VideoFailedShowing(const std::string& /*tag*/) {
    HandleShowFailed(m_video);
    OnVideoFailedShowing();
    weightedRandomSwitchAdNetwork();
}

void AdMediationController::VideoClosed(const std::string& /*tag*/) {
    m_video.b_isShowed = false;
    OnVideoClosed();
    weightedRandomSwitchAdNetwork();
}

void AdMediationController::VideoLoaded(const std::string& tag) {
    if (!HandleLoaded(m_video, tag, OnVideoLoaded, "Should not be happening...")) return;
    // Takes the flag while testing it, so one request to show leads to one display, and a later
    // plain load isn't shown by surprise.
    if (std::exchange(m_video.b_showsAfterLoaded, false)) showVideo(tag);
}

void AdMediationController::VideoFailedLoading(const std::string& /*tag*/) {
    HandleLoadFailed(m_video);
    OnVideoFailedLoading();
    weightedRandomSwitchAdNetwork();
}

// --- rewarded videos

void AdMediationController::IncentivizedAdShowed(const std::string& /*tag*/) {
    HandleShown(m_incentivized);
    VantorController::ReportAdsReward("2", GetAdsMediationName());
    VantorController::SetGameOverWatchAdsTimes();
    OnIncentivizedAdShowed();
}

void AdMediationController::IncentivizedAdClicked(const std::string& /*tag*/) {
    VantorController::ReportAdsReward("4", GetAdsMediationName());
    OnIncentivizedAdClicked();
}

void AdMediationController::IncentivizedAdFailedShowing(const std::string& /*tag*/) {
    HandleShowFailed(m_incentivized);
    weightedRandomSwitchAdNetwork();
    OnIncentivizedAdFailedShowing();
}

void AdMediationController::IncentivizedAdClosed(const std::string& /*tag*/) {
    m_incentivized.b_isShowed = m_incentivized.b_isTryingToShow = false;
    // The switch comes before the event because AdsController loads the next rewarded video while
    // handling it.
    weightedRandomSwitchAdNetwork();
    OnIncentivizedAdClosed();
    VantorController::ReportAdsReward("3", GetAdsMediationName());
}

void AdMediationController::IncentivizedAdBreaked(const std::string& /*tag*/) {
    constexpr double SECONDS_TO_RELOAD = 2;
    m_incentivized.b_isShowed = false;
    weightedRandomSwitchAdNetwork();
    OnIncentivizedAdBreaked();
    // PullAds raises OnPullAds, which AdsController answers with LoadIncentivized. The break event
    // itself starts no load there, so this delayed call is what brings the next video.
    CallLater("PullAds", SECONDS_TO_RELOAD, [this] { PullAds(); });
}

void AdMediationController::IncentivizedAdLoaded(const std::string& tag) {
    if (!HandleLoaded(m_incentivized, tag, OnIncentivizedAdLoaded, "Should not be happening...")) return;
    if (std::exchange(m_incentivized.b_showsAfterLoaded, false)) showIncentivizedAd(tag);
}

void AdMediationController::IncentivizedAdFailedLoading(const std::string& /*tag*/) {
    HandleLoadFailed(m_incentivized);
    weightedRandomSwitchAdNetwork();
    // AdsController only starts its retry timer on this event, so the next attempt comes later and
    // uses whatever network was chosen above.
    OnIncentivizedAdFailedLoading();
}
