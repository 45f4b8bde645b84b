// Sending objects to other boards. The client that controls the sender's board chooses the target cell and notifies the
// others; then every client, including this one, registers the same flight.
#include "engine/base/Random.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/GC_Survival.h"
#include "game/model/player/GameUtils.h"
#include "game/rules/Messages.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/session/GameController.h"

#include <cmath>

namespace GC {

// --- Sending

void GC_Survival::SetEndpoints(NetMessage_SRV_PASS& message, const PlayerState& from, const PlayerState& to) const {
    message.time = m_gc()->gc_time.f_time;
    message.i_from = from.i_index;
    message.i_to = to.i_index;
    if (const TileMap* tileMap = m_gc()->gc_tileMap.TileMapOf(to.s_uID)) {
        message.x_to = Random::Shared().Int(0, tileMap->size_x);
        message.y_to = Random::Shared().Int(0, tileMap->size_y);
    }
}

bool GC_Survival::SetEndpoints(NetMessage_SRV_PASS& message, const std::string& from, int x_from, int y_from) const {
    const PlayerState* sender = m_gc()->gc_multiplayer->GetPlayerByID(from);
    const PlayerState* receiver = sender ? GetNextPlayer(*sender) : nullptr;
    if (!receiver || receiver == sender) return false;
    message.x_from = x_from;
    message.y_from = y_from;
    SetEndpoints(message, *sender, *receiver);
    return true;
}

void GC_Survival::PassStone(const std::string& from, int x_from, int y_from, int level, int belong) {
    m_gc()->gc_multiplayer->RunAfterMove([=, this] {
        NetMessage_SRV_PASS_STONE message;
        if (!SetEndpoints(message, from, x_from, y_from)) return;
        message.level = level;
        message.belong = belong;
        m_gc()->gc_multiplayer->SendPassStone(message);
        ReceivePassStone(message);
    });
}

void GC_Survival::PassStoneToAll(const std::string& from, int x_from, int y_from, int stoneHP) {
    m_gc()->gc_multiplayer->RunAfterMove([=, this] {
        GC_Multiplayer& match = *m_gc()->gc_multiplayer;
        const PlayerState* sender = match.GetPlayerByID(from);
        if (!sender) return;
        for (const GC_Multiplayer::Player& player : match.l_players) {
            if (player.get() == sender || player->b_finished) continue;
            NetMessage_SRV_PASS_STONE message;
            message.x_from = x_from;
            message.y_from = y_from;
            SetEndpoints(message, *sender, *player);
            message.level = stoneHP;
            message.belong = sender->i_index;
            message.type = IndicatorType::Blackhole;
            match.SendPassStone(message);
            ReceivePassStone(message);
        }
    });
}

void GC_Survival::PassBomb(const std::string& from, int bID, int x_from, int y_from, bool isNew) {
    m_gc()->gc_multiplayer->RunAfterMove([=, this] {
        GC_Multiplayer& match = *m_gc()->gc_multiplayer;
        BombState* bomb = match.GetBombByID(bID);
        NetMessage_SRV_PASS_BOMB message;
        if (!bomb || !SetEndpoints(message, from, x_from, y_from)) return;
        bomb->i_charge = 0;
        message.bomb_timer = bomb->f_timer;
        message.i_bID = bID;
        message.b_new = isNew;
        match.SendPassBomb(message);
        ReceivePassBomb(message);
    });
}

void GC_Survival::PassNewBomb(const std::string& from, int bID, int x_from, int y_from) {
    m_gc()->gc_multiplayer->AddOrUpdateBomb(bID, 0, 0);
    PassBomb(from, bID, x_from, y_from, true);
}

void GC_Survival::PassFlask(const std::string& from, int x_from, int y_from, int type, int stype) {
    m_gc()->gc_multiplayer->RunAfterMove([=, this] {
        NetMessage_SRV_PASS_FLASK message;
        if (!SetEndpoints(message, from, x_from, y_from)) return;
        message.i_type = type;
        message.i_stype = stype;
        m_gc()->gc_multiplayer->SendPassFlask(message);
        ReceivePassFlask(message);
    });
}

// --- In flight

PassState GC_Survival::NewPass(const NetMessage_SRV_PASS& message) const {
    const GC_Multiplayer& match = *m_gc()->gc_multiplayer;
    PassState pass;
    pass.s_from = match.GetID(message.i_from);
    pass.s_to = match.GetID(message.i_to);
    pass.x_from = message.x_from;
    pass.y_from = message.y_from;
    pass.x_to = message.x_to;
    pass.y_to = message.y_to;
    const float flown = m_gc()->gc_time.f_time - message.time;
    pass.timer = std::abs(flown) > MAX_MESSAGE_DELAY ? 0 : flown;
    return pass;
}

void GC_Survival::Register(const PassState& pass, IndicatorType type, int level, int from) {
    GC_Multiplayer& match = *m_gc()->gc_multiplayer;
    match.room.l_pass.push_back(pass);
    OnReceivePass(pass);
    if (!match.IsSelf(pass.s_to)) return;
    const float left = DebugSettings::Instance().f_surv_pass_duration - pass.timer;
    GameController::OnAddIndicator_Pass(
        PassStateSmall{left, GameUtils::Tile2Int(pass.x_to, pass.y_to), level, from, pass.s_bID, type});
}

void GC_Survival::ReceivePassStone(const NetMessage_SRV_PASS_STONE& message) {
    PassState pass = NewPass(message);
    pass.level = message.level;
    pass.belong = message.belong;
    pass.b_hole = message.type == IndicatorType::Blackhole;
    Register(pass, message.type, GameUtils::TileTypeStoneToLvl(pass.level), pass.belong);
}

void GC_Survival::ReceivePassFlask(const NetMessage_SRV_PASS_FLASK& message) {
    const auto kindAfter = [&message](auto first) {
        return static_cast<decltype(first)>(static_cast<int>(first) + message.i_type);
    };
    PassState pass = NewPass(message);
    pass.belong = message.i_from;
    pass.type = kindAfter(PassState::Type::Flask_A);
    pass.i_stype = message.i_stype;
    Register(pass, kindAfter(IndicatorType::Flask_A), 0, message.i_from);
}

void GC_Survival::ReceivePassBomb(const NetMessage_SRV_PASS_BOMB& message) {
    GC_Multiplayer& match = *m_gc()->gc_multiplayer;
    const int owner = GameUtils::Bomb2Index(message.i_bID);
    PassState pass = NewPass(message);
    pass.level = Tile::LEVEL_BOMB;
    pass.s_bID = message.i_bID;
    pass.b_new = message.b_new;
    pass.type = PassState::Type::Bomb;

    const BombState* known = match.GetBombByID(message.i_bID);
    const bool returns = owner == message.i_to;
    match.AddOrUpdateBomb(message.i_bID, message.bomb_timer + (returns ? 0 : pass.timer), known ? known->i_charge : 0);
    // Another client may take over the board and must not reuse this number.
    PlayerState* maker = match.GetPlayerByIndex(owner);
    if (message.b_new && maker) maker->i_bombs = std::max(maker->i_bombs, (message.i_bID - owner) / 4 + 1);

    Register(pass, IndicatorType::Bomb, 99, owner);
    RemovePassedBomb(pass);
}

// Other clients follow the message written here.
void GC_Survival::RemovePassedBomb(const PassState& pass) {
    TileMap* tileMap =
        m_gc()->gc_multiplayer->IsAuthoritative(pass.s_from) ? m_gc()->gc_tileMap.TileMapOf(pass.s_from) : nullptr;
    const Tile* tile = tileMap ? tileMap->GetBomb(pass.s_bID) : nullptr;
    if (tile) PublishRemove(pass.s_from, tile->x, tile->y, RemoveType::Pass);
}

}  // namespace GC
