#pragma once

#include "server/Task.h"

#include <cstdint>
#include <map>
#include <string>
#include <unordered_map>
#include <vector>

class Database;

// The best score of each account, shared by all servers of one database.
//
// Who holds which place is never counted player by player: `score_counts` knows how many there are in each range of
// scores, from a 256th of all that are possible down to single ones. A place is the sum of four short rows of them.
class Scores {
public:
    explicit Scores(Database& database) : m_database(database) {}

    static std::vector<std::string> Tables();

    // Both throw a Refusal. A lower score than the best one changes nothing.
    Task<std::string> Report(std::string account, std::string board, std::string score, int64_t now);
    // {"scores": [{"rank", "name", "score", "own"}, …], "own": {…}, "players": COUNT}: the first 50, and the asker's
    // own row, if he has one.
    Task<std::string> Get(std::string account, std::string board);

    void LogRefusal(const std::string& code);  // a line a minute for each kind

private:
    bool IsTooSoon(const std::string& account);

    Database& m_database;
    std::unordered_map<std::string, double> d_lastReport;  // of the last second
    double d_lastCleaning = 0;
    std::map<std::string, double> d_nextLine;
};
