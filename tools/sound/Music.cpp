#include "tools/sound/Music.h"

#include <stdexcept>

#include "tools/sound/Loudness.h"

void FinishMusic(AudioFile& audio, double seconds, bool repeats) {
    constexpr double f_playedLoudness = -23;
    constexpr float f_peak = 0.9f;
    constexpr int fade = i_sampleRate / 2;

    std::vector<float>& samples = audio.samples;
    const size_t length = size_t(std::lround(seconds * i_sampleRate)) * audio.channels;
    if (samples.size() < length) throw std::runtime_error("the recording ends before its last bar");

    for (size_t i = length; repeats && i < samples.size(); ++i) {
        const double left = double(samples.size() - i) / audio.channels / fade;
        samples[i % length] += float(samples[i] * std::min(1.0, left));  // the last half second fades out
    }
    samples.resize(length);
    const size_t end = std::min(length, size_t(fade) * audio.channels);
    for (size_t i = 0; !repeats && i < end; ++i) samples[length - 1 - i] *= float(i) / float(end);
    const double loudness = f_playedLoudness - 20 * std::log10(f_musicVolume);
    SetLoudness(samples, audio.channels, IntegratedLoudness, loudness, f_peak);
}
