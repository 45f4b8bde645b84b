#include "tests/trial/matches/Scenario.h"

#include "tests/support/BusyThreads.h"

#include <algorithm>
#include <csignal>
#include <fstream>
#include <iostream>
#include <thread>

#include <unistd.h>

namespace fs = std::filesystem;
using nlohmann::json;

void Expect(bool isSo, const std::string& what) {
    if (!isSo) throw std::runtime_error("expected: " + what);
    std::cout << "    " << what << '\n';
}

// --- A player

Player::Player(GameProcess::Options options, std::string name) : s_name(std::move(name)) {
    options.d_now = 1'700'000'000;
    options.b_isOffline = false;
    m_game = std::make_unique<GameProcess>(options);
    m_game->Ask("frames 60");
    for (const char* field : {"b_showedTutorial true", "SelectedDefaultMap true", "b_pendingTheme false"}) {
        m_game->Ask(fmt::format("set {}{}", PLAYER_PATH, field));
    }
    m_game->Ask(fmt::format("set {}s_name {}", PLAYER_PATH, s_name));
}

std::string Player::View() {
    m_game->Send(fmt::format("call {}.UIController.currentView", SCREENS_PATH));
    const json answer = m_game->Read();
    if (answer.is_null()) throw std::runtime_error("the game of " + s_name + " has ended");
    return answer.value("result", std::string());
}

bool Player::Plays() {
    const json match = Match();
    return match["started"] == true && match["countdown"] == 0.0 && match["time"] > 0.0;
}

std::string Player::Board(int seat) {
    const json match = Match();
    for (const json& board : match["boards"]) {
        if (board["seat"] == seat) return board["rows"];
    }
    return {};
}

std::string Player::DialogText() {
    return m_game->Get(fmt::format("{}/Popup/Root/Plate/Text.LocalizedLabel.text", SCREENS_PATH));
}

// --- The scenario

ServerProcess& Scenario::Server() {
    if (!m_server) {
        m_server = std::make_unique<ServerProcess>("sqlite3://" + (m_folder / "scenario.db").string(), m_folder);
    }
    return *m_server;
}

void Scenario::ReplaceServer() {
    const std::string port = Server().Address().substr(Server().Address().rfind(':') + 1);
    m_server->Signal(SIGTERM);  // kills a server that is already ending
    const int code = m_server->Wait();
    if (code != 0 && code != -SIGTERM) throw std::runtime_error("the server has failed: " + m_server->LogText());
    m_server = std::make_unique<ServerProcess>("sqlite3://" + (m_folder / "scenario.db").string(), m_folder,
                                               std::vector<std::string>{"--port", port});
}

bool Scenario::HasServerDropped() const {
    return m_server && m_server->CountInLog("impossible by now") + m_server->CountInLog("leaves out") > 0;
}

Player& Scenario::AddPlayer(const std::string& name) {
    auto line = std::make_unique<StallingProxy>(Server().Address());
    Player& player = AddPlayer(name, {{"server", {{"address", line->Address()}}}});
    d_proxies[&player] = std::move(line);
    return player;
}

Player& Scenario::AddPlayer(const std::string& name, const json& settings) {
    fs::create_directories(m_folder / name);
    std::ofstream(m_folder / name / "settings.json") << settings;
    l_players.push_back(std::make_unique<Player>(GameProcess::Options{.m_dataFolder = m_folder / name}, name));
    return *l_players.back();
}

// The servers of driven games without settings are in the folder for temporary files.
Player& Scenario::AddNewcomer(const std::string& name, std::vector<std::string> launcher) {
    const fs::path home = m_folder / name;
    fs::create_directories(home);
    launcher.insert(launcher.end(),
                    {"env", "--unset=XDG_DATA_HOME", "HOME=" + home.string(), "TMPDIR=" + home.string()});
    l_players.push_back(std::make_unique<Player>(
        GameProcess::Options{.m_dataFolder = home / ".local/share/veldaria", .l_launcher = launcher}, name));
    return *l_players.back();
}

void Scenario::LeaveOut(const std::string& what) {
    std::cout << "    NOT TESTED: " << what << '\n';
    b_hasLeftOut = true;
}

