#pragma once

#include "engine/base/Maths.h"
#include "tests/tour/ScreenCheck.h"

class SceneObject;

// Taps the centre of each reachable button, each in a fork of the running game, so all start from the same state and
// random seed. The result is compared with the same period without a tap: views, objects, saved data and appearance.
//
// Each button is also tapped two to four times, as impatient players do. That must not change anything that a single
// tap doesn't change (ProtectedState.h). The open screen is only compared after quick taps: a tap after 0.9 s
// may be deliberate.
//
// Faults are buttons that do nothing, that only look different afterwards or that log an error, and screens that no tap
// leaves.
namespace Taps {

// Something that the player sees and can press.
struct Button {
    const SceneObject* m_object;
    Vec2 v2_middle;  // in pixels
};
std::vector<Button> FindButtons();
void Press(Vec2 point);  // briefly, with a finger

std::vector<ScreenCheck::Fault> FindFaults();
// Runs frames until the opening screen rests. Faults are buttons that take taps before they can be seen at their place.
std::vector<ScreenCheck::Fault> WaitForArrival();
int Count();

}  // namespace Taps
