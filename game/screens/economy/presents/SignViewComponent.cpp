#include "game/screens/economy/presents/SignViewComponent.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/widgets/Grid.h"
#include "game/model/ads/AdsController.h"
#include "game/model/economy/SignInController.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/shell/TimeController.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/StartComponent.h"
#include "game/screens/TopBarBaseController.h"
#include "game/screens/root/Flights.h"
#include "game/screens/root/UIController.h"
#include "game/screens/world/map/WorldMapPanel.h"
#include "game/session/GameController.h"
#include "game/ui/NeedsVideos.h"

REGISTER_COMPONENT(SignViewComponent);

namespace {

using Kind = SignInController::Kind;

SignInController& GetSignInController() { return *SignInController::Instance; }

Kind KindOf(int day) { return SignInController::KINDS.at(static_cast<size_t>(day - 1)); }

const char* TextOf(Kind kind) {
    switch (kind) {
        case Kind::Gems: return "gems";
        case Kind::Remove: return "remove";
        case Kind::Renew: return "renew";
        case Kind::Upgrade: return "upgrade";
        case Kind::Tickets: return "Flight Ticket";
    }
    return "";
}

bool IsMasked() { return GameController::Instance && GameController::Instance->MaskAllUIEvent(); }

std::string ThisDay() { return std::to_string(GetSignInController().GetNowDay()); }

void ReportClaim(const char* kind, const char* item) {
    const std::string day = ThisDay();
    FlurryController::Report_DailyReward(kind, day);
    FlurryController::Report_DailyRewardGet(kind, day);
    VantorController::ReportCheckInClick(day, item);
}

}  // namespace

void SignViewComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(getRewardBtn);
    FIELD(adGetRewardtn);
    FIELD(closeBtn);
    FIELD(btnGrid);
    FIELD(signInItems);
    FIELD(toast);
    FIELD(toastRewardSprite);
    FIELD(toastLabel);
    FIELD(signBtnLabel);
    FIELD(lbl_ad);
    FIELD(tray);
}

void SignViewComponent::addListeners() {
    GenericMenuViewComponent::addListeners();
    SignInController::OnShowSignView.Add(this, [this] { b_isDue = true; });
    TimeController::OnRefreshed.Add(this, &SignViewComponent::RefreshUI);
}

// --- opening and closing

// The time service can answer late: the player may be choosing a game by then, or play. Meanwhile they may have claimed
// the reward from the top bar.
void SignViewComponent::OpenWhenDue() {
    const StartComponent* title = StartComponent::Instance;
    if (!b_isDue || !title || !title->IsFree()) return;
    b_isDue = false;
    if (!GetSignInController().IsNewDay()) return;
    Entrance = "1";
    UIController::Instance->AddViewOnTop(UIView::DailySignIn);
}

void SignViewComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    Init();
    RefreshUI();
    InitCallbacks();
    ReportCheckInShow();
}

void SignViewComponent::OnFinishHide() {
    GenericMenuViewComponent::OnFinishHide();
    Entrance = "2";
}

void SignViewComponent::Init() {
    toast->SetActive(false);
    tray->SetActive(false);
    startShowToast = false;
    timer = 0;
    for (size_t i = 0; i < signInItems.size(); ++i) signInItems[i]->Init(static_cast<int>(i) + 1);
}

void SignViewComponent::InitCallbacks() {
    const auto set = [this](const Ref<GenericMenuViewBtn>& button, void (SignViewComponent::*command)()) {
        button->SetCallback([this, command] {
            if (!IsMasked()) (this->*command)();
        });
    };
    set(getRewardBtn, &SignViewComponent::NoAdClickReward);
    set(adGetRewardtn, &SignViewComponent::WatchAD);
    set(closeBtn, &SignViewComponent::Btn_Close);
    m_keys.Refill({getRewardBtn, adGetRewardtn, closeBtn}, KeyboardMatrix::Horizontal());
}

// Enter claims the reward if possible, otherwise it closes the screen.
void SignViewComponent::OnEnter() {
    if (m_keys.i_selected != -1) return m_keys.Press();
    (getRewardBtn->IsPressable() ? getRewardBtn : closeBtn)->a_callback();
}

void SignViewComponent::Btn_Close() {
    if (IsMasked()) return;
    UIController::Instance->RemoveAllViews(UIView::DailySignIn);
    VantorController::ReportCheckInClick(ThisDay(), "3");
}

void SignViewComponent::ReportCheckInShow() const {
    const char* video = !adGetRewardtn->Object().IsActiveSelf() ? "3" : adGetRewardtn->IsPressable() ? "1" : "2";
    VantorController::ReportCheckInShow(Entrance, ThisDay(), getRewardBtn->IsPressable() ? "1" : "2", video);
}

// --- contents

// A video counts for the date on which it started, so the displayed date doesn't change until it has ended.
void SignViewComponent::RefreshUI() {
    if (!isShowing() || b_isVideoAsked) return;
    s_date = GetSignInController().Today();
    GetSignInController().StartUpdateData();
    hasSignTimes = GetSignInController().GetHasSignedTimes();
    canClickSignBtn = SignInController::IsCanClickSignBtn();
    canClickADSignBtn = SignInController::IsCanClickADSignBtn();
    ShowDays();
    ShowButtons();
}

