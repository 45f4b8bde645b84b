#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Enums.h"
#include "engine/base/Log.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/AuthoredCalls.h"

#include <string>

// Base class of all tweeners: moves a factor from 0 to 1, applies easing and passes it to the subclass, which changes
// one property. A tweener is enabled only while it runs; at the end of a one-way run it is disabled before the finish
// callbacks, so that one of them can play it again.
//
// There are two factors: tweenFactor is the raw progress; OnUpdate gets the eased one, which may leave 0..1.
class UITweener : public Component {
public:
    enum class Method { Linear, EaseIn, EaseOut, EaseInOut, BounceIn, BounceOut };
    // Synchronised tweeners depend only on the clock: those with equal times have the same factor.
    enum class Style { Once, Loop, PingPong, SynchronizedLoop, SynchronizedPingPong };

    static inline Ref<UITweener> current;  // the tweener whose finish callbacks are running or ran last

    Method method = Method::Linear;
    Style style = Style::Once;
    Curve animationCurve;  // applied after the method
    bool ignoreTimeScale = true;
    float delay = 0;
    float duration = 1;
    float step = 0;  // seconds between updates of the property, for slow movements far away
    bool steeperCurves = false;
    int tweenGroup = 0;
    bool b_ignored = false;  // not counted in the duration of a named set
    AuthoredEvent onFinished, onStarted, onReset;
    Ref<SceneObject> eventReceiver;  // receives the message callWhenFinished
    std::string callWhenFinished;

    virtual void Cache() {}
    virtual float totalDuration() const { return delay + duration; }
    virtual void SetStartToCurrentValue() {}
    virtual void SetEndToCurrentValue() {}

    float tweenFactor() const { return mFactor; }
    void SetTweenFactor(float factor) { mFactor = Maths::Clamp01(factor); }  // doesn't update the property yet
    float amountPerDelta();                                                  // factor per second; negative: backwards
    int direction() { return amountPerDelta() < 0 ? -1 : 1; }

    // Continues from the current factor; the first step is made at once.
    void Play(bool forward = true);
    void PlayForward() { Play(true); }
    void PlayReverse() { Play(false); }
    // Goes to the start of a run in the current direction and updates the property.
    void ResetToBeginning();
    void Toggle();
    void Sample(float factor, bool isFinished);

    void SetOnFinished(EventDelegates::Call call) { onFinished.Set(std::move(call)); }
    EventDelegates::Id AddOnFinished(EventDelegates::Call call) { return onFinished.Add(std::move(call)); }
    EventDelegates::Id AddOnFinishedOneShot(EventDelegates::Call call) { return onFinished.Add(std::move(call), true); }
    EventDelegates::Id AddOnStarted(EventDelegates::Call call) { return onStarted.Add(std::move(call)); }
    void RemoveOnFinished(EventDelegates::Id id) { onFinished.Remove(id); }

    // Returns the object's tweener of that class with group 0, or a new one, ready for a one-way run. The caller sets
    // from and to.
    template <class T>
    static T* Begin(SceneObject& object, float duration);

    void OnFirstFrame() override { Step(); }
    void OnFrame() override { Step(); }
    void OnDisable() override { mStarted = false; }
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

protected:
    virtual void OnUpdate(float factor, bool isFinished) = 0;
    virtual void OnPlay_(bool /*forward*/) {}

    // For the typed Begin functions of subclasses: a run without duration shows its end at once.
    void FinishIfInstant(float seconds);
    // For tweeners that are restarted often: from the start, after a delay.
    void Restart(float wait, float seconds);

    bool mStarted = false;  // the start time of this run is set

private:
    void Step();
    void MoveFactor(float frameTime, double clock);
    void Finish();
    void PrepareRun(float seconds);

    bool b_hasRaisedStart = false;
    double mStartTime = 0;  // when the delay ends
    float mDuration = 0;    // the duration for which mAmountPerDelta was computed
    float mAmountPerDelta = 1000;
    float mFactor = 0;
};

constexpr EnumNames<UITweener::Method> NamesOf(UITweener::Method) {
    return {"Linear", "EaseIn", "EaseOut", "EaseInOut", "BounceIn", "BounceOut"};
}
constexpr EnumNames<UITweener::Style> NamesOf(UITweener::Style) {
    return {"Once", "Loop", "PingPong", "SynchronizedLoop", "SynchronizedPingPong"};
}

template <class T>
T* UITweener::Begin(SceneObject& object, float seconds) {
    T* tweener = nullptr;
    for (const auto& component : object.Components()) {
        T* candidate = component->IsDestroyed() ? nullptr : dynamic_cast<T*>(component.get());
        if (!candidate || candidate->tweenGroup != 0) continue;
        tweener = candidate;
        break;
    }
    if (!tweener) {
        const ComponentClass* known = ComponentClasses::Find(typeid(T));
        if (!Ensure(known, "Unable to add {} to {}", typeid(T).name(), object.Path())) return nullptr;
        tweener = &object.Add<T>();
    }
    tweener->PrepareRun(seconds);
    return tweener;
}
