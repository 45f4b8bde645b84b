#pragma once

#include "engine/scene/SceneObject.h"

#include <vector>

// One thing speaks at a time. Whatever comes by itself asks here first: hints, hands, offers and questions.
//
//   if (!OneVoice::Show(finger_build)) return;   a hint: now, or not this time
//   if (!OneVoice::IsBoardSeen()) ...            a question waits for the player to be back at the board
//
// A hint speaks for as long as its object is on. A question silences all of them.
class OneVoice {
public:
    // What the player looks at and does; told each frame by the director of the screens.
    static void Follow(bool isBoardSeen, bool isPlayerBusy);

    static bool IsBoardSeen() { return b_isBoardSeen; }  // nothing lies over it or is on its way
    static bool IsQuiet();  // besides, no tool waits for its cell, no lesson runs, and nothing speaks
    static bool Show(const Ref<SceneObject>& hint);
    static void Hush();

private:
    static inline bool b_isBoardSeen = false, b_isPlayerBusy = false;
    static inline std::vector<Ref<SceneObject>> l_hints;  // those that have spoken
};
