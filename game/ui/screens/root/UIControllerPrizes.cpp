// What the saucer's wheel has given: gems fly to their counter, a tool is kept or used at once.

#include "game/board/effects/TrailVFX.h"
#include "game/core/GameController.h"
#include "game/data/PlayerData.h"
#include "game/economy/model/WheelSettings.h"
#include "game/economy/wheel/WheelComponent.h"
#include "game/services/AnalyticsController.h"
#include "game/shell/TimeController.h"
#include "game/ui/screens/GameComponent.h"
#include "game/ui/screens/root/Flights.h"
#include "game/ui/screens/root/UIController.h"

namespace {

// Zero means the reward isn't gems and sends UFOWheel_Finish on to its next test. Three of the
// amounts come from gemsFromRemote, so gem_500 pays whatever entry 0 holds, not necessarily 500.
int GemsOf(UFOReward reward) {
    const auto set = [](size_t index) { return static_cast<int>(WheelSettings::gemsFromRemote[index]); };
    switch (reward) {
        case UFOReward::gem_30: return 30;
        case UFOReward::gem_40: return 40;
        case UFOReward::gem_50: return 50;
        case UFOReward::gem_500: return set(0);
        case UFOReward::gem_800: return set(1);
        case UFOReward::gem_1200: return set(2);
        case UFOReward::gem_1000: return 1000;
        case UFOReward::gem_1500: return 1500;
        case UFOReward::gem_2000: return 2000;
        default: return 0;
    }
}

// The result is in minutes, also for the entries of timeSecFromRemote, since PayDoubleGems
// multiplies it by 60: an entry of 10 adds 600 to the clock. Zero means no doubling.
float DoubleMinutesOf(UFOReward reward) {
    switch (reward) {
        case UFOReward::gem2_3m: return 3;
        case UFOReward::gem2_10m: return WheelSettings::timeSecFromRemote[0];
        case UFOReward::gem2_20m: return WheelSettings::timeSecFromRemote[1];
        case UFOReward::gem2_30m: return 30;
        default: return 0;
    }
}

bool CanBeKept(UFOReward tool) { return PlayerData::Instance().GetPropItem(tool, -1) >= 0; }

Vec3 PrizePlace() { return WheelComponent::Instance->wheel->tex_base_reward->Object().Position(); }

}  // namespace

void UIController::UFOWheel_Finish(UFOReward reward, bool isAD, bool tutorial) {
    if (!tutorial) {
        std::string kind(NamesOf(reward)[static_cast<size_t>(reward)]);
        std::ranges::transform(kind, kind.begin(), [](char letter) { return letter | 0x20; });
        AnalyticsController::LogEvent((isAD ? "sp_ufo_ads_" : "sp_ufo_nor_") + kind);
    }
    WheelComponent::Instance->RemoveCallbacks();
    // The tests run from gems to minutes to tools: gem_40 ends at PayGems(40), gem2_3m gives 0
    // gems and then 3 minutes, and whatever neither function knows is treated as a tool.
    if (const int gems = GemsOf(reward)) return PayGems(gems);
    if (const float minutes = DoubleMinutesOf(reward); minutes > 0) return PayDoubleGems(minutes);
    OfferTool(reward);
}

// They are the player's at once; the wheel stays until they have flown.
void UIController::PayGems(int gems) {
    PlayerData::Instance().SetCoinItem(gems);
    const Flights* flights = Flights::Instance.Get();
    // Without a trail there is no flight to wait for and no Duration to read, so the wheel closes
    // at once.
    if (!flights || !flights->trail_gem) return CloseView(UIView::Wheel);
    Flights::Instance->DOGemTrail(PrizePlace());
    const auto close = [this] { CloseView(UIView::Wheel); };
    Sequence().SetTarget(this).SetUnscaled(true).AppendInterval(flights->trail_gem->Duration()).AppendCallback(close);
}

// The later end holds.
void UIController::PayDoubleGems(float minutes) {
    constexpr float MINUTE = 60;
    PlayerData& player = PlayerData::Instance();
    const double end = TimeController::d_currentTime() + minutes * MINUTE;
    // Times don't add up. At 1000 a prize of 3 minutes gives 1180: it replaces an end of 1100,
    // while an end of 1500 stays and nothing is written.
    if (end > player.d_doubleCoin) {
        player.d_doubleCoin = end;
        PlayerData::SaveAndWrite();
        viewController->OnTweenCompletion([] {
            if (GameComponent::Instance) GameComponent::Instance->UpdateDCoin();
        });
    }
    CloseView(UIView::Wheel);
}

// --- a tool

void UIController::OfferTool(UFOReward tool) {
    constexpr int MOST = 99;
    const int held = PlayerData::Instance().GetPropItem(tool, -1);
    const auto use = [this, tool] { UseWonTool(tool, true); };
    const auto keep = [this, tool] { KeepWonTool(tool); };
    WheelComponent& wheel = *WheelComponent::Instance;
    // A tool that can't be stored, or of which 99 are held, can be used or given up; one that is
    // banned can just be kept; otherwise the player chooses. With 98 held it may still be kept,
    // which makes 99.
    if (!CanBeKept(tool) || held >= MOST)
        wheel.ShowAskPanel(
            use, [this] { CloseView(UIView::Wheel); }, held);
    else if (GameComponent::IsToolBan(tool))
        wheel.ShowStageStorePanel(keep);
    else
        wheel.ShowStorePanel(use, keep);
}

void UIController::UseWonTool(UFOReward tool, bool isCancellable) {
    CloseView(UIView::Wheel);
    viewController->OnTweenCompletion([tool, isCancellable] {
        if (GameComponent::Instance) GameComponent::Instance->UsePowerForFree(tool, isCancellable);
    });
}

void UIController::KeepWonTool(UFOReward tool) {
    PlayerData& player = PlayerData::Instance();
    // The limit of 99 isn't checked here; OfferTool does that before it hands out keep.
    player.SetPropItem(tool, player.GetPropItem(tool, 0) + 1);
    // Taken before the wheel closes, as PrizePlace reads the position from the wheel's own
    // picture.
    const Vec3 from = PrizePlace();
    CloseView(UIView::Wheel);
    if (Flights::Instance) Flights::Instance->DOWonToolTrail(from, tool, nullptr);
}
