#include "game/screens/matches/MPComponent_Popup.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"

REGISTER_COMPONENT(MPComponent_Popup);

void MPComponent_Popup::Bind(Binder& binder) {
    DialogComponent::Bind(binder);
    FIELD(lbl_title);
    FIELD(lbl_sad);
    FIELD(go_sad);
    FIELD(btn_ad);
    FIELD(btn_no);
    FIELD(tex_char);
}

void MPComponent_Popup::OnCreate() {
    DialogComponent::OnCreate();
    Instance = this;
}

void MPComponent_Popup::InitSAD(int left, Action ok, Action no) {
    lbl_title->SetText(Texts::Get("skinWatchAdPopup"));
    go_sad->SetActive(true);
    lbl_sad->SetText(Format::Number(left, "N0"));
    btn_ad->s_sfx = "mp_confirm_btn";
    btn_no->s_sfx = "mp_reject_btn";
    btn_ad->SetCallback(ok);
    btn_no->SetCallback(no);
    SetKeyActions(std::move(ok), std::move(no));
    m_keys.Add(btn_ad, KeyboardMatrix::Horizontal().SetPriority(1));
}
