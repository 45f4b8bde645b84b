#pragma once

#include "game/ui/framework/KeyboardMatrix.h"
#include "game/ui/framework/UIView.h"

#include <functional>

// What the keys do on a dialog: Escape answers "no"; Enter answers "yes", unless the arrow keys have chosen
// a button, which it then presses.
//
//   m_keys.Begin(yes, no);                                       // when the dialog is filled
//   m_keys.Add(btn_no, KeyboardMatrix::Horizontal());
//   if (isShowing()) m_keys.Update(UIView::Popup);               // in its late step
class DialogKeys {
public:
    using Action = std::function<void()>;

    void Begin(Action confirm, Action back);  // forgets the buttons
    void Add(GenericMenuViewBtn* button, const KeyboardMatrix& entry) { m_menu.Add(button, entry); }
    void Update(UIView view);

    // The action; without one, what closes the dialog.
    static Action OrClose(Action action);

private:
    Action _a_confirm, _a_back;  // either may be missing
    KeyboardMenu m_menu;
};
