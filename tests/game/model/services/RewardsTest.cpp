#include "engine/data/Settings.h"
#include "engine/net/Http.h"
#include "game/model/player/GameSettingsController.h"
#include "game/model/player/PendingPurchases.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/shell/MainThreadCall.h"
#include "game/model/shell/TimeController.h"
#include "tests/game/model/player/RecordFixture.h"
#include "tests/server/support/Commands.h"
#include "tests/server/support/DatabaseTest.h"
#include "tests/server/support/ServerProcess.h"
#include "tests/support/WaitUntil.h"

#include <sys/resource.h>

namespace {

constexpr int FIRST_WIN_COINS = 1100;

// The game with a remote server.
class RewardsTest : public RecordFixture, public testing::WithParamInterface<std::string> {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        s_database = FreshDatabase(GetParam(), m_serverFolder);
        if (s_database.empty()) GTEST_SKIP() << "a package is missing: see tools/packages-development.txt";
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

    // --- The player's actions. They return whether the server has confirmed them.
    using Success = ClientServerController::Success;
    using Failure = ClientServerController::Failure;
    static bool CallAndWait(const std::function<void(Success, Failure)>& ask) {
        std::optional<bool> isBooked;
        ask([&] { isBooked = true; }, [&](int, const std::string&) { isBooked = false; });
        EXPECT_TRUE(WaitUntil([&] {
            Http::RunCallbacks();
            return isBooked.has_value();
        }));
        return isBooked.value_or(false);
    }
    bool Start(const std::string& room) {
        return CallAndWait([&](auto yes, auto no) { m_account->StartBattle(room, "c1", yes, no); });
    }
    bool Win() { return Finish(1); }
    bool Finish(int place) {
        return CallAndWait([&](auto yes, auto no) { m_account->CompleteBattle(place, yes, no); });
    }
    bool Double() {
        return CallAndWait([&](auto yes, auto no) { m_account->DoubleReward(yes, no); });
    }
    int CoinsAfterLogin() {
        const auto logIn = [this](auto yes, auto no) { m_account->Login(yes, no); };
        EXPECT_TRUE(WaitUntil([&] { return CallAndWait(logIn); }));
        EXPECT_TRUE(WaitUntil([&] {
            // On a busy disk, the server may need too long for an answer. The next login sends the reward again.
            if (m_account->NeedsLogin()) CallAndWait(logIn);
            Http::RunCallbacks();
            return PlayerData::Instance().l_pendingRewards.empty();
        })) << "a pending reward is never confirmed";
        return PlayerData::Instance().i_mpCoins;
    }

public:  // for the table of cases
    // --- Failures
    void StartServer() {
        m_server = std::make_unique<ServerProcess>(s_database, m_serverFolder,
                                                   std::vector<std::string>{"--proxies", "127.0.0.1"});
        Settings::Set("server.address", m_server->Address());
    }
    void StopServer(const char* /*command*/) { m_server->Kill(); }
    // The server executes the command that the game is about to send, then dies, as if its response had been lost.
    void LoseAnswer(const char* command) { LoseAnswerFor(command, "c1"); }
    void LoseAnswerFor(const char* command, const char* character) {
        const std::string token = TokenOf(m_server->Address(), ClientServerController::GetDUID());
        Ask(m_server->Address(), command, {{"token", token}, {"room", "r"}, {"char", character}, {"r", "1"}});
        m_server->Kill();
    }
    void StopDatabase(const char* /*command*/) { PostgresServer::Instance().Stop(); }
    void StartDatabase() { PostgresServer::Instance().Start(); }
    void FillDisk(const char* /*command*/) {
        if (GetParam() == "SQLite") return LimitFileSize(1);
        PostgresServer::Instance().Execute(
            s_database,
            "create function fill() returns trigger language plpgsql as "
            "$$ begin raise exception 'no space left' using errcode = 'disk_full'; end $$; "
            "create trigger filled before insert or update on accounts execute function fill()");
    }
    void EmptyDisk() {
        if (GetParam() == "SQLite") return LimitFileSize(RLIM_INFINITY);
        PostgresServer::Instance().Execute(s_database, "drop function fill cascade");
    }
    // It looks for its database once a second. Asked from a network of its own: so many requests meet the rate limits.
    bool IsHealthy() {
        const JsonValue fields{{"dID", "somebody-0123456789"}};
        return !Ask(m_server->Address(), "getToken", fields, "192.0.2.1").contains("error");
    }
    void LimitFileSize(rlim_t bytes) const {
        const rlimit limit{bytes, RLIM_INFINITY};
        prlimit(m_server->Process(), RLIMIT_FSIZE, &limit, nullptr);
    }

protected:
    const TemporaryFolder m_serverFolder;
    std::string s_database;
    std::unique_ptr<ServerProcess> m_server;
    ClientServerController* m_account = nullptr;
};

// The player learns that they have won while the earlier result is on its way.
TEST_P(RewardsTest, APlaceThatRisesMeanwhileIsCredited) {
    Begin();
    ASSERT_TRUE(Start("r"));
    m_account->CompleteBattle(2);
    m_account->CompleteBattle(1, "r", "c1");
    EXPECT_EQ(CoinsAfterLogin(), 1100);
}

// A match is won and its reward doubled. Whatever fails in between, and for how long, each coin is credited exactly
// once.
TEST_P(RewardsTest, EveryCoinIsCreditedOnce) {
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
        // SQLite is part of the server
        if (GetParam() == "SQLite" && trouble.begin == &RewardsTest::StopDatabase) continue;
        for (const auto& [isWinHit, isDoublingHit, isAnotherRun] : TIMES) {
            SCOPED_TRACE(fmt::format("{}: {}{}{}", trouble.name, isWinHit ? "won, " : "",
                                     isDoublingHit ? "doubled, " : "", isAnotherRun ? "another run" : ""));
            BeginAsSomebodyElse();
            ASSERT_TRUE(Start("r"));
            if (isWinHit) (this->*trouble.begin)("completeBattle");
            EXPECT_EQ(Win(), !isWinHit);
            if (isWinHit && !isDoublingHit) {
                (this->*trouble.end)();
                EXPECT_TRUE(WaitUntil([this] { return IsHealthy(); }));
            }
            if (!isWinHit) (this->*trouble.begin)("doubleReward");
            EXPECT_EQ(Double(), !isDoublingHit);
            if (isDoublingHit) (this->*trouble.end)();
            if (isAnotherRun) Begin();
            EXPECT_EQ(CoinsAfterLogin(), 2 * FIRST_WIN_COINS);
        }
    }
}

