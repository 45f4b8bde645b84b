#pragma once

#include <string>

enum class IAPItemType { Consumable, NonConsumable };
enum class CurrencyType { Coin, PCoin, Item };

// A product of the store.
struct InAppPurchaseInfo {
    std::string ID;                 // in the game
    std::string productIdentifier;  // in the store
    IAPItemType iapItemType = IAPItemType::Consumable;
    CurrencyType purchasedPointType = CurrencyType::Coin;
    std::string itemType;
    int itemRequirement = 0;
    int amount = 0;
    float f_percent_off = 0;  // a discount; 0: none

    template <class Binder>
    void Bind(Binder& binder) {
        binder.Field("ID", ID);
        binder.Field("productIdentifier", productIdentifier);
        binder.Field("iapItemType", iapItemType);
        binder.Field("purchasedPointType", purchasedPointType);
        binder.Field("itemType", itemType);
        binder.Field("itemRequirement", itemRequirement);
        binder.Field("amount", amount);
        binder.Field("f_percent_off", f_percent_off);
    }
};
