#include "game/match/rooms/NetConnection.h"

#include "engine/base/Callbacks.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/Frame.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/rooms/MatchLog.h"
#include "game/model/services/GameServer.h"
#include "game/model/services/Purposes.h"
#include "game/model/shell/PlatformSettings.h"

#include <algorithm>

REGISTER_COMPONENT(NetConnection);

namespace {

constexpr const char* OPEN_KEY = "Open";
constexpr int CODE_COUNT = 100000;  // number of possible codes of private rooms

std::string Describe(const RoomValue& value) {
    if (const bool* flag = std::get_if<bool>(&value)) return *flag ? "True" : "False";
    if (const double* number = std::get_if<double>(&value)) return fmt::format("{}", *number);
    const std::string* text = std::get_if<std::string>(&value);
    return text ? *text : "";
}

template <class... Args>
void Notify(const std::function<void(Args...)>& listener, const std::type_identity_t<Args>&... args) {
    if (!listener) return;
    const std::function<void(Args...)> kept = listener;  // a copy, because the listener may be replaced during the call
    kept(args...);
}

}  // namespace

NetConnection::NetConnection()
    : m_client({
          .a_ready =
              [this] {
                  Log("OnConnectedToMaster");
                  ClearAndCall(_a_connected);
              },
          .a_disconnected =
              [this] {
                  Log("OnDisconnected");
                  ClearAndCall(_a_disconnected);
              },
          .a_joined =
              [this] {
                  Log("OnJoinedRoom: " + m_client.RoomName());
                  RefreshPlayers();
                  ClearAndCall(_a_joined);
              },
          .a_createFailed = [this](auto failure,
                                   const auto& reason) { Fail(&NetConnection::_a_createFailed, failure, reason); },
          .a_joinFailed = [this](auto failure,
                                 const auto& reason) { Fail(&NetConnection::_a_joinFailed, failure, reason); },
          .a_randomJoinFailed =
              [this](auto failure, const auto& reason) { Fail(&NetConnection::_a_randomJoinFailed, failure, reason); },
          .a_left =
              [this] {
                  Log("OnLeftRoom");
                  Notify(OnLeaveRoom);
              },
          .a_masterChanged =
              [this] { Log(fmt::format("OnMasterClientSwitched: {}, {}", m_client.Master(), b_isHost())); },
          .a_playerEntered =
              [this](const RoomPlayer& player) {
                  Log("OnPlayerEnteredRoom: " + player.s_user);
                  RefreshPlayers();
                  Notify(OnClientConnected, player);
              },
          .a_playerLeft =
              [this](const RoomPlayer& player) {
                  Log("OnPlayerLeftRoom: " + player.s_user);
                  RefreshPlayers();
                  Notify(OnClientDisconnected, player);
              },
          .a_propertiesChanged =
              [this](const RoomProperties& changed) {
                  if (IsLogging()) {
                      std::string text = "OnRoomPropertiesUpdate:";
                      for (const auto& [key, value] : changed) text += fmt::format(" {}={}", key, Describe(value));
                      Log(text);
                  }
                  Notify(OnGamePropertyChanged, changed);
              },
          .a_event =
              [this](uint8_t code, uint8_t kind, std::string_view bytes, int sender) {
                  const MatchPayload payload{kind, std::string(bytes)};
                  if (IsLogging()) {
                      const std::string shown = kind == 0 ? payload.s_bytes : fmt::format("type {}", kind);
                      Log(fmt::format("OnEventHandler: {}, {} {}", code, shown, sender));
                  }
                  const RoomPlayer* player = m_client.PlayerOf(sender);
                  const std::string userID = player ? player->s_user : "";
                  if (kind == 0) OnHeard(code, payload.s_bytes);
                  Notify(OnMessage, code, payload, sender);
                  Notify(a_received, code, payload, userID);
              },
      }) {}

