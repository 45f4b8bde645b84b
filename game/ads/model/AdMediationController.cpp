/*
 * Pretends a video for development builds: the bound fields say whether one is there and which
 * callback ends it.
 */
#include "game/ads/model/AdMediationController.h"

#include "engine/base/Build.h"
#include "engine/data/Binder.h"

REGISTER_COMPONENT(AdMediationController);

void AdMediationController::Bind(Binder& binder) {
    Component::Bind(binder);
    if (!Build::IsDevelopment()) return;
    binder.Field("hasVideo", b_hasVideo);
    binder.Field("isBrokenOff", b_isBrokenOff);
}

void AdMediationController::OnFieldsChanged() {
    if (b_hasVideo) OnIncentivizedAdLoaded();
}

void AdMediationController::ShowVideo(std::function<void()> reward, std::function<void()> breakCall) {
    if (b_hasVideo) StartRoutine(PlayVideo(b_isBrokenOff ? std::move(breakCall) : std::move(reward)));
}

Routine AdMediationController::PlayVideo(std::function<void()> end) {
    co_await NextFrame{};
    // The outcome runs before the closing event, so listeners already find what the callback
    // changed.
    if (end) end();
    OnIncentivizedAdClosed();
}
