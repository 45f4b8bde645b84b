#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "tools/sound/Sound.h"

// How loud an effect is played, in LUFS at its loudest moment; music has -23. What is heard often is quiet.
namespace Loud {
constexpr double f_hum = -26;     // goes on for long
constexpr double f_touch = -24;   // buttons, moves, ticks
constexpr double f_deed = -19;    // tools, things that happen on a board
constexpr double f_reward = -16;  // what the player has earned

// A merge rings its gem while the move fades away: together they are as loud as a deed. With the sound of a new
// building on top they are a reward.
constexpr double f_merge = -21;
constexpr double f_gem = -27;
constexpr double f_newBuilding = -18;
}  // namespace Loud

// An effect: the name by which the game asks for it, its loudness, and what is struck and blown.
struct Effect {
    std::string_view name;
    double loudness;
    std::function<void(Sound& sound)> make;
};

// What is nothing but notes one after another.
inline auto Woods(Sound::Notes notes, double gap, double seconds, double strength = 1) {
    return [=](Sound& sound) { sound.Woods(0, notes, gap, seconds, strength); };
}
inline auto Bells(Sound::Notes notes, double gap, double seconds, double strength = 1) {
    return [=](Sound& sound) { sound.Bells(0, notes, gap, seconds, strength); };
}

std::vector<Effect> BoardEffects();   // moves, merges, tools, obstacles
std::vector<Effect> ScreenEffects();  // buttons, rewards, stages
std::vector<Effect> MatchEffects();   // several players: boards, results, skills
std::vector<Effect> ClipEffects();    // touches in the little worlds
std::vector<Effect> AllEffects();

// The finished samples of an effect: one channel, at its loudness.
std::vector<float> Render(const Effect& effect);
