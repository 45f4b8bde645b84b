// States of the drawer, and the slides between them.
#include "engine/base/Clock.h"
#include "engine/widgets/Collider.h"
#include "game/screens/ads/promotion/CrossPromotionGenericBtn.h"
#include "game/screens/ads/promotion/CrossPromotionViewController.h"
#include "game/ui/SimpleTweeners.h"
#include "game/ui/TweenColor.h"
#include "game/ui/TweenTransform.h"

namespace {

constexpr float SLIDE_SECONDS = 0.25f, FULL_SLIDE_SECONDS = 0.4f, FIRST_SLIDE_SECONDS = 1;

void Fade(SceneObject& page, bool in) {
    TweenAlpha::Begin(page, 0, in ? 0.0f : 1.0f);
    TweenAlpha::Begin(page, FULL_SLIDE_SECONDS, in ? 1.0f : 0.0f);
}

}  // namespace

Routine CrossPromotionViewController::setCPState(State cpvs, bool showQuit, bool force) {
    if (cpvs == currentState && !force) co_return;
    // It may not have appeared in the previous state: it was refused, or replaced within the same frame.
    const State from = previousState = go_cpRoot->IsActiveSelf() ? currentState : State::HideCP;
    currentState = cpvs;
    const int change = ++i_changes;
    if (cpvs == State::HideToShowCP && !CanShow()) co_return;
    BeginState(from, showQuit);
    if (cpvs == State::HideCP) co_return;

    co_await NextFrame{};
    if (change != i_changes) co_return;
    if (cpvs != State::Disable && IsAway(from)) {
        constexpr float DOWNLOAD_TIMEOUT = 0.4f;  // seconds to wait for pictures that are downloaded
        PrepareOffScreen();
        for (float seconds = 0; seconds < DOWNLOAD_TIMEOUT && !IsFilled(); seconds += Clock::UnscaledFrameTime()) {
            co_await NextFrame{};
            if (change != i_changes) co_return;
        }
    }
    SlideIn(from);
}

// Activates the drawer out of sight, so that it is never visible while empty or at its previous position.
void CrossPromotionViewController::PrepareOffScreen() {
    tt_page->SetEnabled(false);  // the last slide may have been interrupted
    m_currentPlace = nullptr;
    tt_page->Object().SetPosition(tran_hide->Position());
    go_cpRoot->SetActive(true);
    const bool isFull = currentState == State::FullScreenCP;
    enableBotPromotionBtn(!isFull);
    enableCategoryBar(isFull);
    enablePromotionInfo(isFull);
    for (const auto& page : {go_botCPBtnList, go_categoryList, go_fullPageBanner, go_fullPageIcon})
        TweenAlpha::Begin(*page, 0, 1);
}

bool CrossPromotionViewController::IsFilled() const {
    const auto isWaiting = [](const Ref<CrossPromotionGenericBtn>& card) { return card->IsWaiting(); };
    if (currentState == State::FullScreenCP) return std::ranges::none_of(list_fullPage_Banner, isWaiting);
    return std::ranges::none_of(list_bot_crossPromotionBtn, isWaiting) &&
           std::ranges::none_of(list_bot_crossPromotionFeatureBtn, isWaiting);
}

