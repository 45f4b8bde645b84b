/*
 * Turns the back and enter keys into a dialog's answers: back runs the stored back action, and
 * enter runs confirm unless a button is selected, which it then presses.
 */
#include "game/ui/screens/DialogComponent.h"

namespace {

// A copy: an action may fill the same dialog anew.
void Run(const DialogComponent::Action& action) {
    const DialogComponent::Action copy = action;
    if (copy) copy();
}

}  // namespace

DialogComponent::Action DialogComponent::OrClose(Action action) {
    if (action) return action;
    // The base is named on purpose: a plain OnBack would run _a_back, which may be this very
    // action, without end. It holds this, so it must not outlive the component.
    return [this] { GenericMenuViewComponent::OnBack(); };
}

void DialogComponent::Ask(Action confirm, Action back) {
    _a_confirm = std::move(confirm);
    _a_back = std::move(back);
    m_keys.Clear();
}

void DialogComponent::OnBack() { Run(_a_back); }

void DialogComponent::OnEnter() {
    if (m_keys.i_selected == -1)
        Run(_a_confirm);
    else
        m_keys.Press();
}
