#include "game/screens/DialogComponent.h"

#include "engine/base/Callbacks.h"

DialogComponent::Action DialogComponent::OrClose(Action action) {
    if (action) return action;
    return [this] { GenericMenuViewComponent::OnBack(); };
}

void DialogComponent::Ask(Action confirm, Action back) {
    _a_confirm = std::move(confirm);
    _a_back = std::move(back);
    m_keys.Clear();
}

// Copies run: an answer may put the next question into this dialog.
void DialogComponent::OnBack() { RunIfAny(Action(_a_back)); }

void DialogComponent::OnEnter() {
    if (m_keys.i_selected != -1) return m_keys.Press();
    GenericMenuViewBtn* yes = m_keys.MainButton();
    if (!yes || yes->TakesPress()) RunIfAny(Action(_a_confirm));
}
