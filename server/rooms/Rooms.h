#pragma once

#include "server/Secret.h"
#include "server/rooms/Room.h"
#include "server/rooms/RoomList.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

class Loop;

// All rooms of this server. Also finds rooms on other servers.
class Rooms {
public:
    Rooms(Loop& loop, Database& database, std::string address, bool isAlone);
    void Start();  // call it when the database has its tables

    std::function<void()> a_privateRoomOpened;

    // Exactly one of room, address and error is set.
    struct Found {
        std::shared_ptr<Room> m_room;
        std::string s_address, s_name;  // on another server; without a name, that server has to be asked
        std::string s_error;            // "taken", "none", "busy"
    };
    Task<Found> Create(std::string version, std::string name, bool isVisible, std::string about);
    Task<Found> Find(std::string version, std::string name);
    // Opens a new one if there is none for this user.
    Task<Found> FindOpen(std::string version, std::string user, std::string networkPrefix);

    int Enter(Room& room, const std::string& user, Room::Client& client);  // the player's number; 0: the room is full
    void Leave(Room& room, int player) { Remove(room, player, false); }
    void RemoveLost(Room& room, int player) { Remove(room, player, true); }  // the connection has failed
    void Kick(Room& room, int player, const char* why);
    void Update(const Room& room) { m_list.Update(room); }
    void RemoveEmpty(const Room& room);  // unless it waits for its players

    Task<Secret> GetSecret();
    RoomList& List() { return m_list; }
    Loop& GetLoop() { return m_loop; }

    std::vector<const Room*> PrivateRooms() const;
    int Count() const { return static_cast<int>(d_rooms.size()); }
    int CountPlayers() const;
    bool HasMatches() const;
    bool TakesNewPlayers() const { return !Elsewhere(); }
    // This server will end. From now on, new rooms open on the other servers of the database, and players move there
    // unless their match is running. Without other servers, everything goes on.
    void Close();
    // All players move to the next server: to others of the database, or to the one that will soon answer at the same
    // address. Rooms whose match has begun are continued there; those who wait for a match open theirs again.
    Task<> HandOver() { return HandOver(true); }

private:
    using Key = std::pair<std::string, std::string>;  // version, name

    std::shared_ptr<Room> Add(std::shared_ptr<Room> room);
    Found Open(const std::string& version);
    std::optional<Found> Elsewhere() const;
    Task<> HandOver(bool withMatches);
    std::shared_ptr<Room> Continue(const std::string& version, const RoomList::RoomInfo& room);
    void Remove(Room& room, int player, bool isAway);
    void Remove(const Room& room);
    void RemoveIdleMasters();
    void WatchForSilence();
    void RemoveAbandoned();

    Loop& m_loop;
    Database& m_database;
    RoomList m_list;
    Secret m_secret;
    std::map<Key, std::shared_ptr<Room>> d_rooms;
    bool b_isClosed = false, b_isHandingOver = false;
    double d_silenceCheckedAt = 0;
};
