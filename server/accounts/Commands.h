#pragma once

#include "server/accounts/Account.h"

#include <map>
#include <span>
#include <string>
#include <string_view>

struct GameProfile;

// An exception that becomes the answer {"error": s_code}. Games treat an error with status 200 as final, and repeat the
// request later after any other status.
struct Refusal {
    std::string s_code;
    int i_status = 200;
};

// The commands of players. Each is a function that changes an account, given the members of the request, or returns an
// error. They don't use network, database or clock, so they can be tested with a table of cases.
//
// After an error the game drops the request; without an answer it repeats it. So a command that grants something must
// recognise a repeated request and grant it only once.
//
//   std::string error = Commands::Find("buyChar")->m_run(account, {fields, profile, now});
//   if (error.empty()) store(account);
namespace Commands {

struct Request {
    const std::map<std::string, std::string, std::less<>>& d_fields;
    const GameProfile& m_profile;
    int64_t i_now;                   // Unix milliseconds
    bool b_isPlayersServer = false;  // the server of a single player: it trusts the player's record

    std::string_view Field(std::string_view name) const {
        const auto found = d_fields.find(name);
        return found == d_fields.end() ? std::string_view{} : found->second;
    }
};

// Returns an error code, or an empty text. After an error the changed account must be discarded.
using Handler = std::string (*)(Account& account, const Request& request);
struct Command {
    std::string_view s_name;
    Handler m_run;
    bool b_returnsAccount = false;  // the answer contains the whole account
};
std::span<const Command> All();
const Command* Find(std::string_view name);

Account NewAccount(const GameProfile& profile);

// Error codes that the game can handle consist of lower-case letters.
inline constexpr const char* NOT_OWNED = "not_owned";
inline constexpr const char* ALREADY_OWNED = "owned";
inline constexpr const char* NO_ENERGY = "no_energy";
inline constexpr const char* NOT_ENOUGH_COINS = "not_enough_coins";
inline constexpr const char* NOT_ENOUGH_EXP = "not_enough_exp";
inline constexpr const char* TOP_LEVEL = "top_level";
inline constexpr const char* UNKNOWN = "unknown";
inline constexpr const char* INVALID = "invalid";

inline constexpr size_t MAX_TEXT = 64;  // bytes of a text that is stored unchanged

// --- shared by the commands (Levels.cpp)
// Experience needed for the next level; 0 at the highest level.
int NeededExp(const std::vector<int>& levels, int level);
void AddPlayerExp(Account& account, const GameProfile& profile, int experience);
void AddCharacterExp(Account::Character& character, const GameProfile& profile, float experience);
// Applies the time that has passed since the last command: refills energy. Times that are too far in the future because
// of a wrong clock are reduced to the longest possible wait.
void ApplyElapsedTime(Account& account, const GameProfile& profile, int64_t now);
void FillEnergy(Account::Character& character, const GameProfile& profile);
void SpendEnergy(Account& account, std::string_view id, const GameProfile& profile, int64_t now);
void ReturnEnergy(Account::Character& character, const GameProfile& profile);
Account::Character NewCharacter(std::string id, const GameProfile& profile);
std::string CharacterOf(std::string_view skin);  // "s4_2": "c4"
void AddCoins(Account& account, int coins);      // without overflow

// --- matches (Battles.cpp)
inline constexpr int64_t FIRST_WIN_INTERVAL_MS = int64_t{8} * 60 * 60 * 1000;
std::string StartBattle(Account& account, const Request& request);
std::string CompleteBattle(Account& account, const Request& request);
std::string GiveUpBattle(Account& account, const Request& request);
std::string DoubleReward(Account& account, const Request& request);

// Restores an account from a record in the format of the server's answers, kept by the game. Values that the tables
// don't allow are ignored.
void Restore(Account& account, const Request& request);
// Accepts names of 1 to 24 characters without control characters. Returns false if it isn't valid.
bool TrySetName(Account& account, std::string_view text);

}  // namespace Commands
