#pragma once

#include "game/rules/MatchPlayers.h"
#include "game/rules/Referee.h"

#include <array>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

// The match of a room: follows its boards, and decides whose game runs each of them.
//
// Players run their own boards. The room's master runs all others: those of computer players, of players who are away,
// and of players who are back but don't know the match yet. Once they know it, Return gives them their board.
class Match {
public:
    // Sends an event to a player, or to everybody if 0. The sender is 0 for the server.
    using Send = std::function<void(int player, int sender, NetMessageType type, std::string_view record)>;
    // isFollowed: games tell all that happens to their boards. Otherwise, the match only knows when they end.
    Match(bool isFollowed, Send send) : b_isFollowed(isFollowed), a_send(std::move(send)) {}

    // --- Who runs which board. The numbers are those of the room's players.
    int RunnerOf(int seat) const;
    void SetMaster(int number);
    void Enter(const std::string& user, int number);
    void Leave(const std::string& user);
    void Return(const std::string& user);  // has entered, and knows the match from now on
    // Whether the player has been waiting for that for so many seconds.
    bool IsReturning(const std::string& user, double seconds = 0) const;

    // --- Start and end
    // Also begins a rematch: then computers replace the players who are away. start: by the room's clock. playBegins:
    // by MatchClock.
    void Begin(Referee::Players players, float start, double playBegins);
    void Add(const std::string& user) { l_users.insert(user); }  // has been told the start, and may return
    // Continues what another server has described. It stands still until somebody enters.
    void Continue(const NetMessage_SRV_REJOIN& match, std::set<std::string> users, double playBegins);
    NetMessage_SRV_REJOIN Describe() const;
    const std::set<std::string>& Users() const { return l_users; }
    const PlayerState* Find(const std::string& user) const;  // nullptr: has no board
    bool HasBegun() const { return !l_users.empty(); }
    bool IsOver() const;
    bool IsActive() const;  // it runs, or its players still send their results

    // --- Boards
    bool IsFollowed() const { return b_isFollowed; }
    // Whether the rules can have led to this message by now. A runner who is wrong about a board gets the right one.
    Referee::Verdict Judge(int sender, NetMessageType type, std::string_view record);
    // Plays what runners leave out although the rules demand it, and returns those who did so on their own boards. Call
    // it every second.
    std::vector<int> LandOverdue();

private:
    PlayerState& PlayerAt(int seat) const { return *m_referee.BoardOf(seat).m_player; }
    bool IsHere(const std::string& user) const { return d_players.contains(user) || d_returning.contains(user); }
    bool MayEnd(int seat) const;
    void SendCorrection(int seat);
    void UpdateRunners();

    bool b_isFollowed;
    const Send a_send;
    Referee m_referee;
    std::set<std::string> l_users;
    std::map<std::string, int> d_players;  // numbers of those who are here and know the match
    struct Returning {
        int i_number = 0;
        double d_since = 0;
    };
    std::map<std::string, Returning> d_returning;  // those who are here, but don't know it yet
    int i_master = 0;
    std::array<int, MatchPlayers::SEATS> l_runners{};  // by seat
    std::vector<int> l_overdue;                        // seats, at the last check
    double d_playBegins = 0, d_overSince = 0;          // when the last board ended
};
