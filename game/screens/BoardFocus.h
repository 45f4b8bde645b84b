#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"
#include "engine/scene/VisibleInstance.h"

// Whether the player watches only the board: during the tutorial, and after several quick swipes in a row. After
// swipes, this ends with a pause, a touch of a control, a movement of the mouse, the use of a tool, or a hint.
class BoardFocus : public Component {
public:
    static inline VisibleInstance<BoardFocus> Instance;

    bool IsOnBoard() const;

    void OnCreate() override;
    void OnFrame() override;

private:
    void _OnInput();
    bool HasPaused() const;
    bool ReachesForControls();
    static bool MustSeeControls();

    int i_swipes = 0;
    double d_lastSwipe = 0;
    bool b_swipesByMouse = false;
    Vec2 v2_mouse;
};
