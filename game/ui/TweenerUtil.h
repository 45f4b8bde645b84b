#pragma once

#include "engine/motion/Timeline.h"
#include "game/ui/PlayTween.h"
#include "game/ui/UITweenerAnimation.h"

#include <functional>
#include <string_view>
#include <vector>

// Connects tweeners with timelines: each function returns a tween that starts the play when the timeline reaches it and
// lasts as long as the play, measured at creation.
namespace TweenerExtension {

// Minimum length, so that tweens without duration keep their order.
struct TweenerExtensions {
    static Sequence Append(Sequence& s, const Timeline& t);
    static Sequence AppendCallback2(Sequence& s, MotionCall a);
};

struct TweenerUtil {
    // --- named sets
    static void DOPlayTweenAnimation(Sequence& seq, UITweenerAnimation* anim, std::string_view name, bool forward,
                                     bool reset, bool frameDelay);
    static Sequence DOPlayTweenAnimation(UITweenerAnimation* anim, std::string_view name, bool forward, bool reset,
                                         bool frameDelay);
    static void DOEnableAndPlayTweenAnimation(Sequence& seq, UITweenerAnimation* anim, std::string_view name,
                                              bool forward, bool reset);
    static Sequence DOEnableAndPlayTweenAnimation(UITweenerAnimation* anim, std::string_view name, bool forward,
                                                  bool reset);
    static Sequence DOPlayTweenCollection(UITweenerCollection* col, bool forward, bool reset);

    // --- tweeners
    static Sequence DOPlayAllTweens(std::vector<Ref<UITweener>> twns, bool forward, bool enableObject);
    static Sequence DOPlayTween(PlayTween& p, bool forward);
    static Tween DOUITween(UITweener& twner, bool forward, bool reset);
    // Pauses the timeline until the component has finished. The timeline then ends in the next frame, whatever follows
    // this tween.
    static void SetWithPlayTween(Sequence& main, PlayTween& p, bool forward);

    template <class List>
    static float GetTweensDuration(const List& tweeners) {
        float longest = 0;
        for (const auto& tweener : tweeners) {
            if (tweener) longest = std::max(longest, tweener->duration + tweener->delay);
        }
        return longest;
    }

    // --- timelines
    static Tween YieldReturn0();  // completes at the end of this frame
    static bool KillTweenIfActive(const Timeline& t, bool complete);
    // Creates a new sequence that starts after the one in the variable, if any, and replaces it there.
    static Sequence SequenceRef(Sequence& seq);
    // Appends the first one and inserts the others at the same time.
    static Sequence AppendAndJoin(Sequence& seq, const std::vector<Sequence>& l);
};

// Parameters of a float tween, as screens store them.
struct TweenerData_Base {
    float f_duration = 0.3f;
    float f_delay = 0;
    Curve curve{{{0, 0, 0, 0}, {1, 1, 0, 0}}};
    void Bind(Binder& binder);
};

struct TweenerData_float : TweenerData_Base {
    float f_from = 0, f_to = 0;
    // Shows "from" at once.
    Tween To(std::function<float()> getter, std::function<void(float)> setter) const;
    void Bind(Binder& binder);
};

}  // namespace TweenerExtension
