#include "game/screens/economy/presents/UFOGemComponent.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "game/model/ads/AdsController.h"
#include "game/ui/TweenUtils.h"

REGISTER_COMPONENT(UFOGemComponent);

void UFOGemComponent::Bind(Binder& binder) {
    DialogComponent::Bind(binder);
    FIELD(lbl_title);
    FIELD(lbl_coins);
    FIELD(lbl_ok);
    FIELD(btn_noAD);
    FIELD(btn_AD);
    FIELD(btn_ok);
    FIELD(twn_lbl);
    FIELD(go_single);
    FIELD(go_double);
}

void UFOGemComponent::Init(const std::string& _title, int _coins, Action _noAD, Action _AD, bool _activeAD) {
    btn_noAD->SetCallback(_noAD);
    btn_AD->SetCallback(_AD);
    btn_AD->Object().SetActive(_activeAD);
    Fill(_title, _coins, true, std::move(_AD), std::move(_noAD));
    EnableBtns(true);
}

void UFOGemComponent::Init(const std::string& _title, int _coins, const std::string& _ok, Action _a_ok) {
    lbl_ok->SetText(_ok);
    btn_ok->SetCallback(_a_ok);
    Fill(_title, _coins, false, _a_ok, _a_ok);
}

void UFOGemComponent::Fill(const std::string& title, int coins, bool isDouble, Action confirm, Action back) {
    i_coins = coins;
    lbl_title->SetText(title);
    lbl_coins->SetText(Format::Number(coins, "N0"));
    go_double->SetActive(isDouble);
    go_single->SetActive(!isDouble);
    SetKeyActions(std::move(confirm), std::move(back));
    m_keys.Add(btn_AD, KeyboardMatrix::Horizontal());
    m_keys.Add(btn_ok, KeyboardMatrix::Horizontal());
}

void UFOGemComponent::EnableBtns(bool _b) {
    b_enabled = _b;
    btn_noAD->SetPressable(_b);
    ShowVideoState();
}

void UFOGemComponent::TwnLabel(int _from, int _to) {
    twn_lbl->from = _from;
    twn_lbl->to = _to;
    Tarvik::Utils::ResetAndPlay(*twn_lbl, true);
}

void UFOGemComponent::OnBeginShow() {
    DialogComponent::OnBeginShow();
    TwnLabel(0, i_coins);
}

void UFOGemComponent::OnLateFrame() {
    if (isShowing() && go_double->IsActiveSelf()) ShowVideoState();
}

void UFOGemComponent::ShowVideoState() { btn_AD->SetPressable(b_enabled && AdsController::CanShowIncentivizedAd()); }
