#include "server/rooms/HomeNetwork.h"

#include "server/Loop.h"
#include "server/ServerOptions.h"
#include "tests/server/support/Health.h"
#include "tests/server/support/Player.h"
#include "tests/server/support/ServerLogs.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <random>

namespace {

// Ann has opened a private room, and Bob knows its number. He has only the server that his game starts, and hers is a
// common one for her home. They are two users of this computer, so the test needs no network.
class HomeNetworkTest : public testing::Test {
protected:
    struct Home {
        TemporaryFolder m_folder;
        ServerProcess m_server;
        Player m_player;
        RoomClient& m_client = m_player.m_client;

        explicit Home(const char* option)
            : m_server("sqlite3://" + (m_folder / "server.db").string(), m_folder, {option, m_folder}) {}
        ~Home() { PrintServerLogsAfterFailure(m_folder); }
        bool Connect() {
            m_player.Connect(m_server.Rooms());
            return WaitUntil([this] { return m_client.IsReady(); });
        }
    };
    const std::string s_number = fmt::format("{:05}", std::random_device()() % 100'000);  // other games may run here
    Home m_ann{"--home"}, m_bob{"--own"};

    void SetUp() override {
        ASSERT_TRUE(m_ann.Connect() && m_bob.Connect());
        m_ann.m_client.Create(s_number, false);
        ASSERT_TRUE(WaitUntil([this] { return m_ann.m_client.IsInRoom(); }));
    }

    // What the server of another player finds.
    std::string Find() const {
        Loop loop;
        std::string address;
        loop.Post([&] { Find(loop, s_number, address); });
        loop.Run();
        return address;
    }
    static Task<> Find(Loop& loop, std::string number, std::string& address) {
        address = co_await HomeNetwork::Find(loop, "1+", number);
        loop.Stop();
    }
};

bool IsReachable(const std::string& address) {
    try {
        Health(address);
        return true;
    } catch (const std::runtime_error&) {
        return false;
    }
}

TEST_F(HomeNetworkTest, AFriendEntersByTheNumberReturnsAsTheSameUserAndGoesHome) {
    const auto isWithAnn = [this] { return m_bob.m_client.IsInRoom() && m_ann.m_client.Players().size() == 2; };
    const std::string own = m_bob.m_client.UserID();
    m_bob.m_client.Join(s_number);
    ASSERT_TRUE(WaitUntil(isWithAnn));
    const std::string user = m_bob.m_client.UserID();
    EXPECT_NE(user, own);  // Ann's server could pose as him elsewhere

    m_bob.m_client.Disconnect();
    ASSERT_TRUE(WaitUntil([this] { return !m_bob.m_client.IsConnected() && m_ann.m_client.Players().size() == 1; }));
    ASSERT_TRUE(m_bob.Connect());
    m_bob.m_client.Return(s_number);
    ASSERT_TRUE(WaitUntil(isWithAnn));
    EXPECT_EQ(m_bob.m_client.UserID(), user);

    m_bob.m_client.Leave();
    ASSERT_TRUE(WaitUntil([this] { return m_bob.m_client.IsReady(); }));
    m_bob.m_client.Create("", true);
    ASSERT_TRUE(WaitUntil([this] { return m_bob.m_client.IsInRoom(); }));
    EXPECT_EQ(m_bob.m_client.UserID(), own);
    EXPECT_TRUE(HasPlayers(m_bob.m_server, 1) && HasPlayers(m_ann.m_server, 1));
}

TEST_F(HomeNetworkTest, PlayersOfACommonServerFindFriendsToo) {
    m_ann.m_client.Leave();
    ASSERT_TRUE(WaitUntil([this] { return m_ann.m_client.IsReady(); }));
    m_bob.m_client.Create(s_number, false);
    ASSERT_TRUE(WaitUntil([this] { return m_bob.m_client.IsInRoom(); }));
    m_ann.m_client.Join(s_number);
    EXPECT_TRUE(WaitUntil([this] { return m_bob.m_client.Players().size() == 2; }));
}

TEST(ServerOptionsTest, PublicServersArentAtHome) {
    const auto isAtHome = [](std::vector<std::string> words) {
        words.insert(words.begin(), "server");
        std::vector<char*> list;
        for (std::string& word : words) list.push_back(word.data());
        int exitCode = 0;
        const auto options = ServerOptions::Parse(static_cast<int>(list.size()), list.data(), exitCode);
        return options.value().IsAtHome();
    };
    EXPECT_TRUE(isAtHome({"--own", "folder"}));
    EXPECT_TRUE(isAtHome({"--home", "folder", "--port", "7351"}));
    EXPECT_FALSE(isAtHome({"--home", "folder", "--certificate", "file", "--key", "file"}));
    EXPECT_FALSE(isAtHome({"--home", "folder", "--proxies", "::1"}));
    EXPECT_FALSE(isAtHome({"--home", "folder", "--address", "wss://a.example/rooms"}));
    EXPECT_FALSE(isAtHome({"--home", "folder", "--database", "postgresql://game@db.example/game"}));
}

TEST_F(HomeNetworkTest, AFriendWhoReturnsTooLateIsToldThatTheRoomHasEnded) {
    const std::string address = Find();
    m_bob.m_client.Join(s_number);
    ASSERT_TRUE(WaitUntil([this] { return m_bob.m_client.IsInRoom(); }));
    m_bob.m_client.Disconnect();
    m_ann.m_client.Leave();
    ASSERT_TRUE(WaitUntil([&] { return !m_bob.m_client.IsConnected() && !IsReachable(address); }));
    ASSERT_TRUE(m_bob.Connect());
    m_bob.m_client.Return(s_number);
    ASSERT_TRUE(WaitUntil([this] { return m_bob.m_client.IsReady(); }));
    EXPECT_TRUE(m_bob.m_player.HasHeard("join: none"));
}

TEST_F(HomeNetworkTest, OthersReachOnlyPrivateRoomsAndOnlyWhileOneExists) {
    const std::string address = Find();
    ASSERT_NE(address, "");
    EXPECT_NE(Health(address).find(" 404 "), std::string::npos);

    Player cleo;  // on Ann's computer, in a public room
    cleo.Connect(m_ann.m_server.Rooms());
    ASSERT_TRUE(WaitUntil([&] { return cleo.m_client.IsReady(); }));
    cleo.m_client.Create("Cleos", true);
    ASSERT_TRUE(WaitUntil([&] { return cleo.m_client.IsInRoom(); }));

    std::vector<Player> strangers(2);
    for (Player& stranger : strangers) {
        stranger.Connect(address);
        ASSERT_TRUE(WaitUntil([&] { return stranger.m_client.IsReady(); }));
    }
    strangers[1].m_client.Join("Cleos");
    EXPECT_TRUE(WaitUntil([&] { return strangers[1].HasHeard("join: none"); }));
    strangers[0].m_client.Create("", true);
    EXPECT_TRUE(WaitUntil([&] { return !strangers[0].m_client.IsConnected(); }));
    EXPECT_TRUE(strangers[1].m_client.IsReady());

    m_ann.m_client.Leave();
    EXPECT_TRUE(WaitUntil([&] { return !strangers[1].m_client.IsConnected(); }));
    EXPECT_FALSE(IsReachable(address));
    EXPECT_EQ(Find(), "");
}

// Whoever sends datagrams to the port for questions.
std::vector<std::string> AnswersTo(const std::vector<std::string>& questions) {
    const int socket = ::socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0), yes = 1;
    const timeval timeout{0, 500'000};
    setsockopt(socket, SOL_SOCKET, SO_BROADCAST, &yes, sizeof yes);
    setsockopt(socket, SOL_SOCKET, SO_RCVTIMEO, &timeout, sizeof timeout);
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_port = htons(7350);
    place.sin_addr.s_addr = inet_addr("127.255.255.255");
    for (const std::string& question : questions) {
        sendto(socket, question.data(), question.size(), 0, reinterpret_cast<sockaddr*>(&place), sizeof place);
    }
    std::vector<std::string> answers;
    char text[1000];
    for (ssize_t size; (size = recv(socket, text, sizeof text, 0)) >= 0;)
        answers.emplace_back(text, static_cast<size_t>(size));
    close(socket);
    return answers;
}

TEST_F(HomeNetworkTest, OnlyRightQuestionsAreAnsweredShortlyAndGuessingIsLimited) {
    const std::string start = "veldaria room 0123456789abcdef", right = start + s_number + "1+";
    std::vector<std::string> answers;
    ASSERT_TRUE(WaitUntil([&] { return !(answers = AnswersTo({right})).empty(); }));
    EXPECT_EQ(answers.size(), 1u);
    EXPECT_LE(answers[0].size(), right.size());

    const std::string wrong = start + (s_number == "00000" ? "00001" : "00000") + "1+";
    EXPECT_TRUE(AnswersTo({"", start, "x" + right, right + "+", right + std::string(100, 'x'), wrong}).empty());
    std::vector<std::string> guesses(140, wrong);
    guesses.push_back(right);
    EXPECT_TRUE(AnswersTo(guesses).empty());
}

}  // namespace
