#pragma once

// The time by which the server judges whether the rules of a match can have led to a message.
//
// Trials play faster than real time. In development builds, they pass their own time in a file that contains nothing
// but a double, in seconds, and is named by the server's environment.
namespace MatchClock {

inline constexpr const char* VARIABLE = "MATCH_CLOCK";

double Now();

}  // namespace MatchClock
