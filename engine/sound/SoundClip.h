#pragma once

#include <filesystem>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// A playable sound. Short effects are loaded when first played and then stay in memory; music is streamed from its
// file.
//
//   auto clip = Resources::Load<SoundClip>("sounds/merge0");
//   auto made = SoundClip::Make("hum", 2, 44100, samples);
//
// Samples range from -1 to 1 and are interleaved by channel.
class SoundClip {
public:
    static std::shared_ptr<SoundClip> Make(std::string name, int channels, int frequency, std::vector<float> samples);
    // Returns null, after an error, if the file is unreadable.
    static std::shared_ptr<const SoundClip> Read(const std::filesystem::path& file);

    const std::string& Name() const { return s_name; }  // identifies music: the same name continues playing
    const std::string& ResourcePath() const { return s_resourcePath; }  // empty for clips made by code
    int Channels() const { return i_channels; }
    int Frequency() const { return i_frequency; }
    int64_t FrameCount() const { return i_frameCount; }  // samples per channel
    double Seconds() const { return static_cast<double>(i_frameCount) / i_frequency; }

    // Returns all samples. For music, this reads the whole file.
    std::vector<float> Samples() const;
    // Overwrites samples from the given position; excess ones are ignored. Takes effect when the clip is started again.
    void SetSamples(std::span<const float> samples, int64_t fromMoment = 0);

    // --- for voices
    bool IsStreamed() const { return b_isStreamed; }
    const std::filesystem::path& File() const { return m_file; }
    std::shared_ptr<const std::vector<float>> MixerSamples() const;  // as Track plays them, converted on first use

private:
    std::string s_name, s_resourcePath;
    int i_channels = 2;
    int i_frequency = 44100;
    int64_t i_frameCount = 0;
    std::vector<float> l_samples;  // empty if only the file has them
    std::filesystem::path m_file;
    bool b_isStreamed = false;
    mutable std::shared_ptr<const std::vector<float>> m_mixerSamples;
};