void Scenario::Step(int frames) {
    const bool swipes = b_isSwiping && ++i_steps % 12 == 0;
    const double frameSeconds = FrameSeconds(frames);
    for (const auto& player : l_players) {
        if (IsRunning(*player))
            player->Game().Send(swipes ? "swipe " + RandomDirection()
                                       : fmt::format("frames {} {}", frames, frameSeconds));
    }
    for (const auto& player : l_players) {
        if (IsRunning(*player) && player->Game().Read().is_null())
            throw std::runtime_error("the game of " + player->Name() + " has ended");
    }
    d_time += frames * frameSeconds;
    m_clock.Set(d_time);
    if (b_isWatching) CheckBoards();
    const auto pause = b_isRealTime ? std::chrono::milliseconds(frames * 1000 / 60) : std::chrono::milliseconds(1);
    std::this_thread::sleep_until(m_stepStart + pause);
    if (b_isWatching) WaitForThreads();
}

// In real time, each step shows the players as much time as the one before it took. Boards are compared in short
// frames.
double Scenario::FrameSeconds(int frames) {
    constexpr double FRAME_SECONDS = 1 / 60.0, MAX_FRAME_SECONDS = 0.1;
    const auto now = std::chrono::steady_clock::now();
    const std::chrono::duration<double> took = now - std::exchange(m_stepStart, now);
    if (!b_isRealTime || b_isWatching) return FRAME_SECONDS;
    return std::clamp(took.count() / frames, FRAME_SECONDS, MAX_FRAME_SECONDS);
}

// Otherwise, seconds could pass for the players before the server has answered once. Messages go from one process to
// another, so nobody may be busy twice in a row.
void Scenario::WaitForThreads() {
    const auto isAnyoneBusy = [this] {
        return HasBusyThread(getpid(), gettid()) || (m_server && HasBusyThread(m_server->Process())) ||
               std::ranges::any_of(l_players, [](const auto& player) {
                   return player->IsThere() && HasBusyThread(player->Game().Process());
               });
    };
    WaitWhile([&isAnyoneBusy, quiet = 0]() mutable {
        quiet = isAnyoneBusy() ? 0 : quiet + 1;
        return quiet < 2;
    });
}

void Scenario::Stall(const std::vector<Player*>& players, bool on) {
    for (const Player* player : players) d_proxies.at(player)->Stall(on);
}

void Scenario::Wait(double seconds) {
    for (const double end = d_time + seconds; d_time < end;) Step();
}

double Scenario::WaitUntil(const std::string& what, const std::function<bool()>& isSo, double most) {
    const double start = d_time;
    while (!isSo()) {
        if (d_time > start + most) throw std::runtime_error("timed out waiting until " + what + Views());
        Step(4);
        WaitForThreads();
    }
    std::cout << fmt::format("    {}, after {:.1f} s\n", what, d_time - start);
    return d_time - start;
}

double Scenario::WaitForView(Player& player, const std::string& view, double most) {
    return WaitUntil(player.Name() + " sees " + view, [&] { return player.View() == view; }, most);
}

void Scenario::WaitForViews(const std::vector<Player*>& players, const std::string& view, double most) {
    for (Player* player : players) WaitForView(*player, view, most);
}

// For a second after a question has appeared, it ignores Enter if the previous press was Enter, too.
void Scenario::Confirm(const std::vector<Player*>& players) {
    WaitForViews(players, "Popup");
    Wait(2);
    for (Player* player : players) player->Game().Ask("key Enter");
}

// --- Boards

// Nobody drops out, because the players' boards are emptied in time: in a round, they get five buildings and a few
// stones. Now and then a player merges to level 7, so that something flies to the others.
void Scenario::PlayFor(double seconds) {
    constexpr double ROUND_SECONDS = 2;
    constexpr int ROUNDS_PER_TOWER = 16;
    b_isSwiping = true;
    for (const double end = d_time + seconds; d_time < end;) {
        const char* const corner = ++i_rounds % ROUNDS_PER_TOWER == 0 ? "6,6" : "1,0";
        for (const auto& player : l_players) {
            if (!IsRunning(*player) || player->View() != "Game_mp") continue;
            player->Game().Ask(fmt::format("board {},0,0/0,0,0,0/0,0,0,0/0,0,0,1", corner));
            EmptyBoardsOfAbsent(*player);
        }
        Wait(std::min(ROUND_SECONDS, end - d_time));
    }
    b_isSwiping = b_isWatching;
}

