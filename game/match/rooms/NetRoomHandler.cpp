#include "game/match/rooms/NetRoomHandler.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Json.h"
#include "engine/scene/Frame.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/rooms/IMatchScreens.h"
#include "game/match/rooms/NetConnection.h"
#include "game/model/player/GameSettings.h"
#include "game/model/shell/ResourceController.h"
#include "game/records/Chars.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(NetRoomHandler);

namespace {

constexpr const char* SEATING_KEY = "player_entries";
constexpr float COUNTDOWN_SECONDS = 2, CLOSE_ROOM_SECONDS = 1, REMATCH_DELAY = 1, VOTE_TIMEOUT = 20;

bool Holds(const std::map<int, std::string>& seats, const std::string& uID) {
    return std::ranges::any_of(seats, [&uID](const auto& seat) { return seat.second == uID; });
}

NetConnection& Room() { return *NetConnection::Instance; }

}  // namespace

void NetRoomHandler::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(b_isLocal);
    FIELD(b_started);
    FIELD(b_private);
    FIELD(f_readyStart);
    FIELD(f_readyRestart);
    FIELD(b_rejoin_timeout);
}

void NetRoomHandler::OnFirstFrame() {
    m_session = GameController::Instance.Get();
    ResetAITimer();
}

GC::GC_Multiplayer& NetRoomHandler::gc_mp() const { return *m_session->gc_multiplayer; }

bool NetRoomHandler::b_isHost() const {
    return b_isLocal || (NetConnection::Instance && NetConnection::Instance->b_isHost());
}

void NetRoomHandler::ResetAITimer() {
    const GameSettings& settings = GameSettings::Instance();
    f_addAI_timer = Random::Shared().Float(settings.f_autofill_ai_min, settings.f_autofill_ai_max);
}

// --- the local player

void NetRoomHandler::JoinedAsHost(const PlayerState& self, bool isPrivate) {
    PlayerState first = self;
    first.i_index = 1;
    Join(std::move(first), isPrivate);
}

void NetRoomHandler::JoinedAsClient(const PlayerState& self, bool isPrivate) { Join(self, isPrivate); }

// The match learns about the player when they have a seat.
void NetRoomHandler::Join(PlayerState self, bool isPrivate) {
    b_private = gc_mp().b_private = isPrivate;
    gc_mp().s_selfID = self.s_uID;
    self.s_theme = GameSettings::Instance().GetThemeFromCharID(self.s_cID);
    UpdateUserEntry(self.s_uID, self);
    // Read the properties that were set before this player joined.
    HandlePropertyChanges(Room().Properties());
}

void NetRoomHandler::RejoinAsClient(const std::string& uID) {
    gc_mp().s_selfID = uID;
    b_rejoin_timeout = false;
    b_started = true;
    // This player may become the host, so read the entries, but keep the match data of the newer snapshot.
    for (const auto& player : gc_mp().l_players) {
        d_userEntries[player->s_uID] = *player;
        d_playerEntries[player->i_index] = player->s_uID;
        if (!player->b_AI) d_names[player->s_uID] = player->s_name;
        if (MatchPlayers::IsComputerID(player->s_uID)) l_AIs.push_back(*player);
    }
}

void NetRoomHandler::Reset() {
    b_isLocal = b_started = b_rejoin_timeout = b_fillsSeats = false;
    f_readyStart = f_readyRestart = 0;
    ResetAITimer();
    l_AIs.clear();
    d_playerEntries.clear();
    d_userEntries.clear();
    d_names.clear();
    d_reconnectSeconds.clear();
}

// --- properties

void NetRoomHandler::UpdateUserEntry(const std::string& uID, const PlayerState& state) {
    d_userEntries[uID] = state;
    if (!state.b_AI) d_names[uID] = state.s_name;
    if (!b_isLocal) Room().SetProperty(uID, Json::Write(state));
}

void NetRoomHandler::UpdatePlayerEntries() {
    if (!b_isLocal) Room().SetProperty(SEATING_KEY, MatchPlayers::WriteSeats(d_playerEntries));
}

// The server knows who is away, or replaced by a computer. Earlier ones have to be told by the host, even referees.
void NetRoomHandler::TellOlderServer(const PlayerState& player) {
    if (b_isHost()) UpdateUserEntry(player.s_uID, player);
}

