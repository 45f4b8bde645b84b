#pragma once

#include "game/records/GhostSync.h"
#include "game/records/PlayerState.h"
#include "game/records/RoomState.h"

#include <optional>

// The complete state of a match, for a player who returns to it.
struct NetMessage_SRV_REJOIN {
    std::vector<GhostIDSync_Serialized> l_sync;
    std::optional<RoomState> room;
    std::vector<PlayerState> l_players;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(l_sync);
        FIELD(room);
        FIELD(l_players);
    }
};
