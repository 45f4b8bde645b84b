#pragma once

#include <string>

#include "tools/sound/Score.h"

// The seconds that follow the last bar, in which its notes and their echo die away.
constexpr double f_echoSeconds = 4;

// Plays a score as people would: not quite on time, not quite evenly, louder on the beats and
// towards the middle of a phrase. The same in every build.
std::string PlayAsMidi(const Score& score);
