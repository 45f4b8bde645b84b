#pragma once

#include "engine/base/Event.h"
#include "engine/net/RoomClient.h"
#include "engine/scene/Component.h"
#include "game/match/rooms/IMatchRoom.h"

#include <functional>
#include <string>
#include <vector>

// The game's connection to rooms: finds a room, creates or joins one by a five-digit code, sends events and sets
// properties. Finds the server by itself and starts a local one if there is none. Callbacks run on the main thread, in
// a later frame than the call.
//
// Each operation stores its callbacks in the members below. A later operation of the same type replaces them; the
// callbacks of the earlier one are then never called.
class NetConnection : public Component, public IMatchRoom {
public:
    using Done = std::function<void(bool)>;
    using Call = std::function<void()>;
    using Failed = std::function<void(const std::string& reason)>;

    static inline Ref<NetConnection> Instance;
    static inline std::string s_cachedRoomID;     // the last room; kept after leaving it
    static inline float f_backgroundTimeout = 0;  // seconds that the connection stays open while the game is paused

    static inline Event<int, std::string> OnHeard{"NetConnection.OnHeard"};  // text messages of other players, by code

    // The room's clock in seconds, the same for all players. Continues after a disconnect; 0 before the first room.
    static double ServerTime();

    // --- Callbacks for events of the room
    std::function<void(uint8_t code, const MatchPayload&, int sender)> OnMessage;  // the sender is given by number
    Call OnDisconnectedWhilePlaying;  // connection lost, not closed by the player
    std::function<void(const RoomPlayer&)> OnClientConnected, OnClientDisconnected;
    std::function<void(const RoomProperties& changed)> OnGamePropertyChanged;  // includes changes by this client
    std::function<void(const RoomPlayer&)> OnPlayerActivityChanged;  // never called: players are either present or gone
    Call OnLeaveRoom;
    std::function<void(const std::string&)> _a_log;  // default: the debug log

    // --- Callbacks of the current operation
    Failed _a_createFailed, _a_joinFailed, _a_randomJoinFailed;
    Call _a_disconnected, _a_joined;
    Call _a_connected;  // called once when a room can be requested

    // --- Connection
    void ConnectToMaster(Done done);
    void ReconnectToMaster(Done done);
    // Calls back immediately if there is no connection. Without Leave, the player is away for the others and can
    // return.
    void Disconnect(Call done);
    void EmulateLostConnection();
    void Pause(Call disconnected);  // another player becomes the host
    // After a pause has begun: the connection stays open, and events of the room are still reported.
    void StayWhilePaused();
    bool IsConnected() const { return m_client.IsConnected(); }  // also while connecting
    bool IsReady() const { return m_client.IsReady(); }
    // On the next server, which is being looked for.
    bool IsRoomContinued() const { return m_client.IsRoomContinued(); }
    const char* StateName() const { return m_client.StateName(); }

    // --- Rooms
    void FindPublicAndJoin(Done done);  // creates a room if there is none
    void HostPublicAndJoin(Done done);
    // Without a code, picks one. A room with this code that still exists is entered.
    void HostPrivate(std::function<void(bool, const std::string& code)> done, const std::string& code = {});
    void JoinPrivate(const std::string& code, Done done, Call notFound = {});
    void Rejoin(const std::string& room, Done done);
    void Rejoin(const std::string& room, Call success, Call noConnection, Call roomNotFound);
    void Reconnect(Done done);
    void Leave();
    void DisconnectClient(const RoomPlayer& player);  // removes a player from the room; only for the host
    void CountRooms(std::function<void(int rooms, int players)> done) { m_client.Count(std::move(done)); }

    // --- Players
    bool b_isHost() const { return m_client.IsMaster(); }
    bool HasReferee() const { return m_client.HasReferee(); }
    bool b_joinedRoom() const { return m_client.IsInRoom(); }
    // Position in the order of numbers, starting at 1; 1 for unknown players.
    int i_IDof(const std::string& userID) const;
    int i_selfID() const { return i_IDof(s_selfUserID()); }
    const std::string& s_selfUserID() const { return m_client.UserID(); }
    int i_selfNumber() const { return m_client.PlayerNumber(); }  // number within the room
    int i_hostNumber() const { return m_client.Master(); }
    const std::vector<RoomPlayer>& Players() const { return _players_sorted; }
    const RoomPlayer* PlayerOf(const std::string& userID) const;  // null if not in the room
    void RefreshPlayers();

    // --- Events, to all other players or to one
    void Send(uint8_t code, const MatchPayload& payload, const Done& done);
    void Send(const std::string& text, const Done& done) { Send(0, {0, text}, done); }
    void SendTo(uint8_t code, const MatchPayload& payload, const RoomPlayer& player, const Done& done);
    void SendTo(const std::string& text, const RoomPlayer& player, const Done& done) {
        SendTo(0, {0, text}, player, done);
    }

    // --- Properties, shared by all players in the room
    void SetOpen(bool _b);  // whether a public room accepts random players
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
    const std::string& HostID() const override;
    bool IsOutOfReach(const std::string& uID) const override {
        return uID == s_selfUserID() ? m_client.IsServerSilent() : m_client.IsOutOfReach(uID);
    }

    NetConnection();
    void OnCreate() override;
    void OnPause(bool paused) override;

private:
    using FailedSlot = Failed NetConnection::*;

    void Log(const std::string& text) const;
    bool IsLogging() const;
    // Runs `again` once connected, or `failed`. Returns false if already connected.
    bool ConnectFirst(Call again, Call failed);
    // The end of each join: clears its callbacks, then calls one of them. `fail` replaces a missing `lose`.
    void SetJoinCallbacks(FailedSlot failure, Call success, Call fail, Call lose = {});
    void Fail(FailedSlot slot, RoomClient::Failure failure, const std::string& reason);
    const RoomValue* Property(const std::string& key) const;

    bool b_wasJoinRefused = false;  // the last join failed, and trying again wouldn't help
    RoomClient m_client;
    std::vector<RoomPlayer> _players_sorted;
};
