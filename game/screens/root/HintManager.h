#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "game/ui/UIView.h"

#include <functional>
#include <optional>

// An object that HintManager shows for a while: a finger, or a text that explains something new.
class Hint : public Component {
public:
    bool IsShown() const { return Object().IsActiveInHierarchy(); }
    void Hide() { Object().SetActive(false); }
    void OnCreate() override;
};

// Shows one hint at a time, and none while the player is busy. Questions and offers ask UIController::IsBoardFree, and
// wait instead.
//
//   HintManager::Show(finger, [this] { return IsFlying(); });  // shown now, or skipped this time
//
// A hint disappears by itself when it is no longer needed, when another screen opens, and when the window changes.
class HintManager {
public:
    using Need = std::function<bool()>;      // asked in each frame while the hint can be seen
    static constexpr float TIP_SECONDS = 5;  // how long a text that explains something new stays beside the board

    // What the player sees and does; updated each frame by UIController. No screen: they are changing.
    static void Update(std::optional<UIView> screen, bool isPlayerBusy);

    static bool HasHint() { return m_hint && m_hint->IsShown(); }
    static bool HasHintIn(const SceneObject& place);  // below that object
    // Whether that screen is on top, the player isn't busy, and no hint is shown.
    static bool CanShowHint(UIView screen = UIView::Game);
    static bool Show(const Ref<Hint>& hint, Need isNeeded, UIView screen = UIView::Game);
    static Need For(float seconds);  // for Show: from now on
    static void HideHints();

private:
    static inline std::optional<UIView> m_screen;
    static inline bool b_isPlayerBusy = false;
    static inline Ref<Hint> m_hint;  // the current one
    static inline Need m_isNeeded;
};
