#pragma once

#include "engine/base/Event.h"
#include "game/core/rules/SessionTypes.h"

class SceneObject;

// What the layers above tell the session: it listens here and so needs to know none of them. Their own
// classes offer the same objects under their names.
struct BoardEvents {
    // One recognised swipe.
    static inline Event<LogicalInput> OnInput{"InputController.OnInput"};
    // A merged tile of the own board appeared: the tile's object (none without a window), its level, and
    // whether a stone lost strength in the same move.
    static inline Event<SceneObject*, int, bool> OnMerge{"TileViewController.OnMerge"};
};
