/*
 * Applies stored tween parameters to a tweener: timing first, then both end values, then a reset
 * to progress 0. Most overloads go through Write; those that choose, keep or conditionally reset
 * their ends call the smaller helpers themselves. Copying between tweeners works in two ways:
 * SetUITweener knows just the base class and sends the fields through a tape, while the typed
 * functions assign them directly, without a reset.
 */
#include "game/ui/TweenData.h"

#include "engine/data/BinderCopy.h"
#include "game/ui/TweenUtils.h"

namespace {

template <class Data>
void WriteTiming(UITweener& tweener, const Data& data) {
    tweener.duration = data.duration;
    tweener.delay = data.delay;
    tweener.animationCurve = data.curve;
}

// The callback holds a reference to the tweener it is registered on, so it needs no ownership.
// Being one-shot, it ends with the run that triggers it.
void DestroyWhenFinished(UITweener& tweener) {
    tweener.AddOnFinishedOneShot([&tweener] { tweener.Destroy(); });
}

template <class Tweener>
Tweener& Rewind(Tweener& tweener, bool destroy = false) {
    Tarvik::Utils::ResetTween(tweener, 0);
    if (destroy) DestroyWhenFinished(tweener);
    return tweener;
}

template <class Tweener, class Data, class Value>
Tweener& Write(Tweener& tweener, const Data& data, const Value& from, const Value& to, bool destroy = false) {
    WriteTiming(tweener, data);
    tweener.from = from;
    tweener.to = to;
    return Rewind(tweener, destroy);
}

// Copies only the timing of a run.
class TimingTape : public FieldTape {
public:
    // A class without both ends under these names leaves this below 2, and SetUITweener then
    // refuses the copy.
    int i_ends = 0;  // how many of "from" and "to" were found

protected:
    bool BeginField(const char* name, const FieldOptions&) override {
        const std::string_view field = name;
        const bool isEnd = field == "from" || field == "to";
        i_ends += isEnd;
        // Five fields pass: both ends, the duration, the delay and the curve. Other bound fields
        // of the target, such as its flags, are left out of the copy.
        return isEnd || field == "duration" || field == "delay" || field == "animationCurve";
    }
};

template <class Tweener>
Tweener& CopySettings(const Tweener& from, Tweener& to) {
    to.duration = from.duration;
    to.delay = from.delay;
    to.from = from.from;
    to.to = from.to;
    to.animationCurve = from.animationCurve;
    return to;
}

}  // namespace

TweenPosition& TweenData::SetTweenData(TweenPosition& tweener, const TweenData_Vector3& data, bool destroy) {
    return Write(tweener, data, data.from, data.to, destroy);
}
TweenScale& TweenData::SetTweenData(TweenScale& tweener, const TweenData_Vector3& data, bool destroy) {
    return Write(tweener, data, data.from, data.to, destroy);
}
TweenAlpha& TweenData::SetTweenData(TweenAlpha& tweener, const TweenData_float& data, bool destroy) {
    return Write(tweener, data, data.from, data.to, destroy);
}

// With reverseFromTo, data running from A to B makes the tweener run from B to A; data itself is
// not changed. Without reset the new ends are set but the object is not moved to its start value
// here.
TweenColor& TweenData::SetTweenData(TweenColor& tweener, const TweenData_Color& data, bool destroy, bool reverseFromTo,
                                    bool reset) {
    WriteTiming(tweener, data);
    tweener.from = reverseFromTo ? data.to : data.from;
    tweener.to = reverseFromTo ? data.from : data.to;
    if (reset) return Rewind(tweener, destroy);
    if (destroy) DestroyWhenFinished(tweener);
    return tweener;
}
TweenColor& TweenData::SetTweenData(TweenColor& tweener, const TweenData_Color& data, Colour from, Colour to,
                                    bool destroy) {
    return Write(tweener, data, from, to, destroy);
}
TweenColor& TweenData::SetTweenData(TweenColor& tweener, float delay, float duration, const Curve& curve,
                                    const TweenData_Color* data, const TweenData_Color* blend,
                                    const TweenData_float* gamma, bool destroy) {
    tweener.delay = delay;
    tweener.duration = duration;
    tweener.animationCurve = curve;
    // Null is assigned too, so a part omitted in this call doesn't keep the setting of an earlier
    // one. Its old end values do stay, because the lines below skip it.
    tweener.b_tweenBase = data;
    tweener.b_tweenBlend = blend;
    tweener.b_tweenGamma = gamma;
    if (data) tweener.from = data->from, tweener.to = data->to;
    if (blend) tweener.from_blend = blend->from, tweener.to_blend = blend->to;
    if (gamma) tweener.from_gamma = gamma->from, tweener.to_gamma = gamma->to;
    return Rewind(tweener, destroy);
}

TweenValue& TweenData::SetTweenData(TweenValue& tweener, const TweenData_float& data) {
    return Write(tweener, data, data.from, data.to);
}
TweenValue& TweenData::SetTweenData(TweenValue& tweener, const TweenData_float& data, float from, float to) {
    return Write(tweener, data, from, to);
}
// The ends are the two scene objects; of data, just the delay, duration and curve are used.
TweenTransform& TweenData::SetTweenData(TweenTransform& tweener, SceneObject* from, SceneObject* to,
                                        const TweenData_Vector3& data) {
    return Write(tweener, data, from, to);
}
TweenTransform& TweenData::SetTweenData(TweenTransform& tweener, const TweenData_Vector3& data) {
    WriteTiming(tweener, data);
    return Rewind(tweener);
}

// Both must have the same dynamic class, or the tape would be read back into different fields. On
// a mismatch the target is returned unchanged. The tape is rewound between the two Bind calls
// because the first one fills it and the second reads it from the beginning.
UITweener& TweenData::SetUITweener(UITweener& from, UITweener& to) {
    TimingTape tape;
    from.Bind(tape);
    const bool areAlike = typeid(from) == typeid(to) && tape.i_ends == 2;
    if (!Ensure(areAlike, "tweens: {} cannot take the run of {}", to.ClassName(), from.ClassName())) return to;
    tape.Rewind();
    to.Bind(tape);
    to.ResetToBeginning();
    return to;
}

TweenColor& TweenData::SetTweenColor(const TweenColor& from, TweenColor& to) { return CopySettings(from, to); }

TweenTransform& TweenData::SetTweenTransform(const TweenTransform& from, TweenTransform& to) {
    return CopySettings(from, to);
}
