#pragma once

#include <string>

#include "tools/sound/Score.h"

// Seconds after the last bar in which notes and reverb fade out.
constexpr double f_echoSeconds = 4;

// Converts a score to MIDI and humanises it: small variations in timing and volume, louder on the beats and towards the
// middle of a phrase. The result is the same in every build.
std::string ToMidi(const Score& score);
