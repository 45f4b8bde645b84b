#pragma once

#include "game/core/rules/EventStack.h"
#include "game/core/rules/TileMap.h"

// The mirrored board of another participant of a match.
struct GhostPlayer {
    std::string s_ID;
    TileMap tileMap;
    TileInstances d_tileInstances;
    EventStacks l_stack;
    int i_score = 0;

    GhostPlayer() { tileMap.Init(); }
};
