/*
 * Opens a page with two buttons and connects them: one plays a video and closes the page
 * afterwards, the other finishes the session.
 */
#include "game/debug/overlay/ContinuePage.h"

#include "engine/data/Binder.h"
#include "game/debug/overlay/Sheet.h"
#include "game/model/ads/AdsController.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/session/GameController.h"

void ContinuePage::Open() {
    Sheet::Open(parent, b_open);
    Sheet::Wire(btn_continue, [this] { Continue(); });
    Sheet::Wire(btn_finish, [this] { Finish(); });
    const GameController* session = GameController::Instance;
    // Without a session, or once its continue is used, the button is hidden unless the debug
    // setting forces it.
    const bool isOffered = AdsController::CanShowIncentivizedAd() && session && !session->gc_continue.b_used;
    if (btn_continue) btn_continue->Object().SetActive(isOffered || DebugSettings::Instance().b_alwaysContinue);
}

void ContinuePage::Close() { Sheet::Close(parent, b_open); }

void ContinuePage::Continue() {
    // A forced button can be pressed when no video is available; the page then just closes.
    if (!AdsController::CanShowIncentivizedAd()) return Close();
    AdsController::ShowIncentivizedAd([this] { Continued(); }, {});
}

void ContinuePage::Finish() {
    if (GameController* session = GameController::Instance) session->Finish();
}

void ContinuePage::Bind(Binder& binder) {
    FIELD(parent);
    FIELD(btn_continue);
    FIELD(btn_finish);
}
