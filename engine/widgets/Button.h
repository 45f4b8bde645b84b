#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/AuthoredCalls.h"
#include "engine/widgets/TouchListener.h"

// Runs its callbacks when clicked. Other components control its appearance.
class Button : public Component, public TouchListener {
public:
    AuthoredEvent onClick;

    static inline Ref<Button> current;  // the button whose callbacks are running

    void Click();  // does nothing while disabled

    void OnClick() override { Click(); }
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;
};

// A toggle with a mark that is visible while it is on. Changes made by code also raise the event.
class Toggle : public Component, public TouchListener {
public:
    AuthoredEvent onChange;

    bool Value() const { return b_value; }
    void SetValue(bool on);

    void OnCreate() override;
    void OnClick() override;
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

private:
    void Show();

    bool b_value = false;
    Ref<SceneObject> m_mark;    // visible while on
    Ref<SceneObject> m_unmark;  // visible while off
};
