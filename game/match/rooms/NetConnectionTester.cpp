#include "game/match/rooms/NetConnectionTester.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/scene/Frame.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/GC_Survival.h"
#include "game/match/rooms/IMatchScreens.h"
#include "game/match/rooms/MatchLog.h"
#include "game/match/rooms/NetConnection.h"
#include "game/model/player/PlayerData.h"
#include "game/records/Skill.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/session/GameController.h"

// Runs after the connection and the room handler of the same scene.
REGISTER_COMPONENT(NetConnectionTester);

void NetConnectionTester::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(b_isPublic);
    binder.Method("Net_Disconnect", this, &NetConnectionTester::Net_Disconnect);
    binder.Method("Net_PsuedoStart", this, &NetConnectionTester::Net_PsuedoStart);
    binder.Method("d_debug", this, &NetConnectionTester::d_debug);
}

GC::GC_Multiplayer& NetConnectionTester::gc_mp() const { return *m_session->gc_multiplayer; }

void NetConnectionTester::OnFirstFrame() {
    m_session = GameController::Instance.Get();
    m_room = NetConnection::Instance;
    m_handler = NetRoomHandler::Instance;
    if (!Ensure(m_session && m_room && m_handler, "match: session, connection or room handler is missing")) return;

    m_messenger = std::make_unique<MatchMessenger>(*m_session, *m_room);
    m_messenger->a_start = [this](double time) { StartAsClient(time); };
    m_messenger->a_restart = [this](double time) { RestartAsClient(time); };
    m_messenger->a_wrongTime = [this] { LeaveHost(); };
    m_messenger->a_rejoin = [this](const NetMessage_SRV_REJOIN& message) {
        if (m_handler->b_rejoin_timeout) _cached_rejoin = message;
    };
    m_messenger->a_chat = [](const std::string& line) { MatchLog::OnChat(line); };
    m_messenger->a_vote = [this](const std::string&) { m_handler->CheckRestart(); };
    m_messenger->a_skill = [this](const NetMessage_SKILL& message) { ExchangeThemes(message); };
    m_messenger->a_selfChanged = [this] { PublishSelf(); };

    m_handler->a_start = [this] { Net_Start(); };
    m_handler->a_restart = [this] { Net_Restart(); };
    m_handler->a_returned = [this](const std::string& uID) { Net_SendRejoin(uID); };
    m_handler->a_rejoinFailed = [this] { FailRejoin(); };

    m_room->a_received = [this](uint8_t code, const MatchPayload& payload, const std::string& sender) {
        RunAfterSnapshot([=, this] { m_messenger->Receive(code, payload, sender); });
    };
    m_room->OnClientConnected = [this](const RoomPlayer& player) {
        MatchLog::Write("Tester: Client connected: {}", player.s_user);
        RunAfterSnapshot([=, this] { m_handler->ClientConnected(player); });
    };
    m_room->OnClientDisconnected = [this](const RoomPlayer& player) {
        MatchLog::Write("Tester: Client disconnected: {}", player.s_user);
        RunAfterSnapshot([=, this] { m_handler->ClientDisconnected(player); });
    };
    m_room->OnDisconnectedWhilePlaying = [this] { Net_LostConnection(); };
    m_room->OnGamePropertyChanged = [this](const RoomProperties& changed) {
        MatchLog::Write("Tester: Syncing meta datas");
        RunAfterSnapshot([=, this] { m_handler->HandlePropertyChanges(changed); });
    };
    m_room->OnLeaveRoom = [this] { Net_Left(); };
}

// The scene ends, for example because the country changes: leave the room.
void NetConnectionTester::OnDestroy() {
    connectionParam.reset();
    if (m_room) LeaveAndDisconnect();
    m_messenger.reset();
}

// --- joining a room

void NetConnectionTester::Net_Public(const std::string& cID, const std::string& sID, Action fail) {
    Request({"", cID, sID, std::move(fail), {}, MPType::Public});
}

void NetConnectionTester::Net_PrivateHost(const std::string& cID, const std::string& sID, Action fail) {
    Request({"", cID, sID, std::move(fail), {}, MPType::Host});
}

