#include "engine/data/Settings.h"
#include "engine/net/Http.h"
#include "game/model/player/GameSettingsController.h"
#include "game/model/player/LevelTables.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/services/GameServer.h"
#include "game/model/shell/MainThreadCall.h"
#include "game/model/shell/TimeController.h"
#include "game/records/Chars.h"
#include "tests/game/model/player/RecordFixture.h"

#include <chrono>
#include <fstream>
#include <random>
#include <thread>

namespace {

// The game with the local server that it starts itself.
class OwnServerTest : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        UseServer("home");
        Begin();
    }
    void TearDown() override {
        // Requests that follow a login may still be searching for this server. The next test must not join that search.
        bool isOver = false;
        GameServer::Find(nullptr, [&](const std::string&) { isOver = true; });
        while (!isOver) Frames(1);
        Http::Stop();  // the server exits by itself a moment later
        RecordFixture::TearDown();
        Settings::Set("server.folder", "");
    }
    void UseServer(const std::string& name) const { Settings::Set("server.folder", (m_folder / name).string()); }
    void Begin() {
        Restart();
        Clock::UseManual(static_cast<double>(time(nullptr)));
        SceneObject::Make("Settings").Add<GameSettingsController>().Init();
        SceneObject::Make("Calls").Add<MainThreadCall>();
        m_server = &SceneObject::Make("Server").Add<ClientServerController>();
        m_server->Init();
    }
    template <class... Given, class... Args>
    std::string CallAndWait(void (ClientServerController::*call)(Given...), Args... args) {
        std::string told;
        (m_server->*call)(
            args..., [&] { told += "done"; },
            [&](int code, const std::string& why) { told += fmt::format("{} {}", code, why); });
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (told.empty() && std::chrono::steady_clock::now() < end) {
            std::this_thread::sleep_for(std::chrono::microseconds(200));
            Http::RunCallbacks();
            Frames(1);
        }
        return told;
    }
    std::string Finish(int place) {
        using Call =
            void (ClientServerController::*)(int, ClientServerController::Success, ClientServerController::Failure);
        return CallAndWait(static_cast<Call>(&ClientServerController::CompleteBattle), place);
    }
    std::string Login() { return CallAndWait(&ClientServerController::Login); }
    // The complete account as text, as the game sends it to a server that has lost its data.
    static std::string DescribeAccount() { return PlayerData_Remote::Describe(PlayerData::Instance()); }

    ClientServerController* m_server = nullptr;
};

using Server = ClientServerController;

TEST_F(OwnServerTest, AccountsAreRestoredOnOtherServers) {
    ASSERT_EQ(Login(), "done");
    EXPECT_EQ(m_server->cache_gameProfile.d_charProfile.size(), 8u);
    ASSERT_EQ(CallAndWait(&Server::StartBattle, std::string("r1"), std::string("c1")), "done");
    ASSERT_EQ(Finish(1), "done");
    ASSERT_EQ(CallAndWait(&Server::BuyChar, std::string(Chars::tolvaro)), "done");
    ASSERT_EQ(CallAndWait(&Server::SetName, std::string("Anna")), "done");
    const std::string record = DescribeAccount();
    EXPECT_NE(record.find("\"c\":1100"), std::string::npos) << record;
    EXPECT_EQ(CallAndWait(&Server::BuyChar, std::string(Chars::renkin)).substr(0, 2), "0 ") << "too few coins";

    UseServer("lost");
    Begin();
    ASSERT_EQ(Login(), "done");
    EXPECT_EQ(DescribeAccount(), record) << "the game's record restores the account on the new server";
    Begin();
    ASSERT_EQ(Login(), "done");
    EXPECT_EQ(DescribeAccount(), record) << "the new server has saved the account";

    // The data is lost while the game runs, so the server doesn't know the token any more.
    UseServer("lost again");
    ASSERT_EQ(CallAndWait(&Server::UnlockCharLv, std::string("c1")).substr(0, 2), "0 ") << "too little experience";
    EXPECT_EQ(DescribeAccount(), record);
    Begin();
    ASSERT_EQ(Login(), "done");
    EXPECT_EQ(DescribeAccount(), record);
}

