#include "game/screens/economy/presents/SignInItem.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "game/ui/TweenUtils.h"

REGISTER_COMPONENT(SignInItem);

void SignInItem::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(signedMask);
    FIELD(notSigned);
    FIELD(go_frame);
    FIELD(lbl_day);
    FIELD(rewardNumLabel);
    FIELD(spr_picture);
    FIELD(twn_stamp);
}

void SignInItem::Init(int day) { lbl_day->SetText(Format::Text(Texts::Get("daily_day"), day)); }

void SignInItem::ShowSignedState() {
    constexpr float FAINT_ALPHA = 0.45f;
    notSigned->SetActive(false);
    signedMask->SetActive(true);
    spr_picture->SetAlpha(FAINT_ALPHA);
}

void SignInItem::BackSignedState() {
    notSigned->SetActive(true);
    signedMask->SetActive(false);
    spr_picture->SetAlpha(1);
}

void SignInItem::CanSignState(bool can) { go_frame->SetActive(can); }

void SignInItem::RefreshLabelNum(int num) { rewardNumLabel->SetText("x" + Format::Number(num, "N0")); }

void SignInItem::Stamp() { Tarvik::Utils::ResetAndPlay(*twn_stamp, true); }
