#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/TextField.h"
#include "game/screens/matches/MPScreen.h"

// Dialog for the number of a friend's room.
class MPComponent_Join : public MPScreen {
public:
    static inline Event<const std::string&> OnConfirm{"MPComponent_Join.OnConfirm"};

    std::vector<Ref<Label>> lbl_pw;  // one label per digit
    Ref<TextField> input_pw;
    Ref<GenericMenuViewBtn> btn_confirm, btn_cancel;

    void Init();

    void HandleKeys(bool back, bool enter) override;
    bool IsTyping() const override { return false; }  // the field always has the focus, but Escape closes the dialog
    void OnBack() override;
    void OnEnter() override;
    bool WaitsForChoice() const override { return false; }
    void Bind(Binder& binder) override;

private:
    void ShowDigits();
    void Confirm();

    std::string s_tried;  // if refused, it is shown again, and a further digit begins a new one
};
