/*
 * Works out what a pack costs this player in gems or tickets, from the table config/packs and the
 * ownership flags in the player's record. A plain pack has its own price; for a bundle, OfBundle
 * adds up the parts that MissingPartPrices finds unowned. IsOwned uses the same list the other way
 * round: a bundle is owned when nothing is missing.
 */
#include "game/model/economy/PackPrices.h"

#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "engine/data/Resources.h"
#include "game/model/ads/adapters/AdUnits.h"
#include "game/model/economy/PriceController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"

#include <numeric>

namespace {

struct PackTable {
    std::vector<PackRow> packs;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(packs);
    }
};

}  // namespace

const std::vector<PackRow>& PackPrices::Rows() {
    // Read once, on the first call, and kept until the program ends, so the pointers from Find
    // stay valid. Without the file the table is empty and nothing is for sale.
    static const PackTable table = [] {
        PackTable read;
        const auto text = Resources::Load<std::string>("config/packs");
        if (text) Json::Read(*text, read);
        return read;
    }();
    return table.packs;
}

const PackRow* PackPrices::Find(std::string_view id) {
    const auto found = std::ranges::find(Rows(), id, &PackRow::ID);
    return found == Rows().end() ? nullptr : &*found;
}

std::optional<PackPrices::Price> PackPrices::Of(std::string_view id) {
    const PackRow* row = Find(id);
    if (!row || (id == "remove_ads" && !AdUnits::HasIntrusiveAds())) return std::nullopt;
    return row->l_parts.empty() ? Price{row->i_gems, row->i_tickets} : Price{.i_gems = OfBundle(row->l_parts)};
}

int PackPrices::OfBundle(const std::vector<std::string>& parts) {
    const std::vector<int> missing = MissingPartPrices(parts);
    const int64_t sum = std::accumulate(missing.begin(), missing.end(), int64_t{0});
    // A fifth off while more than one entry is missing: 100 + 200 + 200 costs 400, but a last one
    // of 200 costs 200. Fractions are dropped, so 99 becomes 79.
    const int64_t price = missing.size() > 1 ? sum * 4 / 5 : sum;
    return static_cast<int>(std::min<int64_t>(price, std::numeric_limits<int>::max()));
}

std::vector<int> PackPrices::MissingPartPrices(const std::vector<std::string>& parts) {
    const PlayerData& player = PlayerData::Instance();
    std::vector<int> missing;
    for (const std::string& part : parts) {
        // Stands for all themes: each locked one is an entry of its own and so counts towards the
        // discount.
        if (part == "countries") {
            for (const char* theme : GameSettings::themes) {
                if (!player.IsThemeUnlocked(theme)) missing.push_back(PriceController::GetThemePrice_Coin(theme));
            }
            continue;
        }
        // Players who own two free uses pay only for the three others.
        const bool hasSomeUses = part == "freeItemFiveTimes" && player.b_freeItemTwoTimes;
        // Only the price comes from the upgrade row; ownership is still tested for the full part.
        const PackRow* row = Find(hasSomeUses ? "freeItemTwoTimesUpgrade" : part);
        if (row && !IsOwned(part)) missing.push_back(row->i_gems);
    }
    return missing;
}

bool PackPrices::IsOwned(std::string_view id) {
    const PackRow* row = Find(id);
    // MissingPartPrices calls IsOwned for the parts, so a bundle must not contain itself, even
    // indirectly.
    if (row && !row->l_parts.empty()) return MissingPartPrices(row->l_parts).empty();

    const PlayerData& player = PlayerData::Instance();
    const std::pair<std::string_view, bool> PACK_OWNERSHIP[]{
        {"special_offer", Preferences::Int("Kesh_SpecialOffer") == 1},
        {"expand_board_5and6", player.b_iap_expand_all || (player.b_iap_expand_5_5 && player.b_iap_expand_6_6)},
        {"doubleGem", player.b_doubleGem},
        {"headstartBuilding", player.b_headstartBuilding},
        {"tripleDaily", player.b_tripleDaily},
        {"freeItemTwoTimes", player.b_freeItemTwoTimes || player.b_freeItemFiveTimes},
        {"freeItemTwoTimesUpgrade", player.b_freeItemFiveTimes},
        {"freeItemFiveTimes", player.b_freeItemFiveTimes},
        {"remove_ads", player.b_remove_ads}};
    // Packs without an entry above count as not owned.
    return std::ranges::any_of(PACK_OWNERSHIP, [id](const auto& pack) { return pack.first == id && pack.second; });
}
