#pragma once

#include <string_view>

// An instrument of the sound font, with its General MIDI program number.
struct Instrument {
    int program = 0;
    bool isDrums = false;
};

Instrument FindInstrument(std::string_view name);  // throws if unknown
int FindDrum(std::string_view letter);             // returns its MIDI key; throws if unknown

// The tones of a chord such as "C", "Am7" or "Gsus4", in semitones above C, root first.
struct Chord {
    int root = 0;
    int third = 4;  // semitones above the root; a power chord has the octave here
    int fifth = 7;
    int seventh = 12;  // the octave if the chord has no seventh
};
Chord ParseChord(std::string_view name);