void NetConnectionTester::Net_PrivateJoin(const std::string& code, const std::string& cID, const std::string& sID,
                                          Action fail, Action notFound) {
    Request({code, cID, sID, std::move(fail), std::move(notFound), MPType::Join});
}

// Leaves the old room first and requests the new one when the server has confirmed that.
void NetConnectionTester::Request(ConnectionParam wish) {
    if (!m_messenger) return;
    const int request = ++i_request;
    const MPType type = wish.type;
    const std::string code = wish.ID;
    connectionParam = std::move(wish);
    Net_Leave();
    m_session->StartMultiplayer();
    b_isPublic = type == MPType::Public;

    const auto answer = [this, request](bool isIn, bool asHost, const char* failure) {
        if (request != i_request || !connectionParam) return;
        isIn ? Register(asHost) : Fail(failure);
    };
    switch (type) {
        case MPType::Public:
            return m_room->FindPublicAndJoin([this, answer](bool isIn) {
                answer(isIn, m_room->b_isHost(), "Tester: Failed to find or create public room");
            });
        case MPType::Host:
            return m_room->HostPrivate(
                [this, request, answer](bool isIn, const std::string& number) {
                    if (isIn && request == i_request && connectionParam) connectionParam->ID = number;
                    answer(isIn, m_room->b_isHost(), "Tester: Failed to create private server");
                },
                code);
        case MPType::Join:
            const auto notFound = [this, request] {
                if (request != i_request || !connectionParam) return;
                if (connectionParam->d_returnEnd > 0) return Fail("Tester: can't return to the room");
                MatchLog::Write("Tester: room not found");
                const Action tell = connectionParam->a_notfound;
                if (tell) tell();
            };
            return m_room->JoinPrivate(
                code,
                [this, answer](bool isIn) {
                    answer(isIn, m_room->b_isHost(), "Tester: Failed to join private server");
                },
                notFound);
    }
}

void NetConnectionTester::Fail(const char* what) {
    MatchLog::Write("{}", what);
    if (Clock::RealTime() < connectionParam->d_returnEnd) return void(StartRoutine(ReturnLater()));
    const Action tell = connectionParam->a_fail;
    if (tell) tell();
}

void NetConnectionTester::Register(bool asHost) {
    PlayerData& player = PlayerData::Instance();
    const CharData* character = player.GetCharData(connectionParam->cID);
    PlayerState self;
    self.s_uID = m_room->s_selfUserID();
    self.s_name = player.s_name;
    self.i_index = m_room->i_selfID();
    self.s_cID = connectionParam->cID;
    self.s_sID = connectionParam->sID;
    self.i_cLvl = character ? std::max(1, character->i_lvl) : 1;
    MatchLog::Write("Tester: {} {} room: {}", connectionParam->type == MPType::Host ? "Hosted" : "Joined",
                    b_isPublic ? "public" : "private", NetConnection::s_cachedRoomID);
    m_messenger->AddCallbacks();
    if (asHost)
        m_handler->JoinedAsHost(self, !b_isPublic);
    else
        m_handler->JoinedAsClient(self, !b_isPublic);
}

// --- leaving a room

void NetConnectionTester::ClearMatch(bool resetProgress) {
    _cached_rejoin.reset();
    l_eventsSinceSnapshot.clear();
    _a_rejoin_success = _a_rejoin_failure = nullptr;
    m_handler->Reset();
    SetLocal(false);
    m_messenger->RemoveCallbacks();
    gc_mp().Reset(resetProgress);
    if (resetProgress) m_lastMatchState.reset();
}

// Without leaving first, the others would wait for this player.
void NetConnectionTester::LeaveAndDisconnect() {
    m_room->Leave();
    m_room->Disconnect({});
}

void NetConnectionTester::Net_Leave() {
    m_room->Leave();
    ClearMatch(true);
    m_session->LeaveMultiplayer();
}

void NetConnectionTester::Net_Disconnect() {
    ++i_request;
    connectionParam.reset();
    if (!m_messenger) return;
    LeaveAndDisconnect();
    ClearMatch(true);
    m_session->ResetMultiplayer();
}

