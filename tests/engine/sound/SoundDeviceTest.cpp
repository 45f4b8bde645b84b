// Replaces the sound device by a pipe. Opening it blocks until somebody listens, as with a sound server that doesn't
// answer, and the device is lost when the listener leaves.

#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/SoundOutput.h"
#include "engine/sound/SoundSource.h"
#include "engine/sound/Track.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/WaitUntil.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <csignal>

namespace {

class Listener {
public:
    explicit Listener(const std::filesystem::path& pipe) : i_pipe(open(pipe.c_str(), O_RDONLY | O_NONBLOCK)) {}
    ~Listener() { close(i_pipe); }
    Listener(const Listener&) = delete;
    Listener& operator=(const Listener&) = delete;

    bool Hears() {
        Listen();
        return !l_heard.empty() && l_heard.back() != 0;
    }
    // Returns false when the device was closed.
    bool Listen() {
        std::array<float, 4096> samples{};
        const ssize_t size = read(i_pipe, samples.data(), sizeof(samples));
        if (size > 0) l_heard.insert(l_heard.end(), samples.begin(), samples.begin() + size / ssize_t(sizeof(float)));
        return size != 0;
    }

    std::vector<float> l_heard;

private:
    int i_pipe;
};

class SoundDeviceTest : public testing::Test {
protected:
    void SetUp() override {
        std::signal(SIGPIPE, SIG_IGN);
        mkfifo(m_pipe.c_str(), 0600);
        setenv("SDL_AUDIODRIVER", "disk", 1);
        setenv("SDL_DISKAUDIOFILE", m_pipe.c_str(), 1);
        SoundOutput::Close();
        Clock::Reset();
        m_source = &SceneObject::Make("Speaker").Add<SoundSource>();
    }
    void TearDown() override {
        Scenes::Clear();
        SoundOutput::Close();
        Clock::Reset();
        setenv("SDL_AUDIODRIVER", "dummy", 1);
    }

    // Its volume rises slowly, so each sample tells its position.
    static std::shared_ptr<SoundClip> Ramp(double seconds) {
        std::vector<float> samples(static_cast<size_t>(seconds * Track::SAMPLE_RATE));
        for (size_t i = 0; i < samples.size(); ++i) samples[i] = 0.1f + static_cast<float>(i) / 1e8f;
        return SoundClip::Make("ramp", 1, Track::SAMPLE_RATE, std::move(samples));
    }

    TemporaryFolder m_folder;
    std::filesystem::path m_pipe = m_folder / "device";
    SoundSource* m_source = nullptr;
};

TEST_F(SoundDeviceTest, TheGameNeverWaitsForIt) {
    m_source->SetClip(Ramp(0.1));
    m_source->Play();
    EXPECT_TRUE(WaitUntil([this] { return !m_source->IsPlaying(); }));
    SoundOutput::Close();
    Listener late(m_pipe);
    EXPECT_TRUE(WaitUntil([&late] { return !late.l_heard.empty() || !late.Listen(); }));
}

TEST_F(SoundDeviceTest, SoundsContinueOnTheNextOne) {
    m_source->SetClip(Ramp(120));
    m_source->Play();
    float position = 0;
    for (int i = 0; i < 3; ++i) {
        Listener listener(m_pipe);
        ASSERT_TRUE(WaitUntil([&listener] { return listener.Hears(); })) << "device " << i;
        EXPECT_GT(listener.l_heard.back(), position);
        position = listener.l_heard.back();
    }
}

TEST_F(SoundDeviceTest, AMinimisedGameFadesOutAndClosesIt) {
    m_source->SetClip(Ramp(120));
    m_source->Play();
    Listener listener(m_pipe);
    ASSERT_TRUE(WaitUntil([&listener] { return listener.Hears(); }));
    Frame::ReportPause(true);
    ASSERT_TRUE(WaitUntil([&listener] { return !listener.Listen(); }));
    const std::vector<float>& heard = listener.l_heard;
    EXPECT_EQ(heard.back(), 0);
    for (size_t i = heard.size() - 1; heard[i - 2] < 0.1f; i -= 2) ASSERT_LT(heard[i - 2] - heard[i], 0.0005f);
    const size_t silence = listener.l_heard.size();
    Frame::ReportPause(false);
    ASSERT_TRUE(WaitUntil([&listener] { return listener.Hears(); }));
    const auto first = std::find_if(heard.begin() + ssize_t(silence), heard.end(), [](float one) { return one != 0; });
    EXPECT_LT(*first, 0.0001f) << "the beginning of the fade-in wasn't heard";
}

}  // namespace
