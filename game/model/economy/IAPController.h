#pragma once

#include "engine/base/Event.h"
#include "game/model/economy/PackStore.h"
#include "game/records/InAppPurchaseInfo.h"
#include "game/records/PriceData.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

using StoreKitProduct = PackStore::Offer;

// The catalogue of packs, and the only way to buy one. A pack is available if the edition has a record of it and the
// store offers it.
//
//   IAPController::Purchase("itemPack2");      // the store asks for confirmation; the items are granted automatically
//
// A purchase grants the items (PackGrants), saves them together with the payment and then raises OnPurchaseSuccess.
class IAPController {
public:
    static inline Event<const InAppPurchaseInfo&> OnSold{"IAPController.OnSold"};  // its items must be granted now
    static inline Event<const InAppPurchaseInfo&> OnPurchaseSuccess{"IAPController.OnPurchaseSuccess"};
    static inline Event<const std::string&, const std::string&> OnPurchaseFail{
        "IAPController.OnPurchaseFail"};         // pack, reason
    static inline bool b_costRealMoney = false;  // whether the pack of OnPurchaseSuccess cost real money

    static const InAppPurchaseInfo* FindPack(std::string_view id);  // the edition's record, or null
    static bool hasStoreKitProductByID(std::string_view id) { return getStoreKitProductByID(id).has_value(); }
    static std::optional<StoreKitProduct> getStoreKitProductByID(std::string_view id);

    using OutcomeCallback = std::function<void(PackStore::Outcome outcome)>;
    // One purchase at a time: a second one is cancelled.
    static void Purchase(const std::string& id, const OutcomeCallback& done = {});
    using Success = std::function<void(const std::string& productID, const std::string& receipt)>;
    static void Purchase(const PriceData& price, const Success& success, const std::function<void()>& fail,
                         const std::function<void()>& cancel);

private:
    static void HandleSale(const InAppPurchaseInfo& pack, const PackStore::SaleResult& result,
                           const OutcomeCallback& done);
};