// The player was removed without a seat, or the room has closed: repeat the request unless it is already running.
void NetConnectionTester::Net_Left() {
    if (m_handler->b_started && m_room->IsRoomContinued()) return FollowRoom();
    Log::Info("match: the room was left{}", connectionParam ? ", another is looked for" : "");
    if (!connectionParam || m_room->_a_connected) return;
    m_room->_a_connected = [this] {
        if (connectionParam) Request(ConnectionParam(*connectionParam));
    };
}

// The server has ended, and the next one continues the match.
void NetConnectionTester::FollowRoom() {
    Log::Info("match: follows its room to the next server");
    if (IsEverybodySimulatedHere()) return SetLocal(true);
    if (CanRejoin() && IMatchScreens::Instance)
        IMatchScreens::Instance->Game_Reconnect(std::string(NetConnection::s_cachedRoomID));
}

// The host can't lead a match: its start time is impossible. The search for a public match continues elsewhere.
void NetConnectionTester::LeaveHost() {
    if (m_handler->b_rejoin_timeout) return FailRejoin();
    if (!m_handler->b_started && b_isPublic) return m_room->Leave();
    IMatchScreens* screens = IMatchScreens::Instance;
    if (screens) m_handler->b_started ? screens->Result_Fail() : screens->Lobby_Fail();
}

// The others know the room's number, and may still be there. After a computer's sleep, its line needs a while.
void NetConnectionTester::ReturnToLobby() {
    constexpr double RETURN_TIMEOUT = 30;  // seconds
    connectionParam->d_returnEnd = Clock::RealTime() + RETURN_TIMEOUT;
    Request(ConnectionParam(*connectionParam));
}

Routine NetConnectionTester::ReturnLater() {
    constexpr double RETRY_DELAY = 2;  // seconds; servers limit the attempts
    const int request = i_request;
    co_await RealSeconds{RETRY_DELAY};
    if (request == i_request && connectionParam) Request(ConnectionParam(*connectionParam));
}

void NetConnectionTester::Net_LostConnection() {
    MatchLog::Write("Lost Connection");
    if (connectionParam && !b_isPublic) return ReturnToLobby();
    connectionParam.reset();
    IMatchScreens* screens = IMatchScreens::Instance;
    if (!screens) return;
    if (m_handler->b_rejoin_timeout) return FailRejoin();
    if (!m_handler->b_started) return screens->Lobby_Fail();
    if (IsEverybodySimulatedHere()) return SetLocal(true);
    if (!CanRejoin()) return;
    m_session->ChangeState(GameState::Paused);  // the host controls this player's board now
    screens->Game_Lost_Connection();
}

// --- matches

// In private matches, players who are out wait for the rematch.
bool NetConnectionTester::IsEverybodySimulatedHere() const {
    const GC::GC_Multiplayer& match = gc_mp();
    return match.selfPlayer() && std::ranges::none_of(match.l_players, [&](const auto& player) {
               if (match.IsSelf(player->s_uID) || (b_isPublic && player->b_finished)) return false;
               return !player->IsPlayedByHost() || m_room->IsOutOfReach(player->s_uID);
           });
}

// In private matches also after the player has finished: the others continue, then all vote on a rematch.
bool NetConnectionTester::CanRejoin() const { return gc_mp().b_inProgress || (gc_mp().b_started && !b_isPublic); }

bool NetConnectionTester::IsGathering() const { return !b_isPublic && (connectionParam || gc_mp().b_finished); }

void NetConnectionTester::SetLocal(bool local) { m_handler->b_isLocal = m_messenger->b_isLocal = local; }

void NetConnectionTester::ContinueOffline() {
    SetLocal(true);
    if (m_room->IsConnected()) LeaveAndDisconnect();
}

void NetConnectionTester::Net_PsuedoStart() {
    if (m_messenger && m_handler->b_isHost() && !gc_mp().b_started) m_handler->FillSeats();
}