// The player's record already includes the reward before the server has confirmed it.
TEST_F(OwnServerTest, ResultsCountOnceEvenIfTheServerLosesItsData) {
    ASSERT_EQ(Login(), "done");
    ASSERT_EQ(CallAndWait(&Server::StartBattle, std::string("r1"), std::string("c1")), "done");
    ClientServerController::SavePlace(1);
    PlayerData& player = PlayerData::Instance();
    player.i_mpCoins = 1100;
    player.d_firstWin = Clock::WallTime() + 8 * 60 * 60;
    UseServer("lost");
    EXPECT_EQ(Finish(1), "done");
    EXPECT_EQ(player.i_mpCoins, 1100);
    ASSERT_EQ(CallAndWait(&Server::DoubleReward), "done");
    Begin();
    ASSERT_EQ(Login(), "done");
    EXPECT_EQ(PlayerData::Instance().i_mpCoins, 2200);
    EXPECT_EQ(PlayerData::Instance().GetCharData("c1")->i_energyLeft, 3) << "the match wasn't given up";
}

TEST_F(OwnServerTest, ADamagedDatabaseIsReplacedAndRestoredFromTheRecord) {
    ASSERT_EQ(Login(), "done");
    ASSERT_EQ(CallAndWait(&Server::StartBattle, std::string("r1"), std::string("c1")), "done");
    ASSERT_EQ(Finish(1), "done");
    const std::string record = DescribeAccount();
    ASSERT_NE(record.find("\"c\":1100"), std::string::npos) << record;

    const std::filesystem::path folder = m_folder / "broken";
    std::filesystem::create_directory(folder);
    std::ofstream(folder / "server.db") << std::string(20000, 'x');
    UseServer("broken");
    Begin();
    EXPECT_EQ(Login(), "done");
    EXPECT_EQ(DescribeAccount(), record);
    EXPECT_TRUE(std::filesystem::exists(folder / "server.db.damaged"));
}

// After any sequence of commands, the game's record equals the server's account.
TEST_F(OwnServerTest, RecordAndAccountStayEqual) {
    ASSERT_EQ(Login(), "done");
    std::mt19937 dice(7);
    const char* count = std::getenv("ACCOUNT_COMMANDS");
    const int commands = count ? std::atoi(count) : 150;
    for (int i = 0; i < commands; ++i) {
        const int number = static_cast<int>(dice() % 8) + 1;
        const std::string character = "c" + std::to_string(number);
        switch (dice() % 9) {
            case 0:
            case 1:
            case 2: {
                const std::string room = "r" + std::to_string(dice() % 5);
                CallAndWait(&Server::StartBattle, room, character);
                if (dice() % 4 == 0) break;
                Finish(static_cast<int>(dice() % 4) + 1);
                break;
            }
            case 3: CallAndWait(&Server::DoubleReward); break;
            case 4: CallAndWait(&Server::BuyChar, character); break;
            case 5: CallAndWait(&Server::UnlockCharLv, character); break;
            case 6: CallAndWait(&Server::BuySkin, fmt::format("s{}_2", number)); break;
            case 7: CallAndWait(&Server::WatchAdFor, fmt::format("s{}_2", number)); break;
            default: CallAndWait(&Server::RefillEnergy, character); break;
        }
    }
    const double latest = TimeController::d_currentTime() + LevelTables::Instance().GetCharEnergyRefreshTime();
    for (const CharData& one : PlayerData::Instance().l_charData) EXPECT_LE(one.d_energyRefresh, latest);
    const std::string record = DescribeAccount();
    Preferences::Delete("roomID");  // otherwise the login would give up the open match
    Begin();
    ASSERT_EQ(Login(), "done");
    EXPECT_EQ(DescribeAccount(), record);
}

}  // namespace
