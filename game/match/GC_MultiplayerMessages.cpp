// Messages between the match and the room.
#include "engine/base/Log.h"
#include "game/match/GC_Ghost.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/GC_Skill.h"
#include "game/match/GC_Survival.h"
#include "game/rules/Messages.h"
#include "game/session/GameController.h"

#include <algorithm>

namespace GC {

void GC_Multiplayer::SendGhostData(const NetMessage_SYNC& message) {
    if (OnSendGhostData) OnSendGhostData(message);
}

void GC_Multiplayer::SendSkill(const std::string& uID, const std::string& ID, int lvl,
                               const std::vector<int>& players) {
    if (OnSendSkill) OnSendSkill({.uID = uID, .ID = ID, .lvl = lvl, .players = players});
}

void GC_Multiplayer::SendPassStone(const NetMessage_SRV_PASS_STONE& message) {
    if (OnSendPassStone) OnSendPassStone(message);
}

void GC_Multiplayer::SendPassBomb(const NetMessage_SRV_PASS_BOMB& message) {
    if (OnSendPassBomb) OnSendPassBomb(message);
}

void GC_Multiplayer::SendPassFlask(const NetMessage_SRV_PASS_FLASK& message) {
    if (OnSendPassFlask) OnSendPassFlask(message);
}

void GC_Multiplayer::SendChar(const std::string& uID, const std::string& cID) {
    PlayerState* player = GetPlayerByID(uID);
    if (!player) return;
    player->s_cID = cID;
    if (OnSendChar) OnSendChar({.uID = uID, .cID = cID});
    OnSyncMetaData();
}

void GC_Multiplayer::SendName(const std::string& name) {
    PlayerState* self = selfPlayer();
    if (!self) return;
    self->s_name = name;
    if (OnSetName) OnSetName(name);
}

void GC_Multiplayer::SendVoteRestart() {
    PlayerState* self = selfPlayer();
    if (!self || std::exchange(self->b_votedRestart, true)) return;
    if (OnVoteRestart) OnVoteRestart();
}

// --- From the room

void GC_Multiplayer::ReceiveGhostData(const std::string& uID, const GhostData& data) {
    if (IsAuthoritative(uID)) return;
    PlayerState* player = GetPlayerByID(uID);
    const bool isOwners = player && !player->b_finished && !player->b_disconnected;
    if (isOwners) player->f_finish = std::clamp(data.t, 0.0f, m_gc()->gc_time.f_time);
    m_gc()->gc_ghost->ReceiveGhostData(uID, data);
}

void GC_Multiplayer::CorrectBoard(const std::string& uID, const GhostSync& sync) {
    Log::Warning("match: the server corrects the board of {}", uID);
    if (IsSelf(uID)) {
        m_gc()->gc_tileMap.SyncSelf({.ID = uID, .sync = sync});
        AddUnknownBombs(m_gc()->gc_tileMap.self_tileMap);
        m_gc()->gc_stack.Init();
        GameController::OnGameStart_Rejoin();
    } else {
        GhostData data;
        data.sync = sync;
        m_gc()->gc_ghost->SyncGhostData(uID, data);
    }
    SendSnapshot(uID);
}

void GC_Multiplayer::ReceiveSkill(const NetMessage_SKILL& message) {
    m_gc()->gc_skill->ReceiveSkill(message.uID, message.ID, message.lvl, message.players);
    OnReceiveSkill(message.uID, message);
}

void GC_Multiplayer::ReceivePassStone(const NetMessage_SRV_PASS_STONE& message) {
    m_gc()->gc_surv->ReceivePassStone(message);
    OnReceivePassStone(message);
}

void GC_Multiplayer::ReceivePassBomb(const NetMessage_SRV_PASS_BOMB& message) {
    m_gc()->gc_surv->ReceivePassBomb(message);
    OnReceivePassBomb(message);
}

void GC_Multiplayer::ReceivePassFlask(const NetMessage_SRV_PASS_FLASK& message) {
    m_gc()->gc_surv->ReceivePassFlask(message);
    OnReceivePassFlask(message);
}

// --- Rejoining

std::vector<GhostIDSync_Serialized> GC_Multiplayer::GetCurrentGhostSyncs() const {
    std::vector<GhostIDSync_Serialized> syncs;
    for (const Player& player : l_players) {
        const TileMap* tileMap = m_gc()->gc_tileMap.TileMapOf(player->s_uID);
        if (!tileMap) continue;
        GhostIDSync sync{.ID = player->s_uID, .sync = {}};
        tileMap->ToData(sync.sync.lvls, sync.sync.ids, sync.sync.bids, sync.sync.belong);
        syncs.push_back(sync.Serialize());
    }
    return syncs;
}

NetMessage_SRV_REJOIN GC_Multiplayer::GetRejoinMsg() const {
    NetMessage_SRV_REJOIN message{.l_sync = GetCurrentGhostSyncs(), .room = room, .l_players = {}};
    for (const Player& player : l_players) message.l_players.push_back(*player);
    return message;
}

void GC_Multiplayer::Rejoin(const NetMessage_SRV_REJOIN& message) {
    for (const PlayerState& player : message.l_players) AddPlayer(player, player.i_index);
    SyncGhosts(message.l_sync);
    if (const PlayerState* self = selfPlayer())
        m_gc()->gc_tileMap.SetSize(m_gc()->gc_tileMap.self_tileMap, self->s_cID);
    for (const GhostIDSync_Serialized& sync : message.l_sync) {
        GhostIDSync own;
        if (IsSelf(sync.ID) && own.Deserialize(sync)) m_gc()->gc_tileMap.SyncSelf(own);
    }
    if (message.room) room = *message.room;
}

void GC_Multiplayer::SyncGhosts(const std::vector<GhostIDSync_Serialized>& syncs) {
    for (const GhostIDSync_Serialized& entry : syncs) {
        GhostIDSync sync;
        if (IsSelf(entry.ID) || !sync.Deserialize(entry)) continue;
        GhostData data;
        data.sync = sync.sync;
        m_gc()->gc_ghost->SyncGhostData(entry.ID, data);
    }
}

}  // namespace GC
