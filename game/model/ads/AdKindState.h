#pragma once

#include "game/model/ads/adapters/AdNetworkController.h"

#include <limits>
#include <string>

class Binder;

// State of one kind of full-screen advertisement in the mediation: loading and showing, load retries and automatic
// display. Times are seconds of real time.
struct AdKindState {
    const char* s_name;  // used in the log and in the field names
    void (AdNetworkController::*m_load)(const std::string& tag);
    void (AdNetworkController::*m_show)(const std::string& tag);
    Event<>& m_onLoadAndShowStarted;

    float f_autoShowInterval = 180;
    float f_autoShowDelay = 0;
    float f_retryLoadAfter = 60;

    bool b_showsRegularly = false;
    double d_nextAutoShow = 0;
    bool b_retriesLoad = false;
    double d_nextRetryLoad = 0;

    bool b_isShowed = false;        // on the screen
    bool b_isTryingToShow = false;  // requested, not yet on the screen
    bool b_isBeingLoaded = false;
    bool b_showsAfterLoaded = false;

    float f_secondsOfTrying = 0;  // seconds since showing was requested

    bool IsShownOrRequested() const { return b_isShowed || b_isTryingToShow; }

    // --- load retries
    void EnableRetryLoad(bool flag);
    void InitRetryLoad(double now, double additionalOffset);
    bool IsRetryDue(double now) const { return b_retriesLoad && b_isBeingLoaded && now >= d_nextRetryLoad; }

    // --- automatic display
    void StartShowingRegularly(double now, double guaranteedDelay, bool retriesLoad);
    void StopShowingRegularly();
    void EnsureNotShowFor(double now, double guaranteedNotShowPeriod);
    void UpdateNextAutoShow(double now);
    bool IsAutoShowDue(double now) const { return b_showsRegularly && now >= d_nextAutoShow; }

    void Bind(Binder& binder);
};
