#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"
#include "engine/scene/VisibleInstance.h"

// How much the player watches only the board, from 0 to 1. It grows with each swipe and slowly returns to 0 in a long
// pause. It is 0 as soon as the player needs the controls: after a touch of one, a movement of the mouse, the use of a
// tool, or when another screen opens. During the lesson it is 1.
class BoardFocus : public Component {
public:
    static inline VisibleInstance<BoardFocus> Instance;

    float Level() const { return IsLesson() ? 1 : f_focusLevel; }

    void OnCreate() override;
    void OnFrame() override;

private:
    static bool IsLesson();
    void _OnInput();
    bool ReachesForControls();
    static bool MustSeeControls();

    float f_focusLevel = 0;
    double d_lastSwipe = 0;
    bool b_swipesByMouse = false;
    Vec2 v2_mouse;
};
