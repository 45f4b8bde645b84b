#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "tools/sound/Sound.h"

// Loudness of an effect at its loudest moment, in LUFS; music has -23. Frequent effects are quieter.
namespace Loud {
constexpr double f_distant = -26;  // decoration, softer than the music
constexpr double f_hum = -26;      // continuous sounds
constexpr double f_touch = -24;    // buttons, moves, ticks
constexpr double f_action = -19;   // tools and events on a board
constexpr double f_reward = -16;   // rewards

// A merge plays its gem sound while the move sound fades out: together they are as loud as f_action. With the sound of
// a new building added, they are as loud as f_reward.
constexpr double f_merge = -21;
constexpr double f_gem = -27;
constexpr double f_newBuilding = -18;
}  // namespace Loud

// An effect: the name that the game uses for it, its loudness, and a function that creates it.
struct Effect {
    std::string_view name;
    double loudness;
    std::function<void(Sound& sound)> make;
};

// An effect that is only a sequence of notes.
inline auto Woods(Sound::Notes notes, double gap, double seconds, double strength = 1) {
    return [=](Sound& sound) { sound.Woods(0, notes, gap, seconds, strength); };
}
inline auto Bells(Sound::Notes notes, double gap, double seconds, double strength = 1) {
    return [=](Sound& sound) { sound.Bells(0, notes, gap, seconds, strength); };
}

std::vector<Effect> BoardEffects();   // moves, merges, tools, obstacles
std::vector<Effect> ScreenEffects();  // buttons, rewards, stages
std::vector<Effect> MatchEffects();   // matches: boards, results, skills
std::vector<Effect> ClipEffects();    // touches in the short films
std::vector<Effect> AllEffects();

// Returns the finished samples of an effect: mono, at its target loudness.
std::vector<float> Render(const Effect& effect);
