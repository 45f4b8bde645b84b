#pragma once

#include "engine/base/Event.h"
#include "engine/base/Maths.h"
#include "game/rules/SessionTypes.h"

class SceneObject;
struct MoveEvent;

// Events that higher layers raise for the session, which therefore doesn't depend on them. Their classes offer the same
// events under their own names.
struct BoardEvents {
    // One recognised swipe.
    static inline Event<LogicalInput> OnInput{"InputController.OnInput"};
    // The player's board has moved. Listeners must copy what they keep, because the record is reused after 64 moves.
    static inline Event<const MoveEvent&> OnMove{"GameController.OnMove"};
    // A merged tile has appeared on the player's board: its object (null without a window), its level, and whether a
    // stone lost strength in the same move.
    static inline Event<SceneObject*, int, bool> OnMerge{"TileViewController.OnMerge"};
    // Stage mode: two tiles have merged, raised during the slide with the new level, whether the cell was frozen, and
    // the position. The second event undoes it.
    static inline Event<int, bool, Vec3> OnStageMerge{"BoardEvents.OnStageMerge"};
    static inline Event<int, bool> OnStageUndo{"BoardEvents.OnStageUndo"};
};
