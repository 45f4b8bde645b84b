/*
 * Holds the scene references and the small state of the overlay's start page. Bind has to fill the
 * references before Open uses them, and i_coins carries the coin display from Open to the Update
 * calls.
 */
#pragma once

#include "game/debug/overlay/CoinCounter.h"
#include "game/ui/UIButtonColors.h"
#include "game/ui/UITweenerAnimation.h"

// Opens the same screens as the title.
struct StartPage {
    Ref<SceneObject> parent;
    bool b_open = false;
    Ref<UIButtonColors> btn_start;
    Ref<Label> lbl_coins;
    Ref<TweenLabel> twn_coins;
    Ref<UIButtonColors> btn_coins, btn_gallery, btn_ufo, btn_mp, btn_music, btn_tutorial, btn_leaderboard, btn_share;
    Ref<UITweenerAnimation> anim;  // "Start"
    int i_coins = 0;               // last displayed value

    void Open();
    void Close();
    void Update();
    void Bind(Binder& binder);
};
