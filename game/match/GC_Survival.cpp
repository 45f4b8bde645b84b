// Time-based events of a match: falling stones, objects in flight, bombs, and idle players.
#include "game/match/GC_Survival.h"

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "game/match/GC_Multiplayer.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/GameUtils.h"
#include "game/model/shell/Utils.h"
#include "game/rules/Messages.h"
#include "game/rules/random/Picks.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/session/GameController.h"

namespace {

constexpr float WARNING_SECONDS = 10;  // seconds before the first stone

}  // namespace

namespace GC {

const DebugSettings& GC_Survival::Tuning() { return DebugSettings::Instance(); }

void GC_Survival::Init() {
    f_timer_dropStone = 0;
    b_calledFirstStoneIndicator = false;
    PickOwnCell();
}

NetMessage_SRV_START GC_Survival::StartAsHost(float time) const { return {.time = time}; }

void GC_Survival::Update() {
    GameController& session = *m_gc();
    if (session.m_mode != GameMode::Survival || session.gc_multiplayer->b_finished) return;
    WarnOfFirstStone();
    if (session.gc_time.f_time > Tuning().f_surv_drop_start) DropStones();
    LandPasses();
    if (session.gc_time.f_time > 0) UpdateBombTimers();
    if (session.gc_time.AllowInput()) PunishIdle();
}

// --- Direction of passing

bool GC_Survival::b_clockwise() const {
    return Tarvik::Utils::RoundToInt(m_gc()->gc_time.f_time / Tuning().f_surv_direction_duration) % 2 == 0;
}

PlayerState* GC_Survival::GetNextPlayer(const PlayerState& player) const {
    const GC_Multiplayer& match = *m_gc()->gc_multiplayer;
    return b_clockwise() ? match.GetLastPlayer(player) : match.GetNextPlayer(player);
}

// --- Falling stones

void GC_Survival::PickOwnCell() {
    const TileMap& own = m_gc()->gc_tileMap.self_tileMap;
    _addStone_self_x = Random::Shared().Int(0, own.size_x);
    _addStone_self_y = Random::Shared().Int(0, own.size_y);
}

void GC_Survival::IndicateOwnStone(float seconds) const {
    GameController::OnAddIndicator_Pass(PassStateSmall{seconds, GameUtils::Tile2Int(_addStone_self_x, _addStone_self_y),
                                                       GameUtils::TileTypeStoneToLvl(Tuning().i_surv_stone_init_lvl), 0,
                                                       -1, IndicatorType::Stone});
}

void GC_Survival::WarnOfFirstStone() {
    const float left = Tuning().f_surv_drop_start - m_gc()->gc_time.f_time;
    if (b_calledFirstStoneIndicator || left >= WARNING_SECONDS) return;
    b_calledFirstStoneIndicator = true;
    if (left > 0) IndicateOwnStone(left);
}

void GC_Survival::DropStones() {
    if (f_timer_dropStone <= 0) {
        f_timer_dropStone_total = Tuning().StoneInterval(m_gc()->gc_time.f_time);
        // Carries over the remaining time, so that the number of stones doesn't depend on the frame rate.
        f_timer_dropStone += f_timer_dropStone_total;

        const GC_Multiplayer& match = *m_gc()->gc_multiplayer;
        const std::vector<std::string> players = match.GetAuthoritativePlayerIDs();
        for (const std::string& uID : players) {
            const PlayerState* player = match.GetPlayerByID(uID);
            const TileMap* tileMap = player && !player->b_finished ? m_gc()->gc_tileMap.TileMapOf(uID) : nullptr;
            if (!tileMap) continue;
            const bool isSelf = match.IsSelf(uID);
            const int x = isSelf ? _addStone_self_x : Random::Shared().Int(0, tileMap->size_x);
            const int y = isSelf ? _addStone_self_y : Random::Shared().Int(0, tileMap->size_y);
            AddStone(uID, x, y, Tuning().i_surv_stone_init_lvl, player->i_index, CreateType::Normal);
            if (!isSelf) continue;
            PickOwnCell();
            IndicateOwnStone(f_timer_dropStone_total);
        }
    }
    // After a long frame, the stones fall that the player has missed: the others' match has gone on.
    f_timer_dropStone -= m_gc()->gc_time.f_step;
}

void GC_Survival::SyncTimers() {
    constexpr float MAX_MATCH_SECONDS = 600;  // seconds; no match lasts so long
    const float start = Tuning().f_surv_drop_start, now = std::min(m_gc()->gc_time.f_time, start + MAX_MATCH_SECONDS);
    float next = start;
    while (next <= now) next += f_timer_dropStone_total = Tuning().StoneInterval(next);
    f_timer_dropStone = now > start ? next - now : 0;
}

// --- Objects in flight

void GC_Survival::LandPasses() {
    std::vector<PassState>& passes = m_gc()->gc_multiplayer->room.l_pass;
    for (size_t i = passes.size(); i-- > 0;) {
        passes[i].timer += Clock::FrameTime();
        if (passes[i].timer < Tuning().f_surv_pass_duration) continue;
        const PassState pass = passes[i];
        passes.erase(passes.begin() + static_cast<std::ptrdiff_t>(i));
        Land(pass);
    }
}

void GC_Survival::Land(const PassState& pass) {
    if (pass.type == PassState::Type::Stone) {
        AddStone(pass.s_to, pass.x_to, pass.y_to, pass.level, pass.belong, CreateType::Pass);
    } else if (pass.type == PassState::Type::Bomb) {
        const BombState* bomb = m_gc()->gc_multiplayer->GetBombByID(pass.s_bID);
        AddBomb(pass.s_to, pass.x_to, pass.y_to, pass.s_bID, bomb ? bomb->f_timer : 0, CreateType::Pass);
    } else {
        LandFlask(pass);
    }
}

// --- Bombs. On boards controlled elsewhere, an expired bomb waits for its owner's message.

void GC_Survival::UpdateBombTimers() {
    GC_Multiplayer& match = *m_gc()->gc_multiplayer;
    for (size_t i = 0; i < match.l_players.size(); ++i) {
        const GC_Multiplayer::Player player = match.l_players[i];  // a copy, because an explosion may end the match
        TileMap* tileMap = player->b_finished ? nullptr : m_gc()->gc_tileMap.TileMapOf(player->s_uID);
        if (!tileMap) continue;
        for (int x = 0; x < tileMap->size_x; ++x) {
            for (int y = 0; y < tileMap->size_y; ++y) {
                const Tile& tile = tileMap->GetTile(x, y);
                BombState* bomb = tile.level == Tile::LEVEL_BOMB ? match.GetBombByID(tile.bID) : nullptr;
                if (!bomb || IsPassingBomb(tile.bID)) continue;
                bomb->f_timer += Clock::FrameTime();
                const bool isOver = bomb->f_timer >= GetBombInterval(tile.bID);
                if (isOver && match.IsAuthoritative(player->s_uID)) ExplodeBomb(player->s_uID, x, y);
            }
        }
    }
}

float GC_Survival::GetBombInterval(int bID) const {
    const PlayerState* owner = m_gc()->gc_multiplayer->GetPlayerByIndex(GameUtils::Bomb2Index(bID));
    return owner ? static_cast<float>(35 - 5 * owner->i_cLvl) : 30;
}

bool GC_Survival::IsPassingBomb(int bID) const {
    const std::vector<PassState>& passes = m_gc()->gc_multiplayer->room.l_pass;
    return bID != -1 && std::ranges::find(passes, bID, &PassState::s_bID) != passes.end();
}

// --- Idle players get buildings until their board is full

void GC_Survival::PunishIdle() {
    GC_Multiplayer& match = *m_gc()->gc_multiplayer;
    const std::vector<std::string>& players = match.GetAuthoritativePlayerIDs();
    for (size_t i = 0; i < players.size(); ++i) {
        PlayerState* player = match.GetPlayerByID(players[i]);
        TileMap* tileMap = player && !player->b_finished ? m_gc()->gc_tileMap.TileMapOf(player->s_uID) : nullptr;
        if (!tileMap) continue;
        player->f_idleTimer += Clock::FrameTime();
        if (player->f_idleTimer < Tuning().f_surv_idle2building) continue;
        // Subtract instead of reset, so that the frame rate doesn't matter.
        player->f_idleTimer -= Tuning().f_surv_idle2building;
        tileMap->GetEmpties(_l_emptyTiles);
        if (static_cast<int>(_l_emptyTiles.size()) < Tuning().i_surv_idle2building_count) {
            return match.SendFinish(player->s_uID, false);
        }
        AddIdlePenalty(player->s_uID, *tileMap);
    }
}

}  // namespace GC
