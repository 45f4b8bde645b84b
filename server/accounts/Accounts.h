#pragma once

#include "game/records/GameProfile.h"
#include "server/RateLimiter.h"
#include "server/Secret.h"
#include "server/Web.h"
#include "server/accounts/Commands.h"
#include "server/accounts/NewAccounts.h"
#include "server/accounts/Scores.h"

#include <set>
#include <string>
#include <vector>

class Database;
struct Refusal;

// The accounts of all servers of a database: POST "/v1/COMMAND" with JSON; the answer is {"result": …} or {"error":
// "code"}. The commands are documented in Commands.h; Scores handles the score table.
//
// A player is identified by a secret that the game has generated; only its hash is stored. A token contains the account
// and the date with a signature: any server can verify it, nothing is stored, and it is valid for 90 days.
class Accounts {
public:
    // tables: the game profile as JSON, sent to players unchanged. Throws if it can't be parsed. maxScore: no game can
    // reach more. isOwn: a game's own server; it has no rate limits, and restores a lost account from the player's
    // record.
    Accounts(Database& database, RateLimiter& limiter, std::string tables, int maxScore, bool isOwn);

    static std::vector<std::string> CreateStatements();

    void Start() { m_scores.RemoveImpossible(); }  // call it when the database is there
    Task<WebAnswer> Answer(WebRequest request);

private:
    struct Call;

    void ApplyRateLimit(Call& call, const std::string& account);
    bool IsOverLimit(Call& call, const Refusal& refusal) const;
    Task<std::string> Run(std::string command, Call& call);
    Task<std::string> RunCommand(const Commands::Command& command, std::string id, Call& call);
    Task<std::string> GetToken(Call& call);
    Task<std::string> CountEvent(std::string what);
    std::string VerifyToken(std::string_view token, int64_t now) const;  // empty: the token is invalid
    void ReportDamaged(const std::string& id);

    Database& m_database;
    RateLimiter& m_limiter;
    Scores m_scores;
    NewAccounts m_newAccounts;
    Secret m_secret;
    const std::string s_profileJson;
    GameProfile m_profile;
    const bool b_isPlayersServer;
    std::set<std::string> l_damaged;  // damaged accounts that were already logged
};
