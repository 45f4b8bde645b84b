/*
 * Answers a dialog's keys for the view that Update is given. Begin stores the two actions and
 * empties the menu, so buttons have to be added after it.
 */
#include "game/ui/screens/DialogKeys.h"

#include "game/ui/screens/root/UIController.h"

namespace {

// A copy: an action may fill the same dialog anew.
void Run(const DialogKeys::Action& action) {
    const DialogKeys::Action copy = action;
    if (copy) copy();
}

}  // namespace

DialogKeys::Action DialogKeys::OrClose(Action action) {
    if (action) return action;
    return [] {
        // Looked up when the action runs, not when it is made.
        if (UIController::Instance) UIController::Instance->Back();
    };
}

void DialogKeys::Begin(Action confirm, Action back) {
    _a_confirm = std::move(confirm);
    _a_back = std::move(back);
    m_menu.Clear();
}

void DialogKeys::Update(UIView view) {
    UIController* screens = UIController::Instance;
    if (!screens) return;
    if (screens->LateUpdate_BackBtn(view)) Run(_a_back);
    // Read after the back action, which may have filled the dialog anew, and before the menu's own
    // update, so that one Enter goes either to confirm or to the selected button, not to both.
    const bool hasChosen = m_menu.i_selected != -1;
    const bool isConfirmed = screens->LateUpdate_EnterBtn(view);
    if (isConfirmed && !hasChosen) Run(_a_confirm);
    m_menu.Update(isConfirmed && hasChosen);
}
