#pragma once

#include "engine/base/Event.h"
#include "engine/data/DateTime.h"
#include "engine/net/Http.h"
#include "engine/scene/Component.h"

#include <functional>
#include <string>
#include <vector>

// "Now" for everything that spans real time: hearts, rewards, trials, sales. A time service tells it, and
// real time counts on from there, so the device's clock can't cheat. From each return to the game until
// the next answer the device's clock is in force.
//
// Without a service (setting "timeZone.address") the device's clock is the answer.
class TimeController : public Component {
public:
    static inline Ref<TimeController> Instance;
    static inline Event<> OnRefreshed{"TimeController.OnRefreshed"};  // after each answer

    static double d_currentTime();  // Unix seconds
    static DateTime currentTime() { return DateTime::Local(d_currentTime()); }
    static bool IsWithinTime(double from, double to);  // both ends included; false before an answer

    bool b_isAvailable = false;  // an answer holds
    bool b_autoRequest = true;   // ask again on each return to the game

    void Init() { Request(); }
    // The callback runs once, when an answer holds: at once if one does.
    void Request(std::function<void()> callback = {});
    bool IsAsking() const { return b_isRequested; }

    void OnCreate() override { Instance = this; }
    void OnPause(bool paused) override;
    void Bind(Binder& binder) override;

private:
    void Ask();
    Routine AskDevice();
    void ProcessRequest(const HttpCall& call);
    void Accept(double unixSeconds);

    double d_timeStamp = 0;                      // the answer, Unix seconds
    float f_realTimeSinceStartup_timeStamp = 0;  // when it came
    bool b_isRequested = false;
    std::vector<std::function<void()>> l_callbacks;  // wait for the answer
};
