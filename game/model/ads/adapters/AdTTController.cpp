/*
 * Translates the static events of ToutiaoCallbackListener into the events of AdNetworkController,
 * which the mediation understands. The first getInstance() sets up the network, creates the
 * adapter and subscribes it; from then on, each listener event is forwarded through Raise(), in
 * some cases as two events. Requests go the other way, to the functions in Native, with the slot
 * ids from TTAdIdsMgr instead of the caller's tag. As those functions are empty, a request starts
 * nothing by itself.
 */
#include "game/model/ads/adapters/AdTTController.h"

#include "engine/base/Log.h"
#include "game/model/ads/adapters/ToutiaoAds.h"

namespace {

// The network's native functions. None are connected.
namespace Native {
void Init(const std::string& /*appId*/) {}
void LoadReward(const std::string& /*slotId*/) {}
void LoadInterstitial(const std::string& /*slotId*/) {}
void ShowInterstitial() {}
// With false here and in HasInterstitial(), the adapter reports that neither kind is available.
bool HasReward() { return false; }
bool HasInterstitial() { return false; }
}  // namespace Native

using Listener = ToutiaoCallbackListener;

}  // namespace

AdTTController* AdTTController::getInstance() {
    // The lambda runs once, during the first call. C++ makes other threads wait for the
    // initialization of a local static, so no caller gets the adapter before its listeners are
    // added.
    static AdTTController& _sInstance = [&]() -> AdTTController& {
        Log::Info("AdTTController: init");
        Native::Init(TTAdIdsMgr::getInitId());
        // Static as well, so that the object outlives the lambda and the returned reference stays
        // valid.
        static AdTTController made;
        made.init();
        made.addListeners();
        return made;
    }();
    return &_sInstance;
}

AdTTController::~AdTTController() {
    // An exception that left a destructor would end the program, so it is caught and logged here.
    try {
        // The listener's events are static and don't belong to this object; without this step they
        // would keep handlers that point to a destroyed adapter.
        removeListeners();
    } catch (const std::exception& error) {
        Log::Error("AdTTController: {}", error.what());
    }
}

// Each event subscribed here must also be in the list of removeListeners().
void AdTTController::addListeners() {
    Listener::onRewardLoaded.Add(this, &AdTTController::ForwardEvent<&AdNetworkController::onIncentivizedAdLoaded>);
    Listener::onRewardLoadFailed.Add(
        this, &AdTTController::ForwardEvent<&AdNetworkController::onIncentivizedAdFailedLoading>);
    Listener::onRewardOpening.Add(this, &AdTTController::OnRewardOpening);
    // Only announces the reward. The close arrives as a separate event and is forwarded by
    // OnRewardClose().
    Listener::onRewardOk.Add(this, &AdTTController::ForwardEvent<&AdNetworkController::onIncentivizedAdCompleted>);
    Listener::onRewardClose.Add(this, &AdTTController::OnRewardClose);
    Listener::onIntersLoaded.Add(this, &AdTTController::ForwardEvent<&AdNetworkController::onInterstitialLoaded>);
    Listener::onIntersLoadFailed.Add(this,
                                     &AdTTController::ForwardEvent<&AdNetworkController::onInterstitialFailedLoading>);
    Listener::onIntersOpening.Add(this, &AdTTController::OnIntersOpening);
    Listener::onIntersClose.Add(this, &AdTTController::OnIntersClose);
}

void AdTTController::removeListeners() {
    // The events all have the type Event<>, so one loop over their addresses can unsubscribe from
    // them.
    for (Event<>* event : {&Listener::onRewardLoaded, &Listener::onRewardLoadFailed, &Listener::onRewardOpening,
                           &Listener::onRewardOk, &Listener::onRewardClose, &Listener::onIntersLoaded,
                           &Listener::onIntersLoadFailed, &Listener::onIntersOpening, &Listener::onIntersClose}) {
        event->Remove(this);
    }
}

// The network has no audio events of its own in this adapter, so the opening stands for the start
// of the sound and the close for its end. Both must be raised in pairs, or the game would stay
// muted.
void AdTTController::OnRewardOpening() {
    Raise(&AdNetworkController::onIncentivizedAdShowed);
    Raise(&AdNetworkController::onIncentivizedAdAudioStarted);
}

void AdTTController::OnRewardClose() {
    Raise(&AdNetworkController::onIncentivizedAdClosed);
    Raise(&AdNetworkController::onIncentivizedAdAudioFinished);
}

void AdTTController::OnIntersOpening() {
    Raise(&AdNetworkController::onInterstitialShowed);
    Raise(&AdNetworkController::onInterstitialAudioStarted);
}

// Counterpart of OnIntersOpening(): closed goes out first, then the end of the sound.
void AdTTController::OnIntersClose() {
    Raise(&AdNetworkController::onInterstitialClosed);
    Raise(&AdNetworkController::onInterstitialAudioFinished);
}

void AdTTController::loadInterstitial(const std::string& /*adTag*/) {
    Native::LoadInterstitial(TTAdIdsMgr::getInterId());
}
void AdTTController::showInterstitial(const std::string& /*adTag*/) { Native::ShowInterstitial(); }
bool AdTTController::isInterstitialAvailable(const std::string& /*adTag*/) const { return Native::HasInterstitial(); }

void AdTTController::loadIncentivizedAd(const std::string& /*adTag*/) { Native::LoadReward(TTAdIdsMgr::getRewardId()); }
void AdTTController::showIncentivizedAd(const std::string& /*adTag*/) { Log::Info("nocached and showReward failed "); }
bool AdTTController::isIncentivizedAdAvailable(const std::string& /*adTag*/) const { return Native::HasReward(); }
