#pragma once

#include <filesystem>
#include <vector>

struct sf_private_tag;

// Reads sounds of any usual kind, from wave files to compressed music.
class SoundFile {
public:
    explicit SoundFile(const std::filesystem::path& path);
    ~SoundFile();
    SoundFile(const SoundFile&) = delete;
    SoundFile& operator=(const SoundFile&) = delete;

    bool IsOpen() const { return m_file != nullptr; }
    const char* Error() const;

    // The next so many moments, fewer at the end. Replaces what the list holds.
    void Read(std::vector<float>& samples, int64_t moments);
    void Rewind();

    int i_channels = 0;
    int i_frequency = 0;
    int64_t i_moments = 0;

private:
    sf_private_tag* m_file = nullptr;
};

// The same sound on two channels: one is doubled, of more the first two are taken.
void MakeStereo(std::vector<float>& samples, int channels);
