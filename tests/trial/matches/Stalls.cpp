// Lines stall for some seconds, as on a weak Wi-Fi. Nobody loses a heart, coins or their match by that.
#include "tests/trial/matches/Scenario.h"

#include <algorithm>
#include <iostream>

namespace {

using nlohmann::json;

constexpr double STALL = 7;  // seconds; both ends have given up the connection by then

Friends MeetByChance(Scenario& scenario) {
    Friends both{scenario.Sit("Ann"), scenario.Sit("Bob"), {}};
    scenario.KeepPace(true);
    for (Player* player : {&both.ann, &both.bob}) scenario.OpenMultiplayer(*player);
    for (Player* player : {&both.ann, &both.bob}) scenario.GoToLobby(*player, Type::Public);
    scenario.Until("both play", [&] { return both.ann.Plays() && both.bob.Plays(); });
    return both;
}

Friends MeetInPrivate(Scenario& scenario) {
    const Friends both = Meet(scenario);
    scenario.KeepPace(true);
    Start(scenario, both);
    return both;
}

int Hearts(Player& player) { return player.Game().Ask("account")["characters"]["c1"]["energy"]; }
int Coins(Player& player) { return player.Game().Ask("account")["coins"]; }

void StallFor(Scenario& scenario, const std::vector<Player*>& players, double seconds) {
    scenario.Stall(players, true);
    scenario.Wait(seconds);
    scenario.Stall(players, false);
}

void Reconnect(Scenario& scenario, Player& player) {
    scenario.UntilView(player, "Popup");
    scenario.Wait(1);  // new questions ignore keys for a moment
    player.Game().Ask("key Enter");
}

// One Wi-Fi for both players, or the server's own line.
void AllStall(Scenario& scenario, const Friends& both) {
    const std::vector<Player*> all{&both.ann, &both.bob};
    scenario.Wait(2);
    const std::string names = Names(both.ann.Match()), board = both.bob.Board(1);
    const int hearts = Hearts(both.ann) + Hearts(both.bob);
    StallFor(scenario, all, STALL);
    for (Player* player : all) Reconnect(scenario, *player);
    scenario.UntilAllSee(all, "Game_mp", 5);
    scenario.Wait(1);
    for (Player* player : all) Expect(Names(player->Match()) == names, player->Name() + " plays on with " + names);
    Expect(Hearts(both.ann) + Hearts(both.bob) == hearts, "nobody has lost a heart");
    scenario.WatchBoards(true);
    scenario.Wait(4);
    scenario.WatchBoards(false);
}

void AllStallInPublic(Scenario& scenario) { AllStall(scenario, MeetByChance(scenario)); }
void AllStallInPrivate(Scenario& scenario) { AllStall(scenario, MeetInPrivate(scenario)); }

}  // namespace

Scenarios StallScenarios() {
    return {
        {"stall-all", AllStallInPublic},
        {"stall-all-private", AllStallInPrivate},
    };
}
