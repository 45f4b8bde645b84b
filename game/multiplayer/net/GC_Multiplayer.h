#pragma once

#include "game/core/rules/Abs_.h"
#include "game/multiplayer/net/PlayerState.h"

#include <string>

namespace GC {

// Who takes part in a match. There are no matches yet, so there is no own player.
class GC_Multiplayer : public Abs_ {
public:
    std::string s_selfID;      // the own player's id; empty outside a match
    bool b_finished = false;   // the own match is over

    const PlayerState* selfPlayer() const { return nullptr; }
    const PlayerState* GetPlayerByID(const std::string& /*uID*/) const { return nullptr; }
    bool HasBombByID(int /*bID*/) const { return false; }
    BombState GetBombByID(int /*bID*/) const { return {}; }
    bool BombBelongsTo(int /*bID*/, const std::string& /*uID*/) const { return false; }
    void SendForfeit(const std::string& /*uID*/) {}
};

}  // namespace GC
