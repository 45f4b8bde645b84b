#pragma once

#include "game/records/MatchMessages.h"
#include "game/rules/FollowedBoard.h"

#include <array>
#include <optional>
#include <string_view>
#include <vector>

// Tells whether the rules can have led to a message of a match. Each message may be valid by itself, but nobody can
// throw a stone without the merge that triggers it. The server asks and drops what is impossible, so all players agree.
// It also asks who leaves out what the rules demand.
//
// The referee follows all boards. The clients follow the same messages, so each can take over a board at any time. One
// that differs is outdated: what it sends about the board is ignored until it has taken the referee's.
//
// Stones fall where the player's client says, so a modified game can be lucky, but not more.
//
// All times are in seconds, by any clock.
class Referee {
public:
    using Players = std::array<FollowedBoard::Player, 4>;  // by seat
    enum class Verdict { Possible, Impossible, Outdated };

    void Begin(const Players& players, float matchStart);  // with empty boards; the time is that of the start message
    // Another player has received the start of the match. Swipes count from the last of them, so that nobody gains time
    // by starting some players earlier than others.
    void Start(double now, double playBegins);
    // From now on, another client runs the board. What happened to it meanwhile needn't be told.
    void ChangeRunner(int seat, double now, bool isOutdated = false);
    // Counts the message if it is possible. The record must have the form that its type demands. isComputers: the
    // computer plays the sender's board, and swipes faster.
    Verdict Judge(NetMessageType type, std::string_view record, double now, bool isComputers = false);
    // The board for a client whose own is outdated, as a record. Only once: it may be on its way.
    std::optional<std::string> TakeCorrection(int seat);
    // Seats whose players leave out what the rules demand: stones that fall or were thrown, buildings for idle players,
    // or their own end.
    std::vector<int> FindOverdue(double now);

    FollowedBoard& BoardOf(int seat) { return SeatAt(seat).m_board; }
    const FollowedBoard& BoardOf(int seat) const { return const_cast<Referee*>(this)->BoardOf(seat); }
    double Played(double now) const { return d_started ? now - *d_started : 0; }  // seconds since all can play

private:
    struct Seat {
        FollowedBoard m_board;
        double d_usedUntil = 0;     // the time that its changes have taken; it can't exceed the time that has passed
        double d_changed = 0;       // when its player last swiped, or got a building for not swiping
        double d_damagedUntil = 0;  // others may damage its stones
        int i_excused = 0;          // fallen stones that needn't be told
        bool b_isOut = false;
        bool b_isOutdated = false, b_isCorrected = false;
        std::vector<std::pair<double, int>> l_damage;  // time and points of the others' last merges
        void Damage(double now, int points);
    };

    Seat& SeatAt(int seat) { return l_seats[static_cast<size_t>(std::clamp(seat, 1, 4) - 1)]; }
    int FallsUntil(double now) const;  // stones that have fallen on each board by then
    bool AllowChange(Seat& seat, const GhostData& data, double now, bool isComputers);
    bool AllowThrow(Seat& sender, NetMessageType type, std::string_view record);
    bool AllowSkill(Seat& caster, std::string_view record, double now);

    std::array<Seat, 4> l_seats;
    std::optional<double> d_firstStart, d_started;  // when the first player received the start; when all can play
};
