#pragma once

#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <functional>

// Base of the dialogs: Escape answers "no"; Enter answers "yes", unless the arrow keys have chosen a
// button, which it then presses.
//
//   Ask(yes, no);                                        // when the dialog is filled
//   m_keys.Add(btn_no, KeyboardMatrix::Horizontal());
class DialogComponent : public GenericMenuViewComponent {
public:
    using Action = std::function<void()>;

    void OnBack() override;
    void OnEnter() override;
    bool WaitsForChoice() const override { return false; }

protected:
    void Ask(Action confirm, Action back);  // forgets the buttons
    Action OrClose(Action action);          // the action; without one, what closes the dialog

private:
    Action _a_confirm, _a_back;  // either may be missing
};
