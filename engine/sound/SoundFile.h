#pragma once

#include <filesystem>
#include <vector>

struct sf_private_tag;

// Reads all common sound formats, compressed or not.
class SoundFile {
public:
    explicit SoundFile(const std::filesystem::path& path);
    ~SoundFile();
    SoundFile(const SoundFile&) = delete;
    SoundFile& operator=(const SoundFile&) = delete;

    bool IsOpen() const { return m_file != nullptr; }
    const char* Error() const;

    // Replaces the content of `samples` with the next `moments` sample frames (one sample per channel each), or fewer
    // at the end of the file.
    void Read(std::vector<float>& samples, int64_t moments);
    void Rewind();

    int i_channels = 0;
    int i_frequency = 0;
    int64_t i_frameCount = 0;

private:
    sf_private_tag* m_file = nullptr;
};

// Converts to stereo: duplicates a single channel, keeps the first two of several.
void MakeStereo(std::vector<float>& samples, int channels);
// Converts stereo samples to another number of samples per second.
void Resample(std::vector<float>& samples, int fromFrequency, int toFrequency);
