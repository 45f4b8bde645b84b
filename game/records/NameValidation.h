#pragma once

#include <string_view>

// Rules for player names, shared by the game and its server.
namespace Tarvik::Utils {

constexpr int MAX_NAME_LENGTH = 24;        // in UTF-16 code units
constexpr const char* NO_NAME = "Player";  // name of players who haven't chosen one

// Checks the length (1 to the maximum, in UTF-16 code units), that something is visible, and that combining marks
// aren't stacked.
bool NameValidation(std::string_view name, int charLimit = MAX_NAME_LENGTH);

}  // namespace Tarvik::Utils