void NetConnection::OnCreate() {
    Instance = this;
    GC::GC_Multiplayer::a_lastClock = &ServerTime;
    GC::GC_Multiplayer::a_lastRoom = [] { return s_cachedRoomID; };
}

void NetConnection::OnPause(bool paused) {
    Frame::OnPausedFrame.Remove(this);
    m_client.SetPaused(paused, f_backgroundTimeout);
}

void NetConnection::StayWhilePaused() {
    m_client.SetPaused(false, 0);
    Frame::OnPausedFrame.Remove(this);
    Frame::OnPausedFrame.Add(this, [] { RoomClient::RunCallbacks(); });
}

double NetConnection::ServerTime() { return Instance ? Instance->Clock() : 0; }

bool NetConnection::IsLogging() const { return _a_log || DebugOptions::b_mpLog; }

void NetConnection::Log(const std::string& text) const {
    if (_a_log) return _a_log(text);
    MatchLog::Write("{}", text);
}

// --- Connection

void NetConnection::ConnectToMaster(Done done) {
    Log("Connect to master");
    if (m_client.IsDisconnecting()) {  // wait until the old connection has ended and its callback has run
        _a_disconnected = [this, before = std::move(_a_disconnected), done = std::move(done)] {
            if (before) before();
            ConnectToMaster(done);
        };
        return;
    }
    const auto finish = [this, done = std::move(done)](bool isConnected) {
        _a_connected = _a_disconnected = nullptr;
        if (done) done(isConnected);
    };
    _a_disconnected = [finish] { finish(false); };
    _a_connected = [finish] { finish(true); };
    m_client.Connect(Purposes::MATCHES, PlatformSettings::GetCurrentPlatformInfo()->mpVersion,
                     &GameServer::FindRoomsAddress);
}

void NetConnection::ReconnectToMaster(Done done) {
    Log("Reconnect to master");
    if (m_client.IsConnected() || m_client.UserID().empty()) return done(false);
    ConnectToMaster(std::move(done));
}

void NetConnection::Disconnect(Call done) {
    // Cancel the current operation, so that it doesn't continue with a later connection.
    _a_createFailed = _a_joinFailed = _a_randomJoinFailed = nullptr;
    _a_joined = _a_connected = nullptr;
    if (!m_client.IsConnected()) {
        Log("Already disconnected");
        if (done) done();
        return;
    }
    if (m_client.IsDisconnecting()) Log("Already disconnecting");
    _a_disconnected = std::move(done);
    m_client.Disconnect();
}

void NetConnection::EmulateLostConnection() {
    Disconnect([this] { Notify(OnDisconnectedWhilePlaying); });
}

void NetConnection::Pause(Call disconnected) {
    Log("Pause");
    const auto other = std::ranges::find_if(
        _players_sorted, [this](const RoomPlayer& player) { return player.i_playerNumber != m_client.PlayerNumber(); });
    if (b_joinedRoom() && b_isHost() && other != _players_sorted.end()) m_client.MakeMaster(other->i_playerNumber);
    _a_disconnected = std::move(disconnected);
}

bool NetConnection::ConnectFirst(Call again, Call failed) {
    if (m_client.IsReady()) return false;
    _a_createFailed = _a_joinFailed = _a_randomJoinFailed = nullptr;
    _a_joined = nullptr;
    m_client.Leave();  // a player can only be in one room
    ConnectToMaster(
        [again = std::move(again), failed = std::move(failed)](bool isConnected) { isConnected ? again() : failed(); });
    return true;
}

// --- Rooms

void NetConnection::SetJoinCallbacks(FailedSlot failure, Call success, Call fail, Call lose) {
    _a_joined = [this, failure, success = std::move(success)] {
        this->*failure = nullptr;
        s_cachedRoomID = m_client.RoomName();
        _a_disconnected = [this] { Notify(OnDisconnectedWhilePlaying); };
        success();
    };
    this->*failure = [this, fail = std::move(fail), lose = std::move(lose)](const std::string&) {
        _a_joined = nullptr;
        b_wasJoinRefused || !lose ? fail() : lose();
    };
}

