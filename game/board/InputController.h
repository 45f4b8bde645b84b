#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "game/core/rules/SessionTypes.h"
#include "game/core/rules/Tile.h"

#include <vector>

// Makes swipes out of touches. Not yet: the driver and tests raise the events themselves.
class InputController : public Component {
public:
    static inline Ref<InputController> Instance;
    static inline Event<> OnAnyInput{"InputController.OnAnyInput"};   // a touch begins, a key moves
    static inline Event<int, int> OnCellSelected{"InputController.OnCellSelected"};
    std::vector<LogicalInput> l_buffers;   // recognised, not yet told

    static constexpr Cell NO_CELL{-1, -1};
    bool b_selectingCell = false, b_selectingTwoCells = false;   // a tool waits for its target
    Cell v2_selectedCell_1 = NO_CELL, v2_selectedCell_2 = NO_CELL;
    void OpenTimer() {}                    // the player's rest counts from now
};
