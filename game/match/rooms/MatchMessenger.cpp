#include "game/match/rooms/MatchMessenger.h"

#include "engine/base/Log.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/rooms/MatchLog.h"
#include "game/match/rooms/NetConnection.h"
#include "game/session/GameController.h"

namespace {

constexpr MessageCodes::Problem NOT_PERMITTED = "not permitted";
constexpr MessageCodes::Problem NO_CELL = "no such cell";
constexpr MessageCodes::Problem NOT_NOW = "not allowed at this point of the match";
constexpr MessageCodes::Problem WRONG_TIME = "doesn't agree with the room's clock";

constexpr int MAX_LOGGED_REFUSALS = 100;  // another player's server could fill the disk

}  // namespace

MatchMessenger::MatchMessenger(GameController& session, IMatchRoom& room)
    : m_session(&session), m_room(room), m_match(*session.gc_multiplayer), m_codes(m_match.l_players) {}

MatchMessenger::~MatchMessenger() {
    if (m_session) RemoveCallbacks();
}

// --- Sending

void MatchMessenger::AddCallbacks() {
    using enum NetMessageType;
    m_match.a_isHost = [this] { return b_isLocal || m_room.IsHost(); };
    m_match.a_clock = [this] { return m_room.Clock(); };
    m_match.a_isOutOfReach = [this](const std::string& uID) { return IsOutOfReach(uID); };
    m_match.OnSendGhostData = [this](const NetMessage_SYNC& message) { Send(SYNC, m_codes.Write(message), "move"); };
    m_match.OnSendSkill = [this](const NetMessage_SKILL& message) { Send(SKILL, m_codes.Write(message), "skill"); };
    m_match.OnSendPassStone = [this](const NetMessage_SRV_PASS_STONE& message) {
        Send(SRV_PASS_STONE, m_codes.Write(message), "pass stone");
    };
    m_match.OnSendPassBomb = [this](const NetMessage_SRV_PASS_BOMB& message) {
        Send(SRV_PASS_BOMB, m_codes.Write(message), "pass bomb");
    };
    m_match.OnSendPassFlask = [this](const NetMessage_SRV_PASS_FLASK& message) {
        Send(SRV_PASS_FLASK, m_codes.Write(message), "pass flask");
    };
    m_match.OnSendFinish = [this](const NetMessage_SRV_FINISH& message) {
        Send(SRV_FINISH, m_codes.Write(message), "finish");
        if (a_selfChanged) a_selfChanged();
    };
    m_match.OnSendChar = [this](const NetMessage_SRV_CHAR& message) {
        Send(SRV_CHAR, m_codes.Write(message), "character");
        if (a_selfChanged) a_selfChanged();
    };
    m_match.OnSetName = [this](const std::string&) {
        if (a_selfChanged) a_selfChanged();
    };
    m_match.OnVoteRestart = [this] {
        SendVote();
        if (a_selfChanged) a_selfChanged();
        if (a_vote) a_vote(m_match.s_selfID);
    };
}

void MatchMessenger::RemoveCallbacks() {
    m_match.a_isHost = nullptr;
    m_match.a_clock = nullptr;
    m_match.a_isOutOfReach = nullptr;
    m_match.OnSendGhostData = nullptr;
    m_match.OnSendSkill = nullptr;
    m_match.OnSendPassStone = nullptr;
    m_match.OnSendPassBomb = nullptr;
    m_match.OnSendPassFlask = nullptr;
    m_match.OnSendFinish = nullptr;
    m_match.OnSendChar = nullptr;
    m_match.OnSetName = nullptr;
    m_match.OnVoteRestart = nullptr;
}

void MatchMessenger::Send(NetMessageType type, const MatchPayload& payload, const char* what) {
    if (b_isLocal) return;
    if (!m_room.Send(static_cast<uint8_t>(type), payload)) MatchLog::Write("Failed to send {}", what);
}

void MatchMessenger::SendStart(const std::string& uID, const NetMessage_SRV_START& message) {
    m_room.SendTo(uID, static_cast<uint8_t>(NetMessageType::SRV_START), m_codes.Write(message));
}

void MatchMessenger::SendRestart(const NetMessage_SRV_START& message) {
    m_room.Send(static_cast<uint8_t>(NetMessageType::SRV_RESTART), m_codes.Write(message));
}

void MatchMessenger::SendRejoin(const std::string& uID, const NetMessage_SRV_REJOIN& message) {
    const bool isSent = m_room.SendTo(uID, static_cast<uint8_t>(NetMessageType::SRV_REJOIN), m_codes.Write(message));
    if (!isSent) MatchLog::Write("Failed to send rejoin");
}

