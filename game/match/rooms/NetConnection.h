#pragma once

#include "engine/base/Event.h"
#include "engine/net/RoomClient.h"
#include "engine/scene/Component.h"
#include "game/match/rooms/IMatchRoom.h"

#include <functional>
#include <string>
#include <vector>

// The game's only way into a room: finds one, hosts or joins one by a code of five digits, sends events and writes
// properties. It finds the server by itself, and starts one where there is none. Everything is told on the main
// thread, in a later frame than the call.
//
// Each operation keeps what shall happen next in the slots below; a later one of the same kind takes its place, and
// then the earlier one's callback never comes.
class NetConnection : public Component, public IMatchRoom {
public:
    using Done = std::function<void(bool)>;
    using Call = std::function<void()>;
    using Failed = std::function<void(const std::string& reason)>;

    static inline Ref<NetConnection> Instance;
    static inline std::string s_cachedRoomID;     // the room joined last; stays after leaving it
    static inline float f_backgroundTimeout = 0;  // seconds that the connection outlives a pause of the game

    static inline Event<int, std::string> OnHeard{"NetConnection.OnHeard"};  // texts that others sent, by their code

    // The room's clock: seconds, the same for all players; goes on after a disconnect, 0 before the first room.
    static double ServerTime();

    // --- Who wants to hear of the room
    std::function<void(uint8_t code, const MatchPayload&, int sender)> OnMessage;  // the sender's number
    Call OnDisconnectedWhilePlaying;                                               // lost, not left
    std::function<void(const RoomPlayer&)> OnClientConnected, OnClientDisconnected;
    std::function<void(const RoomProperties& changed)> OnGamePropertyChanged;  // the own ones too
    std::function<void(const RoomPlayer&)> OnPlayerActivityChanged;            // nobody is ever inactive
    Call OnLeaveRoom;
    std::function<void(const std::string&)> _a_log;  // else the log for developers

    // --- What the operation under way goes on with
    Failed _a_createFailed, _a_joinFailed, _a_randomJoinFailed;
    Call _a_disconnected, _a_joined;
    Call _a_connected;  // the next time that a room can be asked for; emptied before it runs

    // --- Connection
    void ConnectToMaster(Done done);
    void ReconnectToMaster(Done done);
    void Disconnect(Call done);  // at once when there is none
    void EmulateLostConnection();
    void Pause(Call disconnected);                               // another player becomes host
    bool IsConnected() const { return m_client.IsConnected(); }  // or about to
    bool IsReady() const { return m_client.IsReady(); }
    const char* StateName() const { return m_client.StateName(); }

    // --- Rooms
    void FindPublicAndJoin(Done done);  // hosts one when there is none
    void HostPublicAndJoin(Done done);
    void HostPrivate(std::function<void(bool, const std::string& code)> done);
    void JoinPrivate(const std::string& code, Done done, Call notFound = {});
    void Rejoin(const std::string& room, Done done);
    void Rejoin(const std::string& room, Call success, Call noConnection, Call roomNotFound);
    void Reconnect(Done done);
    void Leave();
    void DisconnectClient(const RoomPlayer& player);  // out of the room; the host may
    void CountRooms(std::function<void(int rooms, int players)> done) { m_client.Count(std::move(done)); }

    // --- Players
    bool b_isHost() const { return m_client.IsMaster(); }
    bool b_joinedRoom() const { return m_client.IsInRoom(); }
    int i_IDof(const std::string& userID) const;  // the place by number, from 1; 1 for who isn't there
    int i_selfID() const { return i_IDof(s_selfUserID()); }
    const std::string& s_selfUserID() const { return m_client.UserID(); }
    int i_selfNumber() const { return m_client.Number(); }  // in the room
    int i_hostNumber() const { return m_client.Master(); }
    const std::vector<RoomPlayer>& Players() const { return _players_sorted; }
    const RoomPlayer* PlayerOf(const std::string& userID) const;  // none when it isn't in the room
    void RefreshPlayers();

    // --- Events: to all others, or to one player alone
    void Send(uint8_t code, const MatchPayload& payload, const Done& done);
    void Send(const std::string& text, const Done& done) { Send(0, {0, text}, done); }
    void SendTo(uint8_t code, const MatchPayload& payload, const RoomPlayer& player, const Done& done);
    void SendTo(const std::string& text, const RoomPlayer& player, const Done& done) {
        SendTo(0, {0, text}, player, done);
    }

    // --- Properties, the same for all in the room
    void SetOpen(bool _b);  // whether a public room takes players at random
    bool IsOpen() const;
    void SetProperty(const std::string& key, const std::string& value);
    void SetProperty(const std::string& key, double value);
    std::string GetProperty(const std::string& key, const std::string& byDefault) const;
    double GetProperty(const std::string& key, double byDefault) const;
    const RoomProperties& Properties() const { return m_client.Properties(); }
    bool HasProperty(const std::string& key) const;

    void Init(std::function<void(uint8_t, const MatchPayload&, int)> message,
              std::function<void(const RoomPlayer&)> connect, std::function<void(const RoomPlayer&)> disconnect,
              std::function<void(const RoomPlayer&)> activity, Call lostConnection,
              std::function<void(const RoomProperties&)> propertiesChanged, Call leftRoom);

    // --- IMatchRoom
    bool Send(uint8_t code, const MatchPayload& payload) override;
    bool SendTo(const std::string& uID, uint8_t code, const MatchPayload& payload) override;
    double Clock() const override { return m_client.Clock(); }
    bool IsHost() const override { return b_isHost(); }
    std::string HostID() const override;

    NetConnection();
    void OnCreate() override;
    void OnPause(bool paused) override;

private:
    using FailedSlot = Failed NetConnection::*;

    void Log(const std::string& text) const;
    bool IsLogged() const;
    // Runs `again` once connected, `failed` when that can't be; false: ready already.
    bool ConnectFirst(Call again, Call failed);
    // What each join does in the end: its slots are emptied, then one of these runs. Without `lose`, `fail` does.
    void Expect(FailedSlot failure, Call success, Call fail, Call lose = {});
    void Fail(FailedSlot slot, RoomClient::Failure failure, const std::string& reason);
    const RoomValue* Property(const std::string& key) const;

    bool b_wasLost = false;  // why the last join failed
    RoomClient m_client;
    std::vector<RoomPlayer> _players_sorted;
};