void CrossPromotionViewController::BeginState(State from, bool showQuit) {
    switch (currentState) {
        case State::Disable:
            go_cpRoot->SetActive(false);
            if (tc_bg) {  // resets the background shade for the next time
                tc_bg->SetEnabled(false);
                tc_bg->SetTweenFactor(0);
                tc_bg->Sample(0, false);
            }
            BlockTouches(false);
            break;
        case State::SmallCP:
        case State::HideToShowCP:
            if (IsAway(from)) go_cpRoot->SetActive(false);
            ShowArrow(true);
            break;
        case State::FullScreenCP:
            needQuitAppBtnSet = showQuit;
            ShowArrow(false);
            BlockTouches(true);
            if (IsAway(from)) go_cpRoot->SetActive(false);
            break;
        case State::HideCP: {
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

// Called one frame after the state change, unless the state has changed again.
void CrossPromotionViewController::SlideIn(State from) {
    switch (currentState) {
        case State::Disable: return OnCPPanelDisabled();
        case State::SmallCP:
            if (from == State::FullScreenCP) ChangePages(false);
            playCPView(from == State::FullScreenCP ? tran_end : tran_hide, tran_start,
                       from == State::FullScreenCP ? FULL_SLIDE_SECONDS : SLIDE_SECONDS, false, false);
            if (from == State::FullScreenCP) playCPBG(false);
            return OnCPPanelSmallScreen();
        case State::FullScreenCP: {
            const bool wasAway = IsAway(from);
            if (!wasAway) ChangePages(true);
            playCPView(wasAway ? tran_hide : tran_start, tran_end, FULL_SLIDE_SECONDS, wasAway, false);
            playCPBG(true);
            return OnCPPanelFullScreen();
        }
        case State::HideToShowCP:
            playCPView(tran_hide, tran_start, FIRST_SLIDE_SECONDS, true, false);
            return OnCPPanelShown();
        case State::HideCP: return;
    }
}

// Cross-fades between the row and the pages while the drawer slides.
void CrossPromotionViewController::ChangePages(bool toFull) {
    SceneObject& page = currentCategory == Category::Games ? *go_fullPageIcon : *go_fullPageBanner;
    if (toFull) {
        enableCategoryBar(true);
        enablePromotionInfo(true);
        Fade(*go_fullPageBanner, true);
    } else {
        enableBotPromotionBtn(true);
        Fade(page, false);
    }
    Fade(*go_categoryList, toFull);
    Fade(*go_botCPBtnList, !toFull);
}

// Ignored if the last slide had the same start or the same end, unless `noChecking` is set.
void CrossPromotionViewController::playCPView(SceneObject* t_from, SceneObject* t_to, float duration, bool noChecking,
                                              bool disableAfter) {
    if (!noChecking && (t_from == tt_page->from || t_to == tt_page->to)) return;
    tt_page->from = t_from;
    tt_page->to = t_to;
    tt_page->duration = duration;
    // Set before the first step, because a long frame can complete the slide in one step.
    m_currentPlace = nullptr;
    tt_page->SetOnFinished([this, disableAfter, t_to] {
        m_currentPlace = t_to;
        if (disableAfter) go_cpRoot->SetActive(false);
    });
    tt_page->ResetToBeginning();
    tt_page->PlayForward();
}

// Its place moves when the window changes.
void CrossPromotionViewController::OnLateFrame() {
    if (m_currentPlace) tt_page->Object().SetPosition(m_currentPlace->Position());
}

void CrossPromotionViewController::playCPBG(bool _forward) {
    BlockTouches(_forward);
    if (tc_bg) tc_bg->Play(_forward);
}

// The shade only blocks touches while the drawer is expanded.
void CrossPromotionViewController::BlockTouches(bool covers) {
    if (!tc_bg) return;
    for (Collider* collider : tc_bg->Object().GetAllInChildren<Collider>(true)) collider->SetEnabled(covers);
}

void CrossPromotionViewController::ShowArrow(bool pointsUp) {
    go_openCPIcon->SetLocalScale({1, pointsUp ? -1.0f : 1.0f, 1});
}

void CrossPromotionViewController::finishTransform() {
    switch (currentState) {
        case State::SmallCP:
        case State::HideToShowCP:
            enableBotPromotionBtn(true);
            go_categoryList->SetActive(false);
            enablePromotionInfo(false);
            if (currentState == State::HideToShowCP) StartRoutine(setCPState(State::SmallCP));
            break;
        case State::FullScreenCP: enableBotPromotionBtn(false); break;
        case State::Disable:
        case State::HideCP: break;
    }
}

void CrossPromotionViewController::backPreviousState() { StartRoutine(setCPState(previousState)); }

void CrossPromotionViewController::activeCPUI(bool b) { go_cpRoot->SetActive(b); }

void CrossPromotionViewController::setExternalCPActivateConstraint(ExternalActivateCPPanelConstraint func) {
    externalActivateCPPanelConstraint = std::move(func);
}
