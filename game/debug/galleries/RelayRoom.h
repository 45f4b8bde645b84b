#pragma once

#include "game/match/rooms/IMatchRoom.h"

#include <nlohmann/json_fwd.hpp>

#include <vector>

// A room without a server, for trials: processes on one machine connect to a local socket of the trial program
// (tests/trial/MatchRelay). Messages are lines of JSON.
class RelayRoom : public IMatchRoom {
public:
    RelayRoom(const std::string& socketPath, std::string uID);  // throws std::runtime_error
    ~RelayRoom() override;
    RelayRoom(const RelayRoom&) = delete;
    RelayRoom& operator=(const RelayRoom&) = delete;

    bool Send(uint8_t code, const MatchPayload& payload) override { return SendEvent(code, payload, {}); }
    bool SendTo(const std::string& uID, uint8_t code, const MatchPayload& payload) override {
        return SendEvent(code, payload, uID);
    }
    double Clock() const override;
    bool IsHost() const override { return s_host == s_uID; }
    const std::string& HostID() const override { return s_host; }
    bool IsOutOfReach(const std::string&) const override { return false; }

    void Poll();  // called every frame; runs the callbacks below
    bool IsOpen() const { return i_socket >= 0; }
    const std::vector<std::string>& Players() const { return l_players; }  // connected players

    std::function<void(const std::string&)> a_joined, a_left;
    std::function<void(const std::string&)> a_returned;  // this player's client controls the board again

private:
    bool SendEvent(uint8_t code, const MatchPayload& payload, const std::string& to);
    bool Write(const nlohmann::ordered_json& line);
    void HandleMessage(const nlohmann::ordered_json& line);
    void Close();

    int i_socket = -1;
    std::string s_uID, s_host, s_receiveBuffer;
    std::vector<std::string> l_players;
    double d_clock = 0, d_clockReceived = 0;  // time of the room, and the local time when it was received
};
