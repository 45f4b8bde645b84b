#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "tools/sound/Instruments.h"

// A piece of music, parsed from a file in assets/music/; the README there explains the notation.
struct Voice {
    std::string name;
    Instrument instrument;
    int volume = 90;            // 0 to 127
    int pan = 0;                // -63 left to 63 right
    int lowestKey = 48;         // chord tones are placed above this key
    double strumSeconds = 0;    // delay between the strings of a chord
    double tremoloSeconds = 0;  // interval at which long notes are repeated; 0: never
};

// One note; times in beats from the beginning of the piece.
struct Note {
    int voice;
    int key;
    double beat;
    double length;
    int string;  // index within a chord, from the lowest note
};

struct Score {
    double beatsPerMinute = 100;
    int beatsPerBar = 4;
    double swing = 0.5;  // position of the second half of a beat
    std::vector<Voice> voices;
    std::vector<Note> notes;
    double beats = 0;  // length of the piece
    bool repeats = true;

    double Seconds(double beat) const;
    double TotalSeconds() const { return beats * 60 / beatsPerMinute; }
};

// Throws with line number and reason if the text isn't a valid score.
Score ParseScore(std::string_view text);