void MatchMessenger::SendVote() {
    m_room.Send(static_cast<uint8_t>(NetMessageType::SRV_VOTE_RESTART), {0, m_match.s_selfID});
}

bool MatchMessenger::IsOutOfReach(const std::string& uID) const {
    const PlayerState* player = m_match.GetPlayerByID(uID);
    if (!player || b_isLocal || m_match.IsSelf(uID)) return false;
    if (!player->b_AI && m_room.IsOutOfReach(uID)) return true;
    if (m_match.IsAuthoritative(uID)) return false;
    const bool isHostSilent = player->IsPlayedByHost() && m_room.IsOutOfReach(m_room.HostID());
    return m_room.IsOutOfReach(m_match.s_selfID) || isHostSilent;
}

// --- Permissions

// A board's messages may come from its player, or from the host for computer players and disconnected players.
bool MatchMessenger::RunsBoardOf(const std::string& sender, const std::string& uID) const {
    const PlayerState* player = m_match.GetPlayerByID(uID);
    if (!player) return false;
    return player->IsPlayedByHost() ? IsHost(sender) : sender == uID;
}

bool MatchMessenger::HasCell(const std::string& uID, int x, int y) const {
    const TileMap* tileMap = m_session->gc_tileMap.TileMapOf(uID);
    return tileMap && tileMap->HasCell(x, y);
}

bool MatchMessenger::FitsBoard(const std::string& uID, const GhostData& data) const {
    if (!data.ev) return true;
    const auto fits = [&](const auto& part) { return !part || HasCell(uID, part->x, part->y); };
    if (!fits(data.ev->rm) || !fits(data.ev->rs) || !fits(data.ev->ug) || !fits(data.ev->fl)) return false;
    return !data.ev->cr || std::ranges::all_of(data.ev->cr->l_creates, [&](const CreateEventInfo& info) {
        return HasCell(uID, info.x, info.y);
    });
}

// --- Receiving

void MatchMessenger::Receive(uint8_t code, const MatchPayload& payload, const std::string& sender) {
    const Problem problem = Dispatch(static_cast<NetMessageType>(code), {payload, sender});
    const bool isLogged = problem && ++i_refused <= MAX_LOGGED_REFUSALS;
    if (isLogged) Log::Warning("match: message {} of {} refused: {}", code, sender, problem);
}

MessageCodes::Problem MatchMessenger::Dispatch(NetMessageType type, const Event& event) {
    using enum NetMessageType;
    using GC::GC_Multiplayer;
    switch (type) {
        case MSG: return ReceiveText(event);
        case SYNC: return ReceiveBoard(event);
        case SKILL: return ReceiveSkill(event);
        case SRV_START: return ReceiveStart(event, a_start);
        case SRV_PASS_STONE: return ReceivePass(event, &GC_Multiplayer::ReceivePassStone);
        case SRV_PASS_BOMB: return ReceivePass(event, &GC_Multiplayer::ReceivePassBomb);
        case SRV_FINISH: return ReceiveFinish(event);
        case SRV_REJOIN: return ReceiveRejoin(event);
        case SRV_RESTART: return ReceiveRestart(event);
        case SRV_VOTE_RESTART: return ReceiveVote(event);
        case SRV_PASS_FLASK: return ReceivePass(event, &GC_Multiplayer::ReceivePassFlask);
        case SRV_CHAR:  // character changes arrive with the player's record
        case START:
        case ELM_START:
        case ELM_STAGE:
        case ELM_END:
        case PATTERN: break;  // no longer used
    }
    return nullptr;
}

MessageCodes::Problem MatchMessenger::ReceiveText(const Event& event) {
    NetMessage_MSG message;
    if (const Problem problem = m_codes.Read(event.m_payload, message)) return problem;
    if (message.host_ghost_syncs && !IsHost(event.s_sender)) return NOT_PERMITTED;
    if (!message.chat.empty() && a_chat) a_chat(message.chat);
    if (message.host_ghost_syncs) m_match.SyncGhosts(*message.host_ghost_syncs);
    return nullptr;
}

