#include "server/accounts/Accounts.h"

#include "engine/data/JsonBinder.h"
#include "server/Secret.h"
#include "tests/server/support/Commands.h"
#include "tests/server/support/DatabaseTest.h"
#include "tests/server/support/ServerProcess.h"

#include <soci/soci.h>

#include <atomic>
#include <random>
#include <thread>

namespace {

constexpr const char* ANNA = "anna-0123456789-anna";
constexpr const char* BEN = "ben-0123456789-bennn";

JsonValue Login(const std::string& address, const std::string& secret) {
    return Ask(address, "login", {{"token", TokenOf(address, secret)}, {"dID", secret}})["result"]["User"];
}

class AccountsTest : public DatabaseTest {
protected:
    soci::session Open() const {
        const size_t middle = s_database.find("://");
        const std::string rest = s_database.substr(middle + 3);
        return {s_database.substr(0, middle), rest.starts_with('/') ? "db=" + rest + " timeout=5" : rest};
    }
    void Execute(const std::string& statement) const {
        soci::session sql = Open();
        sql << statement;
    }
    int CountAccounts() const {
        int count = 0;
        soci::session sql = Open();
        sql << "select count(*) from accounts", soci::into(count);
        return count;
    }
    // Sets the coins of the only account.
    void GiveCoins(int coins) const {
        Execute(fmt::format("update accounts set state = replace(state, '\"i_coins\":0', '\"i_coins\":{}')", coins));
    }
};

TEST_P(AccountsTest, OneOfTenPurchasesThroughTwoServersSucceeds) {
    const ServerProcess one(s_database, m_folder), other(s_database, m_folder);
    const std::string token = TokenOf(one.Address(), ANNA);
    GiveCoins(10000);
    std::atomic<int> successes = 0, refusals = 0;
    std::vector<std::thread> buyers;
    for (int i = 0; i < 10; ++i) {
        buyers.emplace_back([&, i] {
            const std::string& address = (i % 2 == 0 ? one : other).Address();
            const JsonValue answer = Ask(address, "buyChar", {{"token", token}, {"char", "c4"}});
            ++(answer.contains("result") ? successes : refusals);
        });
    }
    for (std::thread& buyer : buyers) buyer.join();
    EXPECT_EQ(successes, 1);
    EXPECT_EQ(refusals, 9);
    const JsonValue user = Login(other.Address(), ANNA);
    EXPECT_EQ(user["c"], 0);
    EXPECT_EQ(user["chars"].size(), 2u);
}

TEST_P(AccountsTest, OnlyTheRightTokenOpensAnAccount) {
    const ServerProcess server(s_database, m_folder);
    const std::string& address = server.Address();
    const std::string anna = TokenOf(address, ANNA), ben = TokenOf(address, BEN);
    EXPECT_EQ(TokenOf(address, ANNA).substr(0, 20), anna.substr(0, 20)) << "the same account";

    std::string secret;
    {
        soci::session sql = Open();
        sql << "select value from secrets where name = 'shared'", soci::into(secret);
    }
    const auto tokenOfAge = [&](int days) {
        const int64_t now = time(nullptr);
        const std::string dated = anna.substr(0, 21) + std::to_string((now - int64_t{days} * 86400) * 1000);
        return dated + "." + Secret(secret).Sign("account", dated);
    };
    std::string altered = anna;
    altered[0] = altered[0] == 'x' ? 'y' : 'x';
    const std::pair<std::string, bool> CASES[]{{anna, true}, {tokenOfAge(89), true}, {tokenOfAge(91), false},
                                               {ben, false}, {altered, false},       {anna + "x", false},
                                               {"", false},  {"..", false},          {"' or 1=1 --", false}};
    for (const auto& [token, isGood] : CASES) {
        const JsonValue answer = Ask(address, "login", {{"token", token}, {"dID", ANNA}});
        EXPECT_EQ(answer.contains("result"), isGood) << token;
        EXPECT_NE(answer.contains("error"), isGood) << token;
    }
    for (const char* wrong : {"' or 1=1 --", "short", "with blanks in its middle"}) {
        EXPECT_TRUE(Ask(address, "getToken", {{"dID", wrong}}).contains("error")) << wrong;
    }
    EXPECT_TRUE(Ask(address, "nothing", {{"token", anna}}).contains("error"));
    EXPECT_TRUE(Ask(address, "login", "text").contains("error"));
    EXPECT_EQ(server.CountInLog(anna), 0);
    EXPECT_EQ(server.CountInLog(ANNA), 0);
}

// Each command is executed completely or not at all, and never twice, whenever the server is killed.
TEST_P(AccountsTest, KilledServersLeaveConsistentAccounts) {
    std::mt19937 dice(1);
    auto server = std::make_unique<ServerProcess>(s_database, m_folder);
    int told = 0;
    for (int i = 0; i < 100; ++i) {
        const std::string token = TokenOf(server->Address(), ANNA);
        const JsonValue match{{"token", token}, {"room", "r" + std::to_string(i)}, {"char", "c1"}, {"r", "1"}};
        Ask(server->Address(), "startBattle", match);
        std::thread player([&] { Ask(server->Address(), "completeBattle", match); });
        std::this_thread::sleep_for(std::chrono::microseconds(dice() % 4000));
        server->Kill();
        player.join();
        server = std::make_unique<ServerProcess>(s_database, m_folder);

        // The retry is rewarded only if the first request wasn't.
        const std::string next = TokenOf(server->Address(), ANNA);
        JsonValue again = match;
        again["token"] = next;
        told += Ask(server->Address(), "completeBattle", again).contains("result") ? 1 : 0;
        const JsonValue user = Login(server->Address(), ANNA);
        ASSERT_EQ(user["chars"]["c1"]["e"], 3);
        // 1,100 coins for the first win, 1,000 for each further one, and more with each level.
        const int level = user["lv"];
        ASSERT_GE(user["c"], 100 + 1000 * told);
        ASSERT_LE(user["c"], 100 + (1000 + 50 * (level - 1)) * told);
    }
    EXPECT_EQ(told, 100);
}

TEST_P(AccountsTest, NewAccountsAreLimitedPerNetworkButLoginsStillWork) {
    const ServerProcess server(s_database, m_folder);
    const std::string anna = TokenOf(server.Address(), ANNA);
    int made = 0;
    const auto createAndPlay = [&] {
        const JsonValue answer =
            Ask(server.Address(), "getToken", {{"dID", fmt::format("attacker-0123456789-{}", made)}});
        if (!answer.contains("result")) {
            EXPECT_EQ(answer["error"], "busy");
            return false;
        }
        const JsonValue battle{{"token", answer["result"]["token"]}, {"room", "r"}, {"char", "c1"}};
        EXPECT_TRUE(Ask(server.Address(), "startBattle", battle).contains("result")) << answer.dump();
        return true;
    };
    Ask(server.Address(), "startBattle", {{"token", anna}, {"room", "r"}, {"char", "c1"}});
    for (int i = 0; i < 80; ++i) TokenOf(server.Address(), ANNA);  // she has an account

    constexpr int ENOUGH = 2000;  // one more is allowed each second
    while (made < ENOUGH && createAndPlay()) ++made;
    EXPECT_GE(made, 250);
    EXPECT_LT(made, ENOUGH);
    EXPECT_EQ(server.CountInLog("refused: too many"), 1);
    EXPECT_FALSE(Login(server.Address(), ANNA).is_null());
}

// An attacker only creates accounts. Then newcomers behind the same address replace those, but never a player's.
TEST_P(AccountsTest, UnusedAccountsGiveWayToNewcomers) {
    const ServerProcess server(s_database, m_folder);
    const std::string anna = TokenOf(server.Address(), ANNA), ben = TokenOf(server.Address(), BEN);
    EXPECT_TRUE(
        Ask(server.Address(), "startBattle", {{"token", anna}, {"room", "r"}, {"char", "c1"}}).contains("result"));
    Ask(server.Address(), "reportScore", {{"token", ben}, {"board", "veldaria-classic-1"}, {"score", "5"}});
    int created = 2;
    const auto create = [&] { TokenOf(server.Address(), fmt::format("attacker-0123456789-{}", created++)); };
    while (created < 300) create();
    while (created < 2000 && CountAccounts() == created) create();  // until one replaces another
    EXPECT_LT(CountAccounts(), created);
    const std::string secret = "newcomer-0123456789";
    EXPECT_EQ(Login(server.Address(), secret)["lv"], 1) << server.LogText();
    EXPECT_EQ(TokenOf(server.Address(), ANNA).substr(0, 20), anna.substr(0, 20));
    EXPECT_EQ(TokenOf(server.Address(), BEN).substr(0, 20), ben.substr(0, 20));
}

TEST_P(AccountsTest, ADamagedAccountIsReportedAndAffectsNoOther) {
    const ServerProcess server(s_database, m_folder);
    const std::string token = TokenOf(server.Address(), ANNA);
    Ask(server.Address(), "reportScore", {{"token", token}, {"board", "veldaria-classic-1"}, {"score", "5"}});
    const std::string ben = TokenOf(server.Address(), BEN);
    for (const char* state : {"{", "[]"}) {
        Execute(fmt::format("update accounts set state = '{}' where id = '{}'", state, token.substr(0, 20)));
        const JsonValue answer = Ask(server.Address(), "login", {{"token", token}, {"dID", ANNA}});
        EXPECT_EQ(answer["error"], "damaged_account") << state;
        const JsonValue table = Ask(server.Address(), "getScores", {{"token", ben}, {"board", "veldaria-classic-1"}});
        EXPECT_EQ(table["result"]["scores"].size(), 1u) << table.dump();
    }
    EXPECT_EQ(server.CountInLog(token.substr(0, 20) + " can't be read"), 1) << server.LogText();
    EXPECT_FALSE(Login(server.Address(), BEN).is_null());
}

TEST_P(AccountsTest, ThePlayersOwnServerRestoresADamagedAccountFromTheirRecord) {
    const ServerProcess server(s_database, m_folder, {"--own", m_folder.string()});
    const std::string token = TokenOf(server.Address(), ANNA);
    ASSERT_TRUE(Ask(server.Address(), "login", {{"token", token}, {"dID", ANNA}}).contains("result"));
    Execute("update accounts set state = '{'");
    EXPECT_EQ(Ask(server.Address(), "buyChar", {{"token", token}, {"char", "c2"}})["error"], "token")
        << "the account is damaged, so the client has to log in again";
    EXPECT_EQ(Ask(server.Address(), "getToken", {{"dID", ANNA}})["result"]["new"], true);
    const JsonValue login{{"token", token}, {"dID", ANNA}, {"User", R"({"c": 500, "n": "Anna"})"}};
    const JsonValue user = Ask(server.Address(), "login", login)["result"]["User"];
    EXPECT_EQ(user["c"], 500);
    EXPECT_EQ(user["n"], "Anna");
}

INSTANTIATE_BOTH_DATABASES(AccountsTest);

}  // namespace
