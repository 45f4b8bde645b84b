/*
 * Shows who has joined while a match is being sought, and offers the host the start and everyone a
 * way out. OnBeginShow resets the seats and what was last seen; OnFrame then compares the match
 * and the connection with that and updates only the seats whose number changed. Both ways of
 * cancelling end in MP_CancelSearch, but only Cancel disconnects by itself.
 */
#include "game/older/screens/MPComponent_Search.h"

#include "engine/base/Clock.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/rooms/NetConnection.h"
#include "game/match/rooms/NetConnectionTester.h"
#include "game/older/screens/ScenePart.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(MPComponent_Search);

void MPComponent_Search::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(lbl_msg, PART);
    FIELD(btn_start, PART);
    FIELD(btn_cancel, PART);
    FIELD(go_empty, PART);
    FIELD(go_joined, PART);
    FIELD(twn_joined, PART);
    FIELD(f_elaspedTime);
}

void MPComponent_Search::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    f_elaspedTime = 0;
    btn_start->SetCallback([] {
        if (NetConnectionTester::Instance) NetConnectionTester::Instance->Net_Start();
    });
    btn_cancel->SetCallback([this] { Cancel(); });
    for (const auto& seat : go_empty) seat->SetActive(true);
    for (const auto& seat : go_joined) seat->SetActive(false);
    // No real count is -1, so the first frame draws the seats and the message even with no
    // players.
    i_shownPlayers = -1;
    b_isLooking = false;
}

void MPComponent_Search::OnFinishShow() {
    GenericMenuViewComponent::OnFinishShow();
    // Starts again here, so the wait for the cancel button doesn't include the opening.
    f_elaspedTime = 0;
}

// Leaves the room first, while this screen still exists.
void MPComponent_Search::Cancel() {
    if (NetConnectionTester::Instance) NetConnectionTester::Instance->Net_Disconnect();
    UIController::Instance->MP_CancelSearch();
}

void MPComponent_Search::OnBack() {
    // Going back works only once the cancel button has appeared, so both obey the same delay.
    if (btn_cancel->Object().IsActiveSelf()) Cancel();
}

void MPComponent_Search::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    if (!isShowing()) return;
    const GameController* session = GameController::Instance;
    if (!session || !session->gc_multiplayer) return;
    const GC::GC_Multiplayer& match = *session->gc_multiplayer;
    // Checked only before the start; afterwards the end of the search no longer closes the screen.
    // After closing, the rest of the frame is skipped.
    if (!match.b_started && CloseIfCancelled()) return;
    const NetConnection* room = NetConnection::Instance;
    btn_start->Object().SetActive(room && room->b_isHost() && !match.b_started);
    if (const int players = static_cast<int>(match.l_players.size()); players != i_shownPlayers) ShowSeats(players);
    constexpr float UNTIL_CANCEL = 1;
    f_elaspedTime += Clock::FrameTime();
    btn_cancel->Object().SetActive(f_elaspedTime > UNTIL_CANCEL);
}

// Returns true and closes the screen if the search was cancelled by minimising or a lost connection.
bool MPComponent_Search::CloseIfCancelled() {
    const bool isLooking = NetConnectionTester::Instance && NetConnectionTester::Instance->connectionParam;
    // Only a change counts: a search that hasn't begun yet leaves the screen open, while one that
    // was seen and is now gone closes it.
    if (isLooking == b_isLooking) return false;
    b_isLooking = isLooking;
    if (!isLooking) UIController::Instance->MP_CancelSearch();
    return !isLooking;
}

void MPComponent_Search::ShowSeats(int players) {
    i_shownPlayers = players;
    lbl_msg->SetText(players < 1 ? "Waiting Players..." : fmt::format("Waiting Players...({})", players));
    for (int i = 0; i < static_cast<int>(go_empty.size()); ++i) {
        const auto seat = static_cast<size_t>(i);
        const bool isTaken = i < players, wasTaken = go_joined[seat]->IsActiveSelf();
        go_empty[seat]->SetActive(!isTaken);
        go_joined[seat]->SetActive(isTaken);
        // Only newly taken seats play: going from two players to three animates just the third.
        // The three lists need the same order and length.
        if (isTaken && !wasTaken) twn_joined[seat]->Play("animation_0");
    }
}
