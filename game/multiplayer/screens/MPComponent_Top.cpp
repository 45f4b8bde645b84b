/*
 * Shows how many coins of two kinds the player owns and measures how long it is visible. Opening
 * writes both numbers at once; afterwards each late frame compares them with PlayerData and lets a
 * tween count to a new value. The seconds gathered in OnFrame are reported on hiding and on
 * pausing.
 */
#include "game/multiplayer/screens/MPComponent_Top.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/input/Input.h"
#include "game/data/PlayerData.h"
#include "game/services/VantorController.h"
#include "game/ui/framework/TweenUtils.h"
#include "game/ui/framework/WidgetUtils.h"

REGISTER_COMPONENT(MPComponent_Top);

void MPComponent_Top::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(spr_coin);
    FIELD(lbl_coin);
    FIELD(twn_coins);
    FIELD(lbl_mpCoin);
    FIELD(twn_mpCoins);
    FIELD(btn_coins);
    FIELD(f_nonGemAutoUpdateInterval);
}

void MPComponent_Top::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    Instance = this;
}

void MPComponent_Top::OnBeginShow() {
    duration = 0;
    GenericMenuViewComponent::OnBeginShow();
    const PlayerData& player = PlayerData::Instance();
    i_coins = player.i_coins;
    i_mpCoins = player.i_mpCoins;
    if (spr_coin) {
        spr_coin->SetSpriteName("icon_gem");
        Tarvik::Utils::SetSpriteWidthByAspect(*spr_coin);
    }
    if (lbl_coin) lbl_coin->SetText(Format::Number(i_coins, "N0"));
    if (lbl_mpCoin) lbl_mpCoin->SetText(Format::Number(i_mpCoins, "N0"));
    if (!btn_coins) return;
    btn_coins->SetCallback([this] {
        if (menuViewController) menuViewController->AddViewOnTop("IAP");
    });
}

void MPComponent_Top::OnBeginHide() {
    GenericMenuViewComponent::OnBeginHide();
    ReportModeDuration();
}

// Comes for both pausing and resuming. The report sets the time back to zero, so no second is
// reported twice.
void MPComponent_Top::OnPause(bool /*paused*/) { ReportModeDuration(); }

void MPComponent_Top::ReportModeDuration() {
    // Whole seconds are reported: 12.7 goes out as 12, and the fraction is dropped.
    if (duration > 0) VantorController::Report_mode_duration("3", "5", static_cast<int>(duration));
    duration = 0;
}

void MPComponent_Top::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    if (isShowing()) duration += Clock::FrameTime();
}

void MPComponent_Top::OnLateFrame() {
    if (!isShowing()) return;
    // While this is above zero the counters keep their old numbers; the first comparison after it
    // has run out catches up with everything gained meanwhile.
    if (f_nonGemAutoUpdateInterval > 0) f_nonGemAutoUpdateInterval -= Clock::FrameTime();
    if (f_nonGemAutoUpdateInterval <= 0) {
        Count(twn_coins, i_coins, PlayerData::Instance().i_coins);
        Count(twn_mpCoins, i_mpCoins, PlayerData::Instance().i_mpCoins);
    }
    TakePlusKey();
}

void MPComponent_Top::Count(TweenLabel* tween, int& shown, int owned) {
    if (shown == owned) return;
    // The new number is remembered at once, not when the tween ends: going from 100 to 150, the
    // next frame already finds 150 and doesn't restart the tween.
    const int before = std::exchange(shown, owned);
    if (!tween) return;
    tween->from = before;
    tween->to = owned;
    Tarvik::Utils::ResetAndPlay(*tween, true);
}

// Does what a click on the coin button does, under the same conditions: the view accepts clicks,
// this component belongs to the current view, and the button is visible and has a callback.
void MPComponent_Top::TakePlusKey() {
    if (!Input::WentDown(Key::Plus) && !Input::WentDown(Key::Equals)) return;
    if (!menuViewController || !menuViewController->CanClick()) return;
    const std::vector<std::string> shown = menuViewController->getExistingShowingComponentsOfCurrentView();
    const bool isOnTop = std::ranges::find(shown, menuViewComponentType) != shown.end();
    if (isOnTop && btn_coins && btn_coins->Object().IsActiveInHierarchy() && btn_coins->a_callback) {
        btn_coins->a_callback();
    }
}
