#include "game/ui/GenericMenuViewComponent.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "game/ui/TweenUtils.h"

REGISTER_COMPONENT(GenericMenuViewComponent);

namespace {

using Tweeners = std::vector<Ref<UITweener>>;

// Plays the longest one first (or the shortest): where two change the same property, the last one wins.
template <class Action>
void ForSorted(const Tweeners& list, bool longestFirst, Action action) {
    Tweeners sorted = list;
    std::erase_if(sorted, [](const auto& tweener) { return !tweener; });
    std::stable_sort(sorted.begin(), sorted.end(), [longestFirst](const auto& a, const auto& b) {
        return longestFirst ? a->totalDuration() > b->totalDuration() : a->totalDuration() < b->totalDuration();
    });
    for (const Ref<UITweener>& tweener : sorted) {
        if (tweener) action(*tweener);
    }
}

void ResetActive(const Tweeners& list) {
    ForSorted(list, true, [](UITweener& tweener) {
        if (tweener.Object().IsActiveInHierarchy()) Tarvik::Utils::ResetTween(tweener, 0);
    });
}

void ResetTo(const Tweeners& list, bool longestFirst, float factor) {
    ForSorted(list, longestFirst, [factor](UITweener& tweener) {
        tweener.SetEnabled(false);
        Tarvik::Utils::ResetTween(tweener, factor);
    });
}

void SwitchOff(const Tweeners& list) {
    for (const Ref<UITweener>& tweener : list) {
        if (tweener) tweener->SetEnabled(false);
    }
}

}  // namespace

void GenericMenuViewComponent::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(go_root);
    FIELD(twn_open);
    FIELD(twn_close);
    FIELD(twn_both);
    FIELD(anim);
    FIELD(s_anim_open);
    FIELD(s_anim_close);
    FIELD(s_anim_both);
    FIELD(menuViewController);
    FIELD(menuViewComponentType);
    binder.Method("isShowing", this, &GenericMenuViewComponent::isShowing);
    binder.Method("d_setState", this, &GenericMenuViewComponent::d_setState);
    binder.Method("d_setActive", this, &GenericMenuViewComponent::d_setActive);
    binder.Method("d_turn", this, &GenericMenuViewComponent::d_turn);
}

void GenericMenuViewComponent::OnCreate() {
    if (!menuViewController) menuViewController = Object().GetInParents<GenericMenuViewController>();
}

void GenericMenuViewComponent::OnEnable() {
    if (menuViewController) menuViewController->SetMenuViewActive(*this);
}

// Detects the end of shows and hides in real time, even while the game's time is paused.
void GenericMenuViewComponent::OnFrame() {
    if (!b_tweening && !b_tweeningReverse) return;
    if (Clock::RealTime() - f_startedTweenTime < static_cast<double>(f_currentCounter)) return;
    if (std::exchange(b_tweening, false)) {
        OnFinishShow_();
    } else {
        b_tweeningReverse = false;
        OnFinishHide_();
    }
}

// --- reports

void GenericMenuViewComponent::Report(Event<std::string>& internal, void (GenericMenuViewComponent::*hook)()) {
    internal(menuViewComponentType);
    if (!b_blockCallbacks) (this->*hook)();
}

// A late end must not undo a newer order.
void GenericMenuViewComponent::OnFinishShow_() {
    m_b_finishedShowing = true;
    Report(OnFinishedShowing_internal, &GenericMenuViewComponent::OnFinishShow);
    if (go_root && m_b_isShowing) go_root->SetActive(true);
}

void GenericMenuViewComponent::OnFinishHide_() {
    m_b_finishedHiding = true;
    Report(OnFinishedHiding_internal, &GenericMenuViewComponent::OnFinishHide);
    if (!m_b_isShowing) EnableView(false);
}

// --- orders

void GenericMenuViewComponent::SetActive(bool b) {
    if (b == m_b_isShowing) return;
    m_b_isShowing = b;
    if (b) {
        m_b_startedShowing = m_b_finishedShowing = false;
        Report(OnBeginShowing_internal, &GenericMenuViewComponent::OnBeginShow);
    } else {
        m_b_startedHiding = m_b_finishedHiding = false;
        Report(OnBeginHiding_internal, &GenericMenuViewComponent::OnBeginHide);
    }
    if (b != m_b_isShowing) return;  // a listener ordered the opposite

    StopRoutine("showView");
    // A disabled component can't animate; the controller finishes it at once.
    if (Object().IsActiveInHierarchy()) StartRoutine(showView(b), "showView");
    if (b && b_noForwardTweens()) OnFinishShow_();
    if (!b && b_noReverseTweens()) OnFinishHide_();
}

void GenericMenuViewComponent::EnableView(bool b) {
    if (go_root) go_root->SetActive(b);
    const std::function<void()> action = b ? a_on : a_off;
    if (action) action();
}

bool GenericMenuViewComponent::b_noForwardTweens() {
    return twn_open.empty() && twn_both.empty() && !HasAnimation(s_anim_open) && !HasAnimation(s_anim_both);
}

