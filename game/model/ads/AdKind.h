#pragma once

#include "game/model/ads/adapters/AdNetworkController.h"

#include <limits>
#include <string>

class Binder;

// What the mediation knows of one kind of full-screen advertisement: where it is on its way from the first
// load to its close, when a load is tried again, and when one comes by itself. Seconds of real time.
struct AdKind {
    const char* s_name;  // in the log, and in the names of its fields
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
    bool b_isTryingToShow = false;  // asked for, not yet there
    bool b_isBeingLoaded = false;
    bool b_showsAfterLoaded = false;

    float f_secondsOfTrying = 0;  // in which the game went on

    bool IsOnScreen() const { return b_isShowed || b_isTryingToShow; }

    // --- a load that gets no answer
    void EnableRetryLoad(bool flag);
    void InitRetryLoad(double now, double additionalOffset);
    bool IsRetryDue(double now) const { return b_retriesLoad && b_isBeingLoaded && now >= d_nextRetryLoad; }

    // --- one that comes by itself
    void StartShowingRegularly(double now, double guaranteedDelay, bool retriesLoad);
    void StopShowingRegularly();
    void EnsureNotShowFor(double now, double guaranteedNotShowPeriod);
    void UpdateNextAutoShow(double now);
    bool IsAutoShowDue(double now) const { return b_showsRegularly && now >= d_nextAutoShow; }

    void Bind(Binder& binder);
};
