#pragma once

#include "game/records/GameProfile.h"
#include "server/RateLimiter.h"
#include "server/Secret.h"
#include "server/Web.h"
#include "server/accounts/Scores.h"

#include <set>
#include <string>
#include <vector>

class Database;

// The accounts of all servers of one database: POST "/v1/COMMAND", JSON in, {"result": …} or {"error": "code"} out.
// What each command does stands in Commands.h; the table of best scores is kept by Scores.
//
// Who knows the login secret that his game drew has the account; only its hash is kept. A token is account and date,
// sealed: any server can check it, nothing is stored, and it is good for 90 days.
class Accounts {
public:
    // tables: the game profile as JSON, sent to players unchanged. Throws when it can't be read.
    // isOwn: the server of a single player. It has no rate limits, and restores a lost account from the player's
    // record.
    Accounts(Database& database, RateLimiter& limiter, std::string tables, bool isOwn);

    static std::vector<std::string> Tables();

    Task<WebAnswer> Answer(WebRequest request);

private:
    struct Call;

    Task<std::string> Run(std::string command, Call& call);
    Task<std::string> GetToken(Call& call);
    Task<std::string> Count(std::string what);
    std::string AccountOf(std::string_view token, int64_t now) const;  // empty: the token is invalid
    void ReportDamaged(const std::string& id);

    Database& m_database;
    RateLimiter& m_limiter;
    Scores m_scores;
    Secret m_secret;
    const std::string s_tables;
    GameProfile m_profile;
    const bool b_isOwn;
    std::set<std::string> l_damaged;  // accounts, already in the log
};
