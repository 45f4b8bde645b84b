/*
 * Shows the achievements as a grid of rows and carries out claims. The rows are copied from a
 * template at the first opening and then kept, so later openings and changes of videos or language
 * just refresh them. A press reaches WatchAndClaim through the row's OnWatch, and its key is
 * handed on until the server call succeeds and the reward is booked. The controller holds the
 * progress; this class keeps the rows by key, the index that OnBeginShow finds for OnFinishShow,
 * and a flag for a running video.
 */
#include "game/screens/stages/achievements/AchievementComponent.h"

#include "engine/data/Binder.h"
#include "engine/data/Texts.h"
#include "game/model/ads/AdsController.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/services/VantorController.h"
#include "game/model/shell/DebugLog.h"
#include "game/model/sound/AudioSet.h"
#include "game/model/stages/AchievementController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/TopBarBaseController.h"
#include "game/screens/TopComponent.h"
#include "game/screens/root/Flights.h"
#include "game/screens/root/UIController.h"
#include "game/ui/NeedsVideos.h"
#include "game/ui/WidgetUtils.h"

REGISTER_COMPONENT(AchievementComponent);

void AchievementComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(scroll_item);
    FIELD(grid_item);
    FIELD(template_item);
    FIELD(btn_back);
    binder.Method("Ach_Claim", this, &AchievementComponent::Ach_Claim);
}

void AchievementComponent::OnCreate() {
    Instance = this;
    GenericMenuViewComponent::OnCreate();
}

void AchievementComponent::addListeners() {
    GenericMenuViewComponent::addListeners();
    AdsController::OnVideosChanged.Add(this, &AchievementComponent::OnVideosChanged);
    // Names and numbers in the rows are finished texts, so they must be set again in the new
    // language.
    Texts::OnLanguageChanged.Add(this, &AchievementComponent::Refresh);
}

// --- rows

namespace {

// The views refer to the texts in the controller's list instead of copying them. If no videos are
// available, the achievement for watching them is left out, since it couldn't progress.
std::vector<std::string_view> Order() {
    std::vector<std::string_view> order(AchievementController::l_order.begin(), AchievementController::l_order.end());
    if (!NeedsVideos::AreVideosAvailable()) std::erase(order, AchievementController::s_ad_num);
    return order;
}

}  // namespace

void AchievementComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    btn_back->SetCallback([] { UIController::Instance->Back(); });
    // Clears a flag left by a video that reported neither success nor failure; otherwise the
    // buttons would stay dead.
    b_isWatching = false;
    if (d_items.empty()) FullReset();
    Refresh();
    grid_item->Reposition();
    StartRoutine(Tarvik::Utils::ResetScrollNextFrame(scroll_item->GetPanel()), "ResetScroll");

    const AchievementController& medals = *AchievementController::Instance;
    const std::vector<std::string_view> order = Order();
    const auto due = std::ranges::find_if(order, [&](std::string_view key) { return medals.CanClaim(key); });
    // Counted from 0: if the third key is the first claimable one, this is 2. With -1,
    // OnFinishShow doesn't centre anything.
    i_centerIndex = due == order.end() ? -1 : static_cast<int>(due - order.begin());
}

void AchievementComponent::OnFinishShow() {
    GenericMenuViewComponent::OnFinishShow();
    scroll_item->InvalidateBounds();
    if (i_centerIndex >= 0) Centre(i_centerIndex, false);
}

void AchievementComponent::Centre(int index, bool immediate) const {
    Tarvik::Utils::CenterGridItemWithPanel(*grid_item, index, *scroll_item, immediate);
}

// Must run while d_items is empty, because it adds rows without removing old ones. Grid and
// keyboard menu are filled in the same order, so an index means the same row in both. d_items is
// sorted by key and can't be used with that index.
void AchievementComponent::FullReset() {
    template_item->Object().SetActive(false);
    m_keys.Clear();
    for (const std::string_view key : Order()) {
        AchievementItemView& row = Tarvik::Utils::InstantiateTo(grid_item->Object(), *template_item, true);
        row.OnWatch = [this](const std::string& pressed) { WatchAndClaim(pressed); };
        d_items[std::string(key)] = &row;
        m_keys.Add(row.btn_reward, KeyboardMatrix::Vertical());
    }
    // Comes after the rows, so that the indices below d_items.size() belong to rows. HandleKeys
    // relies on this.
    m_keys.Add(btn_back, KeyboardMatrix::Vertical());
}

void AchievementComponent::Refresh() {
    // Hidden rows may become outdated, as OnBeginShow refreshes them anyway.
    if (!isShowing()) return;
    for (const auto& [key, row] : d_items) row->Refresh(*AchievementController::Instance->GetProfile(key), false);
}

