#pragma once

#include <cstdint>
#include <functional>
#include <string>

// What an event carries: 0 text; 1 a double, 8 bytes, the most significant first; else a record of the table in
// game/records/MatchTypes.h.
struct MatchPayload {
    uint8_t i_kind = 0;
    std::string s_bytes;
};

// The room as the rules of a match see it. Events arrive in order, on the main thread, and never within a call of
// the receiver's own.
class IMatchRoom {
public:
    virtual ~IMatchRoom() = default;

    // False: there is no room, and nothing was sent.
    virtual bool Send(uint8_t code, const MatchPayload& payload) = 0;  // to all others
    virtual bool SendTo(const std::string& uID, uint8_t code, const MatchPayload& payload) = 0;

    virtual double Clock() const = 0;  // seconds since the room was made, plus 1; the same for all in it
    virtual bool IsHost() const = 0;
    virtual std::string HostID() const = 0;  // his user ID; empty: not known

    // Code, payload, and the user ID of who sent it.
    std::function<void(uint8_t, const MatchPayload&, const std::string&)> a_received;
};
