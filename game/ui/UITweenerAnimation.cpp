/*
 * Plays, stops and queries sets of tweeners by name. The sets live in l_animations, and
 * d_animations maps each name to an index in that list; Get builds the map on first use, and the
 * methods that take a name go through it. The work on a set is passed on to UITweenerCollection,
 * while this component handles unknown names and switches its object on or off around a run. The
 * d_ methods edit the sets and the tweeners they hold.
 */
#include "game/ui/UITweenerAnimation.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/motion/Timeline.h"
#include "game/model/shell/DebugLog.h"
#include "game/ui/SimpleTweeners.h"
#include "game/ui/TweenPosition.h"
#include "game/ui/TweenScale.h"

REGISTER_COMPONENT(UITweenerAnimation);

void UITweenerAnimation::init() {
    inited = true;
    // init also runs again after a removal, so the old indexes have to go first.
    d_animations.clear();
    for (size_t i = 0; i < l_animations.size(); ++i) {
        const std::string& name = l_animations[i].s_name;
        // emplace keeps the existing entry, so the first set with a name wins. A later one stays
        // in the list but can't be reached by name.
        if (!d_animations.emplace(name, i).second) DebugLog::LogError("Duplicated animation name: {}", name);
        l_animations[i].Cache();
    }
}

UITweenerCollection* UITweenerAnimation::Get(std::string_view name) {
    if (!inited) init();
    const auto found = d_animations.find(name);
    // Points into l_animations, so the pointer mustn't be kept across changes to that list.
    return found == d_animations.end() ? nullptr : &l_animations[found->second];
}

// --- playing

float UITweenerAnimation::PlaySet(std::string_view name, bool forward, bool reset) {
    if (UITweenerCollection* set = Get(name)) return set->Play(forward, reset);
    // An unknown name counts as a run of 0 seconds.
    DebugLog::LogError("Animation not found: {}", name);
    return 0;
}

void UITweenerAnimation::Play(std::string_view name, bool forward, TweenAction a_callback) {
    Play(name, forward, nullptr, std::move(a_callback));
}

void UITweenerAnimation::Play(std::string_view name, bool forward, TweenAction a_middleCall, TweenAction a_callback) {
    if (UITweenerCollection* set = Get(name)) {
        return set->Play(forward, std::move(a_middleCall), std::move(a_callback), true);
    }
    DebugLog::LogError("Animation not found: {}", name);
    // The callbacks run even though nothing is played, so a caller that waits for them can go on.
    if (a_middleCall) a_middleCall();
    if (a_callback) a_callback();
}

float UITweenerAnimation::EnableAndPlay(std::string_view name, bool forward, bool reset) {
    // This happens before the name is looked up, so the object becomes active even if the set
    // doesn't exist.
    if (!Object().IsActiveSelf()) Object().SetActive(true);
    return PlaySet(name, forward, reset);
}

float UITweenerAnimation::PlayAndDisable(std::string_view name, bool forward, bool reset) {
    const float seconds = PlaySet(name, forward, reset);
    // A one-way tweener finishes on the step that passes its end, which may come after the
    // computed time; two more frames leave room for that. 0.5 seconds at 0.02 per frame gives a
    // wait of 0.54. The name is copied because the view may no longer be valid when the callback
    // runs.
    Sequence()
        .SetTarget(this)
        .AppendInterval(seconds + 2 * Clock::FrameTime())
        .AppendCallback([this, set = std::string(name)] {
            // The set may have been played again in the meantime, and then the object stays
            // active. With an unknown name, IsPlaying is false and the object is switched off
            // after the two frames.
            if (!IsPlaying(set)) Object().SetActive(false);
        });
    return seconds;
}

void UITweenerAnimation::Finish(std::string_view name, bool forward) {
    if (UITweenerCollection* set = Get(name)) return set->Finish(forward);
    DebugLog::LogWarning("Animation not found: {}", name);
}

void UITweenerAnimation::Stop(std::string_view name) {
    if (UITweenerCollection* set = Get(name)) return set->Stop();
    DebugLog::LogWarning("Animation not found: {}", name);
}

void UITweenerAnimation::StopAll() {
    // Goes through the list instead of the map, so it also reaches sets whose name is a duplicate.
    for (UITweenerCollection& set : l_animations) set.Stop();
}

void UITweenerAnimation::Reset(std::string_view name, bool resetDelay) {
    // A reset is a backwards Finish. That call already warns about an unknown name, so the lookup
    // below stays silent.
    Finish(name, false);
    UITweenerCollection* set = Get(name);
    if (resetDelay && set) set->ResetDelay();
}

// --- queries and changes

bool UITweenerAnimation::IsPlaying(std::string_view name) {
    const UITweenerCollection* set = Get(name);
    // An unknown name is simply not playing and isn't logged.
    return set && set->IsPlaying();
}

