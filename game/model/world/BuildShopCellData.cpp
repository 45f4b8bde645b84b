/*
 * Prices a shop cell for building tiles and carries out its purchase. BeginPurchase freezes the
 * kind of payment, the level and the price; Set takes the gems, counts the purchase and fires
 * OnSet. The reports combine the frozen values with the live count, so BeginPurchase must run
 * before Set and before either report.
 */
#include "game/model/world/BuildShopCellData.h"

#include "game/model/player/PlayerData.h"
#include "game/model/player/Purse.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/themes/ThemeController.h"

void BuildShopCellData::Init(int startBuildLevel, int price, float buyPrice_count, float buyPrice_level,
                             bool isPaidByVideo, int tileLevel) {
    startLevel = startBuildLevel;
    startPrice = price;
    countModify = buyPrice_count;
    levelModify = buyPrice_level;
    _isAd = isPaidByVideo;
    _level = tileLevel;
    _buyCount = 0;
}

int BuildShopCellData::CurPrice() const {
    constexpr float MAX_PRICE = 1e9f;
    // Both factors are powers. With startPrice 100, levelModify 2 and countModify 1.5, one level
    // above startLevel and after two purchases: 2 * 2.25 * 100 = 450.
    const float price = std::pow(levelModify, static_cast<float>(level() - startLevel)) *
                        std::pow(countModify, static_cast<float>(buyCount())) * static_cast<float>(startPrice);
    // The cap comes before the cast, because converting a float beyond the range of int is
    // undefined.
    return static_cast<int>(std::nearbyint(std::min(price, MAX_PRICE)));
}

bool BuildShopCellData::CanBuy() const {
    return PlayerData::Instance().GetCurrentHighestLevel(ThemeController::s_theme) >= level();
}

void BuildShopCellData::BeginPurchase(bool byVideo) {
    IC_AD = byVideo;
    IC_level = level();
    IC_Price = CurPrice();
}

bool BuildShopCellData::Set(int posX, int posY) {
    constexpr int MAX_LOGGED_PURCHASES = 5;
    const int price = IC_AD ? 0 : CurPrice();
    if (!Purse::Take({.i_gems = price}, Purse::Saving::ByCaller)) {
        OnNotEnoughGems(price - PlayerData::Instance().i_coins);
        return false;
    }
    // From here on CurPrice gives the price of the next purchase; that is why the report uses
    // IC_Price.
    ++_buyCount;
    if (IC_AD) b_isWatched = false;
    if (buyCount() <= MAX_LOGGED_PURCHASES) {
        AnalyticsController::LogEvent(
            fmt::format("Shop_buy_lv{}_{}  get from {}", level(), buyCount(), IC_AD ? "ad" : "coins"));
    }
    OnSet(posX, posY, level());
    ReportBuySus();
    return true;
}

void BuildShopCellData::ReportBuy(const char* status) const {
    VantorController::ReportShopBuy(IC_AD ? "2" : "1", IC_level, buyCount(), IC_Price, status);
}

void BuildShopCellData::ReportBuySus() const {
    ReportBuy("1");
    FlurryController::LogEvent("sp_buildingShop_buy", "buy", IC_AD ? "ads" : "gem");
}
