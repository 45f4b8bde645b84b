/*
 * Keeps the last number written and the functions that connect it with its owner. init comes
 * before the first Begin, which otherwise has no getter to read the start from and no setter to
 * write to.
 */
#pragma once

#include "game/ui/UITweener.h"

#include <functional>

// Tweens any number through a getter and a setter.
//   tween.init([this] { return f_zoom; }, [this](float v) { SetZoom(v); }).Begin(0.3f, 2);
class TweenValue : public UITweener {
public:
    float from = 0, to = 0;
    // Kept and called during the run, so anything these functions capture must outlive it.
    std::function<float()> get;
    std::function<void(float)> set;
    std::function<void(float, bool finished)> update;
    EventDelegates onChange;

    TweenValue& init(std::function<float()> get, std::function<void(float)> set,
                     std::function<void(float, bool)> update = {});
    TweenValue& Begin(float delay, float duration, float to, float from);
    TweenValue& Begin(float delay, float duration, float to);  // from the current value
    // With two numbers the first is the duration, with three it is the delay: Begin(0.3f, 2) takes
    // 0.3 seconds to reach 2.
    TweenValue& Begin(float seconds, float end) { return Begin(0, seconds, end); }

    float value() const { return f_value; }
    void SetValue(float value);

    void SetStartToCurrentValue() override { from = f_value; }
    void SetEndToCurrentValue() override { to = f_value; }
    void SetCurrentValueToStart() { SetValue(from); }
    void SetCurrentValueToEnd() { SetValue(to); }
    void Bind(Binder& binder) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    float f_value = 0;
};
