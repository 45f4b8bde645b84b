#include "tools/sound/Sound.h"

#include <numbers>

#include "tools/sound/AudioFile.h"

namespace {

constexpr double f_attackSeconds = 0.003;
constexpr double f_releaseSeconds = 0.004;  // avoids a click at the end

int SampleCount(double seconds) { return int(std::lround(seconds * i_sampleRate)); }

double FadeIn(double time, double seconds) {
    if (time >= seconds) return 1;
    const double s = std::sin(time / seconds * std::numbers::pi / 2);
    return s * s;
}

// Fades in until the swell ends, then out.
double Envelope(double time, double seconds, double swellSeconds) {
    const double fall = std::exp(-5 * std::max(0.0, time - swellSeconds) / (seconds - swellSeconds));
    return FadeIn(time, swellSeconds) * fall * std::min(1.0, (seconds - time) / f_releaseSeconds);
}

// Half of a band-pass: a high-pass or low-pass filter whose frequency may change at any sample.
class Filter {
public:
    void Feed(double input, double hertz) {
        const double g = std::tan(std::numbers::pi * std::min(hertz, 0.45 * i_sampleRate) / i_sampleRate);
        const double damping = std::numbers::sqrt2;
        f_highPass = (input - (damping + g) * f_state1 - f_state2) / (1 + g * (g + damping));
        const double band = g * f_highPass + f_state1;
        f_lowPass = g * band + f_state2;
        f_state1 = g * f_highPass + band;
        f_state2 = g * band + f_lowPass;
    }
    double f_lowPass = 0;
    double f_highPass = 0;

private:
    double f_state1 = 0;
    double f_state2 = 0;
};

}  // namespace

void Sound::Wood(double at, double hertz, double seconds, double strength, double bend) {
    Strike({{1, 1, 1}, {3.93, 0.35, 0.35}, {9.2, 0.12, 0.12}}, at, hertz, seconds, strength, bend);
}

void Sound::Bell(double at, double hertz, double seconds, double strength, double bend) {
    Strike({{1, 1, 1}, {2, 0.45, 0.7}, {3.01, 0.25, 0.5}, {5.4, 0.12, 0.25}}, at, hertz, seconds, strength, bend);
}

void Sound::Woods(double at, const Notes& notes, double gap, double seconds, double strength) {
    for (std::string_view note : notes) {
        Wood(at, Hertz(note), seconds, strength);
        at += gap;
    }
}

void Sound::Bells(double at, const Notes& notes, double gap, double seconds, double strength) {
    for (std::string_view note : notes) {
        Bell(at, Hertz(note), seconds, strength);
        at += gap;
    }
}

void Sound::Strike(const std::vector<Partial>& partials, double at, double hertz, double seconds, double strength,
                   double bend) {
    for (const Partial& partial : partials) {
        const double length = seconds * partial.length;
        const int count = SampleCount(length);
        float* out = Reserve(at, count);
        double phase = 0;
        for (int i = 0; i < count; ++i) {
            const double time = double(i) / i_sampleRate;
            const double rest = std::max(0.0, 1 - time / (seconds / 4));
            phase += hertz * partial.ratio * std::exp2(bend * rest / 12) / i_sampleRate;
            const double level = std::min({1.0, time / f_attackSeconds, (length - time) / f_releaseSeconds});
            out[i] += float(strength * partial.strength * level * std::exp(-5 * time / length) *
                            std::sin(2 * std::numbers::pi * phase));
        }
    }
}

void Sound::Noise(double at, Band from, Band to, double seconds, double swellSeconds, double strength) {
    const int count = SampleCount(seconds);
    float* out = Reserve(at, count);
    Filter lower;
    Filter upper;
    for (int i = 0; i < count; ++i) {
        const double time = double(i) / i_sampleRate;
        const double way = time / seconds;
        const double low = from.lowHertz * std::pow(to.lowHertz / from.lowHertz, way);
        const double high = from.highHertz * std::pow(to.highHertz / from.highHertz, way);
        lower.Feed(dice.Between(-1, 1), low);
        upper.Feed(lower.f_highPass, high);

        // A narrow band contains less noise: amplify it to the loudness of a wide one.
        const double density = std::sqrt(8000 / (high - low));
        out[i] += float(strength * density * Envelope(time, seconds, swellSeconds) * upper.f_lowPass);
    }
}

void Sound::Whistle(double at, double fromHertz, double toHertz, double seconds, double swellSeconds, double strength) {
    const int count = SampleCount(seconds);
    float* out = Reserve(at, count);
    double phase = 0;
    for (int i = 0; i < count; ++i) {
        const double time = double(i) / i_sampleRate;
        phase += fromHertz * std::pow(toHertz / fromHertz, time / seconds) / i_sampleRate;
        out[i] += float(strength * Envelope(time, seconds, swellSeconds) * std::sin(2 * std::numbers::pi * phase));
    }
}

void Sound::MakeLoop(double seconds) {
    const size_t count = SampleCount(seconds);
    for (size_t i = count; i < samples.size(); ++i) samples[i % count] += samples[i];
    samples.resize(count);
}

float* Sound::Reserve(double at, int count) {
    const size_t begin = SampleCount(at);
    samples.resize(std::max(samples.size(), begin + count));
    return samples.data() + begin;
}
