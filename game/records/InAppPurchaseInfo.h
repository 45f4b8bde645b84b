/*
 * Describes a store product as a record that links its ID in the game to its store identifier and
 * passes its fields to a binder.
 */
#pragma once

#include "engine/base/Enums.h"
#include "engine/data/Field.h"

#include <string>

enum class IAPItemType { Consumable, NonConsumable };
enum class CurrencyType { Coin, PCoin, Item };
// Same order as the enumerators, so both lists must change together.
constexpr EnumNames<CurrencyType> NamesOf(CurrencyType) { return {"Coin", "PCoin", "Item"}; }

// A product in the store.
struct InAppPurchaseInfo {
    std::string ID{};                 // in the game
    std::string productIdentifier{};  // in the store
    IAPItemType iapItemType = IAPItemType::Consumable;
    CurrencyType purchasedPointType = CurrencyType::Coin;
    std::string itemType{};
    int itemRequirement = 0;
    int amount = 0;
    // 25 means a quarter off, not 0.25; 0 means no discount.
    float f_percent_off = 0;  // discount in percent

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(ID);
        FIELD(productIdentifier);
        FIELD(iapItemType);
        FIELD(purchasedPointType);
        FIELD(itemType);
        FIELD(itemRequirement);
        FIELD(amount);
        FIELD(f_percent_off);
    }
};
