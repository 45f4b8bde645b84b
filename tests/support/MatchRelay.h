#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <string>
#include <vector>

#include <nlohmann/json_fwd.hpp>

// A room server controlled by a test. Game processes on this machine connect to its socket
// (game/debug/galleries/RelayRoom). Unlike a real server it can misbehave on request: delay messages, drop a connection
// or forge a player's messages.
//
// Nothing happens in the background. Pump reads the input and forwards the messages that are due by the room's clock,
// which the test sets.
class MatchRelay {
public:
    struct Message {
        uint8_t i_code = 0, i_kind = 0;
        std::string s_bytes, s_from, s_to;  // s_to: empty for everybody else in the room
    };
    struct Traffic {
        size_t i_messages = 0, i_bytes = 0;  // sent by this player
    };

    explicit MatchRelay(std::string socketPath);
    ~MatchRelay();
    MatchRelay(const MatchRelay&) = delete;
    MatchRelay& operator=(const MatchRelay&) = delete;

    double d_clock = 1;
    double d_delay = 0;                    // seconds from sender to receiver
    std::function<void(Message&)> a_seen;  // may change it

    void Pump();
    void Disconnect(const std::string& uID);      // drops the connection
    void Stall(const std::string& uID, bool on);  // holds what this player sends and receives
    void Forge(const Message& message);           // sends it as if from `s_from`
    std::string Host() const;                     // user id of the oldest connection; empty: no connections
    bool IsConnected(const std::string& uID) const { return Find(uID) != nullptr; }
    Traffic TrafficOf(const std::string& uID) const;

private:
    struct Client {
        int i_socket = -1;
        std::string s_uID, s_received;
        bool b_isStalled = false;
    };
    struct PendingLine {
        double d_due;
        std::string s_to, s_line;
    };

    const Client* Find(const std::string& uID) const;
    void Accept();
    void ReadAll();
    void HandleLine(Client& client, const std::string& line);
    void Join(Client& client, const std::string& uID);
    void Drop(size_t index);
    void Broadcast(const nlohmann::json& line);
    void Deliver();
    nlohmann::json Players() const;

    std::string s_path;
    int i_listener = -1;
    std::vector<Client> l_clients;  // oldest first
    std::deque<PendingLine> l_pending;
    std::vector<std::pair<std::string, Traffic>> l_traffic;
};
