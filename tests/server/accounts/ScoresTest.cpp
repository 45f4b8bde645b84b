#include "server/accounts/Scores.h"

#include "tests/server/support/Commands.h"
#include "tests/server/support/DatabaseTest.h"
#include "tests/server/support/ServerProcess.h"

#include <soci/soci.h>
#include <soci/sqlite3/soci-sqlite3.h>

#include <chrono>
#include <random>
#include <thread>

namespace {

constexpr const char* LEADERBOARD_ID = "veldaria-classic-1";

class ScoresTest : public DatabaseTest {
protected:
    static std::string Join(const ServerProcess& server, const std::string& name) {
        std::string token = TokenOf(server.Address(), name + "-0123456789-secret");
        Ask(server.Address(), "setName", {{"token", token}, {"name", name}});
        return token;
    }
    static bool Report(const ServerProcess& server, const std::string& token, const std::string& score) {
        const JsonValue fields{{"token", token}, {"board", LEADERBOARD_ID}, {"score", score}};
        return Ask(server.Address(), "reportScore", fields).contains("result");
    }
    static JsonValue Leaderboard(const ServerProcess& server, const std::string& token) {
        return Ask(server.Address(), "getScores", {{"token", token}, {"board", LEADERBOARD_ID}})["result"];
    }
    // "1 Anna 1200, 2 Ben 900 (own)"
    static std::string Rows(const JsonValue& table) {
        std::string text;
        for (const JsonValue& row : table["scores"]) {
            text += fmt::format("{}{} {} {}{}", text.empty() ? "" : ", ", row["rank"].get<int>(),
                                row["name"].get<std::string>(), row["score"].get<int>(),
                                row.contains("own") ? " (own)" : "");
        }
        return text;
    }
    // Runs the server's command and returns what it prints.
    std::string Remove(const std::string& who) const {
        const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "server";
        const std::string line = fmt::format(R"("{}" --database "{}" --remove-score "{}")", program, s_database, who);
        FILE* const output = popen(line.c_str(), "r");
        std::string text;
        for (int character; (character = fgetc(output)) != EOF;) text += static_cast<char>(character);
        pclose(output);
        return text;
    }
    void Execute(const std::string& statement) const {
        if (GetParam() == "PostgreSQL") return PostgresServer::Instance().Execute(s_database, statement);
        soci::session sql(soci::sqlite3, "db=" + s_database.substr(s_database.find("//") + 2));
        sql << statement;
    }
};

TEST_P(ScoresTest, TwoServersShareOneTableOfBestScores) {
    const ServerProcess one(s_database, m_folder), other(s_database, m_folder);
    const std::string ben = Join(one, "Ben"), anna = Join(other, "Anna"), cleo = Join(one, "Cleo");
    EXPECT_EQ(Leaderboard(one, ben)["players"], 0);
    EXPECT_FALSE(Leaderboard(one, ben).contains("own"));
    EXPECT_TRUE(Report(one, ben, "900"));
    EXPECT_TRUE(Report(other, anna, "1200"));
    EXPECT_EQ(Rows(Leaderboard(one, ben)), "1 Anna 1200, 2 Ben 900 (own)");
    EXPECT_EQ(Rows(Leaderboard(other, anna)), "1 Anna 1200 (own), 2 Ben 900");

    EXPECT_TRUE(Report(one, ben, "800"));
    EXPECT_TRUE(Report(one, cleo, "900"));  // the same score, but later
    EXPECT_TRUE(Report(other, anna, "1300"));
    const JsonValue table = Leaderboard(other, cleo);
    EXPECT_EQ(Rows(table), "1 Anna 1300, 2 Ben 900, 2 Cleo 900 (own)");
    EXPECT_EQ(table["players"], 3);
    EXPECT_EQ(table["own"]["rank"], 2);
}

TEST_P(ScoresTest, OnlyImpossibleScoresAreRefusedAndTheirClientIsLoggedOnce) {
    const ServerProcess server(s_database, m_folder);
    const std::string token = Join(server, "Anna");
    std::string forged = token;
    forged.back() = forged.back() == 'x' ? 'y' : 'x';
    EXPECT_FALSE(Report(server, forged, "5"));
    for (const char* score : {"9e99", "", "1.5", "2147483648", "2147483647", "-5"})
        EXPECT_FALSE(Report(server, token, score)) << score;
    EXPECT_EQ(server.CountInLog("client 127.0.0.1: refused: reports an impossible score"), 1);
    EXPECT_TRUE(
        Ask(server.Address(), "reportScore", {{"token", token}, {"board", "other"}, {"score", "5"}}).contains("error"));
    EXPECT_TRUE(Ask(server.Address(), "getScores", {{"token", token}, {"board", "other"}}).contains("error"));

    // A player can leave a game just after another one, or raise the score of a continued one within a moment.
    for (const char* score : {"5", "6", "7"}) EXPECT_TRUE(Report(server, token, score)) << score;
    EXPECT_EQ(Rows(Leaderboard(server, token)), "1 Anna 7 (own)");
    EXPECT_EQ(server.CountInLog("refused"), 1);
    EXPECT_EQ(server.CountInLog(token), 0);
}

// Players below the first fifty get their correct rank, too, for any distribution of scores.
TEST_P(ScoresTest, RanksAreCorrectForManyPlayers) {
    const ServerProcess server(s_database, m_folder);
    std::mt19937 dice(7);
    const int SCORES[]{0, 1, 255, 256, 65'535, 65'536, 70'000, 20'000'000, 20'000'001, 90'000'000};
    std::vector<std::string> tokens;
    std::vector<int> best;
    for (int i = 0; i < 70; ++i) {
        tokens.push_back(Join(server, "P" + std::to_string(i)));
        best.push_back(SCORES[dice() % std::size(SCORES)]);
        ASSERT_TRUE(Report(server, tokens.back(), std::to_string(best.back())));
    }
    for (size_t i = 0; i < tokens.size(); i += 3) {
        const int score = SCORES[dice() % std::size(SCORES)];
        ASSERT_TRUE(Report(server, tokens[i], std::to_string(score)));
        best[i] = std::max(best[i], score);
    }
    for (size_t i = 0; i < tokens.size(); ++i) {
        const JsonValue table = Leaderboard(server, tokens[i]);
        const auto better = std::ranges::count_if(best, [&](int score) { return score > best[i]; });
        EXPECT_EQ(table["own"]["rank"], better + 1) << best[i];
        EXPECT_EQ(table["own"]["score"], best[i]);
        EXPECT_EQ(table["scores"].size(), 50u);
        EXPECT_EQ(table["players"], 70);
    }
}

// The ranks below must move up, and the game reports a removed score again after each game.
TEST_P(ScoresTest, ScoresCanBeRemovedForGood) {
    const ServerProcess server(s_database, m_folder);
    std::map<std::string, std::string> tokens;
    for (const char* name : {"Cheat", "Anna", "Ben", "Twin", "Twin2"}) tokens[name] = Join(server, name);
    Ask(server.Address(), "setName", {{"token", tokens["Twin2"]}, {"name", "Twin"}});
    for (const auto& [name, score] : std::map<std::string, const char*>{
             {"Cheat", "9000000"}, {"Anna", "1200"}, {"Ben", "900"}, {"Twin", "20"}, {"Twin2", "10"}}) {
        EXPECT_TRUE(Report(server, tokens[name], score));
    }
    EXPECT_NE(Remove("Twin").find("several players are called \"Twin\""), std::string::npos);
    EXPECT_NE(Remove("Nobody").find("nobody is called \"Nobody\""), std::string::npos);
    EXPECT_EQ(Remove("Cheat"), "removed the score 9000000 of \"Cheat\"\n");
    EXPECT_TRUE(Report(server, tokens["Cheat"], "9000000"));
    const JsonValue table = Leaderboard(server, tokens["Ben"]);
    EXPECT_EQ(Rows(table), "1 Anna 1200, 2 Ben 900 (own), 3 Twin 20, 4 Twin 10");
    EXPECT_EQ(table["players"], 4);
}

// A later version has stricter rules than the one that accepted these scores.
TEST_P(ScoresTest, ImpossibleScoresAreRemovedAtTheStart) {
    std::string anna;
    {
        ServerProcess server(s_database, m_folder);
        anna = Join(server, "Anna");
        const std::string cheat = Join(server, "Cheat");
        EXPECT_TRUE(Report(server, anna, "1200"));
        EXPECT_TRUE(Report(server, cheat, "9000000"));
        server.Signal(SIGTERM);
        server.Wait();
    }
    // Moves the score and its counts out of the valid range.
    Execute("update scores set score = 2147483647 where score = 9000000");
    Execute("delete from score_counts");
    Execute(
        "insert into score_counts select board, cast(4294967296 * width as bigint) + "
        "(score + 2147483648) / size, count(*) from scores, (select 0 as width, 16777216 as size union select 1, 65536 "
        "union select 2, 256 union select 3, 1) as parts group by board, width, (score + 2147483648) / size");
    const ServerProcess server(s_database, m_folder);
    for (int i = 0; i < 3000 && server.CountInLog("scores: removed 1") == 0; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
    const JsonValue table = Leaderboard(server, anna);
    EXPECT_EQ(Rows(table), "1 Anna 1200 (own)");
    EXPECT_EQ(table["players"], 1);
}

INSTANTIATE_BOTH_DATABASES(ScoresTest);

}  // namespace
