#pragma once

#include "game/rules/Messages.h"

#include <memory>
#include <vector>

// Converts the messages of a match to their transmitted form and back. Seats are mapped to user IDs.
//
// Reading returns an error text, or null. It rejects everything that the rules never produce: wrong lengths, free
// seats, impossible numbers, skills of other characters. MatchMessenger checks permissions, times, and whether the
// board has the cell. The server reads messages here, too, so that it passes on nothing that games ignore.
class MessageCodes {
public:
    using Problem = const char*;
    using Players = std::vector<std::shared_ptr<PlayerState>>;

    explicit MessageCodes(const Players& players) : l_players(players) {}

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

private:
    const PlayerState* PlayerAt(int seat) const;  // null: free
    int SeatOf(const std::string& uID) const;     // 0: unknown
    bool IsSeatTaken(int seat) const { return PlayerAt(seat) != nullptr; }
    bool FindID(int seat, std::string& uID) const;  // returns false if the seat is free
    bool HasCharacter(int seat, std::string_view cID) const;

    const Players& l_players;
};
