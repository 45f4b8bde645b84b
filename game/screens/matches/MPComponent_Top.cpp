#include "game/screens/matches/MPComponent_Top.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/input/Input.h"
#include "game/model/services/VantorController.h"
#include "game/screens/economy/ShopTarget.h"
#include "game/ui/WidgetUtils.h"

REGISTER_COMPONENT(MPComponent_Top);

void MPComponent_Top::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(go_strip);
    FIELD(spr_coin);
    FIELD(lbl_coin);
    FIELD(twn_coins);
    FIELD(lbl_mpCoin);
    FIELD(twn_mpCoins);
    FIELD(btn_coins);
}

void MPComponent_Top::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    Instance = this;
}

void MPComponent_Top::OnBeginShow() {
    duration = 0;
    GenericMenuViewComponent::OnBeginShow();
    if (spr_coin) {
        spr_coin->SetSpriteName("icon_gem");
        Tarvik::Utils::SetSpriteWidthByAspect(*spr_coin);
    }
    if (!btn_coins) return;
    btn_coins->SetCallback([this] {
        if (menuViewController) menuViewController->AddViewOnTop("IAP");
    });
}

void MPComponent_Top::OnBeginHide() {
    GenericMenuViewComponent::OnBeginHide();
    ReportModeDuration();
}

void MPComponent_Top::OnPause(bool /*paused*/) { ReportModeDuration(); }

void MPComponent_Top::ReportModeDuration() {
    constexpr const char *MATCHES_MODE_CODE = "3", *MENUS_PAGE_CODE = "5";
    if (duration > 0)
        VantorController::Report_mode_duration(MATCHES_MODE_CODE, MENUS_PAGE_CODE, static_cast<int>(duration));
    duration = 0;
}

void MPComponent_Top::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    if (go_strip) go_strip->SetActive(!ShopTarget::b_isOpen);  // the shop has counters of its own at this place
    if (isShowing()) duration += Clock::FrameTime();
}

void MPComponent_Top::OnLateFrame() {
    if (isShowing()) HandlePlusKey();
}

// The + key presses the plus button beside the gems, which opens the shop.
void MPComponent_Top::HandlePlusKey() {
    if (!Input::WentDown(Key::Plus) && !Input::WentDown(Key::Equals)) return;
    if (!menuViewController || !menuViewController->CanClick()) return;
    const bool isOnTop = menuViewController->IsOnTop(menuViewComponentType);
    if (isOnTop && btn_coins && btn_coins->Object().IsActiveInHierarchy()) btn_coins->OnClick();
}
