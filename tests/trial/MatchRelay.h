#pragma once

#include "server/rooms/Room.h"
#include "tests/server/support/TrialClock.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include <nlohmann/json_fwd.hpp>

// A room of the server, controlled by a trial. Game processes on this machine connect to its socket
// (game/debug/galleries/RelayRoom). Lines between them and the room can misbehave on request: delay messages, stall or
// fail.
//
// Nothing happens in the background. Pump reads the input and forwards the messages that are due by the room's clock,
// which the trial sets.
class MatchRelay {
public:
    struct Message {
        uint8_t i_code = 0, i_kind = 0;
        std::string s_bytes, s_from;
    };
    struct Traffic {
        size_t i_messages = 0, i_bytes = 0;  // sent by this player
    };

    // In that folder, for these players.
    MatchRelay(const std::filesystem::path& folder, const std::vector<PlayerState>& players);
    ~MatchRelay();
    MatchRelay(const MatchRelay&) = delete;
    MatchRelay& operator=(const MatchRelay&) = delete;

    double d_clock = 1;
    double d_delay = 0;                          // seconds from sender to receiver
    std::function<void(const Message&)> a_seen;  // before the room judges it
    // The room drops what this player has sent, or misses something.
    std::function<void(const std::string& uID, const std::string& what)> a_reported;

    const std::string& SocketPath() const { return s_path; }
    void Pump();
    void Disconnect(const std::string& uID);      // drops the connection
    void Stall(const std::string& uID, bool on);  // holds what this player sends and receives
    void Forge(const Message& message);           // the others receive it, although the room hasn't judged it
    std::string Host() const;                     // empty: no connections
    bool IsConnected(const std::string& uID) const { return m_room.PlayerOf(uID) != nullptr; }
    Traffic TrafficOf(const std::string& uID) const;

private:
    class Client;
    struct PendingLine {
        double d_due;
        std::string s_to, s_line;
    };

    void Accept();
    void ReadAll();
    void HandleLine(Client& client, const std::string& line);
    void Join(Client& client, const std::string& uID);
    void Drop(size_t index);
    static nlohmann::json Write(const Message& message);
    void Queue(const std::string& to, const nlohmann::json& line);
    void Broadcast(const char* what, const std::string& uID);
    void Deliver();

    TrialClock m_clock;
    Room m_room;
    std::string s_path;
    int i_listener = -1;
    std::vector<std::unique_ptr<Client>> l_clients;
    std::deque<PendingLine> l_pending;
    std::map<int, std::string> d_users;  // by their number in the room, also those who have left
    std::map<std::string, Traffic> d_traffic;
    double d_nextCheck = 0;
};
