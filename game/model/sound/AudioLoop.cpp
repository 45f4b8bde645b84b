/*
 * Renders a series of repetitions as one new clip. The curve says what share of the repetitions
 * has begun at each moment. GetSamplesPlaybackTimeFromCurve turns it into a list of start times,
 * and MixSamplesAtTime then adds the source to a shared buffer once for each start, optionally
 * quieter as time goes on. CreateLoopingAudioClipFromCurve drives both and owns the buffer, which
 * has to start at zero because the mixing only adds. No state is kept between calls.
 */
#include "game/model/sound/AudioController.h"

#include <algorithm>

// Mixes repeated playback of one clip into a longer clip.

AudioController::Clip AudioController::CreateLoopingAudioClipFromCurve(float _playbackTime, int _loopTimes,
                                                                       const SoundClip& _sourceClip,
                                                                       const Curve& _curve, const Curve* _fadingCurve,
                                                                       float _lowestVolume) {
    const int channels = _sourceClip.Channels(), frequency = _sourceClip.Frequency();
    const auto seconds = static_cast<float>(_sourceClip.Seconds());
    // One source length is added so that a repetition starting at _playbackTime can still end: 1 s
    // of source and 2 s of playback at 44100 Hz give 132300 moments, each with one value per
    // channel.
    const int moments = Maths::ToInt(frequency * static_cast<double>(seconds + std::max(0.0f, _playbackTime)));
    std::vector<float> output(static_cast<size_t>(moments) * static_cast<size_t>(channels));
    const std::vector<float> source = _sourceClip.Samples();
    const float step = _loopTimes > 0 ? seconds / static_cast<float>(_loopTimes) : 0;
    for (const float start : GetSamplesPlaybackTimeFromCurve(_curve, _playbackTime, _loopTimes, step)) {
        MixSamplesAtTime(channels, frequency, output, source, start, _fadingCurve, _playbackTime, _lowestVolume);
    }
    return SoundClip::Make("sfx_dynamic_loop", channels, frequency, std::move(output));
}

// Returns an empty list if the step isn't positive.
std::vector<float> AudioController::GetSamplesPlaybackTimeFromCurve(const Curve& curve, float actualTime, int count,
                                                                    float step) {
    std::vector<float> starts;
    // The negated test also refuses NaN. With a step of 0 the loop below would never reach the end
    // of the curve.
    if (!(step > 0) || curve.l_keys.empty()) return starts;
    const float end = curve.Duration();
    int next = 1;
    const auto sample = [&](float time) {
        // Each whole number that count * curve passes starts one repetition. With count 4, a
        // straight curve from 0 to 1, step 0.25 and actualTime 2, the starts are 0.5, 1, 1.5 and
        // 2. A steep curve can pass several numbers in one sample, which gives equal starts; a
        // falling curve adds none, as next never goes back.
        while (next <= count && static_cast<float>(count) * curve.At(time) >= static_cast<float>(next)) {
            starts.push_back(time * actualTime);
            ++next;
        }
    };
    for (int i = 0; static_cast<float>(i) * step < end; ++i) sample(static_cast<float>(i) * step);
    // The loop stops short of the end, where a rising curve reaches its last repetition.
    sample(end);
    return starts;
}

void AudioController::MixSamplesAtTime(int channels, int frequency, std::span<float> output,
                                       std::span<const float> source, float time, const Curve* fade, float totalTime,
                                       float lowestVolume) {
    const float faded = fade && totalTime > 0 ? fade->At(time / totalTime) : 0;
    // A fade value of 0 means full volume and 1 means lowestVolume: with lowestVolume 0.2, a value
    // of 0.5 gives 0.2 + 0.8 * 0.5 = 0.6.
    const float volume = fade ? lowestVolume + (1 - lowestVolume) * (1 - faded) : 1;
    const auto first = static_cast<size_t>(std::max(0.0f, static_cast<float>(channels * frequency) * time));
    for (size_t i = 0; i < source.size() && first + i < output.size(); ++i) output[first + i] += source[i] * volume;
}
