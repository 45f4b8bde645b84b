#include "game/match/GC_Skill.h"

#include "engine/base/Clock.h"
#include "game/match/GC_AI.h"
#include "game/match/GC_Ghost.h"
#include "game/match/GC_GhostWriter.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/GC_Survival.h"
#include "game/model/player/GameUtils.h"
#include "game/model/shell/Callback.h"
#include "game/model/sound/AudioSet.h"
#include "game/rules/MatchRules.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/session/GameController.h"

#include <algorithm>

namespace {

// Exchanges the cells that both boards have; the edge of a larger board stays.
void ExchangeTiles(TileMap& a, TileMap& b) {
    for (int x = 0; x < std::min(a.size_x, b.size_x); ++x) {
        for (int y = 0; y < std::min(a.size_y, b.size_y); ++y) std::swap(a.GetTile(x, y), b.GetTile(x, y));
    }
}

// After an exchange: rebuilds the id map and renames duplicate ids.
void RebuildIDMap(TileMap& tileMap, TileInstances& tileInstances, int newcomers) {
    tileInstances.Clear();
    for (const std::vector<Tile>& column : tileMap.ll_tiles) {
        for (const Tile& tile : column) {
            if (!tile.b_empty()) tileMap.ReserveID(tile.ID);
        }
    }
    const auto bind = [&](bool isNewcomer) {
        for (std::vector<Tile>& column : tileMap.ll_tiles) {
            for (Tile& tile : column) {
                if (tile.b_empty() || isNewcomer != (tile.x < newcomers && tile.y < newcomers)) continue;
                if (tileInstances.Contains(tile.ID)) tile.ID = std::to_string(tileMap.i_ID_index++);
                tileInstances.Set(tile.ID, tile.Position());
            }
        }
    };
    bind(true);
    bind(false);
}

}  // namespace

