/*
 * Turns clicks into events that scene files and code can listen to. Loading the fields adds the
 * authored callbacks; a button then runs them when clicked, a toggle when its value changes.
 */
#include "engine/widgets/Button.h"

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(Button);
REGISTER_COMPONENT(Toggle);

void Button::Bind(Binder& binder) {
    Component::Bind(binder);
    onClick.Bind("onClick", binder);
    binder.Method("Click", this, &Button::Click);
}

void Button::OnFieldsChanged() { onClick.AddAuthored(*this); }

void Button::Click() {
    if (!IsActiveAndEnabled() || !IsPressable()) return;
    // Callbacks may click another button, so the earlier value is put back afterwards.
    const Ref<Button> before = std::exchange(current, Ref<Button>(this));
    onClick.Run();
    current = before;
}

void Toggle::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("value", b_value);
    binder.Field("mark", m_mark);
    binder.Field("unmark", m_unmark);
    onChange.Bind("onChange", binder);
}

void Toggle::OnFieldsChanged() {
    onChange.AddAuthored(*this);
    Show();
}

void Toggle::OnCreate() { Show(); }

void Toggle::OnClick() {
    if (IsActiveAndEnabled()) SetValue(!b_value);
}

void Toggle::SetValue(bool on) {
    // Also ends the recursion when a callback sets the same value again.
    if (b_value == on) return;
    b_value = on;
    Show();
    onChange.Run();
}

void Toggle::Show() {
    if (m_mark) m_mark->SetActive(b_value);
    if (m_unmark) m_unmark->SetActive(!b_value);
}
