#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>
#include <vector>

// Prevents that several hints, offers and questions appear at the same time. Everything that appears without the
// player's action asks here first.
//
//   HintManager::Show(go_finger, [this] { return IsFlying(); });  // a hint: shown now, or skipped this time
//   if (!HintManager::IsBoardSeen()) ...                          // a question: waits until the board is seen again
//
// A hint disappears by itself when it is no longer needed or its screen closes. A question hides all hints.
class HintManager {
public:
    using Need = std::function<bool()>;      // asked in each frame while the hint can be seen
    static constexpr float TIP_SECONDS = 5;  // how long a text that explains something new stays beside the board

    // What the player sees and does; updated each frame by UIController.
    static void Update(bool isBoardSeen, bool isPlayerBusy);

    static bool IsBoardSeen() { return b_isBoardSeen; }  // no screen covers it or is about to
    static bool HasHint();
    static bool HasHintIn(const SceneObject& place);  // below that object
    static bool CanShowHint();  // also: no tool waits for a cell, no tutorial runs, and no hint is shown
    static bool Show(const Ref<SceneObject>& hint, Need isNeeded);
    static Need For(float seconds);  // for Show: from now on
    static void HideHints();

private:
    struct Hint {
        bool IsSeen() const { return m_object && m_object->IsActiveInHierarchy(); }

        Ref<SceneObject> m_object;
        Need m_isNeeded;
    };

    static inline bool b_isBoardSeen = false, b_isPlayerBusy = false;
    static inline std::vector<Hint> l_hints;
};