// A key without a row is ignored, for example the video achievement when it was left out of the
// list.
void AchievementComponent::ClaimedAchievement(const std::string& key) {
    const auto row = d_items.find(key);
    if (row != d_items.end()) row->second->Refresh(*AchievementController::Instance->GetProfile(key), true);
}

SceneObject& AchievementComponent::TrailPosition(const std::string& key) const {
    const auto row = d_items.find(key);
    // Without a row the trail starts at this component's own object, so callers get a valid
    // reference in both cases.
    return row == d_items.end() ? Object() : row->second->btn_reward->Object();
}

void AchievementComponent::OnVideosChanged() {
    Refresh();
    if (UIController::Instance && UIController::Instance->currentViewEnum() == UIView::Achievement)
        TopComponent::Instance->ReportVantorAchievementShow();
}

// The base class moves the selection; comparing it before and after tells whether to scroll. With
// five rows, 0 to 4 scroll the list, while 5, the back button, and negative values don't.
void AchievementComponent::HandleKeys(bool back, bool enter) {
    const int before = m_keys.i_selected;
    GenericMenuViewComponent::HandleKeys(back, enter);
    const int now = m_keys.i_selected;
    if (now != before && now >= 0 && now < static_cast<int>(d_items.size())) Centre(now, false);
}

// --- claiming a star

void AchievementComponent::WatchAndClaim(const std::string& key) {
    if (!NeedsVideos::AreVideosAvailable()) return Ach_Claim(key);
    // exchange sets the flag and returns its former value, so a second press during a video ends
    // here. Both callbacks clear it, which makes another try possible after a failure.
    if (std::exchange(b_isWatching, true)) return;
    AdsController::ShowIncentivizedAd(
        [this, key] {
            b_isWatching = false;
            Ach_Claim(key);
        },
        [this] { b_isWatching = false; });
}

// Checked again: the state may have changed while the video was playing.
void AchievementComponent::Ach_Claim(const std::string& key) {
    const AchievementController& medals = *AchievementController::Instance;
    if (!medals.CanClaim(key)) return;
    VantorController::CurtRewardAdsScene = "14";
    // Nothing is granted yet. That is left to the success callback, which holds its own copy of
    // the key because it may run after this call has returned.
    ClientServerController::Instance->ClaimAchievement(key, medals.GetExpectedGemsAfter(key),
                                                       [this, key] { Ach_Claim_Success(key); }, {});
}

void AchievementComponent::Ach_Claim_Success(const std::string& key) {
    AchievementController& medals = *AchievementController::Instance;
    const AchievementProfile* profile = medals.GetProfile(key);
    if (!profile) return DebugLog::LogError("no achievement '{0}'", key);
    AnalyticsController::LogEvent("rewarded_achievement_" + key);
    UIController::Instance->RemoveAllViews(UIView::Connecting);

    // A copy, because the following calls change the controller's state and FlyReward needs the
    // amounts as they were at the claim.
    const AchievementProfile reward = *profile;
    // Must precede ClaimedAchievement: the row reads the watched count from the controller and
    // would otherwise not light the new star.
    medals.AddWatched(key);
    medals.GetRewardAndReset(key);
    FlyReward(key, reward);
    medals.UpdateData();
    ClaimedAchievement(key);
    AudioSet::playSFX("achievement_claim");
}

// The reward is already granted; this only shows it.
void AchievementComponent::FlyReward(const std::string& key, const AchievementProfile& reward) const {
    Flights* flights = Flights::Instance;
    const GameComponent* game = GameComponent::Instance;
    const TopBarBaseController* strip = TopBarBaseController::Instance;
    if (!flights) return;
    SceneObject& from = TrailPosition(key);
    const std::pair<int, UFOReward> tools[] = {{reward.i_rebuild, UFOReward::Renew},
                                               {reward.i_remove, UFOReward::Remove},
                                               {reward.i_rewind, UFOReward::Rewind},
                                               {reward.i_upgrade, UFOReward::Upgrade}};
    // One trail per kind of tool, not per piece: with i_remove 2 and the others 0, a single trail
    // flies. Without a GameComponent the tools are skipped, but tickets can still fly.
    for (const auto& [count, tool] : tools) {
        if (count < 1 || !game) continue;
        // The callback owns its Delivery, so that it still exists when the trail calls back.
        flights->DoPropTrail(&from, game->CountLabelOf(tool), [goods = Delivery(tool)] { goods.Land(); });
    }
    if (reward.i_ticket < 1 || !strip) return;
    flights->DoTopTicketTrail(&from, strip->trans_ticket,
                              [tickets = Delivery(CounterKind::Tickets)] { tickets.Land(); });
}
