#pragma once

#include "engine/base/Dictionary.h"
#include "engine/scene/Component.h"
#include "game/records/PriceData.h"
#include "game/records/SaleData.h"
#include "game/records/ThemeRecords.h"

#include <string>
#include <string_view>
#include <vector>

// What a character, its next level, a skin and a country cost now. Once the game server has sent its profile, that says
// so, before that the offline prices (PriceControllerOffline.cpp). GameUtils::MakePurchase
// pays what this answers.
//
//   const int gems = PriceController::GetThemePrice_Coin("FR");   // its discount is taken off
//
// Sales lie in three lists, searched in this order: the player's own, those for everybody, and those of the
// configuration.
class PriceController : public Component {
public:
    static inline Ref<PriceController> Instance;

    std::vector<SaleData> l_salesFromConfig;
    std::vector<ThemeDiscountInfo> l_themeDiscountInfo;
    Dictionary<std::string, ThemeDiscountInfo> d_themeDiscountInfo_coin;  // by theme: those in gems

    void Init() { RefreshConfig(); }
    // What the configuration holds now. A text that can't be read changes nothing.
    void RefreshConfig();

    // --- prices
    static PriceData GetCharUnlockPrice(std::string_view cID);
    static PriceData GetCharLvlUpPrice(std::string_view cID, int currentLvl);
    static PriceData GetCharSkinPrice(std::string_view cID, std::string_view sID);  // "": the one it comes with

    // --- sales; both ends of a window belong to it
    bool IsOnSale(std::string_view id) const;
    const SaleData* GetSaleData(std::string_view id) const;  // also one that is over; or none
    static bool IsSkinOnSale(std::string_view sID);
    static SaleData GetSkinSaleData(std::string_view sID);

    // --- countries, in gems
    static bool IsThemeOnSale_Coin(std::string_view theme);
    static const ThemeDiscountInfo* GetThemeDiscountInfo_Coin(
        std::string_view theme);  // also one that is over; or none
    static int GetThemePrice_Coin(std::string_view theme);
    // Whole gems, rounded down as every screen shows them.
    static int Discounted(int price, float percentOff);

    void ValidateSaleData();  // forgets the player's sales that are over
    void OnLvUp(int /*level*/) {}
    void OnCharReadyLvlUp(std::string /*cID*/, int /*currentLvl*/) {}
    void d_debug();  // a sale of one minute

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
