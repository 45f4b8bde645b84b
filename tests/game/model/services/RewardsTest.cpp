#include "engine/data/Settings.h"
#include "engine/net/Http.h"
#include "game/model/player/GameSettingsController.h"
#include "game/model/player/UnpaidGoods.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/shell/MainThreadCall.h"
#include "tests/game/model/player/RecordFixture.h"
#include "tests/server/support/Commands.h"
#include "tests/server/support/DatabaseTest.h"
#include "tests/server/support/ServerProcess.h"
#include "tests/support/WaitUntil.h"

#include <sys/resource.h>

namespace {

constexpr int WON = 1100;  // coins of a first win

// The game beside a server for many.
class RewardsTest : public RecordFixture, public testing::WithParamInterface<std::string> {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        s_database = FreshDatabase(GetParam(), m_serverFolder);
        if (s_database.empty()) GTEST_SKIP() << "tools/packages-development.txt names what is missing";
        StartServer();
    }
    void TearDown() override {
        Http::Stop();
        RecordFixture::TearDown();
        Settings::Set("server.address", "");
    }
    void BeginAsSomebodyElse() {
        Preferences::DeleteAll();
        Begin();
    }
    void Begin() {
        Preferences::Flush();
        Restart();
        SceneObject::Make("Settings").Add<GameSettingsController>().Init();
        SceneObject::Make("Calls").Add<MainThreadCall>();
        m_account = &SceneObject::Make("Server").Add<ClientServerController>();
    }

    // --- what the player does: whether it was booked
    using Success = ClientServerController::Success;
    using Failure = ClientServerController::Failure;
    static bool IsBooked(const std::function<void(Success, Failure)>& ask) {
        std::optional<bool> isBooked;
        ask([&] { isBooked = true; }, [&](int, const std::string&) { isBooked = false; });
        EXPECT_TRUE(WaitUntil([&] {
            Http::TakeAnswers();
            return isBooked.has_value();
        }));
        return isBooked.value_or(false);
    }
    bool Start(const std::string& room) {
        return IsBooked([&](auto yes, auto no) { m_account->StartBattle(room, "c1", yes, no); });
    }
    bool Win() {
        return IsBooked([&](auto yes, auto no) { m_account->CompleteBattle(1, yes, no); });
    }
    bool Double() {
        return IsBooked([&](auto yes, auto no) { m_account->DoubleReward(yes, no); });
    }
    int CoinsAfterLogin() {
        const auto logIn = [this](auto yes, auto no) { m_account->Login(yes, no); };
        EXPECT_TRUE(WaitUntil([&] { return IsBooked(logIn); }));
        EXPECT_TRUE(WaitUntil([] {
            Http::TakeAnswers();
            return PlayerData::Instance().l_promises.empty();
        })) << "something is never booked";
        return PlayerData::Instance().i_mpCoins;
    }

public:  // for the table of cases
    // --- what fails meanwhile
    void StartServer() {
        m_server = std::make_unique<ServerProcess>(s_database, m_serverFolder,
                                                   std::vector<std::string>{"--proxies", "127.0.0.1"});
        Settings::Set("server.address", m_server->Address());
    }
    void StopServer(const char* /*command*/) { m_server->Kill(); }
    // It has booked what the game is about to ask for.
    void LoseAnswer(const char* command) { LoseAnswerFor(command, "c1"); }
    void LoseAnswerFor(const char* command, const char* character) {
        const std::string token = TokenOf(m_server->Address(), ClientServerController::GetDUID());
        Ask(m_server->Address(), command, {{"token", token}, {"room", "r"}, {"char", character}, {"r", "1"}});
        m_server->Kill();
    }
    void StopDatabase(const char* /*command*/) { Postgres::Instance().Stop(); }
    void StartDatabase() { Postgres::Instance().Start(); }
    void FillDisk(const char* /*command*/) {
        if (GetParam() == "SQLite") return LimitFiles(1);
        Postgres::Instance().Execute(
            s_database,
            "create function fill() returns trigger language plpgsql as "
            "$$ begin raise exception 'no space left' using errcode = 'disk_full'; end $$; "
            "create trigger filled before insert or update on accounts execute function fill()");
    }
    void EmptyDisk() {
        if (GetParam() == "SQLite") return LimitFiles(RLIM_INFINITY);
        Postgres::Instance().Execute(s_database, "drop function fill cascade");
    }
    // It looks for its database once a second. Asked from a network of its own: so many requests meet the rate limits.
    bool IsWell() {
        const JsonValue fields{{"dID", "somebody-0123456789"}};
        return !Ask(m_server->Address(), "getToken", fields, "192.0.2.1").contains("error");
    }
    void LimitFiles(rlim_t bytes) const {
        const rlimit limit{bytes, RLIM_INFINITY};
        prlimit(m_server->Process(), RLIMIT_FSIZE, &limit, nullptr);
    }

protected:
    const TemporaryFolder m_serverFolder;
    std::string s_database;
    std::unique_ptr<ServerProcess> m_server;
    ClientServerController* m_account = nullptr;
};

