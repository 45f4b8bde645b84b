#include "game/debug/overlay/MPPage.h"

#include "engine/data/Binder.h"
#include "game/debug/overlay/Sheet.h"

void MPPage::Open() {
    b_open = true;
    Sheet::Show(parent, true);
    Sheet::Show(parent_lobby, true);
}

void MPPage::Close() {
    b_open = false;
    Sheet::Show(parent, false);
    Sheet::Show(parent_lobby, false);
}

void MPPage::OnStartMultiplayer() {
    if (a_search) return a_search(*this);
    if (lbl_status) lbl_status->SetText("There is no lobby in this scene.");
}

void MPPage::Bind(Binder& binder) {
    FIELD(parent);
    FIELD(parent_lobby);
    FIELD(lbl_status);
    FIELD(btn_join);
    FIELD(btn_force_start);
    FIELD(btn_quit);
    FIELD(b_hosting, {.readOnly = true});
}
