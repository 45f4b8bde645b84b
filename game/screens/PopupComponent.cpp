#include "game/screens/PopupComponent.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/model/ads/AdsController.h"

REGISTER_COMPONENT(PopupComponent);

void PopupComponent::Bind(Binder& binder) {
    DialogComponent::Bind(binder);
    FIELD(lbl_msg);
    FIELD(lbl_yes);
    FIELD(lbl_no);
    FIELD(lbl_ok);
    FIELD(btn_yes);
    FIELD(btn_no);
    FIELD(btn_ad);
    FIELD(btn_ok);
    FIELD(go_double);
    FIELD(go_single);
    FIELD(go_yes);
    FIELD(go_ad);
    FIELD(spr_ad);
}

void PopupComponent::OnCreate() {
    DialogComponent::OnCreate();
    Instance = this;
}

// --- filling

void PopupComponent::Init(const std::string& _msg, const std::string& _yes, const std::string& _no, Action _a_yes,
                          Action _a_no, bool _wait) {
    Fill(_msg, TextAlign::Centre, true);
    lbl_yes->SetText(_yes);
    lbl_no->SetText(_no);
    go_yes->SetActive(true);
    go_ad->SetActive(false);

    // A "yes" that only closes the popup is harmless, so it needs no protection against a second tap.
    const Action yes = _wait && _a_yes ? IgnoreEarlyPresses(std::move(_a_yes)) : ActionOrClose(std::move(_a_yes));
    const Action no = ActionOrClose(std::move(_a_no));
    BindActions(yes, _wait ? IgnoreEarlyPresses(no) : no);
    b_ad = false;
    b_wait = _wait;
    f_timer = 0;
}

void PopupComponent::InitAD(const std::string& _msg, const std::string& _no, Action _a_yes, Action _a_no) {
    Fill(_msg, TextAlign::Centre, true);
    lbl_no->SetText(_no);
    go_yes->SetActive(false);
    go_ad->SetActive(true);
    BindActions(std::move(_a_yes), std::move(_a_no));
    b_ad = true;
    ShowVideoState();
}

void PopupComponent::Init(const std::string& _msg, const std::string& _ok, Action _a_ok, TextAlign alignment) {
    Fill(_msg, alignment, false);
    lbl_ok->SetText(_ok);
    const Action ok = ActionOrClose(std::move(_a_ok));
    BindActions(ok, ok);
    b_ad = false;
}

void PopupComponent::Fill(const std::string& message, TextAlign alignment, bool isDouble) {
    OnFilled();
    lbl_msg->SetAlign(alignment);
    lbl_msg->SetText(message);
    PlaceMessage();
    go_double->SetActive(isDouble);
    go_single->SetActive(!isDouble);
}

// Lines that start one below the other stand in the middle together.
void PopupComponent::PlaceMessage() {
    const Rect area = lbl_msg->Area(), letters = lbl_msg->Layout().GlyphBounds(area);
    SceneObject& place = lbl_msg->Object();
    place.SetLocalPosition(Vec2{area.Centre().x - letters.Centre().x, place.LocalPosition().y});
}

// The buttons of the hidden row get the actions too, which has no effect.
void PopupComponent::BindActions(Action confirm, Action back) {
    for (const Ref<GenericMenuViewBtn>& button : {btn_yes, btn_ad, btn_ok}) button->SetCallback(confirm);
    btn_no->SetCallback(back);
    SetKeyActions(std::move(confirm), std::move(back));
    m_keys.Add(btn_no, KeyboardMatrix::Horizontal());
    for (const Ref<GenericMenuViewBtn>& button : {btn_ok, btn_yes, btn_ad}) {
        m_keys.Add(button, KeyboardMatrix::Horizontal().SetPriority(1));
    }
}

PopupComponent::Action PopupComponent::IgnoreEarlyPresses(Action action) {
    constexpr float GUARD_SECONDS = 0.5f;
    return [this, action = std::move(action)] {
        if (f_timer >= GUARD_SECONDS) action();
    };
}

// --- while it is shown

void PopupComponent::OnLateFrame() {
    if (!isShowing()) return;
    if (b_ad) ShowVideoState();
    if (b_wait && menuViewController->CanClick()) f_timer += Clock::UnscaledFrameTime();
}

void PopupComponent::ShowVideoState() {
    const bool isReady = AdsController::CanShowIncentivizedAd() && !AdsController::IsLoadingIncentivizedAd();
    spr_ad->SetSpriteName(isReady ? "btn_gen_3_2_enable" : "btn_gen_3_disable");
    btn_ad->SetPressable(isReady);
}
