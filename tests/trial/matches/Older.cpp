// The earlier screens and the earlier transport of matches, which only developers can open.
#include "tests/trial/matches/Scenario.h"

namespace {

using nlohmann::json;

constexpr const char* SCENE = "scene OlderMatch";

// Two players meet, play, and open their chests.
void OlderScreens(Scenario& scenario) {
    Player &ann = scenario.AddPlayer("Ann"), &bob = scenario.AddPlayer("Bob");
    for (Player* player : {&ann, &bob}) {
        scenario.OpenMultiplayer(*player);
        player->Game().Ask(SCENE);
        scenario.Wait(0.5);
        player->Game().Ask("call OlderMatch.d_start");
        scenario.WaitForView(*player, "MP_Start");
        scenario.Wait(1);
        player->Tap("OlderScreens/MP_Start/Root/Body/Fit/Play");
        scenario.WaitForView(*player, "MP_Search");
    }
    scenario.WaitUntil("both play", [&] { return ann.Plays() && bob.Plays(); });
    Expect(SeatOf(ann.Match(), "Bob") > 0, "in the same match");
    for (Player* player : {&ann, &bob}) player->Game().Ask("call OlderMatch.d_scoreLine");
    scenario.WatchBoards(true);
    scenario.Wait(10);
    scenario.WatchBoards(false);
    LoseAll(scenario, {&ann, &bob}, SeatOf(ann.Match(), "Ann"));
    for (Player* player : {&ann, &bob}) {
        scenario.WaitForView(*player, "MP_Result_Place");
        player->Game().Ask("call OlderMatch.d_result");
        scenario.WaitForView(*player, "Surv_Result");
        scenario.Wait(4);
        player->Tap("OlderScreens/Surv_Result/Root/Body/Fit/Next");  // opens the chest
        scenario.Wait(4);
        player->Tap("OlderScreens/Surv_Result/Root/Body/Fit/Next");
        scenario.WaitForView(*player, "Start");
    }
    for (const auto& [command, view] :
         {std::pair{"d_chars", "Surv_Char"}, {"d_patterns", "Elim_Result"}, {"d_wheel", "Surv_Reward"}}) {
        ann.Game().Ask(fmt::format("call OlderMatch.{}", command));
        scenario.WaitForView(ann, view);
        scenario.Wait(2);
    }
}

std::string State(Player& player) { return player.Game().Ask("call Matches.MatchmakerConnection.d_state")["result"]; }

// Ann hosts a match, Bob joins it, and they exchange texts.
void OlderTransport(Scenario& scenario) {
    Player &ann = scenario.AddPlayer("Ann"), &bob = scenario.AddPlayer("Bob");
    for (Player* player : {&ann, &bob}) player->Game().Ask(SCENE);
    scenario.Wait(0.5);
    ann.Game().Ask("call Matches.MatchmakerConnection.d_host");
    scenario.WaitUntil("Ann is host", [&] { return State(ann).starts_with("host"); });
    scenario.WaitUntil("Bob joins her", [&] {
        if (State(bob).starts_with("none")) bob.Game().Ask("call Matches.MatchmakerConnection.d_join");
        return State(bob).starts_with("client") && State(ann).ends_with(" 1");
    });
    const auto exchange = [&](Player& from, Player& to, const std::string& text) {
        from.Game().Ask("call Matches.MatchmakerConnection.d_send " + text);
        scenario.WaitUntil(fmt::format("{} receives \"{}\"", to.Name(), text),
                           [&] { return to.Game().Get("Matches.MatchmakerConnection.m_LastReceivedMessage") == text; });
    };
    exchange(ann, bob, "hello");
    exchange(bob, ann, "hi");
}

}  // namespace

Scenarios OlderScenarios() {
    return {
        {"older-screens", OlderScreens},
        {"older-transport", OlderTransport},
    };
}
