#pragma once

#include <string>

// What a careless tap must never cost the player: what they own, the game that waits or is played, and their room.
namespace Holdings {

std::string Take();
// The names of what differs, such as "gems, tools". Empty: nothing.
std::string Difference(const std::string& one, const std::string& other);

}  // namespace Holdings
