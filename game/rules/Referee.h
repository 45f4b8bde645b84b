#pragma once

#include "game/records/MatchMessages.h"

#include <array>
#include <optional>
#include <string_view>

// Tells whether the rules can have led to a message of a match by now. Each message may be valid by itself, but nobody
// can throw sixteen stones in the first second. The server asks and drops what is impossible, so all players agree.
//
// The limits follow from the rules, for a player who is always as fast and lucky as possible. Messages that a stalled
// line has held up arrive together. They are accepted as well: within the seconds until the server gives up a
// connection, no player can do more than they could have saved. Counts for each seat, because the master also sends for
// computer players and for players who are away.
//
// All times are in seconds, by any clock.
class Referee {
public:
    // A player has received the start of a match, or all have received that of a rematch. The match counts from the
    // last of them, so that nobody gains time by starting some players earlier than others.
    void Start(double now);
    // Counts the message if it is possible. The record must have the form that its type demands.
    bool Allow(NetMessageType type, std::string_view record, double now);

private:
    // The time that a player has used for what they have done. It can't exceed the time that has passed.
    struct Effort {
        double d_usedUntil = 0;
        // saved: how many can be prepared, and then happen at the same moment.
        bool Spend(double seconds, int saved, double now);
    };
    struct Seat {
        Effort m_throws, m_skills, m_holes, m_holeStones, m_unknownBombs;
        int i_bombs = 0;  // received and not yet passed on
    };

    Seat& SeatAt(std::string_view record, size_t offset);
    double HoleSeconds(double now) const;
    bool AllowStone(Seat& sender, std::string_view record, double now);
    bool AllowBomb(Seat& sender, std::string_view record, double now);
    bool AllowSkill(Seat& sender, std::string_view record, double now);

    std::array<Seat, 4> l_seats;
    std::optional<double> d_firstStart, d_started;  // when the first player received the start; when all can play
};
