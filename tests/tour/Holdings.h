#pragma once

#include <string>

// What an accidental tap must never cost the player: their goods, the current or paused game, and their room.
namespace Holdings {

std::string Take();
// Returns the names of what differs, such as "gems, tools", or an empty string.
std::string Difference(const std::string& one, const std::string& other);

}  // namespace Holdings
