/*
 * Turns calls that arrive by method name into static events. Bind publishes nine methods under
 * their own names. Their generated bodies drop the message and hand a lambda that raises the
 * matching event to Tarvik::Utils::Callback, so listeners subscribe to the events and need no
 * pointer to the component.
 */
#include "game/model/ads/adapters/ToutiaoAds.h"

#include "engine/data/Binder.h"
#include "game/model/shell/Callback.h"

REGISTER_COMPONENT(ToutiaoCallbackListener);

// Each callback logs its name and raises its event.
#define TOUTIAO_CALLBACK(name, event)                             \
    void ToutiaoCallbackListener::name(std::string /*message*/) { \
        Log::Info("Callback " #name);                             \
        Tarvik::Utils::Callback([] { event(); });                 \
    }
// The lambda captures nothing, because the events are static, so it doesn't depend on this
// component still existing when it runs.
TOUTIAO_CALLBACK(BURewardedLoaded, onRewardLoaded)
TOUTIAO_CALLBACK(BURewardedFailLoaded, onRewardLoadFailed)
TOUTIAO_CALLBACK(BURewardedOpening, onRewardOpening)
TOUTIAO_CALLBACK(BURewardedGetEarn, onRewardOk)
TOUTIAO_CALLBACK(BURewardedClose, onRewardClose)
TOUTIAO_CALLBACK(BUInterstitialLoaded, onIntersLoaded)
TOUTIAO_CALLBACK(BUInterstitialFailLoaded, onIntersLoadFailed)
TOUTIAO_CALLBACK(BUInterstitialOpening, onIntersOpening)
TOUTIAO_CALLBACK(BUInterstitialClose, onIntersClose)
#undef TOUTIAO_CALLBACK

void ToutiaoCallbackListener::Bind(Binder& binder) {
    Component::Bind(binder);
    // The compiler doesn't check these strings against the methods. A further callback needs a
    // declaration, a macro line and an entry here.
    binder.Method("BURewardedLoaded", this, &ToutiaoCallbackListener::BURewardedLoaded);
    binder.Method("BURewardedFailLoaded", this, &ToutiaoCallbackListener::BURewardedFailLoaded);
    binder.Method("BURewardedOpening", this, &ToutiaoCallbackListener::BURewardedOpening);
    binder.Method("BURewardedGetEarn", this, &ToutiaoCallbackListener::BURewardedGetEarn);
    binder.Method("BURewardedClose", this, &ToutiaoCallbackListener::BURewardedClose);
    binder.Method("BUInterstitialLoaded", this, &ToutiaoCallbackListener::BUInterstitialLoaded);
    binder.Method("BUInterstitialFailLoaded", this, &ToutiaoCallbackListener::BUInterstitialFailLoaded);
    binder.Method("BUInterstitialOpening", this, &ToutiaoCallbackListener::BUInterstitialOpening);
    binder.Method("BUInterstitialClose", this, &ToutiaoCallbackListener::BUInterstitialClose);
}
