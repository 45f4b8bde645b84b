#include "game/screens/DialogComponent.h"

#include "engine/base/Callbacks.h"

DialogComponent::Action DialogComponent::ActionOrClose(Action action) {
    if (action) return action;
    return [this] { GenericMenuViewComponent::OnBack(); };
}

void DialogComponent::SetKeyActions(Action confirm, Action back) {
    _a_confirm = std::move(confirm);
    _a_back = std::move(back);
    m_keys.Clear();
}

// Runs copies: an action may fill this dialog again.
void DialogComponent::OnBack() { CallIfSet(Action(_a_back)); }

void DialogComponent::OnEnter() {
    if (m_keys.i_selected != -1) return m_keys.Press();
    GenericMenuViewBtn* yes = m_keys.MainButton();
    if (!yes || yes->AcceptsPress()) CallIfSet(Action(_a_confirm));
}
