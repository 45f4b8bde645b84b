#pragma once

#include "engine/net/Errand.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// A room's property: none, a truth value, a number or a text.
using RoomValue = std::variant<std::monostate, bool, double, std::string>;
using RoomProperties = std::map<std::string, RoomValue>;

struct RoomPlayer {
    int i_number = 0;    // never given twice in a room
    std::string s_user;  // the same for as long as the client runs

    bool operator==(const RoomPlayer&) const = default;
};

struct RoomListed {
    std::string s_name, s_about;
    int i_players = 0;
};

// Speaks to a server of rooms; knows nothing of what is played there. The connection has a thread of its own;
// everything is told on the main thread, in the frame's step "answers from outside", and never within the call that
// caused it.
//
// What holds: after `a_joined` come all properties at once, then events. An own property is there at once, for others
// when the server says so; two that write one key at the same time end with the same value. Leaving tells `a_left`,
// then `a_ready`. Who is master is settled before anybody hears of the one who left.
class RoomClient {
public:
    // Finds the server: calls back in a later frame, with nothing when there is none.
    using Find = std::function<void(std::function<void(std::string address)>)>;

    enum class Failure { Refused, Lost };
    struct Listeners {
        std::function<void()> a_ready;         // connected and in no room: one may be asked for
        std::function<void()> a_disconnected;  // asked for or not
        std::function<void()> a_joined;
        std::function<void(Failure, const std::string&reason)> a_createFailed, a_joinFailed, a_randomFailed;
        std::function<void()> a_left;
        std::function<void()> a_masterChanged;
        std::function<void(const RoomPlayer&)> a_playerEntered, a_playerLeft;
        std::function<void(const RoomProperties& changed)> a_propertiesChanged;
        std::function<void(uint8_t code, uint8_t kind, std::string_view payload, int sender)> a_event;
    };

    explicit RoomClient(Listeners listeners);
    ~RoomClient();  // says nothing more
    RoomClient(const RoomClient&) = delete;
    RoomClient& operator=(const RoomClient&) = delete;

    // "wss://HOST/rooms", or "ws://" to this machine and near ones. Clients of one version meet. It lasts for as long
    // as its errand may go.
    void Connect(const Errand& errand, std::string version, Find find);
    // What waits to be sent goes first, for 1 s at most.
    void Disconnect();
    bool IsConnected() const { return m_state != State::Offline; }  // or on the way, or on the way out
    bool IsDisconnecting() const { return m_state == State::Disconnecting; }
    bool IsReady() const { return m_state == State::Ready; }
    const char* StateName() const;

    // One at a time, and only when ready; otherwise they fail in the next frame.
    void Create(const std::string& name, bool isVisible, const std::string& about = {});  // no name: any
    void Join(const std::string& name);
    void JoinRandom();  // one whose property "Open" is true
    void Leave();       // nothing outside a room

    // None without a connection.
    void List(const std::string& about, std::function<void(std::vector<RoomListed>)> done);
    void Count(std::function<void(int rooms, int players)> done);

    // False outside a room. To one player, or to all others.
    bool Send(uint8_t code, uint8_t kind, std::string_view payload, int player = 0);
    bool Set(const std::string& key, RoomValue value);
    void MakeMaster(int player);
    void Kick(int player);

    bool IsInRoom() const { return m_state == State::Joined; }
    bool IsMaster() const { return i_number != 0 && i_number == i_master; }
    const std::string& RoomName() const { return s_room; }
    int Number() const { return i_number; }
    int Master() const { return i_master; }
    const std::string& UserID() const { return s_user; }
    const std::vector<RoomPlayer>& Players() const { return l_players; }  // by number
    const RoomPlayer* PlayerOf(int number) const;
    const RoomProperties& Properties() const { return d_properties; }
    // Seconds since the room was made, plus 1: the same for all in it, and never backwards. Goes on after the room is
    // left; 0 before the first one.
    double Clock() const;

    // While no frames run the connection lives on for that long, then closes.
    void SetPaused(bool paused, double secondsToLive);

    // Called by the frame alone.
    static void TakeAnswers();

private:
    enum class State { Offline, Connecting, Ready, Joining, Joined, Leaving, Disconnecting };
    struct Inside;

    State m_state = State::Offline;
    std::string s_room, s_user;
    int i_number = 0, i_master = 0;
    std::vector<RoomPlayer> l_players;
    RoomProperties d_properties;
    std::unique_ptr<Inside> m_inside;
};
