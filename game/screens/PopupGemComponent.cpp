#include "game/screens/PopupGemComponent.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/model/ads/AdsController.h"
#include "game/model/themes/ThemeController.h"
#include "game/ui/WidgetUtils.h"

REGISTER_COMPONENT(PopupGemComponent);

void PopupGemComponent::Bind(Binder& binder) {
    DialogComponent::Bind(binder);
    FIELD(lbl_msg);
    FIELD(lbl_gem);
    FIELD(lbl_yes);
    FIELD(lbl_no);
    FIELD(lbl_ok);
    FIELD(go_rays);
    FIELD(spr_gem);
    FIELD(spr_heart);
    FIELD(spr_ticket);
    FIELD(btn_yes);
    FIELD(btn_AD);
    FIELD(btn_no);
    FIELD(btn_ok);
    FIELD(go_double);
    FIELD(go_single);
    FIELD(go_Yes);
    FIELD(go_AD);
    FIELD(spr_ad);
    FIELD(f_invalidateTimer);
}

void PopupGemComponent::OnCreate() {
    DialogComponent::OnCreate();
    Instance = this;
}

// --- filling

void PopupGemComponent::Init(const std::string& _msg, int _coins, const std::string& _yes, const std::string& _no,
                             Action _a_yes, Action _a_no) {
    Fill(_msg, _coins, spr_gem);
    lbl_yes->SetText(_yes);
    FillDouble(_no, false, std::move(_a_yes), std::move(_a_no));
}

void PopupGemComponent::Init(const std::string& _msg, int _coins, const std::string& _no, Action _a_AD, Action _a_no) {
    Fill(_msg, _coins, spr_gem);
    FillDouble(_no, true, std::move(_a_AD), std::move(_a_no));
    ShowVideoState();
}

void PopupGemComponent::InitSingle(const std::string& _msg, int _coins, const std::string& _ok, Action _a_ok) {
    Fill(_msg, _coins, spr_gem);
    go_rays->SetActive(true);
    FillSingle(_ok, std::move(_a_ok));
}

void PopupGemComponent::InitTicketNotEnough(const std::string& _msg, int _hearts, const std::string& _ok,
                                            Action _a_ok) {
    Fill(_msg, _hearts, spr_ticket);
    FillSingle(_ok, std::move(_a_ok));
}

void PopupGemComponent::InitHeartNotEnough(const std::string& _msg, int _hearts, const std::string& _ok, Action _a_ok) {
    Fill(_msg, _hearts, spr_heart);
    FillSingle(_ok, std::move(_a_ok));
}

void PopupGemComponent::InitAcquireHeart(const std::string& _msg, int _hearts, const std::string& _ok, Action _a_ok) {
    InitHeartNotEnough(_msg, _hearts, _ok, std::move(_a_ok));
    go_rays->SetActive(true);
}

void PopupGemComponent::Fill(const std::string& message, int amount, const Ref<SpriteWidget>& icon) {
    f_invalidateTimer = 0;
    m_goods = {};
    go_rays->SetActive(false);
    lbl_msg->SetText(message);
    lbl_gem->SetText(Format::Number(amount, "N0"));
    for (const Ref<SpriteWidget>& other : {spr_gem, spr_heart, spr_ticket}) other->Object().SetActive(other == icon);
    if (icon != spr_gem) return;
    spr_gem->SetSpriteName("icon_gem");  // offers may have set another picture
    Tarvik::Utils::SetSpriteWidthByAspect(*spr_gem);
}

void PopupGemComponent::FillDouble(const std::string& no, bool isVideo, Action confirm, Action back) {
    b_ad = isVideo;
    go_double->SetActive(true);
    go_single->SetActive(false);
    go_Yes->SetActive(!isVideo);
    go_AD->SetActive(isVideo);
    lbl_no->SetText(no);
    back = ActionOrClose(std::move(back));
    (isVideo ? btn_AD : btn_yes)->SetCallback(confirm);
    btn_no->SetCallback(back);
    SetKeyActions(std::move(confirm), std::move(back));
}

void PopupGemComponent::FillSingle(const std::string& ok, Action action) {
    b_ad = false;
    go_double->SetActive(false);
    go_single->SetActive(true);
    lbl_ok->SetText(ok);
    btn_ok->SetCallback(action);
    SetKeyActions(action, action);
}

// --- while it is shown

void PopupGemComponent::OnBeginHide() {
    DialogComponent::OnBeginHide();
    m_goods = {};
}

void PopupGemComponent::OnLateFrame() {
    if (!isShowing()) return;
    if (b_ad) ShowVideoState();
    f_invalidateTimer = std::max(0.0f, f_invalidateTimer - Clock::UnscaledFrameTime());
}

void PopupGemComponent::ShowVideoState() {
    const bool isReady = AdsController::CanShowIncentivizedAd();
    if (ThemeController::GetTheme() == "CN")
        spr_ad->SetSpriteName(isReady ? "btn_gen_2_enable" : "btn_gen_2_disable");
    else
        spr_ad->SetSpriteName(isReady ? "btn_gen_3_2_enable" : "btn_gen_3_disable");
    btn_AD->SetPressable(isReady);
}
