/*
 * Keeps the objects of the match page and its open flag, which Toggle() reads to choose between
 * Open() and Close(). A search has two steps, the request and the handling of its reply.
 */
#pragma once

#include "engine/widgets/Label.h"
#include "game/older/transport/IMatchService.h"
#include "game/ui/UIButtonColors.h"

// Finds or creates a match through the older lobby.
struct MPPage {
    Ref<SceneObject> parent, parent_lobby;
    Ref<Label> lbl_status;
    Ref<UIButtonColors> btn_join, btn_force_start, btn_quit;
    bool b_hosting = false, b_open = false;

    void Open();
    void Close();
    void Toggle() { b_open ? Close() : Open(); }
    void OnStartMultiplayer();
    void OnMultiplayerMatchList(bool success, const std::vector<IMatchService::Match>& matches);
    void Bind(Binder& binder);

private:
    void ShowStatus(const char* text) const;
};
