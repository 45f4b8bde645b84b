/*
 * Shows the score of the session, hides the board meanwhile and may show an advertisement. Without
 * a session only the empty sheet opens. Both ways out close the page before they reset the
 * session, and a retry then starts the next game.
 */
#include "game/debug/overlay/ResultPage.h"

#include "engine/data/Binder.h"
#include "game/debug/overlay/Sheet.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/GameSettings.h"
#include "game/screens/share/ShareController.h"
#include "game/session/GameController.h"

void ResultPage::Open() {
    Sheet::Open(go_parent, b_open);
    GameController* session = GameController::Instance;
    if (!session) return;
    if (lbl_score) lbl_score->SetText(std::to_string(session->gc_score.score));
    Sheet::Show(go_newRecord, session->gc_score.b_newHighscore);
    const auto leave = [this](bool again) {
        Close();
        // Looked up again at the click, because the session may have gone since the page was
        // opened.
        GameController* left = GameController::Instance;
        if (!left) return;
        left->Reset(true);
        if (again) left->Play(false);
    };
    Sheet::Wire(btn_home, [leave] { leave(false); });
    Sheet::Wire(btn_retry, [leave] { leave(true); });
    Sheet::Wire(btn_share, [] {
        if (GameController* shared = GameController::Instance) ShareController::ShareText_Score(shared->gc_score.score);
    });
    // Remembers only a board that was visible, so Close() doesn't reveal one that was hidden
    // before.
    b_hidesBoard = view && view->go_parent && view->go_parent->IsActiveSelf();
    if (b_hidesBoard) view->go_parent->SetActive(false);
    ShowAdvertisement();
}

void ResultPage::ShowAdvertisement() const {
    constexpr int GAMES_BETWEEN = 2;
    AdsController* ads = AdsController::Instance;
    if (!ads) return;
    // Each opening with a session counts as a game. Counting from 0, the third one shows an
    // advertisement even if the interval hasn't passed.
    ++ads->i_games;
    if (ads->f_lastAdsInterval() > double(GameSettings::Instance().f_adsInterval) || ads->i_games > GAMES_BETWEEN)
        AdsController::ShowInterstitialAd();
}

// Closes the page, and shows the board again if Open() hid it.
void ResultPage::Close() {
    Sheet::Close(go_parent, b_open);
    // The exchange clears the flag, so closing twice restores the board once.
    if (std::exchange(b_hidesBoard, false) && view) Sheet::Show(view->go_parent, true);
}

void ResultPage::Bind(Binder& binder) {
    FIELD(go_parent);
    FIELD(view);
    FIELD(lbl_score);
    FIELD(go_newRecord);
    FIELD(btn_home);
    FIELD(btn_retry);
    FIELD(btn_share);
}
