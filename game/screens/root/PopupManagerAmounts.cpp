// Popups about amounts that the player lacks or has received.

#include "engine/data/Texts.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/player/Purse.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/sound/AudioSet.h"
#include "game/model/stages/AchievementController.h"
#include "game/records/PriceData.h"
#include "game/screens/PopupGemComponent.h"
#include "game/screens/root/Flights.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"

namespace {

// Starts at the pressed button, after the popup has closed.
PopupManager::Action FlyFromButton(void (Flights::*fly)(Vec3 from, Delivery goods), PopupManager::Action next = {}) {
    return [fly, next = std::move(next)] {
        const PopupManager::Action after = next;  // a copy: this lambda is destroyed when the popup is filled again
        PopupGemComponent& popup = *PopupGemComponent::Instance;
        const Vec3 from = popup.btn_ok->Object().Position();
        const Delivery goods = popup.m_goods;
        UIController::Instance->RemoveAllViews(UIView::Popup_Gem);
        if (Flights::Instance) (Flights::Instance.Get()->*fly)(from, goods);
        if (after) after();
    };
}

void SetPopupDelivery(CounterKind what) {
    if (PopupGemComponent::Instance) PopupGemComponent::Instance->m_goods = Delivery(what);
}

}  // namespace

// --- received

void PopupManager::NewGemPopup(int gems, const std::string& _msg, const std::string& _ok, Action _a_ok) {
    if (!PopupGemComponent::Instance) return;
    PopupGemComponent::Instance->InitSingle(_msg, gems, _ok, std::move(_a_ok));
    PushPopup(UIView::Popup_Gem);
}

void PopupManager::Kesh_AcquireHeartsPopup(int hearts, const std::string& _msg, const std::string& _ok, Action _a_ok) {
    if (!PopupGemComponent::Instance) return;
    PopupGemComponent::Instance->InitAcquireHeart(_msg, hearts, _ok, std::move(_a_ok));
    PushPopup(UIView::Popup_Gem);
}

void PopupManager::AnnounceGems(int count, Action after) {
    AudioSet::playSFX("got_new_item");
    NewGemPopup(count, Texts::Get("got_gems"), Texts::Get("confirm"),
                FlyFromButton(&Flights::DOGemTrail, std::move(after)));
    SetPopupDelivery(CounterKind::Gems);
}

void PopupManager::AnnounceHearts(int count) {
    AudioSet::playSFX("got_new_item");
    Kesh_AcquireHeartsPopup(count, Texts::Get("got_gems"), Texts::Get("confirm"),
                            FlyFromButton(&Flights::DOHeartTrail));
    SetPopupDelivery(CounterKind::Hearts);
}

// --- missing

void PopupManager::NewNotEnoughCurrencyPopup(const PriceData& price) {
    const PlayerData& player = PlayerData::Instance();
    const auto lacks = [&price](PriceType kind, int asked, int owned) {
        return price.type == kind || (asked >= 1 && owned < asked);
    };
    if (lacks(PriceType::MPCoin, price.i_mpCoin, player.i_mpCoins))
        NewPopup(Texts::Get("not_enough_coins"), [] { UIController::Instance->Back(); });
    else if (lacks(PriceType::Coin, price.i_coin, player.i_coins))
        NewNotEnoughGemPopup(price.i_coin - player.i_coins);
}

void PopupManager::NewNotEnoughGemPopup(int gem) {
    if (!PopupGemComponent::Instance) return;
    const auto buy = [] {
        UIController::Instance->RemoveViewOnTop();
        UIController::Instance->OpenShop(ShopTarget::EnumScroll::gems);
    };
    PopupGemComponent::Instance->Init(Texts::Get("not_enough_gems"), gem, Texts::Get("ask_buy"), Texts::Get("cancel"),
                                      buy, {});
    PushPopup(UIView::Popup_Gem);
}

void PopupManager::NewNotEnoughGemADPopup(int missing, Action after) {
    if (!PopupGemComponent::Instance) return;
    const auto pay = [this, after = std::move(after)] {
        const int gems = GameSettings::Instance().i_adsReward;
        AnalyticsController::LogEvent("no_more_gems_get");
        Purse::Give({.i_gems = gems}, Purse::Saving::Now);
        UIController::Instance->RemoveAllViews(UIView::Popup_Gem);
        AnnounceGems(gems, after);
        AchievementController::WatchedAdsForSP();
    };
    const auto watch = [pay] {
        constexpr float DEAF_SECONDS = 1;
        float& deaf = PopupGemComponent::Instance->f_invalidateTimer;
        if (deaf > 0) return;
        deaf = DEAF_SECONDS;
        AnalyticsController::LogEvent("no_more_gems_ad");
        AdsController::ShowIncentivizedAd(pay, {});
    };
    AnalyticsController::LogEvent("no_more_gems");
    PopupGemComponent::Instance->Init(Texts::Get("ask_watch_ads_buy_item"), missing, Texts::Get("cancel"), watch,
                                      [] { UIController::Instance->Back(); });
    PushPopup(UIView::Popup_Gem);
}

void PopupManager::Kesh_NotEnoughHeartPopup(int missing) {
    if (!PopupGemComponent::Instance) return;
    PopupGemComponent::Instance->InitHeartNotEnough(Texts::Get("not_enough_gems"), missing, Texts::Get("OK"),
                                                    [] { UIController::Instance->RemoveViewOnTop(); });
    PushPopup(UIView::Popup_Gem);
}

void PopupManager::PopNotEnoughTicket(int ticket) {
    Kesh_NotEnoughTicketPopup(ticket - PlayerData::Instance().i_Ticket);
}

void PopupManager::Kesh_NotEnoughTicketPopup(int missing) {
    if (!PopupGemComponent::Instance) return;
    PopupGemComponent::Instance->InitTicketNotEnough(Texts::Get("lack of tickets"), missing, Texts::Get("OK"),
                                                     [] { UIController::Instance->RemoveViewOnTop(); });
    PushPopup(UIView::Popup_Gem);
}
