// Servers start, stop and fail; accounts survive it.
#include "server/rooms/OlderServer.h"
#include "tests/server/support/PostgresServer.h"
#include "tests/trial/matches/Scenario.h"

#include <algorithm>
#include <array>
#include <csignal>
#include <fstream>
#include <iostream>
#include <sstream>
#include <thread>

namespace {

namespace fs = std::filesystem;
using nlohmann::json;

// Returns the servers that games have started for themselves.
std::vector<pid_t> ServersOf(const fs::path& folder) {
    std::vector<pid_t> servers;
    for (const fs::directory_entry& process : fs::directory_iterator("/proc")) {
        std::stringstream words;
        words << std::ifstream(process.path() / "cmdline").rdbuf();
        const bool isOurs = words.str().find("--own" + std::string(1, 0) + folder.string()) != std::string::npos;
        if (isOurs) servers.push_back(std::stoi(process.path().filename()));
    }
    return servers;
}

// Ten games start at the same time and no server is running: they must agree on a single one.
void TenStart(Scenario& scenario) {
    const fs::path folder = scenario.Folder() / "server";
    const auto servers = [&folder] { return ServersOf(folder).size(); };
    std::vector<Player*> players;
    for (int i = 0; i < 10; ++i) {
        players.push_back(&scenario.AddPlayer(fmt::format("Player{}", i), {{"server", {{"folder", folder.string()}}}}));
    }
    for (Player* player : players) player->Game().Ask("tap 95 202");
    scenario.WaitUntil("ten games are logged in", [&] {
        return std::ranges::all_of(players, [](Player* player) { return player->View() == "MP_Main"; });
    });
    Expect(servers() == 1, "there is one server");
    std::string room;
    for (size_t i = 1; i < players.size(); ++i) {
        if (i % 3 ==
            1) {  // after many of one network have left a room, nobody from there can enter it for some seconds
            players[0]->Game().Ask("room leave");
            room = players[0]->Game().Ask("room host")["room"];
        }
        if (players[i]->Game().Ask("room join " + room)["players"].size() != 2)
            throw std::runtime_error("the room doesn't have two players");
        players[i]->Game().Ask("room leave");
        scenario.Step();
    }
    Expect(true, "all players could join the first one");
    for (Player* player : players) player->Kill();
    std::this_thread::sleep_for(std::chrono::seconds(5));
    Expect(servers() == 1, "the server waits for players to return");
    std::this_thread::sleep_for(std::chrono::seconds(8));
    Expect(servers() == 0, "the server has exited");
}

// A match without other humans leaves its room, and the local server exits 10 s later, possibly at the very moment the
// match ends.
void ServerHasLeft(Scenario& scenario) {
    Player& ann = scenario.AddPlayer("Ann", {{"server", {{"folder", (scenario.Folder() / "server").string()}}}});
    scenario.UseRealTime(true);
    scenario.OpenMultiplayer(ann);
    for (const double seconds : {3.6, 3.8, 4.0, 4.2, 8.0}) {
        scenario.GoToLobby(ann, Type::Public);
        scenario.WaitUntil("the match begins", [&] { return ann.Plays(); });
        scenario.Wait(seconds);
        LoseAll(scenario, {&ann}, 1);
        scenario.WaitForView(ann, "MP_Result_Place");
        scenario.Wait(7);
        Expect(ann.View() == "MP_Result_Place", fmt::format("the result was saved after a match of {} s", seconds));
        ann.Game().Ask("tap 13 29");  // Home
        scenario.Wait(1.5);
        scenario.OpenMultiplayer(ann);
    }
}

// Rewards won while no server is running are credited as soon as a server is back.
void ServerStopsBeforeTheEnd(Scenario& scenario) {
    Player& ann = scenario.AddPlayer("Ann");
    scenario.OpenMultiplayer(ann);
    ann.Game().Ask("set Services.ClientServerController.d_name Ann");  // the game has logged in before she had a name
    ann.Game().Ask("call Services.ClientServerController.d_setName");
    scenario.GoToLobby(ann, Type::Public);
    scenario.WaitUntil("the match begins", [&] { return ann.Plays(); });
    scenario.Wait(6);  // without other humans the match leaves its room
    scenario.StopServer();
    LoseAll(scenario, {&ann}, 1);
    scenario.WaitForView(ann, "Popup", 40);
    scenario.Wait(1);
    ann.Game().Ask(fmt::format("shot {}", (fs::temp_directory_path() / "whole-games-popup.png").string()));
    ann.Game().Ask("key Enter");
    scenario.WaitForView(ann, "MP_Main");
    ann.Kill();

    Player& again = scenario.AddPlayer("Ann");
    again.Game().Ask("key Escape");  // closes the daily presents
    scenario.Wait(1);
    scenario.OpenMultiplayer(again);
    scenario.WaitUntil("the account has 1,100 coins",
                       [&] { return again.Game().Ask("account login")["coins"] == 1100; });
    Expect(again.Game().Ask("account")["name"] == "Ann", "the account has her name");
}

// Friends wait for others, who know the number of their room, while the server is updated.
void ServerIsReplaced(Scenario& scenario) {
    scenario.UseRealTime(true);
    const Friends both = OpenPrivateRoom(scenario);
    scenario.ReplaceServer();
    AddFriend(scenario, both, "Cleo");
    Expect(both.ann.View() == "MP_Lobby" && both.bob.View() == "MP_Lobby", "Ann and Bob still wait");
    scenario.WaitUntil("all three see each other", [&] { return both.bob.Match()["players"].size() == 3; });
    Start(scenario, both);
}

long CountTiles(const std::string& board) {
    std::stringstream cells(board);
    long count = 0;
    for (std::string cell; cells >> cell;) count += cell != "." && cell != "/";
    return count;
}

bool IsInMatch(Player& player) {
    return player.Game().Ask("room")["state"] == "Joined" && player.View() == "Game_mp" && player.Plays();
}

// A player who enters a room again gets a new number.
int NumberInRoom(Player& player) { return player.Game().Ask("room")["number"]; }

// After the second signal the server doesn't wait for matches any longer, and the next one continues them.
void UpdateServerInMatch(Scenario& scenario, const Friends& both) {
    const auto countTiles = [&both] { return CountTiles(both.ann.Board(1)) + CountTiles(both.bob.Board(2)); };
    const long before = countTiles();
    scenario.Server().Signal(SIGTERM);
    scenario.WaitUntil("both look for the next server",
                       [&] { return scenario.Server().HasEnded() && !IsInMatch(both.ann) && !IsInMatch(both.bob); });
    scenario.ReplaceServer();
    const double took =
        scenario.WaitUntil("both are back in their match", [&] { return IsInMatch(both.ann) && IsInMatch(both.bob); });
    Expect(took < 4, "before they could get impatient");
    const long after = countTiles();  // stones may have fallen
    Expect(after >= before, fmt::format("both still have their buildings: {}, then {}", before, after));
    scenario.WatchBoards(true);
    scenario.Wait(10);
    scenario.WatchBoards(false);
    LoseAll(scenario, {&both.ann, &both.bob}, 1);
    VoteForRematch(scenario, {&both.ann, &both.bob});
    scenario.WaitForViews({&both.ann, &both.bob}, "Game_mp", 5);
}

// One server is updated while some play and others arrive. Ann and Bob play on; new players don't notice anything.
void ServerIsUpdated(Scenario& scenario) {
    scenario.UseRealTime(true);
    const Friends both = OpenPrivateRoom(scenario);
    Start(scenario, both);
    scenario.Wait(2);
    scenario.Server().Signal(SIGTERM);
    scenario.Wait(1);
    Player& cleo = scenario.AddPlayer("Cleo");
    scenario.OpenMultiplayer(cleo);
    scenario.GoToLobby(cleo, Type::Public);
    scenario.WaitUntil("Cleo, who is new, plays", [&] { return cleo.Plays(); }, 60);
    Expect(both.ann.Plays() && both.bob.Plays(), "Ann and Bob play on");
    UpdateServerInMatch(scenario, both);
}

// Players have updated their games, but the server is still the previous version, until somebody updates it, too.
void ServerIsOlder(Scenario& scenario) {
    setenv(OlderServer::ENVIRONMENT_VARIABLE, "", 1);
    scenario.Server();
    unsetenv(OlderServer::ENVIRONMENT_VARIABLE);
    scenario.UseRealTime(true);
    const Friends both = OpenPrivateRoom(scenario);
    Start(scenario, both);
    scenario.WatchBoards(true);
    scenario.Wait(10);
    scenario.WatchBoards(false);
    both.bob.Game().Ask("room cut");
    scenario.Confirm({&both.bob});
    scenario.WaitForView(both.bob, "Game_mp", 9);
    scenario.Server().Signal(SIGTERM);
    scenario.WaitUntil("the server waits for the match",
                       [&] { return scenario.Server().CountInLog("signal again to stop now") > 0; });
    UpdateServerInMatch(scenario, both);
}

// Two servers with one database, which are updated one after the other. Each player has an address that a load balancer
// leads to one of them.
class TwoServers {
public:
    explicit TwoServers(Scenario& scenario) : m_scenario(scenario) {
        for (int i = 0; i < 2; ++i) Begin(i, "0");
    }

