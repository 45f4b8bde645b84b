#include "engine/data/Format.h"
#include "game/records/GameProfile.h"
#include "server/accounts/Commands.h"

#include <algorithm>
#include <cmath>

namespace Commands {

namespace {

// The level's factor minus 1, in single precision like in the game.
float Bonus(const std::vector<float>& factors, int level) {
    if (factors.empty()) return 0;
    const int last = static_cast<int>(factors.size()) - 1;
    return factors[static_cast<size_t>(std::clamp(level - 1, 0, last))] - 1;
}

void GiveUpOpen(Account& account, const Request& request) {
    if (account.open.s_room.empty()) return;
    SpendEnergy(account, account.open.s_character, request.m_profile, request.i_now);
    account.open = {};
}

}  // namespace

std::string StartBattle(Account& account, const Request& request) {
    const std::string_view room = request.Field("room"), id = request.Field("char");
    if (room.empty() || room.size() > MAX_TEXT) return INVALID;
    if (!account.Find(id)) return NOT_OWNED;
    if (account.open.IsIn(room) && account.open.s_character == id) return {};  // a repeated request

    GiveUpOpen(account, request);
    // Players who stay for a rematch aren't removed from the room.
    const bool isRematch = account.last.IsIn(room);
    if (account.Find(id)->i_energy <= 0 && !isRematch) return NO_ENERGY;
    account.open = {.s_room = std::string(room), .s_character = std::string(id), .i_start = request.i_now};
    return {};
}

std::string CompleteBattle(Account& account, const Request& request) {
    const std::string_view room = request.Field("room"), id = request.Field("char");
    const int place = Parse::Int(request.Field("r")).value_or(0);
    const std::vector<RankRewardProfile>& ranks = request.m_profile.l_rankRewardProfile;
    if (place < 1 || place > static_cast<int>(ranks.size())) return INVALID;
    if (!account.open.IsIn(room) || account.open.s_character != id) {
        const bool isTold = account.last.IsIn(room) && account.last.s_character == id;
        return isTold ? "" : UNKNOWN;
    }
    Account::Character* character = account.Find(id);
    if (!character) return NOT_OWNED;

    const GameProfile& profile = request.m_profile;
    const RankRewardProfile& reward = ranks[static_cast<size_t>(place - 1)];
    const bool isFirstWin = place == 1 && request.i_now >= account.i_firstWin;
    if (isFirstWin) account.i_firstWin = request.i_now + BETWEEN_FIRST_WINS;

    AddPlayerExp(account, profile, reward.i_exp);  // must come first: the factors of the new level apply

    const auto charExp = static_cast<float>(reward.i_cExp);
    const float charExpMore = charExp * Bonus(profile.playerProfile.l_charExpMultiplier, account.i_level);
    const float charExpAll = charExp + charExpMore + (isFirstWin ? static_cast<float>(profile.firstWin.i_cExp) : 0);
    AddCharacterExp(*character, profile, charExpAll);

    const float coinsMore =
        static_cast<float>(reward.i_mpCoin) * Bonus(profile.playerProfile.l_mpCoinMultiplier, account.i_level);
    const int coins =
        static_cast<int>(std::lround(coinsMore)) + reward.i_mpCoin + (isFirstWin ? profile.firstWin.i_mpCoin : 0);
    AddCoins(account, coins);

    if (place > 1) SpendEnergy(account, id, profile, request.i_now);
    account.last = std::exchange(account.open, {});
    account.last.f_exp = charExpAll;
    account.last.i_coins = coins;
    return {};
}

std::string GiveUpBattle(Account& account, const Request& request) {
    if (account.open.IsIn(request.Field("room"))) GiveUpOpen(account, request);
    return {};
}

std::string DoubleReward(Account& account, const Request& request) {
    Account::Battle& last = account.last;
    if (last.i_coins == 0) return UNKNOWN;
    if (std::exchange(last.b_isDoubled, true)) return {};  // a repeated request
    if (Account::Character* character = account.Find(last.s_character)) {
        AddCharacterExp(*character, request.m_profile, last.f_exp);
    }
    AddCoins(account, last.i_coins);
    return {};
}

}  // namespace Commands
