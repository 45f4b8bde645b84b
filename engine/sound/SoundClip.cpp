#include "engine/sound/SoundClip.h"

#include "engine/base/Log.h"
#include "engine/data/Resources.h"
#include "engine/sound/SoundFile.h"
#include "engine/sound/Track.h"

REGISTER_RESOURCE(SoundClip, &SoundClip::Read, ".wav", ".ogg");

namespace {

constexpr double MAX_SECONDS_IN_MEMORY = 10;

}  // namespace

std::shared_ptr<SoundClip> SoundClip::Make(std::string name, int channels, int frequency, std::vector<float> samples) {
    auto clip = std::make_shared<SoundClip>();
    clip->s_name = std::move(name);
    clip->i_channels = std::max(channels, 1);
    clip->i_frequency = std::max(frequency, 1);
    clip->i_frameCount = static_cast<int64_t>(samples.size()) / clip->i_channels;
    clip->l_samples = std::move(samples);
    return clip;
}

std::shared_ptr<const SoundClip> SoundClip::Read(const std::filesystem::path& path) {
    SoundFile file(path);
    if (!Ensure(file.IsOpen() && file.i_frameCount > 0, "sound: '{}' can't be read: {}", path.string(), file.Error())) {
        return nullptr;
    }
    std::shared_ptr<SoundClip> clip = Make(path.stem().string(), file.i_channels, file.i_frequency, {});
    clip->s_resourcePath = path.parent_path().filename() / path.stem();
    clip->m_file = path;
    clip->i_frameCount = file.i_frameCount;
    clip->b_isStreamed = clip->Seconds() > MAX_SECONDS_IN_MEMORY && clip->i_frequency == Track::SAMPLE_RATE;
    return clip;
}

std::vector<float> SoundClip::Samples() const {
    if (m_file.empty()) return l_samples;
    std::vector<float> samples;
    SoundFile file(m_file);
    if (file.IsOpen()) file.Read(samples, file.i_frameCount);
    return samples;
}

void SoundClip::SetSamples(std::span<const float> samples, int64_t fromMoment) {
    if (!m_file.empty()) {  // from now on, the samples are kept in memory
        l_samples = Samples();
        m_file.clear();
        b_isStreamed = false;
    }
    const auto begin = static_cast<size_t>(std::max<int64_t>(fromMoment, 0) * i_channels);
    if (begin >= l_samples.size()) return;
    const size_t count = std::min(samples.size(), l_samples.size() - begin);
    std::copy_n(samples.begin(), count, l_samples.begin() + static_cast<std::ptrdiff_t>(begin));
    m_mixerSamples.reset();
}

std::shared_ptr<const std::vector<float>> SoundClip::MixerSamples() const {
    if (m_mixerSamples) return m_mixerSamples;
    std::vector<float> samples = Samples();
    MakeStereo(samples, i_channels);
    Resample(samples, i_frequency, Track::SAMPLE_RATE);
    m_mixerSamples = std::make_shared<const std::vector<float>>(std::move(samples));
    return m_mixerSamples;
}
