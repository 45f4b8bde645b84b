#include <gtest/gtest.h>

#include <complex>
#include <numbers>
#include <set>

#include "tools/sound/AudioFile.h"
#include "tools/sound/Effects.h"
#include "tools/sound/Loudness.h"

namespace {

const std::vector<float>& Samples(std::string_view name) {
    static std::map<std::string_view, std::vector<float>> rendered;
    if (rendered.empty()) {
        for (const Effect& effect : AllEffects()) rendered[effect.name] = Render(effect);
    }
    return rendered[name];
}

// Returns the strength of a frequency in a section of a sound.
double Strength(const std::vector<float>& samples, double hertz, double from, double to) {
    double re = 0, im = 0;
    const size_t end = std::min(samples.size(), size_t(to * i_sampleRate));
    for (size_t i = size_t(from * i_sampleRate); i < end; ++i) {
        const double angle = 2 * std::numbers::pi * hertz * double(i) / i_sampleRate;
        re += samples[i] * std::cos(angle);
        im += samples[i] * std::sin(angle);
    }
    return std::hypot(re, im);
}

struct Part {
    std::string_view name;
    double begin;  // seconds
};
std::vector<float> Mix(const std::vector<Part>& parts) {
    std::vector<float> mix;
    for (const Part& part : parts) {
        const std::vector<float>& samples = Samples(part.name);
        const size_t begin = size_t(part.begin * i_sampleRate);
        mix.resize(std::max(mix.size(), begin + samples.size()));
        for (size_t i = 0; i < samples.size(); ++i) mix[begin + i] += samples[i];
    }
    return mix;
}

// Replaces samples by their frequencies. The count must be a power of two.
void Transform(std::vector<std::complex<float>>& values) {
    const size_t count = values.size();
    if (count == 1) return;
    std::vector<std::complex<float>> even, odd;
    for (size_t i = 0; i < count; i += 2) even.push_back(values[i]), odd.push_back(values[i + 1]);
    Transform(even);
    Transform(odd);
    const std::complex<float> step = std::polar(1.0f, float(-2 * std::numbers::pi / double(count)));
    std::complex<float> turn = 1;
    for (size_t i = 0; i < count / 2; ++i, turn *= step) {
        values[i] = even[i] + turn * odd[i];
        values[i + count / 2] = even[i] - turn * odd[i];
    }
}

// The strength of each whole tone from 100 Hz to 13 kHz.
using Spectrum = std::array<float, 42>;

Spectrum SpectrumAt(const std::vector<float>& samples, int begin, int length) {
    std::vector<std::complex<float>> values(length);
    for (int i = std::max(0, -begin); i < length && begin + i < int(samples.size()); ++i) {
        const double fade = 0.5 - 0.5 * std::cos(2 * std::numbers::pi * i / length);
        values[i] = float(fade * samples[begin + i]);
    }
    Transform(values);
    Spectrum tones{};
    for (int i = 1; i < length / 2; ++i) {
        const double tone = 6 * std::log2(double(i) * i_sampleRate / length / 100);
        if (tone >= 0 && tone < double(tones.size())) tones[size_t(tone)] += std::norm(values[i]);
    }
    for (float& tone : tones) tone = std::sqrt(tone);
    return tones;
}

// The spectra of an effect, one for each 23 ms.
using Spectra = std::vector<Spectrum>;

Spectra SpectraOf(const std::vector<float>& samples) {
    constexpr int length = 4096, step = 1024;
    Spectra spectra;
    for (int begin = step - length; begin < int(samples.size()); begin += step) {
        spectra.push_back(SpectrumAt(samples, begin, length));
    }
    return spectra;
}

double CrossCorrelation(const Spectra& a, const Spectra& b, int delay) {
    double sum = 0;
    for (int i = std::max(0, -delay); i < int(a.size()) && i + delay < int(b.size()); ++i) {
        for (size_t tone = 0; tone < a[i].size(); ++tone) sum += double(a[i][tone]) * b[i + delay][tone];
    }
    return sum;
}

// 1: the same sound, louder, softer or up to 0.1 s later; 0: nothing in common.
double Similarity(const Spectra& a, const Spectra& b) {
    double most = 0;
    for (int delay = -4; delay <= 4; ++delay) most = std::max(most, CrossCorrelation(a, b, delay));
    return most / std::sqrt(CrossCorrelation(a, a, 0) * CrossCorrelation(b, b, 0));
}

// Variants of one effect differ only in the last character of their names.
bool AreVariants(std::string_view a, std::string_view b) {
    return a.substr(0, a.size() - 1) == b.substr(0, b.size() - 1);
}

}  // namespace

