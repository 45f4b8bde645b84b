/*
 * Asks for a number of at least five digits and hands it to OnConfirm. Typing goes through
 * ShowDigits, which cleans the field and mirrors it into a label, while the button, the field's
 * submit and Enter meet in Confirm. Init wires all this and starts with an empty field.
 */
#include "game/multiplayer/screens/MPComponent_Join.h"

#include "engine/data/Binder.h"
#include "game/ui/screens/root/UIController.h"

REGISTER_COMPONENT(MPComponent_Join);

void MPComponent_Join::Bind(Binder& binder) {
    MPScreen::Bind(binder);
    FIELD(lbl_pw);
    FIELD(input_pw);
    FIELD(btn_confirm);
    FIELD(btn_cancel);
}

void MPComponent_Join::Init() {
    Set(btn_confirm, GO, [this] { Confirm(); });
    Set(btn_cancel, LEAVE, [] { UIController::Instance->Back(); });
    m_keys.Refill({btn_confirm}, KeyboardMatrix::Horizontal());
    input_pw->SetText({});
    input_pw->onChange.Set([this] { ShowDigits(); });
    input_pw->onSubmit.Set([this] { Confirm(); });
    ShowDigits();
}

// With "4a2" the field is set to "42" and the label is left to the second pass, which finds
// nothing to strip and shows "4 2".
void MPComponent_Join::ShowDigits() {
    std::string digits = input_pw->Text();
    std::erase_if(digits, [](char letter) { return letter < '0' || letter > '9'; });
    if (digits != input_pw->Text()) return input_pw->SetText(digits);  // heard again
    // A space between two, as wide as that of the lines below them.
    std::string shown;
    for (const char digit : digits) shown += shown.empty() ? std::string(1, digit) : std::string(" ") + digit;
    lbl_pw->SetText(shown);
}

void MPComponent_Join::Confirm() {
    constexpr size_t DIGITS = 5;
    // Submit and Enter can arrive while the screen is still opening or already closing.
    if (!isShowing()) return;
    if (input_pw->Text().size() < DIGITS) return input_pw->SetFocused(true);
    OnConfirm(std::string(input_pw->Text()));
}

void MPComponent_Join::OnFinishShow() {
    MPScreen::OnFinishShow();
    input_pw->SetFocused(true);
}

void MPComponent_Join::OnBack() { UIController::Instance->Back(); }
void MPComponent_Join::OnEnter() { Confirm(); }
