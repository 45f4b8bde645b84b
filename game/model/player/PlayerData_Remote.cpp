/*
 * Applies an account received from the server as JSON to two places: the cached copy in this
 * object and the player's record. DecodeJson runs the decoders for achievements and members; the
 * latter calls those for videos, characters and sales. Members missing from the reply mostly leave
 * the existing values alone, so a reply can be a partial update. If a decoder throws, both places
 * return to their earlier state; otherwise listeners are notified and the record is saved if
 * needed.
 */
#include "game/model/player/PlayerData_Remote.h"

#include "engine/base/Log.h"
#include "game/model/player/PlayerDataController.h"
#include "game/records/AchievementProfile.h"
#include "game/records/NameValidation.h"
#include "game/records/WireUser.h"

#include <tuple>

namespace {

using namespace Tarvik::Utils;

constexpr int GEMS_OF_NEW_PLAYERS = 2000;

// All fields of the record that a reply may change.
auto Fields(PlayerData& data) {
    // Returns references, so the same list serves for copying the fields and for writing them
    // back. A decoder that changes a further field needs it added here, or a failed reply would
    // leave that field changed.
    return std::tie(data.s_hash, data.l_adCount, data.i_mpCoins, data.l_charData, data.s_cID, data.s_csID, data.f_mpExp,
                    data.i_coins, data.i_mpLv, data.s_name, data.d_firstWin, data.l_sales);
}

template <class T>
std::vector<T> ValuesOf(const Dictionary<std::string, T>& dictionary) {
    std::vector<T> values;
    for (const auto& [key, value] : dictionary) values.push_back(value);
    return values;
}

bool IsAchievement(const std::string& key) { return std::ranges::count(AchievementProfile::KEYS, key) > 0; }

// Returns null for a missing or null member.
const JsonValue* ObjectIn(const JsonValue& object, std::string_view key) {
    const JsonValue* member = Member(object, key);
    return member && !member->is_null() ? &AsObject(*member, key) : nullptr;
}

}  // namespace

PlayerData_Remote& PlayerData_Remote::DecodeJson(const JsonValue& user, PlayerData& data, bool reset) {
    AsObject(user, "User");
    const PlayerData_Remote before = *this;
    // Builds a tuple of values from the references. Keeping the result of Fields itself would
    // follow the changes and restore nothing.
    const auto kept = std::apply([](const auto&... fields) { return std::tuple(fields...); }, Fields(data));
    bool hasChanged = false;
    try {
        hasChanged = DecodeAchievements(user, reset);
        hasChanged |= DecodeMembers(user, data, reset);
        // An account that exceeds the size limits is rejected as a whole and rolled back, not kept
        // in shortened form.
        if (data.RepairSizes()) throw std::invalid_argument("the account is too large");
    } catch (...) {
        *this = before;
        Fields(data) = kept;
        throw;
    }

    // OnProgress notifies listeners immediately, so it is called only when the update can no longer be rolled back.
    if (const JsonValue* progress = Member(user, "a"); progress && progress->is_object()) {
        for (const auto& [key, count] : progress->items()) {
            // Called for each achievement with a count in the reply, even if that count is the
            // same as before.
            if (!count.is_null() && IsAchievement(key)) OnProgress(key, d_achProgress[key]);
        }
    }
    if (hasChanged || reset) {
        PlayerData::Instance().Validate();
        PlayerData::SaveAndWrite();
    }
    return *this;
}

bool PlayerData_Remote::DecodeAchievements(const JsonValue& user, bool reset) {
    const JsonValue* progress = Member(user, "a");
    // A reply without this member leaves the progress as it is, even on a reset.
    if (!progress) return false;
    bool hasChanged = false;
    if (reset) d_achProgress.clear();
    if (progress->is_object()) {
        for (const auto& [key, count] : progress->items()) {
            if (!IsAchievement(key)) continue;
            // A new key starts at 0 and counts as a change. With a null count it stays at 0, and a
            // known key keeps its number.
            hasChanged |= d_achProgress.emplace(key, 0).second;
            if (count.is_null()) continue;
            const int sum = Convert<int>(count);
            // Stores the new count and compares it with the old one: 5 followed by 7 is a change,
            // 7 followed by 7 isn't.
            hasChanged |= std::exchange(d_achProgress[key], sum) != sum;
        }
    }
    l_achProgress.clear();
    for (const auto& [key, count] : d_achProgress) l_achProgress.push_back({key, count});
    return hasChanged;
}

