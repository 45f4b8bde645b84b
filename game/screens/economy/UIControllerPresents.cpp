// Free gems: the daily gift at noon, and the gems from the UFO. They are saved before the popup closes.

#include "engine/data/Texts.h"
#include "game/model/ads/AdsController.h"
#include "game/model/ads/VideoOffer.h"
#include "game/model/economy/DailyRewardController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/player/Purse.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/economy/presents/UFOGemComponent.h"
#include "game/screens/root/Flights.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"

namespace {

// Closes this popup by name, because another view may be on top by now.
void CloseAndFly(UIView view, const UFOGemComponent& popup, const Delivery& gems = Delivery(CounterKind::Gems)) {
    const Vec3 from = popup.lbl_coins->Object().Position();
    UIController::Instance->RemoveAllViews(view);
    if (Flights::Instance) Flights::Instance->DOGemTrail(from, gems);
}

void LogSaucer(int gems, const char* what) { AnalyticsController::LogEvent(fmt::format("ufo_{}_{}", gems, what)); }

}  // namespace

void UIController::DailyReward() {
    const DailyRewardController* daily = DailyRewardController::Instance;
    if (!daily || !daily->b_cachedDailyReward()) return;
    NewDailyRewardPopup(GameSettings::Instance().i_dailyReward * (PlayerData::Instance().b_tripleDaily ? 3 : 1));
}

void UIController::NewDailyRewardPopup(int _gem) {
    const auto take = [this, _gem] {
        if (!viewController->ContainsView("Daily_Reward")) return;
        if (DailyRewardController* daily = DailyRewardController::Instance) {
            PlayerData::Instance().d_dailyReward = daily->GetNextDailyRewardTime();
            daily->RefreshDailyReward();
        }
        Purse::Give({.i_gems = _gem}, Purse::Saving::Now);
        CloseAndFly(UIView::Daily_Reward, *comp_daily_reward);
    };
    comp_daily_reward->Init(Texts::Get("daily_rewards"), _gem, Texts::Get("confirm"), take);
    AddViewOnTop(UIView::Daily_Reward, PopupManager::Instance->HasPopupAtTop());
    AudioSet::playSFX("open_gift_box");
}

void UIController::NewUFOGemADPopup(int _gem) {
    if (!AdsController::CanShowIncentivizedAd()) {
        AnalyticsController::LogEvent(AdsController::IsLoadingIncentivizedAd() ? "ufo_dl_ads" : "ufo_no_ads");
        return NewUFOGemPopup(GameSettings::Instance().i_ufoGemReward_noAds);
    }
    const auto take = [this, _gem] {
        constexpr double SEEN_SECONDS = 0.3;
        LogSaucer(_gem, "get");
        Purse::Give({.i_gems = _gem}, Purse::Saving::Now);
        comp_ufo_gem->EnableBtns(false);
        const auto close = [this, gems = Delivery(CounterKind::Gems)] {
            CloseAndFly(UIView::UFO_Gem, *comp_ufo_gem, gems);
        };
        Sequence().AppendInterval(SEEN_SECONDS).AppendCallback(close).SetTarget(this);
    };
    LogSaucer(_gem, "show");
    comp_ufo_gem->Init(
        Texts::Get("time_bonus"), _gem, [this] { RemoveAllViews(UIView::UFO_Gem); },
        MakeVideoCallback([_gem] { LogSaucer(_gem, "click"); }, take), true);
    AddViewOnTop(UIView::UFO_Gem, PopupManager::Instance->HasPopupAtTop());
}

void UIController::NewUFOGemPopup(int _gem) {
    const auto take = [this, _gem] {
        if (!viewController->ContainsView("UFO_Gem")) return;
        Purse::Give({.i_gems = _gem}, Purse::Saving::Now);
        CloseAndFly(UIView::UFO_Gem, *comp_ufo_gem);
    };
    LogSaucer(_gem, "show");
    comp_ufo_gem->Init(Texts::Get("time_bonus"), _gem, Texts::Get("cool"), take);
    AddViewOnTop(UIView::UFO_Gem, PopupManager::Instance->HasPopupAtTop());
}
