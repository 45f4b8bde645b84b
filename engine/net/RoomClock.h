#pragma once

#include <string>

// The time of a room, estimated from the server's responses: the steady clock plus an offset, which gradually
// approaches the best estimate.
class RoomClock {
public:
    // How long the server took to respond. Used until the first HandleResponse.
    void SetRoundTrip(double seconds) { d_bestRoundTrip = seconds; }
    // The server has told the time of a room that this client enters.
    void Start(const std::string& room, double time, double arrived);
    void Update();  // once per frame

    // Whether to ask the server for the time again. If so, the next request is due some seconds later.
    bool TakeDueRequest();
    void HandleResponse(double time, double sent, double arrived);

    double Now() const;  // 0 before the first room

private:
    double d_offset = 0, d_targetOffset = 0, d_lastCorrection = 0;
    double d_bestRoundTrip = 0, d_nextRequest = 0;
    int i_responses = 0;
    bool b_hasStarted = false;
    // For the manual clock: the last room, and the room's time and the local time when it was first entered.
    std::string s_lastRoom;
    double d_roomTimeAtJoin = 0, d_realTimeAtJoin = 0;
};
