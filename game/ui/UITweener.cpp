/*
 * Advances a tweener's factor frame by frame, shapes it with an easing function and a curve, and
 * hands the result to OnUpdate. Step sets the start time, waits for the delay, raises onStarted
 * and moves the factor; then it samples, or calls Finish at the end of a one-way run. The sign of
 * mAmountPerDelta is the direction of the run. Its size is refreshed by amountPerDelta(), so code
 * that sets a direction calls that first.
 */
#include "game/ui/UITweener.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "game/ui/Messages.h"

namespace {

float Bounce(float x) {
    if (x < 0.363636f) return 7.5685f * x * x;
    // Each later arc is a parabola that dips less than the one before: to 0.75, 0.9375 and
    // 0.984375. The last one ends at 1, because 7.5625 * 0.0454546² adds 0.015625.
    if (x < 0.727272f) return 7.5625f * (x - 0.545454f) * (x - 0.545454f) + 0.75f;
    if (x < 0.909090f) return 7.5625f * (x - 0.818181f) * (x - 0.818181f) + 0.9375f;
    return 7.5625f * (x - 0.9545454f) * (x - 0.9545454f) + 0.984375f;
}

float EaseIn(float v, bool steeper) {
    // Starts slowly: halfway through, the result is 0.293, or 0.086 if steeper.
    const float eased = 1 - std::sin(Maths::PI / 2 * (1 - v));
    return steeper ? eased * eased : eased;
}

float EaseOut(float v, bool steeper) {
    // Mirror image of EaseIn: halfway through, the result is 0.707, or 0.914 if steeper.
    const float eased = std::sin(Maths::PI / 2 * v);
    return steeper ? 1 - (1 - eased) * (1 - eased) : eased;
}

float EaseInOut(float v, bool steeper) {
    const float eased = v - std::sin(2 * Maths::PI * v) / (2 * Maths::PI);
    if (!steeper) return eased;
    // The steeper form squares the distance to the nearer end, and copysign puts the result back
    // on its side of the middle. For v = 0.25, eased is 0.091, fromMiddle -0.818 and rest 0.182,
    // which gives 0.017.
    const float fromMiddle = 2 * eased - 1;
    const float rest = 1 - std::abs(fromMiddle);
    return std::copysign(1 - rest * rest, fromMiddle) * 0.5f + 0.5f;
}

float Shape(UITweener::Method method, float v, bool steeper) {
    switch (method) {
        case UITweener::Method::Linear: return v;
        case UITweener::Method::EaseIn: return EaseIn(v, steeper);
        case UITweener::Method::EaseOut: return EaseOut(v, steeper);
        case UITweener::Method::EaseInOut: return EaseInOut(v, steeper);
        // BounceIn has its bounces at the end of the run, BounceOut at the start. Like Linear,
        // both ignore steeperCurves.
        case UITweener::Method::BounceIn: return Bounce(v);
        case UITweener::Method::BounceOut: return 1 - Bounce(1 - v);
    }
    return v;
}

// Number of runs completed since the start, limited to "runs"; a run without duration stays at its start.
float Laps(double clock, float delay, float duration, double runs) {
    if (duration == 0) return 0;
    // With a delay of 1 and a duration of 4, clock 8 gives 7 / 4 = 1.75 runs: 0.75 for a limit of
    // 1, and 1.75 for a limit of 2. The absolute value keeps the result from being negative before
    // the delay has passed.
    return static_cast<float>(std::fmod(std::abs((clock - delay) / duration), runs));
}

}  // namespace

float UITweener::amountPerDelta() {
    if (mDuration != duration) {
        mDuration = duration;
        // copysign keeps the direction: a duration of 0.5 gives 2 per second forwards and -2
        // backwards.
        mAmountPerDelta = std::copysign(duration > 0 ? 1 / duration : 1000, mAmountPerDelta);
    }
    return mAmountPerDelta;
}

void UITweener::Play(bool forward) {
    const float amount = std::abs(amountPerDelta());
    mAmountPerDelta = forward ? amount : -amount;
    // Must come before Step, which may already finish the run and disable the tweener again.
    SetEnabled(true);
    Step();
    OnPlay_(forward);
}

void UITweener::Toggle() {
    // From factor 0 the run goes forwards; from any point above, it turns round. Unlike Play, this
    // makes no step at once.
    mAmountPerDelta = mFactor > 0 ? -amountPerDelta() : std::abs(amountPerDelta());
    SetEnabled(true);
}

void UITweener::ResetToBeginning() {
    onReset.Run();
    // Makes the next step wait for the delay and raise onStarted again.
    mStarted = false;
    mFactor = amountPerDelta() < 0 ? 1 : 0;
    Sample(mFactor, false);
}

void UITweener::Sample(float factor, bool isFinished) {
    OnUpdate(animationCurve.At(Shape(method, Maths::Clamp01(factor), steeperCurves)), isFinished);
}

