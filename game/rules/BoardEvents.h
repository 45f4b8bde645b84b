#pragma once

#include "engine/base/Event.h"
#include "engine/base/Maths.h"
#include "game/rules/SessionTypes.h"

class SceneObject;
struct MoveEvent;

// What the layers above tell the session: it listens here and so needs to know none of them. Their own
// classes offer the same objects under their names.
struct BoardEvents {
    // One recognised swipe.
    static inline Event<LogicalInput> OnInput{"InputController.OnInput"};
    // The own board has moved. Listeners copy what they keep: the record is used again after 64 moves.
    static inline Event<const MoveEvent&> OnMove{"GameController.OnMove"};
    // A merged tile of the own board appeared: the tile's object (none without a window), its level, and
    // whether a stone lost strength in the same move.
    static inline Event<SceneObject*, int, bool> OnMerge{"TileViewController.OnMerge"};
    // In a stage two tiles merged, while the slide is still worked out: the level that came of it, whether
    // the cell was frozen, and the place. And such a merge was undone.
    static inline Event<int, bool, Vec3> OnStageMerge{"BoardEvents.OnStageMerge"};
    static inline Event<int, bool> OnStageUndo{"BoardEvents.OnStageUndo"};
};
