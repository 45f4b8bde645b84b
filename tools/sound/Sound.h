#pragma once

#include <string_view>
#include <vector>

#include "tools/sound/Pitch.h"
#include "tools/sound/Random.h"

// A frequency band, wide or narrow.
struct Band {
    double lowHertz;
    double highHertz;
};

// Builds one effect. Each function adds a sound that starts at the given second, mixed with everything added before.
// Strength 1 is full volume. The final loudness is set later, so only the balance within the effect matters here.
class Sound {
public:
    // Two struck instruments. `bend` is the initial pitch in semitones above the note; the note is reached after a
    // quarter of the length.
    void Wood(double at, double hertz, double seconds, double strength = 1, double bend = 0);
    void Bell(double at, double hertz, double seconds, double strength = 1, double bend = 0);

    // The same instruments, several notes in sequence; a gap of 0 makes a chord.
    using Notes = std::vector<std::string_view>;
    void Woods(double at, const Notes& notes, double gap, double seconds, double strength = 1);
    void Bells(double at, const Notes& notes, double gap, double seconds, double strength = 1);

    // Noise in a frequency band, which may move to another band. It fades in, then out.
    void Noise(double at, Band from, Band to, double seconds, double swellSeconds, double strength = 1);
    void Noise(double at, Band band, double seconds, double swellSeconds, double strength = 1) {
        Noise(at, band, band, seconds, swellSeconds, strength);
    }

    // A pure tone that glides from one pitch to another. It fades in, then out.
    void Whistle(double at, double fromHertz, double toHertz, double seconds, double swellSeconds, double strength = 1);

    // Mixes the end into the beginning, so that the sound loops seamlessly.
    void MakeLoop(double seconds);

    std::vector<float> samples;
    Random dice;  // random variation of splinters and sparks

private:
    struct Partial {
        double ratio;  // relative to the frequency of the note
        double strength;
        double length;  // relative to the length of the note
    };

    void Strike(const std::vector<Partial>& partials, double at, double hertz, double seconds, double strength,
                double bend);
    float* Reserve(double at, int count);
};