// First of the players who are here, in their order. Others may have left since they wrote.
void NetRoomHandler::HandlePropertyChanges(const RoomProperties& changed) {
    if (!m_session) return;
    std::vector<std::string> users;
    const auto add = [&](const std::string& uID) {
        if (changed.contains(uID) && std::ranges::find(users, uID) == users.end()) users.push_back(uID);
    };
    for (const RoomPlayer& player : Room().Players()) add(player.s_user);
    for (const auto& player : gc_mp().l_players) add(player->s_uID);
    for (const auto& [key, value] : changed) add(key);  // also of players who left before this one came
    for (const std::string& uID : users) HandleUserEntry(uID);
    // A seat may have been assigned before its player's data arrived.
    if (!users.empty() || changed.contains(SEATING_KEY)) HandlePlayerEntry();
    // Not in the next frame, because a minimised host has none.
    if (b_isHost() && !b_started && !b_rejoin_timeout) GiveSeats();
}

void NetRoomHandler::HandleUserEntry(const std::string& uID) {
    // A new host must first read what the previous one wrote.
    if (gc_mp().IsAuthoritative(uID) && d_userEntries.contains(uID)) return;
    const std::optional<PlayerState> read = MatchPlayers::Read(Room().GetProperty(uID, std::string()), uID);
    if (!read) return;
    PlayerState* const known = gc_mp().GetPlayerByID(uID);
    PlayerState entry = *read;
    if (known) entry.i_index = known->i_index;  // the host assigns it; the record may tell an earlier one, or none
    d_userEntries[uID] = entry;
    if (!entry.b_AI) d_names[uID] = entry.s_name;
    if (known) {
        gc_mp().UpdatePlayer(entry);
        known->b_votedRestartNo = known->b_votedRestartNo || entry.b_votedRestartNo;
    }
    if (MatchPlayers::IsComputerID(uID) && std::ranges::find(l_AIs, uID, &PlayerState::s_uID) == l_AIs.end())
        l_AIs.push_back(entry);
    if (ReplaceAI(uID)) f_readyStart = 0;
}

// A human player who joins late replaces a computer player.
bool NetRoomHandler::ReplaceAI(const std::string& uID) {
    const bool isFull = static_cast<int>(d_playerEntries.size()) >= SEATS;
    if (!b_isHost() || b_started || b_rejoin_timeout || MatchPlayers::IsComputerID(uID) || !isFull ||
        Holds(d_playerEntries, uID))
        return false;
    RemoveAIs(1);
    return true;
}

void NetRoomHandler::HandlePlayerEntry() {
    // Nobody loses their seat during a match.
    const auto seats = MatchPlayers::ReadSeats(Room().GetProperty(SEATING_KEY, std::string()));
    if (b_started || b_rejoin_timeout || !seats) return;
    d_playerEntries = *seats;
    for (int seat = 1; seat <= SEATS; ++seat) {
        const auto listed = d_playerEntries.find(seat);
        const PlayerState* sitting = gc_mp().GetPlayerByIndex(seat);
        if (listed != d_playerEntries.end() && sitting && sitting->s_uID == listed->second) continue;
        if (sitting) gc_mp().RemovePlayer(std::string(sitting->s_uID));
        const PlayerState* entry = listed == d_playerEntries.end() ? nullptr : d_userEntries.Get(listed->second);
        if (entry) gc_mp().AddPlayer(PlayerState(*entry), seat);
    }
}

int NetRoomHandler::GetPlayerEntry(const std::string& uID) const {
    const auto found = std::ranges::find_if(d_playerEntries, [&uID](const auto& seat) { return seat.second == uID; });
    return found == d_playerEntries.end() ? -1 : found->first;
}

void NetRoomHandler::FreeSeat(const std::string& uID) {
    if (const int seat = GetPlayerEntry(uID); seat != -1) d_playerEntries.erase(seat);
    d_userEntries.erase(uID);
}

// --- per frame

void NetRoomHandler::OnFrame() {
    if (!m_session || !NetConnection::Instance || (!b_isLocal && !Room().IsConnected())) return;
    UpdateRejoinTimeout();
    if (b_rejoin_timeout) return;
    CheckGameStart();
    UpdateStartTimer();
    UpdateRestartTimer();
    UpdateAwaitedPlayers();
    FillWithAIs();
}

void NetRoomHandler::UpdateRejoinTimeout() {
    if (!b_rejoin_timeout) return;
    f_rejoin_timeout -= Clock::FrameTime();
    if (f_rejoin_timeout < 0 && a_rejoinFailed) a_rejoinFailed();
}

void NetRoomHandler::CheckGameStart() {
    if (!Room().b_joinedRoom()) return;
    const bool isFull = static_cast<int>(d_playerEntries.size()) >= SEATS;
    if (f_readyStart > 0 && !isFull) f_readyStart = 0;
    if (b_isHost() && !b_started && f_readyStart <= 0) {
        f_readyStart = isFull ? COUNTDOWN_SECONDS : 0;
        if (!isFull) GiveSeats();
    }
    if (b_private || f_readyStart <= 0) return;
    const bool shallBeOpen = f_readyStart >= CLOSE_ROOM_SECONDS;
    if (Room().IsOpen() != shallBeOpen) Room().SetOpen(shallBeOpen);
}