TEST(SoundEffects, EachNameHasItsOwnSound) {
    std::set<std::string_view> names;
    std::set<std::vector<float>> sounds;
    for (const Effect& effect : AllEffects()) {
        EXPECT_TRUE(names.insert(effect.name).second) << effect.name << " exists twice";
        sounds.insert(Samples(effect.name));
    }
    EXPECT_EQ(sounds.size(), names.size() - 1);  // a rejected swipe and a disabled tool share one sound
}

TEST(SoundEffects, CanBeToldApart) {
    std::vector<std::pair<std::string_view, Spectra>> effects;
    for (const Effect& effect : AllEffects()) {
        if (effect.name == "appear_disableItem") continue;  // the same as move_blocked
        effects.emplace_back(effect.name, SpectraOf(Samples(effect.name)));
    }
    for (size_t i = 0; i < effects.size(); ++i) {
        for (size_t other = 0; other < i; ++other) {
            const auto& [name, spectra] = effects[i];
            const auto& [otherName, otherSpectra] = effects[other];
            const double most = AreVariants(name, otherName) ? 0.9 : 0.8;
            EXPECT_LT(Similarity(spectra, otherSpectra), most) << otherName << " and " << name;
        }
    }
}

TEST(SoundEffects, AreHeardOnSpeakersWithoutBass) {
    for (const Effect& effect : AllEffects()) {
        std::vector<float> samples = Samples(effect.name);
        RemoveBass(samples, 1);
        EXPECT_GT(MomentaryMaximum(samples, 1), effect.loudness - 6) << effect.name;
    }
}

TEST(SoundEffects, AreAsLoudAsMeantAndDontClick) {
    for (const Effect& effect : AllEffects()) {
        SCOPED_TRACE(effect.name);
        const std::vector<float>& samples = Samples(effect.name);
        EXPECT_NEAR(MomentaryMaximum(samples, 1), effect.loudness, 0.5);
        EXPECT_LE(Peak(samples), 0.708f);  // -3 dBFS
        if (effect.name == "rocket_loop" || effect.name == "ufo") continue;
        EXPECT_LT(std::abs(samples.front()), 0.01f);
        EXPECT_LT(std::abs(samples.back()), 0.01f);
    }
}

TEST(SoundEffects, AMergeWithItsMoveAndGemIsAsLoudAsPlanned) {
    constexpr double met = 0.15;  // when the tiles meet
    for (const std::string_view merge : {"merge0", "merge1", "merge2", "merge3"}) {
        for (const std::string_view gem : {"gem0", "gem1", "gem2", "gem3"}) {
            SCOPED_TRACE(fmt::format("{} {}", merge, gem));
            std::vector<Part> parts{{"move0", 0}, {merge, met}, {gem, met}};
            EXPECT_NEAR(MomentaryMaximum(Mix(parts), 1), Loud::f_action, 1);
            parts.push_back({"new", met});
            EXPECT_NEAR(MomentaryMaximum(Mix(parts), 1), Loud::f_reward, 1);
        }
    }
}

TEST(SoundEffects, MergesShareTheirToneAndDifferInTheirBell) {
    const std::array<std::string_view, 4> merges = {"merge0", "merge1", "merge2", "merge3"};
    const std::array<double, 4> bells = {523.25, 659.26, 783.99, 1046.5};  // C5 E5 G5 C6
    for (size_t i = 0; i < merges.size(); ++i) {
        SCOPED_TRACE(merges[i]);
        double strongest = 0, base = 0;
        for (double hertz = 150; hertz < 350; hertz += 1) {
            const double strength = Strength(Samples(merges[i]), hertz, 0.08, 0.3);
            if (strength > strongest) strongest = strength, base = hertz;
        }
        EXPECT_NEAR(base, 261.6, 4);
        for (size_t other = 0; other < merges.size(); ++other) {
            if (other == i) continue;
            EXPECT_GT(Strength(Samples(merges[i]), bells[i], 0.08, 0.35),
                      1.5 * Strength(Samples(merges[other]), bells[i], 0.08, 0.35));
        }
    }
}

TEST(Loudness, FollowsTheStandard) {
    // Reference value from the standard: 1 kHz at -23 dBFS in both channels measures -23 LUFS.
    std::vector<float> stereo;
    for (int i = 0; i < 10 * i_sampleRate; ++i) {
        const double sample = std::pow(10, -23 / 20.0) * std::sin(2 * std::numbers::pi * 1000 * i / i_sampleRate);
        stereo.insert(stereo.end(), 2, float(sample));
    }
    EXPECT_NEAR(IntegratedLoudness(stereo, 2), -23, 0.1);
    std::vector<float> mono;  // played on both speakers
    for (size_t i = 0; i < stereo.size(); i += 2) mono.push_back(stereo[i]);
    EXPECT_NEAR(IntegratedLoudness(mono, 1), -23, 0.1);
    stereo.resize(stereo.size() * 2);  // trailing silence isn't counted
    EXPECT_NEAR(IntegratedLoudness(stereo, 2), -23, 0.1);
}
