/*
 * Takes a server's reply about characters and sales into the player's data, and writes that data
 * back as text. Each decoder compares the reply with the values it cached, copies what differs
 * into PlayerData and returns whether something changed. A character's decoder also hands his
 * upgrade sale to SaleItem_Remote. Describe goes the other way, with the same short keys and the
 * same conversion of rest times.
 */
#include "game/data/PlayerData.h"
#include "game/data/PlayerData_Remote.h"
#include "game/data/tuning/GameSettings.h"
#include "game/records/JsonValues.h"

// One character of a reply, one sale, and the way back.

namespace {

using namespace Tarvik::Utils;

CharData& FindOrUnlock(const std::string& cID, PlayerData& data, bool& hasChanged) {
    if (!data.GetCharData(cID)) {
        data.UnlockChar(cID);
        hasChanged = true;
    }
    // Looked up again because UnlockChar may have just made the record; the reference is used by
    // the whole decoder.
    return *data.GetCharData(cID);
}

bool Wear(const std::string& cID, const std::string& skin, PlayerData& data) {
    // The player's data holds one worn skin, that of the chosen character, so a skin told for
    // another one must not overwrite it.
    if (data.s_cID != cID) return false;
    data.s_csID = skin;
    return true;
}

}  // namespace

bool CharData_Remote::DecodeJson(const std::string& cID, const JsonValue& character, PlayerData& data) {
    bool hasChanged = false;
    CharData& owned = FindOrUnlock(cID, data, hasChanged);
    // The field is written only if UpdateValueFromJson returns true, so otherwise a value changed
    // locally stays. The cast fits the whole number to the field's own type.
    const auto read = [&](std::string_view key, int& cached, auto& field) {
        if (!UpdateValueFromJson(character, key, cached)) return;
        field = static_cast<std::remove_reference_t<decltype(field)>>(cached);
        hasChanged = true;
    };
    read("e", i_energy, owned.i_energyLeft);
    read("exp", i_exp, owned.f_exp);
    read("lv", i_lvl, owned.i_lvl);
    if (UpdateValueFromJson(character, "s", s_sID)) hasChanged |= Wear(cID, s_sID, data);

    if (const JsonValue* skins = Member(character, "skins"); skins && !skins->is_null()) {
        for (const JsonValue& skin : AsArray(*skins, "skins")) {
            const auto id = Convert<std::string>(skin);
            // The cache and the owned skins are checked separately, as one may hold an id that the
            // other lacks. Skins are only added here: one missing from the reply stays.
            for (std::vector<std::string>* list : {&l_sIDs, &owned.l_csIDs}) {
                if (std::ranges::find(*list, id) == list->end()) list->push_back(id);
            }
        }
    }
    if (UpdateValueFromJson(character, "rest", t_rest) && t_rest != 0) {
        // The reply counts in milliseconds and the record in seconds, with the refresh time of 300
        // added: 60000 becomes 60 + 300 = 360. Describe takes the 300 off again, so both must
        // change together.
        owned.d_energyRefresh = t_rest / 1000 + GameSettings::Instance().GetCharEnergyRefreshTime();
        hasChanged = true;
    }

    const JsonValue* sales = Member(character, "so");
    // Without an "up" entry the known sales stay. With one, the character's level sales go first:
    // null then just clears the cached sale, and an object adds its new window. The id uses the
    // level read above, such as "c1_lvl_3" at level 3, so "lv" has to be read before this.
    if (const JsonValue* sale = sales ? Member(*sales, "up") : nullptr) {
        std::erase_if(data.l_sales,
                      [&](const SaleData& known) { return known.ID.find(cID + "_lvl") != std::string::npos; });
        const std::string id = cID + "_lvl_" + std::to_string(i_lvl);
        if (sale->is_null()) {
            upgradeSale = {};
        } else {
            upgradeSale.DecodeJson(id, id, AsObject(*sale, "up"), data, false);
        }
    }
    return hasChanged;
}

// Reads energy, experience, level and skin through UpdateValueFromJValue, and leaves skins, rest
// and sales alone. A new "s" counts as a change here even if the character isn't the chosen one;
// in DecodeJson it counts only if Wear took it.
bool CharData_Remote::DecodeJsonJValue(const std::string& cID, const JsonValue& value, PlayerData& data) {
    bool hasChanged = false;
    CharData& owned = FindOrUnlock(cID, data, hasChanged);
    const auto read = [&](std::string_view key, int& cached, auto& field) {
        if (!UpdateValueFromJValue(value, key, cached)) return;
        field = static_cast<std::remove_reference_t<decltype(field)>>(cached);
        hasChanged = true;
    };
    read("e", i_energy, owned.i_energyLeft);
    read("exp", i_exp, owned.f_exp);
    read("lv", i_lvl, owned.i_lvl);
    if (UpdateValueFromJValue(value, "s", s_sID)) {
        hasChanged = true;
        Wear(cID, s_sID, data);
    }
    return hasChanged;
}

bool SaleItem_Remote::DecodeJson(const std::string& id, const std::string& saleID, const JsonValue& sale,
                                 PlayerData& data, bool global) {
    bool hasChanged = s_saleID != saleID;
    s_ID = id;
    s_saleID = saleID;
    hasChanged |= UpdateValueFromJson(sale, "iap", s_iap);
    hasChanged |= UpdateValueFromJson(sale, "st", d_start);
    hasChanged |= UpdateValueFromJson(sale, "et", d_end);
    hasChanged |= UpdateValueFromJson(sale, "m", f_multiplier);

    // The cached times stay in milliseconds as sent; the window gets seconds. It is added even if
    // nothing changed, because the character's decoder has just erased his old one.
    const SaleData window{.d_startTime = d_start / 1000, .d_endTime = d_end / 1000, .ID = saleID};
    global ? data.AddGlobalSaleData(window) : data.AddSaleData(window);
    return hasChanged;
}

std::string PlayerData_Remote::Describe(const PlayerData& data) {
    const GameSettings& settings = GameSettings::Instance();
    JsonValue characters = JsonValue::object();
    for (const CharData& owned : data.l_charData) {
        if (owned.b_locked) continue;
        JsonValue& character = characters[owned.ID];
        character = {{"e", owned.i_energyLeft},
                     {"exp", static_cast<int>(std::lround(owned.f_exp))},
                     {"lv", owned.i_lvl},
                     {"skins", owned.l_csIDs}};
        const double rest = owned.d_energyRefresh - settings.GetCharEnergyRefreshTime();
        // A rest is told only while it lies ahead and energy is below the maximum; a full
        // character has nothing to wait for.
        if (rest > 0 && owned.i_energyLeft < settings.GetMaxCharEnergy()) {
            character["rest"] = std::llround(rest * 1000);
        }
    }
    JsonValue videos = JsonValue::object();
    for (const AdData& video : data.l_adCount) videos[video.s_ID] = video.i_count;

    const JsonValue user{{"adItems", {{"skins", videos}}},
                         {"c", data.i_mpCoins},
                         {"chars", characters},
                         {"exp", static_cast<int>(std::lround(data.f_mpExp))},
                         {"lv", data.i_mpLv},
                         {"n", data.s_name},
                         {"wb", std::llround(data.d_firstWin * 1000)}};
    // Writes one compact line. With "replace", broken UTF-8, for example in the name, becomes a
    // substitute character instead of throwing.
    return user.dump(-1, ' ', false, JsonValue::error_handler_t::replace);
}
