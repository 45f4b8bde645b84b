#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/AuthoredCalls.h"
#include "engine/widgets/TouchListener.h"

// Runs its calls when clicked. How it looks meanwhile is another component's matter.
class Button : public Component, public TouchListener {
public:
    AuthoredEvent onClick;

    static inline Ref<Button> current;  // whose calls run now

    void Click();  // nothing while switched off

    void OnClick() override { Click(); }
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;
};

// On or off; shows its mark while on. Changes by code are heard too.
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
    Ref<SceneObject> m_mark;    // shown while on
    Ref<SceneObject> m_unmark;  // shown while off
};
