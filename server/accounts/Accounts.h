#pragma once

#include "game/records/GameProfile.h"
#include "server/Secret.h"
#include "server/Web.h"
#include "server/accounts/Scores.h"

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
    // tables: the game profile as JSON; it goes to players as it stands. Throws when it can't be read.
    Accounts(Database& database, std::string tables, bool isOwn);

    static std::vector<std::string> Tables();

    Task<WebAnswer> Answer(WebRequest request);

private:
    struct Call;

    Task<std::string> Run(std::string command, Call& call);
    Task<std::string> GetToken(Call& call);
    Task<std::string> Count(std::string what);
    std::string AccountOf(std::string_view token, int64_t now) const;  // empty: it isn't good

    Database& m_database;
    Scores m_scores;
    Secret m_secret;
    const std::string s_tables;
    GameProfile m_profile;
    const bool b_isOwn;
};
