/*
 * Checks requests against the account and the price tables, then changes the account in memory.
 * Find picks the handler by its name from COMMANDS, and the caller stores the account if the
 * handler returns an empty text. Purchases take the coins as their last check, directly before
 * granting, so a refused purchase costs nothing. Battles.cpp and Restore.cpp supply the longer
 * handlers and the restoring at login.
 */
#include "server/accounts/Commands.h"

#include "engine/data/Format.h"
#include "game/records/GameProfile.h"
#include "game/records/NameValidation.h"

#include <algorithm>
#include <array>

namespace Commands {

namespace {

// The tables give times in seconds, requests in milliseconds. Both ends belong to the period: 1500
// becomes 1.5 and still lies in 1 to 1.5.
bool IsOpen(double from, double to, int64_t now) {
    const double seconds = static_cast<double>(now) / 1000;
    return from <= seconds && seconds <= to;
}

// A price equal to the balance is accepted and leaves 0. On an error the coins stay untouched.
std::string SubtractCoins(Account& account, int coins) {
    if (account.i_coins < coins) return NOT_ENOUGH_COINS;
    account.i_coins -= coins;
    return {};
}

// --- the commands, in the order of the table at the end

std::string Login(Account& account, const Request& request) {
    // The flag is cleared after Restore, which can replace the whole account. Later logins then
    // keep the progress instead of restoring the record again.
    if (account.b_isNew && request.b_isPlayersServer) Restore(account, request);
    account.b_isNew = false;
    return {};
}

// Changes nothing: its purpose is the answer, which the table marks as containing the whole
// account.
std::string SyncUserData(Account&, const Request&) { return {}; }

std::string SetName(Account& account, const Request& request) {
    return TrySetName(account, request.Field("name")) ? "" : "invalid_name";
}

// Prices in gems are paid in the game, so the server ignores them.
std::string UnlockCharLv(Account& account, const Request& request) {
    Account::Character* character = account.Find(request.Field("char"));
    if (!character) return NOT_OWNED;
    const std::vector<int>& levels = request.m_profile.charUpgradeProfile.l_exp;
    // The number of entries is also the highest level: with 10 entries, a character of level 10
    // can't rise.
    if (character->i_level >= static_cast<int>(levels.size())) return TOP_LEVEL;
    if (character->i_exp < NeededExp(levels, character->i_level)) return NOT_ENOUGH_EXP;

    // If the character has no entry or isn't priced in coins, the upgrade takes no coins.
    const CharProfile* prices = request.m_profile.d_charProfile.Get(character->s_ID);
    if (prices && prices->priceType == PriceType::MPCoin) {
        const auto level = static_cast<size_t>(character->i_level);
        // The price list can be shorter than the experience table, and then it ends the upgrades
        // earlier. The index is the current level, so rising from 1 to 2 costs l_upMpCoin[1].
        if (level >= prices->l_upMpCoin.size()) return TOP_LEVEL;
        if (std::string error = SubtractCoins(account, prices->l_upMpCoin[level]); !error.empty()) return error;
    }
    ++character->i_level;
    // Starting again at 0 also stops a repeated request, which fails the experience check if the
    // next level needs any.
    character->i_exp = 0;
    return {};
}

std::string BuyChar(Account& account, const Request& request) {
    const std::string id(request.Field("char"));
    const CharProfile* character = request.m_profile.d_charProfile.Get(id);
    if (!character) return UNKNOWN;
    // Checked before the coins are taken, so a repeated purchase answers "owned" and isn't charged
    // twice.
    if (account.Find(id)) return ALREADY_OWNED;
    if (character->priceType == PriceType::MPCoin) {
        if (std::string error = SubtractCoins(account, character->i_mpCoin); !error.empty()) return error;
    }
    account.l_characters.push_back(NewCharacter(id, request.m_profile));
    return {};
}

std::string BuySkin(Account& account, const Request& request) {
    const std::string id(request.Field("skin"));
    const SkinProfile* skin = request.m_profile.d_skinProfile.Get(id);
    // Skins for advertisements can't be bought; WatchAdFor grants them.
    if (!skin || skin->unlockType == PriceType::AD) return UNKNOWN;
    // An end of 0 means that the skin is available without a time limit.
    if (skin->d_end > 0 && !IsOpen(skin->d_start, skin->d_end, request.i_now)) return UNKNOWN;
    Account::Character* character = account.Find(CharacterOf(id));
    if (!character) return NOT_OWNED;
    if (std::ranges::find(character->l_skins, id) != character->l_skins.end()) return ALREADY_OWNED;

    const SkinProfile::Sale& sale = skin->sale;
    const bool isOnSale = sale.saleType != SaleType::None && IsOpen(sale.d_start, sale.d_end, request.i_now);
    // A sale replaces both currency and price. A skin that normally costs coins takes none here
    // while its sale is in another currency.
    const bool isForCoins = isOnSale ? sale.saleType == SaleType::MPCoin : skin->unlockType == PriceType::MPCoin;
    if (isForCoins) {
        if (std::string error = SubtractCoins(account, isOnSale ? sale.i_mpCoin : skin->i_mpCoin); !error.empty())
            return error;
    }
    character->l_skins.push_back(id);
    return {};
}

std::string WatchAdFor(Account& account, const Request& request) {
    const std::string id(request.Field("skin")), check(request.Field("hc"));
    if (check.size() > MAX_TEXT) return INVALID;
    const SkinProfile* skin = request.m_profile.d_skinProfile.Get(id);
    if (!skin || skin->unlockType != PriceType::AD) return UNKNOWN;
    Account::Character* character = account.Find(CharacterOf(id));
    if (!character) return NOT_OWNED;

    auto video = std::ranges::find(account.l_videos, id, &Account::Videos::s_skin);
    // Inserting can move the elements, so the iterator is taken from the result of insert.
    if (video == account.l_videos.end()) video = account.l_videos.insert(video, {.s_skin = id});
    // Just the latest check is remembered. A request without one can't be recognised as repeated
    // and counts as another video.
    if (!check.empty() && video->s_check == check) return {};  // a repeated request
    video->s_check = check;
    // The count stops at the number required: if 3 are needed, it goes 1, 2, 3 and stays there.
    video->i_count = std::min(video->i_count + 1, skin->i_AD);
    const bool isThere = std::ranges::find(character->l_skins, id) != character->l_skins.end();
    // A skin that the character already has isn't added a second time.
    if (video->i_count >= skin->i_AD && !isThere) character->l_skins.push_back(id);
    return {};
}

std::string RefillEnergy(Account& account, const Request& request) {
    Account::Character* character = account.Find(request.Field("char"));
    if (!character) return NOT_OWNED;
    // Energy is set to the maximum rather than increased, so a repeated request adds nothing.
    FillEnergy(*character, request.m_profile);
    return {};
}

std::string ReportG(Account& account, const Request& request) {
    const std::optional<int> gems = Parse::Int(request.Field("g"));
    if (!gems || *gems < 0) return INVALID;
    // The game reports its total, not a change, so repeating the request does no harm.
    account.i_gems = *gems;
    return {};
}

std::string ResetAccount(Account& account, const Request& request) {
    // Replaces everything, including name, coins and the records of matches.
    account = NewAccount(request.m_profile);
    account.b_isNew = false;  // the player has deleted the progress, so it must not be restored
    return {};
}

// The size must equal the number of rows. A surplus element would have an empty name and a null
// handler, and Find("") would return it.
constexpr std::array<Command, 14> COMMANDS{{
    {"login", Login, true},
    {"syncUserData", SyncUserData, true},
    {"setName", SetName},
    {"startBattle", StartBattle},
    {"completeBattle", CompleteBattle},
    {"giveupBattle", GiveUpBattle},
    {"doubleReward", DoubleReward},
    {"unlockCharLv", UnlockCharLv},
    {"buyChar", BuyChar},
    {"buySkin", BuySkin},
    {"watchAdFor", WatchAdFor},
    {"refillEnergy", RefillEnergy},
    {"reportG", ReportG},
    {"resetAccount", ResetAccount, true},
}};

}  // namespace

std::span<const Command> All() { return COMMANDS; }

// Compares exactly, including upper and lower case. The pointer leads into the constant table and
// stays valid; an unknown name gives null.
const Command* Find(std::string_view name) {
    const auto found = std::ranges::find(COMMANDS, name, &Command::s_name);
    return found == COMMANDS.end() ? nullptr : &*found;
}

// Control characters are dropped rather than refused, so "A", a line break and "b" become "Ab".
// The validation sees the cleaned name, and the account keeps its old name if that fails.
bool TrySetName(Account& account, std::string_view text) {
    std::string name;
    for (size_t i = 0; i < text.size();) {
        const char32_t letter = Utf8::Next(text, i);
        const bool isControl = letter < 0x20 || (letter >= 0x7f && letter < 0xa0);
        if (!isControl) name += Utf8::FromCode(letter);
    }
    if (!Tarvik::Utils::NameValidation(name)) return false;
    account.s_name = std::move(name);
    return true;
}

}  // namespace Commands
