#pragma once

#include "game/rules/EventStack.h"
#include "game/rules/TileMap.h"

// This client's copy of another player's board.
struct GhostPlayer {
    std::string s_ID;
    TileMap tileMap;
    TileInstances d_tileInstances;
    EventStacks l_stack;
    int i_score = 0;
    bool b_isExchanged = false;  // messages about the previous board may still arrive

    GhostPlayer() { tileMap.Init(); }

    MoveArg m_mvArg;  // temporary data of a slide
    // Listeners may access the last 16 slides.
    MoveEvent& NextMoveEvent() {
        MoveEvent& event = pool_mv[pool_mv_index];
        pool_mv_index = (pool_mv_index + 1) % pool_mv.size();
        return event;
    }

private:
    std::array<MoveEvent, 16> pool_mv;
    size_t pool_mv_index = 0;
};
