#include "engine/data/Files.h"
#include "engine/data/JsonBinder.h"
#include "engine/data/Resources.h"
#include "game/records/MatchMessages.h"
#include "server/Server.h"
#include "server/database/Sqlite.h"
#include "server/rooms/OlderServer.h"
#include "tests/server/support/Commands.h"
#include "tests/server/support/DatabaseTest.h"
#include "tests/server/support/Health.h"
#include "tests/server/support/Player.h"
#include "tests/server/support/RawSocket.h"
#include "tests/server/support/ServerProcess.h"
#include "tests/server/support/TrialClock.h"
#include "tests/support/TemporaryFolder.h"

#include <signal.h>
#include <soci/sqlite3/soci-sqlite3.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <span>

// SOCI 4.0 includes it like this, newer versions don't.
namespace sqlite_api {
#include <sqlite3.h>
}

namespace {

class FaultsTest : public DatabaseTest {
protected:
    static bool ConnectAll(std::vector<Player>& players, const ServerProcess& server) {
        for (Player& player : players) player.Connect(server.Rooms());
        return WaitUntil([&] {
            return std::ranges::all_of(players, [](const Player& player) { return player.m_client.IsReady(); });
        });
    }
    // Waits until all players see `count` players in the room.
    static bool WaitForCount(std::span<const Player> players, size_t count) {
        return WaitUntil([&] {
            return std::ranges::all_of(players,
                                       [&](const Player& player) { return player.m_client.Players().size() == count; });
        });
    }
    static bool EnterAll(std::vector<Player>& players, const ServerProcess& server, const std::string& room) {
        if (!ConnectAll(players, server)) return false;
        players[0].m_client.Create(room, true);
        if (!WaitUntil([&] { return players[0].m_client.IsInRoom(); })) return false;
        for (size_t i = 1; i < players.size(); ++i) players[i].m_client.Join(room);
        return WaitForAll(players);
    }
    static bool StartMatch(std::vector<Player>& players) {
        players[0].m_client.Send(static_cast<uint8_t>(NetMessageType::SRV_START), MatchRecord::START, "time");
        return WaitUntil([&] { return players[1].TakeLog().find("time") != std::string::npos; });
    }
};

// A raw connection, to send malformed data.
class RawClient : public RawSocket {
public:
    explicit RawClient(const std::string& address) : RawSocket(address, 8) {}

