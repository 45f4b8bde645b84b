// Buying themes. Payment and theme are saved in one write, so that neither can be saved without the other.

#include "game/model/economy/PriceController.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/player/Purse.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/ThemeDirector.h"
#include "game/screens/root/UIController.h"
#include "game/screens/themes/ThemeComponent2.h"

// Saved by the theme change that follows.
void ThemeDirector::Theme_UnlockFree(std::string t) {
    PlayerData& player = PlayerData::Instance();
    player.UnlockTheme(t);
    player.b_pendingTheme = false;
    CoverWithClouds(t);
    player.SelectedDefaultMap = true;
    ThemeController::s_themeLevelMode.clear();
    ThemeController::Instance->ChangeThemeAfter(t, true, false);
}

void ThemeDirector::Theme_Buy_Coin(std::string t) {
    PriceData price{.type = PriceType::Coin, .i_coin = PriceController::GetThemePrice_Coin(t)};
    if (!GameUtils::IsAffordable(price)) {
        PopupManager::Instance->NewNotEnoughCurrencyPopup(price);
        return VantorController::ReportBuyTheme("4", t, price.i_coin);
    }
    UIController::Instance->AddViewOnTop(UIView::Connecting);
    const auto end = [] { UIController::Instance->RemoveAllViews(UIView::Connecting); };
    const auto success = [&](const auto&...) {
        ThemeComponent2::Instance->BoughtTheme();
        end();
        VantorController::ReportBuyTheme("3", t, price.i_coin);
    };
    PlayerData::Instance().UnlockTheme(t);  // saved together with the payment
    GameUtils::MakePurchase(price, success, end, end);
}

void ThemeDirector::Theme_Buy_Ticket(std::string t) {
    PlayerDataController& player = *PlayerDataController::Instance;
    const int need = player.GetConfigThemePriceTicket();
    if (!Purse::Take({.i_tickets = need}, Purse::Saving::ByCaller)) {
        PopupManager::Instance->PopNotEnoughTicket(need);
        return VantorController::ReportBuyTheme("2", t, 0);
    }
    ++player.data.ticketBuyThemeTimes;
    player.data.UnlockTheme(t);
    player.data.b_buyTicket = false;
    PlayerData::SaveAndWrite();
    ThemeComponent2::Instance->BoughtTheme();
    VantorController::ReportBuyTheme("1", t, 0);
    FlurryController::LogTimedEvent("ticket", "Buy Theme", t);
}