    ServerProcess& At(int i) { return *l_servers[static_cast<size_t>(i)]; }

    Player& AddPlayer(const std::string& name, int server) {
        auto line = std::make_unique<StallingProxy>(At(server).Address());
        Player& player = m_scenario.AddPlayer(name, {{"server", {{"address", line->Address()}}}});
        d_proxies[&player] = std::move(line);
        m_scenario.OpenMultiplayer(player);
        return player;
    }
    void Lead(const Player& player, int server) { d_proxies.at(&player)->LeadTo(At(server).Address()); }

    // Waits until it has stopped by itself.
    void Replace(int i) {
        const std::string port = At(i).Address().substr(At(i).Address().rfind(':') + 1);
        m_scenario.WaitUntil("the old server has stopped", [&] { return At(i).HasEnded(); }, 60);
        if (At(i).Wait() != 0) throw std::runtime_error("the server has failed: " + At(i).LogText());
        Begin(i, port);
    }

private:
    void Begin(int i, const std::string& port) {
        l_servers[static_cast<size_t>(i)] =
            std::make_unique<ServerProcess>(s_database, m_scenario.Folder(), std::vector<std::string>{"--port", port});
    }

    Scenario& m_scenario;
    const std::string s_database = PostgresServer::Instance().FreshDatabase();
    std::array<std::unique_ptr<ServerProcess>, 2> l_servers;
    std::map<const Player*, std::unique_ptr<StallingProxy>> d_proxies;
};

void ServersAreUpdated(Scenario& scenario) {
    if (!PostgresServer::IsInstalled())
        throw std::runtime_error("PostgreSQL is missing: see tools/packages-development.txt");
    constexpr int FIRST = 0, SECOND = 1;
    TwoServers servers(scenario);
    scenario.UseRealTime(true);
    const auto openRoom = [&](const char* host, const char* guest) {
        Friends both{servers.AddPlayer(host, FIRST), servers.AddPlayer(guest, FIRST), {}};
        scenario.GoToLobby(both.ann, Type::Host);
        both.s_roomNumber = scenario.NumberOfRoom(both.ann);
        scenario.GoToLobby(both.bob, Type::Join, both.s_roomNumber);
        scenario.WaitUntil("both see each other", [&] { return both.bob.Match()["players"].size() == 2; });
        return both;
    };
    const Friends playing = openRoom("Ann", "Bob");
    Start(scenario, playing);
    const Friends waiting = openRoom("Cleo", "Dan");

    servers.At(FIRST).Signal(SIGTERM);
    servers.Lead(playing.bob, SECOND);  // the load balancer has noticed it, but not for everybody
    // Eve is led to the server that stops, Finn to the other one.
    Player &eve = servers.AddPlayer("Eve", FIRST), &finn = servers.AddPlayer("Finn", SECOND);
    scenario.GoToLobby(eve, Type::Public);
    scenario.GoToLobby(finn, Type::Join, waiting.s_roomNumber);
    scenario.WaitUntil("Cleo, Dan and Finn wait together", [&] { return waiting.ann.Match()["players"].size() == 3; });
    Start(scenario, waiting);
    scenario.WaitUntil("Eve plays", [&] { return eve.Plays(); });
    eve.Kill();
    finn.Kill();

    playing.bob.Game().Ask("room cut");
    scenario.Confirm({&playing.bob});
    scenario.WaitForView(playing.bob, "Game_mp", 5);
    Expect(playing.ann.Plays() && playing.bob.Plays(), "Bob has lost his line, and is back in his match");
    Expect(!servers.At(FIRST).HasEnded(), "the first server has waited for it");
    EmptyBoards({&waiting.ann, &waiting.bob});

    LoseAll(scenario, {&playing.ann, &playing.bob}, 1);
    scenario.WaitForViews({&playing.ann, &playing.bob}, "MP_Result");
    servers.Replace(FIRST);
    VoteForRematch(scenario, {&playing.ann, &playing.bob});
    scenario.WaitForViews({&playing.ann, &playing.bob}, "Game_mp", 5);
    scenario.WaitUntil("both play again", [&] { return playing.ann.Plays() && playing.bob.Plays(); });
    EmptyBoards({&waiting.ann, &waiting.bob});

    const int numberBefore = NumberInRoom(waiting.bob);
    servers.At(SECOND).Signal(SIGTERM);
    scenario.WaitUntil("the second server waits for its matches",
                       [&] { return servers.At(SECOND).CountInLog("signal again to stop now") > 0; });
    servers.At(SECOND).Signal(SIGTERM);
    servers.Replace(SECOND);
    scenario.WaitUntil("all are back in their matches", [&] {
        // Ann and Bob may already play on the new first server.
        return NumberInRoom(waiting.bob) != numberBefore &&
               std::ranges::all_of(std::array{&playing.ann, &playing.bob, &waiting.ann, &waiting.bob},
                                   [](Player* player) { return IsInMatch(*player); });
    });
    scenario.WatchBoards(true);
    scenario.Wait(10);
    scenario.WatchBoards(false);
}

// The local server's data was damaged while the game was closed.
void ServerIsBroken(Scenario& scenario) {
    const fs::path folder = scenario.Folder() / "server", file = folder / "server.db";
    const std::pair<const char*, std::function<void()>> WAYS[]{
        {"overwritten", [&] { std::fstream(file) << std::string(100, 'x'); }},
        {"halved", [&] { fs::resize_file(file, fs::file_size(file) / 2); }},
        {"a folder", [&] { fs::remove(file), fs::create_directory(file); }},
        {"away", [&] { fs::remove(file); }},
    };
    const json settings{{"server", {{"folder", folder.string()}}}};
    Player* ann = &scenario.AddPlayer("Ann", settings);
    scenario.OpenMultiplayer(*ann);
    for (const auto& [how, damage] : WAYS) {
        ann->Game().Ask("account battle c1");
        const json before = ann->Game().Ask("account finish 1");
        if (!ann->Game().QuitCleanly()) throw std::runtime_error("the game didn't exit cleanly");
        ann->Kill();
        for (const pid_t server : ServersOf(folder)) kill(server, SIGTERM);
        while (!ServersOf(folder).empty()) std::this_thread::sleep_for(std::chrono::milliseconds(10));
        damage();
        ann = &scenario.AddPlayer("Ann", settings);
        ann->Game().Ask("key Escape");  // closes the daily presents
        scenario.Wait(1);
        scenario.OpenMultiplayer(*ann);
        const json after = ann->Game().Ask("account login");
        Expect(after["coins"] == before["coins"] && after["coins"] > 0,
               fmt::format("{} coins are there, though the file is {}", after["coins"].dump(), how));
    }
}

// Coins earned in matches pay for a character once, and the server keeps it.
void Purchases(Scenario& scenario) {
    Player& ann = scenario.AddPlayer("Ann");
    scenario.OpenMultiplayer(ann);
    json account;
    for (int wins = 0; wins < 40; ++wins) {
        ann.Game().Ask("account battle c1");
        account = ann.Game().Ask("account finish 1");
        if (account["coins"] >= 13000) break;
    }
    std::cout << fmt::format("    {} coins, {} experience\n", account["coins"].dump(),
                             account["characters"]["c1"]["exp"].dump());
    ann.Call(fmt::format("{}.Main_Next 0", MENUS_PATH));
    scenario.Wait(1);
    ann.Game().Ask("key Enter");  // ends the tutorial
    scenario.Wait(1);
    const char* side = "Match/MP_Char/Root/Body/Fit/Side/";
    ann.Tap(fmt::format("{}LevelUp/Button", side));
    scenario.Wait(2);
    const json risen = ann.Game().Ask("account");
    Expect(risen["characters"]["c1"]["level"] == 2 && risen["coins"] == account["coins"].get<int>() - 3000,
           "Hathren was upgraded for 3,000 coins");
    ann.Game().Ask("tap 112 187");  // the fourth character in the carousel
    scenario.Wait(1);
    for (int i = 0; i < 5; ++i) ann.Game().Send(fmt::format("tap {}/{}Unlock/Button", SCREENS_PATH, side));
    for (int i = 0; i < 5; ++i) ann.Game().Read();
    scenario.Wait(3);
    const json bought = ann.Game().Ask("account login");
    Expect(bought["characters"].contains("c4") && bought["coins"] == risen["coins"].get<int>() - 10000,
           "Renkin was bought once for 10,000 coins, despite five clicks");
}

}  // namespace

Scenarios ServerScenarios() {
    return {
        {"ten-games", TenStart},
        {"server-left", ServerHasLeft},
        {"server-stopped", ServerStopsBeforeTheEnd},
        {"server-broken", ServerIsBroken},
        {"server-replaced", ServerIsReplaced},
        {"server-updated", ServerIsUpdated},
        {"server-older", ServerIsOlder},
        {"servers-updated", ServersAreUpdated},
        {"purchases", Purchases},
    };
}
