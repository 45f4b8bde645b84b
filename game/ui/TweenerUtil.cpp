/*
 * Builds sequences that start tweeners by callback and then wait for as long as the play should
 * take. The length is measured when the sequence is built, but the play begins only when the
 * timeline gets there, so the callbacks hold a Ref and check it first. Other functions chain,
 * join, pause or kill timelines, and a persistent object completes tweens at the end of a frame.
 * Sequence and Tween act as handles: a copy in a callback controls the same timeline.
 */
#include "game/ui/TweenerUtil.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/scene/Scenes.h"
#include "game/model/shell/DebugLog.h"
#include "game/ui/TweenUtils.h"

namespace TweenerExtension {
namespace {

// A play that begins within a frame needs the rest of that frame and the next one until its end is detected.
double EndMargin() { return 2 * static_cast<double>(Clock::FrameTime()); }

// Changes nothing; it only takes up time and carries callbacks.
Tween Placeholder(double seconds) {
    return Tween::Float(0, 1, seconds, [](float) {});
}

// The object that runs these routines; independent of the loaded scene.
class FrameEndWaiter : public Component {
public:
    static FrameEndWaiter& Get() {
        static Ref<FrameEndWaiter> instance;
        // Also true after the object was destroyed, in which case a new one is made.
        if (!instance) {
            SceneObject& object = SceneObject::Make("FrameEndWaiter");
            Scenes::MakePersistent(object);
            instance = &object.Add<FrameEndWaiter>();
        }
        return *instance;
    }
    Routine Complete(Tween tween) {
        co_await EndOfFrame{};
        // YieldReturn0 paused the tween, so it is resumed before it is completed.
        tween.Play();
        tween.Complete();
    }
};
REGISTER_COMPONENT(FrameEndWaiter);

}  // namespace

// --- TweenerExtensions

Sequence TweenerExtensions::Append(Sequence& s, const Timeline& t) {
    const double seconds = t.Duration();
    s.Append(t);
    // Without a length, the next item would share this one's start time; one fixed step keeps them
    // apart.
    if (seconds > 0) return s;
    DebugLog::LogWarning("This sequence has 0 duration");
    return s.AppendInterval(Clock::FIXED_STEP);
}

Sequence TweenerExtensions::AppendCallback2(Sequence& s, MotionCall a) {
    // Only a sequence that has no length yet is padded, which keeps the callback off time 0.
    if (s.Duration() <= 0) {
        DebugLog::LogWarning("This sequence has 0 duration");
        s.AppendInterval(Clock::FIXED_STEP);
    }
    return s.AppendCallback(std::move(a));
}

// --- named sets

void TweenerUtil::DOPlayTweenAnimation(Sequence& seq, UITweenerAnimation* anim, std::string_view name, bool forward,
                                       bool reset, bool frameDelay) {
    if (frameDelay) seq.AppendInterval(Clock::FIXED_STEP);
    // Copies the name, because the view may point to text that is gone when the callback runs.
    seq.AppendCallback([held = Ref(anim), set = std::string(name), forward, reset] {
        if (held) held->Play(set, forward, reset);
    });
    // Without a component only the margin is added. At 0.02 s per frame, a set of 0.5 s reserves
    // 0.54 s.
    seq.AppendInterval((anim ? anim->Duration(name) : 0) + EndMargin());
}

Sequence TweenerUtil::DOPlayTweenAnimation(UITweenerAnimation* anim, std::string_view name, bool forward, bool reset,
                                           bool frameDelay) {
    Sequence seq = Sequence::Make();
    // An unknown set gives an empty sequence, without even the margin.
    if (anim && anim->Get(name)) DOPlayTweenAnimation(seq, anim, name, forward, reset, frameDelay);
    return seq;
}

void TweenerUtil::DOEnableAndPlayTweenAnimation(Sequence& seq, UITweenerAnimation* anim, std::string_view name,
                                                bool forward, bool reset) {
    seq.AppendCallback([held = Ref(anim), set = std::string(name), forward, reset] {
        if (held) held->EnableAndPlay(set, forward, reset);
    });
    seq.AppendInterval((anim ? anim->Duration(name) : 0) + EndMargin());
}

Sequence TweenerUtil::DOEnableAndPlayTweenAnimation(UITweenerAnimation* anim, std::string_view name, bool forward,
                                                    bool reset) {
    Sequence seq = Sequence::Make();
    if (anim && anim->Get(name)) DOEnableAndPlayTweenAnimation(seq, anim, name, forward, reset);
    return seq;
}

Sequence TweenerUtil::DOPlayTweenCollection(UITweenerCollection* col, bool forward, bool reset) {
    Sequence seq = Sequence::Make();
    if (!col) return seq;
    seq.AppendCallback([held = Ref(col), forward, reset] {
        if (held) held->Play(forward, reset);
    });
    return seq.AppendInterval(col->Duration()).AppendInterval(EndMargin());
}

// --- tweeners

Sequence TweenerUtil::DOPlayAllTweens(std::vector<Ref<UITweener>> twns, bool forward, bool enableObject) {
    // Measured before the list is moved into the callback, after which twns can't be relied on.
    const float seconds = GetTweensDuration(twns);
    return Sequence()
        .AppendCallback([twns = std::move(twns), forward, enableObject] {
            for (const Ref<UITweener>& tweener : twns) {
                if (!tweener) continue;
                SceneObject& object = tweener->Object();
                if (enableObject && !object.IsActiveInHierarchy()) object.SetActive(true);
                // Checked again, since activating the object may run code that destroys the
                // tweener.
                if (tweener) Tarvik::Utils::ResetAndPlay(*tweener, forward);
            }
        })
        .AppendInterval(seconds + EndMargin());
}

Sequence TweenerUtil::DOPlayTween(PlayTween& p, bool forward) {
    return Sequence()
        .AppendCallback([held = Ref(&p), forward] {
            if (held) held->Play(forward);
        })
        .AppendInterval(GetTweensDuration(p.Tweeners()) + EndMargin());
}

Tween TweenerUtil::DOUITween(UITweener& twner, bool forward, bool reset) {
    return Placeholder(twner.delay + twner.duration).OnStart([held = Ref(&twner), forward, reset] {
        if (held && reset) {
            held->Play(forward);  // reverses the direction, so that the reset finds the correct end
            held->ResetToBeginning();
        }
        if (held) held->Play(forward);
    });
}

void TweenerUtil::SetWithPlayTween(Sequence& main, PlayTween& p, bool forward) {
    // Replaces the caller's variable too, as main is a reference.
    if (!main.IsActive()) main = Sequence::Make();
    main.AppendCallback([main, held = Ref(&p), forward] {
        if (!held) return;
        main.Pause();
        // Registers before the play, which may finish immediately.
        held->onFinished.Add(
            [main] {
                main.Play();
                // The length is read when the play finishes, so it includes whatever was appended
                // after this call. With 3 s in total and 0.02 s per frame, the timeline jumps to
                // 2.98 s.
                main.GoTo(main.Duration() - static_cast<double>(Clock::FrameTime()));
            },
            true);
        held->Play(forward);
    });
    DebugLog::LogError("{}", main.Duration());
    main.AppendInterval(Clock::UnscaledFrameTime() + 1.01);
    DebugLog::LogError("{}", main.Duration());
}

// --- timelines

Tween TweenerUtil::YieldReturn0() {
    const Tween tween = Placeholder(0.00001);
    // Paused so that its tiny length can't run out before the end of the frame.
    tween.Pause();
    FrameEndWaiter& waiter = FrameEndWaiter::Get();
    waiter.StartRoutine(waiter.Complete(tween));
    return tween;
}

bool TweenerUtil::KillTweenIfActive(const Timeline& t, bool complete) {
    if (!t.IsActive()) return false;
    // Completing has to come first, while the timeline is still active.
    if (complete) t.Complete();
    t.Kill();
    return true;
}

Sequence TweenerUtil::SequenceRef(Sequence& seq) {
    const Sequence next = Sequence::Make();
    if (seq.IsActive()) {
        next.Pause();
        // The new sequence is held back until the old one completes; without an active old one it
        // isn't paused at all.
        seq.OnComplete([next] { next.Play(); });
    }
    return seq = next;
}

Sequence TweenerUtil::AppendAndJoin(Sequence& seq, const std::vector<Sequence>& l) {
    if (l.empty()) return seq;
    // Taken before the append moves the end. With 2 s so far and parts of 1 s and 3 s, both start
    // at 2 s and the total becomes 5 s.
    const double at = seq.Duration();
    TweenerExtensions::Append(seq, l.front());
    for (size_t i = 1; i < l.size(); ++i) seq.Insert(at, l[i]);
    return seq;
}

// --- records

void TweenerData_Base::Bind(Binder& binder) {
    FIELD(f_duration);
    FIELD(f_delay);
    FIELD(curve);
}

void TweenerData_float::Bind(Binder& binder) {
    TweenerData_Base::Bind(binder);
    FIELD(f_from);
    FIELD(f_to);
}

Tween TweenerData_float::To(std::function<float()> getter, std::function<void(float)> setter) const {
    // Shows the start value during the delay too. This must precede the move of setter below, and
    // setter must not be empty.
    setter(f_from);
    return Tween::Float(std::move(getter), std::move(setter), f_to, f_duration).SetDelay(f_delay).SetEase(curve);
}

}  // namespace TweenerExtension
