// Prizes of the UFO's wheel: gems fly to their counter, tools are kept or used at once.

#include "game/board/effects/TrailVFX.h"
#include "game/model/economy/PendingPrizes.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/AnalyticsController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/economy/wheel/WheelComponent.h"
#include "game/screens/root/Flights.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"

namespace {

Vec3 PrizePlace() { return WheelComponent::Instance->wheel->tex_base_reward->Object().Position(); }

}  // namespace

void UIController::UFOWheel_Finish(UFOReward reward, bool isAD, bool tutorial) {
    if (!tutorial) {
        std::string kind(NamesOf(reward)[reward]);
        std::ranges::transform(kind, kind.begin(), [](char letter) { return letter | 0x20; });
        AnalyticsController::LogEvent((isAD ? "sp_ufo_ads_" : "sp_ufo_nor_") + kind);
    }
    WheelComponent::Instance->RemoveCallbacks();
    if (!PendingPrizes::Has(reward))
        PendingPrizes::Add(reward);  // a debug wheel, whose prize wasn't drawn and saved before
    if (PendingPrizes::GemsOf(reward) > 0) return GiveGems(reward);
    if (PendingPrizes::DoubleGemsMinutes(reward) > 0) return GiveDoubleGems(reward);
    OfferTool(reward);
}

// The gems are saved immediately; the wheel stays open until their animation has ended.
void UIController::GiveGems(UFOReward gems) {
    PendingPrizes::Give(gems);
    const Flights* flights = Flights::Instance.Get();
    if (!flights || !flights->trail_gem) return CloseView(UIView::Wheel);
    Flights::Instance->DOGemTrail(PrizePlace());
    const auto close = [this] { CloseView(UIView::Wheel); };
    Sequence().SetTarget(this).SetUnscaled(true).AppendInterval(flights->trail_gem->Duration()).AppendCallback(close);
}

void UIController::GiveDoubleGems(UFOReward minutes) {
    const double before = PlayerData::Instance().d_doubleCoin;
    PendingPrizes::Give(minutes);
    if (PlayerData::Instance().d_doubleCoin > before) {
        viewController->OnTweenCompletion([] {
            if (GameComponent::Instance) GameComponent::Instance->UpdateDCoin();
        });
    }
    CloseView(UIView::Wheel);
}

// --- tools

void UIController::OfferTool(UFOReward tool) {
    constexpr int MAX_HELD_TOOLS = 99;
    const int held = PlayerData::Instance().GetPropItem(tool, -1);
    const auto use = [this, tool] { UseWonTool(tool, true); };
    const auto keep = [this, tool] { KeepWonTool(tool); };
    WheelComponent& wheel = *WheelComponent::Instance;
    const auto decline = [this, tool] {
        PendingPrizes::Remove(tool);
        PlayerData::SaveAndWrite();
        CloseView(UIView::Wheel);
    };
    if (!PendingPrizes::CanBeKept(tool) || held >= MAX_HELD_TOOLS)
        wheel.ShowAskPanel(use, decline, held);
    else if (GameController::Instance->gc_power.CanUse(tool, true))
        wheel.ShowStorePanel(use, keep);
    else
        wheel.ShowStageStorePanel(keep);
}

void UIController::UseWonTool(UFOReward tool, bool isCancellable) {
    CloseView(UIView::Wheel);
    viewController->OnTweenCompletion([tool, isCancellable] {
        if (GameComponent::Instance) GameComponent::Instance->UsePowerForFree(tool, isCancellable);
    });
}

void UIController::KeepWonTool(UFOReward tool) {
    PendingPrizes::Give(tool);
    const Vec3 from = PrizePlace();
    CloseView(UIView::Wheel);
    if (Flights::Instance) Flights::Instance->DOWonToolTrail(from, tool, nullptr, Delivery(tool));
}
