// Lines stall for some seconds, as on a weak Wi-Fi. Nobody loses a heart, coins or their match by that.
#include "tests/trial/matches/Scenario.h"

#include <algorithm>
#include <chrono>
#include <iostream>
#include <thread>

namespace {

using nlohmann::json;

// Both ends have given up the connection by then: after 6 s of silence, for which they look once per second.
constexpr double STALL_SECONDS = 8;

void OpenBoth(Scenario& scenario, const Friends& both) {
    scenario.UseRealTime(true);
    scenario.OpenMultiplayer(both.ann);
    scenario.OpenMultiplayer(both.bob);
}

// Ann is the host.
Friends StartPublicMatch(Scenario& scenario) {
    const Friends both{scenario.AddPlayer("Ann"), scenario.AddPlayer("Bob"), {}};
    OpenBoth(scenario, both);
    scenario.GoToLobby(both.ann, Type::Public);
    scenario.GoToLobby(both.bob, Type::Public);
    scenario.WaitUntil("both play", [&] { return both.ann.Plays() && both.bob.Plays(); });
    Expect(SeatOf(both.ann.Match(), "Bob") > 0, "in the same match");
    return both;
}

// They press "Quick match" one after the other, Ann first.
std::vector<Player*> StartMatchOfFour(Scenario& scenario) {
    std::vector<Player*> all;
    for (const char* name : {"Ann", "Bob", "Cleo", "Dan"}) all.push_back(&scenario.AddPlayer(name));
    scenario.UseRealTime(true);
    for (Player* player : all) scenario.OpenMultiplayer(*player);
    for (const char* step : {"Main_Next 0", "Char_SkinSelect", "Skin_ToLobby s1_1"}) {
        for (Player* player : all) {
            player->Call(fmt::format("{}.{}", MENUS_PATH, step));
            scenario.Wait(0.2);
        }
        scenario.Wait(0.6);
    }
    scenario.WaitUntil("all play",
                       [&] { return std::ranges::all_of(all, [](Player* player) { return player->Plays(); }); });
    return all;
}

Friends StartPrivateMatch(Scenario& scenario) {
    const Friends both = OpenPrivateRoom(scenario);
    scenario.UseRealTime(true);
    Start(scenario, both);
    return both;
}

int Hearts(Player& player) { return player.Game().Ask("account")["characters"]["c1"]["energy"]; }
int Coins(Player& player) { return player.Game().Ask("account")["coins"]; }

void Lose(Player& player, const std::string& name) {
    player.Game().Ask(fmt::format("match lose {}", SeatOf(player.Match(), name)));
}

void Leave(Player& player) { player.Game().Ask("tap 13 29"); }  // Home, from the result

void Reconnect(Scenario& scenario, const std::vector<Player*>& players) {
    scenario.Confirm(players);
    for (Player* player : players) scenario.WaitForView(*player, "Game_mp", 5);
}

// One Wi-Fi for both players, or the server's own line.
void StallAll(Scenario& scenario, const Friends& both) {
    const std::vector<Player*> all{&both.ann, &both.bob};
    scenario.Wait(2);
    const std::string names = Names(both.ann.Match());
    scenario.Stall(all, true);
    scenario.Wait(STALL_SECONDS);
    scenario.Stall(all, false);
    Reconnect(scenario, all);
    scenario.Wait(1);
    for (Player* player : all) {
        Expect(Names(player->Match()) == names, player->Name() + " plays on with " + names);
        Expect(Hearts(*player) == 3, player->Name() + " has all hearts");
    }
    scenario.WatchBoards(true);
    scenario.Wait(4);
    scenario.WatchBoards(false);
}

// Bob plays on against computer opponents, while Ann reads her result and leaves.
void StallLastHuman(Scenario& scenario) {
    const Friends both = StartPublicMatch(scenario);
    Lose(both.ann, "Ann");
    scenario.WaitForView(both.ann, "MP_Result_Place", 5);
    scenario.Stall({&both.bob}, true);
    scenario.Wait(3);
    Leave(both.ann);
    for (double waited = 3; waited < STALL_SECONDS + 2; waited += 0.5) {
        scenario.Wait(0.5);
        if (both.bob.View() != "Game_mp") throw std::runtime_error("Bob sees " + both.bob.View());
    }
    scenario.Stall({&both.bob}, false);
    Expect(both.bob.Plays(), "Bob plays on");
    LoseAll(scenario, {&both.bob}, SeatOf(both.bob.Match(), "Bob"));
    scenario.WaitForView(both.bob, "MP_Result_Place", 5);
    scenario.WaitUntil("Bob has the coins of the first place", [&] { return Coins(both.bob) >= 1000; }, 5);
    Expect(Hearts(both.bob) == 3, "Bob has all hearts");
}

// In a private match, Ann waits for the rematch.
void StallLastFriend(Scenario& scenario) {
    const Friends both = StartPrivateMatch(scenario);
    const std::string names = Names(both.bob.Match());
    Lose(both.ann, "Ann");
    scenario.WaitForView(both.ann, "MP_Result_Place", 5);
    scenario.Stall({&both.bob}, true);
    scenario.Wait(STALL_SECONDS);
    scenario.Stall({&both.bob}, false);
    Reconnect(scenario, {&both.bob});
    Expect(both.bob.Game().Ask("room")["players"].size() == 2, "Bob is in the room with Ann");

    scenario.Stall({&both.bob}, true);
    scenario.Wait(2);
    Leave(both.ann);
    scenario.Wait(STALL_SECONDS - 2);
    scenario.Stall({&both.bob}, false);
    Reconnect(scenario, {&both.bob});
    Expect(Names(both.bob.Match()) == names && both.bob.Plays(), "Bob plays on after Ann has left");
}

int PlaceOf(Player& player, const std::string& name) {
    const json match = player.Match();
    for (const json& one : match["players"]) {
        if (one["s_name"] == name) return one["i_place"];
    }
    return 0;
}

void LoseComputers(Scenario& scenario, Player& host) {
    for (int seat = 1; seat <= 4; ++seat) {
        const json match = host.Match();
        for (const json& player : match["players"]) {
            // By seat: two of them can have the same name.
            if (player["i_index"] == seat && player["b_AI"] == true)
                host.Game().Ask(fmt::format("match lose {}", seat));
        }
    }
    scenario.Wait(1);
}

// Ann's line stalls. Her board ends, then Bob's, who can't know yet that he has won. Short, because a busy machine
// needs longer, and after 6 s she would lose the connection.
void LoseDuringStall(Scenario& scenario, const Friends& both) {
    LoseComputers(scenario, both.ann);
    scenario.Stall({&both.ann}, true);
    scenario.Wait(0.1);
    Lose(both.ann, "Ann");
    scenario.Wait(0.7);
    Lose(both.bob, "Bob");
    scenario.WaitForView(both.bob, "MP_Result_Place", 5);
}

// He learns it when her line works again.
void StallBeforeTheEnd(Scenario& scenario, const Friends& both, bool isPublic) {
    LoseDuringStall(scenario, both);
    std::cout << fmt::format("    Bob has {} hearts and {} coins\n", Hearts(both.bob), Coins(both.bob));
    scenario.Stall({&both.ann}, false);
    scenario.Wait(2);
    for (Player* player : {&both.ann, &both.bob}) {
        const int bob = PlaceOf(*player, "Bob"), ann = PlaceOf(*player, "Ann");
        Expect(bob == 1 && ann == 2, fmt::format("{}, who sees {}, ranks Bob {} and Ann {}: he has won", player->Name(),
                                                 player->View(), bob, ann));
    }
    both.bob.Game().Ask(fmt::format("shot {}", (std::filesystem::temp_directory_path() / "bob.png").string()));
    if (!isPublic) return;
    for (Player* player : {&both.ann, &both.bob}) {
        std::cout << fmt::format("    {}: {} hearts, {} coins\n", player->Name(), Hearts(*player), Coins(*player));
    }
    Expect(Hearts(both.bob) == 3 && Coins(both.bob) >= 1000, "Bob has his heart and the coins of the first place");
    Expect(Hearts(both.ann) == 2 && Coins(both.ann) < 1000, "Ann has those of the second one");
    const json account = both.bob.Game().Ask("account login");
    Expect(account["coins"] == Coins(both.bob) && account["characters"]["c1"]["energy"] == 3, "the server agrees");
}

// Ann's line stalls for so long that the server gives her up, and Bob's board ends meanwhile. Nobody hears whether hers
// has ended as well. If it hasn't, she can return and win.
void StallUntilGivenUp(Scenario& scenario, bool returns) {
    const Friends both = StartPublicMatch(scenario);
    LoseComputers(scenario, both.ann);
    scenario.Stall({&both.ann}, true);
    scenario.Wait(1);
    if (!returns) Lose(both.ann, "Ann");
    scenario.Wait(1.5);
    Lose(both.bob, "Bob");
    scenario.Wait(STALL_SECONDS - 2.5);
    scenario.Stall({&both.ann}, false);
    if (returns) Reconnect(scenario, {&both.ann});
    Player &winner = returns ? both.ann : both.bob, &loser = returns ? both.bob : both.ann;
    scenario.WaitUntil(winner.Name() + " has the coins of the first place", [&] { return Coins(winner) >= 1000; }, 20);
    scenario.Wait(2);
    for (Player* player : {&both.ann, &both.bob}) {
        std::cout << fmt::format("    {}: place {}, {} hearts, {} coins\n", player->Name(),
                                 PlaceOf(*player, player->Name()), Hearts(*player), Coins(*player));
    }
    Expect(PlaceOf(winner, winner.Name()) == 1 && Hearts(winner) == 3, winner.Name() + " has won, with all hearts");
    Expect(PlaceOf(loser, loser.Name()) == 2 && Hearts(loser) == 2, loser.Name() + " is second");
}

// Ann's line stalls, and both boards end. Bob leaves his result before the server gives her up.
void StallAndLeave(Scenario& scenario) {
    const Friends both = StartPublicMatch(scenario);
    LoseDuringStall(scenario, both);
    scenario.Wait(1);
    Expect(Hearts(both.bob) == 2, "Bob seems to have lost");
    Leave(both.bob);
    scenario.Wait(1);
    const int coins = Coins(both.bob);
    Expect(Hearts(both.bob) == 3 && coins >= 1000, fmt::format("he has won all the same, and {} coins", coins));
    scenario.Wait(STALL_SECONDS / 2);
    scenario.Stall({&both.ann}, false);
    scenario.Wait(2);
    const json account = both.bob.Game().Ask("account login");
    Expect(account["coins"] == coins && account["characters"]["c1"]["energy"] == 3, "the server agrees");
}

// Both ends keep the connection, so the stall must not last longer on a busy machine: a thread ends it in time.
void StallBriefly(Scenario& scenario, const std::vector<Player*>& players, double seconds) {
    scenario.Stall(players, true);
    const std::jthread end([&] {
        std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
        scenario.Stall(players, false);
    });
    scenario.PlayFor(seconds);
}

// The others play on. Then those whose line has failed return to the match.
void StallWhilePlaying(Scenario& scenario, const std::vector<Player*>& players, double seconds) {
    scenario.UseRealTime(true);  // until both ends have given up the connection
    if (seconds < STALL_SECONDS) {
        StallBriefly(scenario, players, seconds);
        return scenario.UseRealTime(false);
    }
    scenario.Stall(players, true);
    scenario.PlayFor(STALL_SECONDS);
    scenario.UseRealTime(false);
    scenario.PlayFor(seconds - STALL_SECONDS);
    scenario.Stall(players, false);
    scenario.UseRealTime(true);  // logging in takes real time
    Reconnect(scenario, players);
    scenario.UseRealTime(false);
}

// A whole match: first the host's line stalls, then that of the next host. Meanwhile the other one runs all boards.
void StallWholeMatch(Scenario& scenario, double seconds) {
    constexpr double UNTIL_STONES_FLY = 60;
    const Friends both = StartPublicMatch(scenario);
    scenario.UseRealTime(false);
    scenario.PlayFor(UNTIL_STONES_FLY);
    for (Player* player : {&both.ann, &both.bob}) {
        StallWhilePlaying(scenario, {player}, seconds);
        scenario.PlayFor(20);
        Expect(both.ann.Plays() && both.bob.Plays(), "both play on after " + player->Name() + "'s line has stalled");
    }
    LoseAll(scenario, {&both.ann, &both.bob}, SeatOf(both.bob.Match(), "Bob"));
    for (Player* player : {&both.ann, &both.bob}) scenario.WaitForView(*player, "MP_Result_Place", 5);
    scenario.Wait(2);
    Expect(Hearts(both.ann) == 2 && Hearts(both.bob) == 3, "only Ann, who has lost, loses a heart");
}

// Four humans, without a computer opponent: the host's line stalls, then two at once, one of them the new host. Then
// Dan's stalls, and his board ends meanwhile. He returns to his result, and the others play on.
void StallFourHumans(Scenario& scenario, double seconds) {
    const std::vector<Player*> all = StartMatchOfFour(scenario);
    Player &ann = *all[0], &bob = *all[1], &cleo = *all[2], &dan = *all[3];
    const auto expectAll = [&](const std::vector<Player*>& playing, const std::string& when) {
        for (Player* player : playing) {
            Expect(player->Plays() && player->View() == "Game_mp", player->Name() + " plays on after " + when);
            Expect(Hearts(*player) == 3, "with all hearts");
            const json match = player->Match();
            Expect(
                std::ranges::none_of(match["players"], [](const json& one) { return one["b_disconnected"] == true; }),
                "and knows who is there");
        }
    };
    Expect(ann.Match()["host"] == true, "Ann is the host");
    StallWhilePlaying(scenario, {&ann}, seconds);
    scenario.PlayFor(5);
    expectAll(all, "the host's line has stalled");
    Expect(bob.Match()["host"] == true, "Bob is the host");
    StallWhilePlaying(scenario, {&bob, &cleo}, seconds);
    scenario.PlayFor(5);
    expectAll(all, "two lines have stalled");
    for (Player* player : all) Expect(CountAI(player->Match()) == 0, player->Name() + " sees four humans");

    scenario.Stall({&dan}, true);
    scenario.UseRealTime(true);
    scenario.PlayFor(STALL_SECONDS);
    for (Player* player : {&ann, &bob, &cleo}) {
        if (player->Match()["host"] == true) Lose(*player, "Dan");
    }
    scenario.Stall({&dan}, false);
    scenario.Confirm({&dan});
    scenario.WaitForView(dan, "MP_Result_Place", 5);
    scenario.UseRealTime(false);
    scenario.PlayFor(5);
    expectAll({&ann, &bob, &cleo}, "Dan has dropped out");

    for (Player* player : {&cleo, &bob}) {
        Lose(*player, player->Name());
        scenario.Wait(1);
    }
    scenario.UseRealTime(true);
    scenario.WaitUntil("Ann has the coins of the first place", [&] { return Coins(ann) >= 1000; }, 5);
    scenario.Wait(1);
    for (Player* player : all) {
        for (size_t i = 0; i < all.size(); ++i) {
            const int place = PlaceOf(*player, all[i]->Name());
            Expect(place == static_cast<int>(i) + 1,
                   fmt::format("{} sees {} on place {}", player->Name(), all[i]->Name(), place));
        }
        Expect(Hearts(*player) == (player == &ann ? 3 : 2), player->Name() + " has the right number of hearts");
    }
}

// Two friends press "Quick match" at the same time.
void MeetAtOnce(Scenario& scenario) {
    const Friends both{scenario.AddPlayer("Ann"), scenario.AddPlayer("Bob"), {}};
    OpenBoth(scenario, both);
    for (const char* step : {"Main_Next 0", "Char_SkinSelect"}) {
        for (Player* player : {&both.ann, &both.bob}) player->Call(fmt::format("{}.{}", MENUS_PATH, step));
        scenario.Wait(0.6);
    }
    scenario.Stall({&both.ann, &both.bob}, true);  // so that the server receives both requests together
    for (Player* player : {&both.ann, &both.bob}) player->Call(fmt::format("{}.Skin_ToLobby s1_1", MENUS_PATH));
    scenario.Wait(0.3);
    scenario.Stall({&both.ann, &both.bob}, false);
    Expect(scenario.NumberOfRoom(both.ann) == scenario.NumberOfRoom(both.bob), "they are in the same room");
}

}  // namespace

