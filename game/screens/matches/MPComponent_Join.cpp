#include "game/screens/matches/MPComponent_Join.h"

#include "engine/data/Binder.h"
#include "game/screens/root/UIController.h"

REGISTER_COMPONENT(MPComponent_Join);

void MPComponent_Join::Bind(Binder& binder) {
    MPScreen::Bind(binder);
    FIELD(lbl_pw);
    FIELD(input_pw);
    FIELD(btn_confirm);
    FIELD(btn_cancel);
}

void MPComponent_Join::Init() {
    Set(btn_confirm, CONFIRM_SOUND, [this] { Confirm(); });
    Set(btn_cancel, CANCEL_SOUND, [] { UIController::Instance->Back(); });
    m_keys.Refill({btn_confirm}, KeyboardMatrix::Horizontal());
    s_tried.clear();
    input_pw->SetText({});
    input_pw->onChange.Set([this] { ShowDigits(); });
    input_pw->onSubmit.Set([this] { Confirm(); });
    ShowDigits();
}

void MPComponent_Join::ShowDigits() {
    std::string digits = input_pw->Text();
    std::erase_if(digits, [](char letter) { return letter < '0' || letter > '9'; });
    if (digits.size() > lbl_pw.size() && digits.starts_with(s_tried)) digits.erase(0, s_tried.size());
    digits.resize(std::min(digits.size(), lbl_pw.size()));
    input_pw->SetText(digits);  // doesn't run this callback again
    for (size_t i = 0; i < lbl_pw.size(); ++i) lbl_pw[i]->SetText(i < digits.size() ? digits.substr(i, 1) : "");
    btn_confirm->SetPressable(digits.size() == lbl_pw.size());
}

void MPComponent_Join::Confirm() {
    if (isShowing() && btn_confirm->IsPressable()) OnConfirm(s_tried = input_pw->Text());
}

// Called in each frame in which this screen is on top. The field then takes digits at any time, also after a click
// beside it: its lines don't show whether it has the focus.
void MPComponent_Join::HandleKeys(bool back, bool enter) {
    MPScreen::HandleKeys(back, enter);
    if (isShowing()) input_pw->SetFocused(true);
}

void MPComponent_Join::OnBack() { UIController::Instance->Back(); }
void MPComponent_Join::OnEnter() { Confirm(); }
