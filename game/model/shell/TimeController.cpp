/*
 * Keeps a time anchor, made of the Unix time of the last answer and the real-time clock's reading
 * at its arrival, and derives the current time from both. Request either answers at once or queues
 * the callback and starts a single request. The answer, from the service or from the device's
 * clock, ends in SetTime, which sets the anchor and then runs the queue. Resuming the game makes
 * the anchor invalid until the next answer.
 */
#include "game/model/shell/TimeController.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Json.h"
#include "engine/data/Settings.h"
#include "game/model/services/Purposes.h"
#include "game/model/shell/DebugLog.h"

#include <ctime>

REGISTER_COMPONENT(TimeController);

namespace {

// Limits for the service's answers: a wrong one must not shift hearts and rewards by decades.
const double MIN_VALID_TIME = DateTime{2020}.UtcToUnix();
const double MAX_VALID_TIME = DateTime{2100}.UtcToUnix();

// The local time of any time zone.
struct TimeZoneResponseZone {
    int gmtOffset = 0;     // seconds east of UTC
    double timestamp = 0;  // local time there, expressed as Unix seconds

    void Bind(Binder& binder) {
        FIELD(gmtOffset);
        FIELD(timestamp);
    }
};

struct TimeZoneResponse {
    std::string status;
    std::vector<TimeZoneResponseZone> zones;

    void Bind(Binder& binder) {
        FIELD(status);
        FIELD(zones);
    }
};

float RealTime() { return static_cast<float>(Clock::RealTime()); }

}  // namespace

// Adds the real time passed since the answer: if 1700000000 arrived at second 50, the result at
// second 80 is 1700000030.
double TimeController::d_currentTime() {
    const TimeController* clock = Instance;
    if (!clock || !clock->b_isAvailable) return Clock::WallTime();
    return clock->d_timeStamp + static_cast<double>(RealTime() - clock->f_realTimeSinceStartup_timeStamp);
}

bool TimeController::IsWithinTime(double from, double to) {
    if (!Instance || !Instance->b_isAvailable) return false;
    const double now = d_currentTime();
    return from <= now && now <= to;
}

void TimeController::Request(std::function<void()> callback) {
    if (b_isAvailable) {
        if (callback) callback();
        return;
    }
    // Queued even while a request is running, so several callers share one answer.
    if (callback) l_callbacks.push_back(std::move(callback));
    if (!b_isRequested) SendRequest();
}

void TimeController::SendRequest() {
    b_isRequested = true;
    const std::string address = Settings::Text("timeZone.address");
    if (address.empty()) {
        StartRoutine(UseDeviceClock());
        return;
    }
    Http::Send(HttpRequest::Get(Purposes::TIME, address + "/v2/list-time-zone")
                   .Query("key", Settings::Text("timeZone.key"))
                   .Query("zone", "America/New_York")
                   .Query("format", "json"),
               this, [this](const HttpCall& call) { ProcessRequest(call); });
}

Routine TimeController::UseDeviceClock() {
    // Waits a frame, so that callbacks don't run inside the caller's Request, just as with a real
    // answer.
    co_await NextFrame{};
    b_isRequested = false;
    SetTime(Clock::WallTime());
}

// After a failed or unusable answer the callbacks stay queued, and the cleared flag lets the next
// Request try again.
void TimeController::ProcessRequest(const HttpCall& call) {
    b_isRequested = false;
    TimeZoneResponse response;
    if (call.HasFailed() || !Json::Read(call.Text(), response)) return;
    if (response.status != "OK" || response.zones.empty()) return;

    const TimeZoneResponseZone& zone = response.zones.front();
    // Removes the zone's offset: New York at -18000 with timestamp 1699982000 gives 1700000000.
    // The zone asked for therefore doesn't matter.
    const double now = zone.timestamp - zone.gmtOffset;
    if (now >= MIN_VALID_TIME && now < MAX_VALID_TIME) SetTime(now);
}

void TimeController::SetTime(double unixSeconds) {
    b_isAvailable = true;
    f_realTimeSinceStartup_timeStamp = RealTime();
    d_timeStamp = unixSeconds;
    if (DebugSwitch::B_DEBUG) Log::Info("time: {}", d_timeStamp);
    // The queue is emptied before the first callback runs, so each runs once and may call Request
    // without changing the list being walked. The anchor is already set, so callbacks see the new
    // time.
    for (const std::function<void()>& callback : std::exchange(l_callbacks, {})) callback();
    OnRefreshed();
}

void TimeController::OnPause(bool paused) {
    if (paused) return;
    tzset();
    b_isAvailable = false;
    if (b_autoRequest) Request();
}

// The player may have changed the time zone. The C library only reads it again when asked.
void TimeController::OnFocus(bool focused) {
    if (focused) tzset();
}

void TimeController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(b_autoRequest);
    FIELD(b_isAvailable);
    FIELD(d_timeStamp);
}
