#pragma once

#include <string_view>
#include <vector>

#include "tools/sound/Dice.h"
#include "tools/sound/Pitch.h"

// A frequency band, wide or narrow.
struct Band {
    double lowHertz;
    double highHertz;
};

// One effect while it is made. Each verb adds something that begins at its moment, in seconds;
// what was added before keeps sounding. Strength 1 is a full voice; the final loudness is set
// later, so only the balance within a sound matters here.
class Sound {
public:
    // Two struck voices. `bend` is where the pitch comes from, in semitones above the note;
    // it has arrived after a quarter of the length.
    void Wood(double at, double hertz, double seconds, double strength = 1, double bend = 0);
    void Bell(double at, double hertz, double seconds, double strength = 1, double bend = 0);

    // The same voices, several notes one after another; a gap of 0 makes a chord.
    using Notes = std::vector<std::string_view>;
    void Woods(double at, const Notes& notes, double gap, double seconds, double strength = 1);
    void Bells(double at, const Notes& notes, double gap, double seconds, double strength = 1);

    // Noise in a band that may move to another. It swells for a while, then fades.
    void Air(double at, Band from, Band to, double seconds, double swellSeconds, double strength = 1);
    void Air(double at, Band band, double seconds, double swellSeconds, double strength = 1) {
        Air(at, band, band, seconds, swellSeconds, strength);
    }

    // Folds the end into the beginning, so that the sound can repeat without a seam.
    void MakeLoop(double seconds);

    std::vector<float> samples;
    Dice dice;  // for splinters and sparks

private:
    struct Partial {
        double ratio;  // of the note's frequency
        double strength;
        double length;  // of the note's length
    };

    void Strike(const std::vector<Partial>& partials, double at, double hertz, double seconds, double strength,
                double bend);
    float* Room(double at, int count);
};
