#pragma once

#include "engine/base/Event.h"
#include "game/records/PriceData.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>

// One product as the store offers it.
struct StoreKitProduct {
    bool b_isOwned = false;
    std::string s_price;  // with its currency
};
struct InAppPurchaseInfo;

// The store's catalogue. It offers nothing yet.
class IAPController {
public:
    static inline std::map<std::string, StoreKitProduct, std::less<>> d_products;

    static inline Event<const InAppPurchaseInfo&> OnPurchaseSuccess{"IAPController.OnPurchaseSuccess"};

    static void Init() {}
    static bool hasStoreKitProductByID(std::string_view id) { return d_products.contains(id); }
    static const StoreKitProduct* getStoreKitProductByID(std::string_view id) {
        const auto found = d_products.find(id);
        return found == d_products.end() ? nullptr : &found->second;
    }

    using Success = std::function<void(const std::string& productID, const std::string& receipt)>;
    // There is nothing to buy: the purchase is called off.
    static void Purchase(const PriceData&, const Success&, const std::function<void()>& /*fail*/,
                         const std::function<void()>& cancel) {
        if (cancel) cancel();
    }
};
