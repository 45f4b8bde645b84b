#include "server/accounts/Scores.h"

#include "tests/server/support/Commands.h"
#include "tests/server/support/DatabaseTest.h"
#include "tests/server/support/ServerProcess.h"

#include <chrono>
#include <random>
#include <thread>

namespace {

constexpr const char* BOARD = "veldaria-classic-1";

class ScoresTest : public DatabaseTest {
protected:
    static std::string Join(const ServerProcess& server, const std::string& name) {
        std::string token = TokenOf(server.Address(), name + "-0123456789-secret");
        Ask(server.Address(), "setName", {{"token", token}, {"name", name}});
        return token;
    }
    static bool Report(const ServerProcess& server, const std::string& token, const std::string& score) {
        const JsonValue fields{{"token", token}, {"board", BOARD}, {"score", score}};
        return Ask(server.Address(), "reportScore", fields).contains("result");
    }
    static JsonValue Table(const ServerProcess& server, const std::string& token) {
        return Ask(server.Address(), "getScores", {{"token", token}, {"board", BOARD}})["result"];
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
    static void WaitASecond() { std::this_thread::sleep_for(std::chrono::milliseconds(1020)); }
};

TEST_P(ScoresTest, TwoServersShareOneTableOfBestScores) {
    const ServerProcess one(s_database, m_folder), other(s_database, m_folder);
    const std::string ben = Join(one, "Ben"), anna = Join(other, "Anna"), cleo = Join(one, "Cleo");
    EXPECT_EQ(Table(one, ben)["players"], 0);
    EXPECT_FALSE(Table(one, ben).contains("own"));
    EXPECT_TRUE(Report(one, ben, "900"));
    EXPECT_TRUE(Report(other, anna, "1200"));
    EXPECT_EQ(Rows(Table(one, ben)), "1 Anna 1200, 2 Ben 900 (own)");
    EXPECT_EQ(Rows(Table(other, anna)), "1 Anna 1200 (own), 2 Ben 900");

    WaitASecond();
    EXPECT_TRUE(Report(one, ben, "800"));
    EXPECT_TRUE(Report(one, cleo, "900"));  // the same score, but later
    WaitASecond();
    EXPECT_TRUE(Report(other, anna, "1300"));
    const JsonValue table = Table(other, cleo);
    EXPECT_EQ(Rows(table), "1 Anna 1300, 2 Ben 900, 2 Cleo 900 (own)");
    EXPECT_EQ(table["players"], 3);
    EXPECT_EQ(table["own"]["rank"], 2);
}

TEST_P(ScoresTest, RejectedReportsLogOneLine) {
    const ServerProcess server(s_database, m_folder);
    const std::string token = Join(server, "Anna");
    std::string forged = token;
    forged.back() = forged.back() == 'x' ? 'y' : 'x';
    EXPECT_FALSE(Report(server, forged, "5"));
    EXPECT_EQ(server.CountInLog("a report was refused"), 1);
    for (const char* score : {"9e99", "", "1.5", "2147483648", "2147483647", "-5"})
        EXPECT_FALSE(Report(server, token, score)) << score;
    EXPECT_EQ(server.CountInLog("a report was refused"), 2);
    EXPECT_TRUE(
        Ask(server.Address(), "reportScore", {{"token", token}, {"board", "other"}, {"score", "5"}}).contains("error"));
    EXPECT_TRUE(Ask(server.Address(), "getScores", {{"token", token}, {"board", "other"}}).contains("error"));

    const int lines = server.CountInLog("a report was refused");
    const auto begin = std::chrono::steady_clock::now();
    int taken = 0;
    for (int i = 0; i < 50; ++i) taken += Report(server, token, std::to_string(i)) ? 1 : 0;
    const auto seconds = std::chrono::ceil<std::chrono::seconds>(std::chrono::steady_clock::now() - begin).count();
    EXPECT_GE(taken, 1);
    EXPECT_LE(taken, seconds);
    EXPECT_EQ(server.CountInLog("a report was refused"), lines + 1);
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
    WaitASecond();
    for (size_t i = 0; i < tokens.size(); i += 3) {
        const int score = SCORES[dice() % std::size(SCORES)];
        ASSERT_TRUE(Report(server, tokens[i], std::to_string(score)));
        best[i] = std::max(best[i], score);
    }
    for (size_t i = 0; i < tokens.size(); ++i) {
        const JsonValue table = Table(server, tokens[i]);
        const auto better = std::ranges::count_if(best, [&](int score) { return score > best[i]; });
        EXPECT_EQ(table["own"]["rank"], better + 1) << best[i];
        EXPECT_EQ(table["own"]["score"], best[i]);
        EXPECT_EQ(table["scores"].size(), 50u);
        EXPECT_EQ(table["players"], 70);
    }
}

INSTANTIATE_BOTH_DATABASES(ScoresTest);

}  // namespace
