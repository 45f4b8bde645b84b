#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

class SoundStream;

// A sound in the mixer. The sound device's thread mixes all tracks while the game changes them, so each call takes
// their common lock.
//
// The volume never jumps, because that is heard as a tick.
class Track {
public:
    static constexpr int SAMPLE_RATE = 44100;
    static constexpr double SHORT_FADE = 0.015;
    using Samples = std::vector<float>;  // interleaved stereo

    // Adds a silent track until Play() is called. It belongs to the caller until Release().
    static Track& Add(std::shared_ptr<const Samples> samples);
    static Track& Add(std::shared_ptr<SoundStream> stream);
    void Release(double fadeSeconds);

    void Play(double fadeSeconds);
    void SetPaused(bool paused, double fadeSeconds);  // keeps its position
    bool HasEnded() const;
    void SetVolume(float volume);
    void SetLoop(bool loop);
    void SetMuffled(bool muffled);  // as if heard through a wall

    static void MixAll(std::span<float> stereo);
    static void FreeReleased();  // after they have faded out
    static void FreeAll();       // after all were released

private:
    // Moves evenly to its target.
    struct Ramp {
        float f_value = 0, f_target = 0, f_step = 0;

        void MoveTo(float target, double seconds);
        float Next();
        bool IsZero() const { return f_value == 0 && f_target == 0; }
    };

    static Track& Add();
    std::span<const float> NextSamples();
    size_t Mix(std::span<const float> samples, std::span<float> stereo);
    float Muffle(float sample, size_t channel);
    void MixInto(std::span<float> stereo);

    std::shared_ptr<const Samples> m_samples;
    std::shared_ptr<SoundStream> m_stream;  // for music, instead of the samples
    size_t i_position = 0;
    bool b_isUsed = false, b_isReleased = false;
    bool b_isPlaying = false, b_hasEnded = false, b_loop = false;
    Ramp m_volume;
    Ramp m_presence;  // 0 while paused
    Ramp m_muffled;
    float l_filter[2][2] = {};  // state of the low-pass filter, by channel
};
