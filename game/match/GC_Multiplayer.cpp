#include "game/match/GC_Multiplayer.h"

#include "engine/base/Log.h"
#include "game/match/GC_Ghost.h"
#include "game/model/player/GameUtils.h"
#include "game/records/Chars.h"
#include "game/session/GameController.h"

#include <algorithm>

namespace GC {

// --- Players

int GC_Multiplayer::i_selfIndex() const {
    const PlayerState* self = selfPlayer();
    return self ? self->i_index : -1;
}

PlayerState* GC_Multiplayer::GetPlayerByID(const std::string& uID) const {
    const auto found = std::ranges::find_if(l_players, [&uID](const Player& player) { return player->s_uID == uID; });
    return uID.empty() || found == l_players.end() ? nullptr : found->get();
}

PlayerState* GC_Multiplayer::GetPlayerByIndex(int seat) const {
    const auto found =
        std::ranges::find_if(l_players, [seat](const Player& player) { return player->i_index == seat; });
    return found == l_players.end() ? nullptr : found->get();
}

std::string GC_Multiplayer::GetID(int seat) const {
    const PlayerState* player = GetPlayerByIndex(seat);
    return Ensure(player != nullptr, "match: nobody sits in seat {}", seat) ? player->s_uID : std::string();
}

int GC_Multiplayer::GetUnfinishedPlayers() const {
    return static_cast<int>(std::ranges::count_if(l_players, [](const Player& player) { return !player->b_finished; }));
}

PlayerState* GC_Multiplayer::Neighbour(const PlayerState& player, int step) const {
    const int seats = static_cast<int>(l_players.size());
    for (int i = 1; i < seats; ++i) {
        const int seat = ((player.i_index - 1 + i * step) % seats + seats) % seats + 1;
        PlayerState* other = GetPlayerByIndex(seat);
        if (other && !other->b_finished) return other;
    }
    return nullptr;
}

// --- Control of boards

double GC_Multiplayer::Clock() const {
    if (a_clock) return a_clock();
    return a_lastClock ? a_lastClock() : 0;
}

bool GC_Multiplayer::IsAuthoritative(const std::string& uID) const {
    if (IsSelf(uID)) return true;
    const PlayerState* player = GetPlayerByID(uID);
    return player && player->IsPlayedByHost() && IsHost();
}

const std::vector<std::string>& GC_Multiplayer::GetAuthoritativePlayerIDs() const {
    // Filled in place, so that calling it every frame doesn't allocate.
    const std::vector<std::string>& others = GetAuthoritativeAIIDs();
    l_authoritativeIDs.resize(others.size() + 1);
    l_authoritativeIDs.front() = s_selfID;
    std::ranges::copy(others, l_authoritativeIDs.begin() + 1);
    return l_authoritativeIDs;
}

const std::vector<std::string>& GC_Multiplayer::GetAuthoritativeAIIDs() const {
    const bool isHost = IsHost();
    size_t count = 0;
    for (const Player& player : l_players) {
        if (!isHost || !player->IsPlayedByHost() || IsSelf(player->s_uID)) continue;
        if (count == l_authoritativeAIIDs.size()) l_authoritativeAIIDs.emplace_back();
        l_authoritativeAIIDs[count++] = player->s_uID;
    }
    l_authoritativeAIIDs.resize(count);
    return l_authoritativeAIIDs;
}

// --- The list of players

PlayerState& GC_Multiplayer::FindOrAddPlayer(const std::string& uID) {
    if (PlayerState* known = GetPlayerByID(uID)) return *known;
    l_players.push_back(std::make_shared<PlayerState>());
    l_players.back()->s_uID = uID;
    return *l_players.back();
}

// During a match, players drop out by separate messages: the room's list may be older.
void GC_Multiplayer::ApplyPlayerData(PlayerState& stored, const PlayerState& told, bool full) {
    const bool isOver = stored.b_finished, hasWon = stored.b_win;
    const float time = stored.f_finish;
    const bool returns = stored.b_disconnected && !told.b_disconnected;
    stored.UpdateByProperty(told, full);
    if (returns) SendOwnSnapshots();
    if (full || !b_started) return;
    stored.b_finished = isOver;
    stored.b_win = hasWon;
    stored.f_finish = time;
}

// The character determines the size of the board, so store the player first. Changing the character in the lobby
// creates a new board.
void GC_Multiplayer::MakeBoard(const PlayerState& player) {
    if (IsSelf(player.s_uID)) return;
    GC_Ghost& ghosts = *m_gc()->gc_ghost;
    const GhostPlayer* ghost = ghosts.GetPlayer(player.s_uID);
    const int side = Character::BoardSideOf(player.s_cID);
    if (!ghost || ghost->tileMap.size_x != side) ghosts.CreateGhostEntry(player.s_uID);
}

void GC_Multiplayer::AddPlayer(const PlayerState& player, int seat) {
    while (const PlayerState* other = GetPlayerByIndex(seat)) {
        if (other->s_uID == player.s_uID) break;
        RemovePlayer(std::string(other->s_uID));
    }
    PlayerState& stored = FindOrAddPlayer(player.s_uID);
    ApplyPlayerData(stored, player, false);
    stored.i_index = seat;
    MakeBoard(stored);
    OnSyncMetaData();
    Log::Info("Add Player: {}", seat);
}

void GC_Multiplayer::SetDisconnected(const std::string& uID, bool isGone) {
    PlayerState* player = GetPlayerByID(uID);
    if (player && std::exchange(player->b_disconnected, isGone) && !isGone) SendOwnSnapshots();
}

// A player has returned. The host sent the boards as it saw them, and moves made at that moment may be missing.
void GC_Multiplayer::SendOwnSnapshots() {
    constexpr float DELAY = 0.1f;
    if (b_started) f_snapshotTimer = DELAY;
}

void GC_Multiplayer::RemovePlayer(const std::string& uID) {
    std::erase_if(l_players, [&uID](const Player& player) { return player->s_uID == uID; });
    m_gc()->gc_ghost->RemoveGhostEntry(uID);
    OnSyncMetaData();
    Log::Info("Remove Player: {}", l_players.size());
}

void GC_Multiplayer::UpdatePlayer(const PlayerState& player) {
    PlayerState* stored = GetPlayerByID(player.s_uID);
    if (!stored) return;
    ApplyPlayerData(*stored, player, false);
    MakeBoard(*stored);
    OnSyncMetaData();
    Log::Info("Update Player: {}", l_players.size());
}

void GC_Multiplayer::UpdatePlayerList(const std::vector<PlayerState>& players, bool full) {
    const auto isListed = [&players](const std::string& uID) {
        return std::ranges::any_of(players, [&uID](const PlayerState& player) { return player.s_uID == uID; });
    };
    if (!isListed(s_selfID)) return;

    for (const PlayerState& player : players) {
        PlayerState& stored = FindOrAddPlayer(player.s_uID);
        if (full || !IsSelf(player.s_uID)) ApplyPlayerData(stored, player, full);
        MakeBoard(stored);
    }
    for (size_t i = l_players.size(); i-- > 0;) {
        const std::string uID = l_players[i]->s_uID;
        if (isListed(uID)) continue;
        Log::Info("Remove player: {}", uID);
        m_gc()->gc_ghost->RemoveGhostEntry(uID);
        l_players.erase(l_players.begin() + static_cast<std::ptrdiff_t>(i));
    }
    OnSyncMetaData();
    Log::Info("Update Player List: {}", l_players.size());
}

// --- Bombs

BombState* GC_Multiplayer::GetBombByID(int bID) {
    const auto found = std::ranges::find(room.l_bombs, bID, &BombState::i_bID);
    return found == room.l_bombs.end() ? nullptr : &*found;
}

bool GC_Multiplayer::BombBelongsTo(int bID, const std::string& uID) const {
    const PlayerState* player = GetPlayerByID(uID);
    return player && GameUtils::BombBelongsTo(bID, player->i_index);
}

void GC_Multiplayer::AddOrUpdateBomb(int bID, float timer, int charge) {
    BombState* bomb = GetBombByID(bID);
    if (!bomb) bomb = &room.l_bombs.emplace_back();
    *bomb = {bID, timer, charge};
}

void GC_Multiplayer::AddUnknownBombs(const TileMap& tileMap) {
    for (const std::vector<Tile>& column : tileMap.ll_tiles) {
        for (const Tile& tile : column) {
            if (tile.level == Tile::LEVEL_BOMB && !GetBombByID(tile.bID)) AddOrUpdateBomb(tile.bID, 0, 0);
        }
    }
}

void GC_Multiplayer::RemoveBomb(int bID) {
    std::erase_if(room.l_bombs, [bID](const BombState& bomb) { return bomb.i_bID == bID; });
}

}  // namespace GC
