#pragma once

#include "engine/scene/Component.h"
#include "game/ui/UIView.h"

#include <functional>

// Shows the screens after a match, a purchase or a lesson without any of these. Needs the match scene. Commands for a
// screen that is already on top run after 3 seconds, if it is still open.
class test : public Component {
public:
    void d_removeView();
    void d_debug();  // the player reaches a new level
    void d_cpl();    // a character reaches a new level
    void d_cpu();    // a character is unlocked
    void d_cpr();    // a character's energy was refilled
    void d_unlockedSkin();
    void d_refill();
    void d_unlockedChar();
    void d_win();
    void d_lose();
    void d_tut();   // resets the lesson about characters
    void d_tut2();  // resets the lesson about skins
    void d_tut3();  // resets both; they start when the screens are opened next

    void Bind(Binder& binder) override;

private:
    using Action = std::function<void()>;
    static bool IsOnTop(UIView view);
    static void Open(UIView view);
    void Later(UIView view, Action action);
    void WithCharacterScreen(Action action);
    void WithSkinScreen(Action action);
    void ShowPlace(int place);
};