// From "won" to "doubled": whatever fails, and for how long, in the end every coin is there once.
TEST_P(RewardsTest, EveryCoinIsThereOnce) {
    const struct {
        const char* name;
        void (RewardsTest::*begin)(const char* command);
        void (RewardsTest::*end)();
    } TROUBLES[]{
        {"the server is away", &RewardsTest::StopServer, &RewardsTest::StartServer},
        {"an answer is lost", &RewardsTest::LoseAnswer, &RewardsTest::StartServer},
        {"the disk is full", &RewardsTest::FillDisk, &RewardsTest::EmptyDisk},
        {"the database is away", &RewardsTest::StopDatabase, &RewardsTest::StartDatabase},
    };
    const struct {
        bool b_isWinHit, b_isDoublingHit, b_isAnotherRun;
    } TIMES[]{{true, false, false}, {true, true, false}, {true, true, true}, {false, true, false}, {false, true, true}};
    for (const auto& trouble : TROUBLES) {
        if (GetParam() == "SQLite" && trouble.begin == &RewardsTest::StopDatabase) continue;  // it is the server's own
        for (const auto& [isWinHit, isDoublingHit, isAnotherRun] : TIMES) {
            SCOPED_TRACE(fmt::format("{}: {}{}{}", trouble.name, isWinHit ? "won, " : "",
                                     isDoublingHit ? "doubled, " : "", isAnotherRun ? "another run" : ""));
            BeginAsSomebodyElse();
            ASSERT_TRUE(Start("r"));
            if (isWinHit) (this->*trouble.begin)("completeBattle");
            EXPECT_EQ(Win(), !isWinHit);
            if (isWinHit && !isDoublingHit) {
                (this->*trouble.end)();
                EXPECT_TRUE(WaitUntil([this] { return IsWell(); }));
            }
            if (!isWinHit) (this->*trouble.begin)("doubleReward");
            EXPECT_EQ(Double(), !isDoublingHit);
            if (isDoublingHit) (this->*trouble.end)();
            if (isAnotherRun) Begin();
            EXPECT_EQ(CoinsAfterLogin(), 2 * WON);
        }
    }
}

// The rooms go on without the database: two matches may be won before the first one is booked.
TEST_P(RewardsTest, SeveralResultsWaitForTheirTurn) {
    BeginAsSomebodyElse();
    ASSERT_TRUE(Start("r1"));
    m_server->Kill();
    EXPECT_FALSE(Win());
    EXPECT_FALSE(Start("r2"));
    EXPECT_FALSE(Win());
    EXPECT_FALSE(Double());
    Begin();
    StartServer();
    constexpr int WON_AGAIN = 1000;
    EXPECT_EQ(CoinsAfterLogin(), WON + 2 * WON_AGAIN);
    EXPECT_EQ(PlayerData::Instance().GetCharData("c1")->i_energyLeft, 3) << "none of them was given up";
}

// The server where it was won goes away, and the player plays with their own one for a while.
TEST_P(RewardsTest, AResultWaitsForTheServerThatOwesIt) {
    BeginAsSomebodyElse();
    ASSERT_TRUE(Start("r1"));
    m_server->Kill();
    EXPECT_FALSE(Win());

    Settings::Set("server.address", "");
    Settings::Set("server.folder", (m_serverFolder / "own").string());
    Begin();
    const auto logIn = [this](auto yes, auto no) { m_account->Login(yes, no); };
    ASSERT_TRUE(IsBooked(logIn));
    ASSERT_TRUE(Start("r2"));
    EXPECT_TRUE(Win()) << "the other server's result holds it up";
    ASSERT_EQ(PlayerData::Instance().l_promises.size(), 1u);
    EXPECT_EQ(PlayerData::Instance().l_promises.front().s_for, "r1");

    Settings::Set("server.folder", "");
    StartServer();
    Begin();
    EXPECT_EQ(CoinsAfterLogin(), WON);
}

// The server has given the characters, and nobody heard it. Their gems are paid once.
TEST_P(RewardsTest, WhatWasBoughtIsThereThoughItsAnswerWasLost) {
    BeginAsSomebodyElse();
    const auto buy = [this](const char* character) {
        return IsBooked([&](auto yes, auto no) { m_account->BuyChar(character, yes, no); });
    };
    PlayerData& player = PlayerData::Instance();
    player.i_coins = 900;
    const UnpaidGoods::Goods one{.s_cID = "c2", .i_gems = 500}, other{.s_cID = "c7", .i_gems = 300};
    for (const UnpaidGoods::Goods& goods : {one, other}) {
        UnpaidGoods::Note(goods);
        LoseAnswerFor("buyChar", goods.s_cID.c_str());
        EXPECT_FALSE(buy(goods.s_cID.c_str()));
        UnpaidGoods::StopAwaiting(goods);
        StartServer();
    }
    UnpaidGoods::Note(other);  // pressed again
    EXPECT_TRUE(buy("c7"));
    EXPECT_EQ(player.i_coins, 400) << "the first is paid by the login, the second by whoever pressed";
    UnpaidGoods::Forget(other);
    CoinsAfterLogin();
    EXPECT_EQ(player.i_coins, 400);
    EXPECT_FALSE(player.IsCharLocked("c2") || player.IsCharLocked("c7"));
}

INSTANTIATE_BOTH_DATABASES(RewardsTest);

}  // namespace
