#pragma once

#include "game/rules/EventStack.h"
#include "game/rules/TileMap.h"

// The board of another participant of a match, as this client has it.
struct GhostPlayer {
    std::string s_ID;
    TileMap tileMap;
    TileInstances d_tileInstances;
    EventStacks l_stack;
    int i_score = 0;
    float f_disable_mv = 0;  // seconds in which slides and snapshots from others are dropped

    GhostPlayer() { tileMap.Init(); }

    MoveArg m_mvArg;  // scratch of one slide
    // Listeners may look at the last 16 slides.
    MoveEvent& NextMoveEvent() {
        MoveEvent& event = pool_mv[pool_mv_index];
        pool_mv_index = (pool_mv_index + 1) % pool_mv.size();
        return event;
    }

private:
    std::array<MoveEvent, 16> pool_mv;
    size_t pool_mv_index = 0;
};
