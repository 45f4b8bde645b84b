#pragma once

#include "server/Database.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

class Loop;
class Room;
namespace soci {
class session;
}

// The table of all rooms on all servers of a database, which ensures that room names are unique. Each server increments
// a counter every 5 s; after 15 s without a change its rooms are removed. Servers only observe whether the others'
// counters change, so their clocks may differ.
class RoomList {
public:
    // address: URL for clients; alone: no other server uses the database.
    RoomList(Loop& loop, Database& database, std::string address, bool isAlone);

    static std::vector<std::string> CreateStatements();

    struct RoomInfo {
        std::string s_name, s_address, s_description;
        int i_players = 0;
        bool b_isHere = false;
        std::string s_state = {};  // another server has handed it over to this one, so many seconds ago
        double d_stateAgeSeconds = 0;
    };
    struct HandedOver {
        std::string s_version, s_name, s_state;  // without a state, its players open it again
    };
    struct Counts {
        int i_rooms = 0, i_players = 0;
    };

    // All throw Database::Unavailable. Add returns false if the name is taken.
    Task<bool> Add(std::string version, std::string name, bool isVisible, std::string about);
    Task<std::optional<RoomInfo>> Find(std::string version, std::string name);
    Task<std::vector<RoomInfo>> FindOpen(std::string version);  // without a description; the fullest first
    Task<std::vector<RoomInfo>> List(std::string version, std::string about);
    Task<Counts> Count();

    // Removes rooms from the list. The first server that looks for one with a state, within five minutes, gets it.
    Task<> HandOver(const std::vector<HandedOver>& rooms);

    // From now on, other servers send no new players here.
    void Close();
    // A server that accepts new rooms; empty if there is no other.
    std::string OtherServer() const;

    // These return immediately. Changes are kept while the database is unavailable. Change adds rooms with a unique
    // name.
    void Update(const Room& room);
    void Remove(const std::string& version, const std::string& name);

    // Registers this server. `rooms` is called to get its current rooms whenever they have to be written to the table
    // again.
    void Start(std::function<std::vector<const Room*>()> rooms);
    Task<> Leave();  // removes this server and its rooms

private:
    struct Row {
        std::string s_version, s_name, s_description;
        int i_isVisible = 0, i_isOpen = 0, i_players = 0;
        explicit Row(const Room& room);
    };
    struct Seen {
        long long i_heartbeat = 0;
        std::string s_address;
        double d_lastChange = 0;
        bool IsAccepting() const;
    };

    // Key: version and name; nullopt: the room was removed.
    using Changes = std::map<std::pair<std::string, std::string>, std::optional<Row>>;

    std::optional<RoomInfo> TakeOver(soci::session& sql, const std::string& version, const std::string& name) const;
    Task<> Write();
    Task<> Heartbeat();
    Task<> Resync();
    Task<> CheckServers();

    Loop& m_loop;
    Database& m_database;
    const std::string s_id, s_address;
    bool b_isAlone;
    std::function<std::vector<const Room*>()> a_rooms;
    std::map<std::string, Seen> d_servers;
    Changes d_changes;  // not yet written
    int i_pendingWrites = 0;
    long long i_heartbeat = 0;  // negative after Close
    int i_seconds = 0;
    bool b_isTableCurrent = false;  // the table matches the rooms of this server
    bool b_isBusy = false;
};
