#pragma once

#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <functional>

// Base class of dialogs: Escape means "no"; Enter means "yes", or presses the button selected with the arrow keys.
//
//   SetKeyActions(yes, no);                                        // when the dialog is filled
//   m_keys.Add(btn_no, KeyboardMatrix::Horizontal());
class DialogComponent : public GenericMenuViewComponent {
public:
    using Action = std::function<void()>;

    void OnBack() override;
    void OnEnter() override;
    bool WaitsForChoice() const override { return false; }

protected:
    void SetKeyActions(Action confirm, Action back);  // removes all buttons from the key navigation
    Action ActionOrClose(Action action);              // the action, or one that closes the dialog if it is empty

private:
    Action _a_confirm, _a_back;  // may be empty
};