bool PlayerData_Remote::DecodeMembers(const JsonValue& user, PlayerData& data, bool reset) {
    bool hasChanged = false;
    const auto told = FromWire<WireUser>(user);
    // Copies a value that the reply contains into the cache and, converted to the field's type,
    // into the record. It reports a change even if the value is the same; an absent value touches
    // neither.
    const auto take = [&](const auto& value, auto& cached, auto& field) {
        if (!value) return;
        field = static_cast<std::remove_reference_t<decltype(field)>>(cached = *value);
        hasChanged = true;
    };
    take(told.s_version, s_hash, data.s_hash);
    hasChanged |= DecodeVideos(user, data, reset);
    take(told.i_coins, i_mpCoins, data.i_mpCoins);
    hasChanged |= DecodeCharacters(user, data, reset);
    take(told.i_exp, i_exp, data.f_mpExp);

    const PlayerDataController* controller = PlayerDataController::Instance;
    if (told.i_gems) i_coins = *told.i_gems;
    // Otherwise the server's gems are just cached, and the record keeps its own count. b_newSave
    // is also set after an unreadable record, so such players can get their gems back here.
    if (told.i_gems && controller && controller->b_newSave) {
        if (i_coins == 0) Log::Error("钻石=0，新号");
        // The server doesn't know about gems earned since launch, so keep the higher value.
        data.i_coins = std::max(data.i_coins, i_coins == 0 ? GEMS_OF_NEW_PLAYERS : i_coins);
    }

    take(told.s_lastCharacter, s_lastChar, data.s_cID);
    take(told.i_level, i_lvl, data.i_mpLv);
    // Ignore an invalid name, but apply the rest of the account.
    if (told.s_name && NameValidation(*told.s_name)) take(told.s_name, s_name, data.s_name);
    // A member without a value means no room and sets -1; a missing member keeps the known room.
    if (Member(user, WireUser::ROOM_KEY)) i_room = told.i_room.value_or(-1);
    if (told.i_firstWin) {
        d_winBonus = static_cast<double>(*told.i_firstWin);
        // The reply counts in milliseconds, the record in seconds: 60000 becomes 60, shifted by
        // d_clockLead. Zero or less is stored as 0, without the shift.
        data.d_firstWin = d_winBonus > 0 ? d_winBonus / 1000 + d_clockLead : 0;
        hasChanged = true;
    }
    // Doesn't report a change, so sales alone cause no save. CompleteLoaded drops them at the next
    // start anyway.
    DecodeSales(user, data);
    return hasChanged;
}

// PlayerData has one count of watched videos per item, regardless of the category.
bool PlayerData_Remote::DecodeVideos(const JsonValue& user, PlayerData& data, bool reset) {
    const JsonValue* categories = Member(user, WireUser::VIDEOS_KEY);
    if (!categories) return false;
    if (reset) {
        d_adItems.clear();
        data.l_adCount.clear();
    }
    bool hasChanged = false;
    for (const auto& [category, items] : AsObject(*categories, WireUser::VIDEOS_KEY).items()) {
        // Creates the category even if its content is null, so that it is listed below. Counts
        // that it already had remain.
        Dictionary<std::string, int>& counts = d_adItems[category];
        if (items.is_null()) continue;
        for (const auto& [id, count] : AsObject(items, category).items()) {
            if (count.is_null()) continue;
            counts[id] = Convert<int>(count);
            // The search ignores the category: if two categories contain the same item, the one
            // read last determines the count in the record.
            const auto found = std::ranges::find(data.l_adCount, id, &AdData::s_ID);
            AdData& video = found == data.l_adCount.end() ? data.l_adCount.emplace_back() : *found;
            video.s_ID = id;
            video.i_count = counts[id];
            hasChanged = true;
        }
    }
    // The list mirrors the dictionary and is rebuilt from it, so categories missing from this
    // reply stay listed.
    l_adCatergories.clear();
    for (const auto& [category, items] : d_adItems) {
        AdCatergory_Remote& listed = l_adCatergories.emplace_back();
        listed.s_catergory = category;
        for (const auto& [id, count] : items) listed.l_items.push_back({id, count});
    }
    return hasChanged;
}

