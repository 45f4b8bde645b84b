#pragma once

#include <string>
#include <vector>

// Starts other programs without a shell, detached from the game's input and output and in their own session, so that
// they survive the game and its terminal. Thread-safe.
namespace Programs {

bool Start(std::vector<std::string> words);
bool RunAndWait(std::vector<std::string> words);  // waits for the end; returns whether it was successful

}  // namespace Programs
