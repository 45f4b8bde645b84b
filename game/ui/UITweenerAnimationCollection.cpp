// A set of tweeners that play together.

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/motion/Timeline.h"
#include "game/ui/TweenUtils.h"
#include "game/ui/UITweenerAnimation.h"

UITweenerCollection::UITweenerCollection() { twn_both_.reserve(16); }

void UITweenerCollection::Gather() {
    twn_both_.clear();
    for (const Ref<UITweener>& member : twns) {
        if (member) twn_both_.push_back(member);
    }
}

// Insertion sort: sets are small, equal elements keep their order, and nothing is allocated.
template <class Comparer>
void UITweenerCollection::SortBy(Comparer isBefore) {
    for (size_t i = 1; i < twn_both_.size(); ++i) {
        for (size_t k = i; k > 0 && isBefore(*twn_both_[k], *twn_both_[k - 1]); --k) {
            std::swap(twn_both_[k], twn_both_[k - 1]);
        }
    }
}

template <class Action>
void UITweenerCollection::ForEach(Action action) {
    const Ref<UITweenerCollection> self(this);
    const int order = ++i_lastCall;
    for (size_t i = 0; self && order == i_lastCall && i < twn_both_.size(); ++i) {
        if (UITweener* member = twn_both_[i].Get()) action(*member);
    }
}

float UITweenerCollection::PlayMembers(bool forward, bool reset) {
    const float seconds = Duration();
    if (reset) {
        // Keeps its own order: with reset, the members play in reverse order.
        const int order = i_lastCall + 1;
        Finish(!forward);
        if (i_lastCall != order) return seconds;
    } else {
        Gather();
        forward ? SortBy(UITweenerForwardComparer{}) : SortBy(UITweenerReverseComparer{});
    }
    const float timeScale = Clock::TimeScale();
    ForEach([forward, timeScale](UITweener& member) {
        // Sets also run while the game is paused.
        if (timeScale == 1) member.ignoreTimeScale = false;
        if (timeScale == 0) member.ignoreTimeScale = true;
        member.Play(forward);
    });
    return seconds;
}

void UITweenerCollection::Play(bool forward, TweenAction a_callback, bool reset) {
    Play(forward, nullptr, std::move(a_callback), reset);
}

// The timeline has no target object, so it always completes.
void UITweenerCollection::Play(bool forward, TweenAction a_middleCall, TweenAction a_callback, bool reset) {
    const float seconds = PlayMembers(forward, reset);
    if (!a_middleCall && !a_callback) return;
    Sequence sequence = Sequence().SetUnscaled(Clock::TimeScale() == 0);
    sequence.AppendInterval(seconds / 2);
    if (a_middleCall) sequence.AppendCallback(std::move(a_middleCall));
    sequence.AppendInterval(seconds / 2);
    if (a_callback) sequence.AppendCallback(std::move(a_callback));
}

void UITweenerCollection::Finish(bool forward) {
    Gather();
    forward ? SortBy(UITweenerForwardComparer{}) : SortBy(UITweenerReverseComparer{});
    ForEach([forward](UITweener& member) {
        member.SetEnabled(false);
        Tarvik::Utils::ResetTween(member, forward ? 1 : 0);
    });
}

void UITweenerCollection::Stop() {
    Gather();
    ForEach([](UITweener& member) { member.SetEnabled(false); });
}

bool UITweenerCollection::IsPlaying() const {
    return std::any_of(twns.begin(), twns.end(),
                       [](const Ref<UITweener>& member) { return member && member->IsActiveAndEnabled(); });
}

float UITweenerCollection::Duration() const {
    float longest = 0;
    for (const Ref<UITweener>& member : twns) {
        if (member && !member->b_ignored) longest = std::max(longest, member->totalDuration());
    }
    return longest;
}

void UITweenerCollection::ResetDelay() {
    Gather();
    if (twn_both_.empty()) return;
    const float first = twn_both_.front()->delay;
    ForEach([first](UITweener& member) { member.delay -= first; });
}

void UITweenerCollection::SetGroup(int i) {
    i_group = i;
    Gather();
    ForEach([i](UITweener& member) { member.tweenGroup = i; });
}

void UITweenerCollection::Cache() {
    Gather();
    ForEach([](UITweener& member) { member.Cache(); });
}

void UITweenerCollection::Bind(Binder& binder) {
    FIELD(s_name);
    FIELD(i_group);
    FIELD(twns);
}
