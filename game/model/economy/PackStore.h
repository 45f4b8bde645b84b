#pragma once

#include "engine/base/Enums.h"
#include "engine/scene/Component.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

// Interface of a store that sells packs. The game's own store takes gems and tickets (GemPackStore); other stores
// implement the same two functions. To buy a pack, use IAPController.
class PackStore : public Component {
public:
    struct Offer {
        std::string s_price{};  // "1,350"
        std::string s_icon{};   // icon beside it; empty: the price is complete
        bool b_isOwned = false;
        bool b_isAffordable = true;
    };
    enum class Outcome { Bought, Refused, Cancelled };
    struct SaleResult {
        Outcome m_outcome = Outcome::Cancelled;
        std::string s_reason{};        // reason for a refusal
        bool b_costRealMoney = false;  // paid with real money
    };
    using SaleCallback = std::function<void(const SaleResult& result)>;

    static inline Ref<PackStore> Instance;  // the active store

    virtual std::optional<Offer> FindOffer(std::string_view id) const = 0;  // nothing if not for sale
    // Calls `done` later, exactly once. The payment is deducted within the callback, so that it is saved together with
    // the items.
    virtual void Sell(const std::string& id, SaleCallback done) = 0;

    void OnCreate() override { Instance = this; }
    void OnDestroy() override {
        if (Instance == this) Instance = nullptr;
    }
};
constexpr EnumNames<PackStore::Outcome> NamesOf(PackStore::Outcome) { return {"bought", "refused", "calledOff"}; }