namespace GC {

// --- Active skills

void GC_Skill::Update() {
    for (ActiveSkill& active : l_activeSkills) active.timer -= Clock::FrameTime();
    std::erase_if(l_activeSkills, [](const ActiveSkill& active) { return active.timer <= 0; });
}

bool GC_Skill::IsSkillActive(std::string_view ID) const { return GetActiveSkill(ID) != nullptr; }

bool GC_Skill::IsSkillActive(const std::string& uID, std::string_view ID) const { return Find(uID, ID) != nullptr; }

const ActiveSkill* GC_Skill::GetActiveSkill(std::string_view ID) const {
    return l_activeSkills.empty() ? nullptr : Find(m_gc()->gc_multiplayer->s_selfID, ID);
}

const ActiveSkill* GC_Skill::Find(const std::string& uID, std::string_view ID) const {
    const auto found = std::ranges::find_if(l_activeSkills, [&](const ActiveSkill& active) {
        return active.skill.ID == ID && std::ranges::find(active.l_IDs, uID) != active.l_IDs.end();
    });
    return found == l_activeSkills.end() ? nullptr : &*found;
}

// --- Using skills

void GC_Skill::UseSkill(const std::string& uID, const std::string& ID, int lvl) {
    m_gc()->gc_multiplayer->RunAfterMove([=, this] {
        std::vector<int> players;
        if (ID == Skill::lunard) {
            const PlayerState* caster = m_gc()->gc_multiplayer->GetPlayerByID(uID);
            const PlayerState* other = caster ? m_gc()->gc_surv->GetNextPlayer(*caster) : nullptr;
            if (other) players.push_back(other->i_index);
        }
        ApplyAndSend(uID, ID, lvl, players);
    });
}

void GC_Skill::UseSkill(const std::string& uID, const std::string& ID, MoveArg& mvArg, int lvl) {
    const PlayerState* caster = m_gc()->gc_multiplayer->GetPlayerByID(uID);
    TileMap* tileMap = caster ? m_gc()->gc_tileMap.TileMapOf(uID) : nullptr;
    if (!tileMap) return;
    std::vector<int> players;
    if (ID == Skill::hathren) {
        const std::vector<MatchRules::TakenStone> stones =
            MatchRules::RemoveHathPattern(*tileMap, *m_gc()->gc_tileMap.TileInstanceOf(uID), mvArg, lvl);
        for (const MatchRules::TakenStone& stone : stones) {
            m_gc()->gc_surv->PassStone(uID, stone.m_cell.x, stone.m_cell.y, stone.i_points, caster->i_index);
        }
        if (!stones.empty()) players.push_back(1);
    }
    m_gc()->gc_multiplayer->RunAfterMove([=, this] { ApplyAndSend(uID, ID, lvl, players); });
}

// The other machines call ReceiveSkill when the message arrives; this machine calls it here, after the message: the
// exchanged boards are sent, too.
void GC_Skill::ApplyAndSend(const std::string& uID, const std::string& ID, int lvl, const std::vector<int>& players) {
    m_gc()->gc_multiplayer->SendSkill(uID, ID, lvl, players);
    ReceiveSkill(uID, ID, lvl, players);
    OnUseSkill(uID, ID, lvl, players);
}

void GC_Skill::ReceiveSkill(const std::string& uID, const std::string& ID, int lvl, const std::vector<int>& players) {
    std::vector<int> reached = players;
    if (ID == Skill::quiller) ReverseSwipes(uID, lvl);
    if (ID == Skill::lunard) ExchangeBoards(uID, reached);
    Tarvik::Utils::Callback(OnReceiveSkill, uID, ID, lvl, reached);
}

// --- Quiller

void GC_Skill::ReverseSwipes(const std::string& uID, int lvl) {
    const float seconds = static_cast<float>(lvl) + 2;
    ActiveSkill others{.l_IDs = {}, .skill = {.ID = Skill::quiller, .lvl = lvl}, .timer = seconds};
    for (const GC_Multiplayer::Player& player : m_gc()->gc_multiplayer->l_players) {
        if (player->s_uID != uID) others.l_IDs.push_back(player->s_uID);
    }
    l_activeSkills.push_back(others);
    l_activeSkills.push_back({.l_IDs = {uID}, .skill = {.ID = Skill::quiller_self, .lvl = lvl}, .timer = seconds});
    for (const std::string& other : others.l_IDs) m_gc()->gc_ai->ResetTimer(other, false);
}

void GC_Skill::UpdateMergesQuiller(const MoveArg& mvArg, const std::string& uID) {
    if (l_activeSkills.empty()) return;
    const int points = MatchRules::CountGoodMerges(mvArg);
    if (points == 0) return;
    const GC_Multiplayer& match = *m_gc()->gc_multiplayer;
    GC_GhostWriter& writer = *m_gc()->gc_ghostWriter;
    for (const GC_Multiplayer::Player& player : match.l_players) {
        const std::string& damaged = player->s_uID;
        const bool isHit = damaged != uID && match.IsAuthoritative(damaged) &&
                           IsSkillActive(damaged, Skill::quiller_self) &&
                           m_gc()->gc_tileMap.TileMapOf(damaged)->HasStone();
        if (!isHit) continue;
        writer.WriteToSync(damaged);
        ChipStones(damaged, points);
        writer.WriteToEvent(GhostEvent{.damage = points}, damaged);
        writer.FinishWrite(false, damaged);
    }
}

void GC_Skill::ChipStones(const std::string& uID, int points) {
    TileMap* tileMap = m_gc()->gc_tileMap.TileMapOf(uID);
    if (!tileMap) return;
    MoveArg chips;
    MatchRules::ChipStones(*tileMap, *m_gc()->gc_tileMap.TileInstanceOf(uID), points, chips._levels, chips._removes);
    MoveEvent event;
    event.Init(MoveDirection::LEFT, chips);
    if (m_gc()->gc_multiplayer->IsSelf(uID)) {
        for (size_t i = 0; i < chips._removes.size(); ++i) AudioSet::playSFX("skill_zdk_stone");
        GameController::OnMove(event);
    } else {
        GC_Ghost::OnMove(uID, event);
    }
}

// --- Lunard

// All clients use the seat chosen by the sender: near a change of direction they would choose different ones.
void GC_Skill::ExchangeBoards(const std::string& uID, std::vector<int>& players) {
    GC_Multiplayer& match = *m_gc()->gc_multiplayer;
    GC_TileMap& rules = m_gc()->gc_tileMap;
    PlayerState* caster = match.GetPlayerByID(uID);
    if (!caster) return;
    PlayerState* other =
        players.empty() ? m_gc()->gc_surv->GetNextPlayer(*caster) : match.GetPlayerByIndex(players.front());
    if (!other || other == caster) return;
    players = {other->i_index};
    TileMap *casters = rules.TileMapOf(uID), *others = rules.TileMapOf(other->s_uID);
    if (!casters || !others) return;

    std::swap(caster->s_theme, other->s_theme);
    ExchangeTiles(*casters, *others);
    const int side = std::min(casters->size_x, others->size_x);
    for (const PlayerState* player : {caster, other}) {
        RebuildIDMap(*rules.TileMapOf(player->s_uID), *rules.TileInstanceOf(player->s_uID), side);
        LockBoard(*player);
        m_gc()->gc_ghost->TellExchange(player->s_uID);
    }
}

// Gives the player time to look at the new board. The undo history belongs to the old one.
void GC_Skill::LockBoard(const PlayerState& player) {
    if (m_gc()->gc_multiplayer->IsSelf(player.s_uID)) {
        m_gc()->gc_input.Clear();
        m_gc()->gc_tileMap.f_timer = 1;
        m_gc()->gc_stack.l_stack.Clear();
        return;
    }
    if (GhostPlayer* ghost = m_gc()->gc_ghost->GetPlayer(player.s_uID)) ghost->l_stack.Clear();
    const auto thinking = m_gc()->gc_ai->d_thinkTimer.find(player.s_uID);
    if (thinking != m_gc()->gc_ai->d_thinkTimer.end()) thinking->second.timer += 2;
}

// --- Flasks

void GC_Skill::ApplyFlaskA(const std::string& to, int x, int y, const std::string& from) {
    Tarvik::Utils::Callback(OnFlaskA, to, x, y, from);
}

void GC_Skill::ApplyFlaskB(const std::string& to, TileMap& tileMap, TileInstances& tileInstances,
                           std::vector<RemoveEventInfo>& removes, int x, int y, int stype) {
    const std::vector<Cell> line = MatchRules::LineOfFlaskB(tileMap, x, y, stype);
    for (const Cell cell : line) {
        const Tile& tile = tileMap.GetTile(cell);
        if (tile.level == Tile::LEVEL_BOMB) m_gc()->gc_multiplayer->RemoveBomb(tile.bID);
    }
    GC_TileMap::RemoveTiles(tileMap, tileInstances, line, removes, RemoveType::Flask_B);
    for (const Cell cell : line) Tarvik::Utils::Callback(OnFlaskB, to, cell.x, cell.y, stype);
}

void GC_Skill::ApplyFlaskC(const std::string& to, TileMap& tileMap, TileInstances& tileInstances,
                           std::vector<UpgradeEventInfo>& upgrades, int x, int y, int stype, int from) {
    const PlayerState* thrower = m_gc()->gc_multiplayer->GetPlayerByIndex(from);
    const int lost = MatchRules::LevelsLostByFlaskC(thrower ? thrower->i_cLvl : 1);
    const MatchRules::FlaskTarget hit = MatchRules::TargetOfFlaskC(tileMap, x, y, stype);
    if (hit.b_isHit) {
        const int level = MatchRules::LevelAfterFlaskC(tileMap.GetTile(hit.m_cell).level, lost);
        GC_TileMap::UpgradeTile(tileMap, tileInstances, hit.m_cell.x, hit.m_cell.y, upgrades, level,
                                UpgradeType::Flask_C);
    }
    Tarvik::Utils::Callback(OnFlaskC, to, hit.m_cell.x, hit.m_cell.y, hit.m_direction);
}

}  // namespace GC
