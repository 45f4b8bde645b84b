/*
 * Replaces the global sales of each part for which the profile has news, then rebuilds the plain
 * list of sale items from the map.
 */
#include "game/model/player/PlayerData.h"
#include "game/records/GameProfile.h"
#include "game/records/JsonValues.h"

// Global sales. They are stored in the player's record, where the price lookup finds them.

using namespace Tarvik::Utils;

void GameProfile::DecodeJson(const JsonValue& profile, PlayerData& data) {
    DecodeTables(profile);
    const auto read = [&](std::string_view part, const auto& isOfPart, const auto& nameOf) {
        const JsonValue* sales = Member(profile, "so");
        // Without "so" the known sales stay. If "so" itself is null, the null is handed on as the
        // part, so both calls clear their sales.
        if (!sales) return;
        const JsonValue* members = sales->is_null() ? sales : Member(AsObject(*sales, "so"), part);
        if (!members) return;
        // Finds old windows by their ids, so isOfPart has to recognize what nameOf produces:
        // "hero" becomes "hero_buy", and "7" becomes "skin_7".
        std::erase_if(data.l_globalSales, [&](const SaleData& sale) { return isOfPart(sale.ID); });
        if (members->is_null()) return;
        for (const auto& [id, sale] : AsObject(*members, part).items()) {
            d_charSaleItems[id].DecodeJson(id, nameOf(id), AsObject(sale, id), data, true);
        }
    };
    read(
        "buy", [](const std::string& id) { return id.ends_with("buy"); },
        [](const std::string& id) { return id + "_buy"; });
    read(
        "skins", [](const std::string& id) { return id.find("skin") != std::string::npos; },
        [](const std::string& id) { return "skin_" + id; });

    l_charSaleItems.clear();
    for (const auto& [id, sale] : d_charSaleItems) l_charSaleItems.push_back(sale);
}