void UITweener::Step() {
    const float frameTime = ignoreTimeScale ? Clock::UnscaledFrameTime() : Clock::FrameTime();
    const double clock = ignoreTimeScale ? Clock::UnscaledGameTime() : Clock::GameTime();
    if (!mStarted) {
        mStarted = true;
        b_hasRaisedStart = false;
        mStartTime = clock + delay;
    }
    if (clock < mStartTime) return;
    // Once per run, although the first frame makes two steps.
    const bool isFirst = !std::exchange(b_hasRaisedStart, true);
    if (isFirst) onStarted.Run();
    if (IsDestroyed()) return;

    MoveFactor(frameTime, clock);
    // The factor has to pass the end, not just reach it: with a duration of 0.25 and frames of 0.1
    // seconds it goes 0.4, 0.8, 1.2 and then finishes. Other styles run until they are disabled.
    if (style == Style::Once && (duration == 0 || mFactor > 1 || mFactor < 0)) {
        Finish();
    } else if (isFirst || Clock::IsStepDue(clock, frameTime, step)) {
        Sample(mFactor, false);
    }
}

void UITweener::MoveFactor(float frameTime, double clock) {
    mFactor += amountPerDelta() * frameTime;
    switch (style) {
        case Style::Once: break;
        case Style::Loop:
            if (mFactor > 1) mFactor -= std::floor(mFactor);
            break;
        case Style::PingPong:
            if (mFactor >= 0 && mFactor <= 1) break;
            // Reflects the overshoot: 1.25 becomes 0.75 and -0.25 becomes 0.25. The direction is
            // reversed with it, or the next step would leave the range again.
            mFactor = mFactor > 1 ? 1 - (mFactor - std::floor(mFactor)) : -mFactor - std::floor(-mFactor);
            mAmountPerDelta = -mAmountPerDelta;
            break;
        // Replaces the factor added up above, so synchronised tweeners can't drift apart.
        case Style::SynchronizedLoop: mFactor = Laps(clock, delay, duration, 1); break;
        case Style::SynchronizedPingPong:
            mFactor = Laps(clock, delay, duration, 2);
            // Folds the second run back: 1.75 becomes 0.25.
            if (mFactor >= 1) mFactor = 2 - mFactor;
            break;
    }
}

void UITweener::Finish() {
    mFactor = Maths::Clamp01(mFactor);
    Sample(mFactor, true);
    SetEnabled(false);
    mStarted = false;  // an inactive object isn't notified that it was disabled
    current = this;
    // Copied before the callbacks, because one of them may start a new run through Begin, which
    // clears both fields.
    const Ref<SceneObject> receiver = eventReceiver;
    const std::string message = callWhenFinished;
    onFinished.Run();  // may destroy this tweener
    if (receiver && !message.empty()) SendMessage(*receiver, message, Object().Path() + '.' + ClassName());
}

void UITweener::PrepareRun(float seconds) {
    mStarted = false;
    duration = seconds;
    mFactor = 0;
    // duration is set above, so this already uses the new speed. Method, delay, step and
    // registered callbacks are not reset and carry over to the new run.
    mAmountPerDelta = std::abs(amountPerDelta());
    style = Style::Once;
    animationCurve = Curve();
    eventReceiver = nullptr;
    callWhenFinished.clear();
    SetEnabled(true);
}

void UITweener::FinishIfInstant(float seconds) {
    if (seconds > 0) return;
    // Shows the end without going through Finish, so onFinished isn't run and no message is sent.
    Sample(1, true);
    SetEnabled(false);
}

void UITweener::Restart(float wait, float seconds) {
    // Set before PlayForward, whose first step computes the start time from it.
    delay = wait;
    ResetToBeginning();
    if (seconds <= 0) return FinishIfInstant(seconds);
    duration = seconds;
    PlayForward();
}

void UITweener::OnFieldsChanged() {
    for (AuthoredEvent* event : {&onFinished, &onStarted, &onReset}) event->AddAuthored(*this);
}

void UITweener::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(method);
    FIELD(style);
    FIELD(animationCurve);
    FIELD(ignoreTimeScale);
    FIELD(delay);
    FIELD(duration);
    FIELD(step);
    FIELD(steeperCurves);
    FIELD(tweenGroup);
    FIELD(b_ignored);
    onFinished.Bind("onFinished", binder);
    onStarted.Bind("onStarted", binder);
    onReset.Bind("onReset", binder);
    FIELD(eventReceiver);
    FIELD(callWhenFinished);
    binder.Field("tweenFactor", mFactor);
    binder.Method("Play", this, static_cast<void (UITweener::*)(bool)>(&UITweener::Play));
    binder.Method("ResetToBeginning", this, &UITweener::ResetToBeginning);
    binder.Method("Toggle", this, &UITweener::Toggle);
}
