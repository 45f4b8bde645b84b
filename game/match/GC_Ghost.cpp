#include "game/match/GC_Ghost.h"

#include "game/match/GC_Character.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/GC_Skill.h"
#include "game/match/GC_Survival.h"
#include "game/rules/GhostData.h"
#include "game/session/GameController.h"

#include <algorithm>

namespace GC {

// --- List of boards

void GC_Ghost::Init() {
    l_IDs.clear();
    d_players.clear();
}

void GC_Ghost::Update() {
    for (const auto& [id, player] : d_players) {
        if (player->b_isExchanged && m_gc()->gc_multiplayer->IsAuthoritative(id)) TellExchange(id);
    }
}

void GC_Ghost::CreateGhostEntry(const std::string& id) {
    const PlayerState* state = m_gc()->gc_multiplayer->GetPlayerByID(id);
    if (!state) return;
    auto player = std::make_unique<GhostPlayer>();
    player->s_ID = id;
    m_gc()->gc_tileMap.SetSize(player->tileMap, state->s_cID);
    d_players[id] = std::move(player);
    if (std::ranges::find(l_IDs, id) == l_IDs.end()) l_IDs.push_back(id);
}

void GC_Ghost::RemoveGhostEntry(const std::string& id) {
    std::erase(l_IDs, id);
    d_players.erase(id);
}

GhostPlayer* GC_Ghost::GetPlayer(const std::string& id) {
    const auto found = d_players.find(id);
    return found == d_players.end() ? nullptr : found->second.get();
}

void GC_Ghost::TellExchange(const std::string& id) {
    GC_Multiplayer& match = *m_gc()->gc_multiplayer;
    if (GhostPlayer* player = GetPlayer(id)) player->b_isExchanged = !match.IsAuthoritative(id);
    match.SendSnapshot(id);
}

// --- Messages from the owners

void GC_Ghost::ReceiveGhostData(const std::string& id, const GhostData& data) {
    if (!m_gc()->gc_multiplayer->IsAuthoritative(id)) SyncGhostData(id, data);
}

void GC_Ghost::SyncGhostData(const std::string& id, const GhostData& data) {
    if (id.empty()) return;
    if (!HasGhostEntry(id)) CreateGhostEntry(id);
    if (GhostPlayer* player = GetPlayer(id)) ProcessData(*player, data);
}

void GC_Ghost::ProcessData(GhostPlayer& player, const GhostData& data) {
    const std::string id = player.s_ID;  // a copy, because a listener may remove the board
    if (player.b_isExchanged && !data.sync) return;
    player.b_isExchanged = false;
    if (data.sync) Sync(player, *data.sync);
    if (data.ev && GetPlayer(id) == &player) Apply(player, *data.ev);
    OnProcessData(id, data);
}

void GC_Ghost::Sync(GhostPlayer& player, const GhostSync& sync) {
    player.i_score = sync.score;
    player.tileMap.Sync(sync, player.d_tileInstances);
    m_gc()->gc_multiplayer->AddUnknownBombs(player.tileMap);  // this client may take over the board
    OnSync(player.s_ID);
}

// A message contains one change: apply the first one present.
void GC_Ghost::Apply(GhostPlayer& player, const GhostEvent& ev) {
    if (ev.mv) return Slide(player, ev);
    if (ev.cr) return Create(player, *ev.cr);
    if (ev.rw) return Rewind(player);
    if (ev.rm) return RemoveBomb(player, {ev.rm->x, ev.rm->y});
    if (ev.rs) return RemoveStone(player, {ev.rs->x, ev.rs->y});
    if (ev.fl) return m_gc()->gc_surv->ApplyFlask(std::string(player.s_ID), *ev.fl);
    if (ev.damage > 0) return m_gc()->gc_skill->ChipStones(std::string(player.s_ID), ev.damage);
    if (ev.rn) {
        std::vector<Cell> low;
        for (const std::vector<Tile>& column : player.tileMap.ll_tiles) {
            for (const Tile& tile : column) {
                if (!tile.b_empty() && tile.level <= 2) low.push_back(tile.Position());
            }
        }
        return Remove(player, low, RemoveType::Normal);
    }
    if (ev.ug) return Upgrade(player, {ev.ug->x, ev.ug->y});
    if (ev.retry) {
        player.l_stack.Clear();
        return OnRetry(player.s_ID);
    }
    ev.finish ? OnFinish(player.s_ID) : OnStart(player.s_ID);
}

// --- Slides, calculated as on the owner's client except for random results

void GC_Ghost::Slide(GhostPlayer& player, const GhostEvent& ev) {
    GameController& session = *m_gc();
    TileMap& tileMap = player.tileMap;
    TileInstances& tileInstances = player.d_tileInstances;
    MoveArg& arg = player.m_mvArg.Init();
    session.gc_tileMap.MoveTiles(&player, tileMap, tileInstances, ev.mv->dir, arg._moves, arg._movedCol, arg._movedRow);
    if (ev.cr) {
        for (const CreateEventInfo& told : ev.cr->l_creates) {
            if (!tileMap.HasCell(told.x, told.y)) continue;
            session.gc_tileMap.AddTile(tileMap, tileInstances, told.x, told.y, told.level, arg._creates, told.type,
                                       told.belong > 0 ? told.belong : -1);
        }
    }
    session.gc_surv->UpdateStoneFromMerges(tileMap, tileInstances, arg, player.s_ID);
    session.gc_char->UpdateMerges(tileMap, tileInstances, arg, player.s_ID);
    session.gc_char->UpdateMergesAfter(tileMap, tileInstances, arg, player.s_ID);
    session.gc_surv->UpdateStoneFromMergesAfter(tileMap, tileInstances, arg, player.s_ID);

    const MoveEvent& event = player.NextMoveEvent().Init(ev.mv->dir, arg);
    player.l_stack.Add().mov = event;
    for (const std::vector<Tile>& column : tileMap.ll_tiles) {
        for (const Tile& tile : column) {
            if (BombState* bomb =
                    tile.level == Tile::LEVEL_BOMB ? session.gc_multiplayer->GetBombByID(tile.bID) : nullptr)
                ++bomb->i_charge;
        }
    }
    const std::string id = player.s_ID;
    OnMove(id, event);
    session.gc_skill->UpdateMergesQuiller(arg, id);
}

// --- Tiles added and removed between slides

void GC_Ghost::Create(GhostPlayer& player, const CreateEvent& told) {
    CreateEvent event;
    for (const CreateEventInfo& info : told.l_creates) {
        if (!player.tileMap.HasCell(info.x, info.y)) continue;
        if (info.level == Tile::LEVEL_BOMB) {
            PlaceBomb(player, info, event.l_creates);
        } else {
            m_gc()->gc_tileMap.AddTile(player.tileMap, player.d_tileInstances, info.x, info.y, info.level,
                                       event.l_creates, CreateType::Normal, info.belong > 0 ? info.belong : -1);
        }
    }
    player.l_stack.Add().cre = event;
    OnCreate(player.s_ID, event);
}

void GC_Ghost::PlaceBomb(GhostPlayer& player, const CreateEventInfo& told, std::vector<CreateEventInfo>& creates) {
    GC_Multiplayer& match = *m_gc()->gc_multiplayer;
    const Tile& there = player.tileMap.GetTile(told.x, told.y);
    if (there.level == Tile::LEVEL_BOMB && there.bID != told.bID) match.RemoveBomb(there.bID);
    m_gc()->gc_tileMap.AddBomb(player.tileMap, player.d_tileInstances, told.x, told.y, told.level, creates, told.bID,
                               told.type);

    // It has landed, even if the local animation isn't finished.
    const auto flight = std::ranges::find(match.room.l_pass, told.bID, &PassState::s_bID);
    const BombState* bomb = match.GetBombByID(told.bID);
    const float burnt = bomb ? bomb->f_timer : 0;
    if (flight != match.room.l_pass.end()) {
        match.room.l_pass.erase(flight);
        m_gc()->gc_surv->AddBomb(player.s_ID, told.x, told.y, told.bID, burnt, CreateType::Pass);
    } else if (!bomb) {
        match.AddOrUpdateBomb(told.bID, 0, 0);
    }
}

void GC_Ghost::Remove(GhostPlayer& player, const std::vector<Cell>& cells, RemoveType type) {
    RemoveEvent event;
    GC_TileMap::RemoveTiles(player.tileMap, player.d_tileInstances, cells, event.l_removes, type);
    player.l_stack.Add().rmv = event;
    OnRemove(player.s_ID, event);
}

// A bomb that is being passed has left the board; any other bomb has exploded.
void GC_Ghost::RemoveBomb(GhostPlayer& player, Cell cell) {
    if (!player.tileMap.HasCell(cell.x, cell.y)) return;
    const Tile& tile = player.tileMap.GetTile(cell);
    if (tile.level != Tile::LEVEL_BOMB) return;
    const std::string id = player.s_ID;
    const int bID = tile.bID;
    const bool hasLeft = m_gc()->gc_surv->IsPassingBomb(bID);
    Remove(player, {cell}, hasLeft ? RemoveType::Pass : RemoveType::Normal);
    if (hasLeft) return;
    m_gc()->gc_multiplayer->RemoveBomb(bID);
    m_gc()->gc_surv->AnnounceExplosion(id, cell.x, cell.y);
}

// Only bombs destroy diamonds.
void GC_Ghost::RemoveStone(GhostPlayer& player, Cell cell) {
    if (!player.tileMap.HasCell(cell.x, cell.y) || player.tileMap.GetTile(cell).b_empty()) return;
    const std::string id = player.s_ID;
    const bool isDiamond = player.tileMap.GetTile(cell).level == Tile::LEVEL_DIAMOND;
    Remove(player, {cell}, RemoveType::Normal);
    if (isDiamond) m_gc()->gc_surv->AnnounceExplosion(id, cell.x, cell.y);
}

void GC_Ghost::Upgrade(GhostPlayer& player, Cell cell) {
    if (!player.tileMap.HasCell(cell.x, cell.y) || player.tileMap.GetTile(cell).b_empty()) return;
    UpgradeEvent event;
    GC_TileMap::UpgradeTile(player.tileMap, player.d_tileInstances, cell.x, cell.y, event.l_upgrades, 0,
                            UpgradeType::Normal);
    player.l_stack.Add().upg = event;
    OnUpgrade(player.s_ID, event);
}

void GC_Ghost::Rewind(GhostPlayer& player) {
    const std::vector<EventStack> undone =
        GC_EventStack::Reverse(player.tileMap, player.d_tileInstances, player.l_stack, 1);
    OnReverse(player.s_ID, undone.empty() ? nullptr : &undone.front());
}

}  // namespace GC
