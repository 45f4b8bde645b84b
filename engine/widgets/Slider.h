#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/AuthoredCalls.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/TouchListener.h"

// A bar between 0 and 1. Its foreground is filled by that part if it is a filled sprite, else made so
// long; the object's own widget is the whole length.
class ProgressBar : public Component {
public:
    AuthoredEvent onChange;

    float Value() const { return f_value; }
    void SetValue(float value);  // clamped; heard when it differs

    void OnFirstFrame() override { Show(); }
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

protected:
    void Show();
    Rect Track() const;

    Ref<SceneObject> m_foreground, m_thumb;

private:
    float f_value = 0;
};

// The same under a finger: press or drag anywhere on it, arrow keys while it has the focus.
class Slider : public ProgressBar, public TouchListener {
public:
    int i_steps = 0;  // so many values, evenly spaced; below 2: free

    void OnPress(bool down) override;
    void OnDrag(Vec2 pixels) override;
    void OnFrame() override;
    bool TakesDrag() const override { return true; }
    void Bind(Binder& binder) override;

private:
    void FollowTouch();
    void SetStepped(float value);
};