bool NetRoomHandler::CanTakeSeat(const PlayerState& entry) const {
    return (MatchPlayers::IsComputerID(entry.s_uID) || Room().PlayerOf(entry.s_uID)) &&
           !Holds(d_playerEntries, entry.s_uID);
}

// In the order in which they joined.
void NetRoomHandler::GiveSeats() {
    for (int seat = 1; seat <= SEATS; ++seat) {
        if (d_playerEntries.contains(seat)) continue;
        const auto next =
            std::ranges::find_if(d_userEntries, [this](const auto& entry) { return CanTakeSeat(entry.second); });
        if (next == d_userEntries.end()) return;
        next->second.i_index = seat;
        d_playerEntries[seat] = next->first;
        UpdatePlayerEntries();
    }
}

void NetRoomHandler::UpdateStartTimer() {
    if (f_readyStart <= 0 || !b_isHost()) return;
    f_readyStart -= Clock::FrameTime();
    if (f_readyStart > 0 || static_cast<int>(gc_mp().l_players.size()) != SEATS) return;
    f_readyStart = 0;
    const std::vector<RoomPlayer> present = Room().Players();
    for (const RoomPlayer& player : present) {
        if (!Holds(d_playerEntries, player.s_user)) Room().DisconnectClient(player);
    }
    if (a_start) a_start();
}

void NetRoomHandler::UpdateRestartTimer() {
    if (f_readyRestart <= 0) return;
    f_readyRestart -= Clock::FrameTime();
    if (f_readyRestart <= 0) BeginRematch();
}

void NetRoomHandler::BeginRematch() {
    f_readyRestart = 0;
    if (a_restart) a_restart();
}

void NetRoomHandler::FillWithAIs() {
    const int free = SEATS - static_cast<int>(d_playerEntries.size());
    if (!b_isHost() || !Room().b_joinedRoom() || b_started || free <= 0) return;
    if (b_fillsSeats) {
        const auto present = std::ranges::count_if(
            d_playerEntries, [](const auto& seat) { return MatchPlayers::IsComputerID(seat.second); });
        return AddAIs(std::min(free, DebugSettings::Instance().i_maxAI - static_cast<int>(present)), true);
    }
    if (b_private) return;
    f_addAI_timer -= Clock::FrameTime();
    if (f_addAI_timer >= 0) return;
    ResetAITimer();
    AddAIs(1, false);
}

// --- computer players

void NetRoomHandler::AddAIs(int count, bool char_name) {
    constexpr int CHARACTER_COUNT = static_cast<int>(CHARACTERS.size()), MIN_GUEST_NUMBER = 10000,
                  GUEST_NUMBER_END = 100000;
    constexpr float PLAIN_SKIN_CHANCE = 0.75f;
    const DebugSettings& debug = DebugSettings::Instance();
    Random& chance = Random::Shared();
    for (int i = 0; i < count; ++i) {
        const int number = static_cast<int>(l_AIs.size());
        PlayerState opponent;
        opponent.b_AI = true;
        opponent.s_cID = Chars::hathren;
        if (number < 3) {
            const int wanted = number == 0 ? debug.i_AI_0 : number == 1 ? debug.i_AI_1 : debug.i_AI_2;
            const bool isGiven = wanted >= 0 && wanted < CHARACTER_COUNT;
            opponent.s_cID = fmt::format("c{}", 1 + (isGiven ? wanted : chance.Int(0, CHARACTER_COUNT)));
        }
        opponent.i_cLvl = chance.Int(1, 4);
        // Don't reuse numbers, because a computer player may have been replaced by a human.
        int id = number;
        const auto name = [&id] { return std::string(MatchPlayers::COMPUTER_PREFIX) + std::to_string(id); };
        while (d_userEntries.contains(name())) ++id;
        opponent.s_uID = name();
        opponent.s_theme = GameSettings::Instance().GetThemeFromCharID(opponent.s_cID);
        opponent.s_sID = "s" + opponent.s_cID.substr(1) + (chance.Float(0, 1) < PLAIN_SKIN_CHANCE ? "_1" : "_2");
        const ResourceController* names = char_name ? ResourceController::Instance.Get() : nullptr;
        opponent.s_name = names ? names->GetCharName(opponent.s_cID, opponent.s_sID)
                                : fmt::format("Guest {}", chance.Int(MIN_GUEST_NUMBER, GUEST_NUMBER_END));
        l_AIs.push_back(opponent);
        UpdateUserEntry(opponent.s_uID, opponent);
    }
}

