#pragma once

#include "game/rules/MatchPlayers.h"
#include "server/Connection.h"
#include "server/RateLimiter.h"
#include "server/rooms/Match.h"

#include <nlohmann/json.hpp>

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// A group of players who receive each other's events and share properties. Exists in the memory of one server until the
// last player leaves. Rights.h decides who may send what.
//
// Players are away while they can't be reached but haven't left: their connection is silent or lost, and they will
// probably be back.
class Room {
public:
    using Json = nlohmann::json;
    static constexpr size_t MAX_PLAYERS = 4;
    static constexpr size_t EVENT_HEADER_SIZE = 4;  // bytes: target (2), code, kind
    static constexpr const char* SEATS_KEY = "player_entries";
    static constexpr const char* JUDGED = "+";  // at the end of the version of games that the referee can follow

    // The connection of a player.
    class Client {
    public:
        virtual ~Client() = default;
        virtual void Send(const Connection::Bytes& frame, bool isBinary) = 0;
        virtual void OnRemoved(const char* why) = 0;     // the room has already removed this player
        virtual void Report(std::string_view what) = 0;  // logs it with the player's address
        virtual double HeardAt() const = 0;              // the time of its last sign of life
        virtual void Disconnect() = 0;                   // closes the connection
        // Counts an empty room that waits for its players in the limits of this client's network.
        virtual bool AllowWaiting() = 0;
        virtual std::string NetworkPrefix() const = 0;  // Network::PrefixOf its address
    };

    struct Player {
        int i_number = 0;  // never reused
        std::string s_user;
        Client* m_client = nullptr;
        std::optional<double> d_masterSince = {};  // when they became master for the first time
    };

    Room(std::string version, std::string name, bool isVisible, std::string about);
    // Continues a room of another server. state: what that server's Save returned, `seconds` ago.
    Room(std::string version, std::string name, const Json& state, double seconds);

    const std::string s_version, s_name, s_description;
    const bool b_isVisible;

    double Time() const;  // seconds since it was made, plus 1
    bool IsOpen() const;  // accepts random players
    // A closed room only accepts players who return after losing their connection. It stays closed after the start of a
    // match, whatever its master sets.
    bool Accepts(const std::string& user, bool returns) const;
    // Everybody who enters and leaves before the match makes work for its master, and delays a public match. So a
    // network from which many have just left this room has to wait for some seconds; if all seats of a public room are
    // taken, already after the first.
    bool HasLeftTooOften(const std::string& networkPrefix) const;
    bool HasStarted() const;                              // everybody here has received the start of the match
    bool HasBegun() const { return m_match.HasBegun(); }  // somebody has
    bool IsPlaying(int player) const;                     // has received it
    bool HasMatch() const { return m_match.IsActive(); }
    void Ban(const std::string& user) { l_barred.insert(user); }  // no longer accepts them as a random player
    bool IsBanned(const std::string& user) const { return l_barred.contains(user); }
    bool IsFull() const { return l_players.size() >= MAX_PLAYERS; }
    int Master() const { return i_masterNumber; }
    double MasterSince() const;
    const std::vector<Player>& Players() const { return l_players; }  // sorted by number
    const Player* PlayerOf(const std::string& user) const;
    const Player* PlayerOf(int number) const;

    // Notifies all other players.
    int Add(const std::string& user, Client& client);
    void Remove(int number, bool isAway);
    void SetAway(int number, bool isAway);
    void SetMaster(int number);

    bool IsAway(const std::string& user) const { return l_away.contains(user); }
    bool IsAwaited() const;  // whether players of its match are away, so that the room is kept for them
    double EmptySince() const { return d_emptySince; }

    // The room's description for a new player.
    Json Describe(int player) const;
    // Everything that the next server needs to continue the room when its players return.
    Json Save() const;

    // A property. Clients write texts: each is read once, and the others receive what the server has understood.
    using Value = std::variant<bool, std::string, MatchPlayers::Seats, PlayerState>;
    static std::optional<Value> Read(const std::string& key, const Json& told);  // nothing if games would ignore it
    bool Set(int by, const std::string& key, Value value);  // returns false when the properties would be too large
    Json Property(const std::string& key) const;            // as clients receive it; null when absent
    template <class T>
    const T* Find(const std::string& key) const {
        const auto found = d_properties.find(key);
        return found == d_properties.end() ? nullptr : std::get_if<T>(&found->second);
    }
    bool WasHere(const std::string& user) const { return l_users.contains(user); }
    const MatchPlayers::Seats& Seats() const;
    int SeatOf(const std::string& user) const;  // 0: none

    // Passes on an event to one player, or to all others if the target is 0, unless the match rules it out. The first
    // two bytes of the frame are replaced by the sender's number.
    Referee::Verdict Receive(int sender, int target, std::string_view frame);
    // Tells the match to players who have returned, unless the master still has so many seconds to hand over their
    // boards. They give up after five.
    void TellReturned(double patience = 2);
    // Plays what players leave out, although the rules demand it. Call it every second.
    void LandOverdue();
    void Broadcast(const Json& told, int except = 0) const;

private:
    void CountDeparture(const std::string& networkPrefix);
    void MakeMaster(int number);
    PlayerState Complete(const PlayerState& record) const;
    void TellProperty(const std::string& key, int by = 0) const;
    void EvictProperties(size_t bytes, const std::string& written);
    NetMessage_SRV_REJOIN ReadMatch(const Json& state) const;
    double PlayBegins(float start) const;
    void Begin(float time);
    void PassOn(int sender, int target, std::string_view frame);
    void Send(int player, int sender, NetMessageType type, std::string_view record) const;
    void TellMatch(const Player& player);

    double d_createdAt;
    std::vector<Player> l_players;
    int i_lastPlayerNumber = 0, i_masterNumber = 0;
    std::map<std::string, Value> d_properties;  // as written
    size_t i_propertyBytes = 0;                 // of all keys and values
    std::set<std::string> l_users, l_barred, l_away;
    double d_emptySince;
    std::map<std::string, RateLimiter::Count> d_departures;  // before the match, by network
    Match m_match;
};
