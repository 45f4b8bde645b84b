#pragma once

#include "engine/net/Purpose.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// A property of a room: empty, a boolean, a number or text.
using RoomValue = std::variant<std::monostate, bool, double, std::string>;
using RoomProperties = std::map<std::string, RoomValue>;

struct RoomPlayer {
    int i_playerNumber = 0;  // unique within a room, never reused
    std::string s_user;      // the same if the player returns

    bool operator==(const RoomPlayer&) const = default;
};

struct RoomInfo {
    std::string s_name, s_description;
    int i_players = 0;
};

// A client for the room server; independent of the game played there. The connection has its own thread. Callbacks run
// on the main thread, once per frame, never within the call that caused them.
//
// Guarantees: after `a_joined` all properties arrive together, then events. A property set here changes immediately,
// for others when the server sends it; concurrent writes end with the same value for everyone. Leaving calls `a_left`,
// then `a_ready`. When a player leaves, the new master is known before anyone is notified. If the server ends, players
// leave, too: `a_ready` is called once the next server answers.
//
// A player's own server may find the room on the server of another player. This client then visits that one until it
// leaves the room.
class RoomClient {
public:
    // Finds the server. The callback runs in a later frame, with an empty result if there is no server.
    using Find = std::function<void(std::function<void(std::string address)>)>;

    // Refused: there is no such room, or it doesn't accept this player. Unavailable: a later attempt may succeed.
    enum class Failure { Refused, Unavailable, Lost };
    struct Listeners {
        std::function<void()> a_ready;  // connected and not in a room: a room can be requested
        // Whether requested or not. Exception: if the connection is lost while a join is pending, only the join fails.
        std::function<void()> a_disconnected;
        std::function<void()> a_joined;
        std::function<void(Failure, const std::string& reason)> a_createFailed, a_joinFailed, a_randomJoinFailed;
        std::function<void()> a_left;
        std::function<void()> a_masterChanged;
        std::function<void(const RoomPlayer&)> a_playerEntered, a_playerLeft;
        std::function<void(const RoomProperties& changed)> a_propertiesChanged;
        std::function<void(uint8_t code, uint8_t kind, std::string_view payload, int sender)> a_event;
    };

    explicit RoomClient(Listeners listeners);
    ~RoomClient();  // without any further callbacks
    RoomClient(const RoomClient&) = delete;
    RoomClient& operator=(const RoomClient&) = delete;

    // Connects to "wss://HOST/rooms", or "ws://" on this machine and the local network. Only clients of the same
    // version meet. The server may be older than the client: then both use the older protocol. Disconnects when the
    // purpose is no longer allowed. If already ready, calls `a_ready` in the next frame, unless a room has been
    // requested by then.
    void Connect(const Purpose& purpose, std::string version, Find find);
    // Sends pending messages first, for at most 1 s. For the others in the room, this player is away: call Leave before
    // if they won't be back.
    void Disconnect();
    bool IsConnected() const { return m_state != State::Offline; }  // also while connecting or disconnecting
    bool IsDisconnecting() const { return m_state == State::Disconnecting; }
    bool IsReady() const { return m_state == State::Ready; }
    // The server has ended, and the next one, which is being looked for, continues the room: Return leads there.
    bool IsRoomContinued() const { return m_following == Following::Continued; }
    const char* StateName() const;

    // One request at a time, and only when ready; otherwise it fails in the next frame.
    void Create(const std::string& name, bool isVisible, const std::string& about = {});  // an empty name picks one
    void Join(const std::string& name);    // fails if the room's property "Open" is false
    void Return(const std::string& name);  // to a room that this player was in, open or not
    void JoinRandom();                     // a room whose property "Open" is true
    void Leave();                          // also cancels a pending join, without its callbacks

    // Empty without a connection.
    void List(const std::string& about, std::function<void(std::vector<RoomInfo>)> done);
    void Count(std::function<void(int rooms, int players)> done);

    // Sends to one player or to all others. Returns false outside a room.
    bool Send(uint8_t code, uint8_t kind, std::string_view payload, int player = 0);
    // Returns false outside a room and for empty values, because only the server can delete properties.
    bool Set(const std::string& key, RoomValue value);
    void MakeMaster(int player);
    void Kick(int player);

    bool IsInRoom() const { return m_state == State::Joined; }
    bool IsMaster() const { return i_playerNumber != 0 && i_playerNumber == i_masterNumber; }
    const std::string& RoomName() const { return s_room; }
    int PlayerNumber() const { return i_playerNumber; }
    int Master() const { return i_masterNumber; }
    // Whether the server follows the match of this room, and tells it to players who return.
    bool HasReferee() const { return b_hasReferee; }
    const std::string& UserID() const;
    const std::vector<RoomPlayer>& Players() const { return l_players; }  // sorted by number
    const RoomPlayer* PlayerOf(int number) const;
    // Whether that user can't be reached but hasn't left the room: their connection is silent or lost, and they will
    // probably be back.
    bool IsOutOfReach(const std::string& user) const { return l_unreachableUsers.contains(user); }
    bool IsServerSilent() const;  // the server hasn't been heard for two seconds, so nobody can be reached
    const RoomProperties& Properties() const { return d_properties; }
    // Seconds since the room was created, plus 1. The same for all players and never decreasing. Continues after
    // leaving; 0 before the first room.
    double Clock() const;

    // How long the connection stays open while the game is paused.
    void SetPaused(bool paused, double secondsToLive);

    // Called in each frame. While the game is minimised, only clients that wait for others need it.
    static void RunCallbacks();

private:
    enum class State { Offline, Connecting, Ready, Joining, Joined, Leaving, Disconnecting };
    // After the server has ended: Continued if the next one keeps the room. Otherwise, its players open it again there,
    // the master first.
    enum class Following { No, AsMaster, AsGuest, Continued };
    struct Impl;

    State m_state = State::Offline;
    Following m_following = Following::No;
    std::string s_room;
    // The room in which this client waited for a match when the server was replaced, until it enters another. The first
    // player who joins it opens it again.
    std::string s_replacedRoom;
    int i_playerNumber = 0, i_masterNumber = 0;
    bool b_hasReferee = false;
    std::vector<RoomPlayer> l_players;
    std::set<std::string> l_unreachableUsers;  // kept after leaving
    RoomProperties d_properties;
    std::unique_ptr<Impl> m_impl;
};
