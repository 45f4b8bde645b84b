#include "tests/server/support/Commands.h"
#include "tests/server/support/PostgresServer.h"
#include "tests/server/support/ServerProcess.h"
#include "tests/support/TemporaryFolder.h"

#include <benchmark/benchmark.h>
#include <soci/soci.h>

#include <filesystem>
#include <memory>

namespace {

constexpr int PLAYERS = 100'000;
constexpr const char* SECRET = "somebody-in-the-middle";

// A leaderboard with so many players, requested by one of them.
struct Crowd {
    TemporaryFolder m_folder;
    std::unique_ptr<ServerProcess> m_server;
    std::string s_token;

    explicit Crowd(bool isSqlite) {
        const std::string file = (m_folder / "crowd.db").string();
        const std::string address = isSqlite ? "sqlite3://" + file : PostgresServer::Instance().FreshDatabase();
        m_server =
            std::make_unique<ServerProcess>(address, m_folder, std::vector<std::string>{"--proxies", "127.0.0.1"});
        s_token = TokenOf(m_server->Address(), SECRET);
        Ask(m_server->Address(), "reportScore", {{"token", s_token}, {"board", LEADERBOARD_ID}, {"score", "50000"}});
        soci::session sql(isSqlite ? "sqlite3" : "postgresql",
                          isSqlite ? "db=" + file + " timeout=5" : address.substr(address.find("://") + 3));
        Fill(sql);
    }

    static void Fill(soci::session& sql) {
        sql << "begin";
        sql << fmt::format(
            "create temporary table crowd as with recursive numbers(n) as "
            "(select 1 union all select n + 1 from numbers where n < {}) "
            "select n, (n * 7919) % 100003 as score from numbers",
            PLAYERS);
        sql << "insert into accounts (id, login, state, version, made, seen) "
               "select 'p' || n, 'l' || n, (select state from accounts limit 1), 1, 0, 0 from crowd";
        sql << fmt::format("insert into scores select '{}', 'p' || n, score, n from crowd", LEADERBOARD_ID);
        for (int width = 0; width < 4; ++width) {  // the same counting as in Scores.cpp
            const std::string part =
                fmt::format("{} + ((score + 2147483648) / {})", int64_t{width} << 32, int64_t{1} << (24 - 8 * width));
            sql << fmt::format(
                "insert into score_counts select '{0}', {1}, count(*) from crowd where true group by {1} "
                "on conflict (board, part) do update set count = score_counts.count + excluded.count",
                LEADERBOARD_ID, part);
        }
        sql << "commit";
    }
    static constexpr const char* LEADERBOARD_ID = "veldaria-classic-1";
};

// A complete request, including the connection.
void RequestLeaderboard(benchmark::State& state, bool isSqlite) {
    if (!isSqlite && !PostgresServer::IsInstalled()) return state.SkipWithError("PostgreSQL isn't installed");
    const Crowd crowd(isSqlite);
    const JsonValue fields{{"token", crowd.s_token}, {"board", Crowd::LEADERBOARD_ID}};
    int request = 0;
    for (auto _ : state) {
        ++request;  // from a different network each time, to avoid the rate limits
        const std::string client = fmt::format("10.{}.{}.1", request >> 8 & 255, request & 255);
        const JsonValue answer = Ask(crowd.m_server->Address(), "getScores", fields, client)["result"];
        if (answer["players"] != PLAYERS + 1 || answer["own"]["rank"] < 1000) state.SkipWithError("wrong response");
    }
}
BENCHMARK_CAPTURE(RequestLeaderboard, SQLite, true)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_CAPTURE(RequestLeaderboard, PostgreSQL, false)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
