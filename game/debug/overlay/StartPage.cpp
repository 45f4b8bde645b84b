/*
 * Shows a start page inside the debug overlay and forwards its buttons to the session, the social
 * services and the overlay's other pages. Open marks the page as open, wires the buttons and
 * starts the animation; Update then keeps the coin label going with the same i_coins that Open
 * handed to CoinCounter.
 */
#include "game/debug/overlay/StartPage.h"

#include "engine/data/Binder.h"
#include "game/debug/overlay/DebugTestUIController.h"
#include "game/debug/overlay/Sheet.h"
#include "game/model/services/SocialController.h"
#include "game/screens/share/ShareController.h"
#include "game/session/GameController.h"

void StartPage::Open() {
    Sheet::Open(parent, b_open);
    Sheet::Wire(btn_start, [] {
        if (GameController* session = GameController::Instance) session->Play(false);
    });
    CoinCounter::Show(lbl_coins, i_coins);
    // The lambdas capture nothing and look up the overlay when pressed, so they hold no pointer to
    // this page.
    Sheet::Wire(btn_coins, [] { DebugTestUIController::Instance->p_shop.Open(); });
    Sheet::Wire(btn_gallery, [] { DebugTestUIController::Instance->p_galleryGroup.Open(); });
    Sheet::Wire(btn_ufo, [] { DebugTestUIController::Instance->p_ufo.Open(); });
    Sheet::Wire(btn_leaderboard, [] {
        if (SocialController::Instance) SocialController::Instance->ShowLeaderboard();
    });
    Sheet::Wire(btn_share, [] { ShareController::ShareText(); });
    Sheet::Wire(btn_mp, [] { DebugTestUIController::Instance->p_mp.Toggle(); });
    if (anim) anim->Play("Start");
}

void StartPage::Close() { Sheet::Close(parent, b_open); }
void StartPage::Update() { CoinCounter::Update(lbl_coins, twn_coins, i_coins); }

void StartPage::Bind(Binder& binder) {
    FIELD(parent);
    FIELD(btn_start);
    FIELD(lbl_coins);
    FIELD(twn_coins);
    FIELD(btn_coins);
    FIELD(btn_gallery);
    FIELD(btn_ufo);
    FIELD(btn_mp);
    FIELD(btn_music);
    FIELD(btn_tutorial);
    FIELD(btn_leaderboard);
    FIELD(btn_share);
    FIELD(anim);
}
