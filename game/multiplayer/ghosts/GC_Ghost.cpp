/*
 * Creates ghosts for known multiplayer players and finds them by ID.
 */
#include "game/multiplayer/ghosts/GC_Ghost.h"

#include "game/core/GameController.h"
#include "game/multiplayer/net/GC_Multiplayer.h"

namespace GC {

void GC_Ghost::CreateGhostEntry(const std::string& id) {
    const PlayerState* player = m_gc()->gc_multiplayer->GetPlayerByID(id);
    if (!player) return;
    auto ghost = std::make_unique<GhostPlayer>();
    ghost->s_ID = id;
    m_gc()->gc_tileMap.SetSize(ghost->tileMap, player->s_cID);
    // An existing ghost with this ID is destroyed here, which invalidates pointers obtained from
    // GetPlayer().
    d_players[id] = std::move(ghost);
}

GhostPlayer* GC_Ghost::GetPlayer(const std::string& id) {
    const auto found = d_players.find(id);
    return found == d_players.end() ? nullptr : found->second.get();
}

}  // namespace GC