// --- characters

bool PlayerData_Remote::CheckSkinResponseData(const JsonValue& chars) {
    // Returns false for the data of a single character without its ID, recognized by "s" as the
    // first key. An object such as {"c1": {"s": 3}} is keyed by ID and returns true.
    return !chars.is_object() || chars.empty() || chars.begin().key() != "s";
}

bool PlayerData_Remote::DecodeCharacters(const JsonValue& user, PlayerData& data, bool reset) {
    const JsonValue* member = Member(user, WireUser::CHARACTERS_KEY);
    if (!member) return false;
    JsonValue characters = AsObject(*member, WireUser::CHARACTERS_KEY);
    Log::Info("_j_chars:{}", characters.dump(-1, ' ', false, JsonValue::error_handler_t::replace));
    if (reset) {
        d_chars.clear();
        data.l_charData.clear();
    }
    if (!CheckSkinResponseData(characters)) {
        // Data without an ID is put under the selected character: {"s": 3} becomes {"c1": {"s":
        // 3}} if that is "c1". Without a selection, the record's s_cID is used, which
        // DecodeMembers updates only after this call.
        const std::string selected = SelectedCharID ? SelectedCharID() : std::string{};
        characters = JsonValue{{selected.empty() ? data.s_cID : selected, characters}};
    }

    bool hasChanged = false;
    for (const auto& [id, character] : characters.items()) {
        CharData_Remote& cached = d_chars[id];
        // An object and a plain value have separate decoders. An array changes nothing, but the
        // character still gets an entry in the cache.
        if (character.is_object()) {
            hasChanged |= cached.DecodeJson(id, character, data, d_clockLead);
        } else if (!character.is_array()) {
            hasChanged |= cached.DecodeJsonJValue(id, character, data);
        }
    }
    l_chars = ValuesOf(d_chars);
    return hasChanged;
}

// --- player-specific sales

void PlayerData_Remote::DecodeSales(const JsonValue& user, PlayerData& data) {
    const auto forget = [&](const auto& isMeant) {
        std::erase_if(data.l_sales, [&](const SaleData& sale) { return isMeant(sale.ID); });
    };
    const auto read = [&](const JsonValue& sales, const auto& nameOf) {
        for (const auto& [id, sale] : sales.items()) {
            const std::string name = nameOf(id);
            if (sale.is_null()) {
                // A null sale has been withdrawn. The record is searched by the end of the sale's
                // ID, the cache by the bare ID from the reply.
                forget([&](const std::string& known) { return known.ends_with(name); });
                d_charSaleItems.erase(id);
            } else {
                d_charSaleItems[id].DecodeJson(id, name, AsObject(sale, id), data, false);
            }
        }
    };
    const JsonValue* sales = ObjectIn(user, "so");
    if (const JsonValue* characters = sales ? ObjectIn(*sales, "buy") : nullptr) {
        read(*characters, [](const std::string& id) { return id + "_buy"; });
    }
    if (const JsonValue* skins = sales ? ObjectIn(*sales, "skins") : nullptr) {
        // Skin sales are replaced as a group: those missing from the reply disappear from the
        // record. The character sales above are updated one by one, and missing ones stay.
        forget([](const std::string& known) { return known.find("skin") != std::string::npos; });
        read(*skins, [](const std::string& id) { return "skin_" + id; });
    }
    l_charSaleItems = ValuesOf(d_charSaleItems);
}