void NetConnection::Fail(FailedSlot slot, RoomClient::Failure failure, const std::string& reason) {
    Log("The room can't be entered: " + reason);
    b_wasJoinRefused = failure == RoomClient::Failure::Refused;
    if (failure == RoomClient::Failure::Lost) _a_disconnected = nullptr;  // report it only once
    ClearAndCall(this->*slot, reason);
}

void NetConnection::FindPublicAndJoin(Done done) {
    if (ConnectFirst([=, this] { FindPublicAndJoin(done); }, [done] { done(false); })) return;
    SetJoinCallbacks(
        &NetConnection::_a_randomJoinFailed, [done] { done(true); }, [=, this] { HostPublicAndJoin(done); });
    m_client.JoinRandom();
}

void NetConnection::HostPublicAndJoin(Done done) {
    const auto succeed = [=, this] {
        SetOpen(true);
        done(true);
    };
    SetJoinCallbacks(&NetConnection::_a_createFailed, succeed, [done] { done(false); });
    m_client.Create("", true);
}

void NetConnection::HostPrivate(std::function<void(bool, const std::string&)> done, const std::string& code) {
    const Call fail = [done] { done(false, ""); };
    if (ConnectFirst([=, this] { HostPrivate(done, code); }, fail)) return;
    const std::string name = code.empty() ? fmt::format("{:05}", Random::Fresh().Int(0, CODE_COUNT)) : code;
    const Call enter = [=, this] { JoinPrivate(name, [=](bool isIn) { done(isIn, name); }); };
    SetJoinCallbacks(&NetConnection::_a_createFailed, [=] { done(true, name); }, code.empty() ? fail : enter, fail);
    m_client.Create(name, false);
}

void NetConnection::JoinPrivate(const std::string& code, Done done, Call notFound) {
    if (ConnectFirst([=, this] { JoinPrivate(code, done, notFound); }, [done] { done(false); })) return;
    SetJoinCallbacks(
        &NetConnection::_a_joinFailed, [done] { done(true); }, [=] { notFound ? notFound() : done(false); },
        [done] { done(false); });
    m_client.Join(code);
}

void NetConnection::Rejoin(const std::string& room, Done done) {
    const auto fail = [done] { done(false); };
    Rejoin(room, [done] { done(true); }, fail, fail);
}

void NetConnection::Rejoin(const std::string& room, Call success, Call noConnection, Call roomNotFound) {
    Log(fmt::format("Rejoin: {}", m_client.IsReady() ? "True" : "False"));
    if (ConnectFirst([=, this] { Rejoin(room, success, noConnection, roomNotFound); }, noConnection)) return;
    SetJoinCallbacks(&NetConnection::_a_joinFailed, std::move(success), std::move(roomNotFound),
                     std::move(noConnection));
    m_client.Return(room);
}

void NetConnection::Reconnect(Done done) {
    if (s_cachedRoomID.empty()) return done(false);
    Rejoin(s_cachedRoomID, std::move(done));
}

void NetConnection::Leave() {
    if (!b_joinedRoom()) return;
    _a_disconnected = nullptr;  // joining succeeded, so a later disconnect is no failure of it
    m_client.Leave();
}

void NetConnection::DisconnectClient(const RoomPlayer& player) { m_client.Kick(player.i_playerNumber); }

// --- Players

void NetConnection::RefreshPlayers() { _players_sorted = m_client.Players(); }

int NetConnection::i_IDof(const std::string& userID) const {
    const auto found = std::ranges::find(_players_sorted, userID, &RoomPlayer::s_user);
    return found == _players_sorted.end() ? 1 : static_cast<int>(found - _players_sorted.begin()) + 1;
}

