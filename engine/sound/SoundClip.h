#pragma once

#include <filesystem>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class SoundBuffer;

// A sound that can be played. An effect is read when it is first heard and then lies in memory; music
// is read from its file while it plays.
//
//   auto clip = Resources::Load<SoundClip>("sounds/merge0");
//   auto made = SoundClip::Make("hum", 2, 44100, samples);
//
// Samples are -1 to 1, channel by channel within each moment.
class SoundClip {
public:
    static std::shared_ptr<SoundClip> Make(std::string name, int channels, int frequency, std::vector<float> samples);
    // None, with one log line, when the file is broken.
    static std::shared_ptr<const SoundClip> Read(const std::filesystem::path& file);

    const std::string& Name() const { return s_name; }                  // compared to tell whether music starts anew
    const std::string& ResourcePath() const { return s_resourcePath; }  // empty for made ones
    int Channels() const { return i_channels; }
    int Frequency() const { return i_frequency; }
    int64_t Moments() const { return i_moments; }  // samples of one channel
    double Seconds() const { return static_cast<double>(i_moments) / i_frequency; }

    // All samples; reads the whole file of a piece of music.
    std::vector<float> Samples() const;
    // Writes from the given moment on; what goes beyond the end is dropped. Heard from the next start.
    void SetSamples(std::span<const float> samples, int64_t fromMoment = 0);

    // --- for voices
    bool IsStreamed() const { return b_isStreamed; }
    const std::filesystem::path& File() const { return m_file; }
    std::shared_ptr<SoundBuffer> Buffer() const;  // stereo, made when first needed

private:
    std::string s_name, s_resourcePath;
    int i_channels = 2;
    int i_frequency = 44100;
    int64_t i_moments = 0;
    std::vector<float> l_samples;  // empty while they are in the file alone
    std::filesystem::path m_file;
    bool b_isStreamed = false;
    mutable std::shared_ptr<SoundBuffer> m_buffer;
};
