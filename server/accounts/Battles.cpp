/*
 * Settles matches through two records in the account: open is the match being played, last is the
 * one that was paid most recently. StartBattle fills open, CompleteBattle moves it to last and
 * pays the place, and GiveUpBattle clears it at the cost of energy. last keeps the place and the
 * amounts granted so far, so a better place that arrives later is paid as a difference, and
 * DoubleReward can grant the same amounts once more.
 */
#include "engine/data/Format.h"
#include "game/records/GameProfile.h"
#include "server/accounts/Commands.h"

#include <algorithm>
#include <cmath>

namespace Commands {

namespace {

// The level's factor minus 1, in single precision like in the game.
float Bonus(const std::vector<float>& factors, int level) {
    // An empty table means no bonus. It must be handled first, because the clamp below would get
    // an upper limit of -1.
    if (factors.empty()) return 0;
    const int last = static_cast<int>(factors.size()) - 1;
    // Levels beyond the table use its last factor: with {1, 1.1, 1.2}, level 5 is clamped to index
    // 2 and gives about 0.2.
    return factors[static_cast<size_t>(std::clamp(level - 1, 0, last))] - 1;
}

// An abandoned match costs one energy, like a lost one. Without an open match nothing happens.
void GiveUpOpen(Account& account, const Request& request) {
    if (account.open.s_room.empty()) return;
    SpendEnergy(account, account.open.s_character, request.m_profile, request.i_now);
    account.open = {};
}

// Pays the reward of a place, less what the match has already brought.
void GrantReward(Account& account, Account::Battle& battle, int place, const Request& request) {
    const GameProfile& profile = request.m_profile;
    const std::vector<RankRewardProfile>& ranks = profile.l_rankRewardProfile;
    const RankRewardProfile& reward = ranks[static_cast<size_t>(place - 1)];
    // The battle doesn't record the player's experience, so the part already paid is looked up
    // from its former place; place 0 means that nothing was paid.
    const int paidExp = battle.i_place == 0 ? 0 : ranks[static_cast<size_t>(battle.i_place - 1)].i_exp;
    // i_firstWin is the earliest time at which a win brings the extra reward again. A win moves it
    // 8 hours ahead.
    const bool isFirstWin = place == 1 && request.i_now >= account.i_firstWin;
    if (isFirstWin) account.i_firstWin = request.i_now + FIRST_WIN_INTERVAL_MS;

    AddPlayerExp(account, profile, reward.i_exp - paidExp);  // must come first: the factors of the new level apply

    const auto charExp = static_cast<float>(reward.i_cExp);
    const float charExpMore = charExp * Bonus(profile.playerProfile.l_charExpMultiplier, account.i_level);
    const float charExpAll = charExp + charExpMore + (isFirstWin ? static_cast<float>(profile.firstWin.i_cExp) : 0);
    const float coinsMore =
        static_cast<float>(reward.i_mpCoin) * Bonus(profile.playerProfile.l_mpCoinMultiplier, account.i_level);
    // Just the bonus is rounded, then added to the whole coins: 20 coins with a factor of 1.1 give
    // 2 more, so 22.
    const int coins =
        static_cast<int>(std::lround(coinsMore)) + reward.i_mpCoin + (isFirstWin ? profile.firstWin.i_mpCoin : 0);
    // After a doubling the difference counts twice. If 30 coins were paid and doubled, and the new
    // total is 50, another (50 - 30) * 2 = 40 follow, which makes 100 in all.
    const int times = battle.b_isDoubled ? 2 : 1;
    // The account must own the character, since the result of Find isn't checked here;
    // CompleteBattle makes sure of it before any payment.
    AddCharacterExp(*account.Find(battle.s_character), profile,
                    (charExpAll - battle.f_exp) * static_cast<float>(times));
    AddCoins(account, (coins - battle.i_coins) * times);

    // The totals are stored without the doubling, as both a later rise and DoubleReward calculate
    // from them.
    battle.i_place = place;
    battle.f_exp = charExpAll;
    battle.i_coins = coins;
}

// The result of another player can arrive late, because their line has stalled. The place can only rise by that, and
// nothing is taken back.
void RaisePlace(Account& account, int place, const Request& request) {
    // A smaller number is a better place: after place 3, a report of 2 is paid, while 3 or 4
    // changes nothing.
    if (place >= account.last.i_place) return;  // a repeated request
    GrantReward(account, account.last, place, request);
    // A win costs no energy, so what CompleteBattle took for the worse place is given back.
    if (place == 1) ReturnEnergy(*account.Find(account.last.s_character), request.m_profile);
}

}  // namespace

std::string StartBattle(Account& account, const Request& request) {
    const std::string_view room = request.Field("room"), id = request.Field("char");
    if (room.empty() || room.size() > MAX_TEXT) return INVALID;
    if (!account.Find(id)) return NOT_OWNED;
    // Must come before GiveUpOpen, or a repeated request would give up the very match it has
    // started and cost energy.
    if (account.open.IsIn(room) && account.open.s_character == id) return {};  // a repeated request

    GiveUpOpen(account, request);
    // Players who stay for a rematch aren't removed from the room.
    const bool isRematch = account.last.IsIn(room);
    // A rematch in the room of the last match is allowed even without energy.
    if (account.Find(id)->i_energy <= 0 && !isRematch) return NO_ENERGY;
    account.open = {.s_room = std::string(room), .s_character = std::string(id), .i_start = request.i_now};
    return {};
}

std::string CompleteBattle(Account& account, const Request& request) {
    const std::string_view room = request.Field("room"), id = request.Field("char");
    // A missing or unreadable place becomes 0, which the next check refuses. That check also keeps
    // the index into the reward table valid.
    const int place = Parse::Int(request.Field("r")).value_or(0);
    if (place < 1 || place > static_cast<int>(request.m_profile.l_rankRewardProfile.size())) return INVALID;
    const auto isMeant = [&](const Account::Battle& battle) { return battle.IsIn(room) && battle.s_character == id; };
    if (!isMeant(account.open) && !isMeant(account.last)) return UNKNOWN;
    if (!account.Find(id)) return NOT_OWNED;
    // open is tried first, because in a rematch both records can have the same room and character.
    if (!isMeant(account.open)) {
        RaisePlace(account, place, request);
        return {};
    }
    // Closing the match before paying makes a repeated request find it in last, where RaisePlace
    // ignores the same place.
    account.last = std::exchange(account.open, {});
    GrantReward(account, account.last, place, request);
    if (place > 1) SpendEnergy(account, id, request.m_profile, request.i_now);
    return {};
}

// An unknown room isn't an error, so a repeated request succeeds without taking energy again.
std::string GiveUpBattle(Account& account, const Request& request) {
    if (account.open.IsIn(request.Field("room"))) GiveUpOpen(account, request);
    return {};
}

std::string DoubleReward(Account& account, const Request& request) {
    Account::Battle& last = account.last;
    // Without coins from a last match there is nothing to double.
    if (last.i_coins == 0) return UNKNOWN;
    if (std::exchange(last.b_isDoubled, true)) return {};  // a repeated request
    if (Account::Character* character = account.Find(last.s_character)) {
        // Adds the whole recorded amount again, including what a later rise has brought. The
        // player's own experience isn't doubled.
        AddCharacterExp(*character, request.m_profile, last.f_exp);
    }
    AddCoins(account, last.i_coins);
    return {};
}

}  // namespace Commands
