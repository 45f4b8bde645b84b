/*
 * Keeps the widgets of the tool page and the state of a pending selection. OpenConfirm() and
 * CloseConfirm() mark its beginning and end, and the public tool methods take a flag for a free
 * use, which UsePowerForFree() sets.
 */
#pragma once

#include "game/board/TileViewController.h"
#include "game/debug/overlay/CoinCounter.h"
#include "game/screens/DebugTestUIPowerBtn.h"
#include "game/session/GC_Power.h"
#include "game/ui/UIButtonColors.h"

// The tools of a game, with the confirmation for those that need a cell.
struct PowerPage : Tracked {
    Ref<TileViewController> view;
    bool b_open = false;
    Ref<SceneObject> go_parent;
    Ref<UIButtonColors> btn_quit, btn_gallery;
    Ref<Label> lbl_score, lbl_hscore;
    Ref<TweenLabel> twn_score, twn_hscore;
    Ref<Label> lbl_coins;
    Ref<UIButtonColors> btn_coins;
    Ref<TweenLabel> twn_coins;
    int i_coins = 0;
    Ref<Label> lbl_score_ss;
    Ref<UIButtonColors> btn_showLevel;
    Ref<SceneObject> go_tutorial;
    Ref<Label> lbl_tutorial;
    Ref<SceneObject> go_power;
    Ref<DebugTestUIPowerBtn> btn_rewind, btn_remove, btn_remove2, btn_upgrade;
    // True from OpenConfirm() to CloseConfirm(). Close() reads it to know whether a waiting tool
    // must be cancelled.
    bool b_confirm = false;
    Ref<SceneObject> go_confirm;
    Ref<UIButtonColors> btn_confirm, btn_confirm_cancel;
    Ref<SceneObject> go_desc_remove, go_desc_upgrade;
    GC::GC_Power::Type currentType = GC::GC_Power::Type::Rewind;  // the tool that is waiting for a cell
    // Set with the request and read at the confirmation, so a free use stays free however often
    // another cell is selected.
    bool currentFree = false;

    void Open();
    void Close();
    void Update();
    void UpdatePower();
    void OpenConfirm(std::function<void()> yes, std::function<void()> no);
    void CloseConfirm();
    void Rewind(bool isFree = false);
    void Remove(bool isFree = false);
    void Remove2(bool isFree = false);
    void Upgrade(bool isFree = false);
    // Adapters with the signature of the selection event; they add the tool that the event doesn't
    // know.
    void _RemoveConfirm(int x, int y) { Confirm(GC::GC_Power::Type::Remove, x, y); }
    void _UpgradeConfirm(int x, int y) { Confirm(GC::GC_Power::Type::Upgrade, x, y); }
    void UsePowerForFree(GC::GC_Power::Type type);
    void Bind(Binder& binder);

private:
    void AskForCell(GC::GC_Power::Type type, bool isFree);
    void Confirm(GC::GC_Power::Type type, int x, int y);
    void EndSelection();
};