// Matches continue without the database, so several results may be pending.
TEST_P(RewardsTest, SeveralPendingResultsAreSentInOrder) {
    BeginAsSomebodyElse();
    ASSERT_TRUE(Start("r1"));
    m_server->Kill();
    EXPECT_FALSE(Win());
    EXPECT_FALSE(Start("r2"));
    EXPECT_FALSE(Win());
    EXPECT_FALSE(Double());
    Begin();
    StartServer();
    constexpr int LATER_WIN_COINS = 1000;
    EXPECT_EQ(CoinsAfterLogin(), FIRST_WIN_COINS + 2 * LATER_WIN_COINS);
    EXPECT_EQ(PlayerData::Instance().GetCharData("c1")->i_energyLeft, 3) << "no match was given up";
}

// The server on which the match was won disappears, and the player uses their own one for a while.
TEST_P(RewardsTest, AResultWaitsForTheServerOfItsMatch) {
    BeginAsSomebodyElse();
    ASSERT_TRUE(Start("r1"));
    m_server->Kill();
    EXPECT_FALSE(Win());

    Settings::Set("server.address", "");
    Settings::Set("server.folder", (m_serverFolder / "own").string());
    Begin();
    const auto logIn = [this](auto yes, auto no) { m_account->Login(yes, no); };
    ASSERT_TRUE(CallAndWait(logIn));
    ASSERT_TRUE(Start("r2"));
    EXPECT_TRUE(Win()) << "the pending result of the other server must not block it";
    ASSERT_EQ(PlayerData::Instance().l_pendingRewards.size(), 1u);
    EXPECT_EQ(PlayerData::Instance().l_pendingRewards.front().s_for, "r1");

    Settings::Set("server.folder", "");
    StartServer();
    Begin();
    EXPECT_EQ(CoinsAfterLogin(), FIRST_WIN_COINS);
}

// Otherwise the game shows hearts that the server doesn't know of, and the next victory isn't paid.
TEST_P(RewardsTest, WaitingTimesAreRightIfAClockIsWrong) {
    constexpr double HOUR = 3600, REFILL_SECONDS = 300;
    for (const double lead : {-HOUR, HOUR}) {
        SCOPED_TRACE(lead);
        BeginAsSomebodyElse();
        const auto setClock = [](double ahead) { Clock::UseManual(static_cast<double>(time(nullptr)) + ahead); };
        setClock(lead);
        ASSERT_TRUE(Start("r1") && Finish(2) && Start("r2") && Win());
        const auto check = [] {
            const PlayerData& player = PlayerData::Instance();
            const CharData& character = player.l_charData.front();
            EXPECT_EQ(character.i_energyLeft, 2);
            const double now = TimeController::d_currentTime();
            EXPECT_GT(character.d_energyRefresh, now);
            EXPECT_LE(character.d_energyRefresh, now + REFILL_SECONDS);
            EXPECT_GT(player.d_firstWin, now + PlayerData::FIRST_WIN_INTERVAL - HOUR / 2);
            EXPECT_LE(player.d_firstWin, now + PlayerData::FIRST_WIN_INTERVAL);
        };
        check();
        EXPECT_FALSE(m_account->NeedsLogin());
        setClock(-lead);  // while the game runs
        EXPECT_TRUE(m_account->NeedsLogin());
        CoinsAfterLogin();
        EXPECT_FALSE(m_account->NeedsLogin());
        check();
    }
}

// The server has unlocked the characters, but the responses were lost. The gems are deducted exactly once.
TEST_P(RewardsTest, PurchasesSurviveALostResponse) {
    BeginAsSomebodyElse();
    const auto buy = [this](const char* character) {
        return CallAndWait([&](auto yes, auto no) { m_account->BuyChar(character, yes, no); });
    };
    PlayerData& player = PlayerData::Instance();
    player.i_coins = 900;
    const PendingPurchases::Purchase one{.s_cID = "c2", .i_gems = 500}, other{.s_cID = "c7", .i_gems = 300};
    for (const PendingPurchases::Purchase& purchase : {one, other}) {
        PendingPurchases::Add(purchase);
        LoseAnswerFor("buyChar", purchase.s_cID.c_str());
        EXPECT_FALSE(buy(purchase.s_cID.c_str()));
        PendingPurchases::StopAwaiting(purchase);
        StartServer();
    }
    PendingPurchases::Add(other);  // the player tries again
    EXPECT_TRUE(buy("c7"));
    EXPECT_EQ(player.i_coins, 400) << "the login deducts the first price, the repeated purchase the second";
    PendingPurchases::Remove(other);
    CoinsAfterLogin();
    EXPECT_EQ(player.i_coins, 400);
    EXPECT_FALSE(player.IsCharLocked("c2") || player.IsCharLocked("c7"));
}

INSTANTIATE_BOTH_DATABASES(RewardsTest);

}  // namespace
