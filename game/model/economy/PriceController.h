#pragma once

#include "engine/base/Dictionary.h"
#include "engine/scene/Component.h"
#include "game/records/PriceData.h"
#include "game/records/SaleData.h"
#include "game/records/ThemeRecords.h"

#include <string>
#include <string_view>
#include <vector>

// Current prices of characters, their upgrades, skins and countries. Prices come from the game server's profile once it
// has arrived, and before that from the offline tables (PriceControllerOffline.cpp). GameUtils::MakePurchase charges
// these prices.
//
//   const int gems = PriceController::GetThemePrice_Coin("FR");   // with the discount applied
//
// Sales are searched in three lists, in this order: the player's own, the global ones and those of the configuration.
class PriceController : public Component {
public:
    static inline Ref<PriceController> Instance;

    std::vector<SaleData> l_salesFromConfig;
    std::vector<ThemeDiscountInfo> l_themeDiscountInfo;
    Dictionary<std::string, ThemeDiscountInfo> d_themeDiscountInfo_coin;  // discounts in gems, by theme

    void Init() { RefreshConfig(); }
    // Reads the current configuration. Unreadable text changes nothing.
    void RefreshConfig();

    // --- prices
    static PriceData GetCharUnlockPrice(std::string_view cID);
    static PriceData GetCharLvlUpPrice(std::string_view cID, int currentLvl);
    static PriceData GetCharSkinPrice(std::string_view cID, std::string_view sID);  // "": the default skin

    // --- sales; start and end time are inclusive
    bool IsOnSale(std::string_view id) const;
    const SaleData* GetSaleData(std::string_view id) const;  // may have expired; null if there is none
    static bool IsSkinOnSale(std::string_view sID);
    static SaleData GetSkinSaleData(std::string_view sID);

    // --- countries, in gems
    static bool IsThemeOnSale_Coin(std::string_view theme);
    // May have expired; null if there is none.
    static const ThemeDiscountInfo* GetThemeDiscountInfo_Coin(std::string_view theme);
    static int GetThemePrice_Coin(std::string_view theme);
    // Rounded down to whole gems, as all screens show it.
    static int Discounted(int price, float percentOff);

    void ValidateSaleData();  // removes the player's expired sales
    void OnLvUp(int /*level*/) {}
    void OnCharReadyLvlUp(std::string /*cID*/, int /*currentLvl*/) {}
    void d_debug();  // adds a sale of one minute

    void OnCreate() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    static PriceData OfflineUnlockPrice(std::string_view cID);
    static PriceData OfflineLvlUpPrice(std::string_view cID, int currentLvl);
    static PriceData OfflineSkinPrice(std::string_view cID, std::string_view sID);
    void ReadSales(std::string_view text);
    void ReadDiscounts(std::string_view text);
};
