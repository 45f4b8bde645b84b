/*
 * Shows one deal of the day as a card and sells it for gems. Init remembers the index and price of
 * the deal and fills the card. A press on the card leads to BuyItem, which looks the deal up again
 * in today's list before it buys. BoughtItem sets the look for both states, so a card filled from
 * a deal already bought and a card just paid for end up the same. A purchase that fails ends in a
 * popup about the missing gems.
 */
#include "game/screens/economy/shop/ShopDailyDealsBtn.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "game/model/ads/AdsController.h"
#include "game/model/economy/DealsOfTheDay.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/economy/shop/ShopBtn.h"
#include "game/screens/root/PopupManager.h"

REGISTER_COMPONENT(ShopDailyDealsBtn);

namespace {

struct Look {
    std::string_view s_item;
    const char *s_picture, *s_text;
};
constexpr Look LOOKS[]{{"Rewind", "ui_shop_icon_rewind", "3.1.0_rewind"},
                       {"Remove", "ui_shop_icon_removeui", "3.1.0_remove"},
                       {"Renew", "ui_shop_icon_removeminors", "3.1.0_renew"},
                       {"Upgrade", "ui_shop_icon_upgrade", "3.1.0_upgrade"},
                       {"Ticket", "", "3.1.0_ticket"}};

}  // namespace

void ShopDailyDealsBtn::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(sprBg);
    FIELD(sprDiamond);
    FIELD(sprItem);
    FIELD(lblTimes);
    FIELD(pill);
    FIELD(goItem);
    FIELD(goHideContent);
    FIELD(goTick);
    FIELD(btn);
    FIELD(btnInfo);
    FIELD(uiAnim);
}

void ShopDailyDealsBtn::Init(const DailyDeals& deal) {
    i_dealIndex = deal.Index;
    i_price = deal.Price;
    const auto look = std::ranges::find(LOOKS, std::string_view(deal.Item), &Look::s_item);
    // An unknown item keeps the previous look and callbacks of the card.
    if (look == std::end(LOOKS)) return;
    const bool isTicket = deal.Item == "Ticket";
    pill->ShowGems(deal.Price);
    lblTimes->SetText("× " + Format::Number(deal.Times, "N0"));
    sprBg->SetSpriteName(isTicket ? "ui_shop_s2" : "ui_shop_s1");
    goItem->SetActive(!isTicket);
    // Tickets have no picture name in LOOKS, and their goItem is hidden, so the sprite is left
    // alone.
    if (!isTicket) sprItem->SetSpriteName(look->s_picture);
    btn->SetCallback([this] { BuyItem(); });
    // Captures only a pointer, which stays valid because the texts in LOOKS are string literals.
    btnInfo->SetCallback([text = look->s_text] { ShopCards::ShowInfo(text); });
    BoughtItem(deal.Selected);
}

void ShopDailyDealsBtn::BoughtItem(bool isBought) {
    constexpr Colour DIM{0.488f, 0.488f, 0.488f}, BRIGHT{1, 1, 1};
    btn->SetPressable(!isBought);
    for (const auto& picture : {sprBg, sprItem}) picture->SetColour(isBought ? DIM : BRIGHT);
    goHideContent->SetActive(!isBought);
    goTick->SetActive(isBought);
}

bool ShopDailyDealsBtn::BuyItem() {
    std::vector<DailyDeals>& today = DealsOfTheDay::Today();
    const auto deal = std::ranges::find(today, i_dealIndex, &DailyDeals::Index);
    const bool isAsShown = deal != today.end() && deal->Price == i_price;  // the card turns over after midnight
    // A card showing deal 2 for 50 gems does nothing if today's deal 2 costs 80. Neither a report
    // nor a popup follows.
    if (!isAsShown || deal->Selected) return false;

    VantorController::ReportShopDailyDealsClick(deal->Index);
    // The iterator is read again below, so Buy must not add or remove entries in today's list.
    const bool isBought = DealsOfTheDay::Buy(*deal);
    if (isBought) {
        BoughtItem(true);
        AudioSet::playSFX("got_new_item");
        uiAnim->Play("buyItem");
        FlurryController::LogEvent("daily_deals_buy", deal->Key, std::to_string(deal->Times));
    } else {
        PopupNotEnoughGem(PlayerData::Instance().i_coins, deal->Price);
    }
    VantorController::ReportShopDailyDealsClickResult(deal->Index, isBought ? "1" : "0");
    return isBought;
}

void ShopDailyDealsBtn::PopupNotEnoughGem(int gems, int price) {
    if (!PopupManager::Instance) return;
    // The popup with a video is chosen only if a single reward closes the gap. With 15 gems and a
    // reward of 10, a price of 25 qualifies, but 26 leads to the plain popup, which is told that
    // 11 gems are missing.
    const bool isVideoEnough = gems + GameSettings::Instance().i_adsReward >= price;
    if (isVideoEnough && AdsController::CanShowIncentivizedAd())
        PopupManager::Instance->NewNotEnoughGemADPopup(price - gems, {});
    else
        PopupManager::Instance->NewNotEnoughGemPopup(price - gems);
}
