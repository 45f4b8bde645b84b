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

// Paths are the left part of commands to a game. SCREENS, MENUS and ROOM take a dot or slash
// before the rest, as in "{}.Lobby_Start", whereas PLAYER already ends in a dot, so a field name
// follows it directly.
constexpr const char *SCREENS = "MP/ThemeScreens/Screens", *MENUS = "MP/ThemeScreens/Screens/Match.UIController_MP",
                     *ROOM = "MP/Net.NetRoomHandler", *PLAYER = "Data.PlayerDataController.data.";

// A fact that holds is printed as progress. One that doesn't throws, which ends the scenario, and
// Spend prints the message. Expect(true, ...) therefore only reports something that earlier lines
// have already established.
void Expect(bool isSo, const std::string& what) {
    if (!isSo) throw std::runtime_error("expected: " + what);
    std::cout << "    " << what << '\n';
}

// GoToLobby passes the numeric value to Main_Next, so the order matters: Public is 0, Join 1 and
// Host 2. Some scenarios write the 0 for Public directly.
enum class Type { Public, Join, Host };  // how a player enters a match

// A player with a game process and data folder of their own.
class Player {
public:
    Player(const fs::path& folder, const std::string& settings, std::string name) : s_name(std::move(name)) {
        // Succeeds too if the folder exists. A scenario can thus kill a player and sit down
        // another of the same name, who finds the data that the first one left behind.
        fs::create_directories(folder / s_name);
        // The temporary stream is closed at the end of this statement, so the settings are
        // completely on disk before the process starts below.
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
    // Ends the process without any farewell to the room. The Player object stays in its Scenario,
    // so references to it remain valid, but afterwards only Name and IsThere may be used: the
    // other methods need a process.
    void Kill() { m_game.reset(); }

    // Empty until the scene of matches is loaded.
    std::string View() {
        // Send and Read are used singly to tell two cases apart. A null answer means that the
        // process has ended and throws; an answer without a result gives an empty string, so
        // UntilView simply goes on waiting.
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

// Holds the players and, if needed, a server, and drives them all from one thread. Time is counted
// in frames: Step lets every running game advance and adds the frames to d_time, against which
// Wait, Until and the checks of boards measure. The games therefore stand still unless a scenario
// steps or asks them something, and a limit such as 30 s means game time, which passes faster than
// real time unless KeepPace is on.
class Scenario {
public:
    explicit Scenario(fs::path folder) : m_folder(std::move(folder)) {}

    // Started on first use. Sit with a name alone asks for the address and so starts it; a
    // scenario that passes its own settings gets no server from here, and its games start one
    // themselves.
    ServerProcess& Server() {
        if (!m_server) {
            m_server = std::make_unique<ServerProcess>("sqlite3://" + (m_folder / "scenario.db").string(), m_folder);
        }
        return *m_server;
    }
    void StopServer() { m_server.reset(); }  // the next server loads the same database
    Player& Sit(const std::string& name) { return Sit(name, {{"server", {{"address", Server().Address()}}}}); }
    // The reference stays valid when more players sit down, since the vector holds pointers. Two
    // living players must not share a name: they would share a data folder, and Watch would keep
    // just one of their answers.
    Player& Sit(const std::string& name, const json& settings) {
        l_players.push_back(std::make_unique<Player>(m_folder, settings.dump(), name));
        return *l_players.back();
    }
    const fs::path& Folder() const { return m_folder; }

    // All processes run their frames in parallel.
    void Step(int frames = 2) {
        // While boards are watched, each twelfth step is a random swipe instead of plain frames,
        // so that there are changes to copy. With the usual 2 frames per step that is one swipe
        // per 0.4 s of d_time. Steps outside a watch aren't counted.
        const bool swipes = b_isWatching && ++i_steps % 12 == 0;
        // All commands go out before the first answer is read; reading inside this loop would make
        // the games run one after another. Both loops must pick the same players, because each
        // command sent needs exactly one Read, or later answers would belong to earlier commands.
        for (const auto& player : l_players) {
            if (IsRunning(*player)) player->Game().Send(swipes ? "swipe " + Way() : fmt::format("frames {}", frames));
        }
        for (const auto& player : l_players) {
            if (IsRunning(*player) && player->Game().Read().is_null())
                throw std::runtime_error("the game of " + player->Name() + " has ended");
        }
        d_time += frames / 60.0;
        if (b_isWatching) Watch();
        // When paced, 2 frames take 33 ms of real time and 4 frames 66 ms. The pause counts from
        // the end of the previous step, so the time the games needed is part of it. A step that
        // took longer isn't made up for later.
        const auto frame = b_isPaced ? std::chrono::milliseconds(frames * 1000 / 60) : std::chrono::milliseconds(1);
        std::this_thread::sleep_until(std::max(m_stepped + frame, m_stepped));
        m_stepped = std::chrono::steady_clock::now();
    }
    // Runs frames in real time. Needed where the server's clock and the players' clocks must agree.
    void KeepPace(bool on) { b_isPaced = on; }
    // Advances in whole steps and ends with the first one that reaches the time, so it may run
    // over by up to one step, 1/30 s.
    void Wait(double seconds) {
        for (const double end = d_time + seconds; d_time < end;) Step();
    }
    // Returns how long it took.
    double Until(const std::string& what, const std::function<bool()>& isSo, double most = 30) {
        // The condition is tested before the first step, so one that already holds returns 0.
        // After that it is tested every 4 frames, which makes the result exact to about 1/15 s. On
        // a timeout the message also tells what each running player sees.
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

    // A frozen game gets no more frames, and is left out of Watch and Views, but its process and
    // its connection stay open. Only one player can be frozen at a time; switching off releases
    // whoever it is.
    void Freeze(const Player& player, bool on) { on ? m_frozen = &player : m_frozen = nullptr; }
    void WatchBoards(bool on) {
        // Forgets boards seen off their mats during an earlier watch. Otherwise the time between
        // two watches would count as time astray, and the first look could fail at once.
        d_astray.clear();
        // Only a change from on to off reaches the check of the longest lag below. Switching on,
        // or repeating the present state, returns here.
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
    // The player must be on MP_Main. A number is needed for Type::Join only; it is the one that
    // NumberOfRoom returns for the player who hosts.
    void GoToLobby(Player& player, Type type, const std::string& number = {}) {
        player.Call(fmt::format("{}.Main_Next {}", MENUS, static_cast<int>(type)));
        Wait(0.6);
        GoOnToLobby(player, number);
    }
    // The second half of the way, from the choice of a character. It is separate because "Again"
    // after a match leads back to MP_Char, from where TenMatches continues. Without a number,
    // Join_Confirm is skipped, as for public and hosted matches.
    void GoOnToLobby(Player& player, const std::string& number = {}) {
        player.Call(fmt::format("{}.Char_SkinSelect", MENUS));
        Wait(0.6);
        player.Call(fmt::format("{}.Skin_ToLobby s1_1", MENUS));
        Wait(0.6);
        if (!number.empty()) player.Call(fmt::format("{}.Join_Confirm {}", MENUS, number));
        UntilView(player, "MP_Lobby");
    }
    // The number is read only after the room's state is "Joined". MinimisedAlone ignores the
    // result and calls this just for the wait.
    std::string NumberOfRoom(Player& player) {
        Until("the room has a number", [&] { return player.Game().Ask("room")["state"] == "Joined"; });
        return player.Game().Ask("room")["room"];
    }

private:
    // "up" and "left" stand twice among the six entries, so each is drawn with a chance of 1/3,
    // "down" and "right" with 1/6 each. The dice are seeded anew in every run, so the moves differ
    // from run to run.
    std::string Way() {
        static constexpr std::array WAYS{"up", "left", "up", "left", "down", "right"};
        return WAYS[std::uniform_int_distribution<size_t>(0, WAYS.size() - 1)(m_dice)];
    }
    bool IsRunning(const Player& player) const { return player.IsThere() && &player != m_frozen; }
    // Collects the answers of all running players before judging them. No step lies between the
    // questions, so the answers belong to the same d_time and can be compared with one another.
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
            // The same board is judged separately for each player who sees it, as it may lie well
            // on one screen and be astray on another.
            const std::pair<std::string, int> place{name, board["seat"]};
            // The test for null has to come first. The JSON library orders null before any number,
            // so a board without a distance would otherwise count as less than 20 off and pass.
            const bool lies = !board["offMat"].is_null() && board["offMat"] < SHAKEN;
            // try_emplace keeps a time that is already there, so this is when the board was first
            // seen astray. If that was at 10.0 s, a look at 10.5 s tolerates it and one at 11.0 s
            // throws. A look that finds it on its mat at 10.8 s erases the entry, and the next
            // absence gets a full second again.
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
    // Declared before the players and hence destroyed after them: at the end of a scenario the
    // games go first, while their server is still running.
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

// Returns 0 if nobody has this name. Seats count from 1, so callers test for a seat with "> 0" and
// for absence with "== 0".
int SeatOf(const json& match, const std::string& name) {
    for (const json& player : match["players"]) {
        if (player["s_name"] == name) return player["i_index"];
    }
    return 0;
}
std::string Names(const json& match) {
    // The map sorts by seat, whatever the order of the players in the answer. Two texts are thus
    // equal only if the same names follow in the same order of seats, which lets Rematch and
    // LateHuman compare them.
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
// A match that has started may still be counting down, so the countdown must be at zero and the
// match's clock must have moved as well.
bool Plays(Player& player) {
    const json match = player.Match();
    return match["started"] == true && match["countdown"] == 0.0 && match["time"] > 0.0;
}
// Each board is lost in the process that runs it; the players' own boards last.
void LoseAll(Scenario& scenario, const std::vector<Player*>& players, int winner) {
    // Goes from seat 4 down to 1 and leaves out the winner: with winner 2, the order is 4, 3, 1.
    // Each seat is looked up anew among all given players, since only the process with "runsHere"
    // can lose that board. A killed player must not be in the list.
    for (int seat = 4; seat >= 1; --seat) {
        for (Player* player : players) {
            const json match = player->Match();
            for (const json& board : match["boards"]) {
                if (seat == winner || board["seat"] != seat || board["runsHere"] != true) continue;
                player->Game().Ask(fmt::format("match lose {}", seat));
                // Gives the loss time to reach the other games before the next board is lost.
                scenario.Wait(0.2);
            }
        }
    }
}

// The players belong to the Scenario, so this may be copied freely but not kept beyond it.
struct Friends {
    Player &ann, &bob;
    std::string s_number;
};
// Ann hosts and must have her room's number before Bob can join. In the lobby of such a room only
// humans are listed, so two players on both sides mean that each has seen the other.
Friends Meet(Scenario& scenario) {
    Friends both{scenario.Sit("Ann"), scenario.Sit("Bob"), {}};
    scenario.OpenMultiplayer(both.ann);
    scenario.OpenMultiplayer(both.bob);
    scenario.GoToLobby(both.ann, Type::Host);
    both.s_number = scenario.NumberOfRoom(both.ann);
    scenario.GoToLobby(both.bob, Type::Join, both.s_number);
    scenario.Until("both see each other",
                   [&] { return both.ann.Match()["players"].size() == 2 && both.bob.Match()["players"].size() == 2; });
    return both;
}
// Ann opened the room, so the start comes from her game. The wait covers these two only; a
// scenario with more players has to wait for the others itself.
void Start(Scenario& scenario, const Friends& both) {
    both.ann.Call(fmt::format("{}.Lobby_Start", MENUS));
    scenario.Until("both play", [&] { return Plays(both.ann) && Plays(both.bob); });
}

// --- Scenarios

void Rematch(Scenario& scenario) {
    const Friends both = Meet(scenario);
    Start(scenario, both);
    // Kept to compare with the seats after the rematch, including those of the computer opponents.
    const std::string names = Names(both.ann.Match());
    scenario.WatchBoards(true);
    scenario.Wait(20);
    // Ends the random swipes too, before boards are lost on purpose.
    scenario.WatchBoards(false);
    LoseAll(scenario, {&both.ann, &both.bob}, 1);
    scenario.UntilView(both.ann, "MP_Result");
    scenario.UntilView(both.bob, "MP_Result");
    scenario.Wait(4);
    both.ann.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    scenario.Wait(2);
    Expect(both.ann.View() == "MP_Result", "one vote alone doesn't start a rematch");
    both.bob.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    scenario.UntilView(both.ann, "Game_mp", 5);
    scenario.UntilView(both.bob, "Game_mp", 5);
    Expect(Names(both.bob.Match()) == names, "everybody has the same seat: " + names);
    scenario.Until("both play again", [&] { return Plays(both.ann) && Plays(both.bob); });
    // Another winner than in the first match, so the second result isn't a repetition of the
    // first.
    LoseAll(scenario, {&both.ann, &both.bob}, 2);
    scenario.UntilView(both.ann, "MP_Result");
    scenario.UntilView(both.bob, "MP_Result");
    scenario.Wait(4);
    both.ann.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    scenario.Wait(1);
    // Ann has already voted for a rematch. Bob's leaving must end her waiting and take her to the
    // title screen, not into a match without him.
    both.bob.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Home");
    scenario.Until("Ann is back on the title screen", [&] { return both.ann.Game().Ask("board")["state"] == "Start"; });
}

// Four humans, so each sees three small boards. One of them reconnects during the second match.
void ThreeMatches(Scenario& scenario) {
    const Friends both = Meet(scenario);
    const std::vector<Player*> all{&both.ann, &both.bob, &scenario.Sit("Cleo"), &scenario.Sit("Dan")};
    // Ann and Bob, at 0 and 1, are already in the room from Meet.
    for (size_t i = 2; i < all.size(); ++i) {
        scenario.OpenMultiplayer(*all[i]);
        scenario.GoToLobby(*all[i], Type::Join, both.s_number);
    }
    const auto allPlay = [&all] { return std::ranges::all_of(all, [](Player* player) { return Plays(*player); }); };
    for (int round = 1; round <= 3; ++round) {
        // Nobody calls Lobby_Start here: the first match must begin by itself once the fourth
        // human is in the room. Later rounds begin through the votes at the end of the loop.
        scenario.Until(fmt::format("all play match {}", round), allPlay);
        scenario.WatchBoards(true);
        scenario.Wait(6);
        if (round == 2) {
            // Bob's copies can't follow while he is cut off, so the watch pauses until he is back
            // and has had a moment to catch up.
            scenario.WatchBoards(false);
            both.bob.Game().Ask("room cut");
            scenario.UntilView(both.bob, "Popup");
            scenario.Wait(2);
            both.bob.Game().Ask("key Enter");
            scenario.UntilView(both.bob, "Game_mp", 9);
            scenario.Wait(0.3);
            scenario.WatchBoards(true);
            scenario.Wait(6);
        }
        scenario.WatchBoards(false);
        if (round == 3) return;
        // The round is also the winner's seat: 1 after the first match, 2 after the second. The
        // third match isn't played to its end.
        LoseAll(scenario, all, round);
        for (Player* player : all) scenario.UntilView(*player, "MP_Result");
        scenario.Wait(4);
        for (Player* player : all) player->Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
        for (Player* player : all) scenario.UntilView(*player, "Game_mp", 5);
    }
}

void LateHuman(Scenario& scenario) {
    Player &ann = scenario.Sit("Ann"), &bob = scenario.Sit("Bob");
    // The server runs the countdown by its own clock, so frames must not run ahead of real time
    // here.
    scenario.KeepPace(true);
    scenario.OpenMultiplayer(ann);
    scenario.OpenMultiplayer(bob);
    // Bob goes only as far as the choice of a skin. A single call then takes him into the lobby
    // while Ann's countdown is running; the whole way would cost him over a second of it.
    bob.Call(fmt::format("{}.Main_Next 0", MENUS));
    scenario.Wait(0.6);
    bob.Call(fmt::format("{}.Char_SkinSelect", MENUS));
    scenario.Wait(0.6);
    scenario.GoToLobby(ann, Type::Public);
    scenario.Until("the countdown runs", [&] { return ann.Game().Get(fmt::format("{}.f_readyStart", ROOM)) > 0.0; });
    const json before = ann.Match();
    Expect(CountAI(before) == 3, "with Ann: " + Names(before));
    bob.Call(fmt::format("{}.Skin_ToLobby s1_1", MENUS));
    scenario.Until(
        "Bob has a seat", [&] { return SeatOf(ann.Match(), "Bob") > 0; }, 5);
    const json after = ann.Match();
    // Ann and three computer opponents fill the four seats. Bob takes over seat 4, the last, which
    // leaves two of the three opponents.
    Expect(SeatOf(after, "Bob") == 4 && CountAI(after) == 2,
           "Bob replaces the last computer opponent: " + Names(after));
    scenario.Until("both play", [&] { return Plays(ann) && Plays(bob); });
    Expect(Names(ann.Match()) == Names(bob.Match()), "both see the same players");
    // Both clocks are read without a step in between, so the difference is that between the
    // matches and not one caused by the reading.
    const double apart = std::abs(ann.Match()["time"].get<double>() - bob.Match()["time"].get<double>());
    Expect(apart < 1, fmt::format("they began {:.2f} s apart", apart));
    scenario.WatchBoards(true);
    scenario.Wait(15);
    scenario.WatchBoards(false);
}

void HostLostInLobby(Scenario& scenario) {
    const Friends both = Meet(scenario);
    both.ann.Kill();
    scenario.Until("Bob is alone", [&] { return both.bob.Match()["players"].size() == 1; });
    Expect(both.bob.Match()["host"] == true, "Bob is host");
    scenario.Wait(1);
    // Taps the button, unlike Start, which calls the method behind it. Bob joined as a guest, so
    // his lobby must now offer what only a host needs.
    both.bob.Tap("Match/MP_Lobby/Root/Body/Fit/Side/Host/Start");
    scenario.Until("Bob plays", [&] { return Plays(both.bob); });
}

void HostLostInCountdown(Scenario& scenario) {
    Player &ann = scenario.Sit("Ann"), &bob = scenario.Sit("Bob");
    scenario.OpenMultiplayer(ann);
    scenario.OpenMultiplayer(bob);
    scenario.GoToLobby(ann, Type::Public);
    scenario.GoToLobby(bob, Type::Public);
    scenario.Until("the countdown runs", [&] { return ann.Game().Get(fmt::format("{}.f_readyStart", ROOM)) > 0.0; });
    ann.Kill();
    // Three computer opponents mean that Ann's seat was filled too, and that the match began
    // although its first host had gone during the countdown.
    scenario.Until("Bob plays against three", [&] { return Plays(bob) && CountAI(bob.Match()) == 3; });
}

void HostLostInMatch(Scenario& scenario) {
    const Friends both = Meet(scenario);
    Start(scenario, both);
    scenario.Wait(3);
    both.ann.Kill();
    // Waits for the handover: every board, including Ann's own, must now run in Bob's process.
    // Only then can LoseAll end the match with Bob alone in its list.
    scenario.Until("Bob runs all boards", [&] {
        const json match = both.bob.Match();
        return std::ranges::all_of(match["boards"], [](const json& board) { return board["runsHere"] == true; });
    });
    const std::string before = both.bob.Match()["boards"].dump();
    scenario.Wait(5);
    // No swipes are sent outside a watch, so the change doesn't come from moves of Bob's.
    Expect(both.bob.Match()["boards"].dump() != before, "the match goes on");
    LoseAll(scenario, {&both.bob}, 1);
    scenario.UntilView(both.bob, "MP_Result");
}

// The new host also leads the rematch; a computer opponent replaces the player who dropped out.
void HostLostBeforeRematch(Scenario& scenario) {
    const Friends both = Meet(scenario);
    Player& cleo = scenario.Sit("Cleo");
    scenario.OpenMultiplayer(cleo);
    scenario.GoToLobby(cleo, Type::Join, both.s_number);
    scenario.Until("three players are in the room", [&] { return cleo.Match()["players"].size() == 3; });
    Start(scenario, both);
    both.ann.Kill();
    // LoseAll needs a process that runs the boards Ann has left, so the new host must be settled
    // first.
    scenario.Until("Bob is host", [&] { return both.bob.Match()["host"] == true; });
    LoseAll(scenario, {&both.bob, &cleo}, 4);
    for (Player* player : {&both.bob, &cleo}) scenario.UntilView(*player, "MP_Result");
    scenario.Wait(4);
    for (Player* player : {&both.bob, &cleo}) player->Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    scenario.UntilView(cleo, "Game_mp", 5);
    scenario.Until("both play again", [&] { return Plays(both.bob) && Plays(cleo); });
    // Four seats less Bob and Cleo leave two computer opponents. SeatOf gives 0, as Ann no longer
    // has a seat.
    Expect(SeatOf(cleo.Match(), "Ann") == 0 && CountAI(cleo.Match()) == 2, "without Ann: " + Names(cleo.Match()));
}

// Only this player is paused; the others play on during the wait. Afterwards the pace is off
// whatever it was before, so a scenario that needs real time throughout must switch it on again.
void Minimise(Scenario& scenario, Player& player, double seconds) {
    player.Game().Ask("pause");
    scenario.KeepPace(true);  // the connection's timeout runs in real time
    scenario.Wait(seconds);
    scenario.KeepPace(false);
    player.Game().Ask("resume");
}

// Once during the match and once during the vote on a rematch.
void MinimisedAndBack(Scenario& scenario) {
    const Friends both = Meet(scenario);
    Start(scenario, both);
    scenario.Wait(2);
    Minimise(scenario, both.bob, 5);
    // Looks before each of 30 steps, one second in all. Waiting once and looking at the end would
    // miss a popup or another screen that shows only briefly.
    for (int i = 0; i < 30; ++i) {
        if (both.bob.View() != "Game_mp") throw std::runtime_error("Bob sees " + both.bob.View());
        scenario.Step();
    }
    Expect(true, "Bob returns to the same match");
    scenario.WatchBoards(true);
    scenario.Wait(10);
    scenario.WatchBoards(false);
    LoseAll(scenario, {&both.ann, &both.bob}, 1);
    for (Player* player : {&both.ann, &both.bob}) scenario.UntilView(*player, "MP_Result");
    scenario.Wait(4);
    // Ann votes before Bob is paused, so the room has an open vote while he is away. It must
    // neither start without him nor be given up.
    both.ann.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    Minimise(scenario, both.bob, 5);
    scenario.Wait(2);
    Expect(both.ann.View() == "MP_Result" && both.bob.View() == "MP_Result", "Ann has waited, and Bob may still vote");
    both.bob.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    for (Player* player : {&both.ann, &both.bob}) scenario.UntilView(*player, "Game_mp", 5);
    scenario.Until("both play again", [&] { return Plays(both.ann) && Plays(both.bob); });
    // Two computer opponents among four seats prove that Bob got his seat back and wasn't replaced
    // while he was away.
    Expect(SeatOf(both.ann.Match(), "Bob") > 0 && CountAI(both.ann.Match()) == 2, "both play as humans");
    scenario.WatchBoards(true);
    scenario.Wait(5);
    scenario.WatchBoards(false);
}

// Against computer opponents alone, no other client keeps the room open.
void MinimisedAlone(Scenario& scenario) {
    Player& ann = scenario.Sit("Ann");
    scenario.OpenMultiplayer(ann);
    scenario.GoToLobby(ann, Type::Host);
    scenario.NumberOfRoom(ann);
    scenario.Until("Ann has a seat", [&] { return ann.Match()["players"].size() == 1; });
    ann.Call(fmt::format("{}.Lobby_Start", MENUS));
    scenario.Until("Ann plays", [&] { return Plays(ann); });
    Minimise(scenario, ann, 5);
    scenario.Wait(2);
    // Plays also asks for a started match, so a game screen left standing without one wouldn't
    // pass.
    Expect(ann.View() == "Game_mp" && Plays(ann), "the match goes on");
    LoseAll(scenario, {&ann}, 1);
    scenario.UntilView(ann, "MP_Result");
    scenario.Wait(4);
    ann.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    scenario.UntilView(ann, "Game_mp", 5);
    scenario.Until("Ann plays again", [&] { return Plays(ann); });
}

// A player vanishes during the vote. The others wait for them, then there is no rematch.
void HostLostInVote(Scenario& scenario) {
    const Friends both = Meet(scenario);
    Start(scenario, both);
    LoseAll(scenario, {&both.ann, &both.bob}, 1);
    scenario.UntilView(both.bob, "MP_Result");
    scenario.Wait(4);
    both.ann.Kill();
    scenario.Wait(1);
    Expect(both.bob.View() == "MP_Result", "Bob still sees the ranking");
    both.bob.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    scenario.Wait(10);
    Expect(both.bob.View() == "MP_Result", "the room waits for Ann");
    // With the 11 s already waited, Ann's place in the vote is held for a while and then given up.
    // Bob's own vote must not lead to a match against computer opponents instead.
    scenario.Until("Bob is back on the title screen", [&] { return both.bob.Game().Ask("board")["state"] == "Start"; });
    scenario.UntilView(both.bob, "Popup", 3);  // tells who has left
}

// Bob loses the connection while Ann plays on. He returns to the same board.
void ComesBack(Scenario& scenario) {
    const Friends both = Meet(scenario);
    Start(scenario, both);
    scenario.Wait(8);
    // Returns the rows of a seat's board as this player's game sees them, or an empty text if the
    // seat isn't there. Asking both players for the same seat compares the original with its copy.
    const auto own = [](Player& player, int seat) {
        const json match = player.Match();
        for (const json& board : match["boards"]) {
            if (board["seat"] == seat) return board["rows"].get<std::string>();
        }
        return std::string();
    };
    const std::string before = own(both.bob, 2);
    both.bob.Game().Ask("room cut");
    scenario.UntilView(both.bob, "Popup");
    scenario.Wait(2);
    std::cout << "    Bob's board, and Ann's copy of it:\n" << before << '\n' << own(both.ann, 2) << '\n';
    both.bob.Game().Ask("key Enter");
    // The wait allows 9 s although 5 s is the limit. A return that is a little late is thus
    // reported with its duration before the check below fails.
    const double took = scenario.UntilView(both.bob, "Game_mp", 9);
    Expect(took < 5, "reconnected in time");
    scenario.Wait(0.3);
    // A difference is printed but isn't a failure, because boards may change while they are
    // copied. The watch that follows decides whether the copies keep up.
    for (int seat = 1; seat <= 4; ++seat) {
        if (own(both.ann, seat) == own(both.bob, seat)) continue;
        std::cout << fmt::format("    seat {} still differs:\n{}\n{}\n", seat, own(both.ann, seat),
                                 own(both.bob, seat));
    }
    scenario.WatchBoards(true);
    scenario.Wait(20);
    scenario.WatchBoards(false);
}

// The host's process hangs: the connection stays open, but no messages come.
void HostIsSilent(Scenario& scenario) {
    const Friends both = Meet(scenario);
    Start(scenario, both);
    scenario.Wait(2);
    both.bob.Game().Ask("room cut");
    scenario.UntilView(both.bob, "Popup");
    scenario.Wait(1);
    // Bob is already cut off but hasn't tried to return yet. From here on Ann's game gets no
    // frames, so his attempt finds an open room whose host doesn't answer.
    scenario.Freeze(both.ann, true);
    both.bob.Game().Ask("key Enter");
    // Lets the first popup close. Otherwise UntilView would find it still open and return at once;
    // the 0.5 s are added to the result again.
    scenario.Wait(0.5);
    const double took = scenario.UntilView(both.bob, "Popup", 12) + 0.5;
    Expect(took > 4.5 && took < 6, "the popup appears after 5 s");
    // Stays on the popup for longer than the 5 s it took to appear, then closes it and waits once
    // more, so a second timeout of the same attempt would show up.
    scenario.Wait(6);
    both.bob.Game().Ask("key Escape");
    scenario.UntilView(both.bob, "MP_Main");
    scenario.Wait(5);
    Expect(both.bob.View() == "MP_Main", "the popup appears only once");
}

void RoomIsSilent(Scenario& scenario) {
    const Friends both = Meet(scenario);
    Start(scenario, both);
    scenario.Wait(2);
    // SIGSTOP halts the server without closing its connections, so the games notice silence rather
    // than a broken connection.
    scenario.Server().Signal(SIGSTOP);
    both.bob.Game().Ask("room cut");
    scenario.UntilView(both.bob, "Popup");
    scenario.Wait(1);
    both.bob.Game().Ask("key Enter");
    scenario.Wait(0.5);
    const double took = scenario.UntilView(both.bob, "Popup", 12) + 0.5;
    Expect(took > 7.5 && took < 9, "the popup appears after 8 s");
    both.bob.Game().Ask("key Escape");
    scenario.UntilView(both.bob, "MP_Main");
    // The server now goes on with what has arrived meanwhile, and may still answer the attempt
    // that Bob has given up. That answer must not pull him out of the menu.
    scenario.Server().Signal(SIGCONT);
    scenario.Wait(3);
    Expect(both.bob.View() == "MP_Main", "a late response has no effect");
}

// Returns the servers that games have started for themselves.
std::vector<pid_t> ServersOf(const fs::path& folder) {
    std::vector<pid_t> servers;
    for (const fs::directory_entry& process : fs::directory_iterator("/proc")) {
        // In /proc the words of a command line are separated by zero bytes, so the text sought is
        // "--own", one zero byte and the folder. Entries that aren't processes have no such file
        // and give an empty text, so they never get as far as the conversion of their name to a
        // number.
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
        // These settings name a folder instead of an address, so each game looks for a server
        // there and starts one if needed.
        players.push_back(&scenario.Sit(fmt::format("Player{}", i), {{"server", {{"folder", folder.string()}}}}));
    }
    for (Player* player : players) player->Game().Ask("tap 95 202");
    scenario.Until("ten games are logged in", [&] {
        return std::ranges::all_of(players, [](Player* player) { return player->View() == "MP_Main"; });
    });
    Expect(servers() == 1, "there is one server");
    const std::string room = players[0]->Game().Ask("room host")["room"];
    // The others visit the first player's room one at a time. Each must leave before the next one
    // joins, or there would be three players instead of two.
    for (size_t i = 1; i < players.size(); ++i) {
        if (players[i]->Game().Ask("room join " + room)["players"].size() != 2)
            throw std::runtime_error("the room doesn't have two players");
        players[i]->Game().Ask("room leave");
        scenario.Step();
    }
    Expect(true, "all players could join room " + room);
    for (Player* player : players) player->Kill();
    // Real sleeps, because no game is left to run frames and the server goes by its own clock. It
    // exits after 10 s without players, so it must still be there after 5 s and be gone after 13
    // s.
    std::this_thread::sleep_for(std::chrono::seconds(5));
    Expect(servers() == 1, "the server waits for players to return");
    std::this_thread::sleep_for(std::chrono::seconds(8));
    Expect(servers() == 0, "the server has exited");
}

// A classic game is paused meanwhile and must survive.
void TenMatches(Scenario& scenario) {
    constexpr int MATCHES = 10;
    Player& ann = scenario.Sit("Ann");
    ann.Game().Ask("call SP/Session.GameController.Play false");
    for (const char* way : {"up", "left", "up", "right", "down", "left"}) {
        ann.Game().Ask(fmt::format("swipe {}", way));
        scenario.Wait(0.5);
    }
    // Taken after six moves, so the board differs from a fresh one and a game that was started
    // anew would be noticed.
    const json before = ann.Game().Ask("board");
    ann.Game().Ask("call SP/ThemeScreens/Screens.UIController.Game_Home");
    scenario.Wait(2);
    scenario.OpenMultiplayer(ann);
    scenario.GoToLobby(ann, Type::Public);
    for (int i = 1; i <= MATCHES; ++i) {
        scenario.Until(fmt::format("match {} begins", i), [&] { return Plays(ann); });
        scenario.Wait(2);
        LoseAll(scenario, {&ann}, 1);
        scenario.UntilView(ann, "MP_Result_Place");
        for (const char* next : {"MP_Result", "MP_Result_Lvl", "MP_Result_Char"}) {
            // Enter leads on from page to page, but may fall into an animation, so it is repeated
            // until the page appears. Twelve tries take 8.4 s at most.
            for (int tries = 0; tries < 12 && ann.View() != next; ++tries) {
                scenario.Wait(0.5);
                ann.Game().Ask("key Enter");
                scenario.Wait(0.2);
            }
            Expect(ann.View() == next, next);
        }
        scenario.Wait(5);
        ann.Tap("Match/MP_Result_Char/Root/Body/Fit/Side/Offer/No");
        scenario.Wait(2);  // new buttons ignore a second tap near the first one for a second
        // Printed after every match, so that growth over the ten matches can be seen; there is no
        // limit to fail on.
        std::cout << fmt::format("    {} MB\n", ann.Game().Megabytes());
        ann.Tap(fmt::format("Match/MP_Result_Char/Root/Body/Fit/Side/Next/{}", i == MATCHES ? "Home" : "Again"));
        if (i == MATCHES) break;
        scenario.UntilView(ann, "MP_Char");
        scenario.GoOnToLobby(ann);
    }
    scenario.Wait(2);
    ann.Game().Ask("call SP/Session.GameController.Play false");
    scenario.Wait(1);
    const json after = ann.Game().Ask("board");
    Expect(after["ids"] == before["ids"] && after["score"] == before["score"], "the classic game is unchanged");
    // Equal tiles alone could come from a board that is merely displayed. These moves show that it
    // still accepts swipes.
    ann.Game().Ask("swipe up");
    ann.Game().Ask("swipe left");
    scenario.Wait(1);
    Expect(ann.Game().Ask("board")["ids"] != before["ids"], "the classic game continues");
}

// A match without other humans leaves its room, and the local server exits 10 s later, possibly at the very moment the
// match ends.
void ServerHasLeft(Scenario& scenario) {
    Player& ann = scenario.Sit("Ann", {{"server", {{"folder", (scenario.Folder() / "server").string()}}}});
    // The server's 10 s run in real time, so the match has to as well for the two ends to meet.
    scenario.KeepPace(true);
    scenario.OpenMultiplayer(ann);
    // The first four durations lie 0.2 s apart, to shift the end of the match step by step past
    // the server's exit. The longest one ends well after them.
    for (const double seconds : {3.6, 3.8, 4.0, 4.2, 8.0}) {
        scenario.GoToLobby(ann, Type::Public);
        scenario.Until("the match begins", [&] { return Plays(ann); });
        scenario.Wait(seconds);
        LoseAll(scenario, {&ann}, 1);
        scenario.UntilView(ann, "MP_Result_Place");
        scenario.Wait(7);
        // The view must not have changed for 7 s: a popup about a failed connection would have
        // replaced it.
        Expect(ann.View() == "MP_Result_Place", fmt::format("the result was saved after a match of {} s", seconds));
        ann.Game().Ask("tap 13 29");  // Home
        scenario.Wait(1.5);
        scenario.OpenMultiplayer(ann);
    }
}

// Rewards won while no server is running are credited as soon as a server is back.
void ServerStopsBeforeTheEnd(Scenario& scenario) {
    Player& ann = scenario.Sit("Ann");
    scenario.OpenMultiplayer(ann);
    scenario.GoToLobby(ann, Type::Public);
    scenario.Until("the match begins", [&] { return Plays(ann); });
    scenario.Wait(6);  // without other humans the match leaves its room
    scenario.StopServer();
    LoseAll(scenario, {&ann}, 1);
    scenario.UntilView(ann, "Popup", 40);
    scenario.Wait(1);
    ann.Game().Ask(fmt::format("shot {}", (fs::temp_directory_path() / "whole-games-popup.png").string()));
    ann.Game().Ask("key Enter");
    scenario.UntilView(ann, "MP_Main");
    ann.Kill();

    // The first game had to be killed before this, as both use the same data folder. Sit also
    // starts a new server on the old database and writes its address into the settings.
    Player& again = scenario.Sit("Ann");
    again.Game().Ask("key Escape");  // closes the daily presents
    scenario.Wait(1);
    scenario.OpenMultiplayer(again);
    // Logs in repeatedly, since the reward may be credited a little after the player is connected.
    scenario.Until("the account has 1,100 coins", [&] { return again.Game().Ask("account login")["coins"] == 1100; });
    Expect(again.Game().Ask("account")["name"] == "Ann", "the account has her name");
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
    // A pointer rather than a reference, because each round replaces the player with a new one on
    // the same data folder.
    Player* ann = &scenario.Sit("Ann", settings);
    scenario.OpenMultiplayer(*ann);
    for (const auto& [how, damage] : WAYS) {
        ann->Game().Ask("account battle c1");
        const json before = ann->Game().Ask("account finish 1");
        // The game must exit in an orderly way here, unlike in the scenarios that just kill it:
        // only the server's file is meant to be damaged, not what the game itself keeps.
        if (!ann->Game().QuitInOrder()) throw std::runtime_error("the game didn't exit cleanly");
        ann->Kill();
        // The server outlives its game for a while. It must be gone before the damage is done, or
        // it could write to the file again or serve the new game from memory.
        for (const pid_t server : ServersOf(folder)) kill(server, SIGTERM);
        while (!ServersOf(folder).empty()) std::this_thread::sleep_for(std::chrono::milliseconds(10));
        damage();
        ann = &scenario.Sit("Ann", settings);
        ann->Game().Ask("key Escape");  // closes the daily presents
        scenario.Wait(1);
        scenario.OpenMultiplayer(*ann);
        const json after = ann->Game().Ask("account login");
        // The second condition matters: if both accounts were empty, 0 would equal 0 and the loss
        // would go unnoticed. Each round wins another battle first, so the sum must include the
        // latest reward.
        Expect(after["coins"] == before["coins"] && after["coins"] > 0,
               fmt::format("{} coins are there, though the file is {}", after["coins"].dump(), how));
    }
}

// Coins earned in matches pay for a character once, and the server keeps it.
void Purchases(Scenario& scenario) {
    Player& ann = scenario.Sit("Ann");
    scenario.OpenMultiplayer(ann);
    json account;
    // Wins until the coins suffice for both purchases, 3,000 for the upgrade and 10,000 for the
    // character. The limit of 40 keeps the loop from running for ever if nothing is credited.
    for (int wins = 0; wins < 40; ++wins) {
        ann.Game().Ask("account battle c1");
        account = ann.Game().Ask("account finish 1");
        if (account["coins"] >= 13000) break;
    }
    std::cout << fmt::format("    {} coins, {} experience\n", account["coins"].dump(),
                             account["characters"]["c1"]["exp"].dump());
    ann.Call(fmt::format("{}.Main_Next 0", MENUS));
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
    // Sends five taps without waiting for answers, so they arrive while the first purchase is
    // still under way. The five Reads then fetch the answers, so that the next Ask gets its own.
    for (int i = 0; i < 5; ++i) ann.Game().Send(fmt::format("tap {}/{}Unlock/Button", SCREENS, side));
    for (int i = 0; i < 5; ++i) ann.Game().Read();
    scenario.Wait(3);
    const json bought = ann.Game().Ask("account login");
    // With 13,200 coins at first, 10,200 remain after the upgrade and 200 after one purchase. The
    // account comes from a new login, so it shows what the server has kept and not just what the
    // game displays.
    Expect(bought["characters"].contains("c4") && bought["coins"] == risen["coins"].get<int>() - 10000,
           "Renkin was bought once for 10,000 coins, despite five clicks");
}

// The names are the words accepted on the command line, and the scenarios run in the order of this
// list. A new scenario runs only if it is entered here.
const std::vector<std::pair<std::string, void (*)(Scenario&)>> EVENINGS = {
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

// Each scenario gets an empty folder of its own, so no account or database carries over to the
// next. The folder is declared before the Scenario and outlives it, also when an exception is
// thrown, so the processes end before their files go.
bool Spend(const std::string& name, void (*scenario)(Scenario&)) {
    const TemporaryFolder folder;
    std::cout << name << '\n';
    bool isRight = false;
    try {
        Scenario one(folder);
        scenario(one);
        isRight = true;
    } catch (const std::exception& problem) {
        std::cout << "    FAILED: " << problem.what() << '\n';
    }
    return isRight;
}

}  // namespace

int main(int count, char** words) {
    // Writing to a game that has ended would otherwise kill this program through the signal. Now
    // the write merely fails, and the remaining scenarios can still run.
    std::signal(SIGPIPE, SIG_IGN);
    // Flushes after every output, so progress shows at once even when it goes to a file or a pipe.
    std::cout << std::unitbuf;
    const std::vector<std::string> wanted(words + 1, words + count);
    bool isRight = true;
    // A failed scenario doesn't stop the loop: Spend returns false, and the next one runs with a
    // new folder. The exit code is 0 only if none has failed. "list" works only as the sole word.
    for (const auto& [name, scenario] : EVENINGS) {
        if (wanted == std::vector<std::string>{"list"})
            std::cout << name << '\n';
        else if (wanted.empty() || std::ranges::find(wanted, name) != wanted.end())
            isRight &= Spend(name, scenario);
    }
    return isRight ? 0 : 1;
}
