#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Cover.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/SoundOutput.h"
#include "engine/sound/SoundSource.h"
#include "engine/sound/Track.h"
#include "engine/sound/Voice.h"

#include <gtest/gtest.h>
#include <sndfile.h>
#include <unistd.h>

#include <fstream>
#include <numbers>

namespace {

constexpr int SAMPLE_RATE = Track::SAMPLE_RATE;

// Renders sound frame by frame with the manual clock and records it.
class SoundTest : public testing::Test {
protected:
    void SetUp() override {
        SoundOutput::Close();
        Clock::Reset();
        Clock::UseManual(0);
        SoundOutput::SetRecording(true);
        m_source = &SceneObject::Make("Speaker").Add<SoundSource>();
    }
    void TearDown() override {
        Scenes::Clear();
        SoundOutput::SetRecording(false);
        SoundOutput::Close();
        Clock::Reset();
    }

    static std::shared_ptr<SoundClip> Constant(float value, double seconds, int channels = 2) {
        const auto count = static_cast<size_t>(seconds * SAMPLE_RATE) * static_cast<size_t>(channels);
        return SoundClip::Make("constant", channels, SAMPLE_RATE, std::vector<float>(count, value));
    }
    static std::shared_ptr<SoundClip> Tone(double hertz) {
        std::vector<float> samples(SAMPLE_RATE);
        for (size_t i = 0; i < samples.size(); ++i) {
            const double turns = hertz * static_cast<double>(i) / SAMPLE_RATE;
            samples[i] = static_cast<float>(0.5 * std::sin(2 * std::numbers::pi * turns));
        }
        return SoundClip::Make("tone", 1, SAMPLE_RATE, std::move(samples));
    }

    static std::vector<float> RecordFrames(int frames) {
        SoundOutput::TakeRecorded();
        for (int i = 0; i < frames; ++i) Frame::Run();
        return SoundOutput::TakeRecorded();
    }
    // Waits until volume changes have settled.
    static float Level() {
        RecordFrames(6);
        const std::vector<float> heard = RecordFrames(1);
        return heard.empty() ? 0 : heard.back();
    }
    static float Loudness(const std::vector<float>& heard) {
        double sum = 0;
        for (const float sample : heard) sum += static_cast<double>(sample) * sample;
        return static_cast<float>(std::sqrt(sum / static_cast<double>(heard.size())));
    }

