// Friends play in their home network. They have installed the game, and nothing more.
#include "tests/trial/matches/HomeComputers.h"
#include "tests/trial/matches/Scenario.h"

#include <algorithm>
#include <memory>

namespace {

using nlohmann::json;

constexpr int ANN = 1, BOB = 2;  // their computers

// Returns nullptr if this system can't separate them. Then both play on this computer.
std::unique_ptr<HomeComputers> ConnectComputers(Scenario& scenario) {
    try {
        return std::make_unique<HomeComputers>(2);
    } catch (const std::exception& problem) {
        scenario.LeaveOut(fmt::format("separate computers, their lines and ports: {}", problem.what()));
        return nullptr;
    }
}

// What the player's own server has booked.
json Account(Player& player) {
    const json account = player.Game().Ask("account login");
    return {account["coins"], account["characters"]};
}

void EnterWrongNumber(Scenario& scenario, const Friends& both) {
    const int wrong = (std::stoi(both.s_roomNumber) + 1) % 100'000;
    scenario.EnterNumber(both.bob, fmt::format("{:05}", wrong));
    scenario.WaitForView(both.bob, "Popup");
    Expect(both.bob.DialogText() == "No open room on your network has this number", "Bob is told that it is wrong");
    scenario.Confirm({&both.bob});
    scenario.WaitForView(both.bob, "MP_Join");  // to correct it
    scenario.Wait(1);
    both.bob.Game().Ask("key Escape");
    scenario.WaitForView(both.bob, "MP_Skin");
}

void WaitForOpenPorts(Scenario& scenario, const HomeComputers* home, Player& ann, int count) {
    if (!home) return;
    scenario.WaitUntil(fmt::format("Ann's computer has {} open ports", count), [&] {
        Account(ann);  // keeps her server running: its end would close them, too
        return home->CountOpenPorts(ANN) == count;
    });
}

// Bob's line is cut during the match. He tries in vain to return, and again when it is mended.
void LoseLine(Scenario& scenario, const HomeComputers* home, Player& bob) {
    if (!home) {
        bob.Game().Ask("room cut");
        return scenario.Confirm({&bob});
    }
    home->SetLine(BOB, false);
    scenario.Confirm({&bob});
    scenario.WaitUntil("Bob tries to return", [&] { return bob.View() != "Popup"; });
    scenario.WaitForView(bob, "Popup");
    home->SetLine(BOB, true);
    scenario.Confirm({&bob});
}

// Before the match, players return without being asked, even if only questions to Ann's own address are answered.
void LoseLineInLobby(Scenario& scenario, const HomeComputers* home, const Friends& both) {
    if (!home) return;
    constexpr double SECONDS = 12;  // longer than the first attempt takes
    home->SetLine(BOB, false);
    scenario.Wait(SECONDS);
    home->LoseBroadcasts(ANN);
    home->SetLine(BOB, true);
    scenario.WaitUntil("Bob is in the lobby again",
                       [&] { return both.bob.View() == "MP_Lobby" && both.bob.Match()["players"].size() == 2; });
}

void LeaveResult(Scenario& scenario, const Friends& both) {
    scenario.WaitForViews({&both.ann, &both.bob}, "MP_Result");
    scenario.Wait(4);
    for (Player* player : {&both.ann, &both.bob}) player->Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Home");
}

void FriendsAtHome(Scenario& scenario) {
    const std::unique_ptr<HomeComputers> computers = ConnectComputers(scenario);
    const HomeComputers* const home = computers.get();
    const auto addPlayer = [&](const char* name, int computer) -> Player& {
        return scenario.AddNewcomer(name, home ? home->At(computer) : HomeComputers::Launcher());
    };
    scenario.UseRealTime(true);
    Friends both{addPlayer("Ann", ANN), addPlayer("Bob", BOB), {}};
    const std::vector<Player*> all{&both.ann, &both.bob};
    for (Player* player : all) scenario.OpenMultiplayer(*player);
    both.bob.Game().Ask("account battle c1");
    both.bob.Game().Ask("account finish 1");
    const json annsAccount = Account(both.ann), bobsAccount = Account(both.bob);
    Expect(annsAccount != bobsAccount, "Bob has won coins before");

    WaitForOpenPorts(scenario, home, both.ann, 0);
    scenario.GoToLobby(both.ann, Type::Host);
    both.s_roomNumber = scenario.NumberOfRoom(both.ann);
    WaitForOpenPorts(scenario, home, both.ann, 2);
    EnterWrongNumber(scenario, both);
    scenario.GoToLobby(both.bob, Type::Join, both.s_roomNumber);
    scenario.WaitUntil("both see each other", [&] {
        return std::ranges::all_of(all, [](Player* player) { return player->Match()["players"].size() == 2; });
    });
    LoseLineInLobby(scenario, home, both);
    Start(scenario, both);
    LoseLine(scenario, home, both.bob);
    scenario.WaitUntil("both play on", [&] {
        return both.ann.Game().Ask("room")["players"].size() == 2 && both.ann.Plays() && both.bob.Plays();
    });
    LoseAll(scenario, all, 1);
    VoteForRematch(scenario, all);
    scenario.WaitForViews(all, "Game_mp");
    scenario.WaitUntil("both play again", [&] { return both.ann.Plays() && both.bob.Plays(); });
    LoseAll(scenario, all, 2);
    LeaveResult(scenario, both);
    WaitForOpenPorts(scenario, home, both.ann, 0);
    Expect(Account(both.ann) == annsAccount && Account(both.bob) == bobsAccount,
           "both have the same coins and characters as before");
}

}  // namespace

Scenarios HomeScenarios() { return {{"friends-at-home", FriendsAtHome}}; }
