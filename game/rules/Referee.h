#pragma once

#include "game/rules/FollowedBoard.h"
#include "game/rules/MessageCodes.h"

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
    using Players = std::array<PlayerState, 4>;  // by seat
    enum class Verdict { Possible, Impossible, Outdated };

    void Begin(const Players& players, float matchStart);  // with empty boards; the time is that of the start message
    // Swipes count from now on: the match begins, or continues after nobody has played it for a while.
    void Start(double now, double playBegins);
    void ChangeRunner(int seat, double now);  // from now on, another client runs the board
    // Its player returns, and plays on after everything that has happened meanwhile.
    void Return(int seat, double now);
    // Counts the message if it is possible. The record must have the form that its type demands. isComputers: the
    // computer plays the sender's board, and swipes faster.
    Verdict Judge(NetMessageType type, std::string_view record, double now, bool isComputers = false);
    // The board for a client whose own is outdated, as a record. Only once: it may be on its way.
    std::optional<std::string> TakeCorrection(int seat);
    // Seats whose players leave out what the rules demand: stones that fall or were thrown, buildings for idle players,
    // or their own end.
    std::vector<int> FindOverdue(double now);
    // Lands all that on such a board. Returns false if nothing fits any more: an idle player is out then.
    bool Land(int seat, double now);

    const FollowedBoard& BoardOf(int seat) const { return const_cast<Referee*>(this)->SeatAt(seat).m_board; }
    bool IsOut(int seat) const { return BoardOf(seat).m_player->b_finished; }
    // The whole match, for a player who returns, or for the next referee.
    NetMessage_SRV_REJOIN Describe(double now) const;
    void Continue(const NetMessage_SRV_REJOIN& match, double now, double playBegins);
    double Played(double now) const { return d_started ? now - *d_started : 0; }  // seconds since all can play

private:
    struct Seat {
        FollowedBoard m_board;
        double d_usedUntil = 0;     // the time that its changes have taken; it can't exceed the time that has passed
        double d_changed = 0;       // when its player last swiped, or got a building for not swiping
        double d_damagedUntil = 0;  // others may damage its stones
        bool b_isOutdated = false, b_isCorrected = false;
        std::vector<std::pair<double, int>> l_damage;  // time and points of the others' last merges
        void Damage(double now, int points);
    };

    Seat& SeatAt(int seat) { return l_seats[static_cast<size_t>(std::clamp(seat, 1, 4) - 1)]; }
    int FallsUntil(double now) const;  // stones that have fallen on each board by then
    template <class Message>
    std::optional<Message> Read(NetMessageType type, std::string_view record) const;  // nothing if games ignore it
    Verdict Follow(Seat& seat, std::string_view record, double now, bool isComputers);
    bool AllowChange(Seat& seat, const GhostData& data, double now, bool isComputers);
    bool Allow(Seat& caster, const NetMessage_SKILL& skill, double now);
    bool Allow(Seat& sender, const NetMessage_SRV_PASS_STONE& stone, double now);
    bool Allow(Seat& sender, const NetMessage_SRV_PASS_BOMB& bomb, double now);
    bool Allow(Seat& sender, const NetMessage_SRV_PASS_FLASK& flask, double now);
    bool Throw(const NetMessage_SRV_PASS& pass, FollowedBoard::Landing landing);
    bool Finish(Seat& seat, const std::optional<NetMessage_SRV_FINISH>& message, double now);

    struct Bomb {
        int i_bID = 0;
        double d_lit = 0;
    };

    std::array<Seat, 4> l_seats;
    MessageCodes::Players l_players;
    std::vector<Bomb> l_bombs;  // that can still explode
    float f_matchStart = 0;
    std::optional<double> d_started;  // when all can play
};
