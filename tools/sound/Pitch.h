#pragma once

#include <string_view>

// The frequency of a note such as "C4", "F#3" or "Bb5"; A4 is 440 Hz.
double Hertz(std::string_view note);
int MidiKey(std::string_view note);

// The note that lies some steps above another in C D E G A, the notes of every pitched effect:
// whatever sounds together then agrees.
double StepsAbove(std::string_view note, int steps);
