// Complete games, each a process of its own, play matches over a real server: from the title screen through a match to
// the rematch, and back again after a player or a connection fails. During matches no copy of a board may lag behind
// its owner's for long.
//
//   build/development/whole_games [SCENARIO...]     default: all; "list" prints the scenarios

#include "tests/server/support/ServerProcess.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/trial/BoardsWatch.h"
#include "tests/trial/GameProcess.h"

#include <algorithm>
#include <csignal>
#include <fstream>
#include <functional>
#include <iostream>
#include <map>
#include <memory>
#include <random>
#include <thread>

namespace {

namespace fs = std::filesystem;
using nlohmann::json;

constexpr const char *SCREENS = "MP/ThemeScreens/Screens", *MENUS = "MP/ThemeScreens/Screens/Match.UIController_MP",
                     *ROOM = "MP/Net.NetRoomHandler", *PLAYER = "Data.PlayerDataController.data.";

void Expect(bool isSo, const std::string& what) {
    if (!isSo) throw std::runtime_error("expected: " + what);
    std::cout << "    " << what << '\n';
}

enum class Type { Public, Join, Host };  // how a player enters a match

// A player with a game process and data folder of their own.
class Player {
public:
    Player(const fs::path& folder, const std::string& settings, std::string name) : s_name(std::move(name)) {
        fs::create_directories(folder / s_name);
        std::ofstream(folder / s_name / "settings.json") << settings;
        m_game = std::make_unique<GameProcess>(
            GameProcess::Options{.m_dataFolder = folder / s_name, .d_now = 1'700'000'000, .b_isOffline = false});
        m_game->Ask("frames 60");
        for (const char* field : {"b_showedTutorial true", "SelectedDefaultMap true", "b_pendingTheme false"}) {
            m_game->Ask(fmt::format("set {}{}", PLAYER, field));
        }
        m_game->Ask(fmt::format("set {}s_name {}", PLAYER, s_name));
    }

    GameProcess& Game() { return *m_game; }
    const std::string& Name() const { return s_name; }
    bool IsThere() const { return m_game != nullptr; }
    void Kill() { m_game.reset(); }

    // Empty until the scene of matches is loaded.
    std::string View() {
        m_game->Send(fmt::format("call {}.UIController.currentView", SCREENS));
        const json answer = m_game->Read();
        if (answer.is_null()) throw std::runtime_error("the game of " + s_name + " has ended");
        return answer.value("result", std::string());
    }
    json Call(const std::string& method) { return m_game->Ask("call " + method)["result"]; }
    void Tap(const std::string& place) { m_game->Ask(fmt::format("tap {}/{}", SCREENS, place)); }
    json Match() { return m_game->Ask("match"); }

private:
    std::string s_name;
    std::unique_ptr<GameProcess> m_game;
};

class Evening {
public:
    explicit Evening(fs::path folder) : m_folder(std::move(folder)) {}

    ServerProcess& Server() {
        if (!m_server) {
            m_server = std::make_unique<ServerProcess>("sqlite3://" + (m_folder / "evening.db").string(), m_folder);
        }
        return *m_server;
    }
    void StopServer() { m_server.reset(); }  // the next server loads the same database
    Player& Sit(const std::string& name) { return Sit(name, {{"server", {{"address", Server().Address()}}}}); }
    Player& Sit(const std::string& name, const json& settings) {
        l_players.push_back(std::make_unique<Player>(m_folder, settings.dump(), name));
        return *l_players.back();
    }
    const fs::path& Folder() const { return m_folder; }

    // All processes run their frames in parallel.
    void Step(int frames = 2) {
        const bool swipes = b_isWatching && ++i_steps % 12 == 0;
        for (const auto& player : l_players) {
            if (IsRunning(*player)) player->Game().Send(swipes ? "swipe " + Way() : fmt::format("frames {}", frames));
        }
        for (const auto& player : l_players) {
            if (IsRunning(*player) && player->Game().Read().is_null())
                throw std::runtime_error("the game of " + player->Name() + " has ended");
        }
        d_time += frames / 60.0;
        if (b_isWatching) Watch();
        const auto frame = b_isPaced ? std::chrono::milliseconds(frames * 1000 / 60) : std::chrono::milliseconds(1);
        std::this_thread::sleep_until(std::max(m_stepped + frame, m_stepped));
        m_stepped = std::chrono::steady_clock::now();
    }
    // Runs frames in real time. Needed where the server's clock and the players' clocks must agree.
    void KeepPace(bool on) { b_isPaced = on; }
    void Wait(double seconds) {
        for (const double end = d_time + seconds; d_time < end;) Step();
    }
    // Returns how long it took.
    double Until(const std::string& what, const std::function<bool()>& isSo, double most = 30) {
        const double start = d_time;
        while (!isSo()) {
            if (d_time > start + most) throw std::runtime_error("timed out waiting until " + what + Views());
            Step(4);
        }
        std::cout << fmt::format("    {}, after {:.1f} s\n", what, d_time - start);
        return d_time - start;
    }
    double UntilView(Player& player, const std::string& view, double most = 30) {
        return Until(
            player.Name() + " sees " + view, [&] { return player.View() == view; }, most);
    }

    void Freeze(const Player& player, bool on) { on ? m_frozen = &player : m_frozen = nullptr; }
    void WatchBoards(bool on) {
        d_astray.clear();
        if (std::exchange(b_isWatching, on) == on || on) return;
        const BoardsWatch::Lag& longest = m_watch.Longest();
        Expect(longest.d_seconds < 0.6,
               fmt::format("copies of boards lagged for {:.2f} s at most {}", longest.d_seconds, longest.s_where));
    }

    // --- Navigation

    void OpenMultiplayer(Player& player) {
        player.Game().Ask("tap 95 202");  // "Multiplayer", on the title
        UntilView(player, "MP_Main");
    }
    void GoToLobby(Player& player, Type type, const std::string& number = {}) {
        player.Call(fmt::format("{}.Main_Next {}", MENUS, static_cast<int>(type)));
        Wait(0.6);
        GoOnToLobby(player, number);
    }
    void GoOnToLobby(Player& player, const std::string& number = {}) {
        player.Call(fmt::format("{}.Char_SkinSelect", MENUS));
        Wait(0.6);
        player.Call(fmt::format("{}.Skin_ToLobby s1_1", MENUS));
        Wait(0.6);
        if (!number.empty()) player.Call(fmt::format("{}.Join_Confirm {}", MENUS, number));
        UntilView(player, "MP_Lobby");
    }
    std::string NumberOfRoom(Player& player) {
        Until("the room has a number", [&] { return player.Game().Ask("room")["state"] == "Joined"; });
        return player.Game().Ask("room")["room"];
    }

private:
    std::string Way() {
        static constexpr std::array WAYS{"up", "left", "up", "left", "down", "right"};
        return WAYS[std::uniform_int_distribution<size_t>(0, WAYS.size() - 1)(m_dice)];
    }
    bool IsRunning(const Player& player) const { return player.IsThere() && &player != m_frozen; }
    void Watch() {
        std::map<std::string, json> answers;
        for (const auto& player : l_players) {
            if (IsRunning(*player)) answers[player->Name()] = player->Match();
        }
        m_watch.Look(d_time, answers);
        for (const auto& [name, match] : answers) CheckMats(name, match);
    }
    // Checks that each board lies on its mat. Boards may be off it briefly during an exchange and at the start of a
    // match.
    void CheckMats(const std::string& name, const json& match) {
        constexpr double SHAKEN = 20, FLIGHT = 1;  // units, seconds
        if (match["boards"].size() != 4) throw std::runtime_error(name + " doesn't see four boards");
        const auto isOut = [&](const json& player) { return player["s_name"] == name && player["b_finished"] == true; };
        if (std::ranges::any_of(match["players"], isOut)) return;  // this player sees the result instead of the table
        for (const json& board : match["boards"]) {
            const std::pair<std::string, int> place{name, board["seat"]};
            const bool lies = !board["offMat"].is_null() && board["offMat"] < SHAKEN;
            const double since = d_astray.try_emplace(place, d_time).first->second;
            if (lies) d_astray.erase(place);
            if (lies || d_time - since < FLIGHT) continue;
            throw std::runtime_error(fmt::format("for {}, the board of seat {} is off its mat by {}{}", name,
                                                 place.second, board["offMat"].dump(), Views()));
        }
    }
    std::string Views() {
        std::string views;
        for (const auto& player : l_players) {
            if (IsRunning(*player)) views += fmt::format("; {} sees {}", player->Name(), player->View());
        }
        return views;
    }

    fs::path m_folder;
    std::unique_ptr<ServerProcess> m_server;
    std::vector<std::unique_ptr<Player>> l_players;
    const Player* m_frozen = nullptr;
    BoardsWatch m_watch;
    // The time since which a player (name) has seen a board (seat) off its mat.
    std::map<std::pair<std::string, int>, double> d_astray;
    bool b_isWatching = false, b_isPaced = false;
    int i_steps = 0;
    std::mt19937 m_dice{std::random_device()()};
    std::chrono::steady_clock::time_point m_stepped = std::chrono::steady_clock::now();
    double d_time = 0;
};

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
bool Plays(Player& player) {
    const json match = player.Match();
    return match["started"] == true && match["countdown"] == 0.0 && match["time"] > 0.0;
}
// Each board is lost in the process that runs it; the players' own boards last.
void LoseAll(Evening& evening, const std::vector<Player*>& players, int winner) {
    for (int seat = 4; seat >= 1; --seat) {
        for (Player* player : players) {
            const json match = player->Match();
            for (const json& board : match["boards"]) {
                if (seat == winner || board["seat"] != seat || board["runsHere"] != true) continue;
                player->Game().Ask(fmt::format("match lose {}", seat));
                evening.Wait(0.2);
            }
        }
    }
}

struct Friends {
    Player &ann, &bob;
    std::string s_number;
};
Friends Meet(Evening& evening) {
    Friends both{evening.Sit("Ann"), evening.Sit("Bob"), {}};
    evening.OpenMultiplayer(both.ann);
    evening.OpenMultiplayer(both.bob);
    evening.GoToLobby(both.ann, Type::Host);
    both.s_number = evening.NumberOfRoom(both.ann);
    evening.GoToLobby(both.bob, Type::Join, both.s_number);
    evening.Until("both see each other",
                  [&] { return both.ann.Match()["players"].size() == 2 && both.bob.Match()["players"].size() == 2; });
    return both;
}
void Start(Evening& evening, const Friends& both) {
    both.ann.Call(fmt::format("{}.Lobby_Start", MENUS));
    evening.Until("both play", [&] { return Plays(both.ann) && Plays(both.bob); });
}

// --- Scenarios

void Rematch(Evening& evening) {
    const Friends both = Meet(evening);
    Start(evening, both);
    const std::string names = Names(both.ann.Match());
    evening.WatchBoards(true);
    evening.Wait(20);
    evening.WatchBoards(false);
    LoseAll(evening, {&both.ann, &both.bob}, 1);
    evening.UntilView(both.ann, "MP_Result");
    evening.UntilView(both.bob, "MP_Result");
    evening.Wait(4);
    both.ann.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    evening.Wait(2);
    Expect(both.ann.View() == "MP_Result", "one vote alone doesn't start a rematch");
    both.bob.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    evening.UntilView(both.ann, "Game_mp", 5);
    evening.UntilView(both.bob, "Game_mp", 5);
    Expect(Names(both.bob.Match()) == names, "everybody has the same seat: " + names);
    evening.Until("both play again", [&] { return Plays(both.ann) && Plays(both.bob); });
    LoseAll(evening, {&both.ann, &both.bob}, 2);
    evening.UntilView(both.ann, "MP_Result");
    evening.UntilView(both.bob, "MP_Result");
    evening.Wait(4);
    both.ann.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    evening.Wait(1);
    both.bob.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Home");
    evening.Until("Ann is back on the title screen", [&] { return both.ann.Game().Ask("board")["state"] == "Start"; });
}

// Four humans, so each sees three small boards. One of them reconnects during the second match.
void ThreeMatches(Evening& evening) {
    const Friends both = Meet(evening);
    const std::vector<Player*> all{&both.ann, &both.bob, &evening.Sit("Cleo"), &evening.Sit("Dan")};
    for (size_t i = 2; i < all.size(); ++i) {
        evening.OpenMultiplayer(*all[i]);
        evening.GoToLobby(*all[i], Type::Join, both.s_number);
    }
    const auto allPlay = [&all] { return std::ranges::all_of(all, [](Player* player) { return Plays(*player); }); };
    for (int round = 1; round <= 3; ++round) {
        evening.Until(fmt::format("all play match {}", round), allPlay);
        evening.WatchBoards(true);
        evening.Wait(6);
        if (round == 2) {
            evening.WatchBoards(false);
            both.bob.Game().Ask("room cut");
            evening.UntilView(both.bob, "Popup");
            evening.Wait(2);
            both.bob.Game().Ask("key Enter");
            evening.UntilView(both.bob, "Game_mp", 9);
            evening.Wait(0.3);
            evening.WatchBoards(true);
            evening.Wait(6);
        }
        evening.WatchBoards(false);
        if (round == 3) return;
        LoseAll(evening, all, round);
        for (Player* player : all) evening.UntilView(*player, "MP_Result");
        evening.Wait(4);
        for (Player* player : all) player->Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
        for (Player* player : all) evening.UntilView(*player, "Game_mp", 5);
    }
}

void LateHuman(Evening& evening) {
    Player &ann = evening.Sit("Ann"), &bob = evening.Sit("Bob");
    evening.KeepPace(true);
    evening.OpenMultiplayer(ann);
    evening.OpenMultiplayer(bob);
    bob.Call(fmt::format("{}.Main_Next 0", MENUS));
    evening.Wait(0.6);
    bob.Call(fmt::format("{}.Char_SkinSelect", MENUS));
    evening.Wait(0.6);
    evening.GoToLobby(ann, Type::Public);
    evening.Until("the countdown runs", [&] { return ann.Game().Get(fmt::format("{}.f_readyStart", ROOM)) > 0.0; });
    const json before = ann.Match();
    Expect(CountAI(before) == 3, "with Ann: " + Names(before));
    bob.Call(fmt::format("{}.Skin_ToLobby s1_1", MENUS));
    evening.Until(
        "Bob has a seat", [&] { return SeatOf(ann.Match(), "Bob") > 0; }, 5);
    const json after = ann.Match();
    Expect(SeatOf(after, "Bob") == 4 && CountAI(after) == 2,
           "Bob replaces the last computer opponent: " + Names(after));
    evening.Until("both play", [&] { return Plays(ann) && Plays(bob); });
    Expect(Names(ann.Match()) == Names(bob.Match()), "both see the same players");
    const double apart = std::abs(ann.Match()["time"].get<double>() - bob.Match()["time"].get<double>());
    Expect(apart < 1, fmt::format("they began {:.2f} s apart", apart));
    evening.WatchBoards(true);
    evening.Wait(15);
    evening.WatchBoards(false);
}

void HostLostInLobby(Evening& evening) {
    const Friends both = Meet(evening);
    both.ann.Kill();
    evening.Until("Bob is alone", [&] { return both.bob.Match()["players"].size() == 1; });
    Expect(both.bob.Match()["host"] == true, "Bob is host");
    evening.Wait(1);
    both.bob.Tap("Match/MP_Lobby/Root/Body/Fit/Side/Host/Start");
    evening.Until("Bob plays", [&] { return Plays(both.bob); });
}

void HostLostInCountdown(Evening& evening) {
    Player &ann = evening.Sit("Ann"), &bob = evening.Sit("Bob");
    evening.OpenMultiplayer(ann);
    evening.OpenMultiplayer(bob);
    evening.GoToLobby(ann, Type::Public);
    evening.GoToLobby(bob, Type::Public);
    evening.Until("the countdown runs", [&] { return ann.Game().Get(fmt::format("{}.f_readyStart", ROOM)) > 0.0; });
    ann.Kill();
    evening.Until("Bob plays against three", [&] { return Plays(bob) && CountAI(bob.Match()) == 3; });
}

void HostLostInMatch(Evening& evening) {
    const Friends both = Meet(evening);
    Start(evening, both);
    evening.Wait(3);
    both.ann.Kill();
    evening.Until("Bob runs all boards", [&] {
        const json match = both.bob.Match();
        return std::ranges::all_of(match["boards"], [](const json& board) { return board["runsHere"] == true; });
    });
    const std::string before = both.bob.Match()["boards"].dump();
    evening.Wait(5);
    Expect(both.bob.Match()["boards"].dump() != before, "the match goes on");
    LoseAll(evening, {&both.bob}, 1);
    evening.UntilView(both.bob, "MP_Result");
}

// The new host also leads the rematch; a computer opponent replaces the player who dropped out.
void HostLostBeforeRematch(Evening& evening) {
    const Friends both = Meet(evening);
    Player& cleo = evening.Sit("Cleo");
    evening.OpenMultiplayer(cleo);
    evening.GoToLobby(cleo, Type::Join, both.s_number);
    evening.Until("three players are in the room", [&] { return cleo.Match()["players"].size() == 3; });
    Start(evening, both);
    both.ann.Kill();
    evening.Until("Bob is host", [&] { return both.bob.Match()["host"] == true; });
    LoseAll(evening, {&both.bob, &cleo}, 4);
    for (Player* player : {&both.bob, &cleo}) evening.UntilView(*player, "MP_Result");
    evening.Wait(4);
    for (Player* player : {&both.bob, &cleo}) player->Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    evening.UntilView(cleo, "Game_mp", 5);
    evening.Until("both play again", [&] { return Plays(both.bob) && Plays(cleo); });
    Expect(SeatOf(cleo.Match(), "Ann") == 0 && CountAI(cleo.Match()) == 2, "without Ann: " + Names(cleo.Match()));
}

void Minimise(Evening& evening, Player& player, double seconds) {
    player.Game().Ask("pause");
    evening.KeepPace(true);  // the connection's timeout runs in real time
    evening.Wait(seconds);
    evening.KeepPace(false);
    player.Game().Ask("resume");
}

// Once during the match and once during the vote on a rematch.
void MinimisedAndBack(Evening& evening) {
    const Friends both = Meet(evening);
    Start(evening, both);
    evening.Wait(2);
    Minimise(evening, both.bob, 5);
    for (int i = 0; i < 30; ++i) {
        if (both.bob.View() != "Game_mp") throw std::runtime_error("Bob sees " + both.bob.View());
        evening.Step();
    }
    Expect(true, "Bob returns to the same match");
    evening.WatchBoards(true);
    evening.Wait(10);
    evening.WatchBoards(false);
    LoseAll(evening, {&both.ann, &both.bob}, 1);
    for (Player* player : {&both.ann, &both.bob}) evening.UntilView(*player, "MP_Result");
    evening.Wait(4);
    both.ann.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    Minimise(evening, both.bob, 5);
    evening.Wait(2);
    Expect(both.ann.View() == "MP_Result" && both.bob.View() == "MP_Result", "Ann has waited, and Bob may still vote");
    both.bob.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    for (Player* player : {&both.ann, &both.bob}) evening.UntilView(*player, "Game_mp", 5);
    evening.Until("both play again", [&] { return Plays(both.ann) && Plays(both.bob); });
    Expect(SeatOf(both.ann.Match(), "Bob") > 0 && CountAI(both.ann.Match()) == 2, "both play as humans");
    evening.WatchBoards(true);
    evening.Wait(5);
    evening.WatchBoards(false);
}

// Against computer opponents alone, no other client keeps the room open.
void MinimisedAlone(Evening& evening) {
    Player& ann = evening.Sit("Ann");
    evening.OpenMultiplayer(ann);
    evening.GoToLobby(ann, Type::Host);
    evening.NumberOfRoom(ann);
    evening.Until("Ann has a seat", [&] { return ann.Match()["players"].size() == 1; });
    ann.Call(fmt::format("{}.Lobby_Start", MENUS));
    evening.Until("Ann plays", [&] { return Plays(ann); });
    Minimise(evening, ann, 5);
    evening.Wait(2);
    Expect(ann.View() == "Game_mp" && Plays(ann), "the match goes on");
    LoseAll(evening, {&ann}, 1);
    evening.UntilView(ann, "MP_Result");
    evening.Wait(4);
    ann.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    evening.UntilView(ann, "Game_mp", 5);
    evening.Until("Ann plays again", [&] { return Plays(ann); });
}

// A player vanishes during the vote. The others wait for them, then there is no rematch.
void HostLostInVote(Evening& evening) {
    const Friends both = Meet(evening);
    Start(evening, both);
    LoseAll(evening, {&both.ann, &both.bob}, 1);
    evening.UntilView(both.bob, "MP_Result");
    evening.Wait(4);
    both.ann.Kill();
    evening.Wait(1);
    Expect(both.bob.View() == "MP_Result", "Bob still sees the ranking");
    both.bob.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    evening.Wait(10);
    Expect(both.bob.View() == "MP_Result", "the room waits for Ann");
    evening.Until("Bob is back on the title screen", [&] { return both.bob.Game().Ask("board")["state"] == "Start"; });
    evening.UntilView(both.bob, "Popup", 3);  // tells who has left
}

// Bob loses the connection while Ann plays on. He returns to the same board.
void ComesBack(Evening& evening) {
    const Friends both = Meet(evening);
    Start(evening, both);
    evening.Wait(8);
    const auto own = [](Player& player, int seat) {
        const json match = player.Match();
        for (const json& board : match["boards"]) {
            if (board["seat"] == seat) return board["rows"].get<std::string>();
        }
        return std::string();
    };
    const std::string before = own(both.bob, 2);
    both.bob.Game().Ask("room cut");
    evening.UntilView(both.bob, "Popup");
    evening.Wait(2);
    std::cout << "    Bob's board, and Ann's copy of it:\n" << before << '\n' << own(both.ann, 2) << '\n';
    both.bob.Game().Ask("key Enter");
    const double took = evening.UntilView(both.bob, "Game_mp", 9);
    Expect(took < 5, "reconnected in time");
    evening.Wait(0.3);
    for (int seat = 1; seat <= 4; ++seat) {
        if (own(both.ann, seat) == own(both.bob, seat)) continue;
        std::cout << fmt::format("    seat {} still differs:\n{}\n{}\n", seat, own(both.ann, seat),
                                 own(both.bob, seat));
    }
    evening.WatchBoards(true);
    evening.Wait(20);
    evening.WatchBoards(false);
}

// The host's process hangs: the connection stays open, but no messages come.
void HostIsSilent(Evening& evening) {
    const Friends both = Meet(evening);
    Start(evening, both);
    evening.Wait(2);
    both.bob.Game().Ask("room cut");
    evening.UntilView(both.bob, "Popup");
    evening.Wait(1);
    evening.Freeze(both.ann, true);
    both.bob.Game().Ask("key Enter");
    evening.Wait(0.5);
    const double took = evening.UntilView(both.bob, "Popup", 12) + 0.5;
    Expect(took > 4.5 && took < 6, "the popup appears after 5 s");
    evening.Wait(6);
    both.bob.Game().Ask("key Escape");
    evening.UntilView(both.bob, "MP_Main");
    evening.Wait(5);
    Expect(both.bob.View() == "MP_Main", "the popup appears only once");
}

void RoomIsSilent(Evening& evening) {
    const Friends both = Meet(evening);
    Start(evening, both);
    evening.Wait(2);
    evening.Server().Signal(SIGSTOP);
    both.bob.Game().Ask("room cut");
    evening.UntilView(both.bob, "Popup");
    evening.Wait(1);
    both.bob.Game().Ask("key Enter");
    evening.Wait(0.5);
    const double took = evening.UntilView(both.bob, "Popup", 12) + 0.5;
    Expect(took > 7.5 && took < 9, "the popup appears after 8 s");
    both.bob.Game().Ask("key Escape");
    evening.UntilView(both.bob, "MP_Main");
    evening.Server().Signal(SIGCONT);
    evening.Wait(3);
    Expect(both.bob.View() == "MP_Main", "a late response has no effect");
}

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
void TenStart(Evening& evening) {
    const fs::path folder = evening.Folder() / "server";
    const auto servers = [&folder] { return ServersOf(folder).size(); };
    std::vector<Player*> players;
    for (int i = 0; i < 10; ++i) {
        players.push_back(&evening.Sit(fmt::format("Player{}", i), {{"server", {{"folder", folder.string()}}}}));
    }
    for (Player* player : players) player->Game().Ask("tap 95 202");
    evening.Until("ten games are logged in", [&] {
        return std::ranges::all_of(players, [](Player* player) { return player->View() == "MP_Main"; });
    });
    Expect(servers() == 1, "there is one server");
    const std::string room = players[0]->Game().Ask("room host")["room"];
    for (size_t i = 1; i < players.size(); ++i) {
        if (players[i]->Game().Ask("room join " + room)["players"].size() != 2)
            throw std::runtime_error("the room doesn't have two players");
        players[i]->Game().Ask("room leave");
        evening.Step();
    }
    Expect(true, "all players could join room " + room);
    for (Player* player : players) player->Kill();
    std::this_thread::sleep_for(std::chrono::seconds(5));
    Expect(servers() == 1, "the server waits for players to return");
    std::this_thread::sleep_for(std::chrono::seconds(8));
    Expect(servers() == 0, "the server has exited");
}

// A classic game is paused meanwhile and must survive.
void TenMatches(Evening& evening) {
    constexpr int MATCHES = 10;
    Player& ann = evening.Sit("Ann");
    ann.Game().Ask("call SP/Session.GameController.Play false");
    for (const char* way : {"up", "left", "up", "right", "down", "left"}) {
        ann.Game().Ask(fmt::format("swipe {}", way));
        evening.Wait(0.5);
    }
    const json before = ann.Game().Ask("board");
    ann.Game().Ask("call SP/ThemeScreens/Screens.UIController.Game_Home");
    evening.Wait(2);
    evening.OpenMultiplayer(ann);
    evening.GoToLobby(ann, Type::Public);
    for (int i = 1; i <= MATCHES; ++i) {
        evening.Until(fmt::format("match {} begins", i), [&] { return Plays(ann); });
        evening.Wait(2);
        LoseAll(evening, {&ann}, 1);
        evening.UntilView(ann, "MP_Result_Place");
        for (const char* next : {"MP_Result", "MP_Result_Lvl", "MP_Result_Char"}) {
            for (int tries = 0; tries < 12 && ann.View() != next; ++tries) {
                evening.Wait(0.5);
                ann.Game().Ask("key Enter");
                evening.Wait(0.2);
            }
            Expect(ann.View() == next, next);
        }
        evening.Wait(5);
        ann.Tap("Match/MP_Result_Char/Root/Body/Fit/Side/Offer/No");
        evening.Wait(1);
        std::cout << fmt::format("    {} MB\n", ann.Game().Megabytes());
        ann.Tap(fmt::format("Match/MP_Result_Char/Root/Body/Fit/Side/Next/{}", i == MATCHES ? "Home" : "Again"));
        if (i == MATCHES) break;
        evening.UntilView(ann, "MP_Char");
        evening.GoOnToLobby(ann);
    }
    evening.Wait(2);
    ann.Game().Ask("call SP/Session.GameController.Play false");
    evening.Wait(1);
    const json after = ann.Game().Ask("board");
    Expect(after["ids"] == before["ids"] && after["score"] == before["score"], "the classic game is unchanged");
    ann.Game().Ask("swipe up");
    ann.Game().Ask("swipe left");
    evening.Wait(1);
    Expect(ann.Game().Ask("board")["ids"] != before["ids"], "the classic game continues");
}

// A match without other humans leaves its room, and the local server exits 10 s later, possibly at the very moment the
// match ends.
void ServerHasLeft(Evening& evening) {
    Player& ann = evening.Sit("Ann", {{"server", {{"folder", (evening.Folder() / "server").string()}}}});
    evening.KeepPace(true);
    evening.OpenMultiplayer(ann);
    for (const double seconds : {3.6, 3.8, 4.0, 4.2, 8.0}) {
        evening.GoToLobby(ann, Type::Public);
        evening.Until("the match begins", [&] { return Plays(ann); });
        evening.Wait(seconds);
        LoseAll(evening, {&ann}, 1);
        evening.UntilView(ann, "MP_Result_Place");
        evening.Wait(7);
        Expect(ann.View() == "MP_Result_Place", fmt::format("the result was saved after a match of {} s", seconds));
        ann.Game().Ask("tap 13 29");  // Home
        evening.Wait(1.5);
        evening.OpenMultiplayer(ann);
    }
}

// Rewards won while no server is running are credited as soon as a server is back.
void ServerStopsBeforeTheEnd(Evening& evening) {
    Player& ann = evening.Sit("Ann");
    evening.OpenMultiplayer(ann);
    evening.GoToLobby(ann, Type::Public);
    evening.Until("the match begins", [&] { return Plays(ann); });
    evening.Wait(6);  // without other humans the match leaves its room
    evening.StopServer();
    LoseAll(evening, {&ann}, 1);
    evening.UntilView(ann, "Popup", 40);
    evening.Wait(1);
    ann.Game().Ask(fmt::format("shot {}", (fs::temp_directory_path() / "whole-games-popup.png").string()));
    ann.Game().Ask("key Enter");
    evening.UntilView(ann, "MP_Main");
    ann.Kill();

    Player& again = evening.Sit("Ann");
    again.Game().Ask("key Escape");  // closes the daily presents
    evening.Wait(1);
    evening.OpenMultiplayer(again);
    evening.Until("the account has 1,100 coins", [&] { return again.Game().Ask("account login")["coins"] == 1100; });
    Expect(again.Game().Ask("account")["name"] == "Ann", "the account has her name");
}

// The local server's data was damaged while the game was closed.
void ServerIsBroken(Evening& evening) {
    const fs::path folder = evening.Folder() / "server", file = folder / "server.db";
    const std::pair<const char*, std::function<void()>> WAYS[]{
        {"overwritten", [&] { std::fstream(file) << std::string(100, 'x'); }},
        {"halved", [&] { fs::resize_file(file, fs::file_size(file) / 2); }},
        {"a folder", [&] { fs::remove(file), fs::create_directory(file); }},
        {"away", [&] { fs::remove(file); }},
    };
    const json settings{{"server", {{"folder", folder.string()}}}};
    Player* ann = &evening.Sit("Ann", settings);
    evening.OpenMultiplayer(*ann);
    for (const auto& [how, damage] : WAYS) {
        ann->Game().Ask("account battle c1");
        const json before = ann->Game().Ask("account finish 1");
        if (!ann->Game().QuitInOrder()) throw std::runtime_error("the game didn't exit cleanly");
        ann->Kill();
        for (const pid_t server : ServersOf(folder)) kill(server, SIGTERM);
        while (!ServersOf(folder).empty()) std::this_thread::sleep_for(std::chrono::milliseconds(10));
        damage();
        ann = &evening.Sit("Ann", settings);
        ann->Game().Ask("key Escape");  // closes the daily presents
        evening.Wait(1);
        evening.OpenMultiplayer(*ann);
        const json after = ann->Game().Ask("account login");
        Expect(after["coins"] == before["coins"] && after["coins"] > 0,
               fmt::format("{} coins are there, though the file is {}", after["coins"].dump(), how));
    }
}

// Coins earned in matches pay for a character once, and the server keeps it.
void Purchases(Evening& evening) {
    Player& ann = evening.Sit("Ann");
    evening.OpenMultiplayer(ann);
    json account;
    for (int wins = 0; wins < 40; ++wins) {
        ann.Game().Ask("account battle c1");
        account = ann.Game().Ask("account finish 1");
        if (account["coins"] >= 13000) break;
    }
    std::cout << fmt::format("    {} coins, {} experience\n", account["coins"].dump(),
                             account["characters"]["c1"]["exp"].dump());
    ann.Call(fmt::format("{}.Main_Next 0", MENUS));
    evening.Wait(1);
    ann.Game().Ask("key Enter");  // ends the tutorial
    evening.Wait(1);
    const char* side = "Match/MP_Char/Root/Body/Fit/Side/";
    ann.Tap(fmt::format("{}LevelUp/Button", side));
    evening.Wait(2);
    const json risen = ann.Game().Ask("account");
    Expect(risen["characters"]["c1"]["level"] == 2 && risen["coins"] == account["coins"].get<int>() - 3000,
           "Hathren was upgraded for 3,000 coins");
    ann.Game().Ask("tap 112 187");  // the fourth character in the carousel
    evening.Wait(1);
    for (int i = 0; i < 5; ++i) ann.Game().Send(fmt::format("tap {}/{}Unlock/Button", SCREENS, side));
    for (int i = 0; i < 5; ++i) ann.Game().Read();
    evening.Wait(3);
    const json bought = ann.Game().Ask("account login");
    Expect(bought["characters"].contains("c4") && bought["coins"] == risen["coins"].get<int>() - 10000,
           "Renkin was bought once for 10,000 coins, despite five clicks");
}

const std::vector<std::pair<std::string, void (*)(Evening&)>> EVENINGS = {
    {"rematch", Rematch},
    {"three-matches", ThreeMatches},
    {"late", LateHuman},
    {"host-lobby", HostLostInLobby},
    {"host-countdown", HostLostInCountdown},
    {"host-match", HostLostInMatch},
    {"host-rematch", HostLostBeforeRematch},
    {"host-vote", HostLostInVote},
    {"back", ComesBack},
    {"minimised", MinimisedAndBack},
    {"minimised-alone", MinimisedAlone},
    {"silent-host", HostIsSilent},
    {"silent-room", RoomIsSilent},
    {"ten-games", TenStart},
    {"ten-matches", TenMatches},
    {"server-left", ServerHasLeft},
    {"server-stopped", ServerStopsBeforeTheEnd},
    {"server-broken", ServerIsBroken},
    {"purchases", Purchases},
};

bool Spend(const std::string& name, void (*evening)(Evening&)) {
    const TemporaryFolder folder;
    std::cout << name << '\n';
    bool isRight = false;
    try {
        Evening one(folder);
        evening(one);
        isRight = true;
    } catch (const std::exception& problem) {
        std::cout << "    FAILED: " << problem.what() << '\n';
    }
    return isRight;
}

}  // namespace

int main(int count, char** words) {
    std::signal(SIGPIPE, SIG_IGN);
    std::cout << std::unitbuf;
    const std::vector<std::string> wanted(words + 1, words + count);
    bool isRight = true;
    for (const auto& [name, evening] : EVENINGS) {
        if (wanted == std::vector<std::string>{"list"})
            std::cout << name << '\n';
        else if (wanted.empty() || std::ranges::find(wanted, name) != wanted.end())
            isRight &= Spend(name, evening);
    }
    return isRight ? 0 : 1;
}