// While a player's line stalls, the host's computer moves their board.
void Scenario::EmptyBoardsOfAbsent(Player& host) {
    const json match = host.Match();
    for (const json& board : match["boards"]) {
        const int seat = board["seat"];
        const auto isTheirs = [&](const auto& player) {
            return player.get() != &host && SeatOf(match, player->Name()) == seat;
        };
        if (board["runsHere"] == true && std::ranges::any_of(l_players, isTheirs))
            host.Game().Ask(fmt::format("match empty {}", seat));
    }
}

void Scenario::WatchBoards(bool on) {
    d_offMatSince.clear();
    b_isSwiping = on;
    if (std::exchange(b_isWatching, on) == on) return;
    if (on) return m_watch.Resume();
    const BoardsWatch::Lag& longest = m_watch.Longest();
    Expect(longest.d_seconds < 0.6,
           fmt::format("copies of boards lagged for {:.2f} s at most {}", longest.d_seconds, longest.s_where));
}

std::string Scenario::RandomDirection() {
    static constexpr std::array WAYS{"up", "left", "up", "left", "down", "right"};
    return WAYS[std::uniform_int_distribution<size_t>(0, WAYS.size() - 1)(m_dice)];
}

void Scenario::CheckBoards() {
    std::map<std::string, json> answers;
    for (const auto& player : l_players) {
        if (IsRunning(*player)) answers[player->Name()] = player->Match();
    }
    m_watch.Update(d_time, answers);
    for (const auto& [name, match] : answers) CheckMats(name, match);
}

// Boards may be off their mats briefly during an exchange and at the start of a match.
void Scenario::CheckMats(const std::string& name, const json& match) {
    constexpr double MAX_MAT_OFFSET = 20, FLIGHT = 1;  // units, seconds
    if (match["boards"].size() != 4) throw std::runtime_error(name + " doesn't see four boards" + Views());
    const auto isOut = [&](const json& player) { return player["s_name"] == name && player["b_finished"] == true; };
    if (std::ranges::any_of(match["players"], isOut)) return;  // this player sees the result instead of the table
    for (const json& board : match["boards"]) {
        const std::pair<std::string, int> place{name, board["seat"]};
        const bool lies = !board["offMat"].is_null() && board["offMat"] < MAX_MAT_OFFSET;
        const double since = d_offMatSince.try_emplace(place, d_time).first->second;
        if (lies) d_offMatSince.erase(place);
        if (lies || d_time - since < FLIGHT) continue;
        throw std::runtime_error(fmt::format("for {}, the board of seat {} is off its mat by {}{}", name, place.second,
                                             board["offMat"].dump(), Views()));
    }
}

std::string Scenario::Views() {
    std::string views;
    for (const auto& player : l_players) {
        if (!IsRunning(*player)) continue;
        const std::string view = player->View();
        views += fmt::format("; {} sees {}", player->Name(), view == "Popup" ? player->DialogText() : view);
    }
    return views;
}

// --- Navigation

void Scenario::OpenMultiplayer(Player& player) {
    player.Game().Ask("tap 95 202");  // "Multiplayer", on the title
    WaitForView(player, "MP_Main");
}

void Scenario::GoToLobby(Player& player, Type type, const std::string& number) {
    player.Call(fmt::format("{}.Main_Next {}", MENUS_PATH, static_cast<int>(type)));
    Wait(0.6);
    GoOnToLobby(player, number);
}

void Scenario::GoOnToLobby(Player& player, const std::string& number) {
    player.Call(fmt::format("{}.Char_SkinSelect", MENUS_PATH));
    Wait(0.6);
    player.Call(fmt::format("{}.Skin_ToLobby s1_1", MENUS_PATH));
    Wait(0.6);
    if (!number.empty()) player.Call(fmt::format("{}.Join_Confirm {}", MENUS_PATH, number));
    WaitForView(player, "MP_Lobby");
}

