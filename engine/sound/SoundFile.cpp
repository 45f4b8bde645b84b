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

void Resample(std::vector<float>& samples, int fromFrequency, int toFrequency) {
    if (fromFrequency == toFrequency || samples.empty()) return;
    const double step = static_cast<double>(fromFrequency) / toFrequency;
    const size_t last = samples.size() / 2 - 1;
    std::vector<float> converted(static_cast<size_t>(static_cast<double>(last + 1) / step) * 2);
    for (size_t i = 0; i < converted.size(); ++i) {
        const double position = static_cast<double>(i / 2) * step;
        const auto before = std::min(static_cast<size_t>(position), last);
        const float* sample = &samples[before * 2 + i % 2];
        const float next = before < last ? sample[2] : *sample;
        converted[i] = std::lerp(*sample, next, static_cast<float>(position - static_cast<double>(before)));
    }
    samples = std::move(converted);
}