void NetConnectionTester::Net_Start() {
    if (!m_handler->b_isHost() || gc_mp().b_started) return;
    if (!gc_mp().selfPlayer()) return;  // the host gets their seat shortly after the room was created
    const double time = m_room->Clock();
    if (b_isPublic && IsEverybodySimulatedHere())
        ContinueOffline();
    else
        m_room->SetOpen(false);
    m_handler->StartAsHost(time);
    const NetMessage_SRV_START message = m_session->gc_surv->StartAsHost(static_cast<float>(time));
    if (!m_handler->b_isLocal) {
        for (const RoomPlayer& player : m_room->Players()) {
            const bool isOther = player.s_user != gc_mp().s_selfID;
            if (isOther && m_handler->GetPlayerEntry(player.s_user) != -1)
                m_messenger->SendStart(player.s_user, message);
        }
    }
    MatchLog::Write("Started game at: {}", time);
    connectionParam.reset();
    m_session->Start_Survival(time, NetConnection::s_cachedRoomID);
}

void NetConnectionTester::StartAsClient(double time) {
    if (m_handler->b_started || m_handler->b_rejoin_timeout) return;
    m_handler->StartAsClient(time);
    connectionParam.reset();
    m_session->Start_Survival(time, NetConnection::s_cachedRoomID);
    BeAwayIfPaused();
}

void NetConnectionTester::Net_Restart() {
    if (!m_handler->b_isHost() || !gc_mp().b_started) return;
    const double time = m_room->Clock();
    m_handler->RestartAsHost(time);
    m_messenger->SendRestart(m_session->gc_surv->StartAsHost(static_cast<float>(time)));
    MatchLog::Write("restarted game at: {}", time);
    m_session->Restart_Survival(time, NetConnection::s_cachedRoomID);
    BeAwayIfPaused();
}

void NetConnectionTester::RestartAsClient(double time) {
    if (!m_handler->b_started) return;
    m_handler->RestartAsClient(time);
    m_session->Restart_Survival(time, NetConnection::s_cachedRoomID);
    BeAwayIfPaused();
}

// The match has begun while this player's window was minimised. They join it when they return.
void NetConnectionTester::BeAwayIfPaused() {
    if (Frame::IsPaused()) m_room->OnPause(true);
}

void NetConnectionTester::PublishSelf() {
    const PlayerState* self = gc_mp().selfPlayer();
    if (self) m_handler->UpdateUserEntry(self->s_uID, PlayerState(*self));
}

// Two players have changed seats, so exchange the countries stored in the room too.
void NetConnectionTester::ExchangeThemes(const NetMessage_SKILL& message) {
    if (message.ID != Skill::lunard) return;
    const PlayerState* caster = gc_mp().GetPlayerByID(message.uID);
    const PlayerState* target = caster ? gc_mp().GetNextPlayer(*caster) : nullptr;
    if (!target) return;
    PlayerState* from = m_handler->d_userEntries.Get(caster->s_uID);
    PlayerState* to = m_handler->d_userEntries.Get(target->s_uID);
    if (from && to) std::swap(from->s_theme, to->s_theme);
}

// --- rejoining a match

void NetConnectionTester::Net_SendRejoin(const std::string& uID) {
    // A server that follows the match tells it itself. This one may have become too long for a message.
    m_messenger->SendRejoin(uID, m_room->HasReferee() ? NetMessage_SRV_REJOIN{} : gc_mp().GetRejoinMsg());
}

void NetConnectionTester::Net_DisconnectAndRejoin(const std::string& roomID, Action success, Action fail,
                                                  Action notFound) {
    if (!m_messenger) return;
    const int request = ++i_request;
    connectionParam.reset();
    if (gc_mp().b_started) m_lastMatchState = gc_mp().GetRejoinMsg();
    ClearMatch(false);
    m_session->SuspendMultiplayer();
    MatchLog::Write("Disconnect and rejoin: {}", m_room->StateName());
    _a_rejoin_success = std::move(success);
    _a_rejoin_failure = fail;
    if (m_room->IsRoomContinued()) return Net_ReJoin(roomID, fail, notFound);
    m_room->Disconnect([this, request, roomID, fail, notFound] {
        if (request == i_request) Net_ReJoin(roomID, fail, notFound);
    });
}