void Scenario::EnterNumber(Player& player, const std::string& number) {
    player.Call(fmt::format("{}.Main_Next {}", MENUS_PATH, static_cast<int>(Type::Join)));
    Wait(0.6);
    player.Call(fmt::format("{}.Char_SkinSelect", MENUS_PATH));
    Wait(0.6);
    player.Call(fmt::format("{}.Skin_ToLobby s1_1", MENUS_PATH));
    Wait(0.6);
    player.Call(fmt::format("{}.Join_Confirm {}", MENUS_PATH, number));
}

std::string Scenario::NumberOfRoom(Player& player) {
    WaitUntil("the room has a number", [&] { return player.Game().Ask("room")["state"] == "Joined"; });
    return player.Game().Ask("room")["room"];
}

// --- Matches

int SeatOf(const json& match, const std::string& name) {
    for (const json& player : match["players"]) {
        if (player["s_name"] == name) return player["i_index"];
    }
    return 0;
}
std::string Names(const json& match) {
    std::map<int, std::string> names;
    for (const json& player : match["players"]) names[player["i_index"]] = player["s_name"];
    std::string text;
    for (const auto& [seat, name] : names) text += fmt::format("{}{}", text.empty() ? "" : ", ", name);
    return text;
}
int CountAI(const json& match) {
    return static_cast<int>(
        std::ranges::count_if(match["players"], [](const json& one) { return one["b_AI"] == true; }));
}

void LoseAll(Scenario& scenario, const std::vector<Player*>& players, int winner) {
    for (int seat = 4; seat >= 1; --seat) {
        for (Player* player : players) {
            const json match = player->Match();
            for (const json& board : match["boards"]) {
                if (seat == winner || board["seat"] != seat || board["runsHere"] != true) continue;
                player->Game().Ask(fmt::format("match lose {}", seat));
                scenario.Wait(0.2);
            }
        }
    }
}

void EmptyBoards(const std::vector<Player*>& players) {
    for (Player* player : players) {
        const json match = player->Match();
        for (const json& board : match["boards"]) {
            if (board["runsHere"] == true) player->Game().Ask(fmt::format("match empty {}", board["seat"].get<int>()));
        }
    }
}

Friends OpenPrivateRoom(Scenario& scenario) {
    Player& ann = scenario.AddPlayer("Ann");
    return OpenPrivateRoom(scenario, ann, scenario.AddPlayer("Bob"));
}
Friends OpenPrivateRoom(Scenario& scenario, Player& ann, Player& bob) {
    Friends both{ann, bob, {}};
    scenario.OpenMultiplayer(both.ann);
    scenario.OpenMultiplayer(both.bob);
    scenario.GoToLobby(both.ann, Type::Host);
    both.s_roomNumber = scenario.NumberOfRoom(both.ann);
    scenario.GoToLobby(both.bob, Type::Join, both.s_roomNumber);
    scenario.WaitUntil("both see each other", [&] {
        return both.ann.Match()["players"].size() == 2 && both.bob.Match()["players"].size() == 2;
    });
    return both;
}
Player& AddFriend(Scenario& scenario, const Friends& both, const std::string& name) {
    Player& player = scenario.AddPlayer(name);
    scenario.OpenMultiplayer(player);
    scenario.GoToLobby(player, Type::Join, both.s_roomNumber);
    scenario.WaitUntil(name + " has a seat",
                       [&] { return SeatOf(both.ann.Match(), name) > 0 && SeatOf(player.Match(), name) > 0; });
    return player;
}
void Start(Scenario& scenario, const Friends& both) {
    both.ann.Call(fmt::format("{}.Lobby_Start", MENUS_PATH));
    scenario.WaitUntil("both play", [&] { return both.ann.Plays() && both.bob.Plays(); });
}

void VoteForRematch(Scenario& scenario, const std::vector<Player*>& players) {
    scenario.WaitForViews(players, "MP_Result");
    scenario.Wait(4);
    for (Player* player : players) player->Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
}
