/*
 * Runs the wheel dialog from the offer to the reward. An Init method prepares the wheel and offers
 * either a spin or a video; the accepted offer leads to StartWheel, and the wheel reports back
 * through Finish, which calls the caller's a_done. Buttons and the Enter key share the same
 * guarded actions: WhenIdle blocks an offer after the turn or during a video request, and Once
 * blocks a repeated answer in the panel for a won tool. Opening that panel replaces what Enter
 * does.
 */
#include "game/screens/economy/wheel/WheelComponent.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/widgets/Label.h"
#include "game/model/ads/AdsController.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/shell/Callback.h"
#include "game/model/sound/AudioSet.h"

REGISTER_COMPONENT(WheelComponent);

void WheelComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(wheel);
    FIELD(btn);
    FIELD(btn_AD);
    FIELD(btn_AD_close);
    FIELD(go_ask);
    FIELD(anim_ask);
    FIELD(go_yes);
    FIELD(go_no);
    FIELD(go_store);
    FIELD(btn_yes);
    FIELD(btn_no);
    FIELD(btn_store);
    FIELD(lbl_propOverTip);
    FIELD(lbl_propUseTip);
    FIELD(go_noAD);
    FIELD(go_AD);
    FIELD(go_AD_close);
    FIELD(lbl_msg);
    FIELD(lbl_title);
}

void WheelComponent::OnCreate() {
    Instance = this;
    GenericMenuViewComponent::OnCreate();
}

void WheelComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    AudioSet::playSFX("wheel_open");
}

// --- set-up

void WheelComponent::Init(const Rewards& rewards, const Chances& chances, int index, Action done, float wait) {
    Prepare(rewards, chances, index, std::move(done), wait, {"gift_freeSpin", "headStart"});
    OfferSpin("1");
}

void WheelComponent::InitAD(const Rewards& rewards, const Chances& chances, int index, Action done, Action ad,
                            Action adClose, float wait) {
    Prepare(rewards, chances, index, std::move(done), wait, {"gift_watchAdsToSpin", "headStart"});
    OfferVideo(std::move(ad), std::move(adClose));
}

void WheelComponent::InitContinue(const Rewards& rewards, const Chances& chances, int index, Action done, Action ad,
                                  Action adClose, float wait, bool free) {
    Prepare(rewards, chances, index, std::move(done), wait,
            {free ? "gift_freeSpin" : "game_over_ask_ads_for_continue", "noMoreMove"});
    // A free spin drops `ad` and `adClose`, since no button that uses them is shown.
    if (free)
        OfferSpin("3");
    else
        OfferVideo(std::move(ad), std::move(adClose));
    FlurryController::Report_Single_Game_Network();
}

void WheelComponent::Prepare(const Rewards& rewards, const Chances& chances, int index, Action done, float wait,
                             const Texts& texts) {
    wheel->Init(rewards, chances, index);
    wheel->f_pendingFinishInterval = wait;
    // Set anew for each turn, because Finish clears it.
    wheel->OnFinish = [this] { Finish(); };
    go_ask->SetActive(false);
    a_done = std::move(done);
    // Makes the offers work again when the dialog is set up for another turn.
    b_hasTurned = b_isVideoAsked = false;
    anim->Reset("closeDialog", false);
    lbl_msg->Object().SetActive(true);
    lbl_msg->SetKey(texts.message);
    lbl_title->SetKey(texts.title);
    InitKeyboard();
}

void WheelComponent::OfferSpin(const char* reportedType) {
    go_noAD->SetActive(true);
    go_AD->SetActive(false);
    go_AD_close->SetActive(false);
    a_confirm = WhenIdle([this, reportedType] {
        StartWheel();
        VantorController::ReportWheelClick(reportedType, "1");
    });
    btn->SetCallback(a_confirm);
}

void WheelComponent::OfferVideo(Action ad, Action adClose) {
    go_noAD->SetActive(false);
    go_AD->SetActive(true);
    go_AD_close->SetActive(true);
    // The button and Enter get the same wrapper. It leaves the flags alone, so `ad` can be called
    // again until SetVideoRequested or StartWheel sets one of them.
    a_confirm = WhenIdle(std::move(ad));
    btn_AD->SetCallback(a_confirm);
    btn_AD_close->SetCallback(WhenIdle(std::move(adClose)));
}

WheelComponent::Action WheelComponent::WhenIdle(Action action) {
    return [this, action = std::move(action)] {
        // Checked at the time of the press, not when the callback is made. An empty action is
        // ignored.
        if (!b_hasTurned && !b_isVideoAsked && action) action();
    };
}

void WheelComponent::SetVideoRequested(bool isAsked) {
    b_isVideoAsked = isAsked;
    // Each request gets the full second, even if an earlier one had used up part of it.
    f_sinceAsked = 0;
}

// Unlocks the wheel if no video is showing after a second.
void WheelComponent::OnFrame() {
    constexpr float VIDEO_START_TIMEOUT = 1;
    GenericMenuViewComponent::OnFrame();
    // The time doesn't advance while a video is showing. Otherwise, frames of 0.4 s add up to 0.4,
    // 0.8 and 1.2, and the third one unlocks the wheel.
    if (!b_isVideoAsked || AdsController::b_showingAds_inc) return;
    f_sinceAsked += Clock::UnscaledFrameTime();
    if (f_sinceAsked > VIDEO_START_TIMEOUT) b_isVideoAsked = false;
}

