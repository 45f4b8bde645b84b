#pragma once

#include <string>
#include <vector>

// Checks the current screens: every text must be readable, and every button large enough and reachable for a finger.
// Ignores what is covered by a dialog, fading or scrolled out of sight.
namespace ScreenCheck {

// Minimum size of a button in units of the screens. A phone is 720 units wide, so this is 8 mm.
constexpr float MIN_BUTTON_SIZE = 88;

struct Fault {
    std::string s_place;  // path of the object, starting at its screen
    std::string s_what;
    auto operator<=>(const Fault&) const = default;
};
std::vector<Fault> FindFaults();

}  // namespace ScreenCheck
