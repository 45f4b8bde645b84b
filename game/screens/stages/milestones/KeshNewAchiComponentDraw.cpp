// Drawing a prize, and new prizes.

#include "engine/motion/Timeline.h"
#include "game/board/effects/TrailVFX.h"
#include "game/model/player/PlayerData.h"
#include "game/model/player/Purse.h"
#include "game/screens/GameComponent.h"
#include "game/screens/root/Flights.h"
#include "game/screens/stages/milestones/KeshNewAchiComponent.h"
#include "game/session/GameController.h"
#include "game/session/milestones/KeshGameAchievementController.h"

namespace {

constexpr float RANDOM_DURATION = 0.2f;  // seconds from the last light to the prize

RewardsData& Prizes() { return KeshGameAchievementController::Instance->rewardsData(); }

UFOReward ToolOf(KeshGameAchi1Reward::ItemType kind) {
    using ItemType = KeshGameAchi1Reward::ItemType;
    switch (kind) {
        case ItemType::rewind: return UFOReward::Rewind;
        case ItemType::remove: return UFOReward::Remove;
        case ItemType::renew: return UFOReward::Renew;
        default: return UFOReward::Upgrade;
    }
}

float GemFlightSeconds() {
    return Flights::Instance && Flights::Instance->trail_gem ? Flights::Instance->trail_gem->Duration() : 0;
}

}  // namespace

// The prize is granted now, so interrupting the animation loses nothing.
void KeshNewAchiComponent::Draw(const std::function<void()>& pay) {
    PlayingDraw = true;
    const PrizeDraw plan = PrizeDraw::Make(Prizes().NotGetIndex(), lastRandomIndex);
    const auto window = static_cast<size_t>(plan.i_wonWindow);
    const KeshGameAchi1Reward reward = Prizes().rewards[window];
    {
        const PlayerData::SaveBatch together;
        pay();
        if (reward.IsGems())
            Purse::Give({.i_gems = reward.gems}, Purse::Saving::ByCaller);
        else
            PlayerData::Instance().SetPropItem(reward);
        Prizes().gets[window] = true;
        Prizes().Save();
        GameController::Instance->ForceSave();
        PlayerData::SaveAndWrite();
    }
    StartRoutine(PlayDraw(plan, reward.IsGems() ? Delivery(CounterKind::Gems) : Delivery(ToolOf(reward.itemType))),
                 "PlayDraw");
}

Routine KeshNewAchiComponent::PlayDraw(PrizeDraw plan, Delivery goods) {
    for (const int window : plan.l_lights) {
        co_await Seconds{plan.f_secondsPerLight};
        uiItems[static_cast<size_t>(window)]->playDrawAni();
    }
    co_await Seconds{RANDOM_DURATION};
    ShowPrize(plan.i_wonWindow, goods);
}

void KeshNewAchiComponent::ShowPrize(int window, const Delivery& goods) {
    const auto index = static_cast<size_t>(window);
    KeshUIAchiRewardItem& item = *uiItems[index];
    const Vec3 place = item.Object().Position();
    const auto end = [self = Ref(this)] {
        if (self) self->PlayingDraw = false;
    };
    NewAchiOnFinish(place, Prizes().rewards[index], end, goods);
    l_closedWindows[index] = true;
    item.PlayGetRewardAni();
    if (ps_openboxVFX) {
        ps_openboxVFX->Object().SetPosition(place);
        ps_openboxVFX->Play("show");
    }
    if (!Prizes().NeedRefresh()) return;
    readyRefresh = true;
    StartRoutine(RefreshAllItemAfterLastOne(), "RefreshAllItemAfterLastOne");
}

// Already granted: only the animation is missing.
void KeshNewAchiComponent::NewAchiOnFinish(Vec3 uipos, const KeshGameAchi1Reward& _reward,
                                           std::function<void()> callback, const Delivery& goods) {
    Flights* flights = Flights::Instance;
    if (_reward.IsGems()) {
        if (flights) flights->DOGemTrailNew(uipos, goods);
        Sequence().SetTarget(this).AppendInterval(GemFlightSeconds()).AppendCallback(std::move(callback));
        return;
    }
    if (!flights) return callback();
    flights->DOWonToolTrail(uipos, ToolOf(_reward.itemType), std::move(callback), goods);
}

// --- new prizes

void KeshNewAchiComponent::ShutAll() {
    l_closedWindows.assign(uiItems.size(), true);
    Refresh();
}

// Granted before the animation starts.
void KeshNewAchiComponent::RenewPrizes() {
    Prizes().Refresh();
    Prizes().Save();
    GameController::Instance->ForceSave();
}

void KeshNewAchiComponent::ShowNewPrizes() {
    RefreshBtns();
    StartRoutine(RefreshAchiRewardItem(), "RefreshAchiRewardItem");
}

Routine KeshNewAchiComponent::RefreshAllItemAfterLastOne() {
    co_await Seconds{0.5};
    ShutAll();
    RenewPrizes();
    co_await Seconds{0.2};
    ShowNewPrizes();
}

Routine KeshNewAchiComponent::ForceRefreshAllItem() {
    ShutAll();
    RenewPrizes();
    co_await Seconds{0.18};
    ShowNewPrizes();
}

Routine KeshNewAchiComponent::RefreshAchiRewardItem() {
    constexpr double STEP_SECONDS = 0.04;
    for (size_t i = 0; i < uiItems.size(); ++i) {
        co_await Seconds{STEP_SECONDS};
        l_closedWindows[i] = Prizes().gets[i];
        uiItems[i]->Darken();
        uiItems[i]->Refresh(Prizes().rewards[i], l_closedWindows[i]);
        if (!l_closedWindows[i]) uiItems[i]->PlayRefreshAni();
    }
    Refreshing = readyRefresh = false;
}

// True for the first opening in a game.
Routine KeshNewAchiComponent::RefreshAchiRewardItemWidthDuration() {
    ShutAll();
    co_await Seconds{0.4};
    co_await RefreshAchiRewardItem();
    if (GameController::Instance) GameController::Instance->gc_KeshAchi.NewLevelFirstOpenDraw = true;
}
