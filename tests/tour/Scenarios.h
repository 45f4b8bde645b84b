#pragma once

#include <functional>
#include <string>
#include <vector>

// A scenario: a screen in a certain situation, such as a question with its text or a game at a certain moment. Each one
// begins on the title screen. After each step the caller waits until the screens are at rest. Screens with a scenario
// aren't tested in their plain state as well.
struct Scenario {
    std::string s_view, s_name;
    std::vector<std::function<void()>> l_steps;
};
const std::vector<Scenario>& Scenarios();
const std::vector<Scenario>& StageScenarios();      // playing stages; used for transitions, and below a banner
const std::vector<Scenario>& VictoryScenarios();    // won stages, and one with many aims
const std::vector<Scenario>& CharacterScenarios();  // these and the next ones use the scene of matches
const std::vector<Scenario>& MatchScenarios();
void EnableAllFeatures();  // call before the game starts: enables all optional features, so that their buttons exist
std::vector<Scenario> AllScenarios();  // Scenarios(), and each remaining screen in its plain state
