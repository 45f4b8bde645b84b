#pragma once

#include "engine/scene/SceneObject.h"

#include <vector>

// Prevents that several hints, offers and questions appear at the same time. Everything that appears without the
// player's action asks here first.
//
//   if (!HintManager::Show(finger_build)) return;   // a hint: shown now, or skipped this time
//   if (!HintManager::IsBoardSeen()) ...            // a question: waits until the player is back at the board
//
// A hint counts as shown while its object is active. A question hides all hints.
class HintManager {
public:
    static constexpr float TIP_SECONDS = 5;  // how long a text that explains something new stays beside the board

    // What the player sees and does; updated each frame by UIController.
    static void Update(bool isBoardSeen, bool isPlayerBusy);

    static bool IsBoardSeen() { return b_isBoardSeen; }  // no screen covers it or is about to
    static bool HasHint();
    static bool CanShowHint();  // also: no tool waits for a cell, no tutorial runs, and no hint is shown
    static bool Show(const Ref<SceneObject>& hint);
    static void HideHints();

private:
    static inline bool b_isBoardSeen = false, b_isPlayerBusy = false;
    static inline std::vector<Ref<SceneObject>> l_hints;  // the hints shown so far
};
