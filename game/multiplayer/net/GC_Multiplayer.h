#pragma once

#include "game/core/rules/Abs_.h"
#include "game/records/PlayerState.h"
#include "game/records/RoomState.h"

#include <algorithm>
#include <string>
#include <vector>

namespace GC {

// Who takes part in a match. There are no matches yet: only galleries take seats.
class GC_Multiplayer : public Abs_ {
public:
    std::string s_selfID;     // the own player's id; empty outside a match
    bool b_finished = false;  // the own match is over
    std::vector<PlayerState> l_players;

    const PlayerState* selfPlayer() const { return GetPlayerByID(s_selfID); }
    const PlayerState* GetPlayerByID(const std::string& uID) const {
        return Find([&uID](const PlayerState& player) { return player.s_uID == uID; });
    }
    const PlayerState* GetPlayerByIndex(int seat) const {
        return Find([seat](const PlayerState& player) { return player.i_index == seat; });
    }
    bool HasBombByID(int /*bID*/) const { return false; }
    BombState GetBombByID(int /*bID*/) const { return {}; }
    bool BombBelongsTo(int /*bID*/, const std::string& /*uID*/) const { return false; }
    void SendForfeit(const std::string& /*uID*/) {}

private:
    template <class Fits>
    const PlayerState* Find(Fits fits) const {
        const auto found = std::ranges::find_if(l_players, fits);
        return found == l_players.end() ? nullptr : &*found;
    }
};

}  // namespace GC
