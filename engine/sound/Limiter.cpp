#include "engine/sound/Limiter.h"

#include "engine/sound/Track.h"

void Limiter::Apply(std::span<float> stereo) {
    for (size_t i = 0; i < stereo.size(); i += 2) {
        if (i_next % BLOCK_SIZE == 0) BeginBlock();
        for (size_t channel = 0; channel < 2; ++channel) {
            float& sample = stereo[i + channel];
            f_newPeak = std::max(f_newPeak, std::abs(sample));
            sample = std::exchange(l_delayed[i_next + channel], sample) * f_gain;
        }
        f_gain += f_gainStep;
        i_next = (i_next + 2) % l_delayed.size();
    }
}

// The gain changes evenly within a block. Where two blocks meet, it is low enough for both.
void Limiter::BeginBlock() {
    constexpr float MAX_PEAK = 0.999f;
    constexpr float FRAMES = BLOCK_SIZE / 2;
    constexpr float RECOVERY = FRAMES / (0.2f * Track::SAMPLE_RATE);
    const float heardPeak = std::exchange(f_nextPeak, std::exchange(f_newPeak, 0.0f));
    const float peak = std::max({heardPeak, f_nextPeak, MAX_PEAK});
    f_gain = f_gainAtEnd;
    const float recovered = f_gain > 0.9999f ? 1 : f_gain + (1 - f_gain) * RECOVERY;
    f_gainAtEnd = std::min(recovered, MAX_PEAK / peak);
    f_gainStep = (f_gainAtEnd - f_gain) / FRAMES;
}
