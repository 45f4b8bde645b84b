/*
 * Looks for a match through mptest_lobby and joins the first one in the reply, or hosts a new one.
 * OnStartMultiplayer() sends the request, and its callback hands the list to
 * OnMultiplayerMatchList(), which also wires the quit button to suit the role.
 */
#include "game/debug/overlay/MPPage.h"

#include "engine/data/Binder.h"
#include "game/debug/overlay/DebugTestUIController.h"
#include "game/debug/overlay/Sheet.h"
#include "game/older/transport/TestLobby.h"

void MPPage::Open() {
    b_open = true;
    Sheet::Show(parent, true);
    Sheet::Show(parent_lobby, true);
}

// Hides the page but doesn't leave a match that was joined or opened.
void MPPage::Close() {
    b_open = false;
    Sheet::Show(parent, false);
    Sheet::Show(parent_lobby, false);
}

void MPPage::ShowStatus(const char* text) const {
    if (lbl_status) lbl_status->SetText(text);
}

void MPPage::OnStartMultiplayer() {
    mptest_lobby* lobby = mptest_lobby::Instance;
    ShowStatus(lobby ? "Searching" : "It needs the scene \"Older matches\".");
    if (!lobby) return;
    lobby->StartMatchMaker();
    // The reply comes later, so the callback captures nothing and looks the overlay up again.
    lobby->ListMatches([](bool success, const std::vector<IMatchService::Match>& matches) {
        if (DebugTestUIController* overlay = DebugTestUIController::Instance)
            overlay->p_mp.OnMultiplayerMatchList(success, matches);
    });
}

void MPPage::OnMultiplayerMatchList(bool /*success*/, const std::vector<IMatchService::Match>& matches) {
    mptest_lobby* lobby = mptest_lobby::Instance;
    if (!lobby) return;
    // The list alone decides: with matches the first is joined, and an empty one leads to hosting.
    if (!matches.empty()) {
        lobby->JoinMatch(matches.front().i_networkID);
        ShowStatus("Joining a match");
        Sheet::Wire(btn_quit, [] {
            if (mptest_lobby::Instance) mptest_lobby::Instance->QuitClient();
        });
        return;
    }
    lobby->StartMatchMaker();
    lobby->CreateMatch("match_name");
    ShowStatus("Opening a match");
    Sheet::Wire(btn_quit, [] {
        if (mptest_lobby::Instance) mptest_lobby::Instance->QuitHost();
    });
    b_hosting = true;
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
