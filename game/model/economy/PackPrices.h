#pragma once

#include "engine/data/Field.h"
#include "game/model/player/Purse.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// One row of config/packs.json.
struct PackRow {
    std::string ID;
    int i_gems = 0, i_tickets = 0;
    std::vector<std::string> l_parts;  // parts of a bundle, which has no price of its own

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(ID);
        binder.Field("gems", i_gems);
        binder.Field("tickets", i_tickets);
        binder.Field("parts", l_parts);
    }
};

// Prices of packs in game currency for this player. Parts that the player already owns aren't charged.
class PackPrices {
public:
    using Price = Purse::Amount;  // nothing: a present

    static std::optional<Price> Of(std::string_view id);         // nothing if not for sale
    static int OfBundle(const std::vector<std::string>& parts);  // in gems
    static bool IsOwned(std::string_view id);                    // always false for packs that can be bought repeatedly

private:
    static const std::vector<PackRow>& Rows();
    static const PackRow* Find(std::string_view id);
    static std::vector<int> MissingPartPrices(const std::vector<std::string>& parts);  // price of each
};
