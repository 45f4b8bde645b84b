/*
 * Holds the widgets of the result page and remembers between opening and closing whether it hid
 * the board itself.
 */
#pragma once

#include "engine/widgets/Label.h"
#include "game/board/TileViewController.h"
#include "game/ui/UIButtonColors.h"

struct ResultPage {
    bool b_open = false;
    Ref<SceneObject> go_parent;
    // May be empty; then no board is hidden.
    Ref<TileViewController> view;
    Ref<Label> lbl_score;
    Ref<SceneObject> go_newRecord;
    Ref<UIButtonColors> btn_home, btn_retry, btn_share;
    int i_games = 0;  // unused

    void Open();
    void Close();
    void Bind(Binder& binder);

private:
    void ShowAdvertisement() const;
    bool b_hidesBoard = false;
};
