// Questions. Each call fills its popup and pushes it; a popup over another one hides that.

#include "engine/data/Texts.h"
#include "engine/draw/Text.h"
#include "engine/platform/Platform.h"
#include "game/core/GameController.h"
#include "game/data/PlayerData.h"
#include "game/services/AnalyticsController.h"
#include "game/services/OutsideServices.h"
#include "game/shell/TimeController.h"
#include "game/ui/screens/Kesh_Popup_2.h"
#include "game/ui/screens/PopupCommentComponent.h"
#include "game/ui/screens/PopupComponent.h"
#include "game/ui/screens/PopupRatingComponent.h"
#include "game/ui/screens/root/UIController.h"
#include "game/ui/screens/root/UIController_Global.h"

// Decides whether PushPopup hides the view below. A popup view that isn't in this list, such as
// Kesh_Popup_2, stays visible under the next one.
bool UIController::HasPopupAtTop() {
    if (currentView().empty()) return false;
    switch (currentViewEnum()) {
        case UIView::Popup_MP:
        case UIView::Popup:
        case UIView::Popup_Comment:
        case UIView::Popup_Gem:
        case UIView::Popup_Rating:
        case UIView::UFO_Gem:
        case UIView::CP_Quit:
        case UIView::Daily_Reward:
        case UIView::UFO_IAP: return true;
        default: return false;
    }
}

void UIController::PushPopup(UIView view) { AddViewOnTop(view, HasPopupAtTop(), false); }

// --- messages

void UIController::NewPopup(const std::string& _s, const std::string& _yes, const std::string& _no, Action _a_yes,
                            Action _a_no) {
    // Without the component the question is dropped and neither action runs. The NewPopup forms
    // all fill this same comp_popup, so a later question takes the place of an earlier one's text
    // and actions.
    if (!comp_popup) return;
    comp_popup->Init(_s, _yes, _no, std::move(_a_yes), std::move(_a_no), false);
    PushPopup(UIView::Popup);
}

void UIController::NewPopup(const std::string& _s, TextAlign alignment) {
    if (!comp_popup) return;
    comp_popup->Init(_s, Texts::Get("OK"), {}, alignment);
    PushPopup(UIView::Popup);
}

void UIController::NewPopup(const std::string& _s, Action _ok) {
    if (!comp_popup) return;
    comp_popup->Init(_s, Texts::Get("OK"), std::move(_ok), TextAlign::Centre);
    PushPopup(UIView::Popup);
}

void UIController::NewPopup2(const std::string& title, const std::string& info, const std::string& ok, Action a_ok,
                             bool showcloseBtn) {
    const UIController_Global* root = UIController_Global::Instance;
    if (!root || !root->comp_popup2) return;
    // The view goes up before Init here, and it hides nothing below, popups included, since it
    // doesn't pass through PushPopup.
    AddViewOnTop(UIView::Kesh_Popup_2, false, false);
    root->comp_popup2->Init(title, info, ok, std::move(a_ok), {}, showcloseBtn);
}

void UIController::NewPopup2(const std::string& _s, const std::string& _ok, Action _a_yes, bool showcloseBtn) {
    NewPopup2("", _s, _ok, std::move(_a_yes), showcloseBtn);
}

void UIController::NewCannotUsePopup() { NewPopup(Texts::Get("cannot_use"), TextAlign::Centre); }

// --- like, then rate or comment

void UIController::NewAskForLikePopup() {
    AnalyticsController::LogEvent("ask_like_show");
    if (!comp_popup) return;
    // Builds the action for an answer: it closes the like popup first, then opens the next one. In
    // the other order RemoveViewOnTop would take away the new popup. The pointer next is copied,
    // because this call has returned long before the press.
    const auto then = [this](void (UIController::*next)()) {
        return [this, next] {
            RemoveViewOnTop();
            (this->*next)();
        };
    };
    comp_popup->Init(Texts::Get("ask_like_our_game"), Texts::Get("yes"), Texts::Get("no"),
                     then(&UIController::NewAskForRatingPopup), then(&UIController::NewAskForCommentPopup), true);
    PushPopup(UIView::Popup);
}

// However the chain ends, this version doesn't ask again.
void UIController::EndRatingChain() {
    // Expects the chain's own popup on top, as RemoveViewOnTop takes whichever view is there.
    PlayerData::Instance().b_askedRating = true;
    PlayerData::SaveAndWrite();
    RemoveViewOnTop();
}

void UIController::NewAskForRatingPopup() {
    AnalyticsController::LogEvent("ask_rating_show");
    // Returns before EndRatingChain can run, so b_askedRating stays as it was.
    if (!comp_popup_rating) return;
    const auto rate = [this] {
        AnalyticsController::LogEvent("ask_rating_yes");
        OutsideServices::OpenStorePage();
        EndRatingChain();
    };
    const auto later = [this] {
        // Both fields are set before EndRatingChain, whose SaveAndWrite then stores them together
        // with b_askedRating.
        PlayerData& player = PlayerData::Instance();
        player.b_ratingLater = true;
        player.d_askForRatingTime = TimeController::d_currentTime();
        EndRatingChain();
    };
    comp_popup_rating->Init(rate, later);
    PushPopup(UIView::Popup_Rating);
}

void UIController::NewAskForCommentPopup() {
    if (!comp_popup_comment) return;
    const auto send = [this](const PopupCommentComponent::Form& form) {
        AnalyticsController::LogEvent("ask_comment_send");
        OutsideServices::SendComment(form);
        EndRatingChain();
    };
    // Closing without sending ends the chain as well, just without SendComment.
    comp_popup_comment->Init(send, [this] { EndRatingChain(); });
    PushPopup(UIView::Popup_Comment);
}

// --- leaving. The back key leaves and Enter stays, so pressing back twice on the title ends the
// program.

void UIController::NewAskForQuitPopup() {
    GameController* session = GameController::Instance;
    // Saved when the question appears and not on the answer, because the answer ends the program
    // right there.
    if (session && session->m_state == GameState::Playing) session->ForceSave();
    // The first slot carries "no" and an empty action, which closes the popup; the second carries
    // "yes" and quits. Labels and actions must be moved together, or "no" would end the program.
    NewPopup(Texts::Get("ask_quit_game"), Texts::Get("no"), Texts::Get("yes"), {}, [] { Platform::Quit(); });
}

void UIController::NewAskForGameQuitPopup() {
    NewPopup(Texts::Get("ask_quit_game"), Texts::Get("no"), Texts::Get("yes"), {}, [this] {
        // The popup goes before the session quits, so that RemoveViewOnTop meets the popup and not
        // a view that a change of state brings up.
        RemoveViewOnTop();
        GameController::Instance->Quit(true);
    });
}
