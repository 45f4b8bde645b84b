#include "tools/sound/Loudness.h"

#include <numbers>

#include "tools/sound/AudioFile.h"

namespace {

struct BiquadFilter {
    double b0, b1, b2, a1, a2;
    double z1 = 0, z2 = 0;

    double operator()(double x) {
        const double y = b0 * x + z1;
        z1 = b1 * x - a1 * y + z2;
        z2 = b2 * x - a2 * y;
        return y;
    }
};

BiquadFilter HighPass(double hertz, double resonance) {
    const double angle = 2 * std::numbers::pi * hertz / i_sampleRate;
    const double cosine = std::cos(angle), width = std::sin(angle) / (2 * resonance), scale = 1 + width;
    const double edge = (1 + cosine) / 2 / scale;
    return {edge, -2 * edge, edge, -2 * cosine / scale, (1 - width) / scale};
}

double ToLoudness(double power) { return power > 0 ? -0.691 + 10 * std::log10(power) : -120; }

// The weighted power of each 0.1 s, summed over both speakers; the last block may be shorter.
std::vector<double> PowerPer100Ms(const std::vector<float>& samples, int channels) {
    constexpr size_t tenth = i_sampleRate / 10;
    const size_t frames = samples.size() / channels;
    const int speakersPerChannel = channels == 1 ? 2 : 1;
    std::vector<double> powers((frames + tenth - 1) / tenth);
    for (int channel = 0; channel < channels; ++channel) {
        // The two filters of the standard for 44100 Hz: a high shelf (effect of the head) and a high-pass.
        BiquadFilter shelf{1.5308412300498355, -2.6509799951536985, 1.1690790799210682, -1.6636551132560204,
                           0.7125954280732254};
        BiquadFilter highPass{1, -2, 1, -1.9891696736297957, 0.9891990357870394};
        for (size_t i = 0; i < frames; ++i) {
            const double weighted = highPass(shelf(samples[i * channels + channel]));
            powers[i / tenth] += speakersPerChannel * weighted * weighted / tenth;
        }
    }
    return powers;
}

// Blocks of 0.4 s, starting every 0.1 s. A shorter sound is one block, padded with silence.
std::vector<double> PowerOfBlocks(const std::vector<float>& samples, int channels) {
    std::vector<double> tenths = PowerPer100Ms(samples, channels);
    tenths.resize(std::max<size_t>(tenths.size(), 4));
    std::vector<double> blocks;
    for (size_t i = 0; i + 4 <= tenths.size(); ++i) {
        blocks.push_back((tenths[i] + tenths[i + 1] + tenths[i + 2] + tenths[i + 3]) / 4);
    }
    return blocks;
}

double AverageAbove(const std::vector<double>& blocks, double gate) {
    double sum = 0;
    int count = 0;
    for (double power : blocks) {
        if (ToLoudness(power) <= gate) continue;
        sum += power;
        ++count;
    }
    return count ? sum / count : 0;
}

}  // namespace

double MomentaryMaximum(const std::vector<float>& samples, int channels) {
    const std::vector<double> blocks = PowerOfBlocks(samples, channels);
    return ToLoudness(*std::max_element(blocks.begin(), blocks.end()));
}

double IntegratedLoudness(const std::vector<float>& samples, int channels) {
    const std::vector<double> blocks = PowerOfBlocks(samples, channels);
    const double gate = ToLoudness(AverageAbove(blocks, -70)) - 10;
    return ToLoudness(AverageAbove(blocks, gate));
}

float Peak(const std::vector<float>& samples) {
    float peak = 0;
    for (float sample : samples) peak = std::max(peak, std::abs(sample));
    return peak;
}

void RemoveBass(std::vector<float>& samples, int channels) {
    for (const double resonance : {0.541, 1.307}) {  // a Butterworth filter, 24 dB per octave
        for (int channel = 0; channel < channels; ++channel) {
            BiquadFilter filter = HighPass(250, resonance);
            for (size_t i = channel; i < samples.size(); i += channels) samples[i] = float(filter(samples[i]));
        }
    }
}

void LimitPeaks(std::vector<float>& samples, int channels, float peak) {
    if (Peak(samples) <= peak) return;

    // Computes the gain that each sample needs, then the minimum over a window, then a moving average over the same
    // window. All values in the average already include the current sample, so no peak exceeds the limit.
    constexpr int reach = i_sampleRate / 200;
    const int frames = int(samples.size()) / channels;
    std::vector<float> least(frames + 2 * reach, 1.0f);
    for (int i = 0; i < frames; ++i) {
        float loudest = 0;
        for (int c = 0; c < channels; ++c) loudest = std::max(loudest, std::abs(samples[i * channels + c]));
        if (loudest <= peak) continue;
        for (int k = 0; k <= 2 * reach; ++k) least[i + k] = std::min(least[i + k], peak / loudest);
    }
    double sum = 0;
    for (int k = 0; k < 2 * reach; ++k) sum += least[k];
    for (int i = 0; i < frames; ++i) {
        sum += i + 2 * reach < int(least.size()) ? least[i + 2 * reach] : 1;
        const float gain = float(sum / (2 * reach + 1));
        sum -= least[i];
        for (int c = 0; c < channels; ++c) samples[i * channels + c] *= gain;
    }
}

void SetLoudness(std::vector<float>& samples, int channels, LoudnessMeter measure, double target, float peak) {
    // Limiting reduces the loudness again, so repeat a few times until it converges.
    constexpr double closeEnough = 0.02;
    for (int round = 0; round < 6; ++round) {
        const double missing = target - measure(samples, channels);
        if (round > 0 && std::abs(missing) < closeEnough) return;
        const double gain = std::pow(10, missing / 20);
        for (float& sample : samples) sample = float(sample * gain);
        LimitPeaks(samples, channels, peak);
    }
}