    SoundSource* m_source = nullptr;
};

TEST_F(SoundTest, OneShotsFollowTheSourceAndAddUp) {
    m_source->SetVolume(0.5f);
    m_source->PlayOneShot(Constant(0.5f, 3));
    EXPECT_NEAR(Level(), 0.25f, 1e-4);
    m_source->SetVolume(0.25f);
    EXPECT_NEAR(Level(), 0.125f, 1e-4);
    m_source->PlayOneShot(Constant(0.25f, 3, 1));  // a mono clip is equally loud
    EXPECT_NEAR(Level(), 0.1875f, 1e-4);
    m_source->SetMuted(true);
    EXPECT_NEAR(Level(), 0, 1e-4);
    m_source->SetMuted(false);
    EXPECT_NEAR(Level(), 0.1875f, 1e-4);
    m_source->Object().SetActive(false);
    EXPECT_EQ(Level(), 0);
}

TEST_F(SoundTest, ManySoundsDontClip) {
    for (int i = 0; i < 8; ++i) m_source->PlayOneShot(Tone(300));
    const std::vector<float> heard = RecordFrames(30);
    EXPECT_LE(std::ranges::max(heard), 1);
    EXPECT_GT(Loudness(heard), 0.3f);
    const auto atTheTop = std::ranges::count_if(heard, [](float sample) { return sample > 0.95f; });
    EXPECT_LT(atTheTop, std::ssize(heard) * 15 / 100);  // compressed, not clipped
}

TEST_F(SoundTest, TheOwnClipStartsLaterLoopsAndEnds) {
    m_source->SetClip(Constant(0.5f, 0.1));
    m_source->Play(0.5);
    EXPECT_TRUE(m_source->IsPlaying());
    EXPECT_EQ(Loudness(RecordFrames(28)), 0);
    EXPECT_GT(Loudness(RecordFrames(6)), 0);
    RecordFrames(10);
    EXPECT_FALSE(m_source->IsPlaying());

    m_source->SetLoop(true);
    m_source->Play();
    RecordFrames(60);
    EXPECT_TRUE(m_source->IsPlaying());
    m_source->SetLoop(false);
    RecordFrames(10);
    EXPECT_FALSE(m_source->IsPlaying());
}

class SilentCover : public Cover {
public:
    void OnCoverFrame() override {}
};
REGISTER_COMPONENT(SilentCover);

// The samples form a ramp, so their value tells the position at which playback resumes.
TEST_F(SoundTest, SoundsPauseBelowACover) {
    std::vector<float> samples(SAMPLE_RATE * 2);
    for (size_t i = 0; i < samples.size(); ++i) samples[i] = static_cast<float>(i) / SAMPLE_RATE / 2;
    m_source->SetClip(SoundClip::Make("ramp", 1, SAMPLE_RATE, samples));
    auto& cover = SceneObject::Make("Cover").Add<SilentCover>();
    auto& own = cover.Object().Add<SoundSource>();
    own.SetClip(Constant(0.25f, 10));

    m_source->Play();
    const float before = RecordFrames(20).back();
    m_source->PlayOneShot(Constant(0.125f, 10));
    Frame::SetCover(&cover);
    own.Play();
    EXPECT_NEAR(Level(), 0.25f, 0.01f) << "only the cover is heard";
    own.SetPaused(true);
    EXPECT_NEAR(Level(), 0, 0.01f);
    own.SetPaused(false);
    RecordFrames(45);
    EXPECT_NEAR(Level(), 0.25f, 0.01f);
    own.Stop();
    Frame::SetCover(nullptr);
    EXPECT_LT(RecordFrames(2).back(), 0.1f) << "it fades in";
    EXPECT_NEAR(RecordFrames(46).back(), before + 0.4f, 0.01f) << "0.8 s later, without the one-shot";
}

// With a constant signal, each sample shows the gain.
TEST_F(SoundTest, NothingStopsAbruptly) {
    struct Case {
        const char* s_name;
        std::function<void()> m_stop;
    };
    auto& cover = SceneObject::Make("Cover").Add<SilentCover>();
    const std::vector<Case> cases = {
        {"stopped", [this] { m_source->Stop(); }},       {"changed", [this] { m_source->SetClip(Constant(0, 1)); }},
        {"held", [this] { m_source->SetPaused(true); }}, {"covered", [&cover] { Frame::SetCover(&cover); }},
        {"minimised", [] { Frame::ReportPause(true); }}, {"hidden", [this] { m_source->Object().SetActive(false); }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.s_name);
        m_source->SetClip(Constant(0.5f, 10));
        m_source->Play();
        EXPECT_EQ(Level(), 0.5f);
        c.m_stop();
        const std::vector<float> heard = RecordFrames(3);
        const auto silence = std::ranges::find(heard, 0.0f);
        EXPECT_LE(silence - heard.begin(), SAMPLE_RATE / 50 * 2) << "within 20 ms";
        float previous = 0.5f, steepest = 0;
        for (size_t i = 0; i < heard.size(); i += 2) {
            steepest = std::max(steepest, std::abs(heard[i] - std::exchange(previous, heard[i])));
        }
        EXPECT_LT(steepest, 0.002f);
        Frame::SetCover(nullptr);
        Frame::ReportPause(false);
        m_source->SetPaused(false);
    }
}

TEST_F(SoundTest, ASoundFadesOutWithItsOwner) {
    SceneObject& screen = SceneObject::Make("Screen", nullptr, false);
    SceneObject& rocket = SceneObject::Make("Rocket", &screen);
    const std::vector<std::function<void()>> ends = {[&] { screen.SetActive(false); }, [&] { rocket.DestroyNow(); }};
    for (const auto& end : ends) {
        m_source->PlayOneShot(Constant(0.25f, 10));
        m_source->PlayOneShot(Constant(0.5f, 10), &rocket);
        RecordFrames(10);
        screen.SetActive(true);  // later than its sound
        EXPECT_NEAR(Level(), 0.75f, 1e-3f);
        end();
        RecordFrames(10);
        EXPECT_GT(Level(), 0.4f);
        RecordFrames(40);
        EXPECT_NEAR(Level(), 0.25f, 1e-3f) << "only the sound without an owner";
        m_source->Stop();
        RecordFrames(10);
    }
}

TEST_F(SoundTest, TheMuffledGroupTakesTheHighTonesOnly) {
    struct Case {
        double d_hertz;
        float f_minRatio, f_maxRatio;
    };
    for (const Case& c : {Case{5000, 0, 0.25f}, Case{200, 0.89f, 1.12f}}) {
        m_source->SetClip(Tone(c.d_hertz));
        m_source->SetLoop(true);
        m_source->SetGroup(SoundGroup::Normal);
        m_source->Play();
        RecordFrames(10);
        const float open = Loudness(RecordFrames(30));
        EXPECT_NEAR(open, 0.3536f, 0.01f);
        m_source->SetGroup(SoundGroup::Muffled);  // during playback
        RecordFrames(10);
        const float muffled = Loudness(RecordFrames(30)) / open;
        EXPECT_GE(muffled, c.f_minRatio) << c.d_hertz;
        EXPECT_LE(muffled, c.f_maxRatio) << c.d_hertz;
    }
}

TEST_F(SoundTest, At64VoicesTheOldestOneShotEnds) {
    m_source->SetClip(Constant(0.001f, 5));
    m_source->Play();
    m_source->PlayOneShot(Constant(0.5f, 5));
    for (int i = 0; i < Voice::MAX_VOICES - 1; ++i) m_source->PlayOneShot(Constant(0.001f, 5));
    EXPECT_NEAR(Level(), 0.064f, 1e-3) << "the oldest sound, a loud one, was dropped";
    EXPECT_TRUE(m_source->IsPlaying());
}

TEST_F(SoundTest, PlayAtCleansUpAfterwards) {
    SoundSource::PlayAt(Constant(0.5f, 0.1), {3, 4, 5}, 0.5f);
    EXPECT_NE(Scenes::FindObject("constant"), nullptr);
    RecordFrames(3);
    EXPECT_NEAR(RecordFrames(1).back(), 0.25f, 1e-4) << "distance doesn't matter";
    RecordFrames(10);
    EXPECT_EQ(Scenes::FindObject("constant"), nullptr);
}

// Writes eleven seconds of sound. The samples of each second hold its number, from 1.
std::vector<float> WriteMusic(const std::filesystem::path& path) {
    SF_INFO info{};
    info.samplerate = SAMPLE_RATE;
    info.channels = 1;
    info.format = SF_FORMAT_WAV | SF_FORMAT_FLOAT;
    std::vector<float> samples(SAMPLE_RATE * 11);
    for (size_t i = 0; i < samples.size(); ++i) samples[i] = static_cast<float>(1 + i / SAMPLE_RATE) / 16;
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    sf_writef_float(file, samples.data(), SAMPLE_RATE * 11);
    sf_close(file);
    return samples;
}

std::filesystem::path MusicPath() {
    return std::filesystem::temp_directory_path() / fmt::format("music{}.wav", getpid());
}

TEST_F(SoundTest, MusicStreamsFromItsFileAndLoops) {
    const std::filesystem::path path = MusicPath();
    const std::vector<float> samples = WriteMusic(path);
    const auto clip = SoundClip::Read(path);
    ASSERT_TRUE(clip);
    EXPECT_TRUE(clip->IsStreamed());
    EXPECT_EQ(clip->Samples(), samples);
    m_source->SetClip(clip);
    m_source->SetLoop(true);
    m_source->Play();
    EXPECT_NEAR(RecordFrames(60 * 5 + 30).back(), 6.0f / 16, 1e-4);
    EXPECT_NEAR(RecordFrames(60 * 11).back(), 6.0f / 16, 1e-4) << "one loop later";
    m_source->SetLoop(false);
    RecordFrames(60 * 7);
    EXPECT_FALSE(m_source->IsPlaying());

    std::ofstream(path) << "RIFF";
    const int errors = Log::Count(Log::Level::Error);
    EXPECT_FALSE(SoundClip::Read(path));
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1);
    std::filesystem::remove(path);
}

