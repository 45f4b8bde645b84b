/*
 * Keeps two copies of the server's state in step: the members of the remote objects and the
 * player's own record in PlayerData. The decoders write a received value to both and return
 * whether something changed, while Describe goes the other way and builds the account from
 * PlayerData alone. Server times are in milliseconds and those in PlayerData in seconds, so each
 * crossing converts them.
 */
#include "game/model/player/LevelTables.h"
#include "game/model/player/PlayerData.h"
#include "game/model/player/PlayerData_Remote.h"
#include "game/records/WireUser.h"

// Reads single characters and sales from server replies, and writes the account for the server.

namespace {

using namespace Tarvik::Utils;

// Sets hasChanged when it had to unlock the character, but never clears it, so callers can pass a
// flag that they go on using. UnlockChar has to leave an entry for the id, since the second lookup
// is dereferenced directly.
CharData& FindOrUnlock(const std::string& cID, PlayerData& data, bool& hasChanged) {
    if (!data.GetCharData(cID)) {
        data.UnlockChar(cID);
        hasChanged = true;
    }
    return *data.GetCharData(cID);
}

// Returns whether the reply contained the value.
template <class Field>
bool ApplyIfSent(const std::optional<int>& told, int& cached, Field& field) {
    // The inner assignment updates the cached copy, and its result then goes to the player's
    // record in that field's own type. A value that was sent counts even if it equals the old one;
    // a missing value leaves both copies alone.
    if (told) field = static_cast<Field>(cached = *told);
    return told.has_value();
}

bool SelectSkin(const std::string& cID, const std::string& skin, PlayerData& data) {
    // The record has a single selected skin, that of the selected character. For other characters
    // nothing is stored here and the caller gets false.
    if (data.s_cID != cID) return false;
    data.s_csID = skin;
    return true;
}

}  // namespace

bool CharData_Remote::DecodeJson(const std::string& cID, const JsonValue& character, PlayerData& data,
                                 double clockLead) {
    bool hasChanged = false;
    CharData& owned = FindOrUnlock(cID, data, hasChanged);
    const auto told = FromWire<WireUser::Character>(character);
    hasChanged |= ApplyIfSent(told.i_energy, i_energy, owned.i_energyLeft);
    hasChanged |= ApplyIfSent(told.i_exp, i_exp, owned.f_exp);
    hasChanged |= ApplyIfSent(told.i_level, i_lvl, owned.i_lvl);
    // The argument is assigned before the call, so s_sID takes the skin even when the character
    // isn't the selected one.
    if (told.s_skin) hasChanged |= SelectSkin(cID, s_sID = *told.s_skin, data);
    // Skins are merged into both lists without duplicates. An id that the reply leaves out is not
    // removed.
    for (const std::string& id : told.l_skins.value_or(std::vector<std::string>())) {
        for (std::vector<std::string>* list : {&l_sIDs, &owned.l_csIDs}) {
            if (std::ranges::find(*list, id) == list->end()) list->push_back(id);
        }
    }
    if (told.i_refillStart) t_rest = static_cast<double>(*told.i_refillStart);
    // A start of 0 is cached above but doesn't move the refresh time.
    if (told.i_refillStart.value_or(0) != 0) {
        // The refill ends one refresh period after its start, shifted by clockLead. With a start
        // of 1,000,000 ms, a lead of 5 s and a period of 600 s, this gives 1000 + 5 + 600 = 1605
        // s.
        owned.d_energyRefresh = t_rest / 1000 + clockLead + LevelTables::Instance().GetCharEnergyRefreshTime();
        hasChanged = true;
    }

    const JsonValue* sales = Member(character, "so");
    // A reply without "up" leaves the sale as it is, whereas an explicit null ends it.
    if (const JsonValue* sale = sales ? Member(*sales, "up") : nullptr) {
        // Must come before the decoding below, which adds the new window to the same list.
        std::erase_if(data.l_sales,
                      [&](const SaleData& known) { return known.ID.find(cID + "_lvl") != std::string::npos; });
        // Uses the level applied above, so a reply that brings both a new level and a sale gets
        // the id of the new level, such as "_lvl_3" after the character's id.
        const std::string id = cID + "_lvl_" + std::to_string(i_lvl);
        if (sale->is_null()) {
            upgradeSale = {};
        } else {
            upgradeSale.DecodeJson(id, id, AsObject(*sale, "up"), data, false);
        }
    }
    return hasChanged;
}

bool CharData_Remote::DecodeJsonJValue(const std::string& cID, const JsonValue& value, PlayerData& data) {
    bool hasChanged = false;
    CharData& owned = FindOrUnlock(cID, data, hasChanged);
    const auto read = [&](int& cached, auto& field) {
        // The cached value is already updated here, so passing it as the sent value as well just
        // copies it into the player's record and reports a change.
        if (UpdateValueFromJValue(value, cID, cached)) hasChanged |= ApplyIfSent(cached, cached, field);
    };
    read(i_energy, owned.i_energyLeft);
    read(i_exp, owned.f_exp);
    read(i_lvl, owned.i_lvl);
    if (UpdateValueFromJValue(value, cID, s_sID)) {
        hasChanged = true;
        SelectSkin(cID, s_sID, data);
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

    // Built from the members rather than the reply, so a field that was not sent keeps its earlier
    // value. A start of 90,000 ms becomes 90 s.
    const SaleData window{.d_startTime = d_start / 1000, .d_endTime = d_end / 1000, .ID = saleID};
    global ? data.AddGlobalSaleData(window) : data.AddSaleData(window);
    return hasChanged;
}

std::string PlayerData_Remote::Describe(const PlayerData& data) {
    const LevelTables& tables = LevelTables::Instance();
    JsonValue characters = JsonValue::object();
    for (const CharData& owned : data.l_charData) {
        if (owned.b_locked) continue;
        WireUser::Character character{.i_energy = owned.i_energyLeft,
                                      .i_exp = static_cast<int>(std::lround(owned.f_exp)),
                                      .i_level = owned.i_lvl,
                                      .l_skins = owned.l_csIDs};
        // Goes back from the end of the refill to its start: an end at 1600 s with a period of 600
        // s is sent as 1,000,000 ms. At full energy no start is sent.
        const double rest = owned.d_energyRefresh - tables.GetCharEnergyRefreshTime();
        if (rest > 0 && owned.i_energyLeft < tables.GetMaxCharEnergy())
            character.i_refillStart = std::llround(rest * 1000);
        characters[owned.ID] = ToWire(character);
    }
    JsonValue videos = JsonValue::object();
    for (const AdData& video : data.l_adCount) videos[video.s_ID] = video.i_count;

    JsonValue user = ToWire(WireUser{.i_coins = data.i_mpCoins,
                                     .i_exp = static_cast<int>(std::lround(data.f_mpExp)),
                                     .i_level = data.i_mpLv,
                                     .s_name = data.s_name,
                                     .i_firstWin = std::llround(data.d_firstWin * 1000)});
    user[WireUser::VIDEOS_KEY][WireUser::SKINS_KEY] = videos;
    user[WireUser::CHARACTERS_KEY] = characters;
    // Compact output on one line with UTF-8 left unescaped. Invalid bytes, for instance in the
    // name, are replaced; the default handler would throw instead.
    return user.dump(-1, ' ', false, JsonValue::error_handler_t::replace);
}
