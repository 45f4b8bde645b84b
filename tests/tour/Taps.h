#pragma once

#include "tests/tour/ScreenCheck.h"

// Taps each button that lies open in its middle, each in a copy of the game as it stands: the same state, the same
// chance. What comes of it is compared with the same seconds without the tap: views, objects, record and picture.
//
// Each is also tapped twice, 0.4 s and 0.9 s apart, as hurried players do: in the end the player owns what they own
// after one tap, their game waits and they are in the same room (Holdings.h).
//
// A fault is a button that does nothing, one that only looks different afterwards, one that leaves an error in the
// log, and a screen that no tap leads away from.
namespace Taps {

std::vector<ScreenCheck::Fault> FindFaults();
int Count();

}  // namespace Taps
