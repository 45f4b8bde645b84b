/*
 * Decodes JSON tables into the profile records. DecodeTables walks through the top-level sections
 * and hands each to a list reader, a dictionary reader or a record's own DecodeJson. A missing
 * section or member usually leaves the old value, so a partial message works as an update.
 * Dictionaries are merged entry by entry, after which their lists are rebuilt, while plain lists
 * are replaced as a whole.
 */
#include "game/records/GameProfile.h"

#include "engine/base/Log.h"
#include "game/records/JsonValues.h"

#include <stdexcept>

// Parses the game server's tables. Throws std::invalid_argument for invalid data, so decode into a copy.

namespace {

using namespace Tarvik::Utils;

// A missing key keeps the list, while an empty array empties it. The list is cleared before its
// items are converted, so an item that fails to convert leaves it incomplete.
template <class T>
void ReadList(const JsonValue& object, std::string_view key, std::vector<T>& list) {
    const JsonValue* items = Member(object, key);
    if (!items) return;
    list.clear();
    for (const JsonValue& item : AsArray(*items, key)) list.push_back(Convert<T>(item));
}

// Keeps entries that the server sent earlier.
template <class Profile>
void ReadProfiles(const JsonValue& object, std::string_view key, Dictionary<std::string, Profile>& profiles,
                  std::vector<Profile>& list) {
    // Indexing the dictionary creates unknown ids and finds known ones, whose members are then
    // overwritten only where the message has them. The list is a copy made afterwards from the
    // whole dictionary, so pointers into the old list don't survive an update.
    const JsonValue* members = Member(object, key);
    if (!members) return;
    for (const auto& [id, profile] : AsObject(*members, key).items()) {
        profiles[id].DecodeJson(id, AsObject(profile, id));
    }
    list.clear();
    for (const auto& [id, profile] : profiles) list.push_back(profile);
}

void ReadSeconds(const JsonValue& object, std::string_view key, double& seconds) {
    // Milliseconds become seconds: 1700000000000 is stored as 1700000000. The division depends on
    // a new value having been read; otherwise each update would shrink the old one again.
    if (UpdateValueFromJson(object, key, seconds)) seconds /= 1000;
}

}  // namespace

void AchievementProfile::DecodeJson(const std::string& key, const JsonValue& profile) {
    s_key = key;
    UpdateValueFromJson(profile, "req", i_req);
    const JsonValue* reward = Member(profile, "rd");
    // A missing or null reward keeps the amounts decoded earlier.
    if (!reward || reward->is_null()) return;
    UpdateValueFromJson(*reward, "g", i_coin);
    UpdateValueFromJson(*reward, "c", i_mpCoin);
}

void CharProfile::DecodeJson(const std::string& id, const JsonValue& profile) {
    s_ID = id;
    // The level prices decide the price type, so they must be read before the fee, which is looked
    // up under that type. If both "g" and "c" are present, "g" wins; with neither, the type is
    // Free.
    if (const JsonValue* levels = Member(profile, "up")) {
        priceType = PriceType::Free;
        if (Member(*levels, "g")) {
            priceType = PriceType::Coin;
            ReadList(*levels, "g", l_upCoin);
        } else if (Member(*levels, "c")) {
            priceType = PriceType::MPCoin;
            ReadList(*levels, "c", l_upMpCoin);
        }
    }
    const JsonValue* price = Member(profile, "fee");
    // The empty branch ends the chain when there is no price, so the later branches can
    // dereference the pointer. A null price makes the character free, whatever its levels cost.
    if (!Ensure(price, "game profile: {} has no price, the old one stays", id)) {
    } else if (price->is_null()) {
        priceType = PriceType::Free;
    } else if (priceType == PriceType::Coin) {
        UpdateValueFromJson(AsObject(*price, "fee"), "g", i_coin);
    } else if (priceType == PriceType::MPCoin) {
        UpdateValueFromJson(AsObject(*price, "fee"), "c", i_mpCoin);
    }
    UpdateValueFromJson(profile, "s", s_skin);
}