const RoomPlayer* NetConnection::PlayerOf(const std::string& userID) const {
    const auto found = std::ranges::find(_players_sorted, userID, &RoomPlayer::s_user);
    return found == _players_sorted.end() ? nullptr : &*found;
}

// --- Events

void NetConnection::Send(uint8_t code, const MatchPayload& payload, const Done& done) { done(Send(code, payload)); }

void NetConnection::SendTo(uint8_t code, const MatchPayload& payload, const RoomPlayer& player, const Done& done) {
    done(m_client.Send(code, payload.i_kind, payload.s_bytes, player.i_playerNumber));
}

bool NetConnection::Send(uint8_t code, const MatchPayload& payload) {
    return m_client.Send(code, payload.i_kind, payload.s_bytes);
}

const std::string& NetConnection::HostID() const {
    static const std::string unknown;
    const RoomPlayer* host = m_client.PlayerOf(m_client.Master());
    return host ? host->s_user : unknown;
}

bool NetConnection::SendTo(const std::string& uID, uint8_t code, const MatchPayload& payload) {
    const RoomPlayer* player = PlayerOf(uID);
    return player && m_client.Send(code, payload.i_kind, payload.s_bytes, player->i_playerNumber);
}

// --- Properties

const RoomValue* NetConnection::Property(const std::string& key) const {
    if (!b_joinedRoom()) return nullptr;
    const auto found = m_client.Properties().find(key);
    return found == m_client.Properties().end() ? nullptr : &found->second;
}

void NetConnection::SetOpen(bool _b) {
    if (!m_client.Set(OPEN_KEY, _b)) Log::Warning("room is null ,can not set open,_b:{}", Describe(_b));
}

bool NetConnection::IsOpen() const {
    if (!b_joinedRoom()) {
        Log::Warning("room is null ,can not check IsOpen");
        return false;
    }
    const RoomValue* value = Property(OPEN_KEY);
    const bool* isOpen = value ? std::get_if<bool>(value) : nullptr;
    return !isOpen || *isOpen;
}

void NetConnection::SetProperty(const std::string& key, const std::string& value) {
    if (!m_client.Set(key, value)) Log::Warning("room is null ,can not set property,key:{},value:{}", key, value);
}

void NetConnection::SetProperty(const std::string& key, double value) {
    if (!m_client.Set(key, value)) Log::Warning("room is null ,can not set property,key:{},value:{}", key, value);
}

std::string NetConnection::GetProperty(const std::string& key, const std::string& byDefault) const {
    const RoomValue* value = Property(key);
    return value ? Describe(*value) : byDefault;
}

double NetConnection::GetProperty(const std::string& key, double byDefault) const {
    const RoomValue* value = Property(key);
    if (!value) return byDefault;
    if (const double* number = std::get_if<double>(value)) return *number;
    const std::string text = Describe(*value);
    char* end = nullptr;
    const double read = std::strtod(text.c_str(), &end);
    return end != text.c_str() && *end == 0 ? read : byDefault;
}

bool NetConnection::HasProperty(const std::string& key) const {
    if (!b_joinedRoom()) Log::Warning("room is null ,HasProperty,key:{}", key);
    return Property(key) != nullptr;
}

void NetConnection::Init(std::function<void(uint8_t, const MatchPayload&, int)> message,
                         std::function<void(const RoomPlayer&)> connect,
                         std::function<void(const RoomPlayer&)> disconnect,
                         std::function<void(const RoomPlayer&)> activity, Call lostConnection,
                         std::function<void(const RoomProperties&)> propertiesChanged, Call leftRoom) {
    OnMessage = std::move(message);
    OnClientConnected = std::move(connect);
    OnClientDisconnected = std::move(disconnect);
    OnPlayerActivityChanged = std::move(activity);
    OnDisconnectedWhilePlaying = std::move(lostConnection);
    OnGamePropertyChanged = std::move(propertiesChanged);
    OnLeaveRoom = std::move(leftRoom);
}
