// Where the drawer stands, and how it gets there.
#include "engine/widgets/Collider.h"
#include "game/ads/promotion/CrossPromotionViewController.h"
#include "game/ui/framework/TweenColor.h"
#include "game/ui/framework/TweenTransform.h"

namespace {

constexpr float SLIDE_SECONDS = 0.25f, FIRST_SLIDE_SECONDS = 1;

}  // namespace

// The new state is recorded and prepared at once; the slide follows a frame later. With force, the
// same state is entered again, and previousState then equals currentState.
Routine CrossPromotionViewController::setCPState(State cpvs, bool showQuit, bool force) {
    if (cpvs == currentState && !force) co_return;
    const State from = previousState = currentState;
    currentState = cpvs;
    if (cpvs == State::HideToShowCP && !CanShow()) co_return;
    BeginState(from, showQuit);
    // BeginState has already started the slide out, so there is nothing left to do in the next
    // frame.
    if (cpvs == State::HideCP) co_return;

    co_await NextFrame{};
    // Another call may have changed the state during the wait. If FullScreenCP is followed by
    // HideCP within the frame, the first call must not pull the drawer back in.
    if (currentState == cpvs) SlideIn(from);
}

void CrossPromotionViewController::BeginState(State from, bool showQuit) {
    switch (currentState) {
        case State::Disable:
            go_cpRoot->SetActive(false);
            if (tc_bg) {  // nothing of the shade stays for the next time
                tc_bg->SetEnabled(false);
                tc_bg->SetTweenFactor(0);
                tc_bg->Sample(0, false);
            }
            CoverBelow(false);
            break;
        case State::SmallCP:
        case State::HideToShowCP:
            go_cpRoot->SetActive(true);
            ShowArrow(true);
            break;
        case State::FullScreenCP:
            needQuitAppBtnSet = showQuit;
            ShowArrow(false);
            CoverBelow(true);
            // One that is in sight stays there; another must not be seen where it stood last.
            if (from == State::Disable || from == State::HideCP) go_cpRoot->SetActive(false);
            break;
        case State::HideCP: {
            // The slide out starts where the old state had left the drawer: tran_end for the full
            // screen, tran_hide if it was disabled, otherwise tran_start.
            SceneObject* place = from == State::FullScreenCP ? tran_end
                                 : from == State::Disable    ? tran_hide
                                                             : tran_start;
            playCPView(place, tran_hide, SLIDE_SECONDS, false, true);
            if (from == State::FullScreenCP) playCPBG(false);
            OnCPPanelHidden();
            break;
        }
    }
}

// A frame later, while it is still wanted.
void CrossPromotionViewController::SlideIn(State from) {
    switch (currentState) {
        case State::Disable: return OnCPPanelDisabled();
        case State::SmallCP:
            playCPView(from == State::FullScreenCP ? tran_end : tran_hide, tran_start, SLIDE_SECONDS, false, false);
            if (from == State::FullScreenCP) playCPBG(false);
            return OnCPPanelSmallScreen();
        case State::FullScreenCP: {
            // BeginState hid the drawer if it was away, so it has to become active again before it
            // slides.
            go_cpRoot->SetActive(true);
            const bool wasAway = from == State::Disable || from == State::HideCP;
            // A drawer that was away comes from tran_hide and skips the comparison with the last
            // slide; one in sight goes on from tran_start.
            playCPView(wasAway ? tran_hide : tran_start, tran_end, SLIDE_SECONDS, wasAway, false);
            playCPBG(true);
            return OnCPPanelFullScreen();
        }
        case State::HideToShowCP:
            playCPView(tran_hide, tran_start, FIRST_SLIDE_SECONDS, true, false);
            return OnCPPanelShown();
        case State::HideCP: return;
    }
}

// Unless noChecking, what begins or ends as the last slide did is that slide.
void CrossPromotionViewController::playCPView(SceneObject* t_from, SceneObject* t_to, float duration, bool noChecking,
                                              bool disableAfter) {
    // When finishTransform turns HideToShowCP into SmallCP, the same slide from tran_hide to
    // tran_start is asked for again. It stops here, so the drawer doesn't run in twice. The
    // duration and the finish handler also stay as they were.
    if (!noChecking && (t_from == tt_page->from || t_to == tt_page->to)) return;
    tt_page->from = t_from;
    tt_page->to = t_to;
    tt_page->duration = duration;
    // Ahead of the first step, which ends the slide when the frame was long.
    tt_page->SetOnFinished([this, disableAfter] {
        if (disableAfter) go_cpRoot->SetActive(false);
    });
    tt_page->ResetToBeginning();
    tt_page->PlayForward();
}

// Touches are blocked or let through at once, without waiting for the shade to finish its fade.
void CrossPromotionViewController::playCPBG(bool _forward) {
    CoverBelow(_forward);
    if (tc_bg) tc_bg->Play(_forward);
}

// Touches pass through the shade unless the drawer is up.
void CrossPromotionViewController::CoverBelow(bool covers) {
    if (!tc_bg) return;
    for (Collider* collider : tc_bg->Object().GetAllInChildren<Collider>(true)) collider->SetEnabled(covers);
}

void CrossPromotionViewController::ShowArrow(bool pointsUp) {
    // The icon is flipped by a negative height, so one picture serves both directions.
    go_openCPIcon->SetLocalScale({1, pointsUp ? -1.0f : 1.0f, 1});
}

// Sets the buttons and lists to suit the state that has been reached. The small drawer shows the
// bottom button without categories, the full screen the category bar and its page.
void CrossPromotionViewController::finishTransform() {
    switch (currentState) {
        case State::SmallCP:
        case State::HideToShowCP:
            enableBotPromotionBtn(true);
            go_categoryList->SetActive(false);
            enablePromotionInfo(false);
            // HideToShowCP is only a passing state for the slow first slide, and ends as SmallCP.
            if (currentState == State::HideToShowCP) StartRoutine(setCPState(State::SmallCP));
            break;
        case State::FullScreenCP:
            enableBotPromotionBtn(false);
            enableCategoryBar(true);
            updateFullPagePromotion();
            break;
        case State::Disable:
        case State::HideCP: break;
    }
}

// setCPState swaps the two states, so calling this twice returns to the start: from SmallCP opened
// to FullScreenCP, it goes to SmallCP, then to FullScreenCP again.
void CrossPromotionViewController::backPreviousState() { StartRoutine(setCPState(previousState)); }

// Changes only what is visible; currentState stays as it is.
void CrossPromotionViewController::activeCPUI(bool b) { go_cpRoot->SetActive(b); }

void CrossPromotionViewController::setExternalCPActivateConstraint(ExternalActivateCPPanelConstraint func) {
    externalActivateCPPanelConstraint = std::move(func);
}