void CharUpgradeProfile::DecodeJson(const JsonValue& profile) {
    ReadList(profile, "exp", l_exp);
    const JsonValue* prices = Member(profile, "fee");
    if (!prices) return;
    // Once prices are sent, both currencies are required. With only "g", l_coin has already been
    // replaced when the missing "c" throws.
    for (const auto& [key, list] : {std::pair{"g", &l_coin}, std::pair{"c", &l_mpCoin}}) {
        if (!Member(*prices, key)) throw std::invalid_argument("prices of levels lack gems or coins");
        ReadList(*prices, key, *list);
    }
}

void SkinProfile::DecodeJson(const std::string& id, const JsonValue& profile) {
    s_ID = id;
    const JsonValue* price = Member(profile, "fee");
    if (!Ensure(price, "game profile: {} has no price, the old one stays", id)) {
    } else if (price->is_null()) {
        // The first currency found sets the type, in the order "g", "c", "ad". With none of them,
        // the old type stays.
        unlockType = PriceType::Free;
    } else if (UpdateValueFromJson(AsObject(*price, "fee"), "g", i_coin)) {
        unlockType = PriceType::Coin;
    } else if (UpdateValueFromJson(*price, "c", i_mpCoin)) {
        unlockType = PriceType::MPCoin;
    } else if (UpdateValueFromJson(*price, "ad", i_AD)) {
        unlockType = PriceType::AD;
    }
    ReadSeconds(profile, "st", d_start);
    ReadSeconds(profile, "et", d_end);

    const JsonValue* offer = Member(profile, "so");
    if (!offer) return;
    // A present "so" discards the old sale before anything is read, so null ends a sale, whereas a
    // missing "so" keeps it. Without a reduced price the sale stays empty, times included.
    sale = {};
    const JsonValue* reduced = offer->is_null() ? nullptr : Member(AsObject(*offer, "so"), "fee");
    if (!reduced) return;
    if (UpdateValueFromJson(AsObject(*reduced, "fee"), "g", sale.i_coin)) {
        sale.saleType = SaleType::Gem;
    } else if (UpdateValueFromJson(*reduced, "c", sale.i_mpCoin)) {
        sale.saleType = SaleType::MPCoin;
    }
    ReadSeconds(*offer, "st", sale.d_start);
    ReadSeconds(*offer, "et", sale.d_end);
}

void RankRewardProfile::DecodeJson(int rank, const JsonValue& profile) {
    i_rank = rank;
    UpdateValueFromJson(profile, "exp", i_exp);
    UpdateValueFromJson(profile, "cExp", i_cExp);
    UpdateValueFromJson(profile, "c", i_mpCoin);
}

void PlayerProfile::DecodeJson(const JsonValue& profile) {
    ReadList(profile, "exp", l_exps);
    ReadList(profile, "em", l_charExpMultiplier);
    ReadList(profile, "cm", l_mpCoinMultiplier);
}

void GameProfile::DecodeTables(const JsonValue& profile) {
    // Called for its check alone; the result isn't needed.
    AsObject(profile, "GameProfile");
    ReadProfiles(profile, "achvRD", d_achProfile, l_achProfile);
    ReadProfiles(profile, "CP", d_charProfile, l_charProfile);
    if (const JsonValue* levels = Member(profile, "upCP")) charUpgradeProfile.DecodeJson(AsObject(*levels, "upCP"));
    if (const JsonValue* levels = Member(profile, "PP")) playerProfile.DecodeJson(AsObject(*levels, "PP"));
    ReadProfiles(profile, "SP", d_skinProfile, l_skinProfile);

    if (const JsonValue* ranks = Member(profile, "rankRD")) {
        constexpr size_t PLACES = 4;
        AsArray(*ranks, "rankRD");
        // The table has four places whatever the message holds. Given two entries, places 3 and 4
        // stay at zero; given six, the last two are ignored. Index 0 is place 1.
        l_rankRewardProfile.assign(PLACES, {});
        for (size_t i = 0; i < std::min(ranks->size(), PLACES); ++i) {
            l_rankRewardProfile[i].DecodeJson(static_cast<int>(i) + 1, AsObject((*ranks)[i], "rankRD"));
        }
    }
    if (const JsonValue* bonus = Member(profile, "firstWin")) firstWin.DecodeJson(1, AsObject(*bonus, "firstWin"));
    UpdateValueFromJson(profile, "restT", f_restTime);
    UpdateValueFromJson(profile, "maxE", i_maxEnergy);
}
