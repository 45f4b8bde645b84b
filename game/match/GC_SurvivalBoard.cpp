// Changes on the boards: landing objects, explosions and the effects of merges.
#include "engine/base/Random.h"
#include "game/match/GC_AI.h"
#include "game/match/GC_Ghost.h"
#include "game/match/GC_GhostWriter.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/GC_Skill.h"
#include "game/match/GC_Survival.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/GameUtils.h"
#include "game/rules/GhostData.h"
#include "game/rules/MatchRules.h"
#include "game/rules/random/Picks.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/session/GameController.h"

namespace {

constexpr int NO_OWNER = -1;

}  // namespace

namespace GC {

// --- Changes outside a move

void GC_Survival::Publish(const std::string& uID, GhostEvent change) {
    m_gc()->gc_ghostWriter->WriteToEvent(std::move(change), uID);
    m_gc()->gc_ghostWriter->FinishWrite(false, uID);
}

void GC_Survival::PublishCreates(const std::string& uID, CreateEvent event) {
    if (m_gc()->gc_multiplayer->IsSelf(uID))
        GameController::OnCreate(event);
    else
        GC_Ghost::OnCreate(uID, event);
    Publish(uID, GhostEvent{.cr = std::move(event)});
}

void GC_Survival::PublishRemove(const std::string& uID, int x, int y, RemoveType type) {
    GC_TileMap& rules = m_gc()->gc_tileMap;
    TileMap& tileMap = *rules.TileMapOf(uID);
    m_gc()->gc_ghostWriter->WriteToSync(uID);
    GhostEvent change;
    if (tileMap.GetTile(x, y).level == Tile::LEVEL_BOMB)
        change.rm = GhostEvent::_rm{x, y};
    else
        change.rs = GhostEvent::_rs{x, y};

    RemoveEvent event;
    GC_TileMap::RemoveTiles(tileMap, *rules.TileInstanceOf(uID), {{x, y}}, event.l_removes, type);
    if (m_gc()->gc_multiplayer->IsSelf(uID))
        GameController::OnRemove(event);
    else
        GC_Ghost::OnRemove(uID, event);
    Publish(uID, std::move(change));
}

void GC_Survival::AddIdlePenalty(const std::string& uID, TileMap& tileMap) {
    GC_TileMap& rules = m_gc()->gc_tileMap;
    m_gc()->gc_ghostWriter->WriteToSync(uID);
    std::vector<Cell> cells;
    Tarvik::Utils::PickFromList(_l_emptyTiles, Tuning().i_surv_idle2building_count, cells);
    CreateEvent event;
    for (const Cell cell : cells) {
        const int level = Random::Shared().Value() < GameSettings::Instance().f_genLvl2Chance ? 2 : 1;
        rules.AddTile(tileMap, *rules.TileInstanceOf(uID), cell.x, cell.y, level, event.l_creates);
    }
    PublishCreates(uID, std::move(event));
}

// --- Landing

// Nothing changes, but the server checks whether everything has landed.
void GC_Survival::TellHit(const std::string& uID, const Tile& diamond) {
    GhostEvent change;
    change.cr.emplace().l_creates.emplace_back().Init(diamond.ID, diamond.x, diamond.y, diamond.level,
                                                      CreateType::Normal, NO_OWNER);
    m_gc()->gc_ghostWriter->WriteToSync(uID);
    Publish(uID, std::move(change));
}

void GC_Survival::AddStone(const std::string& to, int x, int y, int stoneLevel, int stoneBelong, CreateType type,
                           MoveArg* mvArg) {
    if (!m_gc()->gc_multiplayer->IsAuthoritative(to)) return;
    GC_TileMap& rules = m_gc()->gc_tileMap;
    TileMap* tileMap = rules.TileMapOf(to);
    if (!tileMap || !tileMap->HasCell(x, y)) return;
    const Tile& tile = tileMap->GetTile(x, y);
    if (tile.level == Tile::LEVEL_DIAMOND) return TellHit(to, tile);

    if (tile.level == Tile::LEVEL_BOMB) {
        ExplodeBomb(to, x, y);
    } else {
        const int level = MatchRules::LevelAfterStone(tile, stoneLevel);
        const int owner = level == Tile::LEVEL_DIAMOND ? NO_OWNER : stoneBelong;
        TileInstances& tileInstances = *rules.TileInstanceOf(to);
        if (mvArg) {
            rules.AddTile(*tileMap, tileInstances, x, y, level, mvArg->_creates, type, owner);
        } else {
            m_gc()->gc_ghostWriter->WriteToSync(to);
            CreateEvent event;
            rules.AddTile(*tileMap, tileInstances, x, y, level, event.l_creates, type, owner);
            PublishCreates(to, std::move(event));
        }
    }
    m_gc()->gc_ai->ResetTimer(to, false);
}

void GC_Survival::AddBomb(const std::string& to, int x, int y, int bID, float timer, CreateType type) {
    GC_Multiplayer& match = *m_gc()->gc_multiplayer;
    const PlayerState* player = match.GetPlayerByID(to);
    TileMap* tileMap = player ? m_gc()->gc_tileMap.TileMapOf(to) : nullptr;
    if (!tileMap || !tileMap->HasCell(x, y)) return;
    // The bomb has returned to its creator, who can pass it on earlier.
    match.AddOrUpdateBomb(bID, timer, GameUtils::BombBelongsTo(bID, player->i_index) ? player->i_cLvl + 2 : 0);
    if (!match.IsAuthoritative(to)) return;

    const Tile& tile = tileMap->GetTile(x, y);
    if (tile.level == Tile::LEVEL_DIAMOND) {
        match.RemoveBomb(bID);
        ExplodeBomb(to, x, y);
    } else {
        if (tile.level == Tile::LEVEL_BOMB) match.RemoveBomb(tile.bID);
        m_gc()->gc_ghostWriter->WriteToSync(to);
        CreateEvent event;
        m_gc()->gc_tileMap.AddBomb(*tileMap, *m_gc()->gc_tileMap.TileInstanceOf(to), x, y, Tile::LEVEL_BOMB,
                                   event.l_creates, bID, type);
        PublishCreates(to, std::move(event));
    }
    m_gc()->gc_ai->ResetTimer(to, false);
}

// The others wait for the message, as for stones and bombs: between which slides it lands depends on the client.
void GC_Survival::LandFlask(const PassState& pass) {
    const GC_Multiplayer& match = *m_gc()->gc_multiplayer;
    if (pass.type == PassState::Type::Flask_A)
        return m_gc()->gc_skill->ApplyFlaskA(pass.s_to, pass.x_to, pass.y_to, pass.s_from);
    const TileMap* tileMap = match.IsAuthoritative(pass.s_to) ? m_gc()->gc_tileMap.TileMapOf(pass.s_to) : nullptr;
    if (!tileMap || !tileMap->HasCell(pass.x_to, pass.y_to)) return;

    const int type = static_cast<int>(pass.type) - static_cast<int>(PassState::Type::Flask_A);
    const GhostEvent::_fl flask{type, pass.i_stype, pass.x_to, pass.y_to, pass.belong};
    m_gc()->gc_ghostWriter->WriteToSync(pass.s_to);
    ApplyFlask(pass.s_to, flask);
    Publish(pass.s_to, GhostEvent{.fl = flask});
}

void GC_Survival::ApplyFlask(const std::string& to, const GhostEvent::_fl& flask) {
    GC_TileMap& rules = m_gc()->gc_tileMap;
    GC_Skill& skills = *m_gc()->gc_skill;
    TileMap& tileMap = *rules.TileMapOf(to);
    TileInstances& tileInstances = *rules.TileInstanceOf(to);
    const bool isSelf = m_gc()->gc_multiplayer->IsSelf(to);
    if (flask.type == MatchRules::FLASK_B) {
        RemoveEvent event;
        skills.ApplyFlaskB(to, tileMap, tileInstances, event.l_removes, flask.x, flask.y, flask.stype);
        isSelf ? GameController::OnRemove(event) : GC_Ghost::OnRemove(to, event);
    } else {
        UpgradeEvent event;
        skills.ApplyFlaskC(to, tileMap, tileInstances, event.l_upgrades, flask.x, flask.y, flask.stype, flask.from);
        isSelf ? GameController::OnUpgrade(event) : GC_Ghost::OnUpgrade(to, event);
    }
}

// --- Explosions. Adjacent bombs explode too.

void GC_Survival::ExplodeBomb(const std::string& to, int x, int y) {
    GC_Multiplayer& match = *m_gc()->gc_multiplayer;
    TileMap* tileMap = match.HasPlayerByID(to) ? m_gc()->gc_tileMap.TileMapOf(to) : nullptr;
    if (!tileMap) return;
    const int bID = tileMap->GetTile(x, y).bID;
    const int owner = bID < 0 ? NO_OWNER : GameUtils::Bomb2Index(bID);
    match.RemoveBomb(bID);
    PublishRemove(to, x, y, RemoveType::Normal);
    for (const Cell cell : {Cell{x - 1, y}, Cell{x + 1, y}, Cell{x, y - 1}, Cell{x, y + 1}}) {
        AddStone(to, cell.x, cell.y, Tuning().i_surv_stone_init_lvl, owner, CreateType::Normal);
    }
    AnnounceExplosion(to, x, y);
}

void GC_Survival::AnnounceExplosion(const std::string& to, int x, int y) const {
    const GC_Multiplayer& match = *m_gc()->gc_multiplayer;
    const PlayerState *self = match.selfPlayer(), *player = match.GetPlayerByID(to);
    if (!self || !player) return;
    OnExplodeBomb(to, GameUtils::GetRelativeIndex(self->i_index, player->i_index), GameUtils::Tile2Int(x, y));
}

// --- After a slide

void GC_Survival::AddTile(const std::string& uID, std::vector<CreateEventInfo>& creates) {
    const GC_Multiplayer& match = *m_gc()->gc_multiplayer;
    GC_TileMap& rules = m_gc()->gc_tileMap;
    TileMap& tileMap = *rules.TileMapOf(uID);
    const auto tile = MatchRules::DrawTile(tileMap, match.room.f_startTime, match.GetPlayerByID(uID)->i_index);
    if (tile)
        rules.AddTile(tileMap, *rules.TileInstanceOf(uID), tile->m_cell.x, tile->m_cell.y, tile->i_level, creates);
}

void GC_Survival::UpdateStoneFromMerges(TileMap& tileMap, TileInstances& tileInstances, MoveArg& mvArg,
                                        const std::string& uID) {
    if (m_gc()->m_mode != GameMode::Survival) return;
    PlayerState* player = m_gc()->gc_multiplayer->GetPlayerByID(uID);
    if (player) player->f_idleTimer = 0;
    MatchRules::ApplyMerges(tileMap, tileInstances, mvArg, player ? player->s_cID : "");
    if (m_gc()->gc_multiplayer->IsAuthoritative(uID)) ChargeBombs(tileMap, uID);
}

void GC_Survival::ChargeBombs(TileMap& tileMap, const std::string& uID) {
    if (m_gc()->gc_time.f_time <= 0) return;
    for (const std::vector<Tile>& column : tileMap.ll_tiles) {
        for (const Tile& tile : column) {
            BombState* bomb = tile.level == Tile::LEVEL_BOMB ? m_gc()->gc_multiplayer->GetBombByID(tile.bID) : nullptr;
            if (!bomb || ++bomb->i_charge < Tuning().i_surv_bomb_pass_swipes) continue;
            bomb->i_charge = 0;
            PassBomb(uID, tile.bID, tile.x, tile.y, false);
        }
    }
}

}  // namespace GC
