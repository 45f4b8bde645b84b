#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "tools/sound/Instruments.h"

// A piece of music as its file in assets/music/ tells it; the README there explains the notation.
struct Voice {
    std::string name;
    Instrument instrument;
    int volume = 90;            // 0 to 127
    int pan = 0;                // -63 left to 63 right
    int lowestKey = 48;         // chord tones are placed upwards from here
    double strumSeconds = 0;    // from one string of a chord to the next
    double tremoloSeconds = 0;  // long notes are struck again and again; 0: never
};

// One note, in beats from the beginning of the piece.
struct Note {
    int voice;
    int key;
    double beat;
    double length;
    int string;  // its place in a chord, from below
};

struct Score {
    double beatsPerMinute = 100;
    int beatsPerBar = 4;
    double swing = 0.5;  // where in a beat its second half begins
    std::vector<Voice> voices;
    std::vector<Note> notes;
    double beats = 0;  // the whole piece
    bool repeats = true;

    double Seconds(double beat) const;
    double Length() const { return beats * 60 / beatsPerMinute; }
};

// Throws with line and reason when the text isn't a score.
Score ParseScore(std::string_view text);
