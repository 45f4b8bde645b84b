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

// The catalogue of packs, and the one way to buy one. A pack is known when the edition has a record of it and
// the store offers it.
//
//   IAPController::Purchase("itemPack2");      // the store asks, the goods arrive by themselves
//
// What was bought is granted (PackGrants), stored together with what was paid, and then told.
class IAPController {
public:
    static inline Event<const InAppPurchaseInfo&> OnSold{"IAPController.OnSold"};  // its goods are due now
    static inline Event<const InAppPurchaseInfo&> OnPurchaseSuccess{"IAPController.OnPurchaseSuccess"};
    static inline Event<const std::string&, const std::string&> OnPurchaseFail{
        "IAPController.OnPurchaseFail"};     // pack, reason
    static inline bool b_tookMoney = false;  // for the pack that OnPurchaseSuccess tells of

    static const InAppPurchaseInfo* FindPack(std::string_view id);  // the edition's record of it, or none
    static bool hasStoreKitProductByID(std::string_view id) { return getStoreKitProductByID(id).has_value(); }
    static std::optional<StoreKitProduct> getStoreKitProductByID(std::string_view id);

    using Ended = std::function<void(PackStore::Ending ending)>;
    // One at a time: another one meanwhile is called off.
    static void Purchase(const std::string& id, const Ended& ended = {});
    using Success = std::function<void(const std::string& productID, const std::string& receipt)>;
    static void Purchase(const PriceData& price, const Success& success, const std::function<void()>& fail,
                         const std::function<void()>& cancel);

private:
    static void Answer(const InAppPurchaseInfo& pack, const PackStore::Answer& answer, const Ended& ended);
};
