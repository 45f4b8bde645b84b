#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/AuthoredCalls.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/TouchListener.h"

// A progress bar from 0 to 1. The foreground is either a filled sprite or resized; the object's own widget is the full
// length.
class ProgressBar : public Component {
public:
    AuthoredEvent onChange;

    float Value() const { return f_value; }
    void SetValue(float value);  // clamped; raises the event on change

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

// A slider that can be changed: by pressing or dragging anywhere on it, or with the arrow keys while focused.
class Slider : public ProgressBar, public TouchListener {
public:
    int i_steps = 0;  // number of evenly spaced values; below 2: continuous

    void OnPress(bool down) override;
    void OnDrag(Vec2 pixels) override;
    void OnFrame() override;
    bool TakesDrag() const override { return true; }
    void Bind(Binder& binder) override;

private:
    void FollowTouch();
    void SetSteppedValue(float value);
};
