#pragma once

#include <string>
#include <vector>

// Looks at the screens as they stand: can all of it be read, and pressed by a finger? What a dialog covers,
// what fades and what a list has scrolled away is left out.
namespace ScreenCheck {

// Units of the screens, 720 across on a phone: 8 mm there.
constexpr float FINGER = 88;

struct Fault {
    std::string s_place;  // path of the object, from its screen
    std::string s_what;
    auto operator<=>(const Fault&) const = default;
};
std::vector<Fault> FindFaults();

}  // namespace ScreenCheck
