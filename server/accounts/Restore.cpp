/*
 * Builds a fresh account and copies the values of the record into it, limited to what the tables
 * permit. Read handles the player and the videos, ReadCharacter one character at a time. Restore
 * replaces the account when everything has been read, so an invalid record leaves it as it was.
 */
#include "engine/base/Log.h"
#include "engine/data/JsonBinder.h"
#include "game/records/GameProfile.h"
#include "game/records/WireUser.h"
#include "server/accounts/Commands.h"

#include <algorithm>

// Restores a lost account from the record kept by the player's game.

using namespace Tarvik::Utils;

namespace Commands {

namespace {

void ReadCharacter(Account& account, const std::string& id, const JsonValue& json, const Request& request) {
    const GameProfile& profile = request.m_profile;
    if (!profile.d_charProfile.contains(id)) return;
    // The starting character is already there and is overwritten, not added twice. The reference
    // is fetched after the insertion, which can move the elements.
    if (!account.Find(id)) account.l_characters.push_back(NewCharacter(id, profile));
    Account::Character& character = *account.Find(id);

    const auto told = FromWire<WireUser::Character>(json);
    const std::vector<int>& levels = profile.charUpgradeProfile.l_exp;
    // The level comes first because it limits the experience: with 10 levels, a recorded 99
    // becomes 10, where the experience can only be 0. The table must not be empty, or the limits
    // would be reversed.
    character.i_level = std::clamp(told.i_level.value_or(1), 1, static_cast<int>(levels.size()));
    character.i_exp = std::clamp(told.i_exp.value_or(0), 0, NeededExp(levels, character.i_level));
    character.i_energy = std::clamp(told.i_energy.value_or(profile.i_maxEnergy), 0, profile.i_maxEnergy);
    // A wait can't have started in the future; 0 means that none is running.
    character.i_rest = std::clamp(told.i_refillStart.value_or(0), int64_t{0}, request.i_now);
    for (const std::string& name : told.l_skins.value_or(std::vector<std::string>())) {
        std::vector<std::string>& owned = character.l_skins;
        // The skin must exist and belong to this character. The first skin is already there from
        // NewCharacter, hence the search for duplicates.
        const bool isHis = profile.d_skinProfile.contains(name) && CharacterOf(name) == id;
        if (isHis && std::ranges::find(owned, name) == owned.end()) owned.push_back(name);
    }
}

Account Read(const JsonValue& user, const Request& request) {
    const GameProfile& profile = request.m_profile;
    // What the record lacks keeps the value of a new account or a low default. Gems aren't taken
    // from the record.
    Account account = NewAccount(profile);
    const auto told = FromWire<WireUser>(user);
    const std::vector<int>& levels = profile.playerProfile.l_exps;
    account.i_level = std::clamp(told.i_level.value_or(1), 1, static_cast<int>(levels.size()));
    account.i_exp = std::clamp(told.i_exp.value_or(0), 0, std::max(0, NeededExp(levels, account.i_level)));
    account.i_coins = std::max(0, told.i_coins.value_or(0));
    account.i_firstWin = std::clamp(told.i_firstWin.value_or(0), int64_t{0}, request.i_now + FIRST_WIN_INTERVAL_MS);
    // If the name isn't valid, the rest is still restored.
    if (told.s_name) TrySetName(account, *told.s_name);

    if (const JsonValue* characters = Member(user, WireUser::CHARACTERS_KEY)) {
        for (const auto& [id, character] : AsObject(*characters, WireUser::CHARACTERS_KEY).items()) {
            ReadCharacter(account, id, AsObject(character, id), request);
        }
    }
    const JsonValue* videos = Member(user, WireUser::VIDEOS_KEY);
    const JsonValue* counts = videos ? Member(*videos, WireUser::SKINS_KEY) : nullptr;
    if (!counts) return account;
    for (const auto& [skin, count] : AsObject(*counts, WireUser::SKINS_KEY).items()) {
        const SkinProfile* price = profile.d_skinProfile.Get(skin);
        if (price && price->unlockType == PriceType::AD) {
            // The count is limited to the videos that the skin requires. It doesn't grant the
            // skin, which must be listed with its character.
            account.l_videos.push_back({skin, std::clamp(Convert<int>(count), 0, price->i_AD)});
        }
    }
    return account;
}

}  // namespace

void Restore(Account& account, const Request& request) {
    const std::string_view text = request.Field("User");
    // Without a record the new account simply stays.
    if (text.empty()) return;
    try {
        const std::optional<JsonValue> user = ParseJson(text);
        // Read works on its own account, so an exception on the way can't leave a half restored
        // one.
        if (user) account = Read(AsObject(*user, "User"), request);
    } catch (const std::invalid_argument& problem) {
        Log::Warning("accounts: can't restore an account, the game's record is invalid: {}", problem.what());
    }
}

}  // namespace Commands
