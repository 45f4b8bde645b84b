#pragma once

#include "game/match/Messages.h"
#include "game/match/rooms/IMatchRoom.h"

namespace GC {
class GC_Multiplayer;
}

// Converts the messages of a match to their transmitted form and back. Seats are mapped to user IDs.
//
// Reading returns an error text, or null. It rejects everything that the rules never produce: wrong lengths, free
// seats, impossible numbers, skills of other characters. MatchMessenger checks permissions, times, and whether the
// board has the cell.
class MessageCodes {
public:
    using Problem = const char*;

    explicit MessageCodes(const GC::GC_Multiplayer& match) : m_match(match) {}

    static MatchPayload Write(const NetMessage_SYNC& message);
    MatchPayload Write(const NetMessage_SKILL& message) const;
    MatchPayload Write(const NetMessage_SRV_CHAR& message) const;
    MatchPayload Write(const NetMessage_SRV_FINISH& message) const;
    static MatchPayload Write(const NetMessage_SRV_START& message);
    static MatchPayload Write(const NetMessage_SRV_PASS_STONE& message);
    static MatchPayload Write(const NetMessage_SRV_PASS_BOMB& message);
    static MatchPayload Write(const NetMessage_SRV_PASS_FLASK& message);
    static MatchPayload Write(const NetMessage_MSG& message);
    static MatchPayload Write(const NetMessage_SRV_REJOIN& message);

    Problem Read(const MatchPayload& payload, NetMessage_SYNC& message) const;
    Problem Read(const MatchPayload& payload, NetMessage_SKILL& message) const;
    Problem Read(const MatchPayload& payload, NetMessage_SRV_CHAR& message) const;
    Problem Read(const MatchPayload& payload, NetMessage_SRV_FINISH& message) const;
    Problem Read(const MatchPayload& payload, NetMessage_SRV_START& message) const;
    Problem Read(const MatchPayload& payload, NetMessage_SRV_PASS_STONE& message) const;
    Problem Read(const MatchPayload& payload, NetMessage_SRV_PASS_BOMB& message) const;
    Problem Read(const MatchPayload& payload, NetMessage_SRV_PASS_FLASK& message) const;
    Problem Read(const MatchPayload& payload, NetMessage_MSG& message) const;
    Problem Read(const MatchPayload& payload, NetMessage_SRV_REJOIN& message) const;
    static Problem Read(const MatchPayload& payload, double& number);

    static bool IsValidPlayer(const PlayerState& player);  // could be a player in a room

private:
    int SeatOf(const std::string& uID) const;  // 0: unknown
    bool IsSeatTaken(int seat) const;
    bool FindID(int seat, std::string& uID) const;  // returns false if the seat is free
    bool HasCharacter(int seat, std::string_view cID) const;

    const GC::GC_Multiplayer& m_match;
};
