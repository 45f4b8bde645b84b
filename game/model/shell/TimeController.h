#pragma once

#include "engine/base/Event.h"
#include "engine/data/DateTime.h"
#include "engine/net/Http.h"
#include "engine/scene/Component.h"

#include <functional>
#include <string>
#include <vector>

// The current time for everything that depends on real time: hearts, rewards, trials, sales. It comes from a time
// service and then advances with a monotonic clock, so players can't cheat by changing the clock. When the game is
// resumed, the device's clock is used until the service has answered again.
//
// Without a service (setting "timeZone.address"), the device's clock is used.
class TimeController : public Component {
public:
    static inline Ref<TimeController> Instance;
    static inline Event<> OnRefreshed{"TimeController.OnRefreshed"};  // raised after each answer

    static double d_currentTime();  // Unix seconds
    static DateTime currentTime() { return DateTime::Local(d_currentTime()); }
    static bool IsWithinTime(double from, double to);  // both ends included; false while no answer is valid

    bool b_isAvailable = false;  // a valid answer has arrived
    bool b_autoRequest = true;   // request the time whenever the game is resumed

    void Init() { Request(); }
    // Calls the callback once, when a valid answer is available; immediately if there is one already.
    void Request(std::function<void()> callback = {});
    bool IsRequesting() const { return b_isRequested; }

    void OnCreate() override { Instance = this; }
    void OnPause(bool paused) override;
    void OnFocus(bool focused) override;
    void Bind(Binder& binder) override;

private:
    void SendRequest();
    Routine UseDeviceClock();
    void ProcessRequest(const HttpCall& call);
    void SetTime(double unixSeconds);

    double d_timeStamp = 0;                      // last answer, in Unix seconds
    float f_realTimeSinceStartup_timeStamp = 0;  // time of its arrival
    bool b_isRequested = false;
    std::vector<std::function<void()>> l_callbacks;  // waiting for the answer
};
