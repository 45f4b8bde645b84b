#pragma once

#include <functional>
#include <string>
#include <vector>

// What a screen shows once something has happened: a question with its words, a game at a certain moment. Such
// a screen isn't opened plainly besides. Each begins on the title; between its steps the screens come to rest.
struct Occasion {
    std::string s_view, s_name;
    std::vector<std::function<void()>> l_steps;
};
const std::vector<Occasion>& Occasions();
const std::vector<Occasion>& StageOccasions();      // stages as they are played: for their ways alone
const std::vector<Occasion>& CharacterOccasions();  // these and the next enter the scene of matches
const std::vector<Occasion>& MatchOccasions();
void OfferAll();                       // before the game starts: what the settings leave out has no button
std::vector<Occasion> AllOccasions();  // besides, each screen that none of them shows, opened plainly
