#include "game/match/GC_Character.h"

#include "engine/base/Random.h"
#include "game/match/GC_GhostWriter.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/GC_Skill.h"
#include "game/match/GC_Survival.h"
#include "game/model/player/GameUtils.h"
#include "game/model/shell/Callback.h"
#include "game/model/sound/AudioSet.h"
#include "game/records/Chars.h"
#include "game/rules/GhostData.h"
#include "game/rules/MatchRules.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/session/GameController.h"

namespace GC {

const std::vector<Cell>& GC_Character::FindTopMerges(const MoveArg& mvArg) {
    _l_merge_stone.clear();
    for (const MoveEventInfo& move : mvArg._moves) {
        const bool isTop = move.IsMerge() && move.toLevel == DebugSettings::Instance().i_surv_building2stone_lvl;
        if (isTop) _l_merge_stone.push_back({move.toX, move.toY});
    }
    return _l_merge_stone;
}

void GC_Character::UpdateMerges(TileMap& tileMap, TileInstances& tileInstances, MoveArg& mvArg,
                                const std::string& uID) {
    GC_Multiplayer& match = *m_gc()->gc_multiplayer;
    PlayerState* player = m_gc()->m_mode == GameMode::Survival ? match.GetPlayerByID(uID) : nullptr;
    if (!player) return;
    const std::vector<Cell>& merges = FindTopMerges(mvArg);
    if (merges.empty()) return;
    GC_Skill& skills = *m_gc()->gc_skill;
    const std::string& character = player->s_cID;
    if (!match.IsAuthoritative(uID)) {
        // Other clients apply the same rule to their copy, but only the owner's client sends what was thrown.
        if (character == Chars::hathren) MatchRules::RemoveHathPattern(tileMap, tileInstances, mvArg, Skill::LEVEL);
        return;
    }

    const std::string skill = Character::SkillOf(character);
    if (character == Chars::hathren) {
        skills.UseSkill(uID, skill, mvArg, Skill::LEVEL);
    } else if (character == Chars::quiller) {
        if (!skills.IsSkillActive(uID, Skill::quiller_self)) skills.UseSkill(uID, skill, Skill::LEVEL);
    } else if (character == Chars::renkin) {
        for (const Cell cell : merges) {
            m_gc()->gc_surv->PassNewBomb(uID, player->i_index + 4 * player->i_bombs++, cell.x, cell.y);
        }
        skills.UseSkill(uID, skill, Skill::LEVEL);
    } else if (character == Chars::baszel) {
        for (const Cell cell : merges) {
            const int type = Random::Shared().Int(0, 3), stype = Random::Shared().Int(0, 4);
            m_gc()->gc_surv->PassFlask(uID, cell.x, cell.y, type, stype);
        }
        skills.UseSkill(uID, skill, Skill::LEVEL);
    } else if (character == Chars::tolvaro) {
        skills.UseSkill(uID, skill, Skill::LEVEL);
    }
    Tarvik::Utils::Callback(OnBeginSkill, uID, character);
}

void GC_Character::UpdateMergesAfter(TileMap& /*tileMap*/, TileInstances& /*tileInstances*/, MoveArg& mvArg,
                                     const std::string& uID) {
    const GC_Multiplayer& match = *m_gc()->gc_multiplayer;
    PlayerState* player = m_gc()->m_mode == GameMode::Survival ? match.GetPlayerByID(uID) : nullptr;
    if (!player) return;
    const bool isOwner = match.IsAuthoritative(uID);
    if (player->s_cID == Chars::mirelle) {
        if (isOwner) PlaceStones(*player, mvArg);
        ChargeHole(*player, mvArg, isOwner);
    } else if (player->s_cID == Chars::lunard && isOwner && !FindTopMerges(mvArg).empty()) {
        m_gc()->gc_skill->UseSkill(uID, Character::SkillOf(player->s_cID), Skill::LEVEL);
    }
}

// --- Mirelle

// The move was already sent, so these stones need a message of their own.
void GC_Character::PlaceStones(const PlayerState& player, MoveArg& mvArg) {
    const auto told = static_cast<std::ptrdiff_t>(mvArg._creates.size());
    for (const Cell cell : FindTopMerges(mvArg)) {
        m_gc()->gc_surv->AddStone(player.s_uID, cell.x, cell.y, DebugSettings::Instance().i_surv_stone_init_lvl,
                                  player.i_index, CreateType::Skill, &mvArg);
    }
    if (told == std::ssize(mvArg._creates)) return;
    GhostEvent change;
    change.cr = CreateEvent{{mvArg._creates.begin() + told, mvArg._creates.end()}};
    m_gc()->gc_ghostWriter->WriteToEvent(std::move(change), player.s_uID);
    m_gc()->gc_ghostWriter->FinishWrite(false, player.s_uID);
}

// Every client counts, because another one may take over this board.
void GC_Character::ChargeHole(PlayerState& player, const MoveArg& mvArg, bool isOwner) {
    const int gained = MatchRules::CountDamage(mvArg);
    player.i_mirelle_charge += gained;

    const int needed = MatchRules::HoleCharge(player.i_cLvl);
    if (player.i_mirelle_charge >= needed) {
        player.i_mirelle_charge -= needed;
        if (!isOwner) return;
        m_gc()->gc_skill->UseSkill(player.s_uID, Character::SkillOf(player.s_cID), Skill::LEVEL);
        const int x = Random::Shared().Int(1, 3), y = Random::Shared().Int(1, 3);
        m_gc()->gc_surv->PassStoneToAll(player.s_uID, x, y, MatchRules::HoleStrength(player.i_cLvl));
    } else if (gained != 0 && m_gc()->gc_multiplayer->IsSelf(player.s_uID)) {
        AudioSet::playSFX("skill_jfo_charge");
    }
}

}  // namespace GC
