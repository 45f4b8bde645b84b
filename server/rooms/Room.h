#pragma once

#include "server/Connection.h"

#include <nlohmann/json.hpp>

#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

// Some players who hear one another, and the properties that they share. Lives in the memory of one server and ends
// with its last player. What may be said here is decided by Rights.
class Room {
public:
    using Json = nlohmann::json;
    static constexpr size_t MOST_PLAYERS = 4;

    // Who sits at the other end.
    class Client {
    public:
        virtual ~Client() = default;
        virtual void Send(const Connection::Bytes& frame, bool isBinary) = 0;
        virtual void PutOut(const char* why) = 0;  // the room has let go of him already
    };

    struct Player {
        int i_number = 0;  // never given twice
        std::string s_user;
        Client* m_client = nullptr;
    };

    Room(std::string version, std::string name, bool isVisible, std::string about);

    const std::string s_version, s_name, s_about;
    const bool b_isVisible;

    double Time() const;  // seconds since it was made, plus 1
    bool IsOpen() const;  // takes players at random
    bool IsFull() const { return l_players.size() >= MOST_PLAYERS; }
    int Master() const { return i_master; }
    const std::vector<Player>& Players() const { return l_players; }  // by number
    const Player* PlayerOf(const std::string& user) const;
    const Player* PlayerOf(int number) const;

    // All others are told.
    int Add(const std::string& user, Client& client);
    void Remove(int number);
    void SetMaster(int number);

    // What somebody who enters is told.
    Json Describe(int player) const;

    // False when there is no place for it.
    bool Set(int by, const std::string& key, const Json& value);
    Json Property(const std::string& key) const;  // null when absent
    bool WasHere(const std::string& user) const { return l_users.contains(user); }
    // Who sits there, as "player_entries" says; nobody: empty.
    const std::string& UserOf(int seat) const;

    // To one player, or (0) to all others. The first two bytes of the frame become the sender's number.
    void PassOn(int sender, int target, std::string_view frame);
    void Tell(const Json& told, int except = 0) const;

private:
    void ReadSeats(const Json& value);
    void MakeWay(size_t bytes);

    const double d_made;
    std::vector<Player> l_players;
    int i_lastNumber = 0, i_master = 0;
    std::map<std::string, Json> d_properties;
    size_t i_bytes = 0;  // of all keys and values
    std::set<std::string> l_users;
    std::map<int, std::string> d_seats;
};
