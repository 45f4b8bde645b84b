#pragma once

#include "server/accounts/Account.h"

#include <map>
#include <span>
#include <string>
#include <string_view>

struct GameProfile;

// Thrown; becomes the answer {"error": s_code}. Games take an error with status 200 as final, and try again later after
// any other.
struct Refusal {
    std::string s_code;
    int i_status = 200;
};

// What players may ask for. Each command is a function from an account and the request's members to the changed
// account or an error; none knows network, database or clock, so a table of cases tests them all.
//
// An error is the last word: the game then drops what it asked for. While it gets none it asks again, so whatever
// gives something must know a request that it has had before, and give once.
//
//   std::string error = Commands::Find("buyChar")->m_run(account, {fields, profile, now});
//   if (error.empty()) store(account);
namespace Commands {

struct Request {
    const std::map<std::string, std::string, std::less<>>& d_fields;
    const GameProfile& m_profile;
    int64_t i_now;         // Unix milliseconds
    bool b_isOwn = false;  // the server belongs to the player alone: it believes his record

    std::string_view Field(std::string_view name) const {
        const auto found = d_fields.find(name);
        return found == d_fields.end() ? std::string_view{} : found->second;
    }
};

// The empty text, or why nothing may change. After an error the account must be thrown away.
using Run = std::string (*)(Account& account, const Request& request);
struct Command {
    std::string_view s_name;
    Run m_run;
    bool b_isWhole = false;  // the answer holds the whole account
};
std::span<const Command> All();
const Command* Find(std::string_view name);

Account NewAccount(const GameProfile& profile);

// What the game client understands: a short code of lower-case letters.
inline constexpr const char* NOT_OWNED = "not_owned";
inline constexpr const char* OWNED = "owned";
inline constexpr const char* NO_ENERGY = "no_energy";
inline constexpr const char* NOT_ENOUGH_COINS = "not_enough_coins";
inline constexpr const char* NOT_ENOUGH_EXP = "not_enough_exp";
inline constexpr const char* TOP_LEVEL = "top_level";
inline constexpr const char* UNKNOWN = "unknown";
inline constexpr const char* INVALID = "invalid";

// --- shared among the commands (Levels.cpp)
// Experience to leave the level; 0 at the top.
int NeededExp(const std::vector<int>& levels, int level);
void AddPlayerExp(Account& account, const GameProfile& profile, int experience);
void AddCharacterExp(Account::Character& character, const GameProfile& profile, float experience);
// What time has brought since the last command: refilled energy. Times that only a wrong clock can have set are cut to
// the longest possible wait.
void CatchUp(Account& account, const GameProfile& profile, int64_t now);
void FillEnergy(Account::Character& character, const GameProfile& profile);
void SpendEnergy(Account& account, std::string_view id, const GameProfile& profile, int64_t now);
Account::Character NewCharacter(std::string id, const GameProfile& profile);
std::string CharacterOf(std::string_view skin);  // "s4_2": "c4"
void AddCoins(Account& account, int coins);      // never runs over

// --- matches (Battles.cpp)
inline constexpr int64_t BETWEEN_FIRST_WINS = int64_t{8} * 60 * 60 * 1000;
std::string StartBattle(Account& account, const Request& request);
std::string CompleteBattle(Account& account, const Request& request);
std::string GiveUpBattle(Account& account, const Request& request);
std::string DoubleReward(Account& account, const Request& request);

// A record in the layout of our answers, kept by the game while the server lost it. Only what the tables allow is
// taken.
void Restore(Account& account, const Request& request);
// Without control characters, 1 to 24 units long. False: nothing changes.
bool TakeName(Account& account, std::string_view text);

}  // namespace Commands
