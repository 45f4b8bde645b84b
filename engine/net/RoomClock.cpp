#include "engine/net/RoomClock.h"

#include "engine/base/Clock.h"
#include "engine/net/RoomSocket.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int FIRST_REQUESTS = 5;             // sent one after the other after joining
constexpr double REQUEST_INTERVAL = 10;       // seconds between later ones
constexpr double MAX_CORRECTION_RATE = 0.01;  // maximum correction per second of elapsed time
// Seconds per response: clocks drift, so the best one doesn't count forever.
constexpr double ROUND_TRIP_AGING = 0.0005;

}  // namespace

void RoomClock::Start(const std::string& room, double time, double arrived) {
    const double now = RoomSocket::Now();
    d_offset = d_targetOffset = time + d_bestRoundTrip / 2 - arrived;
    d_lastCorrection = d_nextRequest = now;
    i_responses = 0;
    b_hasStarted = true;
    // The manual clock runs at another speed than the server's. The players of a room therefore read the server's time
    // only when they first enter it, and keep counting from there if they leave and return.
    if (std::exchange(s_lastRoom, room) == room) return;
    d_roomTimeAtJoin = now + d_offset;
    d_realTimeAtJoin = Clock::RealTime();
}

void RoomClock::Update() {
    const double now = RoomSocket::Now();
    const double maxCorrection = (now - std::exchange(d_lastCorrection, now)) * MAX_CORRECTION_RATE;
    d_offset += std::clamp(d_targetOffset - d_offset, -maxCorrection, maxCorrection);
}

bool RoomClock::TakeDueRequest() {
    const double now = RoomSocket::Now();
    if (now < d_nextRequest || Clock::IsManual()) return false;
    d_nextRequest = now + REQUEST_INTERVAL;
    return true;
}

void RoomClock::HandleResponse(double time, double sent, double arrived) {
    const double roundTrip = arrived - sent;
    if (i_responses == 0 || roundTrip <= d_bestRoundTrip) {
        d_bestRoundTrip = roundTrip;
        d_targetOffset = time + roundTrip / 2 - arrived;
    }
    d_bestRoundTrip += ROUND_TRIP_AGING;
    if (++i_responses < FIRST_REQUESTS) d_nextRequest = 0;
}

double RoomClock::Now() const {
    if (!b_hasStarted) return 0;
    if (Clock::IsManual()) return d_roomTimeAtJoin + Clock::RealTime() - d_realTimeAtJoin;
    return RoomSocket::Now() + d_offset;
}
