#pragma once

#include "engine/base/Random.h"

#include <string>

// Creates the players between a new one and RichPlayer, who owns everything: they have bought some things, reached some
// stages, and left in the middle of something.
namespace RandomPlayer {

// Replaces the player's data. Relaunch the game afterwards. Returns a description for the report.
std::string Create(Random& dice);

}  // namespace RandomPlayer