    void Send(std::string_view bytes) const { send(i_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
    std::string Read() const {
        char part[4096];
        const ssize_t count = recv(i_socket, part, sizeof part, 0);
        return count > 0 ? std::string(part, static_cast<size_t>(count)) : "";
    }
    // Waits for up to 8 s, which is below the server's own timeout.
    bool IsClosed() const {
        char part[4096];
        ssize_t count = 1;
        while (count > 0) count = recv(i_socket, part, sizeof part, 0);
        return count == 0 || errno == ECONNRESET;
    }
    std::string Upgrade(const std::string& more = "") const {
        Send(
            "GET /rooms HTTP/1.1\r\nHost: x\r\nConnection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: "
            "13\r\nSec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n" +
            more + "\r\n");
        return Read();
    }
};

// Clients have to mask their frames; a mask of zeros leaves the data readable.
std::string Frame(const std::string& payload, char kind = '\x81') {
    std::string frame{kind};
    if (payload.size() < 126) {
        frame += static_cast<char>(0x80 | payload.size());
    } else {
        const bool isLong = payload.size() > 0xffff;
        frame += isLong ? '\xff' : '\xfe';
        for (int shift = isLong ? 56 : 8; shift >= 0; shift -= 8)
            frame += static_cast<char>(payload.size() >> shift & 0xff);
    }
    return frame + std::string(4, '\0') + payload;
}

TEST_P(FaultsTest, MalformedDataClosesOnlyItsConnection) {
    ServerProcess server(s_database, m_folder);
    std::vector<Player> players(2);
    ASSERT_TRUE(EnterAll(players, server, "room"));
    const std::string hello = R"({"ask":"hello","id":1,"protocol":2,"version":"1"})";
    std::string pings;
    for (int i = 0; i < 10'000; ++i) pings += Frame("", '\x89');  // 200 a second are allowed
    const std::vector<std::pair<const char*, std::string>> cases{
        {"1 MB in one frame", Frame(std::string(1 << 20, 'x'))},
        {"broken JSON", Frame("{\"ask\":")},
        {"no object", Frame("[1,2]")},
        {"no hello", Frame(R"({"ask":"list","id":1})")},
        {"forged key", Frame(R"({"ask":"hello","id":1,"protocol":2,"version":"1","user":"u1","key":"x"})")},
        {"kinds mixed up", Frame(R"({"ask":"hello","id":1,"protocol":"one","version":1})")},
        {"a version that the database can't store",
         Frame(fmt::format(R"({{"ask":"hello","id":1,"protocol":2,"version":"{:064}"}})", 1))},
        {"event before hello", Frame(std::string("\0\0\0\0x", 5), '\x82')},
        {"half an event", Frame(hello) + Frame("ab", '\x82')},
        {"a name that is none", Frame(hello) + Frame(R"({"ask":"create","id":2,"name":"' or 1=1 --"})")},
        {"a text that databases cut", Frame(hello) + Frame(R"({"ask":"create","id":2,"about":"\u0000"})")},
        {"deep nesting", Frame(std::string(15000, '['))},
        {"a flood of pings", Frame(hello) + pings},
        {"no mask", "\x81\x02{}"},
        {"reserved bits", "\xf1\x80" + std::string(4, '\0')},
    };
    for (const auto& [name, bytes] : cases) {
        const RawClient client(server.Address());
        EXPECT_NE(client.Upgrade().find("101"), std::string::npos) << name;
        client.Send(bytes);
        EXPECT_TRUE(client.IsClosed()) << name;
    }
    {
        const RawClient half(server.Address());
        half.Upgrade();
        half.Send(Frame(std::string(1000, 'x')).substr(0, 300));
    }
    const RawClient page(server.Address());
    EXPECT_NE(page.Upgrade("Origin: https://a.example\r\n").find("403"), std::string::npos);

    players[0].l_log.clear();
    players[1].m_client.Send(0, 0, "still here");
    ASSERT_TRUE(WaitUntil([&] { return !players[0].l_log.empty(); })) << server.LogText();
    EXPECT_EQ(players[0].TakeLog(), "0/0 still here from 2");
    EXPECT_EQ(players[1].m_client.Players().size(), 2u);
}

// The first hello after a start waits for the database.
TEST_P(FaultsTest, ASecondHelloIsRefusedWhileTheFirstOneWaits) {
    ServerProcess server(s_database, m_folder);
    const std::string hello = R"({"ask":"hello","id":1,"protocol":2,"version":"1"})";
    const RawClient client(server.Address());
    client.Upgrade();
    client.Send(Frame(hello) + Frame(hello));
    EXPECT_TRUE(client.IsClosed());
}

// The game has connected anew before the server notices that the old line is dead.
TEST_P(FaultsTest, TheEndOfAReplacedConnectionChangesNothing) {
    ServerProcess server(s_database, m_folder);
    std::vector<Player> players(2);
    ASSERT_TRUE(EnterAll(players, server, "room"));
    const auto waitFor = [&](const char* told) {
        return WaitUntil([&] { return std::ranges::count(players[0].l_log, told) > 0; });
    };
    // Returns the user's name and key.
    const auto enter = [](const RawClient& client, JsonValue hello) {
        hello.update({{"ask", "hello"}, {"id", 1}, {"protocol", 2}, {"version", "1"}});
        client.Upgrade();
        client.Send(Frame(hello.dump()));
        const std::string answer = client.Read();
        client.Send(Frame(R"({"ask":"join","id":2,"name":"room"})"));
        return JsonValue::parse(answer.substr(std::min(answer.find('{'), answer.size())));
    };
    auto before = std::make_unique<RawClient>(server.Address());
    const JsonValue user = enter(*before, JsonValue::object());
    ASSERT_TRUE(waitFor("+3"));
    const RawClient after(server.Address());
    enter(after, user);
    ASSERT_TRUE(waitFor("+4"));
    before.reset();
    RoomClient& other = players[1].m_client;
    other.Leave();
    ASSERT_TRUE(waitFor("-2") && WaitUntil([&] { return other.IsReady(); }));
    other.Join("room");
    EXPECT_TRUE(WaitUntil([&] { return other.IsInRoom(); })) << server.LogText();
}

TEST_P(FaultsTest, GuessingRoomNamesIsBlockedPerClient) {
    ServerProcess server(s_database, m_folder);
    std::vector<Player> players(2);
    ASSERT_TRUE(EnterAll(players, server, "secret"));
    Player guesser, neighbour;
    guesser.Connect(server.Rooms());
    neighbour.Connect(server.Rooms());
    for (int i = 0; i < 31; ++i) {
        ASSERT_TRUE(WaitUntil([&] { return guesser.m_client.IsReady(); }));
        guesser.l_log.clear();
        guesser.m_client.Join(i < 30 ? fmt::format("guess{}", i) : "secret");
    }
    ASSERT_TRUE(WaitUntil([&] { return !guesser.l_log.empty(); }));
    EXPECT_EQ(guesser.TakeLog(), "join: busy");
    ASSERT_TRUE(WaitUntil([&] { return neighbour.m_client.IsReady(); }));
    neighbour.m_client.Join("secret");
    EXPECT_TRUE(WaitUntil([&] { return neighbour.m_client.IsInRoom(); }));
}

// Others can make a game send much, so it mustn't lose its connection.
TEST_P(FaultsTest, PlayersWhoSendTooMuchAreDelayed) {
    ServerProcess server(s_database, m_folder);
    std::vector<Player> players(2);
    ASSERT_TRUE(EnterAll(players, server, "room"));
    bool isDone = false;
    players[1].a_told = [&isDone](const std::string& told) { isDone |= told.starts_with("0/0 done"); };
    for (int i = 0; i < 2; ++i) players[0].m_client.Send(OLDER_MATCHES_CODE, 0, std::string(65990, 'x'));
    players[0].m_client.Send(0, 0, "done");
    EXPECT_TRUE(WaitUntil([&] { return isDone; })) << server.LogText();
    EXPECT_GT(server.CountInLog("delayed: too many bytes"), 0) << server.LogText();
    EXPECT_EQ(server.CountInLog("closed"), 0) << server.LogText();
}

// The master sends the whole match to each player who returns, and has a limit for bytes, too.
TEST_P(FaultsTest, APlayerWhoReturnsAgainAndAgainIsRefusedAndTheMasterStays) {
    ServerProcess server(s_database, m_folder);
    std::vector<Player> players(3);
    ASSERT_TRUE(EnterAll(players, server, "room"));
    RoomClient &master = players[0].m_client, &restless = players[2].m_client;
    players[0].a_told = [&](const std::string& told) {
        if (told.starts_with('+')) master.Send(OLDER_MATCHES_CODE, 0, std::string(7000, 'x'));
    };
    std::string answer;
    for (int i = 0; i < 30 && answer != "join: busy"; ++i) {
        restless.Leave();
        ASSERT_TRUE(WaitUntil([&] { return restless.IsReady(); }));
        players[2].l_log.clear();
        restless.Return("room");
        ASSERT_TRUE(WaitUntil([&] { return !players[2].l_log.empty(); }));
        answer = players[2].l_log.front();
    }
    EXPECT_EQ(answer, "join: busy");
    ASSERT_TRUE(WaitForCount({players.data(), 2}, 2)) << server.LogText();
    EXPECT_TRUE(master.IsMaster());
    EXPECT_EQ(server.CountInLog("closed"), 0) << server.LogText();
}

// With 200 files, a network may use 12 WebSockets.
TEST_P(FaultsTest, IdleConnectionsGiveWayToPlayers) {
    const ServerProcess server(s_database, m_folder, {}, 200);
    std::vector<Player> players(2), idle(40);
    ASSERT_TRUE(EnterAll(players, server, "room"));
    for (Player& one : idle) one.Connect(server.Rooms());
    // Some try again, and would take the place of the late player.
    ASSERT_TRUE(WaitUntil([&] {
        return std::ranges::all_of(
            idle, [](const Player& one) { return one.m_client.IsReady() || !one.m_client.IsConnected(); });
    }));
    EXPECT_GT(server.CountInLog("too many idle WebSockets"), 0) << server.LogText();
    Player late;
    late.Connect(server.Rooms());
    ASSERT_TRUE(WaitUntil([&] { return late.m_client.IsReady(); })) << server.LogText();
    late.m_client.Join("room");
    ASSERT_TRUE(WaitForCount(players, 3)) << server.LogText();
}

// As in an update: the next server has the same address.
TEST_P(FaultsTest, AReplacedServerWaitsOnlyForMatchesAndOthersMeetAgainOnTheNext) {
    ServerProcess server(s_database, m_folder);
    std::vector<Player> playing(2), waiting(3);
    ASSERT_TRUE(EnterAll(playing, server, "match") && EnterAll(waiting, server, "00042"));
    ASSERT_TRUE(StartMatch(playing));
    server.Signal(SIGTERM);
    ASSERT_TRUE(WaitUntil([&] { return server.CountInLog("stopping after the last match") == 1; }));
    EXPECT_TRUE(WaitUntil([&] { return IsHealthy(server); })) << "a load balancer would shut out new players";

    playing[1].m_client.Leave();
    ASSERT_TRUE(WaitUntil([&] { return playing[1].m_client.IsReady(); }));
    playing[1].m_client.Create("another", true);
    EXPECT_TRUE(WaitUntil([&] { return playing[1].m_client.IsInRoom(); })) << "nobody is shut out without need";
    EXPECT_TRUE(playing[0].m_client.Send(0, 0, "x"));
    EXPECT_EQ(waiting[0].m_client.Players().size(), 3u);
    for (Player& player : waiting) {  // the game repeats its request, too
        player.a_told = [&player](const std::string& what) {
            if (what == "ready") player.m_client.Join("00042");
        };
    }
    playing[0].m_client.Leave();
    EXPECT_EQ(server.Wait(), 0) << server.LogText();
    PollFor(0.5);
    const std::string port = server.Address().substr(server.Address().rfind(':') + 1);
    const ServerProcess next(s_database, m_folder, {"--port", port});
    EXPECT_TRUE(WaitForAll(waiting)) << waiting[0].TakeLog() << "\n" << waiting[1].TakeLog() << "\n" << next.LogText();
    EXPECT_TRUE(waiting[0].m_client.IsMaster());
}

// After a second signal, the server doesn't wait for matches any longer.
TEST_P(FaultsTest, TheNextServerContinuesMatches) {
    TrialClock clock(m_folder);
    ServerProcess server(s_database, m_folder);
    std::vector<Player> players(2);
    ASSERT_TRUE(EnterAll(players, server, "match"));
    players[0].m_client.Set("playerList", "text");
    ASSERT_TRUE(StartMatch(players));
    constexpr double MATCH_SECONDS = 1000;
    clock.Set(MATCH_SECONDS);
    for (Player& player : players) {
        player.a_told = [&player](const std::string& what) {
            if (what == "ready") player.m_client.Return("match");
        };
    }
    server.Signal(SIGTERM);
    ASSERT_TRUE(WaitUntil([&] { return server.CountInLog("stopping after the last match") == 1; }));
    server.Signal(SIGTERM);
    EXPECT_EQ(server.Wait(), 0) << server.LogText();
    EXPECT_TRUE(WaitUntil([&] { return players[0].m_client.IsRoomContinued(); }));

    const std::string port = server.Address().substr(server.Address().rfind(':') + 1);
    const ServerProcess next(s_database, m_folder, {"--port", port});
    ASSERT_TRUE(WaitForAll(players)) << players[0].TakeLog() << "\n" << players[1].TakeLog() << "\n" << next.LogText();
    EXPECT_EQ(players[1].m_client.Properties(), (RoomProperties{{"playerList", "text"}}));
    EXPECT_GE(players[1].m_client.Clock(), MATCH_SECONDS);
    EXPECT_LT(players[1].m_client.Clock(), MATCH_SECONDS + 200);
    Player stranger;
    stranger.Connect(next.Rooms());
    ASSERT_TRUE(WaitUntil([&] { return stranger.m_client.IsReady(); }));
    stranger.m_client.Return("match");
    ASSERT_TRUE(WaitUntil([&] { return stranger.l_log.size() == 2; }));
    EXPECT_EQ(stranger.TakeLog(), "ready | join: none");
}

// Players may update their games before the server is updated.
TEST_P(FaultsTest, NewGamesOnAnOlderServerStayTogetherWhenItIsUpdated) {
    setenv(OlderServer::ENVIRONMENT_VARIABLE, "", 1);
    ServerProcess server(s_database, m_folder);
    unsetenv(OlderServer::ENVIRONMENT_VARIABLE);
    std::vector<Player> first(1), playing(2), waiting(2), recent(1);
    ASSERT_TRUE(ConnectAll(first, server));
    ASSERT_TRUE(Log::LastText().starts_with("rooms: the server refuses protocol")) << "it isn't older";
    ASSERT_TRUE(EnterAll(playing, server, "match") && EnterAll(waiting, server, "00042") && StartMatch(playing));
    const auto repeat = [](std::vector<Player>& players, auto request) {
        for (Player& player : players) {
            player.a_told = [&player, request](const std::string& what) {
                if (what == "ready") request(player.m_client);
            };
        }
    };
    repeat(playing, [](RoomClient& client) { client.Return("match"); });
    repeat(waiting, [](RoomClient& client) { client.Join("00042"); });
    server.Signal(SIGTERM);
    ASSERT_TRUE(WaitUntil([&] { return server.CountInLog("stopping after the last match") == 1; }));
    server.Signal(SIGTERM);
    EXPECT_EQ(server.Wait(), 0) << server.LogText();
    ASSERT_TRUE(WaitForCount(playing, 0) && WaitForCount(waiting, 0));

    const std::string port = server.Address().substr(server.Address().rfind(':') + 1);
    const ServerProcess next(s_database, m_folder, {"--port", port});
    ASSERT_TRUE(WaitForAll(playing) && WaitForAll(waiting)) << playing[0].TakeLog() << "\n" << waiting[0].TakeLog();
    ASSERT_TRUE(ConnectAll(recent, next));
    recent[0].m_client.Join("00042");
    EXPECT_TRUE(WaitForCount(waiting, 3)) << "a newcomer knows the number: " << recent[0].TakeLog();
    repeat(playing, [](RoomClient& client) { client.Join("00042"); });
    playing[0].m_client.Leave();
    EXPECT_TRUE(WaitForCount(waiting, 4)) << "also for those who were in a match: " << playing[0].TakeLog();
}

// Nobody can log in to a machine that shuts down, so it mustn't wait for a match.
TEST_P(FaultsTest, ARebootDoesntWaitForMatches) {
    const std::filesystem::path file = m_folder / "shutdown";
    setenv(Server::SHUTDOWN_FILE_VARIABLE, file.c_str(), 1);
    for (const bool isUpdateWaiting : {false, true}) {
        SCOPED_TRACE(isUpdateWaiting ? "an update waits for the match already" : "no update");
        ServerProcess server(s_database, m_folder);
        std::vector<Player> players(2);
        ASSERT_TRUE(EnterAll(players, server, "match") && StartMatch(players));
        if (isUpdateWaiting) {
            server.Signal(SIGTERM);
            ASSERT_TRUE(WaitUntil([&] { return server.CountInLog("stopping after the last match") == 1; }));
        }
        std::ofstream{file};
        if (!isUpdateWaiting) server.Signal(SIGTERM);
        EXPECT_TRUE(WaitUntil([&] { return server.HasEnded() && players[0].m_client.IsRoomContinued(); }))
            << server.LogText();
        std::filesystem::remove(file);
    }
    unsetenv(Server::SHUTDOWN_FILE_VARIABLE);
}

// Both servers have the same database. Everybody keeps the address of the one that stops.
TEST_P(FaultsTest, PlayersMoveToTheOtherServerWhileMatchesGoOn) {
    ServerProcess server(s_database, m_folder);
    const ServerProcess other(s_database, m_folder);
    std::vector<Player> playing(2), waiting(2), recent(1);
    ASSERT_TRUE(EnterAll(playing, server, "match") && EnterAll(waiting, server, "00042"));
    ASSERT_TRUE(StartMatch(playing));
    for (Player& player : waiting) {
        player.a_told = [&player](const std::string& what) {
            if (what == "ready") player.m_client.Join("00042");
        };
    }
    server.Signal(SIGTERM);
    EXPECT_TRUE(WaitUntil([&] { return HasPlayers(other, 2) && HasPlayers(server, 2); }))
        << Health(server) << Health(other);
    EXPECT_TRUE(WaitForAll(waiting));
    EXPECT_TRUE(WaitUntil([&] { return !IsHealthy(server) && IsHealthy(other); }));
    ASSERT_TRUE(ConnectAll(recent, server));
    recent[0].m_client.JoinRandom();
    EXPECT_TRUE(WaitUntil([&] { return recent[0].m_client.IsInRoom() && HasPlayers(other, 3); }))
        << recent[0].TakeLog();
    EXPECT_EQ(playing[0].m_client.Players().size(), 2u);
    playing[0].m_client.Leave();
    playing[1].m_client.Leave();
    EXPECT_EQ(server.Wait(), 0) << server.LogText();
    EXPECT_TRUE(waiting[0].m_client.IsInRoom() && recent[0].m_client.IsInRoom());
}

TEST_P(FaultsTest, AddressesThatPlayersCouldntUseAreRefused) {
    for (const char* address : {"wss://a.example:7350", "https://a.example/rooms", "a.example:7350/rooms", "foo"}) {
        try {
            const ServerProcess server(s_database, m_folder, {"--address", address});
            ADD_FAILURE() << address;
        } catch (const std::runtime_error& error) {
            EXPECT_NE(std::string(error.what()).find("isn't an address like wss://a.example:7350/rooms"),
                      std::string::npos)
                << error.what();
        }
    }
}

// Two servers with the same address would take each other's rooms for their own.
TEST_P(FaultsTest, AddressesAreUniqueAndFreedWhenAServerDies) {
    const std::vector<std::string> address{"--address", "ws://a.example/rooms"};
    ServerProcess server(s_database, m_folder, address);
    try {
        const ServerProcess second(s_database, m_folder, address);
        ADD_FAILURE() << "a second server started with the same address";
    } catch (const std::runtime_error& error) {
        EXPECT_NE(std::string(error.what()).find("already has the address ws://a.example/rooms"), std::string::npos)
            << error.what();
    }
    const ServerProcess other(s_database, m_folder, {"--address", "ws://b.example/rooms"});
    server.Kill();
    EXPECT_NO_THROW(ServerProcess(s_database, m_folder, address));
}

INSTANTIATE_BOTH_DATABASES(FaultsTest);

TEST(DamagedDatabaseTest, PublicServersDontReplaceItAndExplainWhatToDo) {
    const TemporaryFolder folder;
    const std::string file = (folder / "server.db").string(), text(20000, 'x');
    std::ofstream(file) << text;
    try {
        const ServerProcess server("sqlite3://" + file, folder, {"--home", folder.string()});
        ADD_FAILURE() << "the server started with a damaged database";
    } catch (const std::runtime_error& error) {
        EXPECT_NE(std::string(error.what()).find(file + " is damaged"), std::string::npos) << error.what();
        EXPECT_NE(std::string(error.what()).find("restore a backup"), std::string::npos) << error.what();
    }
    EXPECT_EQ(Files::Read(file), text);
    EXPECT_FALSE(std::filesystem::exists(file + ".damaged"));
}

// Typically root has restored a backup, and the server runs as another user.
TEST(DamagedDatabaseTest, AFileOfAnotherUserIsExplained) {
    if (getuid() != 0) GTEST_SKIP() << "needs two users";
    const TemporaryFolder folder;
    std::filesystem::permissions(folder, std::filesystem::perms{0755});
    const std::string file = (folder / "server.db").string(), told = (folder / "told").string();
    std::ofstream(file) << "a backup";
    std::filesystem::permissions(file, std::filesystem::perms{0600});
    std::ofstream output(told);
    const pid_t process = fork();
    if (process == 0) {
        constexpr uid_t NOBODY = 65534;
        if (setuid(NOBODY) == 0) output << Sqlite("sqlite3://" + file, false).AccessProblem() << std::flush;
        _exit(0);
    }
    waitpid(process, nullptr, 0);
    const std::string text = Files::Read(told).value_or("");
    EXPECT_TRUE(text.starts_with(file + " belongs to root, and this server runs as nobody: chown ")) << text;
}

// The command of the README that copies the accounts of a single server into a shared database.
std::string CopyCommand(const std::string& file, const std::string& database) {
    std::ifstream readme(Resources::FindFile("config/settings.json")->parent_path() / "../../server/README.md");
    std::string line;
    while (std::getline(readme, line) && line.find(" .dump | ") == std::string::npos) {
    }
    const auto replace = [&line](std::string_view part, const std::string& by) {
        const size_t found = line.find(part);
        if (found == std::string::npos) throw std::runtime_error("the README has changed: " + line);
        line.replace(found, part.size(), by);
    };
    replace("sudo ", "");
    replace("/var/lib/veldaria-server/server.db", file);
    replace("postgresql://game@db.example/game", "'" + database.substr(database.find("host=")) + "'");
    return line;
}

// Without the copy, the first players to arrive would begin anew there.
TEST(MovedServerTest, WaitsForTheAccountsAndKeepsThem) {
    if (!PostgresServer::IsInstalled()) GTEST_SKIP() << "a package is missing: see tools/packages-development.txt";
    const TemporaryFolder folder;
    const std::string file = (folder / "server.db").string(), anna = "anna-0123456789-anna", name = R"(Zoë O'\n"日本)";
    std::string token;
    {
        const ServerProcess single("sqlite3://" + file, folder);
        token = TokenOf(single.Address(), anna);
        EXPECT_TRUE(Ask(single.Address(), "setName", {{"token", token}, {"name", name}}).contains("result"));
    }
    const std::string database = PostgresServer::Instance().FreshDatabase();
    const std::vector<std::string> home{"--home", folder.string()};
    try {
        const ServerProcess tooEarly(database, folder, home);
        ADD_FAILURE() << "the server started without the accounts";
    } catch (const std::runtime_error& error) {
        EXPECT_NE(std::string(error.what()).find("has no accounts yet, but " + file), std::string::npos)
            << error.what();
    }
    ASSERT_EQ(std::system(CopyCommand(file, database).c_str()), 0);
    const ServerProcess shared(database, folder, home);
    const JsonValue answer = Ask(shared.Address(), "login", {{"token", token}, {"dID", anna}});
    EXPECT_EQ(answer["result"]["User"]["n"], name) << answer.dump();
}

// As "sqlite3 FILE '.backup COPY'" does.
void CopyWithSqlite(const std::filesystem::path& file, const std::filesystem::path& copy) {
    using namespace sqlite_api;
    sqlite3 *from = nullptr, *to = nullptr;
    sqlite3_open(file.c_str(), &from);
    sqlite3_open(copy.c_str(), &to);
    sqlite3_backup* const backup = sqlite3_backup_init(to, "main", from, "main");
    EXPECT_EQ(sqlite3_backup_step(backup, -1), SQLITE_DONE);
    sqlite3_backup_finish(backup);
    sqlite3_close(from);
    sqlite3_close(to);
}

// The file holds the secret that signs tokens.
TEST(DatabaseFileTest, OnlyItsOwnerCanReadIt) {
    const TemporaryFolder folder;
    const auto permissions = [&folder](const char* name) {
        return static_cast<int>(std::filesystem::status(folder / name).permissions());
    };
    const std::string database = "sqlite3://" + (folder / "test.db").string();
    const mode_t before = umask(022);
    {
        const ServerProcess server(database, folder);
    }
    EXPECT_EQ(permissions("test.db"), 0600);
    for (const char* name : {"test.db", "test.db-wal"}) {
        if (Files::Exists(folder / name)) std::filesystem::permissions(folder / name, std::filesystem::perms{0644});
    }
    const ServerProcess server(database, folder);
    umask(before);
    for (const char* name : {"test.db", "test.db-wal", "test.db-shm"}) EXPECT_EQ(permissions(name), 0600) << name;
}

// Operators copy a backup over the file, while the log of the killed server still lies beside it.
TEST(DatabaseFileTest, ABackupCanReplaceItAfterACrash) {
    for (const bool isRunning : {false, true}) {
        SCOPED_TRACE(isRunning ? "backup by SQLite while the server runs" : "copy of the file of a stopped server");
        const TemporaryFolder folder;
        const std::filesystem::path file = folder / "test.db", copy = folder / "copy.db";
        const std::string database = "sqlite3://" + file.string(), anna = "anna-0123456789-anna";
        const auto rename = [&](const ServerProcess& server, const char* name) {
            const std::string token = TokenOf(server.Address(), anna);
            EXPECT_TRUE(Ask(server.Address(), "setName", {{"token", token}, {"name", name}}).contains("result"));
        };
        {
            ServerProcess server(database, folder);
            rename(server, "Before");
            if (isRunning) CopyWithSqlite(file, copy);
            server.Signal(SIGTERM);
            EXPECT_EQ(server.Wait(), 0);
        }
        if (!isRunning) std::filesystem::copy_file(file, copy);
        {
            ServerProcess server(database, folder);
            rename(server, "After");
            server.Kill();
        }
        ASSERT_GT(std::filesystem::file_size(folder / "test.db-wal"), 0u);
        std::filesystem::copy_file(copy, file, std::filesystem::copy_options::overwrite_existing);
        const ServerProcess server(database, folder);
        const JsonValue fields{{"token", TokenOf(server.Address(), anna)}, {"dID", anna}};
        EXPECT_EQ(Ask(server.Address(), "login", fields)["result"]["User"]["n"], "Before");
        EXPECT_EQ(server.CountInLog("test.db was replaced"), 1) << server.LogText();
    }
}

class UpdatedServerTest : public DatabaseTest {
protected:
    // As another server does, which may be of another version.
    void HandOver(const std::string& version, const std::string& room, const std::string& state) const {
        const bool isPostgres = GetParam() == "PostgreSQL";
        const std::string now = isPostgres ? "extract(epoch from now())" : "unixepoch()";
        const std::string row =
            fmt::format("insert into rooms_handed_over values ('{}', '{}', '{}', {})", version, room, state, now);
        if (isPostgres) return PostgresServer::Instance().Execute(s_database, row);
        soci::session("sqlite3", "db=" + (m_folder / "test.db").string() + " timeout=60") << row;
    }
};

TEST_P(UpdatedServerTest, ARoomThatCantBeContinuedCanBeOpenedAgain) {
    // The clocks of servers may differ: only that of the database tells how old the room is.
    if (GetParam() == "PostgreSQL") PostgresServer::Instance().SetClockBack(s_database);
    const ServerProcess server(s_database, m_folder);
    Player player;
    player.Connect(server.Rooms());
    ASSERT_TRUE(WaitUntil([&] { return player.m_client.IsReady(); }));
    HandOver(std::string("1") + Room::JUDGED, "match", "{}");
    player.m_client.Return("match");
    ASSERT_TRUE(WaitUntil([&] { return player.l_log.size() == 2; }));
    EXPECT_EQ(player.TakeLog(), "ready | join: none");
    EXPECT_EQ(server.CountInLog("can't continue a room of the previous server"), 1);
    player.m_client.Create("match", true);
    EXPECT_TRUE(WaitUntil([&] { return player.m_client.IsInRoom(); }));
}

INSTANTIATE_BOTH_DATABASES(UpdatedServerTest);

class LostDatabaseTest : public FaultsTest {};

TEST_P(LostDatabaseTest, OpenRoomsContinueAndNewOnesWorkAgainLater) {
    ServerProcess server(s_database, m_folder);
    std::vector<Player> players(2), others(1);
    ASSERT_TRUE(EnterAll(players, server, "room"));
    ASSERT_TRUE(ConnectAll(others, server));
    for (Player& player : players) player.l_log.clear();

    PostgresServer::Instance().Stop();
    others[0].l_log.clear();
    others[0].m_client.Create("new", true);
    ASSERT_TRUE(WaitUntil([&] { return !others[0].l_log.empty(); }));
    EXPECT_EQ(others[0].TakeLog(), "create: unavailable");
    players[1].m_client.Send(0, 0, "x");
    players[0].m_client.Set("Open", true);
    ASSERT_TRUE(WaitUntil([&] { return players[0].l_log.size() == 2 && players[1].l_log.size() == 1; }));

    PostgresServer::Instance().Start();
    ASSERT_TRUE(WaitUntil([&] {  // the room is listed again, with the properties that changed meanwhile
        if (others[0].m_client.IsReady()) others[0].m_client.JoinRandom();
        return others[0].m_client.IsInRoom();
    }));
    EXPECT_EQ(others[0].m_client.RoomName(), "room");
}

// A load balancer must let them through, although nobody else can play.
TEST_P(LostDatabaseTest, PlayersCanReturnToTheirMatch) {
    const ServerProcess server(s_database, m_folder);
    std::vector<Player> players(2);
    ASSERT_TRUE(EnterAll(players, server, "match") && StartMatch(players));
    PostgresServer::Instance().Stop();
    ASSERT_TRUE(WaitUntil([&] { return Health(server).find("unavailable") != std::string::npos; }));
    EXPECT_TRUE(IsHealthy(server));

    RoomClient& lost = players[1].m_client;
    lost.Disconnect();
    ASSERT_TRUE(WaitUntil([&] { return !lost.IsConnected(); }));
    players[1].Connect(server.Rooms());
    ASSERT_TRUE(WaitUntil([&] { return lost.IsReady(); }));
    lost.Return("match");
    EXPECT_TRUE(WaitForAll(players));
    for (Player& player : players) player.m_client.Leave();
    EXPECT_TRUE(WaitUntil([&] { return !IsHealthy(server); }));
    PostgresServer::Instance().Start();
}

// While the database hangs, requests fail quickly with "unavailable", and the server can still shut down.
TEST_P(LostDatabaseTest, AHangingDatabaseCountsAsUnavailable) {
    ServerProcess server(s_database, m_folder);
    std::vector<Player> players(1);
    ASSERT_TRUE(ConnectAll(players, server));
    const auto create = [&players] {
        players[0].l_log.clear();
        players[0].m_client.Create("", true);
        return WaitUntil([&] { return !players[0].l_log.empty(); });
    };
    EXPECT_NE(Health(server).find(R"("database":"available")"), std::string::npos);

    PostgresServer::Instance().Freeze(true);
    EXPECT_TRUE(create());
    EXPECT_EQ(players[0].TakeLog(), "create: unavailable");
    EXPECT_EQ(Ask(server.Address(), "getToken", {{"dID", "anna-0123456789-anna"}})["error"], "unavailable");
    EXPECT_NE(Health(server).find(R"("database":"unavailable")"), std::string::npos);
    EXPECT_NE(Health(server).find("503"), std::string::npos) << "new players can't log in";
    PostgresServer::Instance().Freeze(false);
    ASSERT_TRUE(WaitUntil([&] { return create() && players[0].m_client.IsInRoom(); }));

    players[0].m_client.Leave();
    ASSERT_TRUE(WaitUntil([&] { return players[0].m_client.IsReady(); }));
    PostgresServer::Instance().Freeze(true);
    server.Signal(SIGTERM);
    EXPECT_TRUE(WaitUntil([&] { return server.HasEnded(); }));
    PostgresServer::Instance().Freeze(false);
}

// Another client's lock makes the accounts unavailable, but not the rooms.
TEST_P(LostDatabaseTest, ALockedTableIsReportedWhileRoomsContinue) {
    ServerProcess server(s_database, m_folder);
    soci::session other("postgresql", s_database.substr(s_database.find("//") + 2));
    other << "begin";
    other << "lock table accounts";
    std::vector<Player> players(2);
    EXPECT_EQ(Ask(server.Address(), "getToken", {{"dID", "anna-0123456789-anna"}})["error"], "unavailable");
    EXPECT_NE(Health(server).find(R"("database":"unavailable")"), std::string::npos);
    EXPECT_TRUE(EnterAll(players, server, "room"));
    other << "rollback";
    EXPECT_TRUE(WaitUntil([&] { return Health(server).find(R"("database":"available")") != std::string::npos; }));
    EXPECT_FALSE(TokenOf(server.Address(), "anna-0123456789-anna").empty());
}

INSTANTIATE_TEST_SUITE_P(Databases, LostDatabaseTest, testing::Values("PostgreSQL"));

TEST(OwnServerTest, TenStartedAtOnceLeaveOneThatExitsWhenUnused) {
    const TemporaryFolder folder;
    const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "server";
    std::vector<pid_t> processes;
    for (int i = 0; i < 10; ++i) {
        processes.push_back(fork());
        if (processes.back() == 0) {
            execl(program.c_str(), "server", "--own", folder.c_str(), nullptr);
            _exit(127);
        }
    }
    int ended = 0, failed = 0;
    const auto takeLeave = [&] {
        std::erase_if(processes, [&](pid_t process) {
            int state = 0;
            if (waitpid(process, &state, WNOHANG) != process) return false;
            ++ended;
            failed += state != 0;
            return true;
        });
        return ended;
    };
    ASSERT_TRUE(WaitUntil([&] { return takeLeave() == 9 && std::filesystem::exists(folder / "address"); }));
    std::string address;
    std::ifstream(folder / "address") >> address;
    {
        Player player;
        player.Connect("ws" + address.substr(4) + "/rooms");
        ASSERT_TRUE(WaitUntil([&] { return player.m_client.IsReady(); }));
        PollFor(11);
        EXPECT_TRUE(player.m_client.IsReady());  // the server keeps running while a client is connected
    }
    ASSERT_TRUE(WaitUntil([&] { return takeLeave() == 10; }, 30));
    EXPECT_EQ(failed, 0);
    EXPECT_FALSE(std::filesystem::exists(folder / "address"));
}

}  // namespace
