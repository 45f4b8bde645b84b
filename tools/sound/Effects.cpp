#include "tools/sound/Effects.h"

#include "tools/sound/Loudness.h"

std::vector<Effect> AllEffects() {
    std::vector<Effect> all;
    for (const auto& group : {BoardEffects(), ScreenEffects(), MatchEffects(), ClipEffects()}) {
        all.insert(all.end(), group.begin(), group.end());
    }
    return all;
}

std::vector<float> Render(const Effect& effect) {
    constexpr float f_peak = 0.7f;  // -3 dBFS, to leave headroom for simultaneous effects
    Sound sound;
    effect.make(sound);
    SetLoudness(sound.samples, 1, MomentaryMaximum, effect.loudness, f_peak);
    return std::move(sound.samples);
}