void SignViewComponent::ShowDays() {
    const bool isOpen = GetSignInController().IsNewDay();
    for (int i = 0; i < static_cast<int>(signInItems.size()); ++i) {
        SignInItem& day = *signInItems[static_cast<size_t>(i)];
        if (i < hasSignTimes)
            day.ShowSignedState();
        else
            day.BackSignedState();
        day.CanSignState(isOpen && i == hasSignTimes);
        day.RefreshLabelNum(GetSignInController().GetAmount(i + 1, 1));
    }
}

void SignViewComponent::ShowButtons() {
    const bool isPlainOpen = canClickSignBtn && canClickADSignBtn;
    if (canClickADSignBtn && AdsController::CanShowIncentivizedAd()) {
        VantorController::CurtRewardAdsScene = "13";
        VantorController::ReportAdsReward("1");
    }
    adGetRewardtn->Object().SetActive(canClickADSignBtn);
    lbl_ad->SetText(Texts::Get(canClickSignBtn ? "daily_take_twice" : "daily_once_more"));
    signBtnLabel->SetText(Texts::Get(isPlainOpen ? "4.0.3_lingqu" : "4.0.3_yijingqu"));
    getRewardBtn->SetPressable(isPlainOpen && GetSignInController().IsAvailable());
    btnGrid->Reposition();
    UpdateADBtn();
}

void SignViewComponent::UpdateADBtn() {
    adGetRewardtn->Object().Get<NeedsVideos>()->SetAllowed(GetSignInController().IsAvailable());
}

// --- claiming rewards

void SignViewComponent::NoAdClickReward() {
    GetSignInController().StartUpdateData();  // the date may have changed
    if (!GetSignInController().IsAvailable()) return RefreshUI();
    if (!SignInController::IsCanClickSignBtn() || !SignInController::IsCanClickADSignBtn()) return;
    GetSignInController().SignClickUpdateData();
    GetSignInController().GetRewards(1);
    RefreshUI();
    GetRewardAnim(1);
    ReportClaim("Normal", "1");
}

void SignViewComponent::WatchAD() {
    GetSignInController().StartUpdateData();
    if (!GetSignInController().IsAvailable()) return RefreshUI();
    if (b_isVideoAsked || !SignInController::IsCanClickADSignBtn() || !AdsController::CanShowIncentivizedAd()) return;
    GetSignInController().nowDataNet = GetSignInController().Today();
    ReportClaim("Ads", "2");
    b_isVideoAsked = true;
    AdsController::ShowIncentivizedAd([this] { ADClickReward(); },
                                      [this] {
                                          b_isVideoAsked = false;
                                          RefreshUI();
                                      });
}

// Claims the reward of the date on which the video started, even if that date has passed.
void SignViewComponent::ADClickReward() {
    b_isVideoAsked = false;
    const int multiple = SignInController::IsCanClickSignBtn() ? 2 : 1;
    GetSignInController().SignClickADUpdateData();
    GetSignInController().GetRewards(multiple);
    RefreshUI();
    GetRewardAnim(multiple);
}

// --- reward animation

void SignViewComponent::GetRewardAnim(int multiple) {
    const int day = SignInController::GetClaimedDay();
    const Kind kind = KindOf(day);
    AudioSet::playSFX("got_new_item");
    signInItems[static_cast<size_t>(day - 1)]->Stamp();
    ShowRewardToast(day - 1, TextOf(kind), GetSignInController().GetAmount(day, multiple));

    TopBarBaseController* strip = TopBarBaseController::Instance;
    const WorldMapPanel* map = WorldMapPanel::Instance;
    if (!isShowing() || !strip || !map || !Flights::Instance) return;
    switch (kind) {
        case Kind::Gems: return Flights::Instance->DOGemTrail(toast->Position());
        case Kind::Remove: return FlyTool(map->removeTrans, CounterKind::Remove);
        case Kind::Renew: return FlyTool(map->renewTrans, CounterKind::Renew);
        case Kind::Upgrade: return FlyTool(map->upgradeTrans, CounterKind::Upgrade);
        case Kind::Tickets:
            return Flights::Instance->DoTopTicketTrail(toast, strip->trans_ticket,
                                                       [tickets = Delivery(CounterKind::Tickets)] { tickets.Land(); });
    }
}

// The tool flies to the icon of the world map; the tray shows its own icon at the same position. It stays until the
// player has seen the count rise.
void SignViewComponent::FlyTool(SceneObject* icon, CounterKind tool) {
    constexpr double SEEN_SECONDS = 0.8;
    const auto land = [self = Ref(this), goods = Delivery(tool)] {
        goods.Land();
        if (self) self->CallLater("HideTray", SEEN_SECONDS, [self] { self->tray->SetActive(false); });
    };
    if (Flights::Instance->DoPropTrail2(toast, icon, land)) tray->SetActive(true);
}

void SignViewComponent::ShowRewardToast(int signTimes, const std::string& key, int rewardNums) {
    const SignInItem& day = *signInItems[static_cast<size_t>(signTimes)];
    // The last day has a wide picture that doesn't fit here.
    const bool isLast = signTimes + 1 == SignInController::DAYS;
    toastRewardSprite->SetSpriteName(isLast ? "icon_ticket" : day.spr_picture->SpriteName());
    toastLabel->SetText(Texts::Get(key) + " × " + Format::Number(rewardNums, "N0"));
    timer = 0;
    startShowToast = true;
    toast->SetActive(true);
}

void SignViewComponent::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    OpenWhenDue();
    if (isShowing() && GetSignInController().Today() != s_date) RefreshUI();  // a new date has begun
    if (!startShowToast) return;
    timer += Clock::UnscaledFrameTime();
    if (timer < rate) return;
    startShowToast = false;
    toast->SetActive(false);
}
