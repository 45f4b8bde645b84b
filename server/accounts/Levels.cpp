/*
 * Calculates experience, coins, energy and the contents of new characters for the other commands.
 * A player's level rises here as soon as the experience suffices, while characters just collect it
 * until UnlockCharLv raises them. Energy has no timer: i_rest holds the start of the current wait,
 * or 0 at full energy, and ApplyElapsedTime converts the time since then into energy.
 */
#include "game/records/Chars.h"
#include "game/records/GameProfile.h"
#include "server/accounts/Commands.h"

#include <algorithm>
#include <cmath>
#include <limits>

// Experience, levels and energy. Uses the same formulas as the game, so that displayed values don't jump when the
// response arrives.

namespace Commands {

// The index is the current level, so the first entry isn't used: with {0, 100, 250}, level 1 needs
// 100, level 2 needs 250, and level 3 is the highest and gives 0.
int NeededExp(const std::vector<int>& levels, int level) {
    const bool isThere = level > 0 && static_cast<size_t>(level) < levels.size();
    return isThere ? levels[static_cast<size_t>(level)] : 0;
}

// At most one level per call.
void AddPlayerExp(Account& account, const GameProfile& profile, int experience) {
    const std::vector<int>& levels = profile.playerProfile.l_exps;
    const int needed = NeededExp(levels, account.i_level);
    // The surplus is lost: 80 + 50 with 100 needed becomes 100, then the next level starts at 0.
    account.i_exp = std::clamp(account.i_exp + experience, 0, needed);
    // The highest level needs a check of its own, because there both the experience and the need
    // are 0 and the level would rise on.
    if (account.i_level >= static_cast<int>(levels.size()) || account.i_exp < needed) return;
    ++account.i_level;
    account.i_exp = 0;
}

void AddCharacterExp(Account::Character& character, const GameProfile& profile, float experience) {
    const auto needed = static_cast<float>(NeededExp(profile.charUpgradeProfile.l_exp, character.i_level));
    // Experience waits at the limit until the level is unlocked: 90 + 25.6 gives 100 if 100 are
    // needed, but 116 if 200 are.
    const float sum = std::clamp(static_cast<float>(character.i_exp) + experience, 0.0f, needed);
    character.i_exp = static_cast<int>(std::lround(sum));
}

void AddCoins(Account& account, int coins) {
    // The sum is formed in 64 bits and then limited, as it could overflow an int.
    constexpr int64_t MAX_COINS = std::numeric_limits<int>::max();
    account.i_coins = static_cast<int>(std::min(int64_t{account.i_coins} + coins, MAX_COINS));
}

// --- energy

void ApplyElapsedTime(Account& account, const GameProfile& profile, int64_t now) {
    account.i_firstWin = std::min(account.i_firstWin, now + FIRST_WIN_INTERVAL_MS);
    const auto rest = static_cast<int64_t>(profile.f_restTime * 1000);
    for (Account::Character& character : account.l_characters) {
        if (character.i_energy >= profile.i_maxEnergy) {
            character.i_rest = 0;
            continue;
        }
        // Without a valid start the wait begins now, so this call gives nothing unless the wait is
        // 0.
        if (character.i_rest == 0 || character.i_rest > now) character.i_rest = now;
        // Counts complete waits. If the tables set no wait, everything missing is given at once.
        const int64_t due = rest > 0 ? (now - character.i_rest) / rest : profile.i_maxEnergy;
        const int given = static_cast<int>(std::min<int64_t>(due, profile.i_maxEnergy - character.i_energy));
        character.i_energy += given;
        // The start moves by the waits used, so the remainder isn't lost: with 10 minutes per
        // energy, 25 minutes give 2 and leave 5 minutes for the next.
        character.i_rest = character.i_energy >= profile.i_maxEnergy ? 0 : character.i_rest + given * rest;
    }
}

void FillEnergy(Account::Character& character, const GameProfile& profile) {
    character.i_energy = profile.i_maxEnergy;
    character.i_rest = 0;
}

void SpendEnergy(Account& account, std::string_view id, const GameProfile& profile, int64_t now) {
    Account::Character* character = account.Find(id);
    if (!character || character->i_energy <= 0) return;
    // Just the first loss from full energy starts the wait. Restarting it at further losses would
    // discard the time already waited.
    if (character->i_energy >= profile.i_maxEnergy) character->i_rest = now;
    --character->i_energy;
}

void ReturnEnergy(Account::Character& character, const GameProfile& profile) {
    character.i_energy = std::min(character.i_energy + 1, profile.i_maxEnergy);
    // At full energy the wait ends; below that it goes on unchanged.
    if (character.i_energy >= profile.i_maxEnergy) character.i_rest = 0;
}

// --- characters

Account::Character NewCharacter(std::string id, const GameProfile& profile) {
    Account::Character character;
    // Gives the first skin: "c4" gets "s4_1". This must happen before the id is moved away, and
    // the id must not be empty, or substr throws.
    character.l_skins = {"s" + id.substr(1) + "_1"};
    character.s_ID = std::move(id);
    FillEnergy(character, profile);
    return character;
}

std::string CharacterOf(std::string_view skin) {
    if (!skin.starts_with('s')) return {};
    // Without an underscore the whole rest is taken, so "s4" also gives "c4".
    return "c" + std::string(skin.substr(1, skin.find('_') - 1));
}

Account NewAccount(const GameProfile& profile) {
    Account account;
    account.l_characters = {NewCharacter(Chars::hathren, profile)};
    return account;
}

}  // namespace Commands