// Removes the newest first, and seated ones before those waiting for a seat.
void NetRoomHandler::RemoveAIs(int count) {
    for (; count > 0 && !l_AIs.empty(); --count) {
        const auto sits = [this](const PlayerState& opponent) { return Holds(d_playerEntries, opponent.s_uID); };
        auto last = std::find_if(l_AIs.rbegin(), l_AIs.rend(), sits);
        if (last == l_AIs.rend()) last = l_AIs.rbegin();
        FreeSeat(last->s_uID);
        l_AIs.erase(std::next(last).base());
        UpdatePlayerEntries();
    }
}

void NetRoomHandler::ReplaceDisconnectedWithAIs() {
    int count = 0;
    for (const auto& player : gc_mp().l_players) {
        if (!player->b_disconnected) continue;
        player->s_name = fmt::format("AI {}", count++);
        player->b_disconnected = player->b_finished = false;
        player->b_AI = true;
        TellOlderServer(*player);
    }
}

// --- joining and leaving

void NetRoomHandler::ClientConnected(const RoomPlayer& player) {
    if (!b_started) return ResetAITimer();
    d_reconnectSeconds.erase(player.s_user);
    if (!b_isHost()) return;
    PlayerState* known = gc_mp().GetPlayerByID(player.s_user);
    if (!known) return Room().DisconnectClient(player);  // joined while the match was starting and has no seat
    // The returning player controls their board again.
    known->b_disconnected = known->b_AI = false;
    if (const std::string* name = d_names.Get(player.s_user)) known->s_name = *name;
    TellOlderServer(*known);
    if (a_returned) a_returned(player.s_user);
    if (gc_mp().b_finished) CheckRestart();  // the others may have been waiting only for this player
}

void NetRoomHandler::ClientDisconnected(const RoomPlayer& player) {
    PlayerState* known = gc_mp().GetPlayerByID(player.s_user);
    if (b_started && known) {
        known->b_disconnected = true;
        TellOlderServer(*known);
    } else if (!b_started && b_isHost() && !b_rejoin_timeout) {
        FreeSeat(player.s_user);
        UpdatePlayerEntries();
    }
    if (!gc_mp().b_finished || !known) return;
    if (Room().IsOutOfReach(player.s_user))
        d_reconnectSeconds[player.s_user] = VOTE_TIMEOUT;
    else
        known->b_votedRestartNo = true;
    CheckRestart();
}

void NetRoomHandler::UpdateAwaitedPlayers() {
    for (auto& [uID, left] : d_reconnectSeconds) left -= Clock::FrameTime();
    const auto gone = std::ranges::find_if(d_reconnectSeconds, [](const auto& lost) { return lost.second <= 0; });
    if (gone == d_reconnectSeconds.end()) return;
    if (PlayerState* player = gc_mp().GetPlayerByID(gone->first)) player->b_votedRestartNo = true;
    d_reconnectSeconds.erase(gone);
    CheckRestart();
}

// --- start and rematch

void NetRoomHandler::Start(double time) {
    gc_mp().room.f_startTime = static_cast<float>(time);
    f_readyStart = 0;
    b_started = true;
}

void NetRoomHandler::Restart(double time) {
    gc_mp().room.f_startTime = static_cast<float>(time);
    f_readyRestart = 0;
    d_reconnectSeconds.clear();
    for (auto& [uID, entry] : d_userEntries) entry.s_theme = GameSettings::Instance().GetThemeFromCharID(entry.s_cID);
    gc_mp().Restart();
    ReplaceDisconnectedWithAIs();  // everybody does, because earlier servers don't tell it
}

void NetRoomHandler::CheckRestart() {
    std::vector<std::string> left;
    bool isUndecided = false, allVoted = d_reconnectSeconds.empty();
    for (const auto& player : gc_mp().l_players) {
        if (player->b_votedRestartNo) left.push_back(player->s_name);
        if (player->IsPlayedByHost()) continue;
        allVoted = allVoted && player->b_votedRestart;
        isUndecided = isUndecided || (!player->b_votedRestart && !player->b_votedRestartNo);
    }
    if (!left.empty() && !isUndecided) {
        if (IMatchScreens::Instance) IMatchScreens::Instance->Result_Left(left);
    } else if (b_isHost() && allVoted && f_readyRestart <= 0) {
        f_readyRestart = REMATCH_DELAY;
        if (Frame::IsPaused()) BeginRematch();  // no frame would count the delay while the host is minimised
    }
}
