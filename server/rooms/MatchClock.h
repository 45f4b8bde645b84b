#pragma once

// The time of matches: rooms tell it to their players, and the referee judges by it.
//
// Trials play faster than real time. In development builds, they pass their own time in a file that contains nothing
// but a double, in seconds, and is named by the server's environment.
namespace MatchClock {

inline constexpr const char* ENVIRONMENT_VARIABLE = "MATCH_CLOCK";

double Now();

}  // namespace MatchClock
