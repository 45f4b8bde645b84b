#pragma once

#include "tests/server/support/ServerProcess.h"
#include "tests/server/support/TrialClock.h"
#include "tests/trial/BoardsWatch.h"
#include "tests/trial/GameProcess.h"
#include "tests/trial/matches/StallingProxy.h"

#include <chrono>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <random>
#include <string>
#include <vector>

// Paths of the driver's commands
inline constexpr const char *SCREENS_PATH = "MP/ThemeScreens/Screens", *ROOM_PATH = "MP/Net.NetRoomHandler",
                            *MENUS_PATH = "MP/ThemeScreens/Screens/Match.UIController_MP",
                            *PLAYER_PATH = "Data.PlayerDataController.data.";

// Prints what was expected, or ends the scenario if it isn't so.
void Expect(bool isSo, const std::string& what);

enum class Type { Public, Join, Host };  // how a player enters a match

// A player with a game process and data folder of their own.
class Player {
public:
    Player(GameProcess::Options options, std::string name);

    GameProcess& Game() { return *m_game; }
    const std::string& Name() const { return s_name; }
    bool IsThere() const { return m_game != nullptr; }
    void Kill() { m_game.reset(); }

    std::string View();  // empty until the scene of matches is loaded
    nlohmann::json Call(const std::string& method) { return m_game->Ask("call " + method)["result"]; }
    void Tap(const std::string& place) { m_game->Ask(fmt::format("tap {}/{}", SCREENS_PATH, place)); }
    nlohmann::json Match() { return m_game->Ask("match"); }
    bool Plays();                 // the countdown of a match is over
    std::string Board(int seat);  // as this player sees it
    std::string DialogText();     // the text of the open dialog

private:
    std::string s_name;
    std::unique_ptr<GameProcess> m_game;
};

// A server, the games of several players, and the time that passes for all of them.
class Scenario {
public:
    explicit Scenario(std::filesystem::path folder) : m_folder(std::move(folder)), m_clock(m_folder) {}

    ServerProcess& Server();
    void StopServer() { m_server.reset(); }      // the next server loads the same database
    void ReplaceServer();                        // as an update does
    bool HasServerDropped() const;               // an honest message, or ended an honest player's board
    Player& AddPlayer(const std::string& name);  // with a line to the server of their own
    Player& AddPlayer(const std::string& name, const nlohmann::json& settings);
    // Has just installed the game: with a home folder of their own, and without settings. The launcher begins the
    // command that starts it.
    Player& AddNewcomer(const std::string& name, std::vector<std::string> launcher);
    const std::filesystem::path& Folder() const { return m_folder; }
    // Tells what can't be tested on this system. ctest shows such scenarios as skipped.
    void LeaveOut(const std::string& what);
    bool HasLeftOut() const { return b_hasLeftOut; }

    void Step(int frames = 2);  // all processes run their frames in parallel
    // Runs frames in real time. Needed where the server's clock and the players' clocks must agree. On a busy machine,
    // frames get longer, as those of real games do.
    void UseRealTime(bool on) { b_isRealTime = on; }
    void Wait(double seconds);
    // Returns how long it took.
    double WaitUntil(const std::string& what, const std::function<bool()>& isSo, double most = 30);
    double WaitForView(Player& player, const std::string& view, double most = 30);
    void WaitForViews(const std::vector<Player*>& players, const std::string& view, double most = 30);
    void Confirm(const std::vector<Player*>& players);  // wait until they are asked something, and press Enter

    void Freeze(const Player& player, bool on) { on ? m_frozen = &player : m_frozen = nullptr; }
    void Stall(const std::vector<Player*>& players, bool on);  // their lines hold all bytes
    void WatchBoards(bool on);                                 // meanwhile all players swipe
    void PlayFor(double seconds);

    // --- Navigation
    void OpenMultiplayer(Player& player);
    void GoToLobby(Player& player, Type type, const std::string& number = {});
    void GoOnToLobby(Player& player, const std::string& number = {});
    void EnterNumber(Player& player, const std::string& number);  // on the screen "Join a room"
    std::string NumberOfRoom(Player& player);

private:
    std::string RandomDirection();
    void EmptyBoardsOfAbsent(Player& host);
    bool IsRunning(const Player& player) const { return player.IsThere() && &player != m_frozen; }
    double FrameSeconds(int frames);  // the length of each frame of the next step
    void WaitForThreads();            // until no game and no server computes
    void CheckBoards();
    void CheckMats(const std::string& name, const nlohmann::json& match);
    std::string Views();

    std::filesystem::path m_folder;
    TrialClock m_clock;
    std::unique_ptr<ServerProcess> m_server;
    std::map<const Player*, std::unique_ptr<StallingProxy>> d_proxies;
    std::vector<std::unique_ptr<Player>> l_players;
    const Player* m_frozen = nullptr;
    BoardsWatch m_watch;
    // The time since which a player (name) has seen a board (seat) off its mat.
    std::map<std::pair<std::string, int>, double> d_offMatSince;
    bool b_isWatching = false, b_isSwiping = false, b_isRealTime = false, b_hasLeftOut = false;
    int i_steps = 0, i_rounds = 0;
    std::mt19937 m_dice{std::random_device()()};
    std::chrono::steady_clock::time_point m_stepStart = std::chrono::steady_clock::now();
    double d_time = 0;
};

// --- What the driver's command "match" tells
int SeatOf(const nlohmann::json& match, const std::string& name);  // 0: none
std::string Names(const nlohmann::json& match);                    // in the order of seats
int CountAI(const nlohmann::json& match);

// --- Friends in a private room; Ann is its host
struct Friends {
    Player &ann, &bob;
    std::string s_roomNumber;
};
Friends OpenPrivateRoom(Scenario& scenario);
Friends OpenPrivateRoom(Scenario& scenario, Player& ann, Player& bob);
Player& AddFriend(Scenario& scenario, const Friends& both, const std::string& name);
void Start(Scenario& scenario, const Friends& both);
// Each board is lost in the process that runs it; the players' own boards last. 0: nobody wins.
void LoseAll(Scenario& scenario, const std::vector<Player*>& players, int winner);
// So that their match lasts although they don't swipe.
void EmptyBoards(const std::vector<Player*>& players);
void VoteForRematch(Scenario& scenario, const std::vector<Player*>& players);  // waits for the ranking first

// The scenarios of a file, by name
using Scenarios = std::vector<std::pair<std::string, void (*)(Scenario&)>>;
Scenarios MatchScenarios();
Scenarios LossScenarios();
Scenarios StallScenarios();
Scenarios ServerScenarios();
Scenarios HomeScenarios();
Scenarios OlderScenarios();
