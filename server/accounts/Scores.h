#pragma once

#include "server/Task.h"

#include <cstdint>
#include <string>
#include <vector>

class Database;
namespace soci {
class session;
}

// The best score of each account, shared by all servers of one database.
//
// Ranks are computed without counting all players: `score_counts` stores the number of players per range of scores, at
// four levels. The widest ranges are a 256th of all possible scores; each is divided into 256 ranges of the next level,
// down to single scores. A rank is computed from at most 255 ranges per level.
class Scores {
public:
    // Higher scores than `maxScore` are refused.
    Scores(Database& database, int maxScore) : m_database(database), i_maxScore(maxScore) {}

    static std::vector<std::string> CreateStatements();
    // The table shows names from a table of their own, because accounts are much larger.
    static void SetName(soci::session& sql, const std::string& account, const std::string& name);

    // Both throw a Refusal. A score lower than the player's best one changes nothing.
    Task<std::string> Report(std::string account, std::string board, std::string score, int64_t now);
    // {"scores": [{"rank", "name", "score", "own"}, …], "own": {…}, "players": COUNT}: the first 50 rows, and the row
    // of the requesting player, if there is one.
    Task<std::string> Get(std::string account, std::string board);

    // Removes scores that were possible in an older version. Call it once after the start.
    Task<> RemoveImpossible();
    // Removes a player's best score for good: the game reports it again after each of their games. `who` is a name or
    // an account. Returns a description of what was done; with several players of that name only their accounts.
    Task<std::string> Remove(std::string who);

private:
    Database& m_database;
    const int i_maxScore;
};