void NetConnectionTester::Net_ReJoin(const std::string& roomID, Action fail, Action notFound) {
    MatchLog::Write("Rejoin");
    const int request = i_request;
    const auto give = [this, request](const Action& tell) {
        return [this, request, tell] {
            if (request != i_request) return;
            MatchLog::Write("Tester: Failed to rejoin server");
            _a_rejoin_success = _a_rejoin_failure = nullptr;
            if (tell) tell();
        };
    };
    const auto joined = [this, request] {
        constexpr float TIMEOUT_SECONDS = 5;  // timeout for the host's snapshot, in seconds
        if (request != i_request) return;
        MatchLog::Write("Tester: Rejoined room: {}", NetConnection::s_cachedRoomID);
        // Set before the snapshot arrives, so that the player's own board is recognised.
        gc_mp().s_selfID = m_room->s_selfUserID();
        m_handler->b_rejoin_timeout = true;
        m_handler->f_rejoin_timeout = TIMEOUT_SECONDS;
        m_messenger->AddCallbacks();
    };
    m_room->Rejoin(roomID, joined, give(fail), give(notFound));
}

void NetConnectionTester::FailRejoin() {
    const Action tell = std::exchange(_a_rejoin_failure, nullptr);
    ++i_request;
    m_room->Disconnect({});
    ClearMatch(false);
    if (tell) tell();
}

// Events that arrive between the snapshot and the frame that loads it would change the old match.
void NetConnectionTester::RunAfterSnapshot(Action event) {
    _cached_rejoin ? l_eventsSinceSnapshot.push_back(std::move(event)) : event();
}

void NetConnectionTester::d_debug() {
    if (m_session && !m_session->gc_save.LoadMP()) Log::Error("No mp save");
}

void NetConnectionTester::OnFrame() {
    if (!m_handler || !m_handler->b_rejoin_timeout || m_room->Clock() <= 0) return;
    if (_cached_rejoin) return ApplySnapshot();
    if (m_lastMatchState && m_room->b_isHost() && !m_room->HasReferee()) RejoinAsHost();
}

// On an older server, nobody else is there to tell the match.
void NetConnectionTester::RejoinAsHost() {
    _cached_rejoin = std::exchange(m_lastMatchState, std::nullopt);
    for (PlayerState& player : _cached_rejoin->l_players) {
        player.b_disconnected = !player.b_AI && player.s_uID != m_room->s_selfUserID();
    }
    ApplySnapshot();
    // Others may have returned in the meantime.
    const std::vector<RoomPlayer> present = m_room->Players();
    for (const RoomPlayer& player : present) {
        if (player.i_playerNumber != m_room->i_selfNumber()) m_handler->ClientConnected(player);
    }
}

void NetConnectionTester::ApplySnapshot() {
    const NetMessage_SRV_REJOIN message = *std::exchange(_cached_rejoin, std::nullopt);
    const Action tell = std::exchange(_a_rejoin_success, nullptr);
    _a_rejoin_failure = nullptr;
    m_lastMatchState.reset();
    // Only the stored state tells whether the room is private.
    m_handler->b_private = gc_mp().b_private = !b_isPublic;
    m_session->Rejoin_Survival(NetConnection::s_cachedRoomID, message);
    m_handler->RejoinAsClient(m_room->s_selfUserID());
    for (const Action& receive : std::exchange(l_eventsSinceSnapshot, {})) receive();
    if (tell) tell();
}

// --- pause and resume

void NetConnectionTester::OnPause(bool paused) {
    if (!m_messenger || !IMatchScreens::Instance) return;
    if (paused) {
        if (IsGathering()) return m_room->StayWhilePaused();
        if (connectionParam) IMatchScreens::Instance->Lobby_Cancel();
        return;
    }
    const bool hasStayed = IsGathering() && m_room->b_joinedRoom();
    if (!hasStayed && CanRejoin() && !IsEverybodySimulatedHere())
        IMatchScreens::Instance->Game_Reconnect(std::string(gc_mp().s_inProgressRoom));
}
