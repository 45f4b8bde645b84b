// From the lobby through matches to the rematch.
#include "tests/trial/matches/Scenario.h"

#include <algorithm>
#include <iostream>

namespace {

using nlohmann::json;

void Rematch(Scenario& scenario) {
    const Friends both = OpenPrivateRoom(scenario);
    Start(scenario, both);
    const std::string names = Names(both.ann.Match());
    scenario.WatchBoards(true);
    scenario.Wait(20);
    scenario.WatchBoards(false);
    LoseAll(scenario, {&both.ann, &both.bob}, 1);
    scenario.WaitForView(both.ann, "MP_Result");
    scenario.WaitForView(both.bob, "MP_Result");
    scenario.Wait(4);
    both.ann.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    scenario.Wait(2);
    Expect(both.ann.View() == "MP_Result", "one vote alone doesn't start a rematch");
    both.bob.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    scenario.WaitForView(both.ann, "Game_mp", 5);
    scenario.WaitForView(both.bob, "Game_mp", 5);
    Expect(Names(both.bob.Match()) == names, "everybody has the same seat: " + names);
    scenario.WaitUntil("both play again", [&] { return both.ann.Plays() && both.bob.Plays(); });
    LoseAll(scenario, {&both.ann, &both.bob}, 2);
    scenario.WaitForView(both.ann, "MP_Result");
    scenario.WaitForView(both.bob, "MP_Result");
    scenario.Wait(4);
    both.ann.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    scenario.Wait(1);
    both.bob.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Home");
    scenario.WaitUntil("Ann is back on the title screen",
                       [&] { return both.ann.Game().Ask("board")["state"] == "Start"; });
}

// Both friends are out. They needn't wait until the computer players have finished.
void OnlyComputersLeft(Scenario& scenario) {
    const Friends both = OpenPrivateRoom(scenario);
    Start(scenario, both);
    scenario.Wait(5);
    for (Player* player : {&both.ann, &both.bob}) {
        const json match = player->Match();
        player->Game().Ask(fmt::format("match lose {}", SeatOf(match, player == &both.ann ? "Ann" : "Bob")));
    }
    for (Player* player : {&both.ann, &both.bob}) scenario.WaitForView(*player, "MP_Result", 15);
}

// Four humans, so each sees three small boards. One of them reconnects during the second match.
void ThreeMatches(Scenario& scenario) {
    const Friends both = OpenPrivateRoom(scenario);
    const std::vector<Player*> all{&both.ann, &both.bob, &AddFriend(scenario, both, "Cleo"),
                                   &AddFriend(scenario, both, "Dan")};
    const auto allPlay = [&all] { return std::ranges::all_of(all, [](Player* player) { return player->Plays(); }); };
    for (int round = 1; round <= 3; ++round) {
        scenario.WaitUntil(fmt::format("all play match {}", round), allPlay);
        scenario.WatchBoards(true);
        scenario.Wait(6);
        if (round == 2) {
            scenario.WatchBoards(false);
            both.bob.Game().Ask("room cut");
            scenario.Confirm({&both.bob});
            scenario.WaitForView(both.bob, "Game_mp", 9);
            scenario.Wait(0.3);
            scenario.WatchBoards(true);
            scenario.Wait(6);
        }
        scenario.WatchBoards(false);
        if (round == 3) return;
        LoseAll(scenario, all, round);
        for (Player* player : all) scenario.WaitForView(*player, "MP_Result");
        scenario.Wait(4);
        for (Player* player : all) player->Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
        for (Player* player : all) scenario.WaitForView(*player, "Game_mp", 5);
    }
}

void LateHuman(Scenario& scenario) {
    Player &ann = scenario.AddPlayer("Ann"), &bob = scenario.AddPlayer("Bob");
    scenario.UseRealTime(true);
    scenario.OpenMultiplayer(ann);
    scenario.OpenMultiplayer(bob);
    bob.Call(fmt::format("{}.Main_Next 0", MENUS_PATH));
    scenario.Wait(0.6);
    bob.Call(fmt::format("{}.Char_SkinSelect", MENUS_PATH));
    scenario.Wait(0.6);
    scenario.GoToLobby(ann, Type::Public);
    scenario.WaitUntil("the countdown runs, with three computer players", [&] {
        return ann.Game().Get(fmt::format("{}.f_readyStart", ROOM_PATH)) > 0.0 && CountAI(ann.Match()) == 3;
    });
    bob.Call(fmt::format("{}.Skin_ToLobby s1_1", MENUS_PATH));
    scenario.WaitUntil("Bob has a seat", [&] { return SeatOf(ann.Match(), "Bob") > 0; }, 5);
    const json after = ann.Match();
    Expect(SeatOf(after, "Bob") == 4 && CountAI(after) == 2,
           "Bob replaces the last computer opponent: " + Names(after));
    scenario.WaitUntil("both play", [&] { return ann.Plays() && bob.Plays(); });
    Expect(Names(ann.Match()) == Names(bob.Match()), "both see the same players");
    const double apart = std::abs(ann.Match()["time"].get<double>() - bob.Match()["time"].get<double>());
    Expect(apart < 1, fmt::format("they began {:.2f} s apart", apart));
    scenario.WatchBoards(true);
    scenario.Wait(15);
    scenario.WatchBoards(false);
}

// A classic game is paused meanwhile and must survive.
void TenMatches(Scenario& scenario) {
    constexpr int MATCHES = 10;
    Player& ann = scenario.AddPlayer("Ann");
    ann.Game().Ask("call SP/Session.GameController.Play false");
    for (const char* way : {"up", "left", "up", "right", "down", "left"}) {
        ann.Game().Ask(fmt::format("swipe {}", way));
        scenario.Wait(0.5);
    }
    const json before = ann.Game().Ask("board");
    ann.Game().Ask("call SP/ThemeScreens/Screens.UIController.Game_Home");
    scenario.Wait(2);
    scenario.OpenMultiplayer(ann);
    scenario.GoToLobby(ann, Type::Public);
    for (int i = 1; i <= MATCHES; ++i) {
        scenario.WaitUntil(fmt::format("match {} begins", i), [&] { return ann.Plays(); });
        scenario.Wait(2);
        LoseAll(scenario, {&ann}, 1);
        scenario.WaitForView(ann, "MP_Result_Place");
        for (const char* next : {"MP_Result", "MP_Result_Char"}) {
            for (int tries = 0; tries < 12 && ann.View() != next; ++tries) {
                scenario.Wait(0.5);
                ann.Game().Ask("key Enter");
                scenario.Wait(0.2);
            }
            Expect(ann.View() == next, next);
        }
        scenario.Wait(5);
        std::cout << fmt::format("    {} MB\n", ann.Game().Megabytes());
        ann.Tap(fmt::format("Match/MP_Result_Char/Root/Body/Fit/Side/Next/{}", i == MATCHES ? "Home" : "Again"));
        if (i == MATCHES) break;
        scenario.WaitForView(ann, "MP_Char");
        scenario.GoOnToLobby(ann);
    }
    scenario.Wait(2);
    ann.Game().Ask("call SP/Session.GameController.Play false");
    scenario.Wait(1);
    const json after = ann.Game().Ask("board");
    Expect(after["ids"] == before["ids"] && after["score"] == before["score"], "the classic game is unchanged");
    ann.Game().Ask("swipe up");
    ann.Game().Ask("swipe left");
    scenario.Wait(1);
    Expect(ann.Game().Ask("board")["ids"] != before["ids"], "the classic game continues");
}

void ExpectBoth(const Friends& both, const std::string& what) {
    Expect(both.ann.View() == "MP_Lobby" && both.ann.Match()["players"].size() == 2, what);
}

// Ann minimises the window to send Bob the number of her room. He enters meanwhile. Then her line fails, and she is
// away when he begins the match. For the rematch, it is the other way round.
void MinimisedLobby(Scenario& scenario) {
    constexpr double AWAY_SECONDS = 5;  // during a match, the connection closes after 3
    scenario.UseRealTime(true);
    Player &ann = scenario.AddPlayer("Ann"), &bob = scenario.AddPlayer("Bob");
    scenario.OpenMultiplayer(ann);
    scenario.OpenMultiplayer(bob);
    scenario.GoToLobby(ann, Type::Host);
    const Friends both{ann, bob, scenario.NumberOfRoom(ann)};
    ann.Game().Ask("pause");
    scenario.Wait(AWAY_SECONDS);
    scenario.GoToLobby(bob, Type::Join, both.s_roomNumber);
    scenario.WaitUntil("Bob has a seat beside Ann", [&] { return Names(bob.Match()) == "Ann, Bob"; });
    ann.Game().Ask("resume");
    scenario.Step();
    ExpectBoth(both, "Ann sees him as soon as she is back");

    ann.Game().Ask("pause");
    ann.Game().Ask("room cut");
    scenario.WaitUntil("Bob is alone", [&] { return Names(bob.Match()) == "Bob"; });
    ann.Game().Ask("resume");
    scenario.WaitUntil("Ann has a seat again", [&] { return ann.Match()["players"].size() == 2; });
    ExpectBoth(both, "both are in the lobby");
    Expect(scenario.NumberOfRoom(ann) == both.s_roomNumber, "it is the same room");

    ann.Game().Ask("pause");
    bob.Tap("Match/MP_Lobby/Root/Body/Fit/Side/Host/Start");
    scenario.WaitUntil("Bob plays", [&] { return bob.Plays(); });
    scenario.Wait(AWAY_SECONDS);
    ann.Game().Ask("resume");
    scenario.WaitUntil("Ann plays, too", [&] { return ann.View() == "Game_mp" && ann.Plays(); });
    scenario.WatchBoards(true);
    scenario.Wait(5);
    scenario.WatchBoards(false);

    // Bob is the host now.
    LoseAll(scenario, {&ann, &bob}, 1);
    scenario.WaitForViews({&ann, &bob}, "MP_Result");
    scenario.Wait(4);
    bob.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    scenario.Wait(1);
    bob.Game().Ask("pause");
    ann.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    scenario.WaitUntil("Ann plays again", [&] { return ann.View() == "Game_mp" && ann.Plays(); });
    scenario.Wait(AWAY_SECONDS);
    bob.Game().Ask("resume");
    scenario.WaitUntil("Bob plays again, too", [&] { return bob.View() == "Game_mp" && bob.Plays(); });
}

}  // namespace

Scenarios MatchScenarios() {
    return {
        {"rematch", Rematch}, {"only-computers", OnlyComputersLeft}, {"three-matches", ThreeMatches},
        {"late", LateHuman},  {"ten-matches", TenMatches},           {"minimised-lobby", MinimisedLobby},
    };
}
