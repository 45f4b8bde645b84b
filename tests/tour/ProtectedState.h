#pragma once

#include <string>

// What an accidental tap must never change: the player's goods, their language, the current or paused game, and their
// room. Also the open screen, which deliberate taps may change.
namespace ProtectedState {

std::string Capture();
// Returns the names of what differs, such as "gems, tools", or an empty string.
std::string Difference(const std::string& one, const std::string& other, bool comparesScreens);

}  // namespace ProtectedState
