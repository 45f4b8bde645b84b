#pragma once

#include <string_view>

// An instrument of the sound font, by its General MIDI program.
struct Instrument {
    int program = 0;
    bool isDrums = false;
};

Instrument FindInstrument(std::string_view name);  // throws for an unknown one
int FindDrum(std::string_view letter);             // the same; answers the key that strikes it

// The tones of a chord such as "C", "Am7" or "Gsus4", in semitones above C, root first.
struct Chord {
    int root = 0;
    int third = 4;  // semitones above the root; a power chord has its octave here
    int fifth = 7;
    int seventh = 12;  // the octave when the chord has none
};
Chord ParseChord(std::string_view name);
