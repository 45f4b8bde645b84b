#pragma once

#include "engine/scene/Component.h"
#include "game/ui/UIView.h"

#include <functional>

// Plays what screens of matches show after a match, a purchase or a lesson, without any of them. It needs the scene of
// matches. Commands that find their screen on top act 3 seconds later, unless it has gone by then.
class test : public Component {
public:
    void d_removeView();
    void d_debug();  // a player's level rises
    void d_cpl();    // a character's
    void d_cpu();    // a character is unlocked
    void d_cpr();    // its energy refilled
    void d_unlockedSkin();
    void d_refill();
    void d_unlockedChar();
    void d_win();
    void d_lose();
    void d_tut();   // lessons begin anew: about characters,
    void d_tut2();  // about skins,
    void d_tut3();  // both, when they are next opened

    void Bind(Binder& binder) override;

private:
    using Action = std::function<void()>;
    static bool IsOnTop(UIView view);
    static void Open(UIView view);
    void Later(UIView view, Action action);
    void OnCharacters(Action action);
    void OnSkins(Action action);
    void ShowPlace(int place);
};