// --- it turns

void WheelComponent::StartWheel() {
    b_hasTurned = true;
    go_noAD->SetActive(false);
    wheel->StartWheel();
    anim->Play("closeDialog");
}

void WheelComponent::Finish() {
    // Cleared before the call, because a_done may set up the next turn, and clearing afterwards
    // would remove the new callback.
    wheel->OnFinish = nullptr;
    Tarvik::Utils::Callback(a_done);
}

void WheelComponent::RemoveCallbacks() {
    btn->SetCallback(nullptr);
    btn_AD->SetCallback(nullptr);
}

// --- panel for a won tool

void WheelComponent::ShowAskPanel(Action yes, Action no, int propCount) {
    constexpr int MAX_HELD_TOOLS = 99;
    // Wrapped once and then copied. The copies for the button and for Enter share one flag, so
    // pressing both runs the action once.
    yes = Once(std::move(yes));
    btn_yes->SetCallback(yes);
    btn_no->SetCallback(Once(std::move(no)));
    OpenPanel(true, true, false, std::move(yes));
    // Has to follow OpenPanel, which hides both tips. With 98 tools the tip about using it now
    // appears; with 99, the one about the full stock.
    lbl_propUseTip->SetActive(propCount < MAX_HELD_TOOLS);
    lbl_propOverTip->SetActive(propCount >= MAX_HELD_TOOLS);
    const std::string held = Format::Number(propCount, "N0");
    // The leading :: is needed because the nested struct Texts hides the global one.
    lbl_propOverTip->Get<Label>()->SetText(Format::Text(::Texts::Get("wheel_tool_over"), held));
}

void WheelComponent::ShowStorePanel(Action yes, Action store) {
    yes = Once(std::move(yes));
    btn_yes->SetCallback(yes);
    btn_store->SetCallback(Once(std::move(store)));
    OpenPanel(true, false, true, std::move(yes));
    constexpr float STORE_X = -115;
    // Makes room beside the button for using the tool. ShowStageStorePanel moves the same object
    // back to 0, where it is the only button, so both have to set the position.
    go_store->SetLocalPosition({STORE_X, go_store->LocalPosition().y, 0});
}

void WheelComponent::ShowStageStorePanel(Action store) {
    store = Once(std::move(store));
    btn_store->SetCallback(store);
    OpenPanel(false, false, true, std::move(store));
    go_store->SetLocalPosition({0, go_store->LocalPosition().y, 0});
}

// `confirm` is what Enter does when no button is selected. It comes from Once and not from
// WhenIdle, which would block it because the wheel has already turned.
void WheelComponent::OpenPanel(bool yes, bool no, bool store, Action confirm) {
    go_ask->SetActive(true);
    lbl_msg->Object().SetActive(false);
    for (const auto& holder : {go_noAD, go_AD, go_AD_close}) holder->SetActive(false);
    go_yes->SetActive(yes);
    go_no->SetActive(no);
    go_store->SetActive(store);
    lbl_propUseTip->SetActive(false);
    lbl_propOverTip->SetActive(false);
    anim_ask->Play("start");
    a_confirm = std::move(confirm);
    InitKeyboard();
}

// Accepts only the first answer, because the buttons stay visible while the panel closes.
WheelComponent::Action WheelComponent::Once(Action action) {
    // The flag is on the heap because std::function copies its captures; a plain bool would give
    // each copy its own answer.
    return [this, action = std::move(action), isTaken = std::make_shared<bool>(false)] {
        if (std::exchange(*isTaken, true)) return;
        anim_ask->Play("close");
        if (action) action();
    };
}

// --- keys

void WheelComponent::InitKeyboard() {
    // Rebuilt for each set-up and each panel, with the buttons of both. Using the tool has the
    // highest priority, ahead of the two ways to spin.
    m_keys.Clear();
    m_keys.Add(btn_AD_close, KeyboardMatrix::Horizontal());
    m_keys.Add(btn_AD, KeyboardMatrix::Horizontal().SetPriority(1));
    m_keys.Add(btn, KeyboardMatrix::Horizontal().SetPriority(1));
    m_keys.Add(btn_no, KeyboardMatrix::Horizontal());
    m_keys.Add(btn_store, KeyboardMatrix::Horizontal());
    m_keys.Add(btn_yes, KeyboardMatrix::Horizontal().SetPriority(2));
}

void WheelComponent::OnBack() {
    // The other buttons are not reachable by Back, so it can't decline an offer or use up a tool.
    if (btn_store->Object().IsActiveInHierarchy()) btn_store->PressByKey();
}

void WheelComponent::OnEnter() {
    // A button selected by key wins over the default action. Without a selection, a main button
    // that refuses presses blocks Enter too; if there is no main button, the guard inside
    // a_confirm decides.
    if (m_keys.i_selected >= 0) return m_keys.Press();
    GenericMenuViewBtn* main = m_keys.MainButton();
    if (main && !main->AcceptsPress()) return;
    const Action confirm = a_confirm;  // copied, because the action can replace a_confirm
    Tarvik::Utils::Callback(confirm);
}
