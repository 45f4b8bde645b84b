#include "engine/sound/SoundFile.h"

#include "engine/data/OpenFiles.h"

#include <sndfile.h>

SoundFile::SoundFile(const std::filesystem::path& path) {
    SF_INFO info{};
    m_file = sf_open(OpenFiles::Locate(path).c_str(), SFM_READ, &info);
    i_channels = info.channels;
    i_frequency = info.samplerate;
    i_frameCount = info.frames;
}

SoundFile::~SoundFile() {
    if (m_file) sf_close(m_file);
}

const char* SoundFile::Error() const { return sf_strerror(m_file); }

void SoundFile::Read(std::vector<float>& samples, int64_t moments) {
    samples.resize(static_cast<size_t>(moments * i_channels));
    const sf_count_t read = std::max<sf_count_t>(sf_readf_float(m_file, samples.data(), moments), 0);
    samples.resize(static_cast<size_t>(read * i_channels));
}

void SoundFile::Rewind() { sf_seek(m_file, 0, SEEK_SET); }

void MakeStereo(std::vector<float>& samples, int channels) {
    if (channels == 2) return;
    const auto step = static_cast<size_t>(channels);
    const size_t moments = samples.size() / step;
    std::vector<float> stereo(moments * 2);
    for (size_t i = 0; i < moments; ++i) {
        stereo[i * 2] = samples[i * step];
        stereo[i * 2 + 1] = samples[i * step + (channels > 1 ? 1 : 0)];
    }
    samples = std::move(stereo);
}
