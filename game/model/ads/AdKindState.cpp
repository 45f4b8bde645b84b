#include "game/model/ads/AdKindState.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"

void AdKindState::EnableRetryLoad(bool flag) {
    Log::Info("- AMC - Set auto-retry-load {} to: {}", s_name, flag ? "True" : "False");
    b_retriesLoad = flag;
    if (!flag) d_nextRetryLoad = std::numeric_limits<double>::infinity();
}

void AdKindState::InitRetryLoad(double now, double additionalOffset) {
    if (!b_retriesLoad) return;
    const double before = std::exchange(d_nextRetryLoad, now + f_retryLoadAfter + additionalOffset);
    Log::Info("- AMC - Update next auto-retry-load {} time from {} to {}", s_name, before, d_nextRetryLoad);
}

void AdKindState::StartShowingRegularly(double now, double guaranteedDelay, bool retriesLoad) {
    Log::Info("- AMC - Start auto show {} regularly, with guaranteedDelay: {}", s_name, guaranteedDelay);
    EnableRetryLoad(retriesLoad);
    b_showsRegularly = true;
    EnsureNotShowFor(now, guaranteedDelay);
}

void AdKindState::StopShowingRegularly() {
    Log::Info("- AMC - STOP auto show {} regularly", s_name);
    EnableRetryLoad(false);
    b_showsRegularly = false;
}

void AdKindState::EnsureNotShowFor(double now, double guaranteedNotShowPeriod) {
    if (guaranteedNotShowPeriod <= 0 || guaranteedNotShowPeriod <= d_nextAutoShow - now) return;
    d_nextAutoShow = now + guaranteedNotShowPeriod;
    Log::Info("- AMC - Adjusted nextAutoShow{}Time to: {}", s_name, d_nextAutoShow);
}

void AdKindState::UpdateNextAutoShow(double now) {
    const double before = std::exchange(d_nextAutoShow, now + f_autoShowInterval);
    Log::Info("- AMC - Update next auto show {} time from {} to {}", s_name, before, d_nextAutoShow);
}

void AdKindState::Bind(Binder& binder) {
    const std::string name = s_name;
    binder.Field(("autoShow" + name + "Interval").c_str(), f_autoShowInterval);
    binder.Field(("autoShow" + name + "Delay").c_str(), f_autoShowDelay);
    binder.Field(("timeToWaitBeforeRetryLoad" + name).c_str(), f_retryLoadAfter);
    const auto show = [&](const std::string& field, auto& value) {
        binder.Field(field.c_str(), value, {.readOnly = true});
    };
    show("_is" + name + "Showed", b_isShowed);
    show("_isTryingToShow" + name, b_isTryingToShow);
    show("_is" + name + "BeingLoaded", b_isBeingLoaded);
}
