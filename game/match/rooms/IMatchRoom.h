#pragma once

#include "game/records/MatchMessages.h"

#include <functional>

// The room as seen by the rules of a match. Events arrive in order, on the main thread, and never within a call by the
// receiver.
class IMatchRoom {
public:
    virtual ~IMatchRoom() = default;

    // Returns false if there is no room.
    virtual bool Send(uint8_t code, const MatchPayload& payload) = 0;  // to all others
    virtual bool SendTo(const std::string& uID, uint8_t code, const MatchPayload& payload) = 0;

    // Seconds since the room was created, plus 1; 0 means "never". The same for all players.
    virtual double Clock() const = 0;
    virtual bool IsHost() const = 0;
    virtual const std::string& HostID() const = 0;  // user ID; empty if unknown
    // Whether that player can't be reached but hasn't left. For the local player: whether nobody can be reached.
    virtual bool IsOutOfReach(const std::string& uID) const = 0;

    // Arguments: code, payload, user ID of the sender.
    std::function<void(uint8_t, const MatchPayload&, const std::string&)> a_received;
};
