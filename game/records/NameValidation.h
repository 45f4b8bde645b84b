#pragma once

#include <string_view>

// What a player may be called, in the game and on its server.
namespace Tarvik::Utils {

constexpr int LONGEST_NAME = 24;           // 16-bit units
constexpr const char* NO_NAME = "Player";  // of who has none

// 1 to so many 16-bit units, with something to be seen among them, and no tower of marks on one letter.
bool NameValidation(std::string_view name, int charLimit = LONGEST_NAME);

}  // namespace Tarvik::Utils