bool GenericMenuViewComponent::b_noReverseTweens() {
    return twn_close.empty() && twn_both.empty() && !HasAnimation(s_anim_close) && !HasAnimation(s_anim_both);
}

// --- keys

void GenericMenuViewComponent::OnBack() {
    if (menuViewController) menuViewController->Clicked("Back");
}

// Keys do nothing until the screen is visible.
void GenericMenuViewComponent::HandleKeys(bool back, bool enter) {
    if (!m_b_isShowing || (go_root && !go_root->IsActiveInHierarchy())) return;
    if (back) return OnBack();
    m_keys.Update();
    if (enter) OnEnter();
}

// --- animated

Routine GenericMenuViewComponent::showView(bool b) {
    co_await NextFrame{};
    co_await NextFrame{};
    if (b) EnableView(true);
    if (b)
        ResetForShow();
    else
        ResetForHide();
    SwitchOff(twn_both);
    SwitchOff(twn_open);
    SwitchOff(twn_close);
    PlayTweens(b);

    (b ? b_tweening : b_tweeningReverse) = true;
    f_startedTweenTime = Clock::RealTime();
    if (b)
        Report(OnBeginShowingStartTweens_internal, &GenericMenuViewComponent::OnBeginShowStartTweens);
    else
        Report(OnBeginHidingStartTweens_internal, &GenericMenuViewComponent::OnBeginHideStartTweens);
    m_b_startedShowing = b;
    m_b_startedHiding = !b;
}

void GenericMenuViewComponent::ResetForShow() {
    ForSorted(twn_both, true, [](UITweener& tweener) { Tarvik::Utils::ResetTween(tweener, 0); });
    ResetActive(twn_open);
    if (HasAnimation(s_anim_close)) anim->Finish(s_anim_close, true);
    if (HasAnimation(s_anim_open)) anim->Reset(s_anim_open, false);
    if (HasAnimation(s_anim_both)) anim->Reset(s_anim_both, false);
}

void GenericMenuViewComponent::ResetForHide() {
    ForSorted(twn_both, false, [](UITweener& tweener) { Tarvik::Utils::ResetTween(tweener, 1); });
    ResetActive(twn_close);
    if (HasAnimation(s_anim_open)) anim->Finish(s_anim_open, true);
    if (HasAnimation(s_anim_close)) anim->Reset(s_anim_close, false);
    if (HasAnimation(s_anim_both)) anim->Finish(s_anim_both, true);
}

void GenericMenuViewComponent::PlayTweens(bool b) {
    f_currentCounter = 0;
    const auto play = [this](const Tweeners& list, bool forward) {
        for (const Ref<UITweener>& tweener : Tweeners(list)) {
            if (!tweener || !tweener->Object().IsActiveInHierarchy()) continue;
            ExtendDuration(tweener->totalDuration());
            tweener->Play(forward);
        }
    };
    play(twn_both, b);
    play(b ? twn_open : twn_close, true);
    const std::string& own = b ? s_anim_open : s_anim_close;
    if (HasAnimation(own)) ExtendDuration(anim->Play(own));
    if (HasAnimation(s_anim_both)) ExtendDuration(anim->Play(s_anim_both, b, true));
}

// --- immediate

void GenericMenuViewComponent::FinishTweens(bool b) {
    StopRoutine("showView");
    ResetTo(twn_both, !b, b ? 1 : 0);
    ResetTo(b ? twn_close : twn_open, true, 0);
    const std::string& past = b ? s_anim_close : s_anim_open;
    const std::string& present = b ? s_anim_open : s_anim_close;
    if (HasAnimation(past)) anim->Reset(past, false);
    if (HasAnimation(present)) anim->Finish(present, true);
    if (HasAnimation(s_anim_both)) anim->Finish(s_anim_both, b);
    m_b_isShowing = b;
    if (b)
        OnFinishShow_();
    else
        OnFinishHide_();
}

// --- for the scene editor

void GenericMenuViewComponent::d_findAllTwns() {
    constexpr int OPEN_GROUP = 15, CLOSE_GROUP = 16, BOTH_GROUP = 17;  // tween groups
    for (UITweener* tweener : Object().GetAllInChildren<UITweener>(true)) {
        if (tweener->tweenGroup == OPEN_GROUP) d_setTween(twn_open, *tweener);
        if (tweener->tweenGroup == CLOSE_GROUP) d_setTween(twn_close, *tweener);
        if (tweener->tweenGroup == BOTH_GROUP) d_setTween(twn_both, *tweener);
    }
}

void GenericMenuViewComponent::d_setTween(Tweeners& list, UITweener& tweener) {
    for (Tweeners* one : {&twn_open, &twn_close, &twn_both}) {
        std::erase_if(*one, [&tweener](const auto& known) { return known.Get() == &tweener; });
    }
    list.push_back(&tweener);
}

void GenericMenuViewComponent::d_turn(bool on) {
    if (go_root) go_root->SetActive(on);
}

void GenericMenuViewComponent::d_removeNull() {
    for (Tweeners* list : {&twn_open, &twn_close, &twn_both}) {
        std::erase_if(*list, [](const auto& tweener) { return !tweener; });
    }
}
