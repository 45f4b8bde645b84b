#pragma once

#include "engine/motion/InlineCall.h"
#include "game/ui/UITweener.h"

#include <concepts>
#include <map>
#include <string>
#include <string_view>
#include <vector>

using TweenAction = InlineCall<void()>;  // may be empty

// Timing between the members of a set.
struct UITweenerForwardComparer {
    bool operator()(const UITweener& a, const UITweener& b) const {
        return a.duration + a.delay < b.duration + b.delay;
    }
};
struct UITweenerReverseComparer {
    bool operator()(const UITweener& a, const UITweener& b) const { return UITweenerForwardComparer{}(b, a); }
};

// Tweeners that play together. A callback of a member may play, finish or stop the same set: the newest call wins and
// the older one ends there.
class UITweenerCollection : public Tracked {
public:
    UITweenerCollection();

    std::vector<Ref<UITweener>> twns;  // some may be destroyed
    std::string s_name = "default";
    int i_group = 0;

    // Returns the duration in seconds. With reset, every member goes to the start of this run first.
    float Play(bool forward, std::same_as<bool> auto reset) { return PlayMembers(forward, reset); }
    void Play(bool forward, TweenAction a_callback, bool reset);
    void Play(bool forward, TweenAction a_middleCall, TweenAction a_callback, bool reset);
    // Shows the end of a run in that direction, without finish callbacks.
    void Finish(bool forward);
    void Stop();
    bool IsPlaying() const;
    float Duration() const;

    void ResetDelay();  // the first member starts at once; the others keep their relative delays
    void SetGroup(int i);
    void Cache();
    void Bind(Binder& binder);

private:
    float PlayMembers(bool forward, bool reset);
    void Gather();
    template <class Comparer>
    void SortBy(Comparer isBefore);
    // Calls the function for every member, until a newer call on this set.
    template <class Action>
    void ForEach(Action action);

    std::vector<Ref<UITweener>> twn_both_;  // members of the current call, in playing order
    int i_lastCall = 0;
};

// The named tween sets of an object, such as the animations of a screen or a tile.
//   twn_.Play("Show");
//   twn_.Play("Hide", true, [this] { Close(); });   // runs at once when there is no such set
class UITweenerAnimation : public Component {
public:
    std::vector<UITweenerCollection> l_animations;

    void init();  // builds the name index; otherwise done at the first look-up
    UITweenerCollection* Get(std::string_view name);
    bool Contains(std::string_view name) { return !name.empty() && Get(name); }

    float Play(std::string_view name) { return PlaySet(name, true, true); }  // from the start
    float Play(std::string_view name, bool forward, std::same_as<bool> auto reset) {
        return PlaySet(name, forward, reset);
    }
    void Play(std::string_view name, bool forward, TweenAction a_callback);
    void Play(std::string_view name, bool forward, TweenAction a_middleCall, TweenAction a_callback);
    float EnableAndPlay(std::string_view name, bool forward, bool reset);
    float PlayAndDisable(std::string_view name, bool forward, bool reset);
    void Finish(std::string_view name, bool forward);
    void Stop(std::string_view name);
    void StopAll();
    void Reset(std::string_view name, bool resetDelay);

    bool IsPlaying(std::string_view name);
    float Duration(std::string_view name);
    void SetDurationBaches(std::string_view name, float dur);

    // --- for the scene editor; not used by the game
    void d_New(std::string name, int group);
    void d_Remove(UITweenerCollection& set);
    void d_Rename(UITweenerCollection& set, std::string name) { set.s_name = std::move(name); }
    void d_SetGroup(UITweenerCollection& set, int group) { set.i_group = group; }
    void d_AddTweenByNewComponent(UITweenerCollection& set, SceneObject& object, std::string_view type);
    void d_AddTweenByComponent(UITweenerCollection& set, UITweener& tweener);
    void d_AddTweensByGroup(UITweenerCollection& set);
    void d_AddLockedTweensByGroup(UITweenerCollection& set);
    void d_AddUnLockedBuildingByGroup(UITweenerCollection& set);

    void Bind(Binder& binder) override;

private:
    float PlaySet(std::string_view name, bool forward, bool reset);

    std::map<std::string, size_t, std::less<>> d_animations;  // index in l_animations
    bool inited = false;
};