TEST_F(SoundTest, APieceFadesOutWhileTheNextFadesIn) {
    WriteMusic(MusicPath());
    m_source->SetLoop(true);
    m_source->SetClip(SoundClip::Read(MusicPath()));
    m_source->Play();
    EXPECT_NEAR(RecordFrames(60 * 5 + 30).back(), 6.0f / 16, 1e-4);
    m_source->SetClip(SoundClip::Read(MusicPath()));
    m_source->Play();
    EXPECT_NEAR(RecordFrames(21).back(), (3.0f + 0.5f) / 16, 0.02f) << "half of both";
    EXPECT_NEAR(RecordFrames(33).back(), 1.0f / 16, 1e-4) << "only the new one";
    std::filesystem::remove(MusicPath());
}

TEST_F(SoundTest, AWorkerReadsMusicWhileTheClockRuns) {
    SoundOutput::Open();  // silent: it opened while the clock was manual
    Clock::Reset();
    WriteMusic(MusicPath());
    m_source->SetClip(SoundClip::Read(MusicPath()));
    m_source->Play();
    float loudness = 0;
    for (int i = 0; i < 20'000 && loudness == 0; ++i) {
        usleep(2000);
        const std::vector<float> heard = RecordFrames(1);
        if (!heard.empty()) loudness = Loudness(heard);
    }
    EXPECT_GT(loudness, 0);
    EXPECT_TRUE(m_source->IsPlaying());
    std::filesystem::remove(MusicPath());
}

TEST_F(SoundTest, ChangedSamplesApplyFromTheNextStart) {
    const auto clip = Constant(0.5f, 1);
    m_source->SetClip(clip);
    m_source->Play();
    EXPECT_NEAR(Level(), 0.5f, 1e-4);
    clip->SetSamples(std::vector<float>(clip->Samples().size() * 2, 0.25f), 10);
    EXPECT_EQ(clip->Samples().at(19), 0.5f);
    EXPECT_EQ(clip->Samples().back(), 0.25f);
    m_source->Play();
    EXPECT_NEAR(Level(), 0.25f, 1e-4);
}

}  // namespace