Scenarios StallScenarios() {
    return {
        {"stall-all", [](Scenario& scenario) { StallAll(scenario, StartPublicMatch(scenario)); }},
        {"stall-all-private", [](Scenario& scenario) { StallAll(scenario, StartPrivateMatch(scenario)); }},
        {"stall-last", StallLastHuman},
        {"stall-last-private", StallLastFriend},
        {"stall-end", [](Scenario& scenario) { StallBeforeTheEnd(scenario, StartPublicMatch(scenario), true); }},
        {"stall-end-private",
         [](Scenario& scenario) { StallBeforeTheEnd(scenario, StartPrivateMatch(scenario), false); }},
        {"stall-given-up", [](Scenario& scenario) { StallUntilGivenUp(scenario, false); }},
        {"stall-return", [](Scenario& scenario) { StallUntilGivenUp(scenario, true); }},
        {"stall-leave", StallAndLeave},
        {"stall-5", [](Scenario& scenario) { StallWholeMatch(scenario, 5); }},
        {"stall-20", [](Scenario& scenario) { StallWholeMatch(scenario, 20); }},
        {"stall-50", [](Scenario& scenario) { StallWholeMatch(scenario, 50); }},
        {"stall-four", [](Scenario& scenario) { StallFourHumans(scenario, 20); }},
        {"stall-four-50", [](Scenario& scenario) { StallFourHumans(scenario, 50); }},
        {"at-once", MeetAtOnce},
    };
}
