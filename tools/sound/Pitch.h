#pragma once

#include <string_view>

// The frequency of a note such as "C4", "F#3" or "Bb5"; A4 is 440 Hz.
double Hertz(std::string_view note);
int MidiKey(std::string_view note);

// Returns the note a number of steps above another in the scale C D E G A. All pitched effects use this scale, so that
// simultaneous sounds harmonise.
double HertzAbove(std::string_view note, int steps);