float UITweenerAnimation::Duration(std::string_view name) {
    if (const UITweenerCollection* set = Get(name)) return set->Duration();
    DebugLog::LogError("Animation not found: {}", name);
    return 0;
}

void UITweenerAnimation::SetDurationBaches(std::string_view name, float dur) {
    UITweenerCollection* set = Get(name);
    if (!set) return DebugLog::LogError("Animation not found: {}", name);
    for (const Ref<UITweener>& member : set->twns) {
        // A running tweener notices the new value on its next step and keeps its factor: halfway
        // through 2 seconds, a change to 4 leaves 2 seconds to go instead of 1. Delays are not
        // changed, and empty references are skipped.
        if (member) member->duration = dur;
    }
}

// --- for the scene editor

namespace {

template <class Tweener>
void AddFrom(UITweenerCollection& set, const SceneObject* object) {
    // A missing object or component adds nothing, so the fixed paths used below needn't all exist.
    Tweener* tweener = object ? object->Get<Tweener>() : nullptr;
    if (tweener) set.twns.push_back(tweener);
}

}  // namespace

void UITweenerAnimation::d_New(std::string name, int group) {
    UITweenerCollection& set = l_animations.emplace_back();
    set.s_name = std::move(name);
    set.i_group = group;
}

void UITweenerAnimation::d_Remove(UITweenerCollection& set) {
    // Compared by address because names can repeat. The argument must therefore be an element of
    // this list, and the reference mustn't be used after the call.
    std::erase_if(l_animations, [&set](const UITweenerCollection& entry) { return &entry == &set; });
    if (inited) init();  // the indexes have changed
}

void UITweenerAnimation::d_AddTweenByNewComponent(UITweenerCollection& set, SceneObject& object,
                                                  std::string_view type) {
    Component* added = object.AddComponent(type);
    auto* tweener = dynamic_cast<UITweener*>(added);
    if (!Ensure(tweener, "Fail add component: {}", type)) {
        // The type may name a component that isn't a tweener; it is removed again, so a failed
        // call adds nothing to the set.
        if (added) added->Destroy();
        return;
    }
    // The group lets d_AddTweensByGroup find the tweener later. Any group other than 0 also keeps
    // UITweener::Begin from reusing it for another run.
    tweener->tweenGroup = set.i_group;
    set.twns.push_back(tweener);
}

void UITweenerAnimation::d_AddTweenByComponent(UITweenerCollection& set, UITweener& tweener) {
    // A tweener is held once per set. Its own group isn't compared or changed here, so a set may
    // contain members of other groups.
    if (std::find(set.twns.begin(), set.twns.end(), Ref<UITweener>(&tweener)) != set.twns.end()) {
        return Log::Warning("Already contains comp");
    }
    set.twns.push_back(&tweener);
}

void UITweenerAnimation::d_AddTweensByGroup(UITweenerCollection& set) {
    for (UITweener* tweener : Object().GetAllInChildren<UITweener>()) {
        // Skipping held members allows repeated calls, which then add just the tweeners that are
        // new.
        const bool isHeld = std::find(set.twns.begin(), set.twns.end(), Ref<UITweener>(tweener)) != set.twns.end();
        if (tweener->tweenGroup == set.i_group && !isHeld) set.twns.push_back(tweener);
    }
}

void UITweenerAnimation::d_AddLockedTweensByGroup(UITweenerCollection& set) {
    // Members are picked by object path and class; their tweenGroup isn't checked.
    AddFrom<TweenAlpha>(set, Object().Find("LockedBuilding"));
    AddFrom<TweenAlpha>(set, Object().Find("LockedBuilding/Lock"));
}

void UITweenerAnimation::d_AddUnLockedBuildingByGroup(UITweenerCollection& set) {
    AddFrom<TweenAlpha>(set, Object().Find("UnLockedBuilding/Info"));
    AddFrom<TweenPosition>(set, Object().Find("UnLockedBuilding/Info"));
    // The path has to match the object's name in the scene letter by letter, including this
    // spelling.
    AddFrom<TweenScale>(set, Object().Find("UnLockedBuilding/buidlingSpr2D"));
}

void UITweenerAnimation::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_animations);
    binder.Method("Finish", this, &UITweenerAnimation::Finish);
    binder.Method("Stop", this, &UITweenerAnimation::Stop);
    binder.Method("StopAll", this, &UITweenerAnimation::StopAll);
    binder.Method("IsPlaying", this, &UITweenerAnimation::IsPlaying);
    binder.Method("Duration", this, &UITweenerAnimation::Duration);
    // The bound name Play leads to PlaySet, which takes plain values and returns the duration; the
    // overloads called Play take callbacks.
    binder.Method("Play", this, &UITweenerAnimation::PlaySet);
}