MessageCodes::Problem MatchMessenger::ReceiveBoard(const Event& event) {
    NetMessage_SYNC message;
    if (const Problem problem = m_codes.Read(event.m_payload, message)) return problem;
    const std::string uID = m_match.GetID(message.ghostData.index);
    const bool isServers = event.s_sender.empty();
    if (isServers && message.ghostData.sync) return m_match.CorrectBoard(uID, *message.ghostData.sync), nullptr;
    if (!RunsBoardOf(event.s_sender, uID)) return NOT_PERMITTED;
    if (!FitsBoard(uID, message.ghostData)) return NO_CELL;
    m_match.ReceiveGhostData(uID, message.ghostData);
    return nullptr;
}

MessageCodes::Problem MatchMessenger::ReceiveSkill(const Event& event) {
    NetMessage_SKILL message;
    if (const Problem problem = m_codes.Read(event.m_payload, message)) return problem;
    if (!RunsBoardOf(event.s_sender, message.uID)) return NOT_PERMITTED;
    if (a_skill) a_skill(message);
    m_match.ReceiveSkill(message);
    MatchLog::Write("Skill: {}", message.ID);
    return nullptr;
}

template <class Message>
MessageCodes::Problem MatchMessenger::ReceivePass(const Event& event,
                                                  void (GC::GC_Multiplayer::*take)(const Message&)) {
    Message message;
    if (const Problem problem = m_codes.Read(event.m_payload, message)) return problem;
    const std::string from = m_match.GetID(message.i_from), to = m_match.GetID(message.i_to);
    if (!RunsBoardOf(event.s_sender, from)) return NOT_PERMITTED;
    if (!HasCell(from, message.x_from, message.y_from) || !HasCell(to, message.x_to, message.y_to)) return NO_CELL;
    (m_match.*take)(message);
    MatchLog::Write("Pass: {}, {}", message.i_from, message.i_to);
    return nullptr;
}

MessageCodes::Problem MatchMessenger::ReceiveFinish(const Event& event) {
    NetMessage_SRV_FINISH message;
    if (const Problem problem = m_codes.Read(event.m_payload, message)) return problem;
    if (!RunsBoardOf(event.s_sender, message.ID)) return NOT_PERMITTED;
    m_match.ReceiveFinish(message);
    MatchLog::Write("Finish: {}", message.ID);
    return nullptr;
}

// --- Commands of the host

// A wrong start time would move the whole match: falling stones would fill the player's board at once.
MessageCodes::Problem MatchMessenger::CheckStart(double time, double earliest) const {
    const bool isRight = time >= earliest && time <= m_room.Clock() + MAX_MESSAGE_DELAY;
    if (!isRight && a_wrongTime) a_wrongTime();
    return isRight ? nullptr : WRONG_TIME;
}

MessageCodes::Problem MatchMessenger::ReceiveStart(const Event& event, const std::function<void(double)>& start) {
    NetMessage_SRV_START message;
    if (const Problem problem = m_codes.Read(event.m_payload, message)) return problem;
    if (!IsHost(event.s_sender)) return NOT_PERMITTED;
    if (const Problem problem = CheckStart(message.time, m_room.Clock() - MAX_MESSAGE_DELAY)) return problem;
    if (start) start(static_cast<double>(message.time));
    MatchLog::Write("Started at: {}", message.time);
    return nullptr;
}

// Only friends play again, after all of them have finished.
MessageCodes::Problem MatchMessenger::ReceiveRestart(const Event& event) {
    return m_match.b_private && m_match.b_finished ? ReceiveStart(event, a_restart) : NOT_NOW;
}

// The match is the one that this player has left, or the rematch.
MessageCodes::Problem MatchMessenger::ReceiveRejoin(const Event& event) {
    constexpr double TOLERANCE_SECONDS = 0.1;  // the time is sent as a float
    if (!IsHost(event.s_sender)) return NOT_PERMITTED;
    NetMessage_SRV_REJOIN message;
    if (const Problem problem = m_codes.Read(event.m_payload, message)) return problem;
    const double left = m_session->gc_time.d_time_mp_start;
    if (const Problem problem = CheckStart(message.room->f_startTime, left - TOLERANCE_SECONDS)) return problem;
    MatchLog::Write("Rejoin Received");
    if (a_rejoin) a_rejoin(message);
    return nullptr;
}

MessageCodes::Problem MatchMessenger::ReceiveVote(const Event& event) {
    if (event.m_payload.i_kind != 0 || event.m_payload.s_bytes != event.s_sender) return NOT_PERMITTED;
    if (PlayerState* player = m_match.GetPlayerByID(event.s_sender)) player->b_votedRestart = true;
    if (a_vote) a_vote(event.s_sender);
    return nullptr;
}
